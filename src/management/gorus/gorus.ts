/*
 * Turns the raw fields of patients' answers into what the screen shows: option names from
 * comma-separated codes, badge classes from figures, and one treatment total. The two option
 * tables share a common base and differ in one entry each.
 */
import { topla } from '../../shared/liste/liste'
import type { HastaGorus } from './types'

const ORTAK = {
  hekim: 'Hekim',
  tedavi: 'Tedavi',
  temizlik: 'Temizlik',
  asistan: 'Asistan',
  randevu: 'Randevu',
  fiyat: 'Fiyat',
  iletisim: 'İletişim',
}
export const MEMNUN_SECENEKLERI: Readonly<Record<string, string>> = { ...ORTAK, ortam: 'Ortam' }
export const GELISME_SECENEKLERI: Readonly<Record<string, string>> = { ...ORTAK, bekleme: 'Bekleme' }
/** Codes that the table lacks are shown as they are. */
export const secenekler = (kodlar: string | null | undefined, adlar: Readonly<Record<string, string>>): string[] =>
  (kodlar ?? '')
    .split(',')
    .map((kod) => kod.trim())
    .filter(Boolean)
    .map((kod) => (Object.hasOwn(adlar, kod) ? adlar[kod] : kod))

/**
 * Limits are inclusive and tested from the top; a missing figure gets the neutral badge, while 0
 * is rated like any number.
 */
const bant = (iyi: number, orta: number) => (deger: number | null | undefined) =>
  deger == null ? 'badge-ghost' : deger >= iyi ? 'badge-success' : deger >= orta ? 'badge-warning' : 'badge-error'
export const puanTonu = bant(9, 7)
/**
 * With limits 50 and 0, a score of 0 is still a warning and -1 an error.
 */
export const skorTonu = bant(50, 0)
export const ortalamaTonu = bant(8.5, 7)

/** A patient who answered twice has one treatment. */
export function tedaviToplami(satirlar: readonly HastaGorus[]): number {
  // The first row of a patient decides the amount; later ones are ignored, even with another fee.
  const ilkler = new Map<number, HastaGorus>()
  for (const s of satirlar) if (s.hastaId != null && !ilkler.has(s.hastaId)) ilkler.set(s.hastaId, s)
  return topla([...ilkler.values()], (s) => s.tedaviUcret)
}
