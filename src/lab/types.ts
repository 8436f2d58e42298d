import { dosyaAdresi } from '../shared/sunucuAdresi'
import type { AbutmentTip, AlinmaTipi, Okluzyon, OlcuDurum, OlcuMalzemesi, OlcuTip, UyeDurum } from './olcu'

/** One tooth, or a whole jaw, with one kind of work. */
export interface OlcuUye {
  id: number
  /** A tooth number, or `UST` / `ALT` for a whole jaw. */
  disNo: string
  labIslemTipId: number | null
  islemTipAd: string
  /** 1 plastic try-in, 2 final work. */
  islemTipTip: 1 | 2 | null
  islemTipKategori: 'Plastik' | 'Bitim' | ''
  durum: UyeDurum | ''
  ucret: number
}

/** The record of one piece of work on an order. */
export interface OlcuAsama {
  id: number
  durum: OlcuDurum
  durumAd: string
  baslamaTarih: string | null
  tarih: string | null
  aciklama: string | null
  userId: number | null
  userAdSoyad: string
}

export interface OlcuNotTip {
  id: number
  ad: string
}
export interface OlcuNot {
  id: number
  noteTypeAd: string
  icerik: string
  createDate: string
  createdByAd: string
}
export interface OlcuFoto {
  id: number
  /** Under the site's root; see `fotoAdresi`. */
  path: string
  ad: string
  createDate: string
  createdByAd: string
}
/** One scan file, or one archive of them. */
export interface OlcuStl {
  id: number
  path: string
  originalName: string
  /** 1 once the laboratory has downloaded it. */
  indirildi: 0 | 1
  createDate: string
}
/** A milling block paired with teeth of an order. */
export interface OlcuBlok {
  id: number
  createDate: string
  lotNo: string
  marka: string
  renk: string
  cap: string
  uyeNoList: string[]
  createdByAd: string
}
/** A block of the laboratory's stock, as the search by lot number finds it. */
export interface LabBlokSonucu extends Pick<OlcuBlok, 'id' | 'lotNo' | 'marka' | 'renk' | 'cap'> {
  durum: 'A' | 'B' | 'C'
}
export interface ImplantMarka {
  id: number
  ad: string
}
export interface RptTip {
  id: number
  ad: string
}
export interface LabIslemTip {
  id: number
  ad: string
  /** 1 plastic try-in, 2 final work. */
  tip: 1 | 2
  /** 1 for work on an implant. */
  implantUstu: 0 | 1
  /** What the order's laboratory charges; the clinic is not told. */
  ucret?: number
}
export interface LabKisi {
  id: number
  adSoyad: string
}
/** A note of an earlier order of the same case. */
interface EskiOlcuNotu extends Omit<OlcuNot, 'createdByAd'> {
  olcuId: number
}

/** A laboratory order, whole. */
export interface Olcu {
  id: number
  hastaId: number
  tarih: string
  durum: OlcuDurum
  durumAd: string
  tip: OlcuTip
  /** An `OlcuOncelik` code; none, or the word NORMAL, for a normal order. */
  takipTipi: string | null
  alinmaTipi: AlinmaTipi | null
  olcuMalzemesi: OlcuMalzemesi | null
  olcuMalzemesiStr: string
  okluzyon: Okluzyon | null
  okluzyonStr: string
  renk: string | null
  abutmentTip: AbutmentTip | null
  abutmentTipStr: string
  videoVar: 0 | 1 | null
  multiUnitVidaAdet: number | null
  modelExist: 0 | 1 | null
  atananTasarimciId: number | null
  atananTasarimciAdSoyad: string
  eskiOlcuTasarimId: number | null
  implantMarkaId: number | null
  implantMarkaAd: string
  kazimaBaslamaTarih: string | null
  kazimaBitisTarih: string | null
  hastaAdSoyad: string
  doktorAdSoyad: string
  subeAd: string
  subeRumuz: string
  labSubeAd: string
  uyeList: OlcuUye[]
  asamaList: OlcuAsama[]
  notlar: OlcuNot[]
  eskiRiskNotlari: EskiOlcuNotu[]
  bloklar: Pick<OlcuBlok, 'id' | 'marka' | 'renk' | 'lotNo'>[]
}

