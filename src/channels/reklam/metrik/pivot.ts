import { grupla } from '../../../shared/liste/liste'
import { tamAd, trSirala } from '../../../shared/metin'
import type { Gun } from '../../../shared/tarih'
import type { Reklam, ReklamSeti } from '../types'
import { cpl, figurTopla, type MetrikDizini } from './figurler'

export const ATANMAMIS = 'Atanmamış'

/** A set as the screen shows it: its ads that run or have spent in the period. */
export interface GorunenSet {
  set: ReklamSeti
  reklamlar: readonly Reklam[]
}
/** Sets that stand under one heading. */
export interface SetGrubu {
  ad: string
  setler: readonly GorunenSet[]
}
export interface MetrikSuzgeci {
  hesaplar: readonly number[]
  kampanyalar: readonly string[]
  sorumlular: readonly number[]
}

export const kampanyaAdi = (set: ReklamSeti) => (set.metaCampaignName || set.kampanyaAdi || '').trim()
export const sorumluAdi = ({ sorumlu }: ReklamSeti) =>
  sorumlu ? tamAd({ ad: sorumlu.name, soyad: sorumlu.lastName }) : ATANMAMIS
export const reklamlari = (setler: readonly GorunenSet[]) => setler.flatMap(({ reklamlar }) => reklamlar)

const gecer = <T>(secilen: readonly T[], deger: T | undefined) =>
  !secilen.length || (deger !== undefined && secilen.includes(deger))

/** What runs now, and what no longer runs but has cost something in the period; by owner, those without one last. */
export function gorunenSetler(
  setler: readonly ReklamSeti[],
  suzgec: MetrikSuzgeci,
  dizin: MetrikDizini,
  gunler: readonly Gun[],
): GorunenSet[] {
  const harcadi = (reklam: Reklam) => figurTopla(dizin, [reklam], gunler).harcama > 0
  return setler
    .filter(
      (set) =>
        gecer(suzgec.sorumlular, set.sorumlu?.id) &&
        gecer(suzgec.kampanyalar, kampanyaAdi(set)) &&
        gecer(suzgec.hesaplar, set.metaAccount?.id),
    )
    .map((set) => ({
      set,
      reklamlar: set.reklamlar
        .filter((reklam) => reklam.durum === 0 || harcadi(reklam))
        .sort((a, b) => trSirala(a.ad, b.ad)),
    }))
    .filter(({ set, reklamlar }) => reklamlar.length && (set.durum === 0 || reklamlar.some(harcadi)))
    .sort(
      ({ set: a }, { set: b }) =>
        Number(!a.sorumlu) - Number(!b.sorumlu) ||
        (a.sorumlu ? trSirala(sorumluAdi(a), sorumluAdi(b)) : 0) ||
        trSirala(a.ad ?? '', b.ad ?? ''),
    )
}

/** Neighbouring sets of one owner; a set without an owner stands for itself. */
export function sorumluGruplari(setler: readonly GorunenSet[]): SetGrubu[] {
  const gruplar: { ad: string; setler: GorunenSet[] }[] = []
  for (const gorunen of setler) {
    const grup = gruplar.at(-1)
    const id = gorunen.set.sorumlu?.id
    if (id !== undefined && grup?.setler[0].set.sorumlu?.id === id) grup.setler.push(gorunen)
    else gruplar.push({ ad: sorumluAdi(gorunen.set), setler: [gorunen] })
  }
  return gruplar
}

export function subeGruplari(setler: readonly GorunenSet[]): SetGrubu[] {
  return [...grupla(setler, ({ set }) => set.sube?.id)]
    .map(([id, gruptakiler]) => {
      const { sube } = gruptakiler[0].set
      return { id, ad: sube ? sube.ad || sube.rumuz || '—' : ATANMAMIS, setler: gruptakiler }
    })
    .sort((a, b) => Number(a.id === undefined) - Number(b.id === undefined) || trSirala(a.ad, b.ad))
}

export type PivotDetayi = 'sube' | 'sorumlu' | 'set' | 'reklam'

/** One column of the calendar: an ad, or the sum of several. */
export interface PivotSutunu {
  anahtar: string
  reklamlar: readonly Reklam[]
  /** The column shows this one ad. */
  reklam?: Reklam
  /** Position of the group that lends the column its ground. */
  grup?: number
  toplam?: boolean
}

export function pivotSutunlari(gruplar: readonly SetGrubu[], detay: PivotDetayi): PivotSutunu[] {
  const sutunlar = gruplar.flatMap(({ setler }, grup): PivotSutunu[] => {
    const toplam = { anahtar: `g${grup}`, reklamlar: reklamlari(setler), grup }
    if (detay === 'sube' || detay === 'sorumlu') return [toplam]
    const ayrinti =
      detay === 'set'
        ? setler.map(({ set, reklamlar }) => ({ anahtar: `s${set.id}`, reklamlar, grup }))
        : toplam.reklamlar.map((reklam) => ({ anahtar: `r${reklam.id}`, reklamlar: [reklam], reklam, grup }))
    return [...ayrinti, { ...toplam, toplam: true }]
  })
  const hepsi = gruplar.flatMap(({ setler }) => reklamlari(setler))
  return [...sutunlar, { anahtar: 'toplam', reklamlar: hepsi, toplam: true }]
}

interface CplSirasi {
  iyi: ReadonlySet<number>
  zayif: ReadonlySet<number>
}
/** The two ads with the cheapest leads and the two with the dearest. */
export function cplSirasi(reklamlar: readonly Reklam[], dizin: MetrikDizini, gunler: readonly Gun[]): CplSirasi {
  const sirali = reklamlar
    .map(({ id }) => ({ id, cpl: cpl(figurTopla(dizin, [{ id }], gunler)) }))
    .filter((r): r is { id: number; cpl: number } => r.cpl !== null)
    .sort((a, b) => a.cpl - b.cpl)
    .map(({ id }) => id)
  return { iyi: new Set(sirali.slice(0, 2)), zayif: new Set(sirali.slice(-2)) }
}
