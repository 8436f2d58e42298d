/*
 * Checks through the real routes that a branch's money is counted alike by finance, the day's
 * closing and the doctor's entitlement, and that later changes leave finished days and months
 * alone. Each test gets a fresh server, puts payments straight into its store, signs in as one
 * role after another and compares what the screens would read. The signed-in user is shared state:
 * a request runs as whoever signed in last, so the order of the sign-ins matters.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { Gider } from '../../src/clinic/finans/types'
import { girisYap, istemci, sunucuKur, type Sunucu } from '../../test/ekran'
import type { OdemeKaydi } from '../payments/tablolar'

/**
 * Requests without a date are expected to answer for this day, until a test moves the clock.
 */
const BUGUN = '2026-06-15'
let s: Sunucu
beforeEach(() => {
  s = sunucuKur()
  // The demo's own money would spoil the exact sums below, so these four tables start empty.
  // Patients, doctors, treatments and payment methods stay, and the tests lean on them.
  Object.assign(s.depo, { odemeler: [], odemeHariciler: [], giderler: [], gunSonlari: [] })
})
/**
 * Accepts every status, so that a refusal comes back as its message and can be compared, instead
 * of throwing.
 */
const post = async (yol: string, govde: object) =>
  (await istemci.post(`/api/v2/klinik/${yol}`, govde, { validateStatus: () => true })).data
const durum = async (yol: string, govde: object) =>
  (await istemci.post(`/api/v2/klinik/${yol}`, govde, { validateStatus: () => true })).status
/**
 * With one argument the period is a single day: donem('2026-06-14') begins and ends on the 14th at
 * branch 1.
 */
const donem = (bas = BUGUN, bit = bas, subeId = 1) => ({ subeId, basTar: bas, bitTar: bit })

/**
 * Writes past the routes, so no rule for entering payments applies. The amount is net of
 * commission: 963 with a kesintiMiktar of 37 stands for 1000 charged to the patient. Fields in ek
 * win over the defaults, as they are spread last.
 */
function odendi(tur: string, miktar: number, ek: Partial<OdemeKaydi> = {}) {
  s.depo.odemeler.push({
    id: s.depo.yeniId(),
    hastaId: 1001,
    odemeTarihi: BUGUN,
    doktorId: 11,
    miktar,
    kesintiMiktar: 0,
    odemeTurId: s.depo.odemeTurler.find((t) => t.ad === tur)!.id,
    tedaviTip: 2,
    taksitSayisi: null,
    aciklama: '',
    odemePlaniDetayId: null,
    blokajda: false,
    blokeCozulmeTarihi: null,
    ...ek,
  })
}

it('counts a payment on the day it reached the account, alike in finance, closing and entitlement', async () => {
  odendi('Nakit', 1000.1)
  odendi('Kredi Kartı', 963, { kesintiMiktar: 37 })
  // Yesterday's payment must stay out of today's figures, which is why ciroSanal and bankaKesinti
  // are 0 below.
  odendi('Sanal Pos', 900, { kesintiMiktar: 100, odemeTarihi: '2026-06-14' })
  // Charged in May but released today, so it counts today with its net 480.
  odendi('Online Ödeme', 480, { kesintiMiktar: 20, odemeTarihi: '2026-05-25', blokeCozulmeTarihi: BUGUN })
  // Still held: it appears only among the blocked money, as 300 gross or 290 net.
  odendi('Online Ödeme', 290, { kesintiMiktar: 10, blokajda: true })
  // Belongs to a patient of another branch and must show up in none of the sums.
  odendi('Nakit', 5000, { hastaId: 2001 })

  await girisYap('mudur')
  const finans = await post('finans/odeme-list', donem())
  const kapanis = await post('gunsonu/ozet', { subeId: 1, tarih: BUGUN })
  await girisYap('doktor')
  const hakedis = await post('hekim-hakedis/odeme-list', donem())
  const toplam = (liste: { miktar: number }[]) => liste.reduce((t, o) => t + o.miktar, 0)

  // 1000.10 in cash, 963 by card and 480 released online make 2443.10. The sum is of
  // floating-point numbers, hence the comparison by closeness.
  expect(toplam(finans.liste)).toBeCloseTo(2443.1)
  expect(toplam(hakedis.liste)).toBeCloseTo(2443.1)
  // The total is net while the single methods are gross: 1000.10 + 1000 + 500 is 2500.10, and less
  // the commissions of 37 and 20 it is 2443.10.
  expect(kapanis).toMatchObject({
    ciroToplam: 2443.1,
    ciroNakit: 1000.1,
    ciroKrediKarti: 1000,
    krediKartiKesinti: 37,
    ciroOnline: 500,
    onlineKesinti: 20,
    ciroSanal: 0,
    bankaKesinti: 0,
    onlineBlokedeBugun: 300,
  })
  // Each box's head equals its own rows: gross at the desk, net for the doctor.
  expect([finans.blokedeToplam, hakedis.blokedeToplam, finans.gecGelenToplam]).toEqual([300, 290, 480])
  // For money that came late the list swaps the dates: odemeTarihi is the day it arrived, and the
  // day of the charge moves to tahsilTarihi.
  expect(finans.liste.find((o: { tahsilTarihi: string }) => o.tahsilTarihi)).toMatchObject({
    tahsilTarihi: '2026-05-25',
    odemeTarihi: BUGUN,
  })
})

