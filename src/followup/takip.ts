interface Kategori {
  kod: number
  ad: string
  /** On badges. */
  kisa: string
  ton: string
}
const GRI = 'badge-ghost'
const ONAY = 'badge-success badge-soft'
const SARI = 'badge-warning badge-soft text-base-content'
const MAVI = 'badge-info badge-soft'
const KIRMIZI = 'badge-error badge-soft'

/** What the clinic, the call centre and the follow-up unit each think of an undecided plan, in the order of choice. */
export const KLINIK_TAKIPLERI: readonly Kategori[] = [
  { kod: 0, ad: 'Kategorilendirilmemiş', kisa: 'Kategorisiz', ton: GRI },
  { kod: 1, ad: 'Fiyat Araştırıyor', kisa: 'Fiyat', ton: SARI },
  { kod: 2, ad: 'İndirim Talebi', kisa: 'İndirim', ton: SARI },
  { kod: 6, ad: 'Tedavi/Klinik/Dr Araştırıyor', kisa: 'Araştırıyor', ton: SARI },
  { kod: 3, ad: 'Onaylayacak', kisa: 'Onaylayacak', ton: MAVI },
  { kod: 4, ad: 'Randevu Verdi', kisa: 'Randevu', ton: ONAY },
  { kod: 5, ad: 'Olumsuz', kisa: 'Olumsuz', ton: KIRMIZI },
]
export const CRM_TAKIPLERI: readonly Kategori[] = [
  { kod: 0, ad: 'Bekliyor', kisa: 'Bekliyor', ton: GRI },
  { kod: 1, ad: 'Gelme İhtimali Düşük', kisa: 'Düşük', ton: SARI },
  { kod: 4, ad: 'Gelme İhtimali Yüksek', kisa: 'Yüksek', ton: MAVI },
  { kod: 2, ad: 'Randevu Verildi', kisa: 'Randevu', ton: ONAY },
  { kod: 3, ad: 'Olumsuz', kisa: 'Olumsuz', ton: KIRMIZI },
]
export const HTB_KARARLARI: readonly Kategori[] = [
  { kod: 1, ad: 'Öncelikli Takip', kisa: 'Öncelikli', ton: KIRMIZI },
  { kod: 2, ad: 'İndirim/Teklif Öner', kisa: 'İndirim/Teklif', ton: SARI },
  { kod: 3, ad: 'Beklet / İzle', kisa: 'Beklet', ton: MAVI },
  { kod: 4, ad: 'Kapat', kisa: 'Kapat', ton: GRI },
]
export type HtbTakipDurumu = 1 | 2 | 3 | 4

const bul = (liste: readonly Kategori[], kod: number | null | undefined) => liste.find((k) => k.kod === kod)
/** No category, and one that nobody knows, count as the first. */
export const klinikTakibi = (kod: number | null | undefined) => bul(KLINIK_TAKIPLERI, kod) ?? KLINIK_TAKIPLERI[0]
export const crmTakibi = (kod: number | null | undefined) => bul(CRM_TAKIPLERI, kod) ?? CRM_TAKIPLERI[0]
export const htbKarari = (kod: number | null | undefined): Kategori =>
  bul(HTB_KARARLARI, kod) ?? { kod: 0, ad: '', kisa: '—', ton: GRI }

/** The server's own messages go out under these categories of the clinic. */
export const anketGiderMi = (klinikTakipDurumu: number | null | undefined) =>
  [1, 2, 5, 6].includes(klinikTakipDurumu ?? 0)

/** The unit's decision on an undecided plan, with its reason. */
export interface HtbKarar {
  htbTakipDurumu: HtbTakipDurumu | null
  htbTakipNot: string | null
}
/** What all three have decided; lists carry it in their rows. */
export interface PlanTakibi extends HtbKarar {
  planId: number | null
  klinikTakipDurumu: number | null
  crmTakipDurumu: number | null
}
/** Treatments of a plan that are priced alike. */
export interface TedaviGrubu {
  ad: string
  adet: number
  birimFiyat: number | null
}
