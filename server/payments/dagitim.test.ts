/*
 * Checks how a patient's money is spread over planned instalments. The first table calls
 * `istenenTaksitler` directly on three bare lines; the rest sends plans, payments, postponements
 * and deletions through the API client and then reads the lines back from the store. Helpers pick
 * a line or payment by its position at the moment of the call, so the order of steps within a case
 * matters. After the steps, the cases compare paid, left and state of the lines, and mostly also
 * how far the plan is from the debt.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { girisYap, sunucuKur, type Sunucu } from '../../test/ekran'
import { planFarki, planliOdenmemis, vadesiGecenler } from '../../src/payments/taksit/taksit'
import { api } from '../../src/shared/api'
import { topla } from '../../src/shared/liste/liste'
import { hastaBorcu } from './borc'
import type { Depo } from '../store'
import { istenenTaksitler } from './dagitim'
import type { PlanlananOdemeKaydi } from './tablolar'
import { hastaTaksitleri, yeniTaksit } from './taksitKaydi'

/** Owes 27.000 ₺, planned in three parts of which the first two are late. */
const HASTA = 1004
/**
 * `planla` takes these days by position, so one call can plan three lines at most, and a second
 * call starts at the first day again.
 */
const GUNLER = ['2026-06-01', '2026-06-10', '2026-07-10']

/**
 * Built anew before each case, because the cases write to the store, some of them straight into
 * its records.
 */
let s: Sunucu
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('mudur', 1)
})
const gonder = (yol: string, govde: object = {}) => api.post(`/api/v2/klinik/${yol}`, govde)
/**
 * Lines that ask for nothing are missing here, so a position isn't an index into the stored plan.
 */
const satirlar = () => hastaTaksitleri(s.depo, HASTA)
const borc = () => hastaBorcu(s.depo, HASTA).kalan
/**
 * The demo data gives this patient no treatment payments, so position 0 is the first one that the
 * case itself has entered.
 */
const odemeler = () => s.depo.odemeler.filter((o) => o.hastaId === HASTA)

const planla = (...tutarlar: number[]) =>
  gonder(`hasta/${HASTA}/planlanan-odeme-toplu`, {
    items: tutarlar.map((miktar, i) => ({ tarih: GUNLER[i], miktar, odemeTipi: 1 })),
  })
const ortak = { odemeTarihi: '2026-06-15', odemeTurId: 1, tedaviTip: 2, doktorId: 11, aciklama: '' }
const ode = (miktar: number) => gonder(`hasta/${HASTA}/odeme-ekle`, { ...ortak, miktar, kesintiMiktar: 0 })
/**
 * Sends the shared fields and what the case changes. The case that moves a payment to another line
 * sends no `miktar` and expects the 15.000 ₺ to stay.
 */
const odemeDegistir = (sira: number, ek: object) => gonder(`odeme/${odemeler()[sira].id}/guncelle`, { ...ortak, ...ek })
const odemeSil = (sira: number) => gonder(`odeme/${odemeler()[sira].id}/sil`)
const taksitSil = (sira: number) => gonder(`planlanan-odeme/${satirlar()[sira].id}/sil`)
const ertele = (sira: number, yeniTarih: string) =>
  gonder(`tahsilat/detay/${satirlar()[sira].id}/kismi-ertele`, { yeniTarih, aciklama: 'Maaş günü' })

