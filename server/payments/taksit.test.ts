/*
 * Checks over HTTP how instalments are postponed, created, edited and deleted, and how the shown
 * plan follows a patient's debt. Before each test the store is built anew and emptied of plans and
 * payments; satir and ode then write rows straight into it, while gonder and ertele go through the
 * API. Results are read back with plan, which shows lines as hastaTaksitleri derives them, not as
 * they are stored. A smaller debt hides part of the agreed amounts there, and later events decide
 * whether they return. The role logged in decides what is refused.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { girisYap, sunucuKur, type Sunucu } from '../../test/ekran'
import { planFarki, planliOdenmemis } from '../../src/payments/taksit/taksit'
import type { PlanlananOdemeListesi } from '../../src/payments/types'
import { api } from '../../src/shared/api'
import { hastaBorcu, kalanBorc } from './borc'
import { hastaTaksitleri, yeniTaksit } from './taksitKaydi'

/** Just approved, free of the month's lock, nothing planned; and one on the locked branch's list. */
const SERBEST = 1004
const KILITLI = 1007

let s: Sunucu
beforeEach(() => {
  s = sunucuKur()
  // Both lists start empty because tests reach their own rows by position, such as
  // planlananOdemeler[0].
  s.depo.planlananOdemeler.length = 0
  s.depo.odemeler.length = 0
})
const satir = (ek: Partial<Parameters<typeof yeniTaksit>[1]> = {}) =>
  yeniTaksit(s.depo, { hastaId: SERBEST, tarih: '2026-06-20', miktar: 2000, ...ek })
/**
 * A payment of 500 is stored as 490 received and 10 deducted. The plan is expected to show 500
 * paid, so the deduction counts towards the line too.
 */
const ode = (satirId: number, miktar: number, hastaId = SERBEST) =>
  s.depo.odemeler.push({
    id: s.depo.yeniId(),
    hastaId,
    odemeTarihi: '2026-06-15',
    doktorId: 11,
    miktar: miktar - 10,
    kesintiMiktar: 10,
    odemeTurId: 1,
    tedaviTip: 2,
    taksitSayisi: null,
    aciklama: '',
    odemePlaniDetayId: satirId,
    blokajda: false,
    blokeCozulmeTarihi: null,
  })
/**
 * Expected rows read in this order: day, amount, paid, still open, status.
 */
const plan = (hastaId = SERBEST) =>
  hastaTaksitleri(s.depo, hastaId).map((t) => [t.tarih, t.miktar, t.odenenMiktar, t.kalan, t.gercekDurum])
/** The status of a refused request, 200 for one that worked. */
const gonder = (yol: string, govde: object = {}) =>
  api.post(`/api/v2/klinik/${yol}`, govde, { validateStatus: () => true }).then((y) => y.status)
const ertele = async (id: number, yeniTarih: string, ek: object = {}) =>
  (await api.post(`/api/v2/klinik/tahsilat/detay/${id}/kismi-ertele`, { yeniTarih, aciklama: 'Maaş günü', ...ek })).data

