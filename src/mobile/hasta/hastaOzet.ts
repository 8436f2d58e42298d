/*
 * Shapes a patient's plans, implants, appointments and answers for display. Code tables are read
 * through etiket, scores are reduced to three bands, and the two grouping functions collect lines
 * under a key and summarise each group. Nothing is stored between calls, and the lists passed in
 * are left in their order.
 */
import type { KlinikRandevu } from '../../patient/types'
import { sayi, paraKisa } from '../../shared/bicim'
import { grupla } from '../../shared/liste/liste'
import { ikiHaneYilGoster, saatGoster, tarihOku } from '../../shared/tarih'
import type { ImplantHastaDurum, TedaviPlan, TedaviPlanDetay } from '../../treatment/types'

export const planDurumlari: Record<string, string> = { O: 'Onaylı', K: 'Kesinleşmemiş', A: 'Akademi' }
export const surecIkonlari: Record<string, string> = {
  KAYIT: '🆕',
  PLAN_OLUSTU: '📋',
  PLAN_ONAYLANDI: '✅',
  PLAN_KESINLESMEDI: '⏳',
  PLAN_GERI_CEKILDI: '↩',
}
export const olcuDurumlari: Record<string, string> = {
  A: 'Ölçü Alımı',
  B: 'İş Kabul Bekliyor',
  C: 'Alçı/Freze Bekliyor',
  C1: 'Riskli',
  FR: 'Tarama Bekliyor',
  D: 'Tasarım Bekliyor',
  E: 'Kazıma Bekliyor',
  PR: 'Printer Kazıma',
  E1: 'Fırın Bekliyor',
  M: 'Porselen Tepim',
  N1: 'Glaze/Makyaj',
  KK: 'Kalite Kontrol',
  N: 'Kargo Bekliyor',
  F: 'Şube Teslim Bekliyor',
  G: 'Hekim Değ. Bekliyor',
  O: 'Onaylandı',
  R1: 'RPT',
  R2: 'Düzeltme',
}
/** The code's label; a code outside the table reads as itself. */
export const etiket = (tablo: Record<string, string>, kod: string | null | undefined) =>
  kod ? (Object.hasOwn(tablo, kod) ? tablo[kod] : kod) : '—'

/** 31.12.26 14:05; a text that is no date stands as it came. */
export const anGoster = (an: string) => `${ikiHaneYilGoster(an)} ${saatGoster(an)}`.trim() || an

type Bant = 'iyi' | 'orta' | 'kotu'
/**
 * Bounds are inclusive: 9 is good, 7 and 8 are middling, 6 is bad.
 */
export const npsBandi = (nps: number): Bant => (nps >= 9 ? 'iyi' : nps >= 7 ? 'orta' : 'kotu')
/**
 * null is looked up as 0, which the table lacks, so it ends in the same neutral dash as an unknown
 * code.
 */
export const cevapBandi = (durum: number | null): { ad: string; bant: Bant } =>
  ({
    1: { ad: '😊 Olumlu', bant: 'iyi' as const },
    2: { ad: '😐 Nötr', bant: 'orta' as const },
    3: { ad: '😟 Sorun var', bant: 'kotu' as const },
  })[durum ?? 0] ?? { ad: '—', bant: 'orta' }

/** A plan's lines by treatment type. A unit price is told only when every line has the same. */
export function planGruplari(detayList: readonly TedaviPlanDetay[]) {
  // Lines without a treatment type share the group 'Diğer'. A group exists only through its lines,
  // so its first one can be read without a check.
  return [...grupla(detayList, (d) => d.tedaviTurAd || 'Diğer')].map(([ad, satirlar]) => {
    // Prices are compared as numbers. Three lines at 500 give a total of 1500 and the text "3 diş
    // ×" with the unit price; at 500, 500 and 600 the total is 1600 and the text just "3 diş".
    const birim = satirlar[0].ucret
    const ayni = satirlar.every((d) => sayi(d.ucret) === sayi(birim))
    return {
      ad,
      disler: satirlar.map((d) => ({ id: d.id, disNo: d.disNo })),
      toplam: satirlar.reduce((t, d) => t + sayi(d.ucret), 0),
      adetMetni: `${satirlar.length} diş${ayni ? ` × ${paraKisa(birim)}` : ''}`,
    }
  })
}
/**
 * The approval date comes first, then that of the preliminary talk, then the plan's own; an empty
 * text is passed over like null.
 */
export const planTarihi = (p: TedaviPlan) => p.onaylamaTarih || p.onGorusmeTarih || p.tarih

export interface TakiliImplant {
  id: number
  disNo: string
  tarih: string
  durum?: ImplantHastaDurum
  markaAd?: string | null
  doktorAdSoyad?: string | null
  baglayanHekimAdSoyad?: string | null
}
/** Implants of one brand, placed on one day by the same doctors. */
export function implantGruplari(implantlar: readonly TakiliImplant[]) {
  // Serialising the list keeps neighbouring fields apart, which plain joining would not. The date
  // goes in as a formatted day, so implants placed at different hours of one day stay together,
  // and a missing name counts the same whether null or undefined.
  const takilisi = (i: TakiliImplant) =>
    JSON.stringify([i.markaAd, ikiHaneYilGoster(i.tarih), i.baglayanHekimAdSoyad, i.doktorAdSoyad])
  // What the key covers is equal across a group, so the first implant speaks for all. Tooth
  // numbers are text and are sorted by value; as text, "11" would come before "9".
  return [...grupla(implantlar, takilisi)].map(([anahtar, satirlar]) => ({
    anahtar,
    marka: satirlar[0].markaAd ?? '',
    tarih: satirlar[0].tarih,
    baglayan: satirlar[0].baglayanHekimAdSoyad ?? '',
    cerrah: satirlar[0].doktorAdSoyad ?? '',
    disler: satirlar.map((i) => i.disNo).sort((a, b) => Number(a) - Number(b)),
  }))
}

/** Back ends name an appointment's start differently. */
type GelenRandevu = KlinikRandevu & { baslangic?: string; tarih?: string }

/** Upcoming appointments first, the soonest first; then past ones, the latest first. */
export function randevulariSirala(randevular: readonly GelenRandevu[]) {
  // The clock is read once, so the split below and the gelecek flag cannot disagree about an
  // appointment starting at this moment.
  const simdi = Date.now()
  const anli = randevular.map((gelen) => {
    const r = { ...gelen, baslamaTarih: gelen.baslamaTarih || gelen.baslangic || gelen.tarih || '' }
    // An unreadable date becomes minus infinity: it counts as past and sinks to the very end.
    return { r, an: tarihOku(r.baslamaTarih)?.getTime() ?? -Infinity }
  })
  const gelecek = anli.filter((x) => x.an >= simdi).sort((a, b) => a.an - b.an)
  // Equal times are handled apart because minus infinity less itself is NaN, which is no usable
  // sort result.
  const gecmis = anli.filter((x) => x.an < simdi).sort((a, b) => (a.an === b.an ? 0 : b.an - a.an))
  return [...gelecek, ...gecmis].map(({ r, an }) => ({ ...r, gelecek: an >= simdi }))
}
