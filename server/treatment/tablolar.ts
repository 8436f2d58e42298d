import type { HtbTakipDurumu } from '../../src/followup/takip'
import type {
  DoktorIslemTur,
  ImplantHastaDurum,
  ImplantStok,
  KlinikTakipLog,
  MultiUnitStok,
  Tedavi,
  TedaviGrupTipi,
  TedaviPlan,
  TedaviPlanDetay,
  TedaviTur,
  TedaviTurKategori,
} from '../../src/treatment/types'
import type { AlanSube } from '../payments/tablolar'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { implantDemo } from './implantDemo'
import type { OrtoTasimaKaydi } from './ortoTasimaKaydi'
import { planDemo } from './planDemo'
import { seansDemo } from './seansDemo'

/** Names and sums are looked up or computed when a plan is read; the store holds each fact once. */
export interface PlanDetayKaydi extends Omit<TedaviPlanDetay, 'tedaviTurAd' | 'groupTip'> {
  /** The group that the treatment was agreed with, whatever becomes of the catalogue. Read it with `kalemGrubu`. */
  groupTip?: TedaviGrupTipi | null
}
/** Whose an agreement is, whoever the patient, the plan or the work on it belongs to later. */
export interface PlanOnayi {
  subeId: number
  doktorId: number
  /** The call centre's agent who had brought the patient. */
  sorumluId: number | null
  /** The agent was named on the patient's card, where a wrong choice can still be corrected. */
  karttan?: boolean
}
export interface PlanKaydi
  extends Omit<TedaviPlan, 'doktorAdSoyad' | 'toplamMiktar' | 'listeFiyat' | 'detayList'>, AlanSube {
  hastaId: number
  /** Empty while the plan is approved: its lines are then its treatments. Read them with `planKalemleri`. */
  detayList: PlanDetayKaydi[]
  /** Written at the approval, and gone with it. Read it with `planSahibi`. */
  onay: PlanOnayi | null
  /** The CRM's own category of an unconfirmed plan, which the plan tab neither shows nor changes. */
  crmTakipDurumu?: number | null
  crmTakipNot?: string | null
  crmManagerNot?: string | null
  /** The follow-up unit's decision on an unconfirmed plan. */
  htbTakipDurumu?: HtbTakipDurumu | null
  htbTakipNot?: string | null
  /** When and by whom the approved plan was made unconfirmed again. */
  geriCekme?: { tarih: string; kullaniciId: number; eskiOnaylamaTarih: string | null } | null
}
/** An approved plan's line: a treatment has all that a line has, and its progress. */
export interface TedaviKaydi extends Omit<Tedavi, 'tedaviTurAd' | 'doktorAdSoyad'>, PlanDetayKaydi, AlanSube {
  groupTip: TedaviGrupTipi | null
  hastaId: number
  /** The day the treatment was finished on. */
  bitisTarihi?: string | null
  /** And the branch, where the patient may have come to since the agreement. */
  bitisSubeId?: number
}
/** An entry stands as long as one of its treatments does; those that were deleted since are passed over. */
export interface IslemKaydi extends AlanSube {
  id: number
  hastaId: number
  tarih: string
  islemTurId: number
  doktorId: number
  aciklama: string
  tedaviIdler: number[]
}
/** An operation that may be recorded on a treatment type. */
interface TedaviTurIslemKaydi {
  id: number
  tedaviTurId: number
  doktorIslemTurId: number
  /** What a fast finish records. */
  varsayilan?: boolean
}
export interface TedaviTurKaydi extends TedaviTur {
  /** A free text of the administration's. */
  tarife: string
  /** Its place among the types of its category. */
  sira: number | null
}
/** A branch's own price, in place of the standard one. */
interface SubeUcretKaydi {
  subeId: number
  tedaviTurId: number
  ucret: number
}

/** A piece is in stock as long as no match holds it; the store keeps no second word on that. */
interface ImplantStokKaydi extends Omit<ImplantStok, 'subeAd'> {
  subeId: number
  /** When it was taken into the branch's stock. */
  alinmaTarih: string
  yuzey: string
}
interface MultiUnitKaydi extends MultiUnitStok {
  subeId: number
}
export interface ImplantEslesmeKaydi extends AlanSube {
  id: number
  hastaId: number
  implantId: number
  /** The planned treatment that the implant fulfils, if there is one. */
  tedaviId: number | null
  disNo: string
  doktorId: number | null
  baglayanHekimId: number | null
  tarih: string
  aciklama: string
  durum: ImplantHastaDurum
  multiUnitId: number | null
}