describe('postponement', () => {
  beforeEach(() => girisYap('sekreter'))

  it('closes the line within its month and opens one for the rest, without naming another line', async () => {
    const { id } = satir()
    ode(id, 500)
    // No line stood on the new day, so the answer carries the id of the postponed line itself,
    // with the 2000 - 500 = 1500 that moved.
    expect(await ertele(id, '2026-06-28')).toEqual({ id, miktar: 1500 })
    expect(plan()).toEqual([
      ['2026-06-20', 2000, 500, 0, 0],
      ['2026-06-28', 1500, 0, 1500, 1],
    ])
    // The new line keeps the day first planned and a link to its forerunner, and counts one
    // postponement.
    expect(s.depo.planlananOdemeler[1]).toMatchObject({
      orijinalTarih: '2026-06-20',
      oncekiDetayId: id,
      rolloverSayisi: 1,
    })
    expect(s.depo.taksitGecmisi.at(-1)).toMatchObject({ detayId: id, aciklama: 'Maaş günü' })
    // Nothing is left to be carried a second time.
    expect(await gonder(`tahsilat/detay/${id}/kismi-ertele`, { yeniTarih: '2026-07-01', aciklama: 'Yine' })).toBe(409)
  })

  it('opens a closed line again when a payment is taken off it', async () => {
    const { id } = satir()
    ode(id, 500)
    await ertele(id, '2026-06-28')
    s.depo.odemeler.length = 0
    // The 1500 stays postponed, so the first line asks again only for the 500 that lost its
    // payment. Together the two lines ask for the full 2000, not for 3500.
    expect(plan()).toEqual([
      ['2026-06-20', 2000, 0, 500, 1],
      ['2026-06-28', 1500, 0, 1500, 1],
    ])
  })

  it('fails the line in a later month and joins an open line that stands there', async () => {
    const hedef = satir({ tarih: '2026-07-05', miktar: 3000 })
    const { id } = satir()
    // Here the id is that of the line joined, and the amount is its new total: 3000 + 2000.
    expect(await ertele(id, '2026-07-05')).toEqual({ id: hedef.id, miktar: 5000 })
    expect(plan()).toEqual([
      ['2026-06-20', 2000, 0, 0, 2],
      ['2026-07-05', 5000, 0, 5000, 1],
    ])
    // The joined line still knows its own 3000; what came to it is kept apart, with the day it was
    // first planned for.
    expect(hastaTaksitleri(s.depo, SERBEST)[1]).toMatchObject({
      orijinalMiktar: 3000,
      birlesenler: [{ id, orijinalTarih: '2026-06-20', netMiktar: 2000, rolloverSayisi: 1 }],
    })
  })

  // The reason ' a ' is three characters long but is refused, as the spaces around it don't count.
  // A yeniMiktar of 1500 contradicts the 2000 that is still open.
  it.each([
    ['no reason', { aciklama: ' a ' }, 400],
    ['no day', { yeniTarih: '' }, 400],
    ['its own day', { yeniTarih: '2026-06-20' }, 409],
    ['another rest than the screen showed', { yeniMiktar: 1500 }, 409],
  ])('refuses %s', async (_, ek, durum) => {
    const { id } = satir()
    const govde = { yeniTarih: '2026-06-28', aciklama: 'Maaş günü', ...ek }
    expect(await gonder(`tahsilat/detay/${id}/kismi-ertele`, govde)).toBe(durum)
    // A refused request must leave no second line behind.
    expect(plan()).toHaveLength(1)
  })
})

describe('creation', () => {
  // One instalment a month from July on. The day is put together as text and holds for three
  // amounts at most: a fourth would give '2026-010-01'.
  const items = (...tutarlar: number[]) => ({
    items: tutarlar.map((miktar, i) => ({ tarih: `2026-0${7 + i}-01`, miktar, odemeTipi: 1, aciklama: '' })),
  })

  it('covers the debt once, however often it is sent', async () => {
    await girisYap('sekreter')
    const borc = hastaBorcu(s.depo, SERBEST).kalan
    const yol = `hasta/${SERBEST}/planlanan-odeme-toplu`
    // This plan is 2000 short of the debt. A plan sent as a whole has to match the unplanned debt,
    // not just stay below it.
    expect(await gonder(yol, items(borc - 5000, 3000))).toBe(409)
    // The sum is right here, so it is the zero amount that gets refused.
    expect(await gonder(yol, items(borc, 0))).toBe(400)
    expect(await gonder(yol, { items: [{ miktar: borc, tarih: '2026-02-30' }] })).toBe(400)
    expect(plan()).toEqual([])
    expect(await gonder(yol, items(borc - 5000, 5000))).toBe(200)
    // The same request a second time finds no unplanned debt left.
    expect(await gonder(yol, items(borc - 5000, 5000))).toBe(409)
    expect(planFarki(borc, hastaTaksitleri(s.depo, SERBEST))).toBe(0)
  })

  it('is closed to the front office for a locked list, and to everyone who only reads plans', async () => {
    const yol = `hasta/${KILITLI}/planlanan-odeme-toplu`
    const hepsi = items(hastaBorcu(s.depo, KILITLI).kalan)
    await girisYap('doktor')
    // The doctor is turned away by role, before the lock matters.
    expect(await gonder(yol, hepsi)).toBe(403)
    await girisYap('sekreter')
    const { data } = await api.get<PlanlananOdemeListesi>(`/api/v2/klinik/hasta/${KILITLI}/planlanan-odeme-list`)
    expect(data).toMatchObject({ addUnlocked: 0, editUnlocked: 0 })
    expect(await gonder(yol, hepsi)).toBe(403)
    await girisYap('mudur')
    // The same list that the lock closes to the secretary is open to the manager.
    expect(await gonder(yol, hepsi)).toBe(200)
  })
})

