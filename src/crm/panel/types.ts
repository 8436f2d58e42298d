import type { GelisDurumu } from '../../patient/randevu'
import type { TeyitDurumu } from '../aday'

export interface AdetTutar {
  /** Patients */
  adet: number
  tl: number
}
/** Plans of a month by when their lead came in: that month, or earlier. */
export interface PrimOzetBolumu {
  buAy: AdetTutar
  gecmis: AdetTutar
  toplam: AdetTutar
}
export interface PrimOzet {
  onaylanan: PrimOzetBolumu
  kesinlesmemis: PrimOzetBolumu
}

/** What the dashboard reads of an appointment. */
export interface PanelRandevu {
  id: number
  baslamaTarih: string
  durum: GelisDurumu | null
  teyitDurum: TeyitDurumu | null
  hasta: { ad: string; soyad: string; telefon: string } | null
  doktor: { adSoyad: string } | null
  sube: { rumuz: string; ad: string } | null
}
/** What it reads of an agent's open work. */
export interface AcikIs {
  sorumluId: number
  aranmayan: number
  donulecek: number
  toplamBekleyen: number
}
/** And of the month's bonus ladder. */
export interface PanelPrimi {
  genelPrim: number
  genelToplam: number
  subeler: {
    toplam: number
    sonrakiOran: number | null
    sonrakiKalan: number | null
    sonrakiAltLimit: number | null
  }[]
}
