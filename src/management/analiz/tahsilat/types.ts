export interface TahsilatAnalizSatiri {
  id: number
  tarih: string
  tarihIso: string
  sube: string
  hasta: string
  doktor: string
  miktar: number
  kesinti: number | null
  odemeTur: string
  tedaviTip: string
  aciklama: string
  /** Charged in an earlier period, on the account in this one. */
  gecGelen: boolean
}
/** A doctor's collections by payment method, in the order of the methods. */
export interface DoktorTahsilati {
  doktor: string
  tutarlar: number[]
  adetler: number[]
  toplam: number
  adet: number
}
export interface HariciTahsilat {
  id: number
  tarih: string
  sube: string
  hasta: string
  tip: string
  miktar: number
  odemeTur: string
  aciklama: string
}
export interface TahsilatAnalizi {
  basTar: string
  bitTar: string
  subeSayisi: number
  satirlar: TahsilatAnalizSatiri[]
  toplamMiktar: number
  toplamKesinti: number
  hariciToplam: number
  blokedeToplam: number
  blokedeAdet: number
  blokedeSatirlar: { id: number; hasta: string; tarih: string; miktar: number }[]
  gecGelenToplam: number
  odemeTurler: string[]
  pivot: DoktorTahsilati[]
  pivotToplam: Omit<DoktorTahsilati, 'adetler'> | null
  hariciSatirlar: HariciTahsilat[]
}
