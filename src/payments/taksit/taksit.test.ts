/*
 * Pins down the arithmetic of instalment plans: how lines are measured against a debt, split from
 * an amount, corrected and postponed. Plan lines come from one builder whose default is an open,
 * untouched instalment of 1000 on 20 June 2026, so a test names just the fields that matter to it.
 * The clock stands at 15 June 2026, which puts the default line in the future and makes the rules
 * about late, correctable and postponed lines repeatable. Many expected sums and dates rest on
 * these two defaults, so changing either shifts results across the suite.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import type { PlanlananOdeme } from '../types'
import { bol, ilkAyar, onizle } from './planSihirbazi'
import {
  birlesecekSatir,
  duzeltmeSatirlari,
  duzeltmeUygulanir,
  imzalananlar,
  kayanGun,
  onerilenGun,
  planFarki,
  planliOdenmemis,
  planTutuyor,
  sonrakiAyMi,
  taksitlendirilecek,
  tasinacakTutar,
  vadesiGecenler,
  zincir,
} from './taksit'

let id = 0
/**
 * The counter runs on through the whole file, so ids are unique and never 0; a chain link of 0
 * would read as no link at all. `kalan` stays null so that the remainder is worked out from the
 * amounts unless a test sets it. The overrides are spread last and win.
 */
const satir = (ek: Partial<PlanlananOdeme> = {}): PlanlananOdeme => ({
  id: ++id,
  tarih: '2026-06-20',
  orijinalTarih: null,
  miktar: 1000,
  orijinalMiktar: null,
  odenenMiktar: 0,
  ertelenenAyni: 0,
  ertelenenSonraki: 0,
  kalan: null,
  aciklama: '',
  odemeTipi: 1,
  gercekDurum: 1,
  oncekiDetayId: null,
  rolloverSayisi: 0,
  birlesenler: [],
  ayBasiBaseTarih: null,
  olusturmaTipi: 'MANUEL',
  ...ek,
})

// Just `Date` is faked; real timers keep running. The time has no zone, so it is local, and
// mid-morning keeps the day at 15 June.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-06-15T10:00:00') }))
afterEach(() => void vi.useRealTimers())

describe('plan against debt', () => {
  it.each([
    { borc: 1000, kalanlar: [400, 599.6], fark: 0, tutuyor: true, planlanacak: 0.4 },
    { borc: 1000, kalanlar: [998], fark: 2, tutuyor: false, planlanacak: 2 },
    { borc: 1000, kalanlar: [1001.5], fark: -1, tutuyor: true, planlanacak: 0 },
    { borc: 1000, kalanlar: [1002.5], fark: -2, tutuyor: false, planlanacak: 0 },
    // More paid on a line than planned is no negative plan.
    { borc: 300, kalanlar: [-200, 300], fark: 0, tutuyor: true, planlanacak: 0 },
    // Money that goes back to the patient makes no plan too large.
    { borc: -500, kalanlar: [], fark: 0, tutuyor: true, planlanacak: 0 },
    { borc: -500, kalanlar: [1000], fark: -1000, tutuyor: false, planlanacak: 0 },
  ])('debt $borc, open $kalanlar: gap $fark', ({ borc, kalanlar, fark, tutuyor, planlanacak }) => {
    // A given `kalan` replaces the computed remainder, so the default 1000 plays no part here. The
    // gap is rounded but the uncovered part is not: 1000 against 999.6 gives a gap of 0 and still
    // 0.4 to plan.
    const satirlar = kalanlar.map((kalan) => satir({ kalan }))
    expect(planFarki(borc, satirlar)).toBe(fark)
    expect(planTutuyor(fark)).toBe(tutuyor)
    expect(taksitlendirilecek(borc, satirlar)).toBe(planlanacak)
  })

  it('counts only open lines, and computes a missing remainder', () => {
    const kismi = satir({ gercekDurum: 8, miktar: 3000, odenenMiktar: 1000, ertelenenAyni: 500 })
    const kapali = ([0, 2, 5, 6, 7] as const).map((gercekDurum) => satir({ gercekDurum }))
    const isaretli = ([3, 4] as const).map((gercekDurum) => satir({ gercekDurum }))
    // 3000 - 1000 - 500 leaves 1500 on the partly paid line, and the two marked ones add 1000
    // each.
    expect(planliOdenmemis([kismi, ...isaretli, ...kapali])).toBe(3500)
  })

  it('counts as late only waiting lines of earlier days', () => {
    const dun = { tarih: '2026-06-14T21:30:00', odenenMiktar: 400 }
    const satirlar = [satir(dun), satir({ ...dun, gercekDurum: 8 }), satir({ tarih: '2026-06-15' })]
    // The late evening time doesn't matter, as days are compared. The partly paid line is open but
    // not counted as late, and today's isn't late yet, which leaves 1000 - 400.
    expect(vadesiGecenler(satirlar)).toEqual({ adet: 1, toplam: 600 })
    // What was postponed is waited for on another line.
    const ertelenmis = satir({ tarih: '2026-06-14', ertelenenAyni: 700 })
    // The stored remainder of 0 overrides the 600 that the amounts would give, so that line drops
    // out; the other keeps 1000 - 700.
    expect(vadesiGecenler([ertelenmis, satir({ ...dun, kalan: 0 })])).toEqual({ adet: 1, toplam: 300 })
  })
})

