import type { DenetimNot } from '../patient/types'
import type { PlanlananOdemeDurum } from '../payments/types'

/** A patient in the patient report, which the clinic, the pocket app and the management read. */
export interface RaporHastaSatir {
  id: number
  ad: string
  soyad: string
  protokolNo: number | string
  telefon: string
  hekimAd: string | null
  /** The CRM agent who owns the patient. */
  sorumluAd: string | null
  subeAd: string
  kayitTarihi: string | null
  planDurum: HastaPlanDurumu | '' | null
  tedaviDurum: RaporTedaviDurumu | '' | null
  onayliPlanUcret: number | null
  kesinlesmemisPlanUcret: number | null
  tedaviUcret: number | null
  /** All that the patient has paid so far, as the patient card tells it. */
  odenen: number | null
  /** What reached the clinic's account within the period, what the bank kept of it, and what is still held. */
  buAyOdenen: number | null
  buAyKesinti: number | null
  buAyBlokede: number | null
  kalanBorc: number | null
  taksitler: RaporTaksit[] | null
  /** The last appointment; empty when the patient never came. */
  sonRandevuTarih: string | null
  sonRandevuDurum: string | null
  sonRandevuAciklama: string | null
  /** Teeth with unfinished treatments, without any, and those of the first that are being worked on. */
  yarimDisSayisi: number | null
  bitenDisSayisi: number | null
  devamEdenDisSayisi: number | null
  kesinlesmemisPlanId: number | null
  klinikTakipDurumu: number | null
  klinikTakipNot: string | null
  crmTakipDurumu: number | null
  crmTakipNot: string | null
  denetimNotSayisi: number | null
  /** The last meeting about the unconfirmed plan. */
  sonOnGorusmeTarihi: string | null
  sonOnayTarihi: string | null
  sonPlanOnayTarihi?: string | null
  /** False for a patient whose payments stay below the branch's bonus threshold. */
  baslayan?: boolean | null
}
export type HastaPlanDurumu = 'ONAYLI' | 'KESINLESMEMIS' | 'DEGERLENDIRILMEMIS' | 'PLANSIZ'
export type RaporTedaviDurumu = 'BASLADI' | 'BASLAMADI' | 'BITTI'

export interface RaporTaksit {
  detayId: number
  tarih: string
  miktar: number
  durum: PlanlananOdemeDurum
  durumAd: string
  kalan: number | null
  /** The part that was paid online and is still held by the provider. */
  blokedeMiktar: number | null
}

/** A message of a conversation: the note it began with, or an answer. */
export interface KonusmaMesaji extends Omit<DenetimNot, 'noteTypeAd' | 'createdBy' | 'parentNoteId'> {
  tipAd: string
  isCevap: boolean
}
/** An audit note with its answers. */
export interface DenetimKonusma {
  rootId: number
  rootNoteType: number
  rootTipAd: string
  rootTarih: string
  durum: 'ACIK' | 'KAPATILDI'
  mesajSayisi: number
  cevapSayisi: number
  sonMesajTarih: string
  /** Empty while something in it is new to the signed-in user. */
  okumaDate: string | null
  kapatilmaDate: string | null
  kapatanAd: string | null
  canCevapla: boolean
  canKapat: boolean
  mesajlar: KonusmaMesaji[]
}
/** A patient on whom audit notes were written, with all of them by kind. */
export interface DenetimSatir {
  id: number
  label: string
  planTarih: string | null
  tedaviUcret: number | null
  borc: number | null
  akademiTakip: string
  denetimNotu: string
  marketingTakip: string
  subeCevap: string
  hekimCevap: string
  acikKonusmaSayisi: number
  okunmamisKonusmaSayisi: number
}
