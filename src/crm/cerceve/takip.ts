/** Clinic patients with an unconfirmed plan whose follow-up day has come. */
export interface KesinlesmemisTakip {
  gecmisSayi: number
  bugunSayi: number
  /** Told to managers: what is overdue for so long that agents no longer see it. */
  otuzGunEskiSayi?: number
  satirlar: {
    hastaId: number
    adSoyad: string
    subeAd: string
    /** Days since the follow-up day; 0 is today. */
    gecikmeGun: number
    sonrakiTarih: string
    sorumluAd: string
  }[]
}