describe('what is asked for of each line', () => {
  /** Three instalments of 9.000 ₺, with ids 1 to 3. */
  const anlasilan = (ek: Partial<PlanlananOdemeKaydi>[] = []) => {
    // Only these two members are filled in. The id comes from the list's length, so a line has to
    // be in the list before the next one is made.
    const depo = { yeniId: () => depo.planlananOdemeler.length + 1, planlananOdemeler: [] as PlanlananOdemeKaydi[] }
    ;['2026-06-20', '2026-07-20', '2026-08-20'].forEach((tarih, i) =>
      yeniTaksit(depo as unknown as Depo, { hastaId: HASTA, tarih, miktar: 9000, ...ek[i] }),
    )
    return depo.planlananOdemeler
  }
  const HEPSI = ['1 9000 0 9000 1', '2 9000 0 9000 1', '3 9000 0 9000 1']

  /** Money by the line it is booked against, debt, then each line's id, amount, paid, left and state. */
  it.each<[string, Record<number, number>, number, string[], planDisi?: number, ek?: object[]]>([
    ['all of it, while it is owed', {}, 27000, HEPSI],
    ['no more where the debt is larger', {}, 30000, HEPSI],
    ['less of the last ones when less is owed', {}, 12000, [HEPSI[0], '2 3000 0 3000 1']],
    [
      'less of what was agreed last, though it is due first',
      {},
      12000,
      ['1 9000 0 9000 1', '2 3000 0 3000 1'],
      0,
      [{}, {}, { tarih: '2026-06-10' }],
    ],
    [
      'nothing of it from money that pays for the others',
      { 1: 12000 },
      6000,
      ['1 9000 9000 0 0', '2 9000 3000 6000 8'],
      0,
      [{}, {}, { tarih: '2026-06-10' }],
    ],
    [
      'less of the others before what was postponed',
      {},
      12000,
      ['1 9000 0 0 7', '3 9000 0 9000 1', '2 3000 0 3000 1'],
      0,
      [{ ertelenenAyni: 9000 }, {}, { tarih: '2026-06-25', oncekiDetayId: 1 }],
    ],
    ['nothing without a debt', {}, 0, []],
    ['nothing beyond what was paid', { 1: 4000 }, 0, ['1 4000 4000 0 0']],
    ['the rest after a larger payment', { 1: 12000 }, 15000, ['1 9000 9000 0 0', '2 9000 3000 6000 8', HEPSI[2]]],
    ['the rest of an earlier one', { 3: 12000 }, 15000, ['1 9000 3000 6000 8', HEPSI[1], '3 9000 9000 0 0']],
    ['all, though more was paid outside the plan', { 1: 10000 }, 18000, ['1 9000 9000 0 0', ...HEPSI.slice(1)], 1000],
    [
      'less where such money pays before the last ones fall',
      { 1: 10000 },
      16500,
      ['1 9000 9000 0 0', '2 9000 1000 8000 8', '3 8500 0 8500 1'],
      1000,
    ],
    ['less after a payment on a deleted one', { 99: 9000 }, 18000, ['1 9000 9000 0 0', ...HEPSI.slice(1)]],
    [
      'nothing where it was settled by hand',
      {},
      9000,
      ['1 9000 9000 0 0', '2 9000 0 0 2', HEPSI[2]],
      0,
      [{ gercekDurum: 0 }, { gercekDurum: 2 }],
    ],
    [
      'nothing of what was postponed from it',
      { 1: 2000 },
      5000,
      ['1 9000 2000 0 0', '2 5000 0 5000 1'],
      0,
      [{ ertelenenAyni: 7000 }],
    ],
  ])('%s', (_ad, alinan, borc, beklenen, planDisi = 0, ek = []) => {
    // Object keys are strings, while the lines are looked up by numeric id: without `Number` no
    // money would be found for its line.
    const alinanlar = new Map(Object.entries(alinan).map(([id, tutar]) => [Number(id), tutar]))
    const { taksitler } = istenenTaksitler(anlasilan(ek), { alinanlar, planDisi, borc })
    expect(taksitler.map((t) => [t.satir.id, t.miktar, t.odenenMiktar, t.kalan, t.gercekDurum].join(' '))).toEqual(
      beklenen,
    )
  })
})

/** Paid, left and state of each line, then how many are late and how far the plan is from the debt. */
type Beklenen = [satirlar: [odenen: number, kalan: number, durum: number][], geciken: number, fark: number]

/**
 * The steps are functions because they may run only after the plan of three times 9.000 ₺ exists.
 * That plan equals the debt, so a difference other than 0 comes from the steps.
 */
