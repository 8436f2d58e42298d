import { para, sayi } from '../../shared/bicim'
import { harfSayisi } from '../../shared/metin'
import { ayniDis, disNoKisa } from '../dis/disNo'
import type { PlanGorusmeNot, TedaviGrupTipi, TedaviPlan, TedaviPlanDetay, TedaviPlanDurumu } from '../types'

const PLAN_DURUMLARI: Record<TedaviPlanDurumu, { label: string; renk: string }> = {
  A: { label: 'Yeni', renk: 'bg-indigo-100 text-indigo-900' },
  K: { label: 'Kesinleşmemiş', renk: 'bg-amber-100 text-amber-900' },
  O: { label: 'Onaylı', renk: 'bg-green-100 text-green-900' },
}
/** How a plan's state reads; an empty or unknown one counts as new. */
export const planDurumu = (durum: unknown) =>
  PLAN_DURUMLARI[durum === 'K' || durum === 'O' ? durum : ('A' satisfies TedaviPlanDurumu)]

/** A plan is named by its place in the patient's list, so the names move up when one is deleted. */
export const planAdi = (sira: number) => `PLAN-${sira + 1}`

/** The date a plan is shown with: that of its last step. */
export const planTarihi = (plan: Pick<TedaviPlan, 'durum' | 'tarih' | 'onGorusmeTarih' | 'onaylamaTarih'>) =>
  (plan.durum === 'O' && plan.onaylamaTarih) || (plan.durum === 'K' && plan.onGorusmeTarih) || plan.tarih

/** 1.234 ₺, and "-" for a missing amount. */
export const planPara = (miktar: unknown) => para(miktar, '-')

/** The list price is shown, struck through, only where it says something. */
export const listeFiyatGoster = (plan: Pick<TedaviPlan, 'listeFiyat' | 'toplamMiktar'>) =>
  !!plan.listeFiyat && plan.listeFiyat !== plan.toplamMiktar

export interface TedaviSatiri<D> {
  tedaviTurId: number
  tedaviTurAd: string
  groupTip: TedaviGrupTipi | null
  detaylar: D[]
  adet: number
  toplam: number
  ortalama: number
}
type SatirDetayi = Pick<TedaviPlanDetay, 'tedaviTurId' | 'tedaviTurAd' | 'groupTip'> & { ucret?: number | null }

/** One row per treatment type, in the order of each type's first line. */
export function tedaviSatirlari<D extends SatirDetayi>(detayList: readonly D[] | null | undefined): TedaviSatiri<D>[] {
  const satirlar = new Map<number, TedaviSatiri<D>>()
  for (const detay of detayList ?? []) {
    const { tedaviTurId, tedaviTurAd, groupTip } = detay
    let satir = satirlar.get(tedaviTurId)
    if (!satir) {
      satir = { tedaviTurId, tedaviTurAd, groupTip, detaylar: [], adet: 0, toplam: 0, ortalama: 0 }
      satirlar.set(tedaviTurId, satir)
    }
    satir.detaylar.push(detay)
    satir.adet++
    satir.toplam += sayi(detay.ucret)
    satir.ortalama = satir.toplam / satir.adet
  }
  return [...satirlar.values()]
}

type Kalem = Pick<TedaviPlanDetay, 'disNo' | 'tedaviTurId' | 'ucret'>
const ayniKalem = (a: Kalem) => (b: Kalem) => ayniDis(a.disNo, b.disNo) && a.tedaviTurId === b.tedaviTurId

/** The lines stand in the plan, at these prices. */
export const kalemlerVar = (plan: Pick<TedaviPlan, 'detayList'> | undefined, kalemler: readonly Kalem[]) =>
  kalemler.every((k) => plan?.detayList.some((d) => ayniKalem(k)(d) && sayi(d.ucret) === sayi(k.ucret)))

/** Two plans with the same lines and prices have the same text, in whatever order the lines come. */
export const kalemOzeti = (kalemler: readonly Kalem[]) =>
  kalemler
    .map((k) => `${k.disNo}/${k.tedaviTurId}/${sayi(k.ucret)}`)
    .sort()
    .join()