it('leaves with a branch what it took before the patient moved on, by hand or with the orthodontics', async () => {
  const ciro = async (subeId: number) => (await post('gunsonu/ozet', { subeId })).ciroToplam
  const hastalar = s.depo.implantEslesmeler.map((e) => e.hastaId)
  const tedavi = s.depo.tedaviler.find((t) => t.doktorId === 11 && hastalar.includes(t.hastaId))!
  const { hastaId } = tedavi
  s.depo.implantEslesmeler.find((e) => e.hastaId === hastaId)!.baglayanHekimId = 11
  // Signs the manager in again before returning, because the requests that follow need that role.
  const hakedis = async () => {
    await girisYap('doktor')
    const sonuc = await post('hekim-hakedis/hakedis', donem('2020-01-01', BUGUN))
    await girisYap('mudur')
    return sonuc
  }
  odendi('Nakit', 1000, { hastaId })
  const once = await hakedis()
  expect(once).toMatchObject({ tedaviCiro: 1000 })
  await post(`hasta/${hastaId}/sube-guncelle`, { subeId: 2 })
  odendi('Nakit', 300, { hastaId })
  // The move must not carry the earlier 1000 along: it stays at branch 1, and only the 300 paid
  // afterwards counts at branch 2.
  expect([await ciro(1), await ciro(2)]).toEqual([1000, 300])
  expect(await hakedis()).toEqual(once)
  // What was begun at one branch and finished at the next is the next one's work.
  const uretim = async (subeId: number) => {
    await girisYap('ceo')
    const govde = { basTar: BUGUN, bitTar: BUGUN, subeIds: [subeId] }
    return (await istemci.post('/api/v2/ceo/hekim/analiz', govde)).data.toplam.donemBorc
  }
  const uretimOnce = [await uretim(1), await uretim(2)]
  await girisYap('mudur')
  // Reopens the treatment, so that it is finished only now, after its patient has moved to branch
  // 2.
  Object.assign(tedavi, { islemDurum: 'B', bitisTarihi: null })
  await post(`hasta/${hastaId}/tedavi/bitir`, { tedaviIds: [tedavi.id] })
  expect([await uretim(1), await uretim(2)]).toEqual([uretimOnce[0], uretimOnce[1] + tedavi.ucret])
  await girisYap('mudur')

  for (const [mod, islem] of [
    ['saf', 'tasi'],
    ['karma', 'kopyala'],
  ]) {
    // Payments from the first part and from the previous round would add to the 1000 and 300
    // expected in this one.
    s.depo.odemeler = []
    const { liste } = await post('orto-tasima/aday-liste', { subeId: 1, hedefSubeId: 3, mod })
    const hastaId = liste[0].id
    odendi('Nakit', 1000, { hastaId, tedaviTip: 3 })
    await post(`orto-tasima/${islem}`, { subeId: 1, hedefSubeId: 3, hastaIds: [hastaId] })
    const { id, kopyaHastaId } = s.depo.ortoTasimalar.at(-1)!
    // A copied patient has an id of its own, and the later payment goes to that copy; a moved
    // patient keeps the old id.
    odendi('Nakit', 300, { hastaId: kopyaHastaId ?? hastaId, tedaviTip: 3 })
    expect([islem, await ciro(1), await ciro(3)]).toEqual([islem, 1000, 300])
    await post('orto-tasima/geri-al', { id })
    // Undoing the transfer brings the patient back but not the money: the 300 stays with the
    // branch that took it.
    expect([islem, await ciro(1), await ciro(3)]).toEqual([islem, 1000, 300])
  }
})

