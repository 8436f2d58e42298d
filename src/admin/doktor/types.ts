/** A doctor with how the work is paid and measured; whatever is missing was never set. */
export interface DoktorTanimi {
  id: number
  ad: string
  soyad: string
  uzmanlik?: string | null
  ciroYuzde?: number | null
  implantBirimFiyat?: number | null
  ortodontiYuzde?: number | null
  /** 1 for an orthodontic doctor. */
  ortoHekim?: number | null
  hedefAltYuzde?: number | null
  hedefUstYuzde?: number | null
  indirimOrani?: number | null
  hesapNo?: string | null
  hesapAd?: string | null
  aktif?: boolean
  userId?: number | null
  userAdSoyad?: string | null
  userEmail?: string | null
  userBlocked?: number | null
}
