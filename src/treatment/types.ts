import type { TedaviTipi } from '../payments/types'

/** Endodontics, implant, orthodontics, prosthetics. */
export type TedaviGrupTipi = 0 | 1 | 2 | 3

/** A treatment type of the catalogue. */
export interface TedaviTur {
  id: number
  ad: string
  groupTip: TedaviGrupTipi | null
  standartUcret: number
  categoryId: number | null
  labaGonderilebilir: boolean
}
export interface TedaviTurKategori {
  id: number
  ad: string
}

/** A treatment type as a branch offers it. */
export interface SubeTedaviTur extends TedaviTur {
  /** The branch's own price, which holds even when it is 0; nothing where the standard price holds. */
  subeUcret: number | null
}
export interface SubeTedaviKategori extends TedaviTurKategori {
  turler: SubeTedaviTur[]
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

/** One change of an unconfirmed plan's follow-up category. */
export interface KlinikTakipLog {
  id: number
  degisimTarih: string | null
  oncekiDurum: number | null
  yeniDurum: number
  takipNot: string | null
}

/** A plan's line whose tooth and treatment type already stand in an approved plan of the patient. */
export interface PlanCakismasi {
  detayId: number
  disNo: string
  tedaviTurAd: string
  ucret: number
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

/** Waiting for approval, approved for good, failed. */
export type ImplantHastaDurum = 'A' | 'O' | 'F'

/** A stock implant matched to a tooth of a patient. */
export interface ImplantHasta {
  id: number
  tarih: string
  disNo: string
  seriNo: string
  markaAd: string
  modelAd: string
  boy: string
  cap: string
  doktorAdSoyad: string
  durum: ImplantHastaDurum
  durumAd: string
  /** Set once a multi-unit abutment is paired with the implant. */
  multiUnitUyeId: number | null
  multiUnitSeriNo: string | null
  multiUnitConnectionAd: string | null
  multiUnitBoyAd: string | null
}

/** The same match as the branch's list delivers it. */
export interface TakilanImplant {
  id: number
  tarih: string
  hastaAdSoyad: string
  disNo: string
  /** The surgeon. */
  doktorId: number | null
  doktorAdSoyad: string
  /** The doctor whose treatment the implant carries. */
  baglayanHekimId: number | null
  baglayanHekimAdSoyad: string
  seriNo: string
  marka: string
  model: string
  durum: ImplantHastaDurum
  durumStr: string
  aciklama: string
}

export interface ImplantStok {
  id: number
  seriNo: string
  markaAd: string
  modelAd: string
  boy: string
  cap: string
  subeAd: string
  birimFiyat: number | null
}

export interface MultiUnitStok {
  id: number
  seriNo: string
  markaAd: string
  connectionAd: string
  boyAd: string
  tipAd: string
}

/** An operation that doctors record on treatments. */
export interface DoktorIslemTur {
  id: number
  ad: string
}
/** What a doctor did in one visit, with the treatments it covers. */
export interface TedaviIslem {
  id: number
  tarih: string | null
  islemTurAd: string
  tedaviList: { tedaviId: number; disNo: string }[]
  aciklama: string
  doktorAdSoyad: string
}

/** Payments that a change of treatments leaves with the wrong kind or doctor. */
export interface OdemeUyari {
  etkilenenler?: {
    id: number
    odemeTarihi: string | null
    miktar: number
    tedaviTipAd: string
    doktorAdSoyad: string
  }[]
  yeniTedaviTip?: TedaviTipi
  yeniTedaviTipAd?: string
  yeniDoktorId?: number
  yeniDoktorAdSoyad?: string
}

/** Patients with orthodontics only move whole; of the others a copy takes the orthodontics over. */
export type OrtoTasimaMod = 'saf' | 'karma'
/** A plan of orthodontics only, of orthodontics and other treatments, of other treatments only. */
export type OrtoPlanTip = 'ORTO' | 'KARISIK' | 'NORMAL'

export interface OrtoHedefSube {
  id: number
  ad: string
  il: string | null
  hastaSay: number
}

/** A patient who can be moved or copied. Dates are shown as they come. */
export interface OrtoTasimaAday {
  id: number
  adSoyad: string
  telefon: string
  protokolNo: number | null
  planlar: {
    id: number
    tip: OrtoPlanTip
    tarih: string
    onayTarih: string | null
    durum: string
    tutar: number
  }[]
  planToplam: number
  planDurumlar: string
  ortoTutar: number
  digerTutar: number
  ortoBorc: number
  ortoTahsilat: number
  borc: number
  tahsilat: number
  randevuSay: number
  ortoRandevuSay: number
  gelecekRandevu: number
  labOlcuSay: number
  /** Instalment lines that are not paid yet. */
  acikRom: number
  karisikPlanSay: number
  /** 1 when orthodontic debt and payments of the orthodontic kind disagree. */
  tahsilatTutarsiz: 0 | 1
  kopyaVar: 0 | 1
  dahaOnceTasindi: 0 | 1
  hedefCiftKayitId: number | null
  hedefCiftKayitAd: string | null
}
export interface OrtoAdayListesi {
  liste?: OrtoTasimaAday[]
  karmaSay?: number
  safSay?: number
  donemAy?: number
  donemYil?: number
}

export interface OrtoTasimaLog {
  id: number
  hastaId: number | null
  hastaAdSoyad: string
  /** 2 is a copy. */
  tip: 1 | 2
  kopyaHastaId: number | null
  tasinanPlanSay: number
  bolunenPlanSay: number
  silinenRomSay: number
  kaynakSubeAd: string
  hedefSubeAd: string
  ortoTutar: number
  randevuSay: number
  labOlcuSay: number
  tahsilatAySay: number
  tasiyanAdSoyad: string
  tasimaTarih: string
  /** 2 when undone. */
  durum: 1 | 2
  geriAlanAdSoyad: string | null
  geriAlmaTarih: string | null
}