it('lets a closed day stand as it was sent, but for held money that arrives', async () => {
  await girisYap('mudur')
  s.depo.planlananOdemeler = []
  odendi('Nakit', 1000)
  odendi('Kredi Kartı', 963, { kesintiMiktar: 37 })
  odendi('Online Ödeme', 480, { kesintiMiktar: 20, odemeTarihi: '2026-06-14', blokajda: true })
  const gider = { subeId: 1, tarih: BUGUN, aciklama: 'Su', odemeTurId: 1, giderTurId: 4 }
  for (const miktar of [300, 40]) await post('finans/gider-ekle', { ...gider, miktar })
  await post('gunsonu/onaya-gonder', { subeId: 1 })
  // These are the store's own objects, so the corrections made through the routes can be read from
  // them further down.
  const [nakit, kart, online] = s.depo.odemeler
  const [su, cay] = s.depo.giderler
  // Reads the closed day from both sides, the branch's summary and the management's list of
  // expenses, and leaves the manager signed in.
  async function oku() {
    await girisYap('mudur')
    const { ciroToplam, ciroNakit, ciroOnline, giderToplam, net } = await post('gunsonu/ozet', { subeId: 1 })
    await girisYap('ceo')
    const { data } = await istemci.post('/api/v2/ceo/gunsonu/gider', { gunSonuId: s.depo.gunSonlari[0].id })
    await girisYap('mudur')
    const kalemler = data.map((g: Gider) => `${g.giderTurAd} ${g.miktar}`)
    return { ciroToplam, ciroNakit, ciroOnline, giderToplam, net, kalemler }
  }
  const gonderilen = await oku()
  // 1000 and 963 make 1963, and less the expenses of 340 that leaves 1623. The online payment is
  // still held and counts for nothing yet.
  expect(gonderilen).toMatchObject({ ciroToplam: 1963, ciroOnline: 0, giderToplam: 340, net: 1623 })

  const hedef = { doktorId: 11, tedaviTip: 2, odemeTarihi: BUGUN }
  await post(`odeme/${nakit.id}/guncelle`, { ...hedef, odemeTurId: 5 })
  await post(`odeme/${online.id}/guncelle`, { ...hedef, odemeTarihi: '2026-06-14', odemeTurId: 1 })
  await post(`odeme/${kart.id}/sil`, {})
  await post(`finans/gider/${su.id}/guncelle`, { ...gider, miktar: 900, tarih: '2026-06-13' })
  await post(`finans/gider/${cay.id}/sil`, {})
  // The name of an expense type is part of what was sent, so renaming the type must not reach the
  // closed day either.
  s.depo.giderTurler.find((t) => t.id === 4)!.ad = 'Mutfak ve çay'
  await post('hasta/1001/sube-guncelle', { subeId: 2 })
  // Shows that the corrections did take effect in the tables; otherwise the unchanged closing
  // below would prove nothing.
  expect([nakit.odemeTurId, online.odemeTurId, su.miktar, s.depo.odemeler.length]).toEqual([5, 1, 900, 2])
  expect(await oku()).toEqual(gonderilen)

  await girisYap('ceo')
  const isaret = { islemIds: [online.id], tarih: BUGUN }
  await istemci.post('/api/v2/admin/odeme-mutabakat/hesaba-gecti', isaret)
  // The arrival adds 480 net to the total, 1963 to 2443, and to the net, 1623 to 2103, while the
  // online group shows 500 gross. It still counts as online although its method was changed above.
  expect(await oku()).toEqual({ ...gonderilen, ciroToplam: 2443, ciroOnline: 500, net: 2103 })
  await girisYap('ceo')
  await istemci.post('/api/v2/admin/odeme-mutabakat/geri-al', isaret)
  expect(await oku()).toEqual(gonderilen)
})

