import type { GelisDurumu } from '../patient/randevu/randevu'
import type { AdayHastaDurumu, CallType, FollowupDurumu, OlumsuzKategori, SablonTipi, TeyitDurumu } from './aday'

export interface CrmKullanici {
  id: number
  name: string
  lastName: string
  blocked?: boolean
}
export interface CrmSube {
  id: number
  ad: string
  rumuz: string
}
/** A messaging line, and who answers on it. */
export interface WpHat {
  id: number
  telefonNo: string
  tip: HatTipi | null
  /** In service. */
  active: boolean
  sube: CrmSube | null
  sorumlu: CrmKullanici
}
/** A line for conversations, or one for the system's own messages. */
export type HatTipi = 'GORUSME' | 'SISTEM'
/** The ad that a candidate came from. */
export interface Reklam {
  id: number
  ad: string
  kisaKod: string
  goruntuUrl: string | null
}

/** An agent's note on one call or contact. */
export interface GorusmeNot {
  id: number
  durumu: number
  olumsuzKategori: OlumsuzKategori | null
  icerik: string
  createDate: string
}
/** A planned next call. */
export interface Followup {
  id: number
  adayHastaId: number
  planAt: string
  note: string
  hatirlatmaAktif: 0 | 1
  status: FollowupDurumu
  createdByAd: string
}
/** Next calls that the candidate's agent already has on the day of a moment, and within an hour of it. */
export interface GunYuk {
  gunToplam: number
  saatAralik: number
  sorumluAd: string
}
interface ChatMesaj {
  id: number
  /** 1 for the clinic's messages, anything else for the candidate's. */
  mesajType: number
  messageFromPhone: string
  content: string
  createDate: string
}
/** An examination of 15 minutes that the CRM books for a candidate. */
export interface AdayRandevu {
  id: number
  /** Local yyyy-mm-dd HH:mm */
  baslamaTarih: string
  bitisTarih: string
  doktor: { id: number; ad: string; soyad: string; adSoyad?: string } | null
  sube: string
  aciklama: string
  verilmeTarih: string
  durum: GelisDurumu
  teyitDurum: TeyitDurumu
  teyitTarih: string | null
}
/** A call that an outside recorder reported and the server linked to the candidate. */
export interface CallRecord {
  id: number
  callType: CallType
  callDate: string
  /** In seconds */
  duration: number
  phoneNumber: string
  responsibleNumber: string
  /** There is a recording; it is fetched by the call's id. */
  audioPath: string | null
}
export interface Sablon {
  id: number
  tip: SablonTipi
  baslik: string
  icerik: string
}

/** A converted candidate's record at the clinic. */
export interface AdayKlinikHastasi {
  id: number
  protokolNo: string
  createDate: string
  /** 1 no plan, 2 an approved plan, 3 an unconfirmed one. */
  anlasmaDurumu: 1 | 2 | 3
  tedaviUcret: number
}

/** What the lead list shows of a candidate. */
export interface LeadSatir {
  id: number
  ad: string
  soyad: string
  telefon: string
  durumu: AdayHastaDurumu
  createDate: string
  sube: CrmSube | null
  sorumluJson: { id: number; name: string } | null
  reklam: Reklam | null
  kampanyaAd: string
  olumsuzKategori: OlumsuzKategori | null
  gecerliOlumsuzNedeni: boolean
  gercekAramaVar: boolean
  callCount: number
  callCountTotal: number
  audioSayisi: number
  gorusmeNotCount: number
  gorusmeNotCountTotal: number
  /** How many times a planned call passed without the candidate being called. */
  donulecekSayisi: number
  sonFollowUp: Followup | null
  sonRandevu: Pick<AdayRandevu, 'durum' | 'baslamaTarih'> | null
  sonChat: Pick<ChatMesaj, 'mesajType' | 'content' | 'createDate'> | null
  sonGorusmeNot: GorusmeNot | null
  sonGorusmeNotList: Pick<GorusmeNot, 'id' | 'createDate' | 'icerik'>[]
  callRecordJsonList: Pick<CallRecord, 'callType' | 'callDate'>[]
  hastaJson: AdayKlinikHastasi | null
}

/** A candidate patient, whole. What the list tells besides need not come with it. */
export interface AdayHasta extends Partial<LeadSatir> {
  id: number
  ad: string
  soyad: string
  telefon: string
  durumu: AdayHastaDurumu
  createDate: string
  sube: CrmSube | null
  sorumluJson: LeadSatir['sorumluJson']
  reklam: Reklam | null
  sonFollowUp: Followup | null
  hastaJson: AdayKlinikHastasi | null
  /** The name that the person uses on WhatsApp. */
  rumuz: string
  /** WhatsApp's own name for the contact; messages go there when it is known. */
  wpLid: string | null
  aciklama: string
  donusturuldu: 0 | 1
  donusumTarihi: string | null
  gorusmeNotJsonList: GorusmeNot[]
  followupJsonList: Followup[]
  chatJsonList: ChatMesaj[]
  randevuJsonList: AdayRandevu[]
  callRecordJsonList: CallRecord[]
}

/** A row of a branch's day: examinations that the CRM booked, and the clinic's own appointments. */
export interface KlinikTakvimSatir {
  /** Unique only together with `kaynak`. */
  id: number
  kaynak: 'CRM' | 'KLINIK'
  baslamaTarih: string
  bitisTarih: string
  doktor: { id: number; adSoyad: string } | null
  hastaAdSoyad: string
  adayHastaId?: number
  hastaId?: number
  hastaTel?: string
  hastaProtokolNo?: string
  subeRumuz: string
}
