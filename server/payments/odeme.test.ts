/*
 * Sends requests to the payment endpoints and checks both the answer and what is left in the
 * store. beforeEach gives each test a new server in s, so a test may change s.depo directly or
 * count on the demo data without disturbing the next one. Most tests log in with girisYap, post
 * through gonder with a body from odeme(), then compare s.depo or hastaBorcu with what they
 * expect. Patient HASTA owes 27000 for treatment kind 2 and nothing for kind 3, and many of the
 * amounts below are chosen around that sum.
 */
import { beforeEach, expect, it } from 'vitest'
import { girisYap, sunucuKur, type Sunucu } from '../../test/ekran'
import type { OdemeTalep } from '../../src/payments/types'
import { acikApi, api } from '../../src/shared/api'
import { uygulamaKur } from '../app'
import { depoKur } from '../store'
import { hastaBorcu } from './borc'
import { yeniTaksit } from './taksitKaydi'

const HASTA = 1004
let s: Sunucu
beforeEach(() => void (s = sunucuKur()))

/**
 * Accepts any status, so that a refusal comes back as a value instead of an exception. Success
 * shrinks to the number 200, anything else becomes text such as "409 Bu link zaten ödendi", which
 * lets one pattern check status and message together.
 */
const gonder = async (yol: string, govde: unknown = {}) => {
  const { status, data } = await api.post(`/api/v2/klinik/${yol}`, govde, { validateStatus: () => true })
  return status === 200 ? 200 : `${status} ${data}`
}
/**
 * A payment that the desk may book for HASTA as it stands: no commission, no instalments, well
 * within the debt. A test overrides just the field it is about, so a refusal can be put down to
 * that field.
 */
const odeme = (ek = {}) => ({
  odemeTarihi: '2026-06-15',
  odemeTurId: 1,
  tedaviTip: 2,
  doktorId: 11,
  miktar: 1000,
  kesintiMiktar: 0,
  taksitSayisi: null,
  aciklama: '',
  ...ek,
})

// Each row breaks one rule of odeme-ekle. The optional fifth value is the patient and falls back
// to HASTA. The sum 27001 is one lira over the debt, and the message has to name the 27.000 that
// is still open.
it.each([
  ['a role that only reads', 'doktor', {}, /^403/],
  ['another branch', 'sekreter', {}, /^403/, 2001],
  ['a commission that the method does not have', 'mudur', { kesintiMiktar: 100 }, /^409 Banka kesintisi/],
  ['a commission left out', 'mudur', { odemeTurId: 2 }, /^409 Banka kesintisi/],
  ['a virtual terminal without instalments', 'mudur', { odemeTurId: 4 }, /^400 Taksit sayısı seçiniz/],
  ['an online method without the patient', 'mudur', { odemeTurId: 5 }, /^409/],
  ['more than is owed', 'mudur', { miktar: 27001 }, /^409 Normal kalan borcu 27.000 ₺/],
  ['a kind without debt', 'mudur', { tedaviTip: 3 }, /^409 Orto kalan borcu 0 ₺/],
  ['a doctor of another branch', 'mudur', { doktorId: 21 }, /^400 Hekim seçiniz/],
  ['no real day', 'mudur', { odemeTarihi: '2026-02-31' }, /^400/],
])('refuses %s', async (_ad, kullanici, ek, yanit, hastaId = HASTA) => {
  // Counted before the request, because a refusal must also leave no payment behind: the checks
  // have to run before anything is pushed.
  const once = s.depo.odemeler.length
  await girisYap(kullanici, 1)
  expect(await gonder(`hasta/${hastaId}/odeme-ekle`, odeme(ek))).toMatch(yanit)
  expect(s.depo.odemeler).toHaveLength(once)
})