it('closes money and expenses once, also when their day is corrected afterwards', async () => {
  await girisYap('mudur')
  s.depo.planlananOdemeler = []
  const gider = { subeId: 1, aciklama: 'Su', odemeTurId: 1, giderTurId: 4 }
  odendi('Nakit', 1000)
  await post('finans/gider-ekle', { ...gider, tarih: BUGUN, miktar: 200 })
  await post('gunsonu/onaya-gonder', { subeId: 1 })
  const ertesi = '2026-06-16'
  vi.setSystemTime(`${ertesi}T10:00:00`)
  odendi('Nakit', 300, { odemeTarihi: ertesi })
  const [odeme] = s.depo.odemeler
  const [{ id }] = s.depo.giderler
  // Moves a payment that the 15th has already closed to the 16th; the next line does the same with
  // the expense.
  await post(`odeme/${odeme.id}/guncelle`, { doktorId: 11, tedaviTip: 2, odemeTurId: 1, odemeTarihi: ertesi })
  await post(`finans/gider/${id}/guncelle`, { ...gider, tarih: ertesi, miktar: 200 })
  expect([odeme.odemeTarihi, s.depo.giderler[0].tarih]).toEqual([ertesi, ertesi])
  const netler = async () =>
    [await post('gunsonu/ozet', { subeId: 1, tarih: BUGUN }), await post('gunsonu/ozet', { subeId: 1 })].map(
      (g) => g.net,
    )
  // The 15th keeps 1000 - 200 = 800 and the 16th has only its own 300. Counting the moved rows
  // again would give the 16th 1100.
  expect(await netler()).toEqual([800, 300])
  await post('gunsonu/onaya-gonder', { subeId: 1 })
  expect(s.depo.gunSonlari).toHaveLength(2)
  // Sending the second day must not change either result, now that both are read as closed days.
  expect(await netler()).toEqual([800, 300])
})

it('closes no day whose figures the sender has not seen, for a clock that is off at midnight', async () => {
  vi.setSystemTime('2027-01-01T00:01:00')
  await girisYap('mudur')
  s.depo.planlananOdemeler = []
  // The sender's screen still shows the old year while the server is one minute into the new one.
  // The refusal names both days, the sent one first.
  expect(await post('gunsonu/onaya-gonder', { subeId: 1, tarih: '2026-12-31' })).toMatch(/31\.12\.2026.*01\.01\.2027/)
  expect(s.depo.gunSonlari).toEqual([])
  await post('gunsonu/onaya-gonder', { subeId: 1, tarih: '2027-01-01' })
  expect(s.depo.gunSonlari).toMatchObject([{ tarih: '2027-01-01' }])
})

it('leaves a doctor what the months that are over have earned, whatever is agreed later', async () => {
  const anlasma = s.depo.hekimAnlasmalari.find((a) => a.doktorId === 11)!
  const tur = s.depo.giderTurler.find((t) => t.doktorId === 11)!
  const atama = s.depo.giderTurSubeler.find((a) => a.giderTurId === tur.id && a.subeId === 1)!
  anlasma.ciroYuzde = 25
  atama.hakedisYontemi = 1
  odendi('Nakit', 10_000, { odemeTarihi: '2026-05-20' })
  odendi('Nakit', 10_000)
  const hakedis = async (bas: string, bit: string) => {
    const { yontem, ciroYuzde, toplamHakedis } = await post('hekim-hakedis/hakedis', donem(bas, bit))
    return [yontem, ciroYuzde, toplamHakedis]
  }
  await girisYap('admin')
  const doktor = { ad: 'İpek', soyad: 'Işık' }
  // Two changes within one month: only the last, 30, may count for June, and neither may touch
  // May.
  for (const ciroYuzde of [35, 30]) await istemci.post('/api/v2/admin/doktor/11/guncelle', { ...doktor, ciroYuzde })
  await girisYap('doktor')
  expect(await hakedis('2026-05-01', '2026-05-31')).toEqual([1, 25, 2500])
  expect(await hakedis('2026-06-01', BUGUN)).toEqual([1, 30, 3000])
  // 2500 for May at 25 percent and 3000 for June at 30 make 5500. No single percentage fits the
  // whole period, so none is given.
  expect(await hakedis('2026-05-01', BUGUN)).toEqual([1, undefined, 5500])

  // One who was paid by the implant alone gets a share from now on.
  await girisYap('doktor_12')
  const [, , once] = await hakedis('2026-05-01', '2026-05-31')
  await girisYap('admin')
  const pay = { ad: 'Çağrı', soyad: 'Öztürk', ciroYuzde: 30, implantBirimFiyat: 900 }
  await istemci.post('/api/v2/admin/doktor/12/guncelle', pay)
  await girisYap('doktor_12')
  // May keeps a share of 0 and the same total, although the doctor has a percentage from now on.
  expect(await hakedis('2026-05-01', '2026-05-31')).toEqual([1, 0, once])

  await girisYap('admin')
  const yol = `/api/v2/admin/gider/sube/atama/${atama.id}/guncelle`
  await istemci.post(yol, { doktorHakedisYontemi: 2 })
  await girisYap('doktor')
  // The method of entitlement follows the same rule as the percentage: May stays with 1, the
  // running month takes 2.
  expect((await hakedis('2026-05-01', '2026-05-31'))[0]).toBe(1)
  expect((await hakedis('2026-06-01', BUGUN))[0]).toBe(2)
})

