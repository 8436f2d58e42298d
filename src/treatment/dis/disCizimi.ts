/*
 * Turns a tooth number into a drawing and holds the colours for each tone. The shapes are all
 * drawn as upper right teeth; disCizimi picks one by dentition, jaw and place in SIRA, then
 * mirrors and stretches it with a single transform, so no quadrant needs drawings of its own. The
 * paths fit their field only once that transform is applied. TONLAR is independent of the shapes
 * and is keyed by the tones that disTonu gives.
 */
import type { DisTonu } from './disBilgisi'

/**
 * A tooth's outline as in the patient's upper right jaw: roots up, the midline on the right. The neck lies at 53, the
 * chewing edge at 95; a field is as wide as the tooth needs beside its neighbours.
 */
interface Sekil {
  /**
   * The width in which the paths are drawn, not the one on the chart: disCizimi divides the width
   * from SIRA by it, so it has to change together with the paths.
   */
  en: number
  /**
   * Ends one unit below the start of the crown (54 against 53, in molars 55 against 54), so that
   * no gap opens at the neck.
   */
  kok: string
  /** The palatal root, which stands behind the others. */
  arkaKok?: string
  kron: string
  /** Grooves and ridges of the crown. */
  iz: string
  /** Pulp chamber and canals. */
  kanal: string
  dolgu: string
}

const TEK_KANAL = 'M19 13C18.6 30 16.4 44 15 57c-.8 7 2.8 10 5 5 2.2 5 5.8 2 5-5-1.4-13-3.6-27-4-44q-1-2-2 0z'

const ortaKesici: Sekil = {
  en: 40,
  kok: 'M9.5 54C10 38 13 19 16.5 8q2.5-4.5 5.5 0C27 19 30 38 30.5 54z',
  kron: 'M9.5 53C8.5 62 3 75 2.6 88c-.1 4.5 2 6.5 6 6.5h24.5c3.5 0 4.6-2 4.4-5.5C36.8 75 31.5 62 30.5 53 26 46.5 14 46.5 9.5 53z',
  iz: '',
  kanal: TEK_KANAL,
  dolgu: 'M22 94c-1-8 3-13 11-13q3 6 3.5 10-.3 3-3.5 3z',
}
const yanKesici: Sekil = {
  en: 34,
  kok: 'M8.5 54C8.5 39 9.5 21 12 10q1.8-4.5 4.8-.5C22 20 25 38 25.5 54z',
  kron: 'M8.5 53C7.5 62 3 74 2.6 85c-.1 6 3 9.5 8 9.5h15.5c4 0 5.6-2 5.4-6C31 75 26.5 62 25.5 53c-4-6-13-6-17 0z',
  iz: '',
  kanal:
    'M14.3 15C14.5 31 13.5 44 12.3 57c-.8 7 2.5 9 4.7 4.5 2.2 4.5 5.3 2.5 4.5-4.5C20 43 17.5 30 16.2 15q-1-2-1.9 0z',
  dolgu: 'M18 94c-1-7 2.5-12 10-12q2 5 2.4 9-.3 3-3.4 3z',
}
const kopek: Sekil = {
  en: 38,
  kok: 'M8.5 54C8.5 36 11 15 15.3 4q2.5-4.5 5.5 0C26 15 29 36 29.5 54z',
  kron: 'M8.5 53C7 61 2.6 67 2.7 75c.1 6 5 9.5 9.8 14.5 2.6 2.8 4.5 5.3 7 5.3s4.3-2.5 6.7-5.3c4.3-5 9.1-8.5 9.1-15C35.3 67 31 61 29.5 53 25 46 13 46 8.5 53z',
  iz: 'M19.5 89c-1-6-1.2-11-.5-17',
  kanal: 'M17.3 10C17.3 28 15.5 44 14 58c-.6 8 3 13 5.2 13s5.7-5 5-13C23 44 20.3 28 19.3 10q-1-2-2 0z',
  dolgu: 'M11.5 89c3 3 5.3 5.8 8 5.8s4.7-2.8 7.5-5.8c0-6-3-9.5-7.7-9.5S11.7 83 11.5 89z',
}
/**
 * What both premolar shapes share; it is no Sekil until roots and canals are added.
 */
