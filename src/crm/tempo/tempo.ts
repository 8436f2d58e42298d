import { sayi } from '../../shared/bicim'
import { sutunToplamlari, topla } from '../../shared/liste/liste'

/** A part of the working day, in whole hours such as "10-14". */
export interface TempoDilim {
  label: string
  gorusme: number
  arama: number
  dk: number
  /** False while it is still running. */
  tam: boolean
}
/** More than a quarter of an hour without a call, note or message. */
export interface TempoMola {
  /** HH:mm */
  bas: string
  bit: string
  dk: number
}
/** One agent's working day. */
export interface TempoSatir {
  sorumluId: number
  adSoyad: string
  renk: 'yesil' | 'sari' | 'kirmizi' | 'notr'
  flagNot: string | null
  /** The agent's phone reports no calls: calls and minutes are not measured. */
  callLoggerYok: boolean
  gorusmeToplam: number
  gorusmeFarkliHasta: number
  aramaToplam: number
  dkToplam: number
  konusulanHasta: number
  ortDkHasta: number
  verilenRandevu: number
  cevapZamaninda: number
  cevapGec: number
  dilimler: TempoDilim[]
  funnelRandevu: number
  funnelTakip: number
  funnelKararsiz: number
  funnelUlasilamadi: number
  funnelOlumsuz: number
  cevapsizBekleyen: number
  aranmayanKuyruk: number
  donulecekKuyruk: number
  takipKalan: number
  molalar: TempoMola[]
  molaEnUzunDk: number
  molaToplamDk: number
}

/** An agent's day beside the team's. */
export interface TempoYaniti {
  /** Missing for whoever is no agent. */
  kart: TempoSatir | null
  /** The figures run up to it. */
  saat: string
  /** The place in the day's ranking. */
  sira: number
  ekipSayisi: number
  /** Talk minutes of a whole day. */
  ekipOrtDk: number
  ekipOrtGorusme: number
  /** Talk minutes per patient; a server that lacks it leaves only the day's average to compare with. */
  ekipOrtDkHasta?: number
  /** What the two best agents do. */
  oncuOrtDk: number
  oncuOrtHasta: number
  oncuOrtGorusme: number
}
/** The server may leave out figures that are 0. */
export const tempoyuOku = (yanit: TempoYaniti | null): TempoYaniti | null =>
  yanit && {
    ...yanit,
    ...sutunToplamlari([yanit], ['sira', 'ekipSayisi', 'oncuOrtDk', 'oncuOrtHasta', 'oncuOrtGorusme']),
    kart: yanit.kart && { ...yanit.kart, dkToplam: sayi(yanit.kart.dkToplam) },
  }

function dilimSaati(label: string): number {
  const [bas, bit] = label.split('-').map(Number)
  return bit > bas ? bit - bas : 2
}
/** Work per hour. Where calls are not measured, notes stand for them. */
export const dilimSkoru = ({ callLoggerYok }: Pick<TempoSatir, 'callLoggerYok'>, dilim: TempoDilim) =>
  (callLoggerYok ? dilim.gorusme * 3 : dilim.arama + dilim.gorusme) / dilimSaati(dilim.label)
/** The best hour of the whole team, against which every bar is drawn. */
export const enYuksekSkor = (satirlar: readonly TempoSatir[]) =>
  Math.max(0, ...satirlar.flatMap((s) => s.dilimler.map((d) => dilimSkoru(s, d))))

/** In percent. Whoever did anything at all sees a bar. */
export function cubukBoyu(skor: number, enYuksek: number) {
  if (!enYuksek) return 0
  return Math.min(100, Math.max(skor > 0 ? 4 : 0, (skor / enYuksek) * 100))
}

const YEMEK = { bas: 12.5 * 60, bit: 13.5 * 60 }
const dakika = (saat: string) => {
  const [s, dk] = saat.split(':').map(Number)
  return s * 60 + dk
}
/** What of each break fell on lunch; a break is lunch when at least half of it did. */
export function molaOzeti(molalar: readonly TempoMola[]) {
  const satirlar = molalar.map((mola) => {
    const ortak = Math.min(dakika(mola.bit), YEMEK.bit) - Math.max(dakika(mola.bas), YEMEK.bas)
    const yemekDk = ortak > 0 ? ortak : 0
    return { ...mola, yemekDk, bostaDk: mola.dk - yemekDk, yemek: mola.dk > 0 && yemekDk >= mola.dk / 2 }
  })
  return { satirlar, yemekDk: topla(satirlar, (m) => m.yemekDk), bostaDk: topla(satirlar, (m) => m.bostaDk) }
}

/** What the day's notes resulted in; notes that no count covers are "diğer". */
export function gorusmeSonuclari(s: TempoSatir) {
  const bilinen = [
    { ad: 'randevu', adet: s.funnelRandevu, renk: 'var(--color-success)' },
    { ad: 'takip', adet: s.funnelTakip, renk: 'var(--color-info)' },
    { ad: 'kararsız', adet: s.funnelKararsiz, renk: 'var(--color-warning)' },
    { ad: 'ulaşılamadı', adet: s.funnelUlasilamadi, renk: '#8593a0' },
    { ad: 'olumsuz', adet: s.funnelOlumsuz, renk: 'var(--color-error)' },
  ]
  const diger = s.gorusmeToplam - topla(bilinen, (b) => b.adet)
  return [...bilinen, { ad: 'diğer', adet: diger, renk: 'var(--color-base-300)' }].filter((b) => b.adet > 0)
}
