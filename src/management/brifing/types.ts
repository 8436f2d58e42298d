/** Amounts in lira, rates in percent; texts come ready to show. */
export interface BrifingMetrik {
  ad: string
  dun: number
  dunHedef: number
  dunOran?: number | null
  sonYediGunOrtalama: number
  ay: number
  ayHedef: number
  ayOran?: number | null
  ayProjeksiyon: number
  aylikHedefTam: number
  /** Needed on each working day left; 0 once the target is met, below 0 without one. */
  gerekenGunluk: number
  gunlukTempo: number
  gecenAyDegisim?: number | null
  gecenAyAyniDilim: number
  gecenAyTam: number
}

type BrifingSeviye = 'KRITIK' | 'UYARI' | 'IYI'
export type BrifingListeAnahtari = 'gecikenler' | 'kesinlesmemisler' | 'randevusuzlar' | 'bugunVadesi'
export interface BrifingMadde {
  seviye: BrifingSeviye
  baslik: string
  metin: string
  listeKey?: BrifingListeAnahtari
}

interface BrifingDunNot {
  iceriGirenHasta: number
  muayeneEdilenHasta: number
  kabulOran?: number | null
  kesinlesmemisMiktar: number
  romPlanlanan: number
  romTahsil: number
  romGerceklesme?: number | null
  gider: number
  net: number
  gunSonuDurum: 'APPROVED' | 'SUBMITTED' | 'GONDERILMEDI'
}

export interface BrifingSube {
  subeId: number
  subeAd: string
  anlasmaDun: number
  ciroDun: number
  romDun: number
  anlasmaAy: number
  anlasmaAyOran?: number | null
  ciroAy: number
  ciroAyOran?: number | null
  kar: number
  kabulOran?: number | null
  aktifBorc: number
  romAy: number
  gecenAnlasma: number
  gecenCiro: number
  gecenRom: number
}

export interface BrifingHasta {
  hastaId?: number
  ad: string
  subeAd: string
  not: string
  tutar?: number
}
interface BrifingBugunSube {
  subeId: number
  subeAd: string
  randevuSayi: number
  romBugunTutar: number
  romGecikenTutar: number
  romGecikenHasta: number
  kesinlesmemisTutar: number
  randevusuzHasta: number
}
/** The server sends the largest rows of each list and counts the others. */
export type BrifingListeleri = Record<BrifingListeAnahtari, BrifingHasta[]> &
  Record<`${BrifingListeAnahtari}Gizli`, number>
export interface BrifingBugun extends BrifingListeleri {
  randevuSayi: number
  randevuIlkMuayene: number
  romBugunTutar: number
  romBugunHasta: number
  romGecikenTutar: number
  romGecikenHasta: number
  romGecikenEnEskiGun: number
  kesinlesmemisStokTutar: number
  kesinlesmemisStokHasta: number
  randevusuzOnayliHasta: number
  subeler: BrifingBugunSube[]
  gunSonuUyari: string
}

/** A morning's report on the branches of one person. */
export interface Brifing {
  kapsamAd: string
  muhatapAd: string
  gunAd: string
  bugunTarihStr: string
  dunTarihStr: string
  uretimSaati: string
  hukum: string
  subeSayisi: number
  anlasma: BrifingMetrik
  ciro: BrifingMetrik
  rom: BrifingMetrik
  maddeler: BrifingMadde[]
  dunNot: BrifingDunNot
  subeler: BrifingSube[]
  ayAd: string
  gecenIsGunu: number
  kalanIsGunu: number
  bugun: BrifingBugun
  dipnotlar: string[]
}
export interface BrifingOnizleme extends Brifing {
  /** This is the copy of the morning, and since when it stands. */
  kayitli: boolean
  kayitSaati: string
}
