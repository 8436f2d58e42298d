/*
 * Drives the collection endpoints through the HTTP client against a server set up anew for each
 * test, and compares what the screens report. The first group carries the main rule: summary,
 * calendar, lists and chips must give the same sums before and after any of the listed events. The
 * others check the calendar's rows, the states of an instalment, the making of the month's list,
 * the rights of the roles and the demo data. Most tests log in first, act through gonder and its
 * shortcuts, and then read again through al. The store behind s is used directly to find
 * instalments and to prepare cases.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { girisYap, sunucuKur, type Sunucu } from '../../../test/ekran'
import type {
  AyBasiOnizleme,
  BorcluOnizleme,
  ChipHasta,
  TahsilatChip,
  TahsilatHastaDetay,
  TahsilatListesi,
  TahsilatOzet,
  TahsilatTakvim,
  TakvimSatiri,
} from '../../../src/payments/tahsilat/types'
import { api } from '../../../src/shared/api'
import { topla } from '../../../src/shared/liste/liste'
import { buAyinListesi, hastaTaksitleri, yeniTaksit } from '../taksitKaydi'

/** Branch 1, on the list: instalments of 5.000 ₺ yesterday, today and tomorrow, the rest next month. */
const VADELI = 1801
/** On the list; one line stands next to today, everything else in the next month. */
const YENI_BORCLU = 1809
/**
 * Default period of reads and writes. Callers spread their own values after it, so a test can
 * replace just the month or the branch.
 */
const HAZIRAN = { ay: 6, yil: 2026 }

let s: Sunucu
// Vitest takes a function returned from beforeEach for a clean-up step; void keeps the assigned
// value from being returned.
beforeEach(() => void (s = sunucuKur()))

const yol = (ad: string) => `/api/v2/klinik/tahsilat/${ad}`
/**
 * Rejects on an error status, unlike gonder, so a failed read ends the test at once.
 */
const al = async <T>(ad: string, params: object = {}) =>
  (await api.get<T>(yol(ad), { params: { subeId: 1, ...HAZIRAN, ...params } })).data
const gonder = async (adres: string, govde: object = {}) => {
  // validateStatus accepts every status, so a refusal does not throw. It comes back as text that
  // begins with its code, such as "409 ...", and the tests match on that; a success gives the bare
  // data.
  const { status, data } = await api.post(adres, govde, { validateStatus: () => true })
  return status === 200 ? data : `${status} ${data}`
}
/**
 * Looks the instalment up by the date it has at the time of the call. After a move it must be
 * asked for by its new day, or by an id read earlier. With two lines on one day the first is
 * returned.
 */
const satir = (gun: string, hastaId = VADELI) => hastaTaksitleri(s.depo, hastaId).find((t) => t.tarih === gun)!
/**
 * Names no instalment; the server spreads the money from the earliest open line on. 7.000 settles
 * the 14th and leaves 3.000 of 5.000 open on the 15th.
 */
const ode = (miktar: number, hastaId = VADELI) =>
  gonder(`/api/v2/klinik/hasta/${hastaId}/odeme-ekle`, {
    odemeTarihi: '2026-06-15',
    odemeTurId: 1,
    tedaviTip: 2,
    doktorId: 11,
    miktar,
    kesintiMiktar: 0,
  })
const ertele = (id: number, yeniTarih: string) =>
  gonder(yol(`detay/${id}/kismi-ertele`), { yeniTarih, aciklama: 'Maaş günü' })

/**
 * Sends the full 5.000 as the amount also when part of the line is paid.
 */
const yeniGun = (id: number, tarih: string) =>
  gonder(yol(`detay/${id}/guncelle`), { tarih, miktar: 5000, odemeTipi: 1, aciklama: '' })

