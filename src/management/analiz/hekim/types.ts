export type YorumSeviyesi = 'kritik' | 'uyari' | 'bilgi' | 'notr'
export interface HekimYorumu {
  seviye: YorumSeviyesi
  baslik: string
  metin: string
}
/** A doctor's figures of a period, or those of all together: amounts in lira, rates in percent. */
export interface HekimAnalizSatiri {
  doktorId: number | null
  hekim: string
  gorusulenHasta: number
  onay: number
  kesinlesmemis: number
  kabulOran: number | null
  hastaBasi: number | null
  /** The part of patients who have an agent at the call centre. */
  crmOnay: number
  crmPayi: number | null
  crmKabulOran: number | null
  direktKabulOran: number | null
  ciro: number
  /** Held by the card provider, and so no part of the turnover yet. */
  blokede: number
  /** What the treatments done in the period are worth. */
  donemBorc: number
  ciroUretimOran: number | null
  baglananImplant: number
  takilanImplant: number
  /** Of all times: what was done and isn't paid yet. */
  bakiye: number
  yorumlar: HekimYorumu[]
}
export interface HekimAnalizi {
  basTar: string
  bitTar: string
  subeSayisi: number
  satirlar: HekimAnalizSatiri[]
  toplam: HekimAnalizSatiri | null
}
