/*
 * Checks how values of many kinds are read as local days, written in Turkish, and counted across
 * the ends of months, weeks and years. The clock stands at half past midnight on 31 March 2026 for
 * each test, and the expected hours suppose a local zone three hours ahead of UTC.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  ayAdi,
  ayBasi,
  ayEkle,
  aySonu,
  ayYilGoster,
  bugun,
  gunEkle,
  gunFarki,
  gunKisaAyGoster,
  gunluTarihGoster,
  gunMetni,
  gunMu,
  haftaBasi,
  kisaAyYilGoster,
  kisaZamanGoster,
  tarihGoster,
  tarihSaatGoster,
  yas,
} from './tarih'

// Just after midnight in Istanbul it is still the day before in UTC.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-31T00:30:00+03:00') }))
afterEach(() => void vi.useRealTimers())

it.each([
  ['2026-03-31', '2026-03-31'],
  ['2026-03-31 23:59:00', '2026-03-31'],
  ['2026-03-30T21:30:00.000Z', '2026-03-31'],
  [new Date(2026, 2, 31, 1), '2026-03-31'],
  [Date.UTC(2026, 2, 30, 22), '2026-03-31'],
  ['2026-02-31', ''],
  ['2026-02-31T10:00', ''],
  ['05.06.2026', ''],
  ['0026-03-31', ''],
  ['9999-12-31', ''],
  ['Diş 11', ''],
  ['2026-03-31Tx', ''],
  [NaN, ''],
  [new Date('x'), ''],
  [null, ''],
])('reads %o as the day "%s"', (deger, gun) => {
  expect(gunMetni(deger)).toBe(gun)
  // Each readable row falls on 31 March, so one written form serves them all; an unreadable one
  // gives the fallback passed in.
  expect(tarihGoster(deger, '-')).toBe(gun ? '31.03.2026' : '-')
})

it('knows a day from other texts', () => {
  expect(['2026-03-31', '2026-3-31', '2026-03-31T10:00', '2026-13-01', 20260331].map(gunMu)).toEqual([
    true,
    false,
    false,
    false,
    false,
  ])
  expect(tarihSaatGoster('2026-03-31T21:05:00Z')).toBe('01.04.2026 00:05')
})

it('names months and weekdays', () => {
  const yazilan = [ayYilGoster, kisaAyYilGoster, gunKisaAyGoster, gunluTarihGoster, kisaZamanGoster]
  expect(yazilan.map((yaz) => yaz('2026-08-01 09:05'))).toEqual([
    'Ağustos 2026',
    'Ağu 2026',
    '1 Ağu',
    '1 Ağustos 2026 Cumartesi',
    '01 Ağu 26 Cmt 09:05',
  ])
  expect(yazilan.map((yaz) => yaz('yok', '—'))).toEqual(Array(5).fill('—'))
  expect([1, '12', 0, 13, null, 'x'].map(ayAdi)).toEqual(['Ocak', 'Aralık', '', '', '', ''])
})

describe('calendar', () => {
  it('counts from the local today', () => {
    expect([bugun(), ayBasi(), aySonu(), haftaBasi()]).toEqual(['2026-03-31', '2026-03-01', '2026-03-31', '2026-03-30'])
    expect(ayBasi('')).toBe('2026-03-01')
  })
  it('crosses the ends of months, weeks and years', () => {
    expect(gunEkle('2026-12-31', 1)).toBe('2027-01-01')
    expect(gunEkle('2024-03-01', -1)).toBe('2024-02-29')
    expect(ayEkle('2026-01-31', 1)).toBe('2026-02-28')
    // 29 March 2026 is a Sunday, the last day of a week that begins on Monday the 23rd.
    expect(haftaBasi('2026-03-29')).toBe('2026-03-23')
    expect(gunFarki('2026-03-30T23:59', '2026-03-31T00:01')).toBe(1)
    expect(gunFarki('2026-03-30', '')).toBeNull()
  })
  // Month index times 31 plus day is compared: today gives 2 * 31 + 31 = 93, as does a birthday on
  // 31 March, while 1 April gives 94 and takes a year off. For 2026 that leaves -1, hence null.
  it.each([
    ['2000-03-31', 26],
    ['2000-04-01', 25],
    ['2026-04-01', null],
    ['', null],
  ])('who was born on %s is %o', (dogum, beklenen) => expect(yas(dogum)).toBe(beklenen))
})