describe('the figures of all screens agree', () => {
  // Reads the same month through four endpoints and the chips, checks that they agree, and returns
  // the summary, so that a test can compare two moments. The params go to every request; a filter
  // therefore has to hold on all screens alike.
  async function karsilastir(params: object = {}) {
    const chip = async (tip: TahsilatChip) => {
      const satirlar = await al<ChipHasta[]>('chip-hastalar', { ...params, tip })
      return [topla(satirlar, (h) => h.miktar), topla(satirlar, (h) => h.blokede)]
    }
    const ozet = await al<Required<TahsilatOzet>>('ozet', params)
    const takvim = await al<TahsilatTakvim>('takvim', params)
    const liste = await al<TahsilatListesi>('borclu-liste', params)
    const yeni = await al<TahsilatListesi>('borclu-yeni', params)
    const rom = liste.hastalar.filter((h) => !h.ortodontiVarMi)
    const gunler = (ad: 'romOdenenToplam' | 'ertelenenOut' | 'failOut') => topla(takvim.gunler, (g) => g[ad])

    // The calendar carries the whole summary, so each field of it must come back there with the
    // same value.
    expect(takvim).toMatchObject(ozet)
    // Collected money by three ways: the chip's rows, the days of the calendar, and the rows of
    // the list without orthodontic patients. Blocked money is compared for the chip alone.
    expect([await chip('ROMTAHSILAT'), gunler('romOdenenToplam'), topla(rom, (h) => h.buAyTahsilat)]).toEqual([
      [ozet.aylikOdenenToplam, ozet.aylikBlokede],
      ozet.aylikOdenenToplam,
      liste.buAyOdenen,
    ])
    // The chips for opening and active debt leave out orthodontic patients, hence the subtraction.
    // The second element is 0 because these chips give no blocked amount.
    expect([await chip('AYBASI'), await chip('AKTIF'), await chip('ROMHEDEF'), await chip('KESINDONEN')]).toEqual([
      [ozet.ayBasiAktifBorc - ozet.ayBasiOrtoBorc, 0],
      [ozet.subeAktifBorc - ozet.subeAktifBorcOrto, 0],
      [topla(liste.hastalar, (h) => h.romHedef), 0],
      [ozet.kesinDonenAyBasiBorc, 0],
    ])
    expect(await chip('YENIBORC')).toEqual([topla(yeni.hastalar, (h) => h.kalanBorc), 0])
    expect(await chip('YENITAHSILAT')).toEqual([yeni.buAyOdenen, yeni.buAyBlokede])
    // The debtors on the list and those outside it together make up the branch's whole debt; a
    // patient found in both lists, or in neither, would break the second sum.
    expect([
      topla(liste.hastalar, (h) => h.kalanBorc),
      topla([...liste.hastalar, ...yeni.hastalar], (h) => h.kalanBorc),
      topla(rom, (h) => h.buAyPlanliKalan),
      topla(rom, (h) => h.sonrakiPlanliKalan),
      gunler('ertelenenOut'),
      gunler('failOut'),
    ]).toEqual([
      ozet.kalanBorcToplam,
      ozet.subeAktifBorc,
      ozet.aylikBekleyenPlan,
      ozet.aylikSonrakiPlan,
      ozet.aylikErtelenenOut,
      ozet.aylikFailOut,
    ])
    return ozet
  }
  // Name, action and the figures that must change, with the difference. Whatever is not named must
  // stay as it was. The change without orthodontics is left out here, as the test derives it.
  const OLAYLAR: [string, () => Promise<unknown>, Partial<TahsilatOzet>][] = [
    [
      'a payment',
      () => ode(7000),
      { aylikOdenenToplam: 7000, kalanBorcToplam: -7000, subeAktifBorc: -7000, aylikBekleyenPlan: -7000 },
    ],
    ['a payment from outside the list', () => ode(1000, YENI_BORCLU), { subeAktifBorc: -1000 }],
    [
      'a postponement within the month',
      () => ertele(satir('2026-06-15').id, '2026-06-20'),
      { aylikErtelenenOut: 5000 },
    ],
    [
      'a postponement into the next month',
      () => ertele(satir('2026-06-15').id, '2026-07-02'),
      { aylikFailOut: 5000, aylikBekleyenPlan: -5000, aylikSonrakiPlan: 5000 },
    ],
    [
      'a rollover',
      () =>
        gonder(yol('detay/rollover'), {
          detayId: satir('2026-06-16').id,
          yeniTarih: '2026-07-04',
          aciklama: 'Yurt dışında',
        }),
      { aylikFailOut: 5000, aylikBekleyenPlan: -5000, aylikSonrakiPlan: 5000 },
    ],
    [
      'a new day for a partly paid instalment',
      async () => {
        // 5.000 settles the 14th and 2.000 goes to the 15th. The move then takes just the open
        // 3.000 to July, so this month's open plan falls by 7.000 + 3.000 = 10.000 and the next
        // month's rises by 3.000.
        for (const miktar of [5000, 2000]) await ode(miktar)
        return yeniGun(satir('2026-06-15').id, '2026-07-03')
      },
      {
        aylikOdenenToplam: 7000,
        kalanBorcToplam: -7000,
        subeAktifBorc: -7000,
        aylikFailOut: 3000,
        aylikBekleyenPlan: -10000,
        aylikSonrakiPlan: 3000,
      },
    ],
    [
      'a new day for a postponed instalment',
      async () => {
        // The same 5.000 leaves twice, first the 15th within June and then the 20th for July. It
        // counts once as postponed and once as failed, but lowers the open plan a single time.
        await ertele(satir('2026-06-15').id, '2026-06-20')
        return yeniGun(satir('2026-06-20').id, '2026-07-03')
      },
      { aylikErtelenenOut: 5000, aylikFailOut: 5000, aylikBekleyenPlan: -5000, aylikSonrakiPlan: 5000 },
    ],
    [
      'a failure marked by hand',
      () => gonder(yol('detay/durum'), { detayId: satir('2026-06-14').id, durum: 2 }),
      { aylikFailOut: 5000, aylikBekleyenPlan: -5000 },
    ],
  ]

  it.each(OLAYLAR)('before and after %s', async (_ad, yap, degisen) => {
    await girisYap('mudur', 1)
    const once = await karsilastir()
    // An action that was refused would give a text beginning with a digit; without this check it
    // would show up just as a missing difference.
    expect(String(await yap())).not.toMatch(/^\d/)
    const sonra = await karsilastir()
    // Differences of zero are dropped before the comparison, so a figure that moved without being
    // named in the table makes the test fail.
    const fark = Object.entries(sonra)
      .map(([ad, tutar]) => [ad, tutar - once[ad as keyof TahsilatOzet]!] as const)
      .filter(([, f]) => f)
    // The patient who pays is not an orthodontic one, so the debt without orthodontics falls by
    // the same amount as the total.
    expect(Object.fromEntries(fark)).toEqual({
      ...degisen,
      ...('kalanBorcToplam' in degisen && { kalanBorcOrtoHaric: degisen.kalanBorcToplam }),
    })
  })

  it.each([
    ['moved to another branch', (id: number) => gonder(`/api/v2/klinik/hasta/${id}/sube-guncelle`, { subeId: 2 })],
    ['deleted', (id: number) => gonder(`/api/v2/klinik/hasta/${id}/sil`)],
  ])('when a patient is %s: money and settled instalments stay, the debt does not', async (_ad, yap) => {
    await girisYap('mudur', 1)
    // Prepares one line of each kind. 7.000 settles the 14th and leaves 3.000 on the 15th; the
    // 16th goes to July, where its 5.000 joins 45.000 already planned. These are the 3.000 and
    // 50.000 that vanish from the plans below.
    await ode(7000)
    await ertele(satir('2026-06-16').id, '2026-07-02')
    const [once, digeri] = [await karsilastir(), await karsilastir({ subeId: 2 })]
    // Read before the patient leaves, since the debt is what the expected figures are reduced by.
    const { kalanBorc } = (await al<TahsilatListesi>('borclu-liste', { hastaId: VADELI })).hastalar[0]
    expect(String(await yap(VADELI))).not.toMatch(/^\d/)
    // Tells the two cases apart by the store: after the move the patient belongs to branch 2,
    // after the deletion to no new branch.
    const tasindi = s.depo.hastalar.find((h) => h.id === VADELI)!.subeId === 2
    expect(await karsilastir()).toEqual({
      ...once,
      kalanBorcToplam: once.kalanBorcToplam - kalanBorc,
      kalanBorcOrtoHaric: once.kalanBorcOrtoHaric - kalanBorc,
      subeAktifBorc: once.subeAktifBorc - kalanBorc,
      aylikBekleyenPlan: once.aylikBekleyenPlan - 3000,
      aylikSonrakiPlan: once.aylikSonrakiPlan - 50000,
    })
    // The new branch gains the debt in its active total alone. Its list was made without this
    // patient, so the figures that rest on the list stay.
    const subeAktifBorc = digeri.subeAktifBorc + (tasindi ? kalanBorc : 0)
    expect(await karsilastir({ subeId: 2 })).toEqual({ ...digeri, subeAktifBorc })
  })

  // Moments where a slip in the date would show: ten minutes into a month, ten minutes before the
  // year ends, and the last day of February.
  it.each(['2026-07-01T00:10', '2026-12-31T23:50', '2027-02-28T09:00'])(
    'on %s, this month and the last',
    async (an) => {
      // Replaces the server from beforeEach, so the login has to come after it.
      s = sunucuKur(an)
      await girisYap('mudur', 1)
      // Just the first two parts are used; the third still holds the time and is no number.
      const [yil, ay] = an.split('-').map(Number)
      for (const subeId of [1, 2, 3]) {
        const buAy = await karsilastir({ subeId, yil, ay })
        const gecenAy = await karsilastir({ subeId, ...(ay === 1 ? { yil: yil - 1, ay: 12 } : { yil, ay: ay - 1 }) })
        // Without patients all sums would agree at zero and prove nothing.
        expect(Math.min(buAy.hastaAdet, gecenAy.hastaAdet)).toBeGreaterThan(0)
      }
    },
  )

  it('for one doctor, for the own patients, and where there is no list', async () => {
    await girisYap('mudur', 1)
    const { hekimListesi } = await al<TahsilatListesi>('borclu-liste')
    const hepsi = (await karsilastir()).hastaAdet
    const adetler = []
    // Patients without a doctor are a group of their own, with a null name in the list and
    // '__bos__' as the filter value.
    for (const { ad } of hekimListesi) adetler.push((await karsilastir({ hekimAd: ad ?? '__bos__' })).hastaAdet)
    // The counts match one by one, and their sum equals the whole list: no patient stands under
    // two doctors or under none.
    expect([adetler, topla(adetler, Number)]).toEqual([hekimListesi.map((h) => h.count), hepsi])
    // The other doctors' chips stay while one is chosen.
    expect((await al<TahsilatListesi>('borclu-liste', { hekimAd: hekimListesi[0].ad })).hekimListesi).toEqual(
      hekimListesi,
    )

    // This branch has no list for the month. Figures that rest on the list are 0, while the active
    // debt, taken from all patients, is not.
    const bos = await al<TahsilatOzet>('ozet', { subeId: 380185 })
    expect(bos).toMatchObject({ hastaAdet: 0, kalanBorcToplam: 0 })
    expect(bos.subeAktifBorc).toBeGreaterThan(0)
    expect(await al('takvim', { subeId: 380185 })).toMatchObject({ snapshotYok: 1, gunler: [] })

    // The doctor's login narrows the account without a filter in the request. The upper bound
    // shows that it does, the lower one that the screens agree on more than an empty result.
    await girisYap('doktor')
    const kendi = await karsilastir()
    expect(kendi.hastaAdet).toBeLessThan(hepsi)
    expect(kendi.hastaAdet).toBeGreaterThan(0)
  })
})