describe('open lines never ask for more than is owed', () => {
  const planim = () => s.depo.planlar.find((p) => p.hastaId === SERBEST)!
  const planYaz = (islem: string, govde = {}) => gonder(`plan/${planim().id}/${islem}`, govde)
  // The amounts as shown, paid part included: a line of 10,000 with 4000 paid counts as 10,000.
  const istenenler = () => plan().map(([, miktar]) => miktar)
  const ANLASILAN = [10_000, 10_000, 7000]
  // Three lines from June to August make up 27,000, and 4000 is paid on the first, which leaves
  // 23,000 to ask for.
  beforeEach(async () => {
    await girisYap('mudur', 1)
    ANLASILAN.forEach((miktar, i) => satir({ tarih: `2026-0${6 + i}-15`, miktar }))
    ode(s.depo.planlananOdemeler[0].id, 4000)
  })
  // Sends the one stored payment back with its own doctor and day, so that just the fields in ek
  // differ.
  const odemeYaz = (ek: object) => {
    const [{ id, doktorId, odemeTarihi }] = s.depo.odemeler
    return gonder(`odeme/${id}/guncelle`, { doktorId, tedaviTip: 2, odemeTurId: 1, odemeTarihi, ...ek })
  }
  // Filled when the deletion runs and read when the treatment is added again. The cases are
  // functions because the table is built before beforeEach has made a store.
  let silinen: object & { id: number }

  /** What was done by mistake, what the instalments then ask for, and how it is put right. */
  it.each<[string, () => Promise<unknown>, number[], () => Promise<unknown>]>([
    [
      'an approval is taken back',
      () => planYaz('kesinlesmemis-yap', { gorusmeNot: 'Vazgeçti' }),
      [4000],
      () => planYaz('onayla', { gorusmeNot: 'Yanlışlıkla' }),
    ],
    [
      'a far lower price is agreed',
      () => planYaz('son-fiyat', { sonFiyat: 2700 }),
      [4000],
      () => planYaz('son-fiyat', { sonFiyat: 27_000 }),
    ],
    [
      'a treatment is deleted',
      () => {
        silinen = s.depo.tedaviler.find((t) => t.hastaId === SERBEST && t.ucret === 3500)!
        return gonder(`tedavi/${silinen.id}/sil`)
      },
      [10_000, 10_000, 3500],
      () => gonder('tedavi/ekle', silinen),
    ],
    [
      'a payment is typed with one nought too many',
      () => odemeYaz({ miktar: 40_000 }),
      [10_000, 10_000, 7000],
      () => odemeYaz({ miktar: 4000 }),
    ],
    [
      'a payment is booked outside the plan',
      () => odemeYaz({ odemePlaniDetayId: null }),
      [10_000, 10_000, 3000],
      () => odemeYaz({ odemePlaniDetayId: s.depo.planlananOdemeler[0].id }),
    ],
  ])('when %s, and ask for all again when that is put right', async (_ad, yap, kalanlar, duzelt) => {
    const once = plan()
    expect(await yap()).toBe(200)
    // Cuts begin at the last line: without the 3500 treatment 23,500 is owed, so the third line
    // drops from 7000 to 3500. At a price of 2700 more is already paid than owed, and what remains
    // is the paid 4000 of the first line.
    expect(istenenler()).toEqual(kalanlar)
    // The rule behind all cases: what the open lines ask for equals what is still owed.
    expect(planliOdenmemis(hastaTaksitleri(s.depo, SERBEST))).toBe(kalanBorc(hastaBorcu(s.depo, SERBEST)))
    expect(await duzelt()).toBe(200)
    // The whole rows must return, not just their sum, so the agreed amounts have to outlive the
    // mistake.
    expect(plan()).toEqual(once)
  })

  it('when a new agreement follows on an earlier one: its debt is to be planned anew', async () => {
    await planYaz('kesinlesmemis-yap', { gorusmeNot: 'Vazgeçti' })
    vi.setSystemTime(new Date('2026-07-20T10:00'))
    await planYaz('onayla', { gorusmeNot: 'Kabul etti' })
    // The same two steps without the jump in time bring the old lines back, as the first case
    // above shows. After a month the approval counts as a new agreement, and only the paid 4000
    // stays.
    expect(istenenler()).toEqual([4000])
  })

  // Both cases add 20,000 again. On the day of the deletion the first two lines take it up, 10,000
  // each; a day later the old lines have lost their claim and show just the 4000 paid.
  it.each([
    ['at once: late instalments ask for them too', '2026-06-20', [10_000, 10_000]],
    ['later: those that had lost their debt do not', '2026-06-21', [4000]],
  ])('when treatments take the place of deleted ones %s', async (_ad, gun, kalanlar) => {
    const tedaviler = s.depo.tedaviler.filter((t) => t.hastaId === SERBEST)
    vi.setSystemTime(new Date('2026-06-20T10:00'))
    for (const { id } of tedaviler) await gonder(`tedavi/${id}/sil`)
    vi.setSystemTime(new Date(`${gun}T10:00`))
    expect(await gonder('tedavi/ekle', { ...tedaviler[0], ucret: 20_000 })).toBe(200)
    expect(istenenler()).toEqual(kalanlar)
  })

  it('when a treatment follows on a discount: its debt is to be planned, and nobody is named for what fell away', async () => {
    const [tedavi] = s.depo.tedaviler.filter((t) => t.hastaId === SERBEST)
    await planYaz('son-fiyat', { sonFiyat: 12_000 })
    vi.setSystemTime(new Date('2026-06-16T10:00'))
    expect(await gonder('tedavi/ekle', { ...tedavi, disNo: '11', ucret: 8000 })).toBe(200)
    // The cut to 12,000 left 10,000 + 2000. The 8000 added a day later doesn't refill the lines;
    // it shows up below as unplanned debt.
    expect(istenenler()).toEqual([10_000, 2000])
    expect(planFarki(hastaBorcu(s.depo, SERBEST).kalan, hastaTaksitleri(s.depo, SERBEST))).toBe(8000)
    // The cut is put in the history as one line lowered and one deleted, without a user, since no
    // one chose those lines.
    expect(s.depo.taksitGecmisi.slice(-2)).toMatchObject([
      { alan: 'miktar', eskiDeger: '10000', yeniDeger: '2000', kullaniciId: null },
      { alan: 'delete', eskiDeger: '7000', kullaniciId: null },
    ])
  })

  it('when a treatment takes the place of another on a later day than the discount', async () => {
    const [tedavi] = s.depo.tedaviler.filter((t) => t.hastaId === SERBEST)
    await planYaz('son-fiyat', { sonFiyat: 12_000 })
    vi.setSystemTime(new Date('2026-06-16T10:00'))
    const { ucret } = tedavi
    await gonder(`tedavi/${tedavi.id}/sil`)
    await gonder('tedavi/ekle', { ...tedavi, ucret: ucret + 5000 })
    expect(istenenler()).toEqual([10_000, 2000])
    // Taking the treatment out and putting it back 5000 dearer leaves just the difference
    // unplanned, though the debt was lower in between.
    expect(planFarki(hastaBorcu(s.depo, SERBEST).kalan, hastaTaksitleri(s.depo, SERBEST))).toBe(5000)
  })

  it.each(['tedavi', 'plan'])(
    'but a wrong price that is put right the same day finds all of them: %s',
    async (neyin) => {
      const onceki = istenenler()
      const [tedavi] = s.depo.tedaviler.filter((t) => t.hastaId === SERBEST)
      const { toplamBorc } = hastaBorcu(s.depo, SERBEST)
      // The mistake can be made in the price of the whole plan or of one treatment; both must end
      // alike.
      const fiyat = (ucret: number) =>
        neyin === 'plan'
          ? planYaz('son-fiyat', { sonFiyat: ucret })
          : gonder(`tedavi/${tedavi.id}/guncelle`, { ...tedavi, tarih: tedavi.createDate.slice(0, 10), ucret })
      // The plan's price covers the treatment added in between, so the right one is the old total
      // plus 8000. A treatment's own price is simply what it was.
      const dogru = neyin === 'plan' ? toplamBorc + 8000 : tedavi.ucret
      expect(await fiyat(900)).toBe(200)
      expect(await gonder('tedavi/ekle', { ...tedavi, disNo: '11', ucret: 8000 })).toBe(200)
      expect(await fiyat(dogru)).toBe(200)
      expect(istenenler()).toEqual(onceki)
      // The old lines are whole again, and the new treatment's 8000 is left for planning.
      expect(planFarki(hastaBorcu(s.depo, SERBEST).kalan, hastaTaksitleri(s.depo, SERBEST))).toBe(8000)
    },
  )

  const ILK = ['2026-06-15', 10_000, 4000, 6000, 8]
  // Each case starts from a price of 12,000, where the second line shows 2000 of its agreed 10,000
  // and the third is hidden. Changing one line must not let the hidden 8000 or 7000 surface in its
  // place.
  it.each<[string, (ilk: number, ikinci: number) => Promise<unknown>, unknown[][]]>([
    [
      'postponed',
      (ilk) => ertele(ilk, '2026-09-20'),
      [
        ['2026-06-15', 10_000, 4000, 0, 2],
        ['2026-07-15', 2000, 0, 2000, 1],
        ['2026-09-20', 6000, 0, 6000, 1],
      ],
    ],
    ['deleted', (_, ikinci) => gonder(`planlanan-odeme/${ikinci}/sil`), [ILK]],
    [
      'marked as received',
      (_, ikinci) => gonder('tahsilat/detay/durum', { detayId: ikinci, durum: 0 }),
      [ILK, ['2026-07-15', 2000, 2000, 0, 0]],
    ],
    [
      'given another day',
      (_, ikinci) => gonder(`planlanan-odeme/${ikinci}/guncelle`, { tarih: '2026-10-01', miktar: 2000, aciklama: '' }),
      [ILK, ['2026-10-01', 2000, 0, 2000, 1]],
    ],
  ])('when one is %s at a lower price: nothing else comes up for it', async (_ad, yap, beklenen) => {
    await planYaz('son-fiyat', { sonFiyat: 12_000 })
    const [ilk, ikinci] = s.depo.planlananOdemeler
    expect(plan()).toEqual([ILK, ['2026-07-15', 2000, 0, 2000, 1]])
    await yap(ilk.id, ikinci.id)
    expect(plan()).toEqual(beklenen)
  })

  it('when only a note is written at a lower price: the agreed amounts stay', async () => {
    const [, { id, tarih }] = s.depo.planlananOdemeler
    await planYaz('son-fiyat', { sonFiyat: 12_000 })
    // The form sends the 2000 it was shown. That is no change of the amount, so the stored 10,000
    // has to survive until the price is back at 27,000.
    await gonder(`planlanan-odeme/${id}/guncelle`, { tarih, miktar: 2000, aciklama: 'Elden verecek' })
    await planYaz('son-fiyat', { sonFiyat: 27_000 })
    expect(istenenler()).toEqual(ANLASILAN)
  })

  it('when one of them is raised: another one has to be lowered first', async () => {
    const [ilk, ikinci] = s.depo.planlananOdemeler
    const yaz = ({ id, tarih }: typeof ilk, miktar: number) =>
      gonder(`planlanan-odeme/${id}/guncelle`, { tarih, miktar, aciklama: '' })
    // The plan already covers the debt, so another 2000 on the first line finds no room.
    expect(await yaz(ilk, 12_000)).toBe(409)
    // The order counts: lowering the second line from 10,000 to 8000 frees the 2000 that the first
    // then takes.
    expect([await yaz(ikinci, 8000), await yaz(ilk, 12_000)]).toEqual([200, 200])
  })
})

