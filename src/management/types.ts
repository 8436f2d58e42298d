/** A branch's figures of a period, or those of several together: amounts in lira, rates in percent. */
export interface SubeOzetSatir {
  subeId?: number
  /** On the sum of several branches its label. */
  subeAd: string
  iceriGirenHasta: number
  muayeneEdilenHasta: number
  /** What was agreed and what is still undecided. */
  iceriGirenMiktar: number
  /** Approved plans without their orthodontics. */
  anlasmaMiktar: number
  beklenenAnlasmaHedef: number
  anlasmaOran: number | null
  /** The parts of patients who have an agent at the call centre. */
  dijitalOnaylananPlanMiktar: number
  dijitalKesinlesmemisPlanMiktar: number
  kesinlesmemisMiktar: number
  anlasmaMiktarOrto: number
  /** Agreed by patients who have not begun their treatment. */
  tedaviBaslmayanHastaTedaviMiktar: number
  netAnlasma: number
  onayTedaviMiktar: number
  onayImplantMiktar: number
  onayOrtoMiktar: number
  /** Money outside treatment included. */
  ciroMiktar: number
  yeniAnlasilanCiroMiktar: number
  eskiAnlasmaCiro: number
  /** Held by the card provider, and so no part of the turnover yet. */
  blokedeMiktar: number
  blokedeAdet: number
  beklenenCiroHedef: number
  beklenenAnlasmaOranli: number
  beklenenRomTahsilat: number
  giderMiktar: number
  kar: number
  subeHastaToplamBorc: number
  subeHastaToplamBorcOrto: number
  eskiAktifBorc: number
  eskiTahsilatOran: number | null
  romOran: number | null
  yeniTahsilatOran: number | null
  takilanImplantAdet: number
  implantBaglamaAdet: number
  /** How far the targets were reached; 1 is all of it. */
  iceriGirenOran: number | null
  beklenenAnlasmaOran: number | null
  ciroOran: number | null
  aktifBorcOran: number | null
  romCiroOran: number | null
  /** In percent. */
  beklenenAnlasmaCiroOran: number | null
  hedefVar: boolean
  giderOran: number | null
  karMarji: number | null
}
export interface SubeOzet {
  satirlar: SubeOzetSatir[]
  toplam: SubeOzetSatir | null
  basTar: string
  bitTar: string
  /** Working days of the period, and the Sundays that are none. */
  farkGun: number
  pazarGun: number
}

/** The branches that a manager can choose from. */
export interface YonetimSubeleri {
  subeler: { id: number; ad: string; rumuz: string; kategori: string; kategoriAd: string }[]
  kategoriler: { kod: string; ad: string; adet: number }[]
  /** The user has no branches assigned, and so gets all. */
  tumSubeler: boolean
}
