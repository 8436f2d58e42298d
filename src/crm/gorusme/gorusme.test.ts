/*
 * Tests the report on call notes at two levels. The functions of rapor.ts get hand-made rows that
 * hold just the fields they read, hence the casts, and the page is then opened as a manager
 * against the test server. There the expected count is taken from the server's own store, so the
 * page is measured against the data and not against a fixed number.
 */
import { expect, it } from 'vitest'
import { girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla } from '../../../test/ekran'
import { cubukBoyu, sureMetni, tekrarGruplari, tutarsizMi } from './rapor'
import type { GorusmeRaporSatir } from './types'

const cagri = (callType: string, duration = 0) =>
  ({ callType, callDate: '2026-06-15 10:00:00', duration }) as GorusmeRaporSatir['callRecords'][number]

// Result 1 is content with one attempt of whatever kind. Result 3 needs more than zero seconds of
// talk, so an OUTGOING call of 0 seconds fails, while a single second beside a missed call is
// enough.
it.each([
  [1, [], true],
  [1, [cagri('MISSED')], false],
  [3, [cagri('MISSED')], true],
  [3, [cagri('OUTGOING', 0)], true],
  [3, [cagri('MISSED'), cagri('WA_OUTGOING', 1)], false],
])('a note with result %s and the calls %o is inconsistent: %s', (durumu, callRecords, tutarsiz) => {
  expect(tutarsizMi({ durumu, callRecords })).toBe(tutarsiz)
})

it('marks every note of a day with more than one, and only those', () => {
  const not = (id: number, hastaId: number, createDate: unknown) => ({ id, hastaId, createDate }) as GorusmeRaporSatir
  // Candidate 9 has one date as text and one in milliseconds; both must fall on the same day, or 5
  // and 6 would go unmarked.
  const notlar = [
    not(1, 7, '2026-06-15 09:00:00'),
    not(2, 7, '2026-06-15 17:00:00'),
    not(3, 7, '2026-06-16 09:00:00'),
    not(4, 8, '2026-06-15 09:00:00'),
    not(5, 9, '2026-06-15 09:00:00'),
    not(6, 9, new Date('2026-06-15T17:00:00').getTime()),
  ]
  expect([...tekrarGruplari(notlar)]).toEqual([1, 2, 5, 6])
})

it('writes durations short, and draws small bars so that they can be seen', () => {
  expect([0, 45, 120, 185].map(sureMetni)).toEqual(['0sn', '45sn', '2dk', '3dk 5sn'])
  // 3 of 100 would be 3 percent and is raised to the floor of 4; zero stays without a bar.
  expect([cubukBoyu(0, 100), cubukBoyu(3, 100), cubukBoyu(50, 100)]).toEqual([0, 4, 50])
})

it('lists the period page by page; the agents and their branches add up to what is listed', async () => {
  const { depo } = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/gorusme-notlar')
  await tikla('Bu Ay')
  // The dates are compared as text, so the upper bound still takes in the whole of the 15th.
  const adet = depo.gorusmeNotlari.filter((n) => n.createDate >= '2026-06-01' && n.createDate < '2026-06-16').length
  // With 100 rows to a page, a second page exists only above this number.
  expect(adet).toBeGreaterThan(100)
  expect(sayfaMetni()).toContain(`${adet} kayıt`)
  expect(document.querySelector('tbody tr:last-child')?.textContent).toContain(`TOPLAM${adet}`)
  await sec('Sayfa boyu', '100 / sayfa')
  await tikla('Sonraki sayfa')
  expect(sayfaMetni()).toMatch(/Sayfa 2\/\d/)
  await tikla('🔻 Huni')
  expect(sayfaMetni()).toContain('EKİP')
  // The new period must start again from its first page.
  await tikla('Bugün')
  expect(sayfaMetni()).not.toContain('Sayfa 2')
})
