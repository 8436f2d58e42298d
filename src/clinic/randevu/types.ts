import type { GelisDurumu } from '../../patient/randevu/randevu'

/** An examination that the call centre booked at the branch for somebody who is no patient yet. */
export interface CrmRandevu {
  id: number
  adayHastaAd: string
  adayHastaTelefon: string
  doktorId: number | null
  doktorAdSoyad: string
  /** The agent who looks after the candidate. */
  sorumluAd: string
  randevuTipi?: string | null
  /** Local yyyy-mm-dd HH:MM:SS */
  baslamaTarih: string
  bitisTarih: string
  aciklama: string
  durum: GelisDurumu | null
}
