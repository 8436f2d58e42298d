/** Endodontics, implant, orthodontics, prosthetics. */
export type TedaviGrupTipi = 0 | 1 | 2 | 3

/** A treatment type of the catalogue. */
export interface TedaviTur {
  id: number
  ad: string
  groupTip: TedaviGrupTipi | null
  standartUcret: number
  categoryId: number
  labaGonderilebilir: boolean
}
export interface TedaviTurKategori {
  id: number
  ad: string
}

/** New, unconfirmed after a meeting with the patient, approved. */
export type TedaviPlanDurumu = 'A' | 'K' | 'O'

export interface TedaviPlanDetay {
  id: number
  /** An FDI tooth number, or `UST` / `ALT` for a whole jaw as one unit. */
  disNo: string
  tedaviTurId: number
  tedaviTurAd: string
  groupTip: TedaviGrupTipi | null
  ucret: number
  listeFiyat: number
}

export interface PlanGorusmeNot {
  id: number | null
  not: string
  /** The step that wrote the note; `ESKI` is the single note of older plans. */
  kaynak: 'ONAY' | 'KESINLESMEMIS' | 'ESKI' | string
  yazarAd: string
  tarih: string | null
}

export interface TedaviPlan {
  id: number
  durum: TedaviPlanDurumu | '' | null
  tarih: string
  onGorusmeTarih: string | null
  onaylamaTarih: string | null
  doktorId: number
  doktorAdSoyad: string
  /** The doctor's note. */
  aciklama: string
  toplamMiktar: number
  listeFiyat: number | null
  indirimOran: number | null
  hekimIndirimi: number | null
  gorusmeNotlar: PlanGorusmeNot[]
  gorusmeNot?: string | null
  klinikTakipDurumu: number | null
  klinikTakipNot: string | null
  detayList: TedaviPlanDetay[]
}

/** Not started, in progress, finished. */
export type IslemDurumu = 'A' | 'B' | 'C'

/** One approved treatment on one tooth; a plan's approval creates it. */
export interface Tedavi {
  id: number
  planId: number
  disNo: string
  tedaviTurId: number
  tedaviTurAd: string
  doktorId: number
  doktorAdSoyad: string
  groupTip: TedaviGrupTipi | null
  ucret: number
  islemDurum: IslemDurumu
  createDate: string
  aciklama: string
}
