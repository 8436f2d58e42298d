/** A note, a survey's result, or what the server reports by itself: a patient's process, promises, the day's briefing. */
export type BildirimKaynagi = 'NOT' | 'SUREC' | 'BITIM' | 'BRIFING' | 'ANKET_SONUC'

/** An item of the signed-in user's inbox. */
export interface Bildirim {
  id: number
  kaynak: BildirimKaynagi
  /** The patient has an approved plan. */
  onayli: boolean
  okunduMu: boolean
  cevapBekler: boolean
  cevaplandiMi: boolean
  baslik: string
  ozet: string
  tipAd: string
  gonderenAd: string
  createDate: string
  hastaId: number | null
  subeId: number | null
  /** The note, or the event of the process log, that the item is about. */
  refId: number | null
  link: string | null
  /** Set by the pocket app when the user answers here, until the list is loaded anew. */
  cevaplandi?: boolean
}
