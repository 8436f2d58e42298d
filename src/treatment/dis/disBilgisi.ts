import { kucukHarf } from '../../shared/metin'

/** What the tooth chart shows for one tooth. */
export interface ToothEntry {
  /** How many lines lie on the tooth. */
  count: number
  /** Icon keys, one per kind of treatment; the chart draws a magnifying glass for any it doesn't know. */
  types: string[]
  implantVar: boolean
  selected: boolean
  /** The tooth already has an approved treatment. */
  saved: boolean
  /** Not started, in progress, finished. */
  status?: 'a' | 'b' | 'c' | ''
  /** An extra word for the tooltip. */
  label?: string
  /** Drawn in grey, whatever lies on the tooth; only a selection is stronger. */
  gri?: boolean
}
/** By the tooth's number as text. */
export type ToothInfo = Record<string, ToothEntry>

export const bosDis = (): ToothEntry => ({ count: 0, types: [], implantVar: false, selected: false, saved: false })

interface DisSatiri {
  disNo: string | number
}
interface IkonKaynagi {
  groupTip?: unknown
  tedaviTurAd?: string | null
  ad?: string | null
}

const GRUP_IKONLARI: Record<number, string | undefined> = { 1: 'implant', 2: 'orto', 3: 'protez' }
const AD_IKONLARI: [parca: string, ikon: string][] = [
  ['kanal', 'kanal'],
  ['dolgu', 'dolgu'],
  ['çekim', 'cekim'],
  ['cekim', 'cekim'],
  ['ekstraksiyon', 'cekim'],
]
/** The icon of a plan line, a treatment or a catalogue type: its group decides before its name. */
export function tedaviIkonu(satir: IkonKaynagi): string {
  const ad = kucukHarf(satir.tedaviTurAd || satir.ad || '')
  return GRUP_IKONLARI[Number(satir.groupTip)] ?? AD_IKONLARI.find(([parca]) => ad.includes(parca))?.[1] ?? 'teshis'
}

interface DisBilgisiSecenek<T> {
  detectIcon?: (satir: T) => string
  isSelected?: (satir: T) => boolean
  isSaved?: (satir: T) => boolean
  hasImplant?: (satir: T) => boolean
  /** A progress code in either case, or nothing. */
  getStatus?: (satir: T) => string | null | undefined
}

/** Gathers any lines that carry a tooth into the chart's entries. */
export function buildToothInfo<T extends DisSatiri>(
  satirlar: readonly T[] | null | undefined,
  secenek: DisBilgisiSecenek<T> = {},
): ToothInfo {
  const { detectIcon = tedaviIkonu, isSelected, isSaved, getStatus } = secenek
  const hasImplant = secenek.hasImplant ?? ((satir: T) => !!(satir as { implantVarmi?: unknown }).implantVarmi)
  const bilgi: ToothInfo = {}
  const durumlar: Record<string, string[]> = {}
  for (const satir of satirlar ?? []) {
    const dis = String(satir.disNo)
    const giris = (bilgi[dis] ??= bosDis())
    giris.count++
    giris.implantVar ||= hasImplant(satir)
    giris.selected ||= !!isSelected?.(satir)
    giris.saved ||= !!isSaved?.(satir)
    const durum = getStatus?.(satir)
    if (durum) (durumlar[dis] ??= []).push(durum.toLowerCase())
    const ikon = detectIcon(satir)
    if (!giris.types.includes(ikon)) giris.types.push(ikon)
  }
  // One line in progress makes the tooth so; it is finished only when all its lines are.
  for (const [dis, liste] of Object.entries(durumlar))
    bilgi[dis].status = liste.includes('b') ? 'b' : liste.every((d) => d === 'c') ? 'c' : 'a'
  return bilgi
}

export type DisTonu = 'secili' | 'suruyor' | 'bitti' | 'adet1' | 'adet2' | 'adet3' | 'onayli' | 'gri' | ''

/** The strongest thing to say about a tooth gives its colour. */
export function disTonu({ selected, gri, status, count, saved }: ToothEntry): DisTonu {
  if (selected) return 'secili'
  if (gri) return 'gri'
  if (status === 'b') return 'suruyor'
  if (status === 'c') return 'bitti'
  if (!status && count > 0) return count === 1 ? 'adet1' : count === 2 ? 'adet2' : 'adet3'
  return saved ? 'onayli' : ''
}

export function disIpucu(no: number, { count, implantVar, label }: ToothEntry): string {
  if (!count) return String(no)
  return `${no} — ${[implantVar && 'implant mevcut', label, `${count} tedavi`].filter(Boolean).join(', ')}`
}