describe('the calendar', () => {
  /** Day, first plan, moved here, moved on, failed and still expected, of one patient alone. */
  async function gunler() {
    const { gunler } = await al<TahsilatTakvim>('takvim')
    // Other patients of the demo data have lines on the same days; without this filter the
    // expected rows would depend on them.
    const onunki = (liste: readonly TakvimSatiri[]) => liste.filter((t) => t.hastaId === VADELI)
    const toplam = (liste: readonly TakvimSatiri[]) => topla(onunki(liste), (t) => t.miktar)
    // The second, third and last columns are money; those for moved on and failed are numbers of
    // rows. Days on which all five are zero drop out, which keeps the expected tables short.
    return gunler
      .map((g) => [
        g.gun,
        toplam(g.planSatirlar),
        toplam(g.eklenenSatirlar),
        onunki(g.ertelendiSatirlar).length,
        onunki(g.failSatirlar).length,
        topla(onunki(g.bekleniyorSatirlar), (t) => t.kalan),
      ])
      .filter(([, ...degerler]) => degerler.some(Boolean))
  }
  beforeEach(() => girisYap('mudur', 1))
  // The untouched month, which the cases reuse for the days they do not change. The patient's
  // remaining line is in July and so has no row.
  const PLAN = [
    [14, 5000, 0, 0, 0, 5000],
    [15, 5000, 0, 0, 0, 5000],
    [16, 5000, 0, 0, 0, 5000],
  ]

  it.each([
    ['lists lines on their first day', async () => {}, PLAN],
    [
      'shows postponed money where it went, and counts its plan once',
      () => ertele(satir('2026-06-15').id, '2026-06-20'),
      [PLAN[0], [15, 5000, 0, 1, 0, 0], PLAN[2], [20, 0, 5000, 0, 0, 5000]],
    ],
    [
      'tells money that joined another instalment from that instalment',
      () => ertele(satir('2026-06-15').id, '2026-06-16'),
      [PLAN[0], [15, 5000, 0, 1, 0, 0], [16, 5000, 5000, 0, 0, 10000]],
    ],
    [
      'counts a line with a new date as postponed',
      () => yeniGun(satir('2026-06-15').id, '2026-06-21'),
      [PLAN[0], [15, 5000, 0, 1, 0, 0], PLAN[2], [21, 0, 5000, 0, 0, 5000]],
    ],
    [
      'and so it does one that was brought forward',
      () => yeniGun(satir('2026-06-16').id, '2026-06-12'),
      [[12, 0, 5000, 0, 0, 5000], PLAN[0], PLAN[1], [16, 5000, 0, 1, 0, 0]],
    ],
    [
      'counts postponed money with a new date as postponed again',
      async () => {
        // The second move starts from the line that the first one made. The 20th therefore shows
        // 5.000 that came in, one failed row and nothing expected, while the 15th keeps its own
        // postponement.
        await ertele(satir('2026-06-15').id, '2026-06-20')
        await yeniGun(satir('2026-06-20').id, '2026-07-03')
      },
      [PLAN[0], [15, 5000, 0, 1, 0, 0], PLAN[2], [20, 0, 5000, 0, 1, 0]],
    ],
    [
      'leaves a postponement on its day when the settled line gets a new date',
      async () => {
        // The id stays with the settled line on the 15th. Nothing is open on it any more, so its
        // new date must not pull along the 5.000 that already stands on the 20th.
        const { id } = satir('2026-06-15')
        await ertele(id, '2026-06-20')
        await yeniGun(id, '2026-07-03')
      },
      [PLAN[0], [15, 5000, 0, 1, 0, 0], PLAN[2], [20, 0, 5000, 0, 0, 5000]],
    ],
    [
      'and so it does with money that had joined another instalment',
      async () => {
        // The line of the 16th now holds 10.000, half of it its own. When it goes to July, both
        // halves leave as rows of their own, hence the 2 under failed.
        await ertele(satir('2026-06-15').id, '2026-06-16')
        await gonder(yol(`detay/${satir('2026-06-16').id}/guncelle`), { tarih: '2026-07-03', miktar: 10_000 })
      },
      [PLAN[0], [15, 5000, 0, 1, 0, 0], [16, 5000, 5000, 0, 2, 0]],
    ],
    [
      'leaves what was paid on its day when a line gets a new date',
      async () => {
        // The 15th has 2.000 paid when it moves, so 3.000 arrives on the 21st. The later 1.000
        // goes to the 16th, by then the earliest open line, and leaves 4.000 there.
        for (const miktar of [5000, 2000]) await ode(miktar)
        await yeniGun(satir('2026-06-15').id, '2026-06-21')
        await ode(1000)
      },
      [
        [14, 5000, 0, 0, 0, 0],
        [15, 5000, 0, 1, 0, 0],
        [16, 5000, 0, 0, 0, 4000],
        [21, 0, 3000, 0, 0, 3000],
      ],
    ],
    [
      'leaves out drafts',
      async () => void yeniTaksit(s.depo, { hastaId: VADELI, tarih: '2026-06-22', miktar: 900, gercekDurum: 6 }),
      PLAN,
    ],
  ] as [string, () => Promise<unknown>, number[][]][])('%s', async (_ad, yap, beklenen) => {
    await yap()
    expect(await gunler()).toEqual(beklenen)
  })

  it('names the payments that cover a line, also those booked against another one', async () => {
    // A single payment over two lines: 5.000 for the 14th, 3.000 for the 15th, nothing for the
    // 16th.
    await ode(8000)
    const { gunler } = await al<TahsilatTakvim>('takvim')
    // The calendar has an entry for each day of the month in order, so the 14th is at index 13.
    const odemeler = (gun: number) => gunler[gun - 1].planSatirlar.find((t) => t.hastaId === VADELI)!.odemeler
    expect([14, 15, 16].map((gun) => odemeler(gun).map((o) => o.miktar))).toEqual([[5000], [3000], []])
  })

  it('takes money from last month into the first plan, and gives it back', async () => {
    // These endpoints name the period donemAy and donemYil, so HAZIRAN does not fit here.
    const donem = { subeId: 1, donemAy: 6, donemYil: 2026 }
    const onizle = async () => (await api.get<AyBasiOnizleme>(yol('ay-basi-duzeltme/preview'), { params: donem })).data
    // Lines that came into June from an earlier month and still have money open. The dates are
    // compared as text, which works because they are written year first.
    const kayanlar = async () =>
      (await al<TahsilatTakvim>('takvim')).gunler
        .flatMap((g) => g.eklenenSatirlar)
        .filter((t) => t.durum !== 0 && t.kalan > 0.5 && t.orijinalTarih! < '2026-06-01')
        .map((t) => t.detayId)
        .sort()
    const { satirlar } = await onizle()
    const acik = satirlar.filter((t) => !t.onayliMi).map((t) => t.detayId)
    // More than one is needed: at the end one approval is taken back, and the others must be seen
    // to stay.
    expect(acik.length).toBeGreaterThan(1)
    // Both sides are sorted in the default way, as text; for comparing two sets of ids that is
    // enough.
    expect(acik.toSorted()).toEqual(await kayanlar())
    expect(satirlar.length).toBeGreaterThan(acik.length)

    const once = (await al<TahsilatTakvim>('takvim')).aylikPlanToplam
    // The extra id 1 is not among the candidates and must not be counted. The answer is a bare
    // number here.
    expect(await gonder(yol('ay-basi-duzeltme/onayla'), { ...donem, detayIds: [...acik, 1] })).toBe(acik.length)
    expect(await kayanlar()).toEqual([])
    const alinan = topla(
      satirlar.filter((t) => !t.onayliMi),
      (t) => t.miktar,
    )
    // The approved money now counts as first plan of the month, so the plan total rises by at
    // least the sum of those lines.
    expect((await al<TahsilatTakvim>('takvim')).aylikPlanToplam).toBeGreaterThanOrEqual(once + alinan)
    await gonder(yol(`detay/${acik[0]}/ay-basi-iptal`))
    expect(await kayanlar()).toEqual([acik[0]])
  })
})

