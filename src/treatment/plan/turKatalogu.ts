import { listeGetir } from '../../shared/api'
import { useYukleyici } from '../../shared/yukle'
import type { SubeTedaviKategori } from '../types'

/** The treatment types of a patient's branch, with its prices. Without a branch there are none. */
export const useTurKatalogu = () =>
  useYukleyici(
    async (subeId: number | null | undefined) =>
      subeId ? await listeGetir<SubeTedaviKategori>(`/api/v2/klinik/tedavi-tur/sube/${subeId}`) : [],
    (): SubeTedaviKategori[] => [],
    { hataMetni: 'Tedavi türleri yüklenemedi' },
  )