// 0.004 comes to no whole kuruş, 100.005 lies half a kuruş beside one, and 10_000_001 is one lira
// above the cap in tutar. The texts 'NaN' and '1e300' check that a string gets no further than the
// number would.
it.each([-5, 0, 0.004, 'NaN', null, '', 1e300, '1e300', 10_000_001, 100.005])(
  'takes no amount of %s, wherever money is entered',
  async (miktar) => {
    const satir = yeniTaksit(s.depo, { hastaId: HASTA, tarih: '2026-07-01', miktar: 1000 })
    // Belongs to a patient of branch 1, so that the refusals below come from the amount and not
    // from missing access to the record.
    const harici = s.depo.odemeHariciler.find((o) => s.depo.hastalar.some((h) => h.id === o.hastaId && h.subeId === 1))!
    await girisYap('mudur', 1)
    await gonder(`hasta/${HASTA}/odeme-ekle`, odeme())
    // Kept as text because the store's records are edited in place. A kept reference would change
    // along with them and hide a wrong edit.
    const once = JSON.stringify([
      s.depo.odemeler,
      s.depo.odemeTalepler,
      s.depo.planlananOdemeler,
      s.depo.odemeHariciler,
    ])
    const taksit = { tarih: '2026-07-01', aciklama: '', odemeTipi: 1 }
    const istekler: [string, object][] = [
      [`hasta/${HASTA}/odeme-ekle`, odeme({ miktar })],
      [`odeme/${s.depo.odemeler.at(-1)!.id}/guncelle`, odeme({ miktar })],
      [`hasta/${HASTA}/odeme-talep-olustur`, odeme({ miktar })],
      [`hasta/${HASTA}/planlanan-odeme-toplu`, { items: [{ ...taksit, miktar }] }],
      [`planlanan-odeme/${satir.id}/guncelle`, { ...taksit, miktar }],
      [`hasta/${HASTA}/odeme-harici-ekle`, { ...harici, miktar }],
      [`odeme-harici/${harici.id}/guncelle`, { ...harici, miktar }],
    ]
    // The path goes into both sides of the comparison, so that a failing endpoint is named in the
    // output.
    for (const [yol, govde] of istekler)
      expect([yol, await gonder(yol, govde)]).toEqual([yol, expect.stringMatching(/^400 (Miktar|Sayı)/)])
    expect(
      JSON.stringify([s.depo.odemeler, s.depo.odemeTalepler, s.depo.planlananOdemeler, s.depo.odemeHariciler]),
    ).toBe(once)
  },
)

// The last row sits right at the limit for payments: odeme() pays on 2026-06-15 and is accepted,
// while one day later is refused.
it.each([
  ['2062-06-15', '2062-06-15'],
  ['1927-06-15', '1927-06-15'],
  // Money comes in on a day that has been, and is planned for one that is near.
  ['2026-06-16', '2025-06-15'],
])('takes no payment of %s and no instalment for %s, but leaves a stored day alone', async (odemeTarihi, tarih) => {
  // Written straight into the store, past the check of the endpoints, to stand for a line that
  // already has such a day.
  const satir = yeniTaksit(s.depo, { hastaId: HASTA, tarih, miktar: 1000 })
  const harici = s.depo.odemeHariciler.find((o) => s.depo.hastalar.some((h) => h.id === o.hastaId && h.subeId === 1))!
  await girisYap('mudur', 1)
  await gonder(`hasta/${HASTA}/odeme-ekle`, odeme())
  const kayitli = s.depo.odemeler.at(-1)!
  const taksit = { tarih, miktar: 1000, aciklama: '', odemeTipi: 1 }
  const erteleme = { yeniTarih: tarih, aciklama: 'Maaş günü' }
  // A second line with an acceptable day is needed for the refusals, since satir already holds
  // tarih and may keep it.
  const baska = yeniTaksit(s.depo, { hastaId: HASTA, tarih: '2026-07-01', miktar: 1000 })
  const istekler: [string, object][] = [
    [`hasta/${HASTA}/odeme-ekle`, odeme({ odemeTarihi })],
    [`odeme/${kayitli.id}/guncelle`, odeme({ odemeTarihi })],
    [`hasta/${HASTA}/odeme-harici-ekle`, { ...harici, odemeTarihi }],
    [`odeme-harici/${harici.id}/guncelle`, { ...harici, odemeTarihi }],
    [`hasta/${HASTA}/planlanan-odeme-toplu`, { items: [taksit] }],
    [`hasta/${HASTA}/planlanan-odeme-ekle`, taksit],
    [`planlanan-odeme/${baska.id}/guncelle`, taksit],
    [`tahsilat/detay/${baska.id}/kismi-ertele`, erteleme],
    ['tahsilat/detay/rollover', { detayId: baska.id, ...erteleme }],
  ]
  for (const [yol, govde] of istekler)
    expect([yol, await gonder(yol, govde)]).toEqual([yol, expect.stringMatching(/^400 (Tarih|Taksit tarihi) /)])

  // Gives the stored payment the very day that was refused above. The edit then sends the same day
  // back with another note and must pass, otherwise an old record could no longer be corrected at
  // all.
  Object.assign(kayitli, { odemeTarihi })
  expect(await gonder(`odeme/${kayitli.id}/guncelle`, odeme({ odemeTarihi, aciklama: 'Elden' }))).toBe(200)
  expect(await gonder(`planlanan-odeme/${satir.id}/guncelle`, { ...taksit, aciklama: 'Elden' })).toBe(200)
})

