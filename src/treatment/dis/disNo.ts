/** Permanent or milk teeth. */
export type Dentisyon = 'daimi' | 'sut'
export type Cene = 'ust' | 'alt'
/** A whole jaw as one unit, priced once. */
export type CeneBirimi = 'UST' | 'ALT'

/** The teeth as the dentist faces the patient: each jaw's right half, then its left half. */
export const DISLER: Record<Dentisyon, Record<Cene, readonly [sag: readonly number[], sol: readonly number[]]>> = {
  daimi: {
    ust: [
      [18, 17, 16, 15, 14, 13, 12, 11],
      [21, 22, 23, 24, 25, 26, 27, 28],
    ],
    alt: [
      [48, 47, 46, 45, 44, 43, 42, 41],
      [31, 32, 33, 34, 35, 36, 37, 38],
    ],
  },
  sut: {
    ust: [
      [55, 54, 53, 52, 51],
      [61, 62, 63, 64, 65],
    ],
    alt: [
      [85, 84, 83, 82, 81],
      [71, 72, 73, 74, 75],
    ],
  },
}
export const ceneninDisleri = (dentisyon: Dentisyon, cene: Cene): number[] => DISLER[dentisyon][cene].flat()

const buyuk = (disNo: unknown) => String(disNo ?? '').toUpperCase()

export const isCene = (disNo: unknown) => ['UST', 'ALT'].includes(buyuk(disNo))
/** What somebody has typed, as records carry it. */
export const disNoKodu = (yazilan: string) => buyuk(yazilan.trim()).replace('Ü', 'U')
/** For chips and lists. */
export const disNoKisa = (disNo: unknown) => ({ UST: 'ÜST', ALT: 'ALT' })[buyuk(disNo)] ?? String(disNo ?? '')
/** For tooltips and questions. */
export const disNoUzun = (disNo: unknown) => ({ UST: 'ÜST ÇENE', ALT: 'ALT ÇENE' })[buyuk(disNo)] ?? String(disNo ?? '')

/** A tooth may arrive as a number or as a text; 16 and "16" are the same tooth. */
export const ayniDis = (a: unknown, b: unknown) => String(a ?? '') === String(b ?? '')

const GECERLI = new Set([
  'UST',
  'ALT',
  ...Object.values(DISLER).flatMap((ceneler) => [...ceneler.ust.flat(), ...ceneler.alt.flat()].map(String)),
])
/** What a record may carry: an FDI tooth number, `UST` or `ALT`. */
export const disNoGecerli = (disNo: unknown): disNo is string | number =>
  (typeof disNo === 'string' || typeof disNo === 'number') && GECERLI.has(String(disNo))