/** One of the patient's orders, as the laboratory's card lists them. */
export interface HastaGecmisSatiri extends Pick<
  Olcu,
  'id' | 'tarih' | 'subeRumuz' | 'subeAd' | 'doktorAdSoyad' | 'uyeList' | 'multiUnitVidaAdet' | 'renk' | 'durum'
> {
  islemTipAd: string
  gecenGunSayisi: number
}

/** A member as the lists carry it. */
export interface OlcuListeUyesi {
  id: number
  disNo: string
  labIslemTipId: number | null
  islemAd: string
  islemTip: 1 | 2 | null
  durum: UyeDurum | ''
  ucret: number
  deleted?: 0 | 1
}
/** An order as the laboratory's work list and archive show it. */
export interface OlcuListeSatiri {
  id: number
  tarih: string
  subeId: number | null
  subeAd: string
  subeRumuz: string
  doktorAdSoyad: string
  hastaId: number | null
  hastaAdSoyad: string
  islemTipAd: string
  tip: OlcuTip
  durum: OlcuDurum
  takipTipi: string | null
  /** The clinic's mark; it counts like the priority `R`. */
  riskli: boolean
  alinmaTipi: AlinmaTipi | null
  renk: string | null
  multiUnitVidaAdet: number | null
  modelExist: 0 | 1 | null
  /** The work that was started and not yet finished. */
  aktifAsamaDurum: OlcuDurum | null
  uyeAdet: number
  uyeList: OlcuListeUyesi[]
  /** The patient's remaining debt to the clinic. */
  kalanBorc: number | null
  /** The patient's earlier approved orders. */
  onaylananEskiPlastikOlcuSayisi: number
  onaylananEskiBitimOlcuSayisi: number
  /** Days since the impression was taken, and since the laboratory accepted the order. */
  gecenGunSayisi: number
  gecenGunSayisiLab: number | null
  /** Who designed the patient's earlier orders. */
  tasarimAdSoyad: string
  atananTasarimciId: number | null
  atananTasarimciAdSoyad: string
  stlCount: number
  stlPath: string | null
  stlIndirildi: 0 | 1
  stlIndirilmemisCount: number
  takildi: boolean
  takildiTarih: string | null
  /** In the archive: approved members above what may be charged, and their price. */
  fazlaUyeSayisi?: number
  fazlaUcret?: number
}

/**
 * How an order was when something was decided on it. It goes along with the decision, so that the server can refuse what
 * was meant for an order that is no longer so; what is left out is not compared.
 */
export interface OlcuHali {
  durum: OlcuDurum
  aktifAsamaDurum: OlcuDurum | null
  tip: OlcuTip | null
  tarih: string
  doktorAdSoyad: string
  takildiTarih: string | null
  /** The members with the clinic's verdicts, as `uyeHalleri` tells them. */
  uyeler: string
}

/** An order that a change of many has left as it was. */
export interface OlcuHatasi {
  id: number
  hastaAd?: string
  msg: string
}

/** How much waits for one stage, and how much of it too long. */
export interface OlcuOzetSatiri {
  durum: OlcuDurum
  durumAd: string
  olcuSayisi: number
  uyeSayisi: number
  alarmOlcuSayisi: number
  alarmUyeSayisi: number
}

/** A laboratory order in the clinic's list of one patient. */
export interface HastaOlcuSatiri {
  id: number
  labaGonderimTarih: string | null
  /** The day of its last stage. */
  tarih: string | null
  tip: OlcuTip
  durum: OlcuDurum
  takildi: boolean
  takildiTarih: string | null
  doktorAdSoyad: string
  islemTipAd: string | null
  islemTipKategori: string
  uyeAdet: number | null
  uyeList?: Pick<OlcuUye, 'durum'>[]
  toplamUyeUcret: number
  renk: string | null
  alinmaTipi: AlinmaTipi | null
  gecenGunSayisi: number
  aciklama: string
}

/** The address of an order's photo, always on our own server. */
export const fotoAdresi = ({ path }: Pick<OlcuFoto, 'path'>) => dosyaAdresi(`/${path.replace(/^[/\\]+/, '')}`)
