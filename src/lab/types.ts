/** A lab order in the clinic's list of one patient. */
export interface HastaOlcuSatiri {
  id: number
  islemTipAd: string | null
  uyeAdet: number | null
  durum: string
}
