/*
 * Draws a tooth from its two-digit number: the tens digit gives the quarter of the mouth, the last
 * digit the place counted from the midline. One set of outlines serves both sides and both jaws,
 * because disCizimi takes a shape from SIRA and adds a transform that mirrors and sizes it. The
 * colours in TONLAR are kept apart from the shapes and are looked up by tone.
 */
import type { DisTonu } from './disBilgisi'

/** A tooth's outline on a field of 40 by 92: roots up, crown down, as in the patient's upper right jaw. */
interface Cizim {
  kok: string
  /** The palatal root, which stands behind the others. */
  arkaKok?: string
  kron: string
  /** Grooves and cusps. */
  iz?: string
}
/**
 * Shared by ustOrtaKesici and kucukAzi. Roots end at y 54 while crowns begin around 52, so the two
 * paths overlap and leave no gap between them.
 */
const TEK_KOK = 'M11.5 54C12 38 15.5 16 18.3 9q1.7-3 3.4 0C24.5 16 28 38 28.5 54z'
const KUCUK_AZI_KRONU =
  'M11 52q9-6 18 0c2 7 4 12 4 18 0 7-3 11-6.5 12-3 1-4 4-6.5 4s-3.5-3-6.5-4C10 81 7 77 7 70c0-6 2-11 4-18z'
const AZI_KRONU =
  'M6.5 52q6.5-5 13.5-2 7-3 13.5 2c2.5 8 5 12 5 20 0 9-4 14-9.5 14-4 0-6-3.5-9-3.5S15 86 11 86C5.5 86 1.5 81 1.5 72c0-8 2.5-12 5-20z'

/**
 * `satisfies` checks each shape yet keeps the exact keys, so a misspelt name in the destructuring
 * below fails to compile.
 */
const CIZIMLER = {
  ustOrtaKesici: {
    kok: TEK_KOK,
    kron: 'M11.5 52q8.5-6 17 0c2 8 5 18 5 29 0 4-2 6-5 6h-17c-3 0-5-2-5-6 0-11 3-21 5-29z',
  },
  ustYanKesici: {
    kok: 'M13 54C13 40 14 22 15.5 13q1.5-3.5 3.3 0C22 22 26.5 40 27 54z',
    kron: 'M13 52q7-5 14 0c1.5 8 4 17 4 27 0 4.5-2 7-5 7H15c-3.5 0-6-3-6-7.5 0-9.5 2.5-18.5 4-26.5z',
  },
  ustKopek: {
    kok: 'M11.5 54C12 36 15.5 12 18.3 4q1.7-2.5 3.4 0C24.5 12 28 36 28.5 54z',
    kron: 'M11.5 52q8.5-6 17 0c2 7 5 13 5 20 0 5-6.5 10.5-11 15q-2 2-4 0C13.5 82.5 6.5 77 6.5 72c0-7 3-13 5-20z',
  },
  ustBirinciKucukAzi: {
    kok: 'M11 54C10.5 40 9.5 24 12 14q1.6-3 3.2 0c1.5 7 2.3 13 4.8 17 2.5-4 3.3-10 4.8-17q1.6-3 3.2 0C30.5 24 29.5 40 29 54z',
    kron: KUCUK_AZI_KRONU,
  },
  kucukAzi: { kok: TEK_KOK, kron: KUCUK_AZI_KRONU },
  ustAzi: {
    arkaKok: 'M13 46C14.5 30 17 16 18.5 9q1.5-2.5 3 0C23 16 25.5 30 27 46z',
    kok: 'M6.5 54C4.5 40 2.5 24 5.5 14q1.9-3.5 3.8 0C10.8 24 13 36 17 41h6c4-5 6.2-17 7.7-27q1.9-3.5 3.8 0C37.5 24 35.5 40 33.5 54z',
    kron: AZI_KRONU,
    iz: 'M20 82v-9M11.5 79q-2-4-1-8M28.5 79q2-4 1-8',
  },
  yirmilik: {
    kok: 'M8 54C8 42 9 30 13 21q2-3 4 0l3 8 3-8q2-3 4 0C31 30 32 42 32 54z',
    kron: AZI_KRONU,
    iz: 'M20 82v-8',
  },
  altKesici: {
    kok: 'M14 54C14.5 40 16.5 22 18.6 14q1.4-3 2.8 0C23.5 22 25.5 40 26 54z',
    kron: 'M14 52q6-5 12 0c1 8 4 18 4 29 0 4-1.5 6-4 6H14c-2.5 0-4-2-4-6 0-11 3-21 4-29z',
  },
  altAzi: {
    kok: 'M6.5 54C4.5 38 4 24 7.5 14q2-3.5 4.2 0C13.5 24 15 36 20 42c5-6 6.5-18 8.3-28q2.2-3.5 4.2 0C36 24 35.5 38 33.5 54z',
    kron: AZI_KRONU,
    iz: 'M20 82v-9M11.5 79q-2-4-1-8M28.5 79q2-4 1-8',
  },
} satisfies Record<string, Cizim>

