/*
 * Plain type declarations for a report on work done: a summary that joins one row per agent, one
 * row per branch and a total, and the rows of its detail lists, such as calls, notes and
 * appointments. The figures of one branch build on a shared base of id, name and sum, which the
 * breakdown by call result extends. Rows about calls, notes and appointments take the patient's
 * names from Kisi; BekleyenAday and PlanHastasi carry ad and soyad instead.
 */
import type { GelisDurumu } from '../../patient/randevu/randevu'
import type { CallType } from '../aday'

export type PerformansMod = 'gunluk' | 'haftalik' | 'aylik'

interface SubeTutari {
  subeId: number
  subeAd: string
  toplam: number
}
/** A branch's call notes by result; negative and out-of-scope ones stand together. */
interface GorusmeDagilimi extends SubeTutari {
  randevuVerildi: number
  olumluTakibe: number
  kararsiz: number
  ulasilmiyor: number
  olumsuz: number
}
/** An agent's work of a period, and what is open now. */
export interface SorumluPerformansi {
  sorumluId: number
  sorumluAd: string
  sorumluSoyad: string
  gelenMeta: number
  yeniLead: number
  atananLead: number
  wpMesaj: number
  aramaSuresiDk: number
  gorusmeNotu: number
  aramaSayisi: number
  randevu: number
  randevuYeniLead: number
  randevuEskiLead: number
  donusum: number
  anlasmaTl: number
  kesinlesmemisTl: number
  toplamBekleyen: number
  aranmayan: number
  donulecek: number
  gorusmeDagilimi: GorusmeDagilimi[]
  anlasmaSubeList: SubeTutari[]
  kesinlesmemisSubeList: SubeTutari[]
}
interface PerformansToplami {
  toplamLead: number
  toplamAtananLead: number
  toplamGorusme: number
  toplamRandevu: number
  toplamRandevuGeldi: number
  toplamRandevuGelmedi: number
  toplamDonusum: number
  toplamAnlasma: number
  toplamKesinlesmemis: number
}
/**
 * Names the branch by subeAd alone, without the id that SubeTutari has, so these rows can be
 * matched with an agent's branch sums by name only.
 */
export interface SubePerformansi {
  subeAd: string
  lead: number
  gorusme: number
  randevu: number
  randevuGeldi: number
  randevuGelmedi: number
  donusum: number
  anlasma: number
  kesinlesmemis: number
}
export interface PerformansOzet {
  sorumlular: SorumluPerformansi[]
  /**
   * Can be null although both lists beside it are there, so check it before reading a total.
   */
  ozet: PerformansToplami | null
  subeOzet: SubePerformansi[]
}

export interface BekleyenAday {
  id: number
  ad: string
  soyad: string
  telefon: string
  durumu: number
  subeAd: string
  createDate: string
}
interface Kisi {
  hastaAd: string
  hastaSoyad: string
}
export interface GorusmeSatiri extends Kisi {
  id: number
  tarih: string
  hastaTel: string
  durumu: number
  icerik: string
}
export interface AramaSatiri extends Kisi {
  id: number
  callDate: string
  phoneNumber: string
  callType: CallType
  duration: number
}
export interface RandevuSatiri extends Kisi {
  id: number
  hastaId: number
  hastaTel: string
  createDate: string
  baslamaTarih: string
  doktorAd: string
  subeAd: string
  durum: GelisDurumu
}
export interface PlanHastasi {
  /**
   * The row's own id, apart from the patient's in hastaId; don't use one for the other.
   */
  id: number
  hastaId: number
  ad: string
  soyad: string
  subeAd: string
  planTutar: number
  planTarih: string
}
