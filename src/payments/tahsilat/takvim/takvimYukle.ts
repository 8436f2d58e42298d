/*
 * Fetches the calendar of each branch that `sor` asks for, passes its day and doctor lists through
 * `listeOku`, and gives `useAyYukleme` one calendar.
 */
import { listeOku } from '../../../shared/api'
import { subeninAyi, useAyYukleme, type AyOzellikleri } from '../ayYukleme'
import { takvimleriBirlestir } from './takvimBirlestir'
import type { TahsilatTakvim } from '../types'

/** The month of one branch or of several merged, day by day. */
export const useTakvimYukleme = (props: AyOzellikleri) =>
  useAyYukleme<TahsilatTakvim>(
    props,
    async (k, sor) => {
      const { gelenler, eksikSubeler } = await sor('takvim', async (subeId): Promise<TahsilatTakvim> => {
        const takvim = await subeninAyi<TahsilatTakvim>('takvim', subeId, k)
        return { ...takvim, gunler: listeOku(takvim.gunler), hekimListesi: listeOku(takvim.hekimListesi) }
      })
      // Missing branches are named in a merge alone; a single calendar goes on unmerged.
      return k.subeler.length > 1 ? { ...takvimleriBirlestir(gelenler), eksikSubeler } : gelenler[0]
    },
    'Takvim alınamadı',
  )