it('stores sums of kuruş without their dust, and lets them pay off the debt', async () => {
  await girisYap('mudur', 1)
  // 0.1 + 0.2 arrives as 0.30000000000000004 and is stored as 0.3. The third sum is the rest of
  // the 27000, stored as 25811.14. If the dust were kept, the remaining debt could miss the exact
  // 0 that is expected at the end.
  for (const miktar of [0.1 + 0.2, 1188.5600000000001, 27000 - 0.3 - 1188.56])
    expect(await gonder(`hasta/${HASTA}/odeme-ekle`, odeme({ miktar }))).toBe(200)
  expect(s.depo.odemeler.slice(-3).map((o) => o.miktar)).toEqual([0.3, 1188.56, 25811.14])
  expect(hastaBorcu(s.depo, HASTA).kalan).toBe(0)
})

// Each record is created and then read back through its list, which must return the fields as they
// were sent. toMatchObject wants arrays of equal length, so the lists of requests, payments and
// instalments must hold just the new entry, whereas the external payments may contain others.
it('gives back all that a record was made with, so that a lost answer can be looked up', async () => {
  await girisYap('mudur', 1)
  const liste = async (yol: string) => (await api.get<never>(`/api/v2/klinik/hasta/${HASTA}/${yol}`)).data
  const talep = { miktar: 5000, doktorId: 11, tedaviTip: 2, kanal: 'QR', aciklama: 'Link' }
  await gonder(`hasta/${HASTA}/odeme-talep-olustur`, talep)
  expect(await liste('odeme-talep-liste')).toMatchObject([talep])
  await gonder(`hasta/${HASTA}/odeme-ekle`, odeme({ aciklama: 'Elden' }))
  expect(await liste('odeme-list')).toMatchObject({ odemeler: [odeme({ aciklama: 'Elden' })] })
  const harici = { odemeTarihi: '2026-06-15', hariciTipId: 1, odemeTurId: 1, miktar: 250, aciklama: 'Fatura' }
  await gonder(`hasta/${HASTA}/odeme-harici-ekle`, harici)
  expect(await liste('odeme-harici-list')).toMatchObject({
    items: expect.arrayContaining([expect.objectContaining(harici)]),
  })
  const items = [{ tarih: '2026-07-01', miktar: 26000, odemeTipi: 3, aciklama: 'Bitim' }]
  await gonder(`hasta/${HASTA}/planlanan-odeme-toplu`, { items })
  expect(await liste('planlanan-odeme-list')).toMatchObject({ items })
})