describe('edit and deletion', () => {
  it('never lets an amount fall below what was paid', async () => {
    await girisYap('mudur')
    const { id } = satir()
    ode(id, 1500)
    const govde = { tarih: '2026-06-20', aciklama: '' }
    expect(await gonder(`planlanan-odeme/${id}/guncelle`, { ...govde, miktar: 1000 })).toBe(409)
    // Exactly the paid amount is the lowest one allowed, and it closes the line with nothing open.
    expect(await gonder(`planlanan-odeme/${id}/guncelle`, { ...govde, miktar: 1500 })).toBe(200)
    expect(plan()).toEqual([['2026-06-20', 1500, 1500, 0, 0]])
  })

  it('lets the front office change only the amounts of future lines while the list is locked', async () => {
    await girisYap('sekreter')
    const gelecek = satir({ hastaId: KILITLI })
    const gecmis = satir({ hastaId: KILITLI, tarih: '2026-06-01' })
    const odenmis = satir({ hastaId: KILITLI })
    ode(odenmis.id, 500, KILITLI)
    // Sends the line's own day and an empty note, so that by default the amount is the only
    // change.
    const guncelle = ({ id, tarih }: typeof gelecek, ek: object) =>
      gonder(`planlanan-odeme/${id}/guncelle`, { tarih, miktar: 2500, aciklama: '', ...ek })
    expect(await guncelle(gelecek, {})).toBe(200)
    // The same line as before, but a new day is more than the lock lets through.
    expect(await guncelle(gelecek, { tarih: '2026-07-20' })).toBe(403)
    expect(await guncelle(gecmis, {})).toBe(403)
    // Each refusal has its own cause: this line has money on it, the next lies in the past. The
    // last one is open, unpaid and still ahead, so it may go.
    expect(await gonder(`planlanan-odeme/${odenmis.id}/sil`)).toBe(403)
    expect(await gonder(`planlanan-odeme/${gecmis.id}/sil`)).toBe(403)
    expect(await gonder(`planlanan-odeme/${gelecek.id}/sil`)).toBe(200)
  })

  it('leaves the later links of a deleted line as orphans', async () => {
    await girisYap('mudur')
    const bas = satir()
    await ertele(bas.id, '2026-06-28')
    expect(await gonder(`planlanan-odeme/${bas.id}/sil`)).toBe(200)
    // The surviving line loses its link to the deleted one but keeps its count of postponements.
    expect(s.depo.planlananOdemeler).toMatchObject([{ oncekiDetayId: null, rolloverSayisi: 1 }])
  })
})
