/*
 * Joins the shared sorting and filtering with the rules for orders, for whichever list passes in
 * its rows and columns. Rows are narrowed by branch, then by column filters, then by the caller's
 * own filter.
 */
import { useGorunen } from '../../shared/liste/siralama'
import type { OlcuListeSatiri } from '../types'
import type { OlcuSutunu } from './ListeTablosu.vue'
import { SIRALAMA, subeEtiketi } from './satir'
import { suz } from './suzgec'
import type { GelenOlculer } from './useGelenOlculer'

/** The orders that a list shows: sorted, of the chosen branch, and let through by the filters of its columns. */
export const useGorunenOlculer = (
  gelen: GelenOlculer,
  satirlar: () => readonly OlcuListeSatiri[],
  sutunlar: () => readonly OlcuSutunu[],
  ekSuz: (satirlar: readonly OlcuListeSatiri[]) => readonly OlcuListeSatiri[] = (hepsi) => hepsi,
) =>
  useGorunen({
    satirlar,
    siralama: gelen.siralama,
    deger: (satir, alan) => SIRALAMA[alan](satir),
    secenek: (alan) => ({ eksik: 'kucuk', tur: alan === 'tarih' || alan === 'takildi' ? 'tarih' : 'deger' }),
    suz: (hepsi) => {
      // Compares labels, not ids, so orders without a branch can be picked by their dash.
      const subedekiler = gelen.sube ? hepsi.filter((satir) => subeEtiketi(satir) === gelen.sube) : hepsi
      // A column without a filter adds nothing here, and the text of a filter whose column is
      // absent is ignored.
      const alanlar = sutunlar().flatMap((sutun) => sutun.suzgec?.alan ?? [])
      return ekSuz(suz(subedekiler, gelen.suzgec, alanlar))
    },
  })
