/** A branch's closing of one day, as the management approves it. */
export interface GunSonuSatiri {
  id: number
  subeAd: string
  /** As it is read, and as it sorts. */
  tarih: string
  tarihIso: string
  /** Money outside treatment included. */
  toplamCiro: number
  toplamGider: number
  /** 1 once approved. */
  durum?: 0 | 1
  onaylayanAd: string
  ciroKrediKarti: number
  krediKartiKesinti: number
  krediKartiNet: number
  ciroSanal: number
  bankaKesintiMiktar: number
  sanalNet: number
  ciroOnline: number
  onlineKesinti: number
  onlineNet: number
  ciroEft: number
  ciroNakit: number
  ciroHariciOdemeMiktar: number
  giderKrediKarti: number
  giderEft: number
  giderNakit: number
  /** Taken that day and still held by the card provider, and all that it holds; neither is turnover. */
  onlineBlokedeBugun: number
  onlineBlokajBekleyen: number
}
export interface GunSonuListesi {
  gonderilen: GunSonuSatiri[]
  gondermeyen: { id: number; rumuz: string }[]
  toplamCiro: number
  toplamGider: number
  onayBekleyenSayisi: number
}
export interface GiderKalemi {
  id: number
  odemeTurAd: string
  giderTurAd: string
  miktar: number
  aciklama: string
}
