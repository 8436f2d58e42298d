/** The clinic's patient as the laboratory's managers see it. */
export interface LabHasta {
  ad: string
  soyad: string
  protokolNo: number | null
  subeAd: string
  subeRumuz: string
  /** `E`, `K` or another text. */
  cinsiyet: string
  yas: number | null
  telefon: string
  dogumTarihi: string | null
  gelisTipi: string
  kayitTarihi: string | null
  borcOzeti?: { toplamPlan: number; toplamOdenen: number; kalanBorc: number }
  onayliPlanlar?: LabHastaPlani[]
  labOlcuGecmisi?: LabHastaOlcusu[]
}
interface LabHastaPlani {
  id: number
  onaylamaTarih: string | null
  doktorAdSoyad: string
  toplamMiktar: number
  aciklama: string
  kalemler?: { disNo: string; tedaviTurAd: string; ucret: number }[]
}
interface LabHastaOlcusu {
  id: number
  tarih: string
  /** The kind of work, not of order: 1 plastic try-in, 2 final. */
  tip: number | null
  uyeAdet: number
  durum: string
  durumAd: string
  tasarimciAdSoyad: string
  doktorAdSoyad: string
}
