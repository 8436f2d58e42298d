/** What a problem may be about, in the order of the choice. */
export const sorunTipleri = {
  DEPO: 'Arıza / Malzeme Temin',
  IMPLANT: 'İmplant / İmplant Parçası',
  ISLETME: 'İdari / Personel',
  HASTA: 'Hasta Şikayeti',
} as const
export type SorunTipi = keyof typeof sorunTipleri

/** A problem that somebody at a branch has reported to the centre; an answer solves it. */
export interface SorunBildirim {
  id: number
  tarih: string | null
  subeAd: string | null
  tip: SorunTipi
  tipAd: string
  icerik: string
  bildirenAd: string
  /** Open, solved. */
  durum: 'A' | 'O'
  durumAd: string
  cevap: string
  cevapTarih: string | null
  /** The signed-in user may delete it. */
  silinebilir: boolean
}
export interface SorunListesi {
  items?: SorunBildirim[]
  /** The user may answer reports. */
  cevapYetkisi?: boolean
  /** The list holds the reports of every branch. */
  tumSubeler?: boolean
}