const KUCUK_AZI = {
  en: 38,
  kron: 'M8.5 53C7 61 2.6 66 2.7 75c.1 7 4 11 8.3 14 3.2 2.2 5.5 5.5 8.2 5.5s5-3.2 8.3-5.5c4.2-3 7.7-7 7.8-14C35.4 66 31 61 29.5 53c-4.5-6-16.5-6-21 0z',
  iz: 'M12 85c1.8-2 2.5-5 2.3-8M26.5 85c-1.8-2-2.5-5-2.3-8',
  dolgu: 'M10.3 88.5c3.5 2.3 6 6 8.9 6s5.5-3.7 9-6c-.2-6-3.5-10-9-10s-8.7 4-8.9 10z',
}
const ikiKokluKucukAzi: Sekil = {
  ...KUCUK_AZI,
  kok: 'M8.5 54C7 41 6 24 9 13q2-4.5 4.5 0C15 21 16 28 19 34c3-6 4-13 5.5-21q2.5-4.5 4.5 0C32 24 31 41 29.5 54z',
  kanal:
    'M10.5 17C10.3 32 12 46 13 57c-.5 7 3 9 6 5 3 4 6.5 2 6-5 1-11 2.7-25 2.5-40q-1-2-1.8 0C24.5 30 23 41 21 49h-4c-2-8-3.5-19-4.7-32q-.8-2-1.8 0z',
}
const kucukAzi: Sekil = {
  ...KUCUK_AZI,
  kok: 'M8.5 54C8.5 38 11 20 15.3 9q2.5-4.5 5.5 0C26 20 29 38 29.5 54z',
  kanal: 'M17.3 14C17.3 30 15.5 44 14 57c-.6 7 3 9 5.2 5 2.2 4 5.7 2 5-5C23 44 20.3 30 19.3 14q-1-2-2 0z',
}
const AZI = {
  en: 56,
  kron: 'M8.5 54C6.5 62 2.5 67 2.6 77c.1 11 5 17.5 12 17.5 5.5 0 8.9-4 13.4-4.8 4.5.8 7.9 4.8 13.4 4.8 7 0 11.9-6.5 12-17.5.1-10-3.9-15-5.9-23-6-5.5-13.5-5.5-19.5-2.7-6-2.8-13.5-2.8-19.5 2.7z',
  iz: 'M28 89c-.5-5-.5-9 0-14M14.5 87c-2-3.5-2.3-7-1.5-11M41.5 87c2-3.5 2.3-7 1.5-11',
  dolgu: 'M13 94.4c6 .1 10.5-3.7 15-4.7 4.5 1 9 4.8 15 4.7C42.5 84 37 78 28 78s-14.5 6-15 16.4z',
}
/**
 * The canal path has a second part, a straight canal at x 27 to 29 inside the palatal root.
 * Without arkaKok it would hang in the gap between the two front roots.
 */
const ustAzi: Sekil = {
  ...AZI,
  arkaKok: 'M18 50C20 33 22.5 17 25 9.5q3-5.5 6 0C33.5 17 36 33 38 50z',
  kok: 'M8.5 55C5 41 2.5 26 5 14q2.8-5 6 0C13.5 26 17 39 28 45.5 39 39 42.5 25 45 12q3.2-5 6 0C53.5 26 51 41 47.5 55z',
  kanal:
    'M8.7 17C8.5 33 12 47 14.5 57c-1 8 4 10 7 5.5 4 2.5 9 2.5 13 0 3 4.5 8 2.5 7-5.5 2.5-10 5.5-25 5.5-42q-1-2-2 0C43.5 31 40 45 36 51H20C15.5 46 12.5 33 10.7 17q-1-2-2 0zM27 14v37h2V14q-1-2-2 0z',
}
const altAzi: Sekil = {
  ...AZI,
  kok: 'M8.5 55C5.5 40 5 24 9 11.5q3-5 6.5 0C18 24 20.5 37 28 44c7.5-7 10-20 12.5-33q3.3-5 6.3 0C51.5 24 50.5 40 47.5 55z',
  kanal:
    'M11 16C11.5 33 13 47 14.5 57c-1 8 4 10 7 5.5 4 2.5 9 2.5 13 0 3 4.5 8 2.5 7-5.5 1.5-10 3.3-25 3.3-41.5q-1-2-2 0C41.5 31 39 46 35 51H21C17 46 14.5 33 13 16q-1-2-2 0z',
}
const yirmilik: Sekil = {
  ...AZI,
  kok: 'M9.5 55C8.5 42 9.5 30 14.5 20q3-4.5 6 0c2 5 4 9 7.5 13 3-4 4.5-8 6.5-13q3-4.5 6 0C46 30 47.5 42 46.5 55z',
  kanal:
    'M17 25C14.5 37 14.5 48 15.5 57c-1 7 4 9 7 5.5 3.5 2 7.5 2 11 0 3 3.5 8 1.5 7-5.5 1-9 0-21-2.5-32q-1-2-2 0C37.5 36 37 46 34 51H22c-3-5-4-15-3-26q-1-2-2 0z',
}
const altKesici: Sekil = {
  en: 32,
  kok: 'M9 54C9 39 11 22 13.8 11q2-4.5 4.4 0C21 22 23 39 23 54z',
  kron: 'M9 53C8 63 3.8 76 3.3 89c-.1 4 1.7 5.5 5 5.5h15.4c3.3 0 5.1-1.5 5-5.5C28.2 76 24 63 23 53c-3.5-5.5-10.5-5.5-14 0z',
  iz: '',
  kanal:
    'M15.1 16C15 32 13.8 45 12.8 58c-.5 6 1.7 8 3.2 4.5 1.5 3.5 3.7 1.5 3.2-4.5C18.2 45 17 32 16.9 16q-.9-2-1.8 0z',
  dolgu: 'M17 94c-1-7 2-11 8.5-11q1.7 4 1.9 8-.3 3-3.4 3z',
}

