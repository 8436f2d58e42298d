import { sayi } from '../shared/bicim'
import { topla } from '../shared/liste'
import type { SubeTedaviTur } from './types'

/** What a branch asks for a treatment: its own price, also when that is 0, else the standard one. */
export const turUcreti = (tur: { [K in 'subeUcret' | 'standartUcret']?: SubeTedaviTur[K] | null }) =>
  sayi(tur.subeUcret ?? tur.standartUcret)

/**
 * Spreads a total over prices in their proportion, in whole lira that add up to exactly that total. Where nothing
 * has a price yet, each gets the same share.
 */
export function fiyatDagit(ucretler: readonly number[], toplam: number): number[] {
  const simdiki = topla(ucretler, (u) => u)
  const paylar = ucretler.map((u) => (simdiki > 0 ? (toplam * u) / simdiki : toplam / ucretler.length))
  const sonuc = paylar.map(Math.floor)
  // The lira that rounding down left over go to the largest fractions, the first ones among equals.
  const sira = paylar.map((pay, i) => ({ i, kesir: pay - sonuc[i] })).sort((a, b) => b.kesir - a.kesir)
  const artan = toplam - topla(sonuc, (u) => u)
  for (const { i } of sira.slice(0, artan)) sonuc[i]++
  return sonuc
}
