/** The greeting of a line; a line without one has its row too. */
export interface Karsilama {
  id?: number
  hatId: number
  sorumluAd: string
  subeAd: string
  telefonNo: string
  hatAktif: boolean
  aktif: number
  /** Who had a message within so many days isn't greeted again. */
  beklemeGun: number | null
  metin: string
  sonGonderim: string | null
  gonderimSayisi: number
}