const { ustOrtaKesici, ustYanKesici, ustKopek, ustBirinciKucukAzi, kucukAzi, ustAzi, yirmilik, altKesici, altAzi } =
  CIZIMLER
/** From the midline to the back. */
const SIRA: Record<'ust' | 'alt' | 'sutUst' | 'sutAlt', readonly Cizim[]> = {
  ust: [ustOrtaKesici, ustYanKesici, ustKopek, ustBirinciKucukAzi, kucukAzi, ustAzi, ustAzi, yirmilik],
  alt: [altKesici, altKesici, ustKopek, kucukAzi, kucukAzi, altAzi, altAzi, yirmilik],
  sutUst: [ustOrtaKesici, ustYanKesici, ustKopek, ustAzi, ustAzi],
  sutAlt: [altKesici, altKesici, ustKopek, altAzi, altAzi],
}

interface DisCizimi extends Cizim {
  ust: boolean
  /** Turns and sizes the outline for its place in the mouth; the chewing edges stay in line. */
  transform: string
}
/**
 * The last digit must lie within the row: 1 to 8, or 1 to 5 for milk teeth. Outside it the lookup
 * gives undefined, the spread adds nothing and the result has no paths. For 38 the quarter is 3,
 * so lower and left: yirmilik with scale(-0.9 -0.9). For 55 it is 5, so an upper milk tooth:
 * ustAzi with scale(0.84 0.84).
 */
export function disCizimi(no: number): DisCizimi {
  const ceyrek = Math.floor(no / 10)
  const sut = ceyrek > 4
  const ust = [1, 2, 5, 6].includes(ceyrek)
  const sol = [2, 3, 6, 7].includes(ceyrek)
  const boy = sut ? 0.84 : no % 10 === 8 ? 0.9 : 1
  const cizim = SIRA[sut ? (ust ? 'sutUst' : 'sutAlt') : ust ? 'ust' : 'alt'][(no % 10) - 1]
  // The transform applies from right to left: the point (20, 90) moves to the origin, is scaled
  // and mirrored there, and lands at y 90 or, in the lower jaw, at y 2. That point stays put
  // whatever `boy` is, which keeps small teeth in line with their neighbours.
  return {
    ...cizim,
    ust,
    transform: `translate(20 ${ust ? 90 : 2}) scale(${sol ? -boy : boy} ${ust ? boy : -boy}) translate(-20 -90)`,
  }
}

interface TonRengi {
  kron: string
  kok: string
  cizgi: string
  /** Behind the tooth's number. */
  no: string
  yazi: string
  /** The glow around the tooth. */
  isik?: string
}
/**
 * A new DisTonu without an entry here is a compile error. Only adet2 and adet3 have a glow, with
 * its opacity in the last two hex digits.
 */
export const TONLAR: Record<DisTonu, TonRengi> = {
  '': { kron: '#ffffff', kok: '#f6eedf', cizgi: '#8b9aa7', no: 'transparent', yazi: '#334155' },
  adet1: { kron: '#fdedc4', kok: '#fbf3df', cizgi: '#c08a1a', no: '#fdedc4', yazi: '#5c3d04' },
  adet2: { kron: '#fad271', kok: '#fbe9bd', cizgi: '#a86f08', no: '#fad271', yazi: '#4a3003', isik: '#f5b9314d' },
  adet3: { kron: '#eea61c', kok: '#f8d891', cizgi: '#7d4f02', no: '#eea61c', yazi: '#3a2402', isik: '#e2930099' },
  suruyor: { kron: '#fb9a5b', kok: '#fdd3b6', cizgi: '#b4410c', no: '#c2410c', yazi: '#ffffff' },
  bitti: { kron: '#7fd3a0', kok: '#cdeeda', cizgi: '#197a45', no: '#197a45', yazi: '#ffffff' },
  onayli: { kron: '#b9e6ca', kok: '#e0f4e7', cizgi: '#197a45', no: '#197a45', yazi: '#ffffff' },
  gri: { kron: '#c3ced7', kok: '#e3e9ee', cizgi: '#566674', no: '#566674', yazi: '#ffffff' },
  secili: { kron: '#6aaeea', kok: '#c9e1f7', cizgi: '#124f91', no: '#1d5fa8', yazi: '#ffffff' },
}
