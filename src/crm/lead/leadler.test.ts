/*
 * Runs the board, filter, wording and priority rules on leads built from one template, with the
 * clock standing at 15 June 2026, 10:00. Where a function returns leads, their ids are compared in
 * sequence, so order counts as much as membership. Expected days, delays and scores all depend on
 * that fixed moment.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import type { LeadSatir } from '../types'
import { hatirlatmasizMi, KOLONLAR, kolonLeadleri, panoKayitZamani, aramaZamani, type PanoSuzgeci } from './leadler'
import { analizEdilecekler, oncelikSkoru } from './oncelik'
import { bosSuzgec, suz } from './suzgec'

// Only Date is faked, so real timers keep running. The text has no zone and is read as local time,
// like the hours expected below.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-06-15T10:00:00') }))

let sonId = 0
/**
 * The overrides are spread last and so win over the template. The cast lets a lead lack fields
 * such as gorusmeNotCount.
 */
const lead = (ek: object = {}) =>
  ({ id: ++sonId, ad: 'Ayşe', soyad: 'Kaya', telefon: '0544 310 0000', durumu: 3, createDate: '2026-06-01 09:00:00', callCount: 1, donulecekSayisi: 0, ...ek }) as LeadSatir // prettier-ignore
const plan = (planAt: string) => ({ sonFollowUp: { planAt } })
const idler = (leadler: readonly LeadSatir[]) => leadler.map((l) => l.id)

it.each([
  [{ durumu: 3 }, true],
  [{ durumu: 3, ...plan('2026-06-20 10:00:00') }, false],
  [{ durumu: 1 }, true],
  [{ durumu: 10 }, false],
  [{ durumu: 4 }, false],
  [{ durumu: 2 }, true],
  [{ durumu: 2, sonRandevu: { durum: 'B' } }, false],
  [{ durumu: 2, sonRandevu: { durum: 'A' } }, true],
])('knows whether somebody has planned how to go on: %o', (ek, sonuc) => {
  expect(hatirlatmasizMi(lead(ek))).toBe(sonuc)
})

it('narrows and orders the columns each by its own choice', () => {
  const suzgec: PanoSuzgeci = { sube: null, durum: null, gelis: null, anlasma: null }
  const kolon = (kod: string) => KOLONLAR.find((k) => k.kod === kod)!
  const subeli = { sube: { rumuz: 'KDK' } }
  const [randevusuz, gelen] = [lead({ durumu: 2 }), lead({ durumu: 2, sonRandevu: { durum: 'R' }, ...subeli })]
  // A missing anlasmaDurumu counts as 1. The column puts 3 first, then 2, then the rest, which is
  // exactly this list reversed.
  const klinikte = [undefined, 2, 3].map((anlasmaDurumu) => lead({ durumu: 7, hastaJson: { anlasmaDurumu } }))
  const hepsi = [randevusuz, gelen, ...klinikte]
  // A lead without an appointment counts as 'B', so it stays while the one with 'R' drops out.
  expect(idler(kolonLeadleri(hepsi, kolon('2'), { ...suzgec, gelis: 'B' }))).toEqual([randevusuz.id])
  expect(idler(kolonLeadleri(hepsi, kolon('2'), { ...suzgec, sube: '?' }))).toEqual([randevusuz.id])
  expect(idler(kolonLeadleri(hepsi, kolon('7'), suzgec))).toEqual(idler([...klinikte].reverse()))
  expect(idler(kolonLeadleri(hepsi, kolon('7'), { ...suzgec, anlasma: 1 }))).toEqual([klinikte[0].id])
})

it('names close days and writes the others', () => {
  // Calendar days decide, not hours: 23:59 is only ten hours back and yet "Dün". The year appears
  // only when it isn't the current one.
  expect(['2026-06-15 08:05:00', '2026-06-14 23:59:00', '2026-01-02 10:00:00', '2025-12-31 10:00:00'].map(panoKayitZamani)).toEqual(['Bugün 08:05', 'Dün 23:59', '02.01 10:00', '31.12.25 10:00']) // prettier-ignore
  const sayiVeBos = [new Date('2026-06-15T08:05:00').getTime(), null] as unknown as string[]
  // Moments may also arrive as milliseconds or null, whatever the declared type says.
  expect(sayiVeBos.map(panoKayitZamani)).toEqual(['Bugün 08:05', ''])
  expect(['2026-06-16 00:10:00', '2026-06-14 10:00:00', null].map(aramaZamani)).toEqual([
    'Yarın 00:10',
    '14.06.2026 10:00',
    '',
  ])
})

describe('the filters of the table', () => {
  const isil = lead({ ad: 'IŞIL', durumu: 4, gecerliOlumsuzNedeni: false })
  const planli = lead(plan('2026-06-20 10:00:00'))
  const klinikte = lead({ durumu: 7, hastaJson: { anlasmaDurumu: 1 }, telefon: '05329998877' })
  it.each([
    [{ ara: 'ışıl' }, [isil]],
    [{ ara: 'isil' }, []],
    [{ ara: '0532 999' }, [klinikte]],
    [{ ara: ' ' }, [isil, planli, klinikte]],
    [{ durum: '46' }, [isil]],
    [{ durum: 7 }, [klinikte]],
    [{ arama: 'var' }, [planli]],
    [{ arama: 'yok' }, []],
    [{ klinik: 1 }, [klinikte]],
    [{ supheli: 'suphe' }, [isil]],
  ] as const)('%o', (secim, kalan) => {
    expect(idler(suz([isil, planli, klinikte], { ...bosSuzgec(), ...secim }))).toEqual(idler(kalan))
  })
})

describe('the leads that are analysed', () => {
  const simdi = new Date('2026-06-15T10:00:00')
  it('scores status, delay, missing calls and missed call-backs', () => {
    // 70 for status 8, 20 for the delay (3.5 days round up to 4, times 5), 20 for no calls and 10
    // for at least 3 missed call-backs make 120.
    const gecikmis = lead({ durumu: 8, callCount: 0, donulecekSayisi: 4, ...plan('2026-06-11 22:00:00') })
    expect(oncelikSkoru(gecikmis, simdi)).toBe(120)
    // The delay is capped at 50 points, so 40 + 50 = 90.
    expect(oncelikSkoru(lead({ durumu: 5, ...plan('2026-01-01 10:00:00') }), simdi)).toBe(90)
    expect(oncelikSkoru(lead({ durumu: 2, ...plan('2026-06-15 16:00:00') }), simdi)).toBe(20)
  })
  it('are the 150 most pressing ones that are due, without surname or phone', () => {
    const disarida = [0, 1, 4, 6, 7, 9].map((durumu) => lead({ durumu }))
    const yarin = lead({ sonFollowUp: { planAt: new Date('2026-06-16T09:00:00').getTime() } })
    // These score 20 each and the ten below 70, so the ten come first and 140 of these fill the
    // 150 places. Equal scores keep their incoming order.
    const az = Array.from({ length: 149 }, () => lead({ durumu: 2 }))
    const cok = Array.from({ length: 10 }, () => lead({ durumu: 8 }))
    const giden = analizEdilecekler([...disarida, yarin, ...az, ...cok], simdi)
    expect(giden.map((l) => l.id)).toEqual(idler([...cok, ...az.slice(0, 140)]))
    expect(JSON.stringify(giden)).not.toMatch(/Kaya|0544/)
  })
})
