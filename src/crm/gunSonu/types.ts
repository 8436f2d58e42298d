import type { GelisDurumu } from '../../patient/randevu/randevu'
import type { AdayHastaDurumu } from '../aday'
import type { TempoSatir } from '../tempo/tempo'
import type { KontrolId, Odak, Performans, Renk } from './gunSonu'

/** Empty while the day has not been sent. */
export type CrmGunSonuDurum = '' | 'SUBMITTED' | 'APPROVED'

/** A person whose case is still open. */
export interface KontrolSatiri {
  /** The candidate; missing for patients who never were one. */
  id: number | null
  /** The clinic patient that the candidate has become. */
  hastaId: number | null
  createDate: string
  adSoyad: string
  telefon: string
  subeRumuz: string
  durumu: AdayHastaDurumu
  bilgi: string
  randevuTarih: string | null
  randevuDurum: GelisDurumu | null
}
export interface CrmGunSonuKontrol {
  id: KontrolId
  title: string
  count: number
  bilgi: string
  severity: 'blocker' | 'error' | 'warn'
  items: KontrolSatiri[]
}
export interface SurecMetrik {
  ad: string
  renk: Renk
  key: string
}

/** The manager's evaluation of a day; each part may be empty. */
export interface YoneticiDegerlendirme {
  performans: Performans | ''
  yarinOdak: Odak | ''
  yorum: string
}
/** What is kept of a day as it was sent. */
export interface GunSonuKaydi {
  verdict?: string
  verdictRenk?: Renk
  surecRenkler?: SurecMetrik[]
  surecMetrikler?: SurecMetrik[]
  /** The pool left at that moment, and the agent's explanation. */
  kalanIsler?: { aranmayan: number; donulecek: number; aciklama: string }
  yonetici?: YoneticiDegerlendirme
}

/** One agent's day. */
export interface CrmGunSonu {
  gunSonuId: number | null
  status: CrmGunSonuDurum
  /** A `GunSonuKaydi` as JSON; empty while the day has not been sent. */
  summaryJson: string
  controls: CrmGunSonuKontrol[]
  toplamHata: number
  tempo: TempoSatir | null
  tempoEkipOrtGorusme: number
  /** Per patient, like the figure that it stands beside. */
  tempoEkipOrtDk: number
  surecMetrikler: SurecMetrik[]
  tekOdak: string
  verdict: string
  verdictRenk: Renk
  verdictIkon: string
  sonucGeldi: number
  sonucGelmedi: number
  sonucBekleyen: number
  sonucDonusen: number
  onaylananBugunCount: number
  onaylananBugunTl: number
  kesinlesmemisBugunCount: number
  kesinlesmemisBugunTl: number
  onaylananAyCount: number
  onaylananAyTl: number
  kesinlesmemisAyCount: number
  kesinlesmemisAyTl: number
  toplamBugunAday: number
  sonucRandevu: number
  sonucRandevuYeni: number
  sonucRandevuEski: number
  konusulanHasta: number
  konusmaDk: number
  /** The bonus rate reached; nothing without a ladder. */
  primOran: number | null
  primSubeAd: string
  primSubeCiro: number
  /** Nothing on the last step. */
  primSonrakiOran: number | null
  primSonrakiKalanTl: number | null
}

/** An agent in the manager's list of a day. */
export interface CrmGunSonuSatir extends Pick<CrmGunSonu, 'status' | 'gunSonuId' | 'summaryJson'> {
  sorumluId: number
  sorumluAdSoyad: string
  aranmayanCount: number
}
