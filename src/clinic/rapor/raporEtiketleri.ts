/*
 * Translates the status codes of report rows into a label and the CSS classes of its badge. Each
 * kind of status has a table and a lookup that falls back to a neutral grey label for unknown
 * codes. The two follow-up lookups first ask for an unconfirmed plan and give undefined without
 * one, so callers must handle a missing badge.
 */
import { sayi } from '../../shared/bicim'
import type { RaporHastaSatir } from '../types'

/** How the report words and tints the codes of its rows. */
interface Etiket {
  ad: string
  ton: string
}
const GRI = 'badge-ghost'
const ONAY = 'badge-success badge-soft'
const SARI = 'badge-warning badge-soft text-base-content'
const MAVI = 'badge-info badge-soft'
const TURUNCU = 'bg-orange-100 text-orange-900'
const KIRMIZI = 'badge-error badge-soft'
const BEKLIYOR: Etiket = { ad: 'Bekliyor', ton: GRI }

const PLAN_DURUMLARI: Record<string, Etiket | undefined> = {
  ONAYLI: { ad: 'Onaylı', ton: ONAY },
  KESINLESMEMIS: { ad: 'Kesinleşmemiş', ton: SARI },
  DEGERLENDIRILMEMIS: { ad: 'Değerlendirilmemiş', ton: MAVI },
  PLANSIZ: { ad: 'Plansız', ton: GRI },
}
/**
 * An unknown code is shown as it came, so a new one stays readable; null or empty gives a dash.
 */
export const planEtiketi = (durum: string | null): Etiket =>
  PLAN_DURUMLARI[durum ?? ''] ?? { ad: durum || '—', ton: GRI }

const TEDAVI_DURUMLARI: Record<string, Etiket | undefined> = {
  BASLADI: { ad: 'Başladı', ton: ONAY },
  BASLAMADI: { ad: 'Başlamadı', ton: GRI },
  BITTI: { ad: 'Bitti', ton: MAVI },
}
/**
 * Unlike the plan's label, an unknown code is hidden behind a dash.
 */
export const tedaviEtiketi = (durum: string | null): Etiket => TEDAVI_DURUMLARI[durum ?? ''] ?? { ad: '—', ton: GRI }

export const KLINIK_TAKIPLERI: Record<number, Etiket | undefined> = {
  0: { ad: 'Kategorilendirilmemiş', ton: GRI },
  1: { ad: 'Fiyat Araştırıyor', ton: TURUNCU },
  2: { ad: 'İndirim Talebi', ton: SARI },
  6: { ad: 'Tedavi/Klinik/Dr Araştırıyor', ton: TURUNCU },
  3: { ad: 'Onaylayacak', ton: MAVI },
  4: { ad: 'Randevu Verdi', ton: ONAY },
  5: { ad: 'Olumsuz', ton: KIRMIZI },
}
/**
 * JavaScript lists integer keys in ascending order however they are written, so placing 6 before 3
 * takes a list of its own. Code 0 is left out.
 */
export const KLINIK_TAKIP_SIRASI = [1, 2, 6, 3, 4, 5]
export const klinikTakipAdi = (kod: number) => (KLINIK_TAKIPLERI[kod] ?? BEKLIYOR).ad
/** The categories belong to the unconfirmed plan; without one there is none. */
export const klinikTakipEtiketi = ({ kesinlesmemisPlanId, klinikTakipDurumu }: RaporHastaSatir) =>
  kesinlesmemisPlanId ? (KLINIK_TAKIPLERI[sayi(klinikTakipDurumu)] ?? BEKLIYOR) : undefined

const CRM_TAKIPLERI: Record<number, Etiket | undefined> = {
  0: BEKLIYOR,
  1: { ad: 'Gelme İhtimali Düşük', ton: TURUNCU },
  4: { ad: 'Gelme İhtimali Yüksek', ton: MAVI },
  2: { ad: 'Randevu Verildi', ton: ONAY },
  3: { ad: 'Olumsuz', ton: KIRMIZI },
}
/**
 * A null state becomes 0 and an undefined one NaN, which matches no key; both end as Bekliyor.
 */
export const crmTakipEtiketi = ({ kesinlesmemisPlanId, crmTakipDurumu }: RaporHastaSatir) =>
  kesinlesmemisPlanId ? (CRM_TAKIPLERI[Number(crmTakipDurumu)] ?? BEKLIYOR) : undefined