const DURUMLAR: [string, () => Promise<unknown>, Beklenen][] = [
  [
    'covers the next lines by date',
    () => ode(15000),
    [
      [
        [9000, 0, 0],
        [6000, 3000, 8],
        [0, 9000, 1],
      ],
      0,
      0,
    ],
  ],
  [
    'pays off everything at once',
    () => ode(27000),
    [
      [
        [9000, 0, 0],
        [9000, 0, 0],
        [9000, 0, 0],
      ],
      0,
      0,
    ],
  ],
  [
    'leaves room for what is paid next',
    async () => {
      await ode(15000)
      await ode(5000)
    },
    [
      [
        [9000, 0, 0],
        [9000, 0, 0],
        [2000, 7000, 8],
      ],
      0,
      0,
    ],
  ],
  [
    'frees the lines when it is deleted',
    async () => {
      await ode(15000)
      await odemeSil(0)
    },
    [
      [
        [0, 9000, 1],
        [0, 9000, 1],
        [0, 9000, 1],
      ],
      2,
      0,
    ],
  ],
  [
    'frees only its own part',
    async () => {
      await ode(15000)
      await ode(5000)
      await odemeSil(0)
    },
    // The later payment stays where it was booked, and its own line needs all of it.
    [
      [
        [0, 9000, 1],
        [5000, 4000, 8],
        [0, 9000, 1],
      ],
      1,
      0,
    ],
  ],
  [
    'follows a corrected amount, up and down',
    async () => {
      await ode(9000)
      await odemeDegistir(0, { miktar: 20000 })
      await odemeDegistir(0, { miktar: 12000 })
    },
    [
      [
        [9000, 0, 0],
        [3000, 6000, 8],
        [0, 9000, 1],
      ],
      0,
      0,
    ],
  ],
  [
    'covers earlier lines when it is booked against the last one',
    async () => {
      await ode(15000)
      await odemeDegistir(0, { odemePlaniDetayId: satirlar()[2].id })
    },
    [
      [
        [6000, 3000, 8],
        [0, 9000, 1],
        [9000, 0, 0],
      ],
      1,
      0,
    ],
  ],
  [
    'stays with a line whose rest was postponed within the month',
    async () => {
      await ode(15000)
      await ertele(1, '2026-06-25')
    },
    [
      [
        [9000, 0, 0],
        [6000, 0, 0],
        [0, 3000, 1],
        [0, 9000, 1],
      ],
      0,
      0,
    ],
  ],
  [
    'stays with a line whose rest went into a later month',
    async () => {
      await ode(15000)
      await ertele(1, '2026-07-05')
    },
    [
      [
        [9000, 0, 0],
        [6000, 0, 2],
        [0, 3000, 1],
        [0, 9000, 1],
      ],
      0,
      0,
    ],
  ],
  [
    'opens such a line again when it is deleted',
    async () => {
      await ode(15000)
      await ertele(1, '2026-07-05')
      await odemeSil(0)
    },
    [
      [
        [0, 9000, 1],
        [0, 6000, 1],
        [0, 3000, 1],
        [0, 9000, 1],
      ],
      2,
      0,
    ],
  ],
  [
    'goes on covering other lines when its own is deleted',
    async () => {
      await ode(15000)
      // The payment stays booked against the deleted line. With 12.000 ₺ owed and 18.000 ₺ asked
      // for, 6.000 ₺ of it have to cover what is left.
      await taksitSil(0)
    },
    [
      [
        [6000, 3000, 8],
        [0, 9000, 1],
      ],
      0,
      0,
    ],
  ],
  [
    'covers other lines by a later correction, though its own is deleted',
    async () => {
      await ode(4000)
      await taksitSil(0)
      // The first 4.000 ₺ stay out of the plan, and the 10.000 ₺ added now cover lines. That
      // leaves 8.000 ₺ planned against a debt of 13.000 ₺.
      await odemeDegistir(0, { miktar: 14000 })
    },
    [
      [
        [9000, 0, 0],
        [1000, 8000, 8],
      ],
      0,
      5000,
    ],
  ],
  [
    'stays with a covered line that is deleted, whose rest is left unplanned',
    async () => {
      await ode(15000)
      // The 6.000 ₺ on this line don't move on to the last one, so 9.000 ₺ stay planned against a
      // debt of 12.000 ₺.
      await taksitSil(1)
    },
    [
      [
        [9000, 0, 0],
        [0, 9000, 1],
      ],
      0,
      3000,
    ],
  ],
  [
    'beyond the whole plan stays out of what is planned afterwards, also when it is deleted and entered again',
    async () => {
      // Deletes from the end, so that the positions of the earlier lines don't shift.
      await taksitSil(2)
      await taksitSil(1)
      await ode(10000)
      // Fills the debt of 17.000 ₺ exactly, without the 1.000 ₺ that were paid beyond the first
      // line. Both new lines are due on past days.
      await planla(9000, 8000)
      await odemeSil(0)
      await ode(10000)
    },
    [
      [
        [9000, 0, 0],
        [0, 9000, 1],
        [0, 8000, 1],
      ],
      2,
      0,
    ],
  ],
]
it.each(DURUMLAR)('a payment beyond its instalment %s', async (_ad, yap, [beklenen, geciken, fark]) => {
  await planla(9000, 9000, 9000)
  await yap()
  const son = satirlar()
  expect(son.map((t) => [t.odenenMiktar, t.kalan, t.gercekDurum])).toEqual(beklenen)
  // A partly paid line isn't expected among the late ones, even when its day has passed.
  expect(vadesiGecenler(son).adet).toBe(geciken)
  expect(planFarki(borc(), son)).toBe(fark)
  // An amount splits without rest into paid, postponed and left, as in 6.000 + 3.000 + 0 + 0 =
  // 9.000.
  for (const t of son) expect(t.odenenMiktar + t.ertelenenAyni + t.ertelenenSonraki + t.kalan!).toBe(t.miktar)
  // Holds without a filter only because closed lines show nothing left.
  expect(topla(son, (t) => t.kalan)).toBe(planliOdenmemis(son))
})

