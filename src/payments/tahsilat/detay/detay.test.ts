/*
 * Checks the plain functions behind the detail dialog, without a page or a server: how lines are
 * split by month, which day a postponement proposes, and how old values and names are shortened
 * for display.
 */
import { expect, it, vi } from 'vitest'
import { aylaraAyir, ertelemeGunu, gecmisDegeri, kisaKisiAdi } from './detay'
import type { TahsilatSatiri } from '../types'

const satir = (id: number, tarih: string, ek: Partial<TahsilatSatiri> = {}) =>
  ({ id, tarih, miktar: 5000, odenenMiktar: 0, kalan: 5000, durum: 1, ...ek }) as TahsilatSatiri

it('works on the lines of the month and on those without a day, and only lists the others', () => {
  const satirlar = [satir(1, '2026-07-01'), satir(2, '2026-06-20'), satir(3, ''), satir(4, '2025-06-05')]
  const idler = ({ buAy, diger }: ReturnType<typeof aylaraAyir>) => [buAy, diger].map((l) => l.map((s) => s.id))
  expect(idler(aylaraAyir(satirlar, 6, 2026))).toEqual([
    [3, 2],
    [4, 1],
  ])
  // Without a month nothing is merely listed.
  expect(idler(aylaraAyir(satirlar))).toEqual([[3, 4, 2, 1], []])
})

it('proposes the next instalment that can still be collected', () => {
  // Only `Date` is faked; today is 15 June.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-06-15T10:00:00') })
  const bu = satir(1, '2026-06-10', { odenenMiktar: 2000, kalan: 3000, durum: 8 })
  const kapalilar = ([0, 2, 5, 6, 7] as const).map((durum, i) => satir(10 + i, `2026-06-2${i}`, { durum }))
  const gecmis = satir(20, '2026-06-12')
  // Closed lines and the one of 12 June, already past, are no targets, which leaves the same day a
  // month later.
  expect(ertelemeGunu(bu, [bu, ...kapalilar, gecmis])).toBe('2026-07-10')
  expect(ertelemeGunu(bu, [bu, ...kapalilar, satir(30, '2026-08-01'), satir(31, '2026-07-05', { durum: 3 })])).toBe(
    '2026-07-05',
  )
  // A line without a day counts from today, so 15 July.
  expect(ertelemeGunu(satir(1, ''), [])).toBe('2026-07-15')
})

// Long server dates are recognised in any field, while an amount is formatted only under 'miktar'.
// Other text is cut after 16 characters.
it.each([
  ['tarih', '2026-06-05', '05.06.2026'],
  ['aciklama', 'Fri Jun 05 00:00:00 TRT 2026', '05.06.2026'],
  ['tarih', 'Fri Jun 05 2026 00:00:00 GMT+0300 (GMT+03:00)', '05.06.2026'],
  ['miktar', '12500', '12.500 ₺'],
  ['durum', '12500', '12500'],
  ['durum', 'Çok uzun bir açıklama', 'Çok uzun bir açı…'],
  ['rollover', '2026-06-14', '14.06.2026'],
  ['durum', 'null', '—'],
  ['durum', null, '—'],
])('shows the old value of %s "%s" as "%s"', (alan, deger, beklenen) => {
  expect(gecmisDegeri(alan, deger)).toBe(beklenen)
})

it('shortens a name to its first word and the last one’s letter', () => {
  expect(['Gülşen Nur Aydın', 'Sistem'].map(kisaKisiAdi)).toEqual(['Gülşen A.', 'Sistem'])
})
