/** What the trend is asked with. */
export interface TedaviFiyatAyari {
  /** Approved plans, or those that aren't decided yet. */
  durum: 'O' | 'K'
  ayAdet: 6 | 12
  sadeceAna: boolean
}
export interface TedaviFiyatSatiri {
  tedaviTurId: number
  ad: string
  grupAd: string
  /** By month. A month without lines has no average. */
  adetler: number[]
  toplamlar: number[]
  ortalamalar: (number | null)[]
  genelOrtalama: number | null
  toplamAdet: number
  /** From the first month with lines to the last one, in percent. */
  degisim: number | null
  subeler: { sube: string; ortalama: number | null; adet: number }[]
}
export interface TedaviFiyatAnalizi {
  basTar: string
  bitTar: string
  subeSayisi: number
  /** As yyyy-mm, oldest first. */
  aylar: string[]
  satirlar: TedaviFiyatSatiri[]
}