it('charges a refund to the doctor who bears it, and follows its correction and deletion', async () => {
  const { data: genel } = await girisYap('mudur').then(() => istemci.get('/api/v2/klinik/finans/gider-tur-genel'))
  // The id is kept because the type is renamed further down, after which this search by name would
  // no longer find it.
  const iade = genel.find((t: { ad: string }) => t.ad.includes('İADE')).id
  const hekim = s.depo.giderTurler.find((t) => t.doktorId === 11)!.id
  s.depo.hekimAnlasmalari.find((a) => a.doktorId === 11)!.ciroYuzde = null
  const gider = { subeId: 1, tarih: BUGUN, aciklama: 'Vazgeçti', odemeTurId: 1 }
  expect(await post('finans/gider-ekle', { ...gider, miktar: 500, giderTurId: iade })).toBe(
    'İADE için hekim seçimi zorunludur.',
  )
  expect(await durum('finans/gider-ekle', { ...gider, miktar: 500, giderTurId: iade, giderTurHekimId: hekim })).toBe(
    200,
  )
  const hekiminki = async () => {
    await girisYap('doktor')
    const liste: Gider[] = await post('hekim-gider/list', donem())
    await girisYap('mudur')
    return liste.map((g) => g.miktar)
  }
  // The doctor bears a fifth of the refund here: 100 of 500, and after the correction 160 of 800.
  expect(await hekiminki()).toEqual([100])
  const [{ id }] = s.depo.giderler
  // Names no doctor this time; the refund must stay with the one chosen when it was entered.
  await post(`finans/gider/${id}/guncelle`, { ...gider, miktar: 800, giderTurId: iade })
  expect(await hekiminki()).toEqual([160])
  await girisYap('admin')
  await istemci.post(`/api/v2/admin/gider/sube/${iade}/guncelle`, { ad: 'Hastaya geri ödeme', tip: 1 })
  expect(await hekiminki()).toEqual([160])
  // The branch's till carries the full 800, not just what is left after the doctor's part. With no
  // income that day the net is -800.
  expect(await post('gunsonu/ozet', { subeId: 1 })).toMatchObject({ giderToplam: 800, giderNakit: 800, net: -800 })
  await post(`finans/gider/${id}/sil`, {})
  expect(await hekiminki()).toEqual([])
})

it('lets each role do its own at its own branches and days', async () => {
  const gider = { miktar: 5, aciklama: 'x', giderTurId: 1, odemeTurId: 1 }
  const istekler = {
    bugun: ['finans/odeme-list', donem()],
    dun: ['finans/odeme-list', donem('2026-06-14')],
    baskaSube: ['finans/odeme-list', donem(BUGUN, BUGUN, 2)],
    gizliSube: ['finans/gider-list', donem(BUGUN, BUGUN, 380185)],
    plan: ['finans/plan-list', donem()],
    dunkuGider: ['finans/gider-ekle', { ...gider, subeId: 1, tarih: '2026-06-14' }],
    gunSonu: ['gunsonu/ozet', { subeId: 1 }],
    hakedis: ['hekim-hakedis/hakedis', donem()],
  } as const
  // Lists the permitted requests in the order of istekler, so the expected texts must keep that
  // order too.
  const izinliler = async () => {
    const sonuc: string[] = []
    for (const [ad, [yol, govde]] of Object.entries(istekler)) if ((await durum(yol, govde)) === 200) sonuc.push(ad)
    return sonuc.join(' ')
  }
  const beklenen: Record<string, string> = {
    sekreter: 'bugun gunSonu',
    basic: 'gunSonu',
    mudur: 'bugun dun baskaSube gizliSube plan dunkuGider gunSonu',
    denetim_sube: 'bugun dun baskaSube dunkuGider',
    doktor: 'hakedis',
    doktor_staf: 'hakedis',
    asistan: '',
    ceo: '',
  }
  for (const [kullanici, izinler] of Object.entries(beklenen)) {
    await girisYap(kullanici)
    // The user's name is compared along with the result, so that a failure tells whose permissions
    // differ.
    expect([kullanici, await izinliler()]).toEqual([kullanici, izinler])
  }
  const sekreter = s.depo.roller.find((r) => r.ad === 'ROLE_SEKRETER')!
  s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'cok_rol')!.aktifRolId = sekreter.id
  await girisYap('cok_rol')
  // Compared with the plain secretary, this user also reaches branch 2, but yesterday stays closed
  // to the role.
  expect(await izinliler()).toBe('bugun baskaSube gunSonu')
})
