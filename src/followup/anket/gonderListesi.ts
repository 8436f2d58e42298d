/*
 * Describes the two lists that surveys are sent from, one of approved patients and one of
 * undecided ones. The column tables are plain data: `alan` names the field, and `yaz` or `deger`
 * say how a cell gets its text. Both lists share the first two columns and the way money and days
 * are written, and the helpers above them supply choices by closing question and by doctor.
 */
import { para, telefonGoster, cizgili } from '../../shared/bicim'
import { type Sutun } from '../../shared/liste/tablo'
import { tamAd, trSirala } from '../../shared/metin'
import { tarihGoster } from '../../shared/tarih'
import type { HastaSatiri } from '../hastaListesi'
import type { AktifAnketSatiri, KesinAnketSatiri } from './types'

/** Where a patient stands with the closing question. */
export type NpsDurumu = 'gonderilmedi' | 'cevapsiz' | 'cevapli'
/**
 * The score is looked at first and compared with null, because 0 is an answer as well: a score of
 * 0 gives 'cevapli', not 'cevapsiz'.
 */
export const npsDurumu = ({ npsPuan, npsGonderimTarih }: AktifAnketSatiri): NpsDurumu =>
  npsPuan != null ? 'cevapli' : npsGonderimTarih ? 'cevapsiz' : 'gonderilmedi'
export const NPS_DURUMLARI: readonly { deger: NpsDurumu; ad: string }[] = [
  { deger: 'gonderilmedi', ad: 'Gitmedi' },
  { deger: 'cevapsiz', ad: 'Gitti · cevapsız' },
  { deger: 'cevapli', ad: 'Cevaplı' },
]

/** The doctors of a list's patients, in the order of their names. */
export function hekimler(satirlar: readonly { hekimId: number | null; hekimAd: string | null }[]) {
  // The first row of a doctor decides the name; rows without a doctor are left out, and an empty
  // name becomes a dash.
  const adlar = new Map<number, string>()
  for (const { hekimId, hekimAd } of satirlar) if (hekimId && !adlar.has(hekimId)) adlar.set(hekimId, hekimAd || '—')
  return [...adlar].map(([deger, ad]) => ({ deger, ad })).sort((a, b) => trSirala(a.ad, b.ad))
}

/** A day as it is read; what is no day is shown as it came. */
export const gunYaz = (deger: unknown) => tarihGoster(deger, String(deger || '—'))
const lira = (deger: unknown) => para(deger, '—')

export type AktifSatir = HastaSatiri<AktifAnketSatiri>
export type KesinSatir = HastaSatiri<KesinAnketSatiri>
const SECIM = { alan: 'secim', ad: 'Seç', siralanmaz: true, secim: tamAd } as const
/**
 * Shown by the full name, though the column is known by the field `ad`.
 */
const HASTA = { alan: 'ad', ad: 'Hasta', deger: tamAd, kalin: true } as const
export const AKTIF_SUTUNLARI: Sutun<AktifSatir>[] = [
  SECIM,
  HASTA,
  { alan: 'telefon', ad: 'Telefon', yaz: (tel) => telefonGoster(tel, '—') },
  { alan: 'hekimAd', ad: 'Son Plan Hekimi', yaz: cizgili },
  { alan: 'borc', ad: 'Borç', tur: 'sayi', yaz: lira },
  { alan: 'tedaviUcret', ad: 'Tutar', tur: 'sayi', yaz: lira },
  { alan: 'sonOnayTarih', ad: 'Son Onay', tur: 'tarih', yaz: gunYaz },
  { alan: 'sonAnketTarih', ad: 'Son Anket', tur: 'tarih' },
  { alan: 'npsGonderimTarih', ad: 'Kapanış NPS', tur: 'tarih' },
  { alan: 'npsPuan', ad: 'NPS Cevabı' },
]
export const KESIN_SUTUNLARI: Sutun<KesinSatir>[] = [
  SECIM,
  HASTA,
  { alan: 'telefon', ad: 'Telefon', yaz: (tel) => telefonGoster(tel, '—') },
  { alan: 'hekimAd', ad: 'Hekim', yaz: cizgili },
  { alan: 'planTarih', ad: 'Plan Tarihi', tur: 'tarih', yaz: gunYaz },
  { alan: 'kesinlesmemisUcret', ad: 'Kesinleşmemiş Ücret', tur: 'sayi', yaz: lira },
]
