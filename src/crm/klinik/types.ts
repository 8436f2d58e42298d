import type { TakipBeyani } from '../../patient/types'
import type { CallType } from '../aday'

/** What has become of the patients: agreed, agreed but hardly paid, undecided, and without an agreement. */
export type AktifHastaTipi = 'O' | 'G' | 'K' | 'M'

/** The patient's answer to a survey or information message. */
export interface AnketCevabi {
  cevapTarih: string | null
  /** -1 for an appointment taken, 3 for an answer on the information page, anything else for the survey. */
  cevapTip: number | null
  /** Codes with commas between them. */
  cevapSecenekler: string | null
  cevapDiger: string | null
  cevapGenel: string | null
}
export interface AnketGonderimi extends AnketCevabi {
  gonderimTarih: string
  mesajTip: 'BILGI' | 'ANKET'
  /** Sent by the server by itself, or by somebody here. */
  kaynak: 'OTO' | 'MANUEL'
  mesajMetni: string
}
export interface AnketDetayi {
  telUygun: boolean
  telefon: string
  anketMetin: string
  bilgiMetin: string
  /** The newest first */
  gecmis: AnketGonderimi[]
}

/** A clinic patient whom the call centre brought in. Which figures are filled depends on the list. */
export interface AktifHasta {
  id: number
  ad: string
  soyad: string
  tel: string
  protokolNo: number | string
  sorumlu: string
  sube: string
  reklam: string
  kayitTarihi: string | null
  createDate: string | null
  adayHastaId: number | null
  sonAramaTarihi: string | null
  sonAramaTip: CallType | null
  toplamAramaDk: number
  sonrakiArama: string | null

  sonPlanOnaylamaTarihi?: string | null
  buAykiTedaviUcret?: number
  /** The payments are shown to the manager only. */
  toplamTedaviUcret?: number
  odenen?: number
  borc?: number

  kPlanId?: number
  kesinlesmisUcret?: number
  takipDurumu?: number | null
  takipNot?: string | null
  klinikTakipDurumu?: number | null
  managerNot?: string | null
  anketGonderimTarih?: string | null
  anketMesajTip?: AnketGonderimi['mesajTip'] | null
  anketKaynak?: AnketGonderimi['kaynak'] | null
  anketCevapTarih?: string | null
  anketCevapTip?: number | null
  anketCevapSecenekler?: string | null
  anketCevapDiger?: string | null
  anketCevapGenel?: string | null
  takipTipi?: TakipBeyani | null
  takipSonrakiTarih?: string | null

  denetimNotSayisi?: number
  sonDenetimNotTarihi?: string | null
  sonDenetimNotIcerik?: string | null
  denetimNotlarJson?: { tarih: string; noteType: number; icerik: string }[]
}

/** How many patients of a branch each list holds; the last row sums them up. */
export interface SubeOzetSatir {
  sube: string
  onaylanan: number
  gri: number
  kesinlesmemis: number
  plansiz: number
  toplam: number
}
