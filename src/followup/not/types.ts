import type { NotGrubu } from '../notlar'

/** A note of the unit with what became of it. */
export interface HtbBildirimTakip {
  noteId: number
  noteTypeAd: string
  kanal: NotGrubu
  cevaplandiMi: boolean
  createDate: string
  gonderenAd: string
  icerik: string
  hedefler: { ad: string; okundu: boolean; okumaTarih: string | null }[]
  cevaplar: { noteId: number | null; noteTypeAd: string; yazanAd: string; createDate: string; icerik: string }[]
}

/** A note that the unit wrote to somebody, and the answer. */
export interface HtbBildirimKonusma {
  rootNotId: number
  tarih: string
  tipAd: string
  gonderenAd: string
  muhatapAd: string
  muhatapRol: string
  hastaId: number | null
  hastaAd: string
  subeAd: string
  notIcerik: string
  cevaplandi: boolean
  cevapIcerik: string | null
  cevapEden: string | null
  cevapTarih: string | null
}