it('books a payment against the line that waits longest', async () => {
  await girisYap('mudur', 1)
  // Sent with August first, so that the order of entry can't produce the expected result by
  // chance. Two lines of 13500 make up the whole 27000.
  const items = ['2026-08-01', '2026-07-01'].map((tarih) => ({ tarih, miktar: 13500, odemeTipi: 1, aciklama: '' }))
  await gonder(`hasta/${HASTA}/planlanan-odeme-toplu`, { items })
  const satir = (tarih: string) => s.depo.planlananOdemeler.find((t) => t.hastaId === HASTA && t.tarih === tarih)!.id
  // 10000 leaves 3500 open on the July line, the second payment fills it, and the 500 therefore
  // goes to August. Sent one after another, because each booking depends on what the earlier ones
  // have filled.
  for (const miktar of [10000, 3500, 500]) await gonder(`hasta/${HASTA}/odeme-ekle`, odeme({ miktar }))
  expect(s.depo.odemeler.filter((o) => o.hastaId === HASTA).map((o) => o.odemePlaniDetayId)).toEqual([
    satir('2026-07-01'),
    satir('2026-07-01'),
    satir('2026-08-01'),
  ])
})

it('lets the front office change nothing but the kind of a stored payment', async () => {
  await girisYap('sekreter', 1)
  await gonder(`hasta/${HASTA}/odeme-ekle`, odeme())
  const { id } = s.depo.odemeler.at(-1)!
  expect(await gonder(`odeme/${id}/guncelle`, odeme({ miktar: 1 }))).toMatch(/^403/)
  // An undefined amount drops out of the JSON, so the server sees no miktar key and keeps the
  // stored 1000. The plan line is sent as null, which is what the payment already has, and an
  // unchanged field doesn't count as an edit.
  expect(await gonder(`odeme/${id}/guncelle`, odeme({ miktar: undefined, odemePlaniDetayId: null }))).toBe(200)
  expect(await gonder(`odeme/${id}/sil`)).toMatch(/^403/)
  expect(s.depo.odemeler.at(-1)).toMatchObject({ id, miktar: 1000 })
})

it('takes the money of a link once, from however many windows', async () => {
  const talep = s.depo.odemeTalepler.find((t) => t.durum === 'BEKLIYOR')!
  const once = hastaBorcu(s.depo, talep.hastaId)
  // Posts the card form as the payment page would and returns the address it redirects to, which
  // is how the outcome shows: ?hata=1 marks a failure, the bare page a success.
  const kart = async (alanlar: Record<string, string>) => {
    const { headers } = await acikApi.post(`/api/odeme/${talep.token}/kart`, new URLSearchParams(alanlar), {
      validateStatus: () => true,
    })
    return headers.location
  }
  // Neither a declined card nor an instalment count that isn't offered may use up the link; it has
  // to stay open for another try.
  expect(await kart({ taksit: '1', sonuc: 'reddet' })).toBe(`/o/${talep.token}?hata=1`)
  expect(await kart({ taksit: '99', sonuc: 'ode' })).toBe(`/o/${talep.token}?hata=1`)
  expect(talep.durum).toBe('BEKLIYOR')
  const ode = () => kart({ taksit: '6', sonuc: 'ode' })
  // Both requests are started before either is awaited. Each window is sent to the success page,
  // yet the debt may fall by the amount just once.
  expect(await Promise.all([ode(), ode()])).toEqual([`/o/${talep.token}`, `/o/${talep.token}`])
  expect(hastaBorcu(s.depo, talep.hastaId).kalan).toBe(once.kalan - talep.miktar)
  expect(s.depo.odemeler.at(-1)).toMatchObject({ blokajda: true, kesintiMiktar: talep.komisyonTutar, taksitSayisi: 6 })

  const basla = await acikApi.post(`/api/odeme/${talep.token}/basla`, null, { validateStatus: () => true })
  expect(basla.status).toBe(409)
  await girisYap('mudur', 1)
  expect(await gonder(`odeme-talep/${talep.id}/iptal`)).toBe('409 Bu link zaten ödendi')
})

const link = async (miktar: number, tedaviTip = 2) => {
  const istek = { miktar, doktorId: 11, tedaviTip, aciklama: '' }
  return (await api.post<OdemeTalep>(`/api/v2/klinik/hasta/${HASTA}/odeme-talep-olustur`, istek)).data
}
/**
 * Read through the endpoint and not from the store, since the expiry of a request is worked out
 * from its age and the debt when it is shown.
 */
