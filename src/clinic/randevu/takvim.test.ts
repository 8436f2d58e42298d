/*
 * Checks the calendar's pure functions on hand-made appointments: the filter, the grouping by day,
 * the colours, the call-backs, the drawn period and the grid hours. The builders fill in just the
 * fields these functions read, and a cast covers the rest. Dates lie around mid-June 2026, where
 * the 15th is a Monday, and the day taken for today is passed in as an argument.
 */
import { describe, expect, it } from 'vitest'
import type { KlinikRandevu } from '../../patient/types'
import {
  aranacaklar,
  baslamaSaatleri,
  gunlereAyir,
  izgaraSaatleri,
  kalemRengi,
  suz,
  takvimGunleri,
  type Kalem,
} from './takvim'
import type { CrmRandevu } from './types'

const an = (zaman: string) => ({ baslamaTarih: `2026-06-${zaman}:00`, bitisTarih: '' })
const klinik = (id: number, ek: Partial<KlinikRandevu> = {}) =>
  ({ id, doktorId: 11, randevuTipi: 'PROVA', durum: 'B', ...an('15 10:00'), ...ek }) as KlinikRandevu
/**
 * Same minute as the clinic's default but another doctor, so one pair of defaults serves both the
 * doctor filter and the tie in the day list.
 */
const crm = (id: number, ek: Partial<CrmRandevu> = {}) =>
  ({ id, doktorId: 12, durum: 'B', ...an('15 10:00'), ...ek }) as CrmRandevu

// Thirteen hours, 09 to 21, of four quarters each make 52; 22:00 itself is no start.
it('offers 52 starts from 09:00 to 21:45', () =>
  expect([baslamaSaatleri.length, baslamaSaatleri[0], baslamaSaatleri[51]]).toEqual([52, '09:00', '21:45']))

// In the fourth row appointment 1 is itself a PROVA and would pass the type filter, so the lone 9
// proves that yalnizCrm drops the clinic's list.
it.each<[string, Parameters<typeof suz>[2], string]>([
  ['everything', { doktorId: null, tip: '', crm: true, yalnizCrm: false }, '1 2 9'],
  ['a type leaves the call centre alone', { doktorId: null, tip: 'ARAMA', crm: true, yalnizCrm: false }, '2 9'],
  ['a doctor', { doktorId: 12, tip: '', crm: true, yalnizCrm: false }, '2 9'],
  ['only the call centre', { doktorId: null, tip: 'PROVA', crm: true, yalnizCrm: true }, '9'],
  ['only the clinic', { doktorId: null, tip: '', crm: false, yalnizCrm: false }, '1 2'],
])('filters: %s', (_, suzgec, kalan) => {
  const liste = suz([klinik(1), klinik(2, { doktorId: 12, randevuTipi: 'ARAMA' })], [crm(9)], suzgec)
  expect(liste.map((k) => k.kayit.id).join(' ')).toBe(kalan)
})

describe('colours', () => {
  // Joins background, border and text in the order in which kalemRengi writes its keys.
  const renk = (kalem: Kalem, tum: boolean) => Object.values(kalemRengi(kalem, tum)).join(' ')
  it.each([
    [{}, true, '#6d28d9 #4c1c98 #ffffff'],
    [{ durum: 'R', doktorId: 19 }, true, '#6d28d9 #4c1c98 #ffffff'],
    [{ doktorId: null }, true, '#64748b #465161 #ffffff'],
    [{ randevuTipi: 'PROTEZ' }, false, '#6d28d9 #4c1c98 #ffffff'],
    [{ randevuTipi: 'toString' }, false, '#64748b #465161 #ffffff'],
    [{ durum: 'A' }, false, '#dc2626 #7f1d1d #ffffff'],
  ] as const)('clinic %o, all doctors %s: %s', (ek, tum, beklenen) =>
    expect(renk({ tur: 'klinik', kayit: klinik(1, ek as Partial<KlinikRandevu>) }, tum)).toBe(beklenen),
  )
  it('tells the arrival of a candidate in every mode', () => {
    // State B has no colour of its own, so the amber of the call centre remains.
    expect(renk({ tur: 'crm', kayit: crm(1) }, true)).toBe('#fbbf24 #92400e #78350f')
    expect(renk({ tur: 'crm', kayit: crm(1, { durum: 'R' }) }, true)).toBe('#16a34a #14532d #ffffff')
  })
})

it('puts seven days in order, the clinic first at the same minute', () => {
  const kalemler = suz(
    [klinik(1, an('21 23:45')), klinik(2, an('22 09:00')), klinik(3), klinik(4, an('15 09:00'))],
    [crm(5), crm(6, an('14 09:00'))],
    { doktorId: null, tip: '', crm: true, yalnizCrm: false },
  )
  const gunler = gunlereAyir(kalemler, '2026-06-15')
  // The 22nd and the 14th lie just outside the seven days, and days without appointments get no
  // entry. 3 and 5 share 10:00, so their order comes from suz and a stable sort.
  expect(gunler.map((g) => [g.gun, ...g.kalemler.map((k) => k.kayit.id)])).toEqual([
    ['2026-06-15', 4, 3, 5],
    ['2026-06-21', 1],
  ])
})

it('keeps calls that nobody has made, and marks those of past days', () => {
  const arama = (id: number, zaman: string, ek: Partial<KlinikRandevu> = {}) =>
    klinik(id, { randevuTipi: 'ARAMA', ...an(zaman), ...ek })
  const liste = [
    arama(1, '15 09:00'),
    arama(2, '14 17:00', { durum: null }),
    arama(3, '13 09:00', { durum: 'R' }),
    arama(4, '14 09:00', { doktorId: 12 }),
    klinik(5),
  ]
  const idler = (doktorId: number | null) =>
    aranacaklar(liste, doktorId, '2026-06-15').map((a) => `${a.randevu.id}${a.gecikti ? '!' : ''}`)
  // Call 1 is not late: '2026-06-15 09:00:00' sorts after its own prefix '2026-06-15', whatever
  // the hour.
  expect([idler(null), idler(11)]).toEqual([
    ['4!', '2!', '1'],
    ['2!', '1'],
  ])
})

// June ends on a Tuesday, so the month runs on to Sunday 5 July.
it.each([
  ['ay', '2026-06-15', '2026-06-01', '2026-07-05'],
  ['hafta', '2026-06-21', '2026-06-15', '2026-06-21'],
  ['gun', '2026-06-21', '2026-06-21', '2026-06-21'],
] as const)('%s of %s: %s to %s', (gorunum, gun, ...beklenen) => expect(takvimGunleri(gorunum, gun)).toEqual(beklenen))

it('shows what is booked outside the usual hours', () => {
  const kalem = (zaman: string): Kalem => ({ tur: 'klinik', kayit: klinik(1, an(zaman)) })
  expect(izgaraSaatleri([kalem('15 10:00')])).toEqual(['09:00', '22:00'])
  // The end is the hour after the last start: 22:30 gives 22 + 1 = 23.
  expect(izgaraSaatleri([kalem('15 08:15'), kalem('15 22:30')])).toEqual(['08:00', '23:00'])
})
