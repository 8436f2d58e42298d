import type { Secenek } from '../../shared/form/SecimAlani.vue'

export interface DepoMarka extends Secenek {
  cinsId: number
}
/** A line of the basket; each becomes a request of its own. */
export interface SepetSatiri {
  /** Its place in the order in which lines were put in. */
  no: number
  talepTarihi: string
  cinsId: number
  cinsAd: string
  markaId: number
  markaAd: string
  adet: number
  aciklama: string
}
/** What the laboratory asks of the group's central depot. */
export interface DepoTalep {
  id: number
  durum: string
  durumAd: string
  talepTarihi: string
  cinsAd: string
  markaAd: string
  adet: number
  talepAciklama: string
  /** When the depot sent it. */
  tedarikTarihi: string | null
  kargoNo: string
  /** When the laboratory received it. */
  onayTarihi: string | null
}

/** A line of the laboratory's own ledger. */
export interface MuhasebeKayit {
  id: number
  tarih: string
  isGelir: boolean
  /** Always positive; `isGelir` tells the direction. */
  miktarMutlak: number
  turId: number | null
  turAd: string
  odemeTurId: number | null
  odemeTurAd: string
  /** The branch whose cash box paid. */
  kasaSubeId: number | null
  /** Older lines name their cash box by a letter instead. */
  kasaLegacy: string | null
  /** 1 once it is paid. */
  durum: 0 | 1
  aciklama: string
}

/** What it cost to ship a branch's work. */
export interface SubeKargoGider {
  id: number
  tarih: string
  subeId: number
  subeAd: string
  subeRumuz: string
  miktar: number
  aciklama: string
}

/** In stock, in use, used up. */
export type LabBlokDurum = 'A' | 'B' | 'C'
/** A block that is milled. */
export interface LabBlok {
  id: number
  alimTarihi: string
  lotNo: string
  marka: string
  renk: string
  cap: string
  /** Hidden from who doesn't manage the laboratory. */
  ucret: number | null
  durum: LabBlokDurum
  durumAd: string
  aciklama: string
  /** For how many orders, and teeth of them, it was milled. */
  olcuAdet: number
  uyeAdet: number
}
/** A block was milled for teeth of an order. */
export interface LabBlokKullanim {
  id: number
  blokId: number
  eslestirmeTarihi: string
  blokLotNo: string
  blokMarka: string
  blokRenk: string
  blokCap: string
  olcuId: number
  subeRumuz: string
  subeAd: string
  doktorAdSoyad: string
  hastaAdSoyad: string
  olcuTipStr: string
  uyeSayisi: number
}

/** Requested, started, finished. */
export type ModelTalepDurum = 0 | 1 | 2
/** A stone model that an order needs. */
export interface ModelTalep {
  id: number
  olcuId: number
  durum: ModelTalepDurum
  durumAd: string
  modelTalepTarihi: string
  modelBaslamaTarihi: string | null
  modelBitimTarihi: string | null
  subeRumuz: string
  subeAd: string
  doktorAdSoyad: string
  hastaAdSoyad: string
  aciklama: string
}
