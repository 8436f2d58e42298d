/** A patient in the branch's patient report. */
export interface HastaListeSatiri {
  id: number
  ad: string
  soyad: string
  kesinlesmemisPlanUcret: number | null
  onayliPlanUcret: number | null
  /** The last meeting before the treatment. */
  sonOnGorusmeTarihi: string | null
  sonOnayTarihi: string | null
  hekimAd: string | null
  denetimNotSayisi: number | null
  kalanBorc: number | null
}
