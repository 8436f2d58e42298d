/** The ledgers, each with expense types of its own. */
export type GiderKapsami = 'sube' | 'lab' | 'depo' | 'implant'

/** How a doctor's share is counted: without implants, or with them and by target. -1 while nobody has chosen. */
export type HakedisYontemi = -1 | 1 | 2

/** What every ledger knows of a type. */
interface GiderTurOrtak {
  ad: string
  /** A `GIDER_KAPSAMLARI` code of its ledger. */
  tip: number
  sabitMiktar: number | null
  /** Official, unofficial, or not said. */
  resmi: '1' | '2' | '' | null
}
/** The ledgers name the account each in its own way. */
export type HesapAlani = 'odemeHesapAd' | 'odemeHesapNo' | 'hesabAd' | 'hesapAd' | 'iban'
/** What is sent for a type; a branch type is general or not, the others are income or expense. */
export interface GiderTurGovdesi extends GiderTurOrtak, Partial<Record<HesapAlani, string | null>> {
  genelmi?: 'E' | 'H' | '' | null
  isGelir?: boolean
}
export interface GiderTur extends GiderTurGovdesi {
  id: number
  tipAd: string
  atananSubeIds?: number[]
  atananSubeSayisi?: number
}

/** A branch pays the person whom the type stands for. */
export interface GiderTurSube {
  id: number
  subeAd: string
  doktorHakedisYontemi: HakedisYontemi | null
}
