import type { Secenek } from '../../shared/SecimAlani.vue'

export interface DepoMarka extends Secenek {
  cinsId: number
}
/** A line of the basket; each becomes a request of its own. */
export interface SepetSatiri {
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
