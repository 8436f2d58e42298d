export interface AdetTutar {
  /** Patients */
  adet: number
  tl: number
}
/** Plans of a month by when their lead came in: that month, or earlier. */
interface PrimOzetBolumu {
  buAy: AdetTutar
  gecmis: AdetTutar
  toplam: AdetTutar
}
export interface PrimOzet {
  onaylanan: PrimOzetBolumu
  kesinlesmemis: PrimOzetBolumu
}

/** What the dashboard reads of an agent's open work. */
export interface AcikIs {
  sorumluId: number
  aranmayan: number
  donulecek: number
  toplamBekleyen: number
}
