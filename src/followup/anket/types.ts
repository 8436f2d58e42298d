import type { AnketSegmenti, LinkTipi } from '../anket'

/** How many messages went out, and how many patients can't get one: no mobile number, or another branch. */
export interface AnketGonderimSonucu {
  gonderilen?: number
  atlanan?: number
}
/** A message as a patient would get it. */
export interface AnketOnizleme {
  /** None when the patient has no plan that a survey could be about. */
  segment: AnketSegmenti | null
  segmentAd: string
  telUygun: boolean
  telefon: string
  mesaj: string
  link: string
  /** Of the undecided: the text without the name and the link. */
  mesajGovde?: string
  linkTipi?: LinkTipi
}
