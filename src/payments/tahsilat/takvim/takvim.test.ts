/*
 * Checks the calendar's calculations and its day selection without mounting anything. Small
 * builders make instalments, payments and days with plain defaults, and each test overrides just
 * the fields its rule depends on. Most cases go through secimOzeti, whose result figurler turns
 * into the texts of a cell; the last group drives useTakvimSecimi by clicks and reads its refs.
 */
import { describe, expect, it, test } from 'vitest'
import { ref } from 'vue'
import { erkenAlindiMi, figurler, gecikme, kayanSatirSayisi, kayma, kaymaMetni, secimOzeti } from './takvim'
import { useTakvimSecimi } from './takvimSecim'
import type { TahsilatTakvimGun, TakvimSatiri, TakvimTahsilat } from '../types'

/**
 * An open line of 1.000 planned for 10 June. The cast hides the fields left out, which are
 * undefined at run time unless a test sets them.
 */
const satir = (alanlar: Partial<TakvimSatiri> = {}) =>
  ({ detayId: 1, miktar: 1000, durum: 1, tarih: '2026-06-10', odemeler: [], ...alanlar }) as TakvimSatiri
/**
 * Without a linked instalment a payment lies outside the programme; bagli adds the link and the
 * planned day.
 */
const odeme = (alanlar: Partial<TakvimTahsilat> = {}) =>
  ({ odemeId: 1, toplam: 100, rom: true, odemeTarihi: '2026-06-10', linkedDetayId: null, ...alanlar }) as TakvimTahsilat
const bagli = (planTarih: string, alanlar: Partial<TakvimTahsilat> = {}) =>
  odeme({ linkedDetayId: 1, planTarih, ...alanlar })
/**
 * All lists are present because secimOzeti joins them without a check.
 */
const gun = (no: number, alanlar: Partial<TahsilatTakvimGun> = {}) =>
  ({
    gun: no,
    tarih: `2026-06-${String(no).padStart(2, '0')}`,
    planSatirlar: [],
    eklenenSatirlar: [],
    ertelendiSatirlar: [],
    failSatirlar: [],
    bekleniyorSatirlar: [],
    satirlar: [],
    tahsilatlar: [],
    ...alanlar,
  }) as unknown as TahsilatTakvimGun

// Only a line in state 0 can be early. A payment at 18:30 on the planned day is 0 days ahead and
// so not early, while one on 9 June for 10 June is 1 day ahead.
test.each([
  ['received by hand, without a payment', satir({ durum: 0 }), true],
  ['paid on its own day', satir({ durum: 0, odemeler: [{ odemeTarihi: '2026-06-10T18:30:00' }] as never }), false],
  ['paid before its day', satir({ durum: 0, odemeler: [{ odemeTarihi: '2026-06-09' }] as never }), true],
  ['still open', satir({ odemeler: [{ odemeTarihi: '2026-06-09' }] as never }), false],
])('an instalment %s counts as early: %s', (_, s, erken) => expect(erkenAlindiMi(s)).toBe(erken))

test('a line counts for the day of its correction, else for its first day, and may have moved either way', () => {
  // All three now lie on 10 June: from 8 June that is 2, from 12 June -2. The third counts from
  // its correction day, 10 June, and not from 8 May, which gives 0.
  const kaymalar = [
    satir({ orijinalTarih: '2026-06-08' }),
    satir({ orijinalTarih: '2026-06-12' }),
    satir({ orijinalTarih: '2026-05-08', ayBasiBaseTarih: '2026-06-10' }),
  ].map(kayma)
  expect(kaymalar).toEqual([2, -2, 0])
  expect(kaymalar.slice(0, 2).map(kaymaMetni)).toEqual(['2 gün sonra', '2 gün önce'])
})

test('payments on time, on another day and outside the programme are told apart in a cell and in its lists', () => {
  // Paid on 10 June, these are unplanned, on time, 2 days early and 1 day late. The last has rom
  // false, which keeps it out of the cell but not out of the list.
  const tahsilatlar = [
    odeme({ toplam: 300 }),
    bagli('2026-06-10', { toplam: 200 }),
    bagli('2026-06-12', { toplam: 2500 }),
    bagli('2026-06-09', { toplam: 4000, rom: false }),
  ]
  expect(tahsilatlar.map(gecikme)).toEqual([0, 0, -2, 1])
  const ozet = secimOzeti([
    gun(10, { tahsilatlar, orijinalPlan: 2000, bekleniyor: 999, planSatirlar: [satir({ durum: 0 }), satir()] }),
  ])
  // The tick adds 300 and 200. The 💰 figure leaves out the 4.000 that bugunAlinan includes, hence
  // 2.500 here and 6.500 below.
  expect(figurler(ozet).map((f) => f.metin)).toEqual(['2K', '✓ 500', '💰 2.5K', '⏳ 999'])
  expect(figurler(ozet)[0].ipucu).toContain('İlk Plan: 1.000 ₺ + ⚡ Erken Alınan: 1.000 ₺ = 2.000 ₺')
  expect([ozet.toplam.plandisi, ozet.toplam.bugunAlinan]).toEqual([300, 6500])
})

