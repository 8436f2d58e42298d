import { sayi, yuvarla } from '../../shared/bicim'
import { topla } from '../../shared/liste/liste'
import type { SubeTedaviTur, TedaviPlan } from '../types'
import { planPara, tedaviSatirlari } from './plan'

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

/** A row's new total over its teeth: every tooth gets the rounded share, the first one what makes the total right. */
export function toplamiPaylastir(toplam: number, adet: number): number[] {
  const birim = yuvarla(toplam / adet)
  return Array.from({ length: adet }, (_, i) => (i ? birim : toplam - birim * (adet - 1)))
}

/** What is asked before a plan gets a final price: each treatment's average before and after. */
export function sonFiyatSorusu(
  { toplamMiktar, detayList }: Pick<TedaviPlan, 'toplamMiktar' | 'detayList'>,
  son: number,
) {
  const kat = toplamMiktar ? son / toplamMiktar : 1
  return {
    title: son > sayi(toplamMiktar) ? 'Fiyat Artisi' : 'Fiyat Indirimi',
    confirmText: 'Uygula',
    type: 'warning' as const,
    message: [
      `Plan toplami ${planPara(toplamMiktar)} → ${planPara(son)}`,
      `Uye sayisi: ${detayList.length}`,
      '',
      'Tedavi Turu bazli birim fiyat:',
      ...tedaviSatirlari(detayList).map(
        (s) => `• ${s.tedaviTurAd || '—'}: ${s.adet} uye · ${planPara(s.ortalama)} → ${planPara(s.ortalama * kat)}`,
      ),
      '',
      'Emin misiniz?',
    ].join('\n'),
  }
}
