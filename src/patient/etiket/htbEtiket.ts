/** A tag of the follow-up unit. */
export interface HtbEtiket {
  id: number
  ad: string
  renk: string | null
  hastaSayisi: number
}
/**
 * What a patient carries of a tag. The count is left out because it speaks of the tag across
 * patients, not of one assignment.
 */
export type HastaEtiketi = Omit<HtbEtiket, 'hastaSayisi'>

export const ETIKET_AD_SINIRI = 60
export const etiketRenkleri = [
  ['#2563eb', 'Mavi'],
  ['#16a34a', 'Yeşil'],
  ['#b45309', 'Kahverengi'],
  ['#7c3aed', 'Mor'],
  ['#db2777', 'Pembe'],
  ['#0891b2', 'Camgöbeği'],
  ['#dc2626', 'Kırmızı'],
  ['#65a30d', 'Fıstık yeşili'],
  ['#ea580c', 'Turuncu'],
  ['#4f46e5', 'Çivit'],
] as const
