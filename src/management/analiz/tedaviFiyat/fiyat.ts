/*
 * Turns the monthly figures of a treatment type into the texts and styles of a price table. The
 * chosen measure decides what a cell shows, while the hint gives count, sum and average together.
 * Months are addressed by their index, which has to be the same in all three lists of a row.
 */
import { noktaliSayi, para, sayi, tamSayi } from '../../../shared/bicim'
import { ayAdi } from '../../../shared/tarih'
import type { TedaviFiyatSatiri } from './types'

export type HucreOlcusu = 'ortalama' | 'adet' | 'toplam'
export const OLCULER: readonly { deger: HucreOlcusu; ad: string; ipucu: string }[] = [
  { deger: 'ortalama', ad: 'Ortalama fiyat', ipucu: 'Hücrelerde o ayın ortalama fiyatı' },
  { deger: 'adet', ad: 'Adet', ipucu: 'Hücrelerde o ayın işlem adedi' },
  { deger: 'toplam', ad: 'Toplam tutar', ipucu: 'Hücrelerde o ayın toplam tutarı' },
]

/** Haz 26, of 2026-06 */
export const ayBasligi = (ay: string) => `${ayAdi(ay.slice(5)).slice(0, 3)} ${ay.slice(2, 4)}`

/** How far a price lies from the type's average, in percent; nothing where one of them is missing. */
export const sapmasi = (fiyat: number | null | undefined, ortalama: number | null | undefined) =>
  fiyat == null || !ortalama ? null : ((fiyat - ortalama) / ortalama) * 100
/** From this deviation on a price stands out. */
const ESIK = 5
/**
 * Exactly 5 already stands out, 4.9 doesn't. A price of 110 against an average of 100 deviates by
 * +10 and is marked as high.
 */
export const sapmaYazisi = (sapma: number | null) =>
  sapma === null || Math.abs(sapma) < ESIK ? '' : sapma > 0 ? 'text-success font-bold' : 'yazi-sari font-bold'
export const sapmaMetni = (sapma: number | null) =>
  sapma === null ? '—' : `${sapma > 0 ? '+' : ''}${noktaliSayi(sapma)}% ort.`

/**
 * An average is missing as null, whereas a month without lines has 0 as count and sum; all of them
 * end as a dash.
 */
export function ayHucresi(satir: TedaviFiyatSatiri, ay: number, olcu: HucreOlcusu): string {
  if (olcu === 'ortalama') return para(satir.ortalamalar[ay], '—')
  const deger = satir[olcu === 'adet' ? 'adetler' : 'toplamlar'][ay]
  return sayi(deger) ? (olcu === 'adet' ? tamSayi : para)(deger) : '—'
}
/**
 * The count decides whether the month has any record, since a sum of 0 may also come from lines
 * without a price.
 */
export const ayIpucu = ({ adetler, toplamlar, ortalamalar }: TedaviFiyatSatiri, ay: number, baslik: string) =>
  adetler[ay]
    ? `${baslik}\n${tamSayi(adetler[ay])} adet · toplam ${para(toplamlar[ay])}\nortalama ${para(ortalamalar[ay], '—')}`
    : `${baslik} — kayıt yok`

/**
 * The arrow follows the sign, the colour only a change of more than 1 point: 0.5 gets ▲ but stays
 * pale.
 */
export function degisimi(degisim: number | null | undefined): { metin: string; yazi?: string } {
  if (degisim == null) return { metin: '—' }
  return {
    metin: `${degisim > 0 ? '▲' : degisim < 0 ? '▼' : '='} %${noktaliSayi(Math.abs(degisim))}`,
    yazi: degisim > 1 ? 'text-success' : degisim < -1 ? 'text-error' : 'opacity-70',
  }
}
