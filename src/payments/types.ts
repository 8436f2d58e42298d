/** The treatment kind of a payment and of a debt: implant, other, orthodontics. Not the treatment group's numbers. */
export type TedaviTipi = 1 | 2 | 3

export interface OdemeTur {
  id: number
  ad: string
}

/** A patient's payment towards the treatment debt. The patient paid `miktar` + `kesintiMiktar`. */
export interface Odeme {
  id: number
  odemeTarihi: string
  doktorId: number
  doktorAdSoyad: string
  /** What reaches the clinic. */
  miktar: number
  /** The bank's commission. */
  kesintiMiktar: number
  odemeTurId: number
  odemeTurAd: string
  tedaviTip: TedaviTipi
  taksitSayisi: number | null
  aciklama: string
  /** The instalment line it is booked against; nothing outside the plan. */
  odemePlaniDetayId: number | null
  /** Paid online, but not yet on the clinic's bank account. */
  blokajda: boolean
  blokeCozulmeTarihi: string | null
}

/** 0 paid, 1 open, 2 failed, 3 late, 4 action needed, 5 handed over, 6 draft, 7 postponed, 8 partly paid (open). */
export type PlanlananOdemeDurum = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8

/** One instalment of a patient's payment plan. */
export interface PlanlananOdeme {
  id: number
  tarih: string
  orijinalTarih: string | null
  miktar: number
  orijinalMiktar: number | null
  odenenMiktar: number
  ertelenenAyni: number
  ertelenenSonraki: number
  kalan: number | null
  aciklama: string
  odemeTipi: 1 | 2 | 3 | null
  gercekDurum: PlanlananOdemeDurum
  oncekiDetayId: number | null
  rolloverSayisi: number
  birlesenler: { id: number; orijinalTarih: string; netMiktar: number; rolloverSayisi: number }[]
  ayBasiBaseTarih: string | null
  olusturmaTipi: 'MANUEL' | 'AYLIK' | 'ROLLOVER' | 'MIGRATION'
}

/** A patient's debt as the payments list tells it; a missing figure reads 0. */
export interface BorcOzet {
  toplamBorc?: number
  toplamOdeme?: number
  kalan?: number
  toplamKesinti?: number
}
/** One row of the debt's breakdown, by treatment kind or by doctor. */
export interface BorcKirilim {
  tip?: TedaviTipi
  tipAd?: string
  doktorId?: number
  doktorAdSoyad?: string
  borc: number
  odenen: number
  kalan: number
}
/** Reply of the payments list. */
export interface OdemeListesi extends BorcOzet {
  odemeler?: Odeme[]
  tedaviTipKirilim?: BorcKirilim[]
  hekimKirilim?: BorcKirilim[]
  doktorListesi?: { id: number; adSoyad: string }[]
}
/** Reply of the instalment list. The flags are 1 while the front office may add, respectively edit, lines. */
export interface PlanlananOdemeListesi {
  items?: PlanlananOdeme[]
  addUnlocked?: number
  editUnlocked?: number
}

/** Waiting for the patient, paid, expired, cancelled. */
export type OdemeTalepDurum = 'BEKLIYOR' | 'ODENDI' | 'SURESI_DOLDU' | 'IPTAL'

/** A request to pay by card online; the patient opens its link. */
export interface OdemeTalep {
  id: number
  link: string
  durum: OdemeTalepDurum
  doktorId: number
  tedaviTip: TedaviTipi
  miktar: number
  aciklama: string
  /** How the link went to the patient. */
  kanal: 'QR' | 'SMS'
  createDate: string
  smsGonderimTarih: string | null
  /** Known once it is paid. */
  taksitSayisi: number | null
  komisyonTutar: number | null
  kartOzet: string | null
}
/** What the patient sees of a request. `GECERSIZ` is the page's own state for a link it can't read. */
export interface OdemeTalepOzet {
  durum: OdemeTalepDurum | 'GECERSIZ'
  subeAd?: string
  hastaMaskeAd?: string
  miktar?: number
  aciklama?: string
  subeTelefon?: string
}

export interface OdemeHariciTip {
  id: number
  ad: string
}
/** A payment for something other than a planned treatment. */
export interface OdemeHarici {
  id: number
  odemeTarihi: string
  hariciTipId: number
  hariciTipAd: string
  odemeTurId: number
  odemeTurAd: string
  miktar: number
  aciklama: string
}