describe('the state of a line', () => {
  const durum = (detayId: number, ek: object) => gonder(yol('detay/durum'), { detayId, ...ek })

  it('is decided by hand only while money is open on it', async () => {
    await girisYap('mudur', 1)
    // Gives one line of each kind: the 14th settled, the 15th with 1.000 paid and 4.000 open, the
    // 16th untouched.
    await ode(6000)
    const [odenmis, kismi, acik] = ['14', '15', '16'].map((g) => satir(`2026-06-${g}`).id)
    expect(await durum(odenmis, { durum: 2 })).toMatch(/^409/)
    // Refused although 4.000 is still open: a line with a payment on it takes no other state by
    // hand.
    expect(await durum(kismi, { durum: 3 })).toMatch(/^409/)
    // An unchanged state is no decision, but the waiting mark is kept.
    expect(await durum(kismi, { durum: 8, cevapBekliyor: 1 })).toEqual({})
    expect(await durum(acik, { durum: 7 })).toMatch(/^400/)
    // No code follows itself, so each of the seven calls is a real change and leaves one entry.
    // The last step, from 5 to 1, is the newest entry checked below.
    for (const kod of [3, 4, 0, 1, 2, 5, 1]) {
      expect(await durum(acik, { durum: kod, aciklama: 'Görüşüldü' })).toEqual({})
      expect(satir('2026-06-16').gercekDurum).toBe(kod)
    }
    const { aktifDetay, gecmisDetayList, historyList } = (
      await api.get<TahsilatHastaDetay>(yol(`hasta/${VADELI}/detay`), { params: { detayId: kismi } })
    ).data
    expect(aktifDetay).toMatchObject({ id: kismi, durumAd: 'Kısmen', cevapBekliyor: 1 })
    expect(gecmisDetayList).toHaveLength(3)
    expect(historyList.filter((g) => g.alan === 'durum')).toHaveLength(7)
    expect(historyList[0]).toMatchObject({
      eskiDeger: 'Devredildi',
      yeniDeger: 'Bekleniyor',
      createdByAd: 'Gülşen Aydın',
    })
  })

  it('follows a rollover: an unpaid line is handed over, a partly paid one is received', async () => {
    await girisYap('mudur', 1)
    await ode(6000)
    // Unlike a postponement, which joins a line already standing on the new day, a rollover adds a
    // line of its own.
    const devret = (gun: string, yeniTarih: string) =>
      gonder(yol('detay/rollover'), { detayId: satir(gun).id, yeniTarih, aciklama: 'Yurt dışında' })
    expect(await devret('2026-06-14', '2026-06-25')).toMatch(/^409/)
    await devret('2026-06-15', '2026-06-25')
    // It gets a line of its own also where one stands already.
    await devret('2026-06-16', '2026-06-25')
    // The 15th had 1.000 paid, so 4.000 went on and the line counts as received, state 0. The 16th
    // had nothing paid and is handed over, state 5. The old lines keep their amount of 5.000 with
    // nothing left open, and the 25th has two separate lines.
    expect(hastaTaksitleri(s.depo, VADELI).map((t) => [t.tarih.slice(5), t.miktar, t.kalan, t.gercekDurum])).toEqual([
      ['06-14', 5000, 0, 0],
      ['06-15', 5000, 0, 0],
      ['06-16', 5000, 0, 5],
      ['06-25', 4000, 4000, 1],
      ['06-25', 5000, 5000, 1],
      ['07-17', 45000, 45000, 1],
    ])
  })
})

