/*
 * Tests the rules behind the appointment pages without a page or a server: how full an hour is,
 * which hour to suggest, how overlapping events share lanes and how the countdown reads. Small
 * helpers build the input, so each case shows just the numbers that matter to it.
 */
import { describe, expect, it } from 'vitest'
import type { KlinikTakvimSatir } from '../types'
import { geriSayim } from './geriSayim'
import { onerilenSaat, randevuAraligi, saatYogunlugu } from './gunProgrami'
import { saatAraligi, seritlereDagit } from './izgara'

describe('the hours of a branch', () => {
  const satirlar = (saat: number, kaynak: KlinikTakvimSatir['kaynak'], adet: number) =>
    Array.from({ length: adet }, () => ({ kaynak, baslamaTarih: `2026-06-16 ${String(saat).padStart(2, '0')}:15` }))

  it.each([
    ['six of the call centre fill it', satirlar(11, 'CRM', 6), { dolu: true, doluyor: false }],
    ['five warn', satirlar(11, 'CRM', 5), { dolu: false, doluyor: true }],
    [
      'the clinic’s own never count',
      [...satirlar(11, 'KLINIK', 9), ...satirlar(11, 'CRM', 3)],
      { dolu: false, doluyor: false },
    ],
  ])('%s', (_, gun, beklenen) => expect(saatYogunlugu(gun, 11)).toMatchObject(beklenen))

  // Hour 11 comes first when all are empty. Two bookings there let 12 win with none. Thirteen full
  // hours, 8 to 20, leave nothing to suggest.
  it.each([
    ['an empty day', [], 11],
    ['a quieter next hour', satirlar(11, 'CRM', 2), 12],
    ['every suggested hour full', Array.from({ length: 13 }, (_, i) => satirlar(8 + i, 'CRM', 6)).flat(), null],
  ])('suggests the least crowded: %s', (_, gun, saat) => expect(onerilenSaat(gun)).toBe(saat))
  it.each([
    [12, 13],
    [20, null],
  ])('suggests no hour that has begun: after %s o’clock %s', (saat, sonraki) =>
    expect(onerilenSaat([], saat)).toBe(sonraki),
  )

  it('an appointment takes a quarter, over the full hour too', () => {
    expect(randevuAraligi({ tarih: '2026-06-16', saat: 22, dakika: 45 }).bitisTarih).toBe('2026-06-16 23:00')
  })
})

describe('the grid', () => {
  const olay = (bas: string, bit: string) => {
    // Turns "10:15" into 615, the minutes of the day that the grid works with.
    const [b, s] = [bas, bit].map((an) => Number(an.slice(0, 2)) * 60 + Number(an.slice(3)))
    return { bas: b, bit: s }
  }
  it('lays side by side what overlaps, and reuses a lane that is free again', () => {
    // Given out of order on purpose; the result comes sorted by start. The event at 10:30 takes
    // lane 0, free since that minute, but still overlaps the one until 10:45 and so shares its two
    // lanes. At 11:00 everything has ended, and a new group with one lane begins.
    const yerler = seritlereDagit([
      olay('10:00', '10:30'),
      olay('11:00', '11:15'),
      olay('10:15', '10:45'),
      olay('10:30', '11:00'),
    ])
    expect(yerler.map((y) => [y.serit, y.seritSayisi])).toEqual([
      [0, 2],
      [1, 2],
      [0, 2],
      [0, 1],
    ])
  })
  it('grows where something lies outside the usual hours', () => {
    // 07:30 pulls the first hour from 9 to 7, and 21:15 pushes the last from 20 to 21.
    expect(saatAraligi([olay('07:30', '08:00'), olay('20:45', '21:15')], [9, 20])).toEqual({ ilk: 7, son: 21 })
  })
})

// The cases sit on the edges: the end minute itself still counts as running, and 20 seconds on
// either side round to no minutes.
it.each([
  ['10:40:00', '⏰ 45 dk'],
  ['11:24:40', '⏰ az kaldı'],
  ['11:30:00', '🟢 10 dk'],
  ['11:40:00', '🟢 Şimdi'],
  ['11:40:20', '✓ Bitti'],
  ['11:40:40', '✓ 1 dk önce'],
  ['13:05:00', '✓ 1s 25dk önce'],
])('at %s an appointment from 11:25 to 11:40 reads "%s"', (saat, metin) => {
  // Without a zone in the text the moment is read as local time, so the cases don't depend on
  // where they run.
  expect(geriSayim('2026-06-15 11:25', '2026-06-15 11:40', new Date(`2026-06-15T${saat}`))?.metin).toBe(metin)
})