const durumlar = async () =>
  (await api.get<OdemeTalep[]>(`/api/v2/klinik/hasta/${HASTA}/odeme-talep-liste`)).data.map((t) => t.durum)

it('takes by link only what is still owed, or what was asked for in advance', async () => {
  await girisYap('mudur', 1)
  const ode = (talep: OdemeTalep) =>
    acikApi.post(
      `/api${talep.link.replace('/o/', '/odeme/')}/kart`,
      new URLSearchParams({ taksit: '1', sonuc: 'ode' }),
      {
        validateStatus: () => true,
      },
    )
  // The first two fit the debt of 27000 when they are made. The third exceeds it by one lira and
  // so counts as asked for in advance.
  const linkler = [await link(9000), await link(9000), await link(27_001)]

  // Leaves 17000 owed, so each link of 9000 still fits by itself. Paying the first leaves 8000,
  // which is too little for the second, and that one is cancelled. The advance of 27001 doesn't
  // depend on the debt and is still taken.
  await gonder(`hasta/${HASTA}/odeme-ekle`, odeme({ miktar: 10_000 }))
  expect(await durumlar()).toEqual(['BEKLIYOR', 'BEKLIYOR', 'BEKLIYOR'])
  for (const talep of linkler) await ode(talep)
  expect(await durumlar()).toEqual(['ODENDI', 'IPTAL', 'ODENDI'])
  expect(hastaBorcu(s.depo, HASTA).toplamOdeme).toBe(10_000 + 9000 + 27_001)
})

it('ends with the whole debt also links of another kind or a larger sum; one made without a debt stays', async () => {
  await girisYap('mudur', 1)
  await link(5000, 1)
  await link(27_001)
  // One lira stays owed, which is enough to keep both links open. The next payment of 1 clears the
  // debt and ends them, while the link of 3000 is made when nothing is owed and has no debt to end
  // with.
  await gonder(`hasta/${HASTA}/odeme-ekle`, odeme({ miktar: 26_999 }))
  expect(await durumlar()).toEqual(['BEKLIYOR', 'BEKLIYOR'])
  await gonder(`hasta/${HASTA}/odeme-ekle`, odeme({ miktar: 1 }))
  await link(3000)
  expect(await durumlar()).toEqual(['IPTAL', 'IPTAL', 'BEKLIYOR'])
})

it('takes no money by link for a deleted patient', async () => {
  const talep = s.depo.odemeTalepler.find((t) => t.durum === 'BEKLIYOR')!
  // Marked as deleted after the link went out. The answer must be 404 and the request must stay
  // unpaid.
  s.depo.hastalar.find((h) => h.id === talep.hastaId)!.silindi = true
  const govde = new URLSearchParams({ taksit: '1', sonuc: 'ode' })
  const { status } = await acikApi.post(`/api/odeme/${talep.token}/kart`, govde, { validateStatus: () => true })
  expect([status, talep.durum]).toEqual([404, 'BEKLIYOR'])
})

it('serves the pages that a paying patient agrees to', async () => {
  // Looks for an h2 because duzSayfa itself writes just an h1: finding one shows that the body of
  // the contract arrived as markup and wasn't escaped.
  for (const yol of ['/mesafeli-satis-sozlesmesi', '/iptal-iade-kosullari'])
    expect(await (await uygulamaKur(s.depo).request(yol)).text()).toContain('<h2>')
})

it('has demo payments that never pass the debt', () => {
  const depo = depoKur()
  // Whose approved plan was pulled back gets the money back.
  const tedavili = depo.hastalar.filter((h) => depo.tedaviler.some((t) => t.hastaId === h.id))
  const kirilimlar = tedavili.flatMap((h) => hastaBorcu(depo, h.id).tedaviTipKirilim)
  // Without a single payment in the demo data the next check would pass while proving nothing.
  expect(kirilimlar.some((k) => k.odenen > 0)).toBe(true)
  expect(kirilimlar.filter((k) => k.kalan < 0)).toEqual([])
})