it('has each sum signed once: not on a failed or postponed line besides the one that took it over', () => {
  const satirlar = [
    satir({ gercekDurum: 2 }),
    satir({ gercekDurum: 2, odenenMiktar: 400 }),
    satir({ gercekDurum: 2, odenenMiktar: 300, ertelenenSonraki: 700 }),
    satir({ gercekDurum: 7, ertelenenAyni: 1000 }),
    satir({ gercekDurum: 8, odenenMiktar: 200 }),
    satir(),
  ]
  // A failed line keeps what was paid on it, other lines their amount less what was postponed;
  // sums of 0 drop out. The partly paid line stays at 1000, because its 200 is part of what is
  // signed for.
  expect(imzalananlar(satirlar).map((s) => s.miktar)).toEqual([400, 300, 1000, 1000])
})

it('marks the place of a line in its chain', () => {
  const bas = satir()
  const orta = satir({ oncekiDetayId: bas.id, rolloverSayisi: 1 })
  const son = satir({ oncekiDetayId: orta.id, rolloverSayisi: 2 })
  const yetim = satir({ rolloverSayisi: 2 })
  const tek = satir()
  const hepsi = [bas, orta, son, yetim, tek]
  // The orphan has a rollover count but neither a predecessor nor a successor. A chain's head and
  // a standalone line share one sign and differ in their hint alone.
  expect(hepsi.map((s) => zincir(s, hepsi).isaret).join('')).toBe('◦│└⚲◦')
  expect(zincir(yetim, hepsi).ipucu).toMatch(/^3\. halka \(yalnız\)/)
  expect(kayanGun(satir({ orijinalTarih: '2026-06-08' }))).toBe(12)
  expect(kayanGun(satir({ orijinalTarih: '2026-06-28' }))).toBe(0)
})

describe('splitting', () => {
  it.each([
    [45_000, 2, 1000, 0, [23_000, 22_000]],
    [100_000, 3, 1000, 0, [33_000, 33_000, 34_000]],
    [12_000, 5, 1000, 0, [2000, 2000, 2000, 2000, 4000]],
    [9000, 6, 1000, 0, [1500, 1500, 1500, 1500, 1500, 1500]],
    [5000, 6, 1000, 0, [833, 833, 833, 833, 833, 835]],
    [1500, 2, 1000, 0, [750, 750]],
    [10_000, 6, 5000, 0, [1666, 1666, 1666, 1666, 1666, 1670]],
    [50_000, 3, 1000, 20_000, [20_000, 20_000, 10_000]],
    [30_000, 3, 1000, 20_000, []],
    [10_000.5, 3, 0, 0, [3333, 3333, 3334.5]],
    [7000, 1, 1000, 20_000, [7000]],
  ])('%d by %d, step %d, fixed %d', (tutar, adet, yuvarlama, sabit, parcalar) => {
    // 45,000 by 2 is 22.5 steps, rounded up to 23,000. Rounding is dropped when the last part
    // would be 0 or less (9000 by 6 would give 2000 five times, leaving -1000) or more than twice
    // the others; 4000 after 2000s is just within.
    expect(bol(tutar, adet, yuvarlama, sabit)).toEqual(parcalar)
  })

  it.each([
    ['aylik', '2026-01-31', ['2026-01-31', '2026-02-28', '2026-03-31', '2026-04-30']],
    ['aylik', '2026-11-15', ['2026-11-15', '2026-12-15', '2027-01-15', '2027-02-15']],
    ['yarim', '2026-02-20', ['2026-02-20', '2026-03-07', '2026-03-22', '2026-04-06']],
    ['aylik', '2026-02-30', []],
    ['aylik', '', []],
  ] as const)('%s days from %s', (aralik, baslangicTarih, gunler) => {
    // Each date is counted from the first day, not from the one before, so 31 January comes back
    // to 31 March after 28 February. A day that doesn't exist gives no lines.
    const satirlar = onizle(8000, { ...ilkAyar(8000), sayi: 4, aralik, baslangicTarih })
    expect(satirlar.map((s) => s.tarih)).toEqual(gunler)
  })

  it.each([
    [30_000, 1],
    [30_000.5, 2],
    [60_000, 2],
    [60_001, 3],
  ])('%d lira open with %d instalments', (tutar, adet) => expect(ilkAyar(tutar).sayi).toBe(adet))
})

