/** An online card payment, which the provider holds until it pays it out to the clinic's bank account. */
export interface OdemeMutabakat {
  islemId: number
  /** The provider's own number, by which its payout mail names the payment. */
  paymentTransactionId: string
  hastaAd: string
  subeId: number
  subeAd: string
  tahsilTarihi: string
  /** What the patient was charged, and what reaches the bank of it. */
  borctanDusen: number
  bankayaGececek: number
  blokeCozulmeTarihi: string | null
  hesabaGecti: 0 | 1
  hesabaGecisTarih: string | null
  /** `MANUEL` when somebody marked it here; what the server credited by itself can't be undone. */
  hesabaGecisKaynak: 'MANUEL' | 'OTOMATIK' | null
}
export type MutabakatDurumu = 'BEKLEYEN' | 'GECEN' | 'TUMU'
export interface MutabakatListesi {
  liste: OdemeMutabakat[]
  bekleyenToplam: number
  gecenToplam: number
}