const KATEGORILER = ['Teşhis', 'Tedavi', 'Cerrahi', 'İmplant', 'Protez', 'Ortodonti']
const TURLER: [ad: string, kategori: number, groupTip: TedaviTur['groupTip'], ucret: number, lab?: boolean][] = [
  ['Muayene', 1, null, 500],
  ['Panoramik Röntgen', 1, null, 800],
  ['Kompozit Dolgu', 2, 0, 3500],
  ['Kanal Tedavisi', 2, 0, 6500],
  ['Diş Taşı Temizliği', 2, null, 2500],
  ['Diş Çekimi', 3, null, 2000],
  ['Gömülü Diş Çekimi', 3, null, 7500],
  ['İmplant', 4, 1, 28000],
  ['Sinüs Lift', 4, null, 18000],
  ['Zirkonyum Kron', 5, 3, 9500, true],
  ['Metal Destekli Porselen', 5, 3, 5500, true],
  ['İmplant Üstü Kron', 5, 3, 11000, true],
  ['Total Protez', 5, 3, 32000, true],
  ['Şeffaf Plak', 6, 2, 65000],
  ['Metal Braket', 6, 2, 48000],
  ['Pekiştirme Plağı', 6, 2, 4000, true],
  ['İmplant İthal', 4, 1, 42000],
  ['Monolitik Zirkonyum', 5, 3, 12500, true],
  ['Monolitik Zirkonyum İmplant Üstü Oklüzalden Vidalı', 5, 3, 14500, true],
]

/** Operations by treatment type, in the order of the visits; the last one finishes the treatment. */
const ISLEMLER: Record<string, string[]> = {
  Muayene: ['Muayene'],
  'Panoramik Röntgen': ['Röntgen Çekimi'],
  'Kompozit Dolgu': ['Kavite Hazırlığı', 'Dolgu'],
  'Kanal Tedavisi': ['Kanal Girişi', 'Kanal Genişletme', 'Kanal Dolumu'],
  'Diş Taşı Temizliği': ['Detertraj ve Polisaj'],
  'Diş Çekimi': ['Çekim'],
  'Gömülü Diş Çekimi': ['Cerrahi Çekim'],
  İmplant: ['İmplant Cerrahisi', 'Dikiş Alımı', 'İyileşme Başlığı'],
  'Sinüs Lift': ['Sinüs Kaldırma'],
  'Zirkonyum Kron': ['Preparasyon', 'Ölçü', 'Prova', 'Simantasyon'],
  'Metal Destekli Porselen': ['Preparasyon', 'Ölçü', 'Prova', 'Simantasyon'],
  'İmplant Üstü Kron': ['Ölçü', 'Prova', 'Simantasyon'],
  'Total Protez': ['Ölçü', 'Dişli Prova', 'Protez Teslimi'],
  'Şeffaf Plak': ['Ölçü', 'Plak Teslimi', 'Kontrol', 'Tedavi Bitimi'],
  'Metal Braket': ['Braket Takılması', 'Tel Değişimi', 'Braket Sökümü'],
  'Pekiştirme Plağı': ['Ölçü', 'Plak Teslimi'],
  'İmplant İthal': ['İmplant Cerrahisi', 'Dikiş Alımı', 'İyileşme Başlığı'],
  'Monolitik Zirkonyum': ['Preparasyon', 'Ölçü', 'Prova', 'Simantasyon'],
  'Monolitik Zirkonyum İmplant Üstü Oklüzalden Vidalı': ['Ölçü', 'Prova', 'Simantasyon'],
}
const islemTurAdlari = [...new Set(Object.values(ISLEMLER).flat())]

export function treatmentTablolari() {
  return {
    doktorIslemTurler: islemTurAdlari.map((ad, i): DoktorIslemTur => ({ id: 601 + i, ad })),
    tedaviTurIslemler: TURLER.flatMap(([tur], i) =>
      ISLEMLER[tur].map((islem, sira, hepsi) => ({
        tedaviTurId: 501 + i,
        doktorIslemTurId: 601 + islemTurAdlari.indexOf(islem),
        varsayilan: sira === hepsi.length - 1,
      })),
    ).map((bag, i): TedaviTurIslemKaydi => ({ id: 701 + i, ...bag })),
    islemler: [] as IslemKaydi[],
    tedaviKategoriler: KATEGORILER.map((ad, i): TedaviTurKategori => ({ id: i + 1, ad })),
    tedaviTurler: TURLER.map(([ad, categoryId, groupTip, standartUcret, lab], i): TedaviTurKaydi => ({
      id: 501 + i,
      ad,
      categoryId,
      groupTip,
      standartUcret,
      labaGonderilebilir: !!lab,
      tarife: '',
      sira: null,
    })),
    subeUcretler: [
      { subeId: 1, tedaviTurId: 508, ucret: 30000 },
      { subeId: 1, tedaviTurId: 510, ucret: 10000 },
      { subeId: 4, tedaviTurId: 508, ucret: 24000 },
    ] as SubeUcretKaydi[],
    planlar: [] as PlanKaydi[],
    klinikTakipLoglari: [] as (KlinikTakipLog & { planId: number })[],
    tedaviler: [] as TedaviKaydi[],
    implantStok: [] as ImplantStokKaydi[],
    multiUnitStok: [] as MultiUnitKaydi[],
    implantEslesmeler: [] as ImplantEslesmeKaydi[],
    ortoTasimalar: [] as OrtoTasimaKaydi[],
  }
}

export function treatmentDemo(depo: Depo, r: Rastgele) {
  planDemo(depo, r)
  implantDemo(depo, r)
  seansDemo(depo, r)
}
