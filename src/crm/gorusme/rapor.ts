import { sayi, yuvarla } from '../../shared/bicim'
import { grupla, sutunToplamlari, topla } from '../../shared/liste/liste'
import { gunMetni } from '../../shared/tarih'
import { cevapsizMi } from '../aday'
import type { GorusmeOlculeri, GorusmeOzetSatir, GorusmeRaporSatir, RandevuUyariSatir } from './types'

const baglananlar = ({ callRecords }: Pick<GorusmeRaporSatir, 'callRecords'>) =>
  callRecords.filter((c) => !cevapsizMi(c.callType))
/** Seconds spoken; nothing when nobody was reached. */
export function konusmaSuresi(satir: Pick<GorusmeRaporSatir, 'callRecords'>): number | null {
  const baglanan = baglananlar(satir)
  return baglanan.length ? topla(baglanan, (c) => c.duration) : null
}
/** The note tells of a talk that no call bears out; that nobody was reached needs one attempt. */
export const tutarsizMi = (satir: Pick<GorusmeRaporSatir, 'callRecords' | 'durumu'>) =>
  satir.durumu === 1 ? !satir.callRecords.length : !konusmaSuresi(satir)

/** Notes of days on which the candidate has more than one. */
export function tekrarGruplari(satirlar: readonly GorusmeRaporSatir[]): Set<number> {
  const gruplar = grupla(satirlar, (s) => `${s.hastaId} ${gunMetni(s.createDate)}`)
  return new Set([...gruplar.values()].filter((g) => g.length > 1).flatMap((g) => g.map((s) => s.id)))
}

/** 0sn, 45sn, 3dk 5sn, 2dk */
export function sureMetni(saniye: unknown): string {
  const toplam = Math.round(sayi(saniye))
  const [dk, sn] = [Math.floor(toplam / 60), toplam % 60]
  return dk ? `${dk}dk${sn ? ` ${sn}sn` : ''}` : `${sn}sn`
}
/** —, 45sn, 3dk */
export const kisaSure = (saniye: number) =>
  !saniye ? '—' : saniye < 60 ? `${saniye}sn` : `${Math.floor(saniye / 60)}dk`

export const yuzdesi = (pay: number, payda: number) => (payda ? yuvarla((pay * 100) / payda) : 0)
export const oranRandevu = (o: GorusmeOlculeri) => yuzdesi(o.randevuHasta, o.notHasta)
export const gunRandevuToplam = (o: GorusmeOlculeri) => o.gunRandevuGelen + o.gunRandevuGelmedi + o.gunRandevuBekleyen
/** A bar's length against the longest; what is there at all can be seen. */
export const cubukBoyu = (deger: number, enBuyuk: number) =>
  deger && enBuyuk ? Math.max(4, yuzdesi(deger, enBuyuk)) : 0

const OLCULER = [
  'toplam',
  'notHasta',
  'randevuVerildi',
  'olumluTakibe',
  'kararsiz',
  'ulasilmiyor',
  'olumsuz',
  'diger',
  'callAdet',
  'callHasta',
  'callAranan',
  'callSureSn',
  'waAdet',
  'waSureSn',
  'donulecek',
  'aranmayan',
  'gunRandevuGelen',
  'gunRandevuGelmedi',
  'gunRandevuBekleyen',
  'randevuHasta',
  'randevuUyari',
  'olumluHasta',
  'olumsuzHasta',
] as const satisfies (keyof GorusmeOlculeri)[]
/** All agents together. */
export const ekip = (satirlar: readonly GorusmeOlculeri[]): GorusmeOlculeri => sutunToplamlari(satirlar, OLCULER)
/** The whole team's notes without an appointment, each with its agent, the latest first. */
export const ekipUyarilari = (satirlar: readonly GorusmeOzetSatir[]): RandevuUyariSatir[] =>
  satirlar
    .flatMap(({ sorumluAd, randevuUyariList }) => randevuUyariList.map((u) => ({ ...u, sorumluAd })))
    .sort((a, b) => (a.notTarih < b.notTarih ? 1 : a.notTarih > b.notTarih ? -1 : 0))

export interface UyariListesi {
  baslik: string
  satirlar: readonly RandevuUyariSatir[]
}
