import { tamSayi } from '../../shared/bicim'
import { tarihGoster } from '../../shared/tarih'
import type { PlanlananOdeme, PlanlananOdemeDurum } from '../types'

/** The payments table's own, short names of a line's state. */
const DURUMLAR: Partial<Record<PlanlananOdemeDurum, string>> = {
  0: 'Alındı',
  1: 'Bekleniyor',
  2: 'Fail',
  5: 'Devredildi',
  7: 'Ertelendi',
  8: 'Kısmen',
}
export const PLAN_DISI = '— Plan Dışı —'

export const satirEtiketi = (satir: PlanlananOdeme) =>
  `${tarihGoster(satir.tarih, '-')} · ${tamSayi(satir.miktar)} ₺ (${DURUMLAR[satir.gercekDurum] ?? '—'})`

/** What a payment is booked against. */
export function bagliPlan(satirId: number | null, satirlar: readonly PlanlananOdeme[]): string {
  if (!satirId) return PLAN_DISI
  const satir = satirlar.find((s) => s.id === satirId)
  return satir ? satirEtiketi(satir) : `#${satirId}`
}