/** Shape and width, from the midline to the back; both jaws of a dentition are equally wide. */
const SIRA: Record<'daimi' | 'sut', Record<'ust' | 'alt', readonly (readonly [Sekil, en: number])[]>> = {
  daimi: {
    ust: [
      [ortaKesici, 40],
      [yanKesici, 34],
      [kopek, 38],
      [ikiKokluKucukAzi, 38],
      [kucukAzi, 38],
      [ustAzi, 56],
      [ustAzi, 54],
      [yirmilik, 48],
    ],
    alt: [
      [altKesici, 31],
      [altKesici, 33],
      [kopek, 36],
      [kucukAzi, 38],
      [kucukAzi, 40],
      [altAzi, 60],
      [altAzi, 57],
      [yirmilik, 51],
    ],
  },
  sut: {
    ust: [
      [ortaKesici, 38],
      [yanKesici, 33],
      [kopek, 37],
      [ustAzi, 48],
      [ustAzi, 54],
    ],
    alt: [
      [altKesici, 32],
      [altKesici, 34],
      [kopek, 36],
      [altAzi, 50],
      [altAzi, 58],
    ],
  },
}

/**
 * The paths stay in the shape's own coordinates, while en and boy measure the finished field.
 */
export interface DisCizimi extends Sekil {
  /** The height of the field; milk teeth are low beside their width. */
  boy: number
  ust: boolean
  /** Turns and sizes the outline for its place in the mouth. */
  transform: string
}
/**
 * Takes an FDI number: the tens are the quadrant, the units the place from the midline. There is
 * no fallback; 19 or 56 has no entry in SIRA and the destructuring throws. 36 takes altAzi at
 * width 60 and is moved by (60, 96) and flipped both ways, so its midline side, x 56, lands on 0
 * and its roots point down.
 */
export function disCizimi(no: number): DisCizimi {
  const ceyrek = Math.floor(no / 10)
  const sut = ceyrek > 4
  const ust = [1, 2, 5, 6].includes(ceyrek)
  const sol = [2, 3, 6, 7].includes(ceyrek)
  // The widths of a row add up to the same in both jaws, 346 for permanent and 210 for milk teeth;
  // a change to one tooth has to be made up for elsewhere.
  const [sekil, en] = SIRA[sut ? 'sut' : 'daimi'][ust ? 'ust' : 'alt'][(no % 10) - 1]
  const boy = sut ? 78 : 96
  // Milk tooth 55 takes the 56 wide ustAzi at 54, so x is about 0.96 and y is 78 / 96 = 0.8125.
  const [x, y] = [en / sekil.en, boy / 96]
  // The spread comes first so that the field's en replaces the shape's. A negative scale flips the
  // outline to the far side of zero, and the translate by en or boy brings it back into the field.
  return {
    ...sekil,
    en,
    boy,
    ust,
    transform: `translate(${sol ? en : 0} ${ust ? 0 : boy}) scale(${sol ? -x : x} ${ust ? y : -y})`,
  }
}

interface TonRengi {
  kron: string
  kok: string
  cizgi: string
  /** Behind the tooth's number. */
  no: string
  /**
   * White on the dark backdrops and dark on the pale ones, so it is chosen together with no.
   */
  yazi: string
  /** The glow around the tooth. */
  isik?: string
}
/**
 * The Record type keeps a new DisTonu from compiling until it has colours here. The last two hex
 * digits of isik are its opacity: 4d is about 0.3, 99 is 0.6.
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
