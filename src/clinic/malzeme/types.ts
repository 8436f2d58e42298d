/** What both kinds of request to the central depot have in common. */
export interface DepoTalebi {
  id: number
  /** yyyy-mm-dd HH:mm:ss */
  talepTarihi: string
  markaAd: string
  adet: number
  talepAciklama: string
  tedarikAciklama: string
  tedarikTarihi: string | null
  onayTarihi: string | null
}

/** With the depot, waiting for a supplier's price, shipped, received. */
export type MalzemeTalepDurum = 'A' | 'F' | 'B' | 'C'
/** A request for consumables. */
export interface MalzemeTalep extends DepoTalebi {
  durum: MalzemeTalepDurum
  cinsAd: string
  depoFiyat: number | null
  toplamFiyat: number | null
  kargoNo: string
}

/** Requested, being procured, shipped, received. */
export type ImplantTalepDurum = 'A' | 'B' | 'T' | 'O'
/** A request for an implant or a side part. */
export interface ImplantTalep extends DepoTalebi {
  durum: ImplantTalepDurum
  tipAd: string
  birimFiyat: number | null
  klinikBorc: number | null
  /** Paid in cash up front. */
  pesinOdeme: boolean
}

/** A line of the branch's inventory of side parts. */
export interface YanParcaStok {
  id: number
  createDate: string
  tipAd: string
  baglantiAd: string
  seviyeAd: string
  markaAd: string
  adet: number
  aciklama: string
}
/** One implant that the branch holds and has not used yet. */
export interface StoktakiImplant {
  id: number
  alinmaTarih: string
  seriNo: string
  marka: string
  model: string
  boy: string
  cap: string
  yuzey: string
  durumStr: string
}
