import type { Odeme, OdemeHarici, PlanlananOdemeDurum } from '../../payments/types'
import type { ImplantHasta } from '../../treatment/types'

/** A patient's payment on the day it reached the clinic's account. */
export interface FinansOdeme extends Pick<
  Odeme,
  'id' | 'odemeTarihi' | 'doktorAdSoyad' | 'miktar' | 'kesintiMiktar' | 'odemeTurAd' | 'tedaviTip' | 'aciklama'
> {
  /** Missing when the patient's card can no longer be opened. */
  hastaId: number | null
  hastaAd: string
  hastaSoyad: string
  tedaviTipAd: string
  /** What its correction needs, where that is done here: the patient's card is another branch's by now. */
  duzeltilen?: Pick<Odeme, 'doktorId' | 'odemeTurId'>
  /** When the card was charged, for online payments. */
  tahsilTarihi: string | null
}
/** An online payment that the card provider still holds. */
export interface BlokedeOdeme extends Pick<Odeme, 'id' | 'odemeTarihi' | 'blokeCozulmeTarihi' | 'miktar'> {
  hastaAd: string
  hastaSoyad: string
  kesintiMiktar?: number
}
export interface FinansHarici extends Omit<OdemeHarici, 'hariciTipId' | 'odemeTurId'> {
  hastaId: number | null
  protokolNo: number
  hastaAd: string
  hastaSoyad: string
  duzeltilen?: Pick<OdemeHarici, 'hariciTipId' | 'odemeTurId'>
}
export interface FinansTaksit {
  id: number
  hastaId: number | null
  tarih: string | null
  /** What is still open on the line. */
  kalanMiktar: number
  durum: PlanlananOdemeDurum | null
}

export interface Gider {
  id: number
  tarih: string
  miktar: number
  aciklama: string
  /** A general type or a payee of the branch. */
  giderTurId: number | null
  giderTurAd: string
  /** Who bears a part of a refund. */
  giderTurHekimId: number | null
  odemeTurId: number | null
  odemeTurAd: string
}
/** A doctor's own expense: a payment to the doctor, or the doctor's part of a refund. */
export type HekimGider = Pick<Gider, 'id' | 'tarih' | 'miktar' | 'aciklama' | 'giderTurAd' | 'odemeTurAd'>

/** A doctor's entitlement for a period. The old method knows shares by treatment kind, the new one a single total. */
export interface Hakedis {
  /** `2` is the new method. */
  yontem: number
  toplamHakedis: number
  tedaviCiro: number
  implantCiro: number
  ortodontiCiro: number
  implantSay: number
  tedaviHakedis?: number
  implantHakedis?: number
  ortoHakedis?: number
  ciroYuzde?: number
  /** Fees of the outside surgeons who placed this doctor's implants. */
  implantCerrahBorcu?: number
  implantCerrahSay?: number
  implantYapilmayanCerrahSay?: number
  hakedisHesapYuzdesi?: number
  /** Fees for implants that this doctor placed for others. */
  implantCerrahDisKazanimi?: number
  hedefAnlasma?: number
  gerceklesenAnlasma?: number
}
export type EslesenImplant = Pick<
  ImplantHasta,
  'id' | 'tarih' | 'disNo' | 'doktorAdSoyad' | 'markaAd' | 'modelAd' | 'boy' | 'cap' | 'durum' | 'durumAd'
> & { hastaAdSoyad: string }
