import type { DenetimNot } from '../patient/types'

/** Whom a note was written to, as the follow-up unit counts and colours its notes. */
const GRUPLAR = {
  CRM: [11, 13],
  İşletme: [4, 5],
  Klinik: [15, 16],
  Lab: [19, 20],
  Takip: [6],
} as const
export type NotGrubu = keyof typeof GRUPLAR | 'Diğer'
const gruplar = Object.entries(GRUPLAR) as [NotGrubu, readonly number[]][]
export const notGrubu = (noteType: number): NotGrubu =>
  gruplar.find(([, tipler]) => tipler.includes(noteType))?.[0] ?? 'Diğer'

/** Left edge and type label of a note, by its group. */
export const NOT_RENKLERI: Record<NotGrubu, string> = {
  CRM: 'border-blue-500',
  İşletme: 'border-amber-500',
  Klinik: 'border-violet-500',
  Lab: 'border-teal-500',
  Takip: 'border-green-500',
  Diğer: 'border-slate-400',
}

/** A note as the patient lists carry it. */
interface NotSatiri extends Pick<DenetimNot, 'noteType' | 'takipTipi' | 'sonrakiTarih' | 'icerik'> {
  tarih: string
  tipAd: string
  kanal: NotGrubu
  yazanAd: string
}
/** What a list shows of all notes on a patient, the newest first. */
export interface NotOzeti {
  notlar: NotSatiri[]
  notSayisi: number
  notCrm: number
  notIsletme: number
  notTakip: number
  sonNotTarih: string | null
  sonNotSnippet: string | null
  /** Whole days since the newest note. */
  sessizlikGun: number | null
}

const GUN_MS = 86_400_000
const kisalt = (metin: string, uzunluk: number) => (metin.length > uzunluk ? `${metin.slice(0, uzunluk)}…` : metin)

export function notOzeti(kayitlar: readonly DenetimNot[]): NotOzeti {
  const sirali = [...kayitlar].sort((a, b) => (b.createDate ?? '').localeCompare(a.createDate ?? '') || b.id - a.id)
  const adet = (...adlar: NotGrubu[]) => sirali.filter((n) => adlar.includes(notGrubu(n.noteType))).length
  const son = sirali.at(0)
  return {
    notlar: sirali.map((n) => ({
      tarih: n.createDate,
      noteType: n.noteType,
      tipAd: n.noteTypeAd,
      kanal: notGrubu(n.noteType),
      takipTipi: n.takipTipi,
      sonrakiTarih: n.sonrakiTarih,
      yazanAd: n.createdByAd ?? '',
      icerik: kisalt(n.icerik, 250),
    })),
    notSayisi: sirali.length,
    notCrm: adet('CRM'),
    notIsletme: adet('İşletme'),
    notTakip: adet('Takip'),
    sonNotTarih: son?.createDate ?? null,
    sonNotSnippet: son ? kisalt(son.icerik, 80) : null,
    sessizlikGun: son?.createDate
      ? Math.max(0, Math.floor((Date.now() - new Date(son.createDate.replace(' ', 'T')).getTime()) / GUN_MS))
      : null,
  }
}

/** Silence counts from a week on. */
export const sessizMi = ({ sessizlikGun }: Pick<NotOzeti, 'sessizlikGun'>) => (sessizlikGun ?? 999) >= 7

export const NOT_SUZGECLERI = [
  { deger: '', ad: 'Tümü' },
  { deger: 'aktif', ad: '✅ Aktif (son 7g)' },
  { deger: 'sessiz', ad: '❄️ 7+ gün sessiz' },
  { deger: 'notsuz', ad: 'Notsuz' },
] as const
export type NotSuzgeci = (typeof NOT_SUZGECLERI)[number]['deger']
export function notSuzgecinden(satir: Pick<NotOzeti, 'notSayisi' | 'sessizlikGun'>, suzgec: NotSuzgeci): boolean {
  if (!suzgec) return true
  if (suzgec === 'notsuz') return !satir.notSayisi
  return !!satir.notSayisi && sessizMi(satir) === (suzgec === 'sessiz')
}