/** What others have changed in a plan since the user saw it, line by line as the dialogs tell it. */
export function planFarki(gorulen: TedaviPlan, simdi: TedaviPlan): string[] {
  const degisti = (ad: string, eski: string, yeni: string) => (eski === yeni ? [] : [`${ad}: ${eski} → ${yeni}`])
  const yaz = (ad: string, kalemler: readonly TedaviPlanDetay[]) =>
    tedaviSatirlari(kalemler).map(
      (s) => `${ad}: ${s.tedaviTurAd} ${s.detaylar.map((d) => disNoKisa(d.disNo)).join(', ')} (${planPara(s.toplam)})`,
    )
  const olmayan = (kalemler: readonly TedaviPlanDetay[], { detayList }: TedaviPlan) =>
    kalemler.filter((k) => !detayList.some(ayniKalem(k)))
  const yeniFiyatli = simdi.detayList.filter((k) =>
    gorulen.detayList.some((eski) => ayniKalem(k)(eski) && eski.ucret !== k.ucret),
  )
  return [
    ...degisti('Durum', planDurumu(gorulen.durum).label, planDurumu(simdi.durum).label),
    ...degisti('Hekim', gorulen.doktorAdSoyad || '-', simdi.doktorAdSoyad || '-'),
    ...yaz('Eklendi', olmayan(simdi.detayList, gorulen)),
    ...yaz('Çıkarıldı', olmayan(gorulen.detayList, simdi)),
    ...yaz('Yeni fiyat', yeniFiyatli),
    ...degisti('Toplam', planPara(gorulen.toplamMiktar), planPara(simdi.toplamMiktar)),
  ]
}

/** Tint of the teeth in a treatment row: implant, orthodontics, prosthesis, anything else. */
export const disRengi = (groupTip: unknown) =>
  ({
    1: 'bg-violet-100 text-violet-900',
    2: 'bg-amber-100 text-amber-900',
    3: 'bg-pink-100 text-pink-900',
  })[Number(groupTip)] ?? 'bg-blue-100 text-blue-900'

const GORUSME_KAYNAKLARI: Record<string, string | undefined> = {
  ONAY: 'onay',
  KESINLESMEMIS: 'kesinleşmemiş',
  ESKI: 'eski kayıt',
}
/** The step that wrote a meeting note; nothing for a note added by itself. */
export const gorusmeKaynagi = (kaynak: unknown) => GORUSME_KAYNAKLARI[String(kaynak)] ?? ''

/** A plan's meeting notes; the single note of older plans counts as one of them. */
export function gorusmeNotlari(plan: Pick<TedaviPlan, 'gorusmeNotlar' | 'gorusmeNot'>): PlanGorusmeNot[] {
  if (plan.gorusmeNotlar?.length) return plan.gorusmeNotlar
  return plan.gorusmeNot ? [{ id: null, not: plan.gorusmeNot, kaynak: 'ESKI', yazarAd: '', tarih: null }] : []
}

/** Notes that a plan's moves and its creation demand hold at least 5 letters of any alphabet. */
export const notYeterli = (not: string) => harfSayisi(not) >= 5

/** The clinic's follow-up category of an unconfirmed plan. */
type KlinikTakipDurumu = 1 | 2 | 3 | 4 | 5 | 6
interface TakipKategorisi {
  label: string
  isaret: string
  ipucu: string
  /** The server sends the patient no automatic messages in this category. */
  mesajYok?: boolean
}
const OTOMATIK = 'Bu kategoride hastaya otomatik anket/hatırlatma mesajı gönderilecektir.'
const MESAJ_YOK = {
  isaret: '⛔',
  ipucu: 'Bu kategoride hastaya otomatik mesaj gönderilmez — takip size aittir.',
  mesajYok: true,
}
export const KLINIK_TAKIP: Record<KlinikTakipDurumu, TakipKategorisi> = {
  1: { label: 'Fiyat Araştırıyor', isaret: '📩', ipucu: OTOMATIK },
  2: { label: 'İndirim Talebi', isaret: '📩📲', ipucu: `${OTOMATIK} Yönetime bilgi mesajı gönderilecektir.` },
  3: { label: 'Onaylayacak', ...MESAJ_YOK },
  4: { label: 'Randevu Verdi', ...MESAJ_YOK },
  5: { label: 'Olumsuz', isaret: '📩', ipucu: OTOMATIK },
  6: { label: 'Tedavi/Klinik/Doktor Araştırıyor', isaret: '📩', ipucu: OTOMATIK },
}
/** The order in which the categories are offered. */
export const KLINIK_TAKIP_SIRASI = [1, 2, 6, 3, 4, 5] as const

export const klinikTakip = (kod: unknown): TakipKategorisi | undefined =>
  (KLINIK_TAKIP as Record<string, TakipKategorisi | undefined>)[String(kod)]
export const klinikTakipEtiketi = (kod: unknown) =>
  Number(kod ?? 0) === 0 ? 'Kategorilendirilmemiş' : (klinikTakip(kod)?.label ?? '—')
