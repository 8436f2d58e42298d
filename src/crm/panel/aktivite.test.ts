/*
 * Checks the arithmetic behind the dashboard's activity figures, charts and bonus steps, without a
 * page or a server. Most cases first build a series of days with gunSerisi and hand it on to the
 * totals, averages or bars, so a fault in the series shows in the later tests too.
 */
import { expect, test } from 'vitest'
import { BOS_LISTE } from '../karne/karne'
import type { PerformansGunluk } from '../karne/types'
import type { PrimSkala } from '../prim/prim'
import { aktiviteToplami, cubuklar, eksendeMi, gunSerisi, ortalamalar } from './aktivite'
import { basamagaKadar, sonrakiBasamak } from './prim'

/**
 * The cast lets a test name just the figures it needs; the absent ones have to sum up as 0.
 */
const gun = (tarih: string, ek: Partial<PerformansGunluk>) => ({ tarih, ...ek }) as PerformansGunluk

test('every day of the period has its place, up to 400', () => {
  // Two entries of one day are added up: 5 and 6 minutes make 11, and 2 new with 1 carried over
  // make 3 leads.
  const gunler = [gun('2026-06-02', { gelenData: 2, devirGelen: 1, aramaDk: 5 }), gun('2026-06-02', { aramaDk: 6 })]
  const seri = gunSerisi({ gunler }, '2026-06-01', '2026-06-03')
  expect(seri.map((g) => [g.tarih, g.gelenMeta, g.aramaDk])).toEqual([
    ['2026-06-01', 0, 0],
    ['2026-06-02', 3, 11],
    ['2026-06-03', 0, 0],
  ])
  // An entry with a time of day must still fall on its date.
  const saatli = [gun('2026-06-02T00:00:00', { aramaDk: 7 })]
  expect(gunSerisi({ gunler: saatli }, '2026-06-02', '2026-06-02')).toMatchObject([{ aramaDk: 7 }])
  expect(gunSerisi({ gunler }, '2024-01-01', '2026-06-03')).toHaveLength(400)
  expect(gunSerisi({ gunler }, '2026-06-03', '2026-06-01')).toEqual([])
})

test('the agent’s own entries of the range go before the sums of the days', () => {
  const seri = gunSerisi(
    { gunler: [gun('2026-06-01', { randevuVerilen: 9, randevuGeldi: 5 })] },
    '2026-06-01',
    '2026-06-01',
  )
  // Agent 4 has no entry in the empty list, so the sums of the days stand; with no split known,
  // all 5 arrivals count as old.
  expect(aktiviteToplami(seri, BOS_LISTE, 4)).toMatchObject({ randevuVerilen: 9, gelis: 5, gelisYeni: 0, gelisEski: 5 })
  const liste = {
    ...BOS_LISTE,
    randevuVerilen: { 4: [8, 6, 2] },
    randevuSonuc: { 4: [3, 1, 2, 4] },
  } as typeof BOS_LISTE
  // The own entry's 8 wins over the days' 9. The arrivals are 3 + 1 + 2 = 6, and 4 new ones leave
  // 2 old.
  expect(aktiviteToplami(seri, liste, 4)).toMatchObject({
    randevuVerilen: 8,
    verilenYeni: 6,
    randevuGeldi: 3,
    gelis: 6,
    gelisYeni: 4,
    gelisEski: 2,
  })
})

test('leads are spread over all days, the rest over working days', () => {
  const toplam = { gelenMeta: 7, randevuVerilen: 10, aramaDk: 100, gorusmeHasta: 0 }
  const ucGun = gunSerisi({ gunler: [] }, '2026-06-01', '2026-06-03')
  // An agent's 7 leads in 3 days are rounded up to 3, where a manager reads 2.3 below. Given
  // appointments round to the nearest tenth, 3.33 to 3.3, but minutes round up, 33.33 to 33.4.
  expect(ortalamalar(ucGun, toplam, false)).toEqual({
    gelenMeta: 3,
    randevuVerilen: 3.3,
    aramaDk: 33.4,
    gorusmeHasta: 0,
  })
  expect(ortalamalar(ucGun, toplam, true).gelenMeta).toBe(2.3)
  // Two of the ten days are Sundays.
  const onGun = gunSerisi({ gunler: [] }, '2026-11-01', '2026-11-10')
  // 80 minutes over 8 working days make 10, while the 10 leads are divided by all 10 days.
  expect(ortalamalar(onGun, { ...toplam, gelenMeta: 10, aramaDk: 80 }, true)).toMatchObject({
    gelenMeta: 1,
    aramaDk: 10,
  })
  expect(ortalamalar([], toplam, true)).toEqual({ gelenMeta: 0, randevuVerilen: 0, aramaDk: 0, gorusmeHasta: 0 })
})

test('bars stand centred on the base line, the highest day 37 units tall', () => {
  const gunler = [gun('2026-06-01', { randevuGeldi: 2, randevuGelmedi: 2 })]
  const seriler = [
    { alan: 'randevuGeldi', renk: 'a' },
    { alan: 'randevuGelmedi', renk: 'b' },
  ] as const
  const [tek] = cubuklar(gunSerisi({ gunler }, '2026-06-01', '2026-06-01'), seriler)
  expect(tek).toMatchObject({ toplam: 4, etiketX: 50, etiketY: 3 })
  expect(tek.en).toBeCloseTo(422.4)
  expect(tek.x).toBeCloseTo(118.8)
  // Each 2 of the 4 takes half of 37, which is 18.5. The first part starts 18.5 above the base
  // line at 52, and the second stands on it.
  expect(tek.parcalar.map((p) => [p.y, p.boy])).toEqual([
    [33.5, 18.5],
    [15, 18.5],
  ])
  const eksen = (adet: number, gunEni?: number) =>
    Array.from({ length: adet }, (_, i) => i).filter((i) => eksendeMi(i, adet, gunEni))
  expect(eksen(7)).toEqual([0, 5, 6])
  // At 12 units a day, day 5 is only 12 from the last one, less than the 18 a label needs, so it
  // gives way.
  expect(eksen(7, 12)).toEqual([0, 6])
  // Five days of 2 units are 10 wide, too narrow for a label, so the step doubles to 10 days.
  expect(eksen(41, 2)).toEqual([0, 10, 20, 30, 40])
})

test('the next step is the nearest one that is still ahead', () => {
  const skala = (...kalanlar: (number | null)[]) =>
    ({ subeler: kalanlar.map((sonrakiKalan, id) => ({ sonrakiKalan, sube: { id } })) }) as unknown as PrimSkala
  // A remainder of 0 is no step ahead, and of two equal ones the first stays.
  expect(sonrakiBasamak(skala(5000, 0, 3000, 3000))?.sube.id).toBe(2)
  expect(sonrakiBasamak(skala(0, null))).toBeNull()
  const basamak = { toplam: 30, sonrakiAltLimit: 40 } as never
  expect(basamagaKadar(basamak)).toBe(75)
  expect(basamagaKadar({ toplam: 30, sonrakiAltLimit: null } as never)).toBe(0)
})
