import type { CallType, OlumsuzKategori } from '../aday'
import type { GelisDurumu } from '../../patient/randevu/randevu'
import type { PerformansKategori } from './kategori'

/** One agent's figures of one day. What follows from them (such as the incoming leads) is worked out by the screens. */
export interface PerformansGunluk {
  /** yyyy-mm-dd */
  tarih: string
  sorumluId: number
  sorumluAdSoyad: string
  subeAd: string
  gelenData: number
  devralinan: number
  tekrarGelen: number
  devirGelen: number
  sureliMesaj: number
  manuelAtama: number
  randevuVerilen: number
  randevuYeni: number
  randevuEski: number
  randevuGeldi: number
  randevuGelmedi: number
  randevuBekleniyor: number
  gorusmeHasta: number
  gorusmeNot?: number
  aramaSayisi: number
  aramaDk: number
  aramaHasta?: number
  aramaKonusulan?: number
  donusenSayi: number
  onaylananSayi: number
  onaylananTl: number
  onaylananYeni?: number
  onaylananEski?: number
  kesinlesmemisSayi: number
  kesinlesmemisTl: number
  kesinlesmemisYeni?: number
  kesinlesmemisEski?: number
  cevapBekleyen: number
  cevapZamaninda: number
  takipKuyruk: number
  takipAranan: number
  konusulanHasta4sn: number
  eskiCagri: number
  eskiHasta: number
  gorusmeOlumsuz: number
  olumsuzAramali: number
}
/** What can't be summed over days, since a person counts once in a range; by the agent's id. */
export interface AralikHaritalari {
  /** Given, to new leads, to old ones */
  randevuVerilen: Record<string, [toplam: number, yeni: number, eski: number]>
  /** Came, did not come, awaited, and how many of all three are new leads */
  randevuSonuc: Record<string, [geldi: number, gelmedi: number, bekleniyor: number, yeni: number]>
  aramaHasta: Record<string, number>
  aramaKonusulan: Record<string, number>
  gorusmeStats: Record<string, [hasta: number, not: number]>
  onaylananKirilim: Record<string, [toplam: number, yeni: number, eski: number]>
  kesinlesmemisKirilim: Record<string, [toplam: number, yeni: number, eski: number]>
}
export interface PerformansGunlukListe extends AralikHaritalari {
  gunler: PerformansGunluk[]
}
export interface HesaplamaDurumu {
  calisiyor: boolean
  bitenGun: number
  toplamGun: number
  sonHata: string
}

/** A day or a range, as the server is asked for what stands behind a figure. */
export type DetayDonemi = { tarih: string } | { basTar: string; bitTar: string }
/** Asks for the list behind a figure. */
export interface DetayIstegi {
  sorumluId: number
  kategori: PerformansKategori
  donem: DetayDonemi
  /** The figure that was pressed. */
  adet: number
}

/** One row of the list behind a figure; which fields are filled depends on the figure. */
export interface PerformansDetay {
  adayHastaId: number | null
  ad: string
  soyad: string
  telefon: string
  subeAd: string
  tur?: string
  reklam: string
  metaSorumluAd: string
  guncelSorumluAd: string
  metaGelisTarihi: string | null
  createDate: string | null
  updateDate: string | null
  hastaDurumu: number | null
  gorusmeNotlar: { durumu: number; tarih: string; icerik: string }[]
  gorusmeDurumu?: number
  olumsuzKategori?: OlumsuzKategori | null
  icerik?: string
  aramaVar?: boolean
  aramaSaniye?: number
  callType?: CallType
  callDate?: string
  duration?: number
  mesajSaat?: string
  bumpKaynak?: string | null
  randevuVerilme?: string
  randevuTarih?: string
  randevuDurum?: GelisDurumu
  planTarih?: string
  tutar?: number
}

/** A manager's note on one agent's day. */
export interface KomutaNot {
  id: number
  tarih: string
  sorumluId: number
  kriter: string
  icerik: string
  createDate: string
}
