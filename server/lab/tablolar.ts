import type { AbutmentTip, AlinmaTipi, Okluzyon, OlcuDurum, OlcuMalzemesi, OlcuTip, UyeDurum } from '../../src/lab/olcu'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { blokDemo } from './blok'
import { olcuDemo } from './demo'
import { labDepoDemo, labDepoTablolari } from './depo'
import { olcuEkDemo } from './ekDemo'
import { modelDemo } from './model'
import { muhasebeDemo, muhasebeTablolari } from './muhasebe'
import { labRaporDemo } from './raporDemo'
import { subeKargoDemo, subeKargoTablolari } from './subeKargo'
import type { ImplantMarka, OlcuNotTip, RptTip } from '../../src/lab/types'

/** A member; its work type's name and kind are looked up when it is read. */
export interface UyeKaydi {
  id: number
  disNo: string
  labIslemTipId: number | null
  /** The patient's treatment that the work is for. */
  tedaviId: number | null
  durum: UyeDurum
  ucret: number
}
export interface AsamaKaydi {
  id: number
  /** The work that was done, not the stage that the order waits for. */
  durum: OlcuDurum
  baslamaTarih: string | null
  tarih: string | null
  aciklama: string | null
  userId: number | null
}
/** An order with its members and its stage rows. All moments are local, as `yyyy-mm-dd hh:mm:ss`. */
export interface OlcuKaydi {
  id: number
  hastaId: number
  /** Who looks after it now. */
  doktorId: number
  /** For whom it was made, and for which branch: past figures read these, whatever becomes of the patient. */
  isteyenDoktorId: number
  subeId: number
  /** Where the clinic has decided on it, or fitted the work since. */
  kararSubeId: number | null
  labSubeId: number
  /** When the impression was taken. */
  tarih: string
  /** The stage that the order waits for. */
  durum: OlcuDurum
  tip: OlcuTip
  takipTipi: string | null
  alinmaTipi: AlinmaTipi | null
  olcuMalzemesi: OlcuMalzemesi | null
  okluzyon: Okluzyon | null
  renk: string | null
  abutmentTip: AbutmentTip | null
  videoVar: 0 | 1 | null
  multiUnitVidaAdet: number | null
  modelExist: 0 | 1 | null
  atananTasarimciId: number | null
  eskiOlcuTasarimId: number | null
  implantMarkaId: number | null
  kazimaBaslamaTarih: string | null
  kazimaBitisTarih: string | null
  /** When the clinic fitted the finished work to the patient. */
  takildiTarih: string | null
  /** The order that this one repeats or corrects, and why. */
  oncekiOlcuId: number | null
  rptTipIdler: number[]
  uyeler: UyeKaydi[]
  asamalar: AsamaKaydi[]
}

export interface OlcuNotKaydi {
  id: number
  olcuId: number
  noteTypeId: number
  icerik: string
  createDate: string
  createdById: number
}
export interface OlcuFotoKaydi {
  id: number
  olcuId: number
  ad: string
  createDate: string
  createdById: number
  tur: string
  icerik: () => Uint8Array<ArrayBuffer>
}
export interface OlcuStlKaydi {
  id: number
  olcuId: number
  originalName: string
  createDate: string
  createdById: number
  /** The laboratory has downloaded it. */
  indirildi: boolean
  icerik: () => Uint8Array<ArrayBuffer>
}
export interface LabBlokKaydi {
  id: number
  labSubeId: number
  alimTarihi: string
  lotNo: string
  marka: string
  renk: string
  cap: string
  ucret: number | null
  /** In stock, in use, used up. */
  durum: 'A' | 'B' | 'C'
  aciklama: string
}
/** A block was milled for these teeth of an order. */
export interface OlcuBlokKaydi {
  id: number
  olcuId: number
  blokId: number
  uyeNoList: string[]
  eslestirmeTarihi: string
  aciklama: string
  createDate: string
  createdById: number
}
/** A stone model is wanted for an order: requested, started, finished. */
interface ModelTalepKaydi {
  id: number
  olcuId: number
  durum: 0 | 1 | 2
  modelTalepTarihi: string
  modelBaslamaTarihi: string | null
  modelBitimTarihi: string | null
  aciklama: string
}

