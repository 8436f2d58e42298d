/** Not yet sent, waiting for the management's approval, approved. */
export type GunSonuDurum = 'NOT_SENT' | 'SUBMITTED' | 'APPROVED'

/** A day's money by payment method. The methods are gross; the deductions lead from them to the total. */
export interface GunSonuRakamlari {
  ciroToplam: number
  ciroNakit: number
  ciroKrediKarti: number
  ciroEft: number
  ciroSanal: number
  /** Online payments that reached the account. */
  ciroOnline: number
  ciroDiger: number
  bankaKesinti: number
  krediKartiKesinti: number
  onlineKesinti: number
  /** Online payments taken that day and still held by the card provider. */
  onlineBlokedeBugun: number
  /** All that the provider holds. */
  onlineBlokajBekleyen: number
  onlineBlokajEnYakinCozulme: string | null
  onlineBlokajKalemler: BlokajKalem[]
  /** Payments outside treatment. */
  hariciOdemeToplam: number
  giderToplam: number
  giderNakit: number
  giderKrediKarti: number
  giderEft: number
  giderDiger: number
  net: number
}
export interface BlokajKalem {
  odemeId: number
  hastaAd: string
  tahsilTarihi: string
  cozulmeTarihi: string | null
  tutar: number
}

/** A branch's closing of one day. */
export interface SubeGunSonu extends GunSonuRakamlari {
  durumStatus: GunSonuDurum
  /** False while blocking cases are open. */
  gondermeyeUygun?: boolean
  kontroller: GunSonuKontrol[]
  /** When it was sent; once approved, when it was approved. */
  onaylamaTarih: string | null
  onayAciklama: string
}
/** Something to put in order before the day is closed. */
export interface GunSonuKontrol {
  kod: string
  baslik: string
  aciklama: string
  /** Cases of a `BLOCKER` forbid sending. */
  severity: 'BLOCKER' | 'WARNING' | 'OK'
  count: number
  toplamTutar: number
  detayUrl?: string
  /** The patient card's tab for lines that name none. */
  tabKey?: string
  items: GunSonuKontrolSatir[]
}
export interface GunSonuKontrolSatir {
  hastaId: number | null
  hastaAd: string
  aciklamaSatiri: string
  blocker: boolean
  tabKey?: string
}