describe('the month’s list', () => {
  it('is made once, of those who owe money now, and its target does not follow the plans', async () => {
    // The demo data has lists already; without removing them the first creation would answer
    // ZATEN_VAR.
    s.depo.aylikListeler = []
    await girisYap('mudur', 1)
    expect(await gonder(yol('rom-hedef-onayla'), { subeId: 1, ...HAZIRAN })).toMatch(/^409/)
    // Taken before the list is made, to check that the list holds just what the preview promised.
    const onizleme = await al<BorcluOnizleme>('borclu-liste-preview')
    const olustur = (ek = {}) => gonder(yol('ay-listesi-olustur'), { subeId: 1, ...HAZIRAN, ...ek })
    expect(await olustur({ ay: 5 })).toMatch(/^409/)
    expect(await olustur()).toEqual({ status: 'OK', kayitSayisi: onizleme.hastaSayisi })
    expect(await olustur()).toMatchObject({ status: 'ZATEN_VAR' })
    expect(await al('ozet')).toMatchObject({
      ayBasiAktifBorc: onizleme.toplamBorc,
      kalanBorcToplam: onizleme.toplamBorc,
      romHedefToplam: 0,
    })

    const hedef = (islem: string) => gonder(yol(`rom-hedef-${islem}`), { subeId: 1, ...HAZIRAN })
    // Orthodontic patients are on the list but get no target, so the two counts add up to the
    // whole list.
    expect(await hedef('onayla')).toEqual({
      status: 'OK',
      kayitSayisi: onizleme.hastaSayisi - onizleme.ortoSayisi,
      ortoAtlanan: onizleme.ortoSayisi,
    })
    const { romHedefToplam } = await al<TahsilatOzet>('ozet')
    expect(romHedefToplam).toBeGreaterThan(0)
    // Takes 5.000 out of June after the approval. The target must keep its value, and a second
    // approval must not calculate it anew.
    await ertele(satir('2026-06-15').id, '2026-07-02')
    expect(await hedef('onayla')).toEqual({ status: 'ZATEN_ONAY' })
    expect(await al('borclu-liste')).toMatchObject({ romHedefToplam, romHedefOnayli: 1, romHedefByAd: 'Gülşen Aydın' })
    // After a reset the approval reads the plans as they stand now, so the target comes out lower
    // by the 5.000 that went to July.
    await hedef('sifirla')
    await hedef('onayla')
    expect((await al<TahsilatOzet>('ozet')).romHedefToplam).toBe(romHedefToplam - 5000)
  })

  it('can be preceded, and only be preceded, by a cleaning of old plans, which keeps what was paid on them', async () => {
    await girisYap('mudur', 1)
    const temizle = () => gonder(yol('admin/eski-planlari-temizle'), { subeId: 1 })
    // The list of any month, be it long past, ends the time for it.
    s.depo.aylikListeler = s.depo.aylikListeler.filter((l) => l.subeId === 1 && l.ay !== 6)
    expect(await temizle()).toMatch(/^409/)
    s.depo.aylikListeler = []
    await ode(2000)
    const once = await al<TahsilatListesi>('borclu-liste')
    // The ids are collected before the cleaning, so that the lines of all other patients can be
    // counted before and after and shown to be untouched.
    const subedekiler = new Set(s.depo.hastalar.filter((h) => h.subeId === 1).map((h) => h.id))
    const baskalari = () => s.depo.planlananOdemeler.filter((t) => !subedekiler.has(t.hastaId)).length
    const digerSubeler = baskalari()
    const { silinenSayisi } = (await temizle()) as { silinenSayisi: number }
    // The demo data has many old lines in this branch; a cleaning that removed next to nothing
    // would not pass.
    expect(silinenSayisi).toBeGreaterThan(20)
    expect(baskalari()).toBe(digerSubeler)
    const sonra = await al<TahsilatListesi>('borclu-liste')
    expect(topla(sonra.hastalar, (h) => h.tumPlanlanmisKalan)).toBe(0)
    expect(sonra.hastalar.map((h) => h.kalanBorc)).toEqual(once.hastalar.map((h) => h.kalanBorc))
  })
})

