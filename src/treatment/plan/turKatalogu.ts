import { api, listeOku } from '../../shared/api'
import { useYukleyici } from '../../shared/yukle'
import type { SubeTedaviKategori } from '../types'

/** The treatment types of a patient's branch, with its prices. Without a branch there are none. */
export const useTurKatalogu = () =>
  useYukleyici(
    async (subeId: number | null | undefined) =>
      subeId ? listeOku<SubeTedaviKategori>((await api.get(`/api/v2/klinik/tedavi-tur/sube/${subeId}`)).data) : [],
    (): SubeTedaviKategori[] => [],
    { hataMetni: 'Tedavi türleri yüklenemedi' },
  )
