import type { Tedavi, TedaviPlan, TedaviPlanDetay, TedaviTur, TedaviTurKategori } from '../../src/treatment/types'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'

/** Names and sums are looked up or computed when a plan is read; the store holds each fact once. */
export type PlanDetayKaydi = Omit<TedaviPlanDetay, 'tedaviTurAd' | 'groupTip'>
export interface PlanKaydi extends Omit<TedaviPlan, 'doktorAdSoyad' | 'toplamMiktar' | 'listeFiyat' | 'detayList'> {
  hastaId: number
  detayList: PlanDetayKaydi[]
}
export interface TedaviKaydi extends Omit<Tedavi, 'tedaviTurAd' | 'doktorAdSoyad' | 'groupTip'> {
  hastaId: number
}
/** A branch's own price, in place of the standard one. */
export interface SubeUcretKaydi {
  subeId: number
  tedaviTurId: number
  ucret: number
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
]

export function treatmentTablolari() {
  return {
    tedaviKategoriler: KATEGORILER.map((ad, i): TedaviTurKategori => ({ id: i + 1, ad })),
    tedaviTurler: TURLER.map(([ad, categoryId, groupTip, standartUcret, lab], i): TedaviTur => ({
      id: 501 + i,
      ad,
      categoryId,
      groupTip,
      standartUcret,
      labaGonderilebilir: !!lab,
    })),
    subeUcretler: [
      { subeId: 1, tedaviTurId: 508, ucret: 30000 },
      { subeId: 1, tedaviTurId: 510, ucret: 10000 },
      { subeId: 4, tedaviTurId: 508, ucret: 24000 },
    ] as SubeUcretKaydi[],
    planlar: [] as PlanKaydi[],
    tedaviler: [] as TedaviKaydi[],
  }
}

export function treatmentDemo(_depo: Depo, _r: Rastgele) {}
