/** A plan that had been approved and was made unconfirmed again. */
export interface CekilenPlanSatir {
  planId: number
  hastaId: number
  hastaAd: string
  telefon: string
  hekimAd: string
  planTutar: number | null
  kesinlesmemisTarih: string
  kesinlesmemisByAd: string
  eskiOnaylamaTarih: string | null
  onGorusmeTarih: string | null
  /** The clinic's category; none yet when empty or 0. */
  klinikTakipDurumu: number | null
  gorusmeNot: string | null
}
