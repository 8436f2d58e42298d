/*
 * Pins down the wording and the proposed rating of yorumOner, sentence by sentence and threshold
 * by threshold. The tables feed it partial days through two helpers, one giving the whole result
 * and the other a single line of the comment. Randomness is fixed before a call, so that exact
 * sentences can be compared. Most rows sit on or just beside a limit, so that a shifted comparison
 * shows up here.
 */
import { afterEach, expect, it, vi } from 'vitest'
import type { CrmGunSonu } from './types'
import { yorumOner } from './yorumOner'

/**
 * A random value of 0 makes the first wording of each list the chosen one, so reordering those
 * lists breaks the expected texts. Fields left out of the partial day stay undefined, which
 * yorumOner has to cope with.
 */
const oner = (ozet: Partial<CrmGunSonu>, ad = '') => {
  vi.spyOn(Math, 'random').mockReturnValue(0)
  return yorumOner(ozet as CrmGunSonu, ad)!
}
afterEach(() => void vi.restoreAllMocks())
/**
 * The empty name leaves out the name line, so index 0 is the appointments, 1 the arrivals, 2 the
 * phone and 3 the approvals. The slice drops the bullet and the space after it.
 */
const satir = (sira: number, ozet: Partial<CrmGunSonu>) => oner(ozet).yorum.split('\n')[sira].slice(2)

it('has something to say about an empty day, and nothing without one', () => {
  expect(yorumOner(null, 'Onur')).toBeNull()
  expect(oner({}, ' Onur Kurt ')).toEqual({
    yorum: [
      'Onur Kurt',
      '· Randevu çıkmamış — bugün taze lead de düşmemiş.',
      '· Bugüne düşen randevu yokmuş.',
      '· Bugün hiç arama kaydı görünmüyor, buna bakmamız lazım.',
      '· Bugün onaya dönen olmamış; bu ay henüz onaylanan yok. Kesinleşmemişte bekleyen hasta yok.',
    ].join('\n'),
    performans: 'iyi',
    yarinOdak: 'kalite',
  })
})

// The rate appears from five fresh leads on: 2 of 4 stays without one, 2 of 5 gives %40. With no
// appointment from fresh leads the rate gives way to words, even at five.
it.each<[number, number, number, number, string]>([
  [3, 0, 0, 0, 'Randevu çıkmamış — 3 taze lead düştü, hiçbirine randevu verilmemiş.'],
  [4, 2, 2, 0, 'Toplam 2 randevu (yeni leadlerden 2), eski leadlerden randevu çıkmamış.'],
  [5, 3, 2, 1, 'Toplam 3 randevu (yeni leadlerden 2 · %40 randevu verme oranı), eski leadlerden 1.'],
  [5, 1, 0, 1, 'Toplam 1 randevu (yeni leadlerden randevu çıkmamış), eski leadlerden 1.'],
])('appointments given: %i fresh leads, %i appointments', (toplamBugunAday, sonucRandevu, yeni, eski, metin) => {
  const ozet = { toplamBugunAday, sonucRandevu, sonucRandevuYeni: yeni, sonucRandevuEski: eski }
  expect(satir(0, ozet)).toBe(metin)
})

// Unmarked patients count in the expected total but not in the rate. It takes three known outcomes
// to show one: 1 of 3 gives %33 and praise, 2 of 5 gives %40, which is already a warning.
it.each<[number, number, number, string]>([
  [0, 0, 2, ' — 0 geldi, 0 gelmedi · 2 tanesi hâlâ işaretlenmemiş.'],
  [1, 1, 0, ' — 1 geldi, 1 gelmedi.'],
  [2, 1, 0, ' — 2 geldi, 1 gelmedi (%33 gelmeme). Bu oran iyi.'],
  [3, 2, 0, ' — 3 geldi, 2 gelmedi (%40 gelmeme). Bu orana dikkat edelim.'],
  [2, 0, 3, ', hepsi gelmiş · 3 tanesi hâlâ işaretlenmemiş.'],
  [0, 2, 0, ' — 0 geldi, 2 gelmedi.'],
  [0, 3, 0, ', hiçbiri gelmemiş (%100 gelmeme). Bu orana dikkat edelim.'],
])('arrivals: %i came, %i did not, %i unmarked', (sonucGeldi, sonucGelmedi, sonucBekleyen, metin) => {
  const toplam = sonucGeldi + sonucGelmedi + sonucBekleyen
  expect(satir(1, { sonucGeldi, sonucGelmedi, sonucBekleyen })).toBe(`Bugüne ${toplam} randevu bekleniyordu${metin}`)
})

