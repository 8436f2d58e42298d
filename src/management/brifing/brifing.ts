import { listeOku } from '../../shared/api'
import { yuvarla } from '../../shared/bicim'
import type { Brifing, BrifingBugun, BrifingHasta, BrifingListeAnahtari } from './types'

/** How good a figure is, as the colour it is written in. */
export type Derece = 'iyi' | 'orta' | 'kotu' | 'yok'
export const DERECE_YAZISI: Record<Derece, string> = {
  iyi: 'text-success',
  orta: 'yazi-sari',
  kotu: 'text-error',
  yok: 'opacity-70',
}
export const DERECE_ROZETI: Record<Derece, string> = {
  iyi: 'badge-success',
  orta: 'badge-warning',
  kotu: 'badge-error',
  yok: 'badge-ghost',
}
export function derece(oran: number | null | undefined, ust = 100, alt = 85): Derece {
  if (oran == null) return 'yok'
  return oran >= ust ? 'iyi' : oran >= alt ? 'orta' : 'kotu'
}
export const isaretDerecesi = (tutar: number): Derece => (tutar < 0 ? 'kotu' : 'iyi')

export function degisim(oran: number | null | undefined): { metin: string; derece: Derece } {
  if (oran == null) return { metin: '—', derece: 'yok' }
  return oran < 0
    ? { metin: `▼ %${Math.abs(yuvarla(oran))}`, derece: 'kotu' }
    : { metin: `▲ %${yuvarla(oran)}`, derece: 'iyi' }
}
export const aydanAya = (buAy = 0, gecenAy = 0) => (gecenAy > 0 ? ((buAy - gecenAy) / gecenAy) * 100 : null)

/** A report as its parts count on it: a list that was left out is an empty one. */
export const brifingOku = <B extends Brifing>(gelen: B): B => ({
  ...gelen,
  maddeler: listeOku(gelen.maddeler),
  subeler: listeOku(gelen.subeler),
  bugun: { ...gelen.bugun, subeler: listeOku(gelen.bugun.subeler), bugunVadesi: listeOku(gelen.bugun.bugunVadesi) },
})

export const kisaSubeAdi = (ad?: string) => (ad ?? '').replace(/^velmer\s+/i, '')

/** A list of the morning as it was sent. The key may come from an address, so it may name anything. */
export function hastaListesi(bugun: BrifingBugun, anahtar?: string): { satirlar: BrifingHasta[]; gizli: number } {
  const alan = (ad: string): unknown => (Object.hasOwn(bugun, ad) ? bugun[ad as BrifingListeAnahtari] : undefined)
  const satirlar = anahtar ? alan(anahtar) : undefined
  // The branches' rows are a list too, but not one of patients.
  if (!Array.isArray(satirlar) || anahtar === 'subeler') return { satirlar: [], gizli: 0 }
  return { satirlar, gizli: Number(alan(`${anahtar}Gizli`)) || 0 }
}