/** A brand that was taken off the list still names the implant of earlier orders. */
interface ImplantMarkaKaydi extends ImplantMarka {
  silindi?: true
}

export interface LabIslemTipKaydi {
  id: number
  ad: string
  tip: 1 | 2
  implantUstu: 0 | 1
  /** Its place in the choices. */
  sira: number | null
}
/** What a laboratory charges for a kind of work; one price each. */
interface LabFiyatKaydi {
  id: number
  labSubeId: number
  labIslemTipId: number
  ucret: number
}

/** Catalogue names are spelled "İmplant" and "Hekim": the screens tell them apart by these letters. */
const ISLEM_TIPLERI: [ad: string, tip: 1 | 2, implantUstu: 0 | 1, ucret: number][] = [
  ['Plastik Prova', 1, 0, 350],
  ['Plastik Prova İmplant Üstü', 1, 1, 450],
  ['PMMA Plastik Prova', 2, 0, 600],
  ['Monolitik Zirkonyum', 2, 0, 1400],
  ['Monolitik Zirkonyum İmplant Üstü', 2, 1, 1900],
  ['Monolitik Zirkonyum Cut-Backli', 2, 0, 1700],
  ['Monolitik Zirkonyum Vidalı', 2, 1, 2100],
  ['Porselen Zirkonyum', 2, 0, 1800],
  ['Metal Destekli Porselen', 2, 0, 1100],
  ['Smile Geçici', 2, 0, 500],
  ['Total Protez', 2, 0, 3200],
  ['Gece Plağı', 2, 0, 900],
]

export function labTablolari() {
  return {
    olculer: [] as OlcuKaydi[],
    olcuNotlari: [] as OlcuNotKaydi[],
    olcuFotolari: [] as OlcuFotoKaydi[],
    olcuStlleri: [] as OlcuStlKaydi[],
    labBloklar: [] as LabBlokKaydi[],
    olcuBloklari: [] as OlcuBlokKaydi[],
    modelTalepler: [] as ModelTalepKaydi[],
    labIslemTipler: ISLEM_TIPLERI.map(([ad, tip, implantUstu], i): LabIslemTipKaydi => ({
      id: 801 + i,
      ad,
      tip,
      implantUstu,
      sira: ad === 'Gece Plağı' ? null : i + 1,
    })),
    /** Both laboratories charge the same; the second makes no dentures. */
    labFiyatlar: [1, 2].flatMap((labSubeId) =>
      ISLEM_TIPLERI.flatMap(([ad, , , ucret], i): LabFiyatKaydi[] =>
        labSubeId === 2 && ad === 'Total Protez'
          ? []
          : [{ id: 8000 + labSubeId * 100 + i, labSubeId, labIslemTipId: 801 + i, ucret }],
      ),
    ),
    olcuNotTipler: ['Hekim Notu', 'Klinik Notu', 'Lab Notu', 'Risk Notu'].map((ad, i): OlcuNotTip => ({
      id: 831 + i,
      ad,
    })),
    rptTipler: [
      'Renk Uyumsuz',
      'Kontak Açık',
      'Kontak Sıkı',
      'Kapanış Yüksek',
      'Kenar Uyumu Bozuk',
      'Porselen Kırığı',
      'Ölçü Hatası',
    ].map((ad, i): RptTip => ({ id: 841 + i, ad })),
    implantMarkalar: ['STRAUMANN', 'NOBEL', 'OSSTEM', 'MEDENTIKA'].map((ad, i): ImplantMarkaKaydi => ({
      id: 861 + i,
      ad,
    })),
    ...labDepoTablolari(),
    ...muhasebeTablolari(),
    ...subeKargoTablolari(),
  }
}

export function labDemo(depo: Depo, r: Rastgele) {
  olcuDemo(depo, r)
  olcuEkDemo(depo)
  blokDemo(depo)
  modelDemo(depo)
  labDepoDemo(depo)
  muhasebeDemo(depo)
  subeKargoDemo(depo)
  labRaporDemo(depo)
}