describe('rights', () => {
  // Login, endpoint, what differs from the default body, and the expected status. 403 means that
  // the role or its branch forbids it. 409 comes where the role would be allowed but the state of
  // the branch or month stands against it.
  it.each([
    ['sekreter', 'ay-listesi-olustur', {}, 200],
    ['doktor', 'ay-listesi-olustur', {}, 403],
    ['doktor_staf', 'ay-listesi-olustur', {}, 200],
    ['htb_user', 'ay-listesi-olustur', {}, 403],
    ['sekreter', 'rom-hedef-onayla', {}, 403],
    ['denetim', 'rom-hedef-sifirla', {}, 403],
    ['htb_manager', 'rom-hedef-onayla', {}, 200],
    ['denetim', 'plan-unlock', {}, 200],
    ['yonetim_sube', 'plan-lock', {}, 200],
    ['sekreter', 'plan-unlock', {}, 403],
    ['mudur', 'plan-unlock', { subeId: 380185 }, 409],
    ['sekreter', 'ay-listesi-olustur', { subeId: 2 }, 403],
    ['sekreter', 'admin/eski-planlari-temizle', {}, 403],
    ['mudur', 'rom-hedef-sifirla', { ay: 5 }, 409],
    ['sekreter', `hasta/${VADELI}/muzakere-not/ekle`, { icerik: 'Arandı' }, 200],
    ['denetim', `hasta/${VADELI}/muzakere-not/ekle`, { icerik: 'Arandı' }, 200],
    ['htb_user', `hasta/${VADELI}/muzakere-not/ekle`, { icerik: 'Arandı' }, 403],
    ['sekreter', 'hasta/2801/muzakere-not/ekle', { icerik: 'Arandı' }, 403],
  ])('%s, %s %o: %d', async (kullanici, ad, ek, durum) => {
    await girisYap(kullanici)
    // ek is spread last, so a row can put another branch or month in place of the defaults.
    const yanit = await api.post(yol(ad), { subeId: 1, ...HAZIRAN, ...ek }, { validateStatus: () => true })
    expect(yanit.status).toBe(durum)
  })

  it('of the month’s figures end at the own branches, and at the laboratory’s door', async () => {
    // Gives the status alone and accepts every one, as al would throw on the 403 that is expected
    // here.
    const oku = async (ad: string, subeId: number) =>
      (await api.get(yol(ad), { params: { subeId, ...HAZIRAN }, validateStatus: () => true })).status
    await girisYap('sekreter')
    for (const ad of ['borclu-liste', 'borclu-yeni', 'ozet', 'takvim'])
      expect([await oku(ad, 1), await oku(ad, 2)]).toEqual([200, 403])
    await girisYap('dijital_user')
    expect(await oku('ozet', 1)).toBe(403)
  })

  it('of a branch’s secretaries follow its lock, postponements excepted; other roles are never held', async () => {
    const { id, tarih } = satir('2026-06-16')
    // One attempt each at a state, a changed line and a new line. Promise.all returns the answers
    // in this order, which slice and the expected array below rely on.
    const islemler = () =>
      Promise.all([
        gonder(yol('detay/durum'), { detayId: id, durum: 3 }),
        gonder(yol(`detay/${id}/guncelle`), { tarih, miktar: 5000, odemeTipi: 2, aciklama: '' }),
        gonder(`/api/v2/klinik/hasta/${VADELI}/planlanan-odeme-ekle`, { tarih, miktar: 99, odemeTipi: 1 }),
      ])
    await girisYap('sekreter')
    for (const yanit of await islemler()) expect(yanit).toMatch(/^403/)
    expect(await ertele(satir('2026-06-15').id, '2026-06-19')).toMatchObject({ miktar: 5000 })
    // These roles may change the plan while the branch is still locked. Just the first two answers
    // are compared; the new line is left out.
    for (const kullanici of ['basic', 'doktor']) {
      await girisYap(kullanici)
      expect((await islemler()).slice(0, 2)).toEqual([{}, {}])
    }
    await girisYap('mudur', 1)
    // The unlocking needs another role, so the secretary has to log in again before repeating the
    // same attempts.
    await gonder(yol('plan-unlock'), { subeId: 1 })
    await girisYap('sekreter')
    // The plan covers the debt: there is nothing to add.
    expect(await islemler()).toEqual([{}, {}, expect.stringMatching(/^409 Planlanmamış borç/)])
    // Deleting the line frees 5.000 of debt from the plan, so a new line of 4.000 now fits.
    expect(await gonder(yol(`detay/${id}/sil`))).toEqual({})
    expect(await gonder(`/api/v2/klinik/hasta/${VADELI}/planlanan-odeme-ekle`, { tarih, miktar: 4000 })).toEqual({})
  })
})

it('has demo data in which every state can be seen', async () => {
  await girisYap('mudur', 1)
  const { hastalar } = await al<TahsilatListesi>('borclu-liste')
  const durumlar = new Set(hastalar.flatMap((h) => hastaTaksitleri(s.depo, h.hastaId).map((t) => t.gercekDurum)))
  // All codes have one digit, so the default sorting as text gives the numeric order.
  expect([...durumlar].sort()).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8])
  expect(hastalar.some((h) => h.kronikRollover >= 6)).toBe(true)
  // Branch 2 shows the remaining case, a month's list whose target is not approved yet.
  expect(buAyinListesi(s.depo, 2)).toMatchObject({ hedefTarih: null })
})