describe('correction', () => {
  it('takes open lines from today on with something left', () => {
    const bugunku = satir({ tarih: '2026-06-15' })
    const kismi = satir({ gercekDurum: 8, odenenMiktar: 100, ertelenenAyni: 50 })
    // Each fails one condition: a past day, a failed state, a remainder of 0.4 where more than 0.5
    // is needed, no date.
    const uygunsuz = [
      satir({ tarih: '2026-06-14' }),
      satir({ gercekDurum: 2 }),
      satir({ odenenMiktar: 999.6 }),
      satir({ tarih: '' }),
    ]
    const satirlar = duzeltmeSatirlari([bugunku, kismi, ...uygunsuz])
    expect(satirlar.map((s) => [s.id, s.kalan, s.altSinir, s.silinebilir])).toEqual([
      [bugunku.id, 1000, 0, true],
      [kismi.id, 850, 150, false],
    ])
  })

  // The total change must come within 0.5 of the target: 799.6 is off by 0.4, 799.4 by 0.6.
  // Amounts of 0 or less are refused even where the total fits, as with 600 and -100 for -500.
  it.each([
    { hedef: 300, yeni: [800, 500], uygun: true },
    { hedef: 300, yeni: [799.6, 500], uygun: true },
    { hedef: 300, yeni: [799.4, 500], uygun: false },
    { hedef: 300, yeni: [1300, 0], uygun: false },
    { hedef: 300, yeni: [1300, ''], uygun: false },
    { hedef: -400, yeni: [500, 100], uygun: true },
    { hedef: -500, yeni: [600, -100], uygun: false },
  ] as const)('two lines of 500 to $yeni for $hedef: $uygun', ({ hedef, yeni, uygun }) => {
    const satirlar = duzeltmeSatirlari([satir({ miktar: 500 }), satir({ miktar: 500 })])
    satirlar.forEach((s, i) => (s.yeni = yeni[i]))
    expect(duzeltmeUygulanir(satirlar, hedef)).toBe(uygun)
  })

  it('never goes below what was paid, and lets untouched lines go', () => {
    const [odenmis, bos] = duzeltmeSatirlari([satir({ gercekDurum: 8, odenenMiktar: 600 }), satir()])
    odenmis.yeni = 500
    // The total does reach -500, but 500 lies below the 600 already paid.
    expect(duzeltmeUygulanir([odenmis, bos], -500)).toBe(false)
    odenmis.yeni = 600
    expect(duzeltmeUygulanir([odenmis, bos], -400)).toBe(true)
    bos.silinecek = true
    // Deletion counts as -1000 and exempts the line from the amount check, so -400 becomes -1400.
    expect(duzeltmeUygulanir([odenmis, bos], -1400)).toBe(true)
    expect(duzeltmeUygulanir([], 0)).toBe(false)
  })
})

describe('postponement', () => {
  it('carries what is neither paid nor postponed yet', () => {
    expect(tasinacakTutar(satir({ miktar: 2000, odenenMiktar: 500 }))).toBe(1500)
    expect(tasinacakTutar(satir({ miktar: 2000, odenenMiktar: 500, ertelenenAyni: 1000 }))).toBe(500)
    expect(tasinacakTutar(satir({ odenenMiktar: 1200 }))).toBe(0)
  })

  // Year and month are compared as text, year first, so January 2027 follows December 2026 and an
  // earlier month is not a later one.
  it.each([
    ['2026-03-10', '2026-03-25', false],
    ['2026-03-10', '2026-04-02', true],
    ['2026-12-10', '2027-01-02', true],
    ['2026-03-10', '2026-02-25', false],
  ])('from %s to %s: a later month %s', (eski, yeni, sonraki) => expect(sonrakiAyMi(eski, yeni)).toBe(sonraki))

  it('suggests the next day on which money is still expected, and merges there', () => {
    const s = satir({ tarih: '2026-06-10' })
    const diger = [
      satir({ tarih: '2026-06-12', gercekDurum: 0 }),
      satir({ tarih: '2026-08-01' }),
      satir({ tarih: '2026-07-01 00:00:00' }),
      satir({ tarih: '2026-06-01' }),
    ]
    // 12 June is paid and 1 June lies before the line's own day. July wins over August although it
    // is listed later, since the days are sorted.
    expect(onerilenGun(s, [s, ...diger])).toBe('2026-07-01')
    expect(birlesecekSatir(s.id, '2026-07-01', [s, ...diger])).toBe(diger[2])
    expect(birlesecekSatir(s.id, '2026-06-12', [s, ...diger])).toBeUndefined()
    // A line can't merge into itself, even on its own day.
    expect(birlesecekSatir(s.id, '2026-06-10', [s, ...diger])).toBeUndefined()
    expect(onerilenGun(s, [s])).toBe('2026-07-10')
    // 1 June comes after this line's day but has passed already, so it isn't suggested.
    expect(onerilenGun(satir({ tarih: '2026-05-01' }), diger)).toBe('2026-07-01')
    // Without a date the other lines aren't consulted: the answer is 30 days from today.
    expect(onerilenGun(satir({ tarih: '' }), diger)).toBe('2026-07-15')
    // 1 April plus 30 days is 1 May, already past, so the count starts again from today.
    expect(onerilenGun(satir({ tarih: '2026-04-01' }), [])).toBe('2026-07-15')
  })
})
