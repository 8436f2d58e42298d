import { kurusa, sayi } from '../bicim'
import { aramaMetni, trSirala } from '../metin'
import { tarihOku } from '../tarih'

export type Yon = 'artan' | 'azalan'

export interface SiralaSecenek {
  /**
   * Missing values: `sonda` last in both directions, `kucuk` before everything else when ascending and after it
   * when descending, `sifir` as the number 0 or the empty text.
   */
  eksik?: 'sonda' | 'kucuk' | 'sifir'
  /** Texts compare by the Turkish alphabet, or plainly by their characters. */
  metin?: 'tr' | 'duz'
  /** `tarih` compares points in time, whatever form the dates have. */
  tur?: 'deger' | 'tarih'
}

const eksikMi = (deger: unknown) => deger == null || deger === '' || Number.isNaN(deger)

function karsilastir(a: unknown, b: unknown, secenek: SiralaSecenek): number {
  if (typeof a === 'number' && typeof b === 'number') return a - b
  if (typeof a === 'boolean' && typeof b === 'boolean') return Number(a) - Number(b)
  const x = String(a ?? '')
  const y = String(b ?? '')
  return secenek.metin === 'duz' ? (x < y ? -1 : x > y ? 1 : 0) : trSirala(x, y)
}

/** A sorted copy; rows that compare equal keep their order in both directions. */
export function sirala<T>(
  satirlar: readonly T[],
  deger: (satir: T) => unknown,
  yon: Yon = 'artan',
  secenek: SiralaSecenek = {},
): T[] {
  const carpan = yon === 'artan' ? 1 : -1
  const eksik = secenek.eksik ?? 'sonda'
  const anahtarli = satirlar.map((satir) => {
    const ham = deger(satir)
    return { satir, anahtar: secenek.tur === 'tarih' ? (tarihOku(ham)?.getTime() ?? null) : ham }
  })
  anahtarli.sort((x, y) => {
    const a = x.anahtar
    const b = y.anahtar
    if (eksik !== 'sifir' && (eksikMi(a) || eksikMi(b))) {
      if (eksikMi(a) && eksikMi(b)) return 0
      const sonuc = eksikMi(a) ? -1 : 1
      return eksik === 'kucuk' ? sonuc * carpan : -sonuc
    }
    if (eksikMi(a) && typeof b === 'number') return karsilastir(0, b, secenek) * carpan
    if (eksikMi(b) && typeof a === 'number') return karsilastir(a, 0, secenek) * carpan
    return karsilastir(a, b, secenek) * carpan
  })
  return anahtarli.map((x) => x.satir)
}

/** Rows whose named texts hold what was typed; an empty filter lets every row through. */
export function metinSuz<T>(satirlar: readonly T[], aranan: string, metin: (satir: T) => unknown): readonly T[] {
  const parca = aramaMetni(aranan)
  return parca ? satirlar.filter((satir) => aramaMetni(metin(satir)).includes(parca)) : satirlar
}

export const topla = <T>(satirlar: readonly T[], deger: (satir: T) => unknown) =>
  satirlar.reduce((toplam, satir) => toplam + sayi(deger(satir)), 0)

export const paraTopla = <T>(satirlar: readonly T[], tutar: (satir: T) => unknown) => kurusa(topla(satirlar, tutar))

/** The rows by what they share; groups and rows keep the order in which they came. */
export function grupla<T, K>(satirlar: readonly T[], deger: (satir: T) => K): Map<K, T[]> {
  const gruplar = new Map<K, T[]>()
  for (const satir of satirlar) {
    const anahtar = deger(satir)
    const grup = gruplar.get(anahtar)
    if (grup) grup.push(satir)
    else gruplar.set(anahtar, [satir])
  }
  return gruplar
}

/** The chosen ids after a press on some of them: all join or, when all were in, leave. */
export const secimiCevir = (secilen: readonly number[], idler: readonly number[]): number[] =>
  idler.every((id) => secilen.includes(id))
    ? secilen.filter((id) => !idler.includes(id))
    : [...new Set([...secilen, ...idler])]

/** The list with a record that was just stored at its end; a reload may have brought it already. */
export const sonaEkle = <T extends { id: number }>(liste: readonly T[], yeni: T): T[] => [
  ...liste.filter(({ id }) => id !== yeni.id),
  yeni,
]

/** The sums of several columns. */
export const sutunToplamlari = <T, A extends keyof T>(satirlar: readonly T[], alanlar: readonly A[]) =>
  Object.fromEntries(alanlar.map((alan) => [alan, topla(satirlar, (satir) => satir[alan])])) as Record<A, number>