test('the rows of a day show the money that left it: postponed, failed, or moved with the whole line', () => {
  const ertelenen = { odenenMiktar: 300, ertelenenAyni: 200, ertelenenSonraki: 500 }
  // A line dated other than 10 June left with its full 1.000, whatever was paid on it. One that
  // kept its date shows the postponed part, 200 or 500, and a failed one in state 2 shows what was
  // open, 1.000 - 100 = 900.
  const { satirlar } = secimOzeti([
    gun(10, {
      ertelendiSatirlar: [satir(ertelenen), satir({ tarih: '2026-06-12', odenenMiktar: 400 })],
      failSatirlar: [satir(ertelenen), satir({ durum: 2, odenenMiktar: 100 }), satir({ tarih: '2026-07-01' })],
    }),
  ])
  expect([satirlar.ertelendi, satirlar.fail].map((liste) => liste.map((s) => s.giden))).toEqual([
    [200, 1000],
    [500, 900, 1000],
  ])
})

test('chosen days are named from the first to the last, whatever the order of choice', () => {
  expect(secimOzeti([gun(3), gun(1), gun(2)])).toMatchObject({ baslik: '01.06.2026 – 03.06.2026', sayi: 3 })
  expect(secimOzeti([gun(3)]).baslik).toBe('3 Haziran 2026 Çarşamba')
})

test('only open lines of earlier months wait for the correction, each once', () => {
  const mayis = { orijinalTarih: '2026-05-31', kalan: 500 }
  // Only the first counts: the second is settled, the third has no more than 0.5 open and the
  // fourth began in June itself. The list stands under two days, so the result of 1 also shows
  // that ids are counted once.
  const eklenenSatirlar = [
    satir({ ...mayis, detayId: 1 }),
    satir({ ...mayis, detayId: 2, durum: 0 }),
    satir({ ...mayis, detayId: 3, kalan: 0.5 }),
    satir({ detayId: 4, orijinalTarih: '2026-06-01', kalan: 500 }),
  ]
  expect(kayanSatirSayisi([gun(5, { eklenenSatirlar }), gun(6, { eklenenSatirlar })], '2026-06-01')).toBe(1)
})

describe('choosing days', () => {
  // Two-digit texts are enough, since the selection only compares days as strings.
  const secimKur = () => useTakvimSecimi(() => ['01', '02', '03', '04', '05'])

  it('takes a range in either direction and then goes back to single days', () => {
    const s = secimKur()
    s.kip.value = 'aralik'
    s.tikla('04')
    expect([s.secili.value, s.aralikBasi.value]).toEqual([['04'], '04'])
    s.tikla('02')
    // Finishing the range sets the mode back to single days, and that change clears the start at
    // once, without waiting for a tick.
    expect([s.secili.value, s.kip.value, s.aralikBasi.value]).toEqual([['02', '03', '04'], 'tek', null])
  })
  it('knows the keys: Ctrl adds and takes away, Shift reaches from the day pressed last', () => {
    const s = secimKur()
    // No day has been pressed yet, so Shift has nothing to reach from and acts as a plain click.
    s.tikla('05', { shiftKey: true })
    expect(s.secili.value).toEqual(['05'])
    s.tikla('02', { ctrlKey: true })
    s.tikla('05', { metaKey: true })
    expect(s.secili.value).toEqual(['02'])
    // Taking 05 away still made it the day to reach from, so the range is 03 to 05; it replaces 02
    // instead of adding to it.
    s.tikla('03', { shiftKey: true })
    expect(s.secili.value).toEqual(['03', '04', '05'])
  })
  it('forgets an open range with its mode, and days that the new month lacks', () => {
    const gunler = ref(['01', '02'])
    const s = useTakvimSecimi(() => gunler.value)
    s.kip.value = 'aralik'
    s.tikla('01')
    s.kip.value = 'coklu'
    s.kip.value = 'aralik'
    expect(s.aralikBasi.value).toBeNull()
    s.kip.value = 'coklu'
    s.tikla('02')
    gunler.value = ['02', '03']
    // The selection does not watch the days itself; whoever loads a month has to call this.
    s.ayaUydur()
    expect(s.secili.value).toEqual(['02'])
  })
})
