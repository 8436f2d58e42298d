import type { GelisDurumu } from '../../patient/randevu/randevu'
import type { AdayHastaDurumu, TeyitDurumu } from '../aday'
import type { AdayHasta, CrmKullanici, CrmSube, Followup, LeadSatir } from '../types'

type Kisi = Pick<AdayHasta, 'ad' | 'soyad' | 'telefon'> & { durumu: AdayHastaDurumu | null }

/** An examination that the call centre booked, as its appointment lists show it. */
export interface RandevuSatiri {
  id: number
  adayHastaId: number | null
  hasta: Kisi
  sube: CrmSube | string | null
  sorumlu: CrmKullanici | string | null
  doktor: { id: number; adSoyad: string } | null
  /** Local yyyy-mm-dd HH:mm */
  baslamaTarih: string
  bitisTarih: string
  /** When the candidate came in. */
  kayitTarih: string
  aciklama: string
  durum: GelisDurumu | null
  durumTarih: string | null
  teyitDurum: TeyitDurumu | null
  teyitTarih: string | null
  /** The candidate's open next call. */
  sonrakiArama: string | null
}

/** One appointment on the monitor, everybody by name. */
export interface MonitorSatiri {
  id: number
  /** The candidate. */
  hastaId: number | null
  baslamaTarih: string
  bitisTarih: string
  sube: string
  sorumlu: string
  hasta: string
  telefon: string
  doktor: string
  aciklama: string
  durum: GelisDurumu | null
}

/** A planned next call with the candidate it is for. */
export interface AramaSatiri extends Followup {
  hasta: Kisi & Pick<LeadSatir, 'donulecekSayisi'>
  sube: CrmSube | null
  sorumlu: CrmKullanici | null
}