// The first three rows are the lowest minutes of their verdicts; 49 falls just below the last
// limit and brings the advice for tomorrow.
it.each([
  [90, 'gayet güzel.'],
  [70, 'güzel.'],
  [50, 'tempo yerinde.'],
  [49, 'verimsiz · yarın telefonda daha uzun kalman lazım.'],
])('judges %i minutes on the phone', (konusmaDk, hukum) =>
  expect(satir(2, { konusmaDk, konusulanHasta: 8 })).toBe(`8 hasta ile toplam ${konusmaDk} dk konuşulmuş — ${hukum}`),
)

// Exactly twice the approved sum is still balanced. The multiple is named up to 20; 2010 against
// 100 gives 20.1 and drops it, as does an approved sum of zero, which allows no division. The
// heavy cases end in a piece of advice, hence toContain.
it.each<[number, number, string]>([
  [100, 200, '2 hasta var (₺200), onaylananla arası dengeli — bu tempoyu koru.'],
  [100, 250, '2 hasta duruyor (₺250); onaylananın 2,5 katı — asıl para orada.'],
  [100, 2000, '2 hasta duruyor (₺2.000); onaylananın 20 katı — asıl para orada.'],
  [100, 2010, '2 hasta duruyor (₺2.010) — asıl para orada bekliyor.'],
  [0, 10, '2 hasta duruyor (₺10) — asıl para orada bekliyor.'],
])('weighs ₺%i approved against ₺%i unconfirmed', (onaylananAyTl, kesinlesmemisAyTl, metin) =>
  expect(satir(3, { onaylananAyTl, kesinlesmemisAyTl, kesinlesmemisAyCount: 2 })).toContain(`Kesinleşmemişte ${metin}`),
)

// The empty branch name falls back to a general word, and a null next rate means the top step.
it('tells the bonus step reached, and the way to the next', () => {
  const prim = { primOran: 2.5, primSubeAd: '', primSubeCiro: 1499.5 }
  const dilim = ' — şube merdiveninde ₺1.500 ile %2,5 dilimindesin'
  expect(satir(3, { ...prim, primSonrakiOran: 3, primSonrakiKalanTl: 10 })).toContain(
    `${dilim}, %3 dilimine ₺10 kaldı.`,
  )
  expect(satir(3, { ...prim, primSonrakiOran: null })).toContain(`${dilim}, son basamaktasın.`)
})

// A known verdict wins over three red metrics, while '?' is not recognised and leaves the rating
// to the two red ones. Under 50 minutes the focus stays on 'kalite' even with 3 of 5 not arriving;
// at 50 the same arrivals turn it to 'randevu'.
it.each<[Partial<CrmGunSonu>, string, string]>([
  [{ verdict: 'İyi gün', surecMetrikler: Array(3).fill({ renk: 'kirmizi' }) }, 'iyi', 'kalite'],
  [{ verdict: '?', surecMetrikler: Array(2).fill({ renk: 'kirmizi' }) }, 'zayif', 'kalite'],
  [{ verdict: 'Dikkat gereken gün', konusmaDk: 45, sonucGeldi: 2, sonucGelmedi: 3 }, 'normal', 'kalite'],
  [{ konusmaDk: 50, sonucGeldi: 2, sonucGelmedi: 3 }, 'iyi', 'randevu'],
  [{ konusmaDk: 50, toplamBugunAday: 1 }, 'iyi', 'randevu'],
  [{ konusmaDk: 50, kesinlesmemisAyCount: 2 }, 'iyi', 'takip'],
])('proposes %o as %s with the focus %s', (ozet, performans, yarinOdak) =>
  expect(oner(ozet)).toMatchObject({ performans, yarinOdak }),
)