it('pays for lines that are marked as late or to act on, like for any other', async () => {
  await planla(9000, 9000, 9000)
  const [gecikmis, aksiyon] = s.depo.planlananOdemeler.filter((t) => t.hastaId === HASTA)
  // Set in the store itself, as a stored decision that no payment has caused.
  gecikmis.gercekDurum = 3
  aksiyon.gercekDurum = 4
  expect(planFarki(borc(), satirlar())).toBe(0)
  await ode(12000)
  expect(satirlar().map((t) => [t.odenenMiktar, t.gercekDurum])).toEqual([
    [9000, 0],
    [3000, 8],
    [0, 1],
  ])
  expect(planFarki(borc(), satirlar())).toBe(0)
  await odemeSil(0)
  // The marks come back, so the payment may only cover them in what is read and must not overwrite
  // them.
  expect(satirlar().map((t) => t.gercekDurum)).toEqual([3, 4, 1])
})

it('money that found no line pays for none of those planned afterwards', async () => {
  await planla(27000)
  const [satir] = s.depo.planlananOdemeler.filter((t) => t.hastaId === HASTA)
  // Lowers the line behind the plan's back: 18.000 ₺ of the debt are now unplanned, and a payment
  // can exceed all lines.
  satir.miktar = 9000
  await ode(12000)
  expect(planFarki(borc(), satirlar())).toBe(15000)
  await planla(15000)
  expect(satirlar().map((t) => [t.odenenMiktar, t.kalan])).toEqual([
    [9000, 0],
    [0, 15000],
  ])
  expect(planFarki(borc(), satirlar())).toBe(0)
  // What it is raised by since was planned, and is covered.
  await odemeDegistir(0, { miktar: 14000 })
  // Of the 5.000 ₺ beyond the first line, 3.000 ₺ stay out and 2.000 ₺ reach the second: 15.000 −
  // 2.000 = 13.000, the same as 27.000 − 14.000.
  expect([borc(), planliOdenmemis(satirlar())]).toEqual([13000, 13000])
})

it('money that covers other lines is not left over for a new plan', async () => {
  await planla(4000, 11000, 12000)
  await ode(5000)
  await ode(3000)
  // Opens a gap of 2.000 ₺: 7.000 ₺ and 10.000 ₺ are left on the lines, while 19.000 ₺ are owed.
  // The next plan fills it.
  s.depo.planlananOdemeler.findLast((t) => t.hastaId === HASTA)!.miktar = 10000
  await planla(2000)
  expect(planFarki(borc(), satirlar())).toBe(0)
  await odemeSil(0)
  // Without the 5.000 ₺ the debt is 24.000 ₺, and the lines ask for 4.000 + 8.000 + 10.000 +
  // 2.000.
  expect(planFarki(borc(), satirlar())).toBe(0)
})
