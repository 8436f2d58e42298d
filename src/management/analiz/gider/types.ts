interface GiderAnalizKategorisi {
  ad: string
  /** "#" and six hexadecimal digits. */
  renk: string
  adet: number
  tutar: number
  /** Shares of all expenses and of the turnover, in percent. */
  giderPayi: number | null
  ciroPayi: number | null
}
export interface GiderAnalizSatiri {
  id: number
  tarih: string
  tarihIso: string
  kategori: string
  renk: string
  giderTur: string
  sube: string
  odemeTur: string
  aciklama: string
  miktar: number
}
export interface GiderAnalizi {
  basTar: string
  bitTar: string
  subeSayisi: number
  kayitSayisi: number
  toplamGider: number
  ciro: number
  giderCiroOran: number | null
  kategoriler: GiderAnalizKategorisi[]
  satirlar: GiderAnalizSatiri[]
}
