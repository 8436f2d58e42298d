/*
 * Drives the treatment routes through the HTTP client of the test server, then checks the answer,
 * the records in `depo` and the debt that `hastaBorcu` computes from them. `kur` starts each test
 * with a fresh store, a signed-in user and a patient without payments, so any sum of money paid
 * comes from the test itself. Refused requests matter as much as accepted ones: several tests
 * compare the records before and after to show that a refusal changed nothing.
 */
import { expect, it } from 'vitest'
import { girisYap, istemci as api, sunucuKur } from '../../test/ekran'
import type { Depo } from '../store'
import { hastaBorcu } from '../payments/borc'

/**
 * The name must exist in the store: the `!` hides a miss from the type checker, and reading `id`
 * would then throw here.
 */
const tur = (depo: Depo, ad: string) => depo.tedaviTurler.find((t) => t.ad === ad)!.id
/**
 * `validateStatus` accepts every status, so a refused request resolves like any other and its code
 * and text can be compared.
 */
const gonder = async (yol: string, govde: unknown = {}) => {
  const { status, data } = await api.post(`/api/v2/klinik/${yol}`, govde, { validateStatus: () => true })
  return { status, data }
}
/**
 * Writes the payment straight into the store, past the checks of the payment route, so a test can
 * set up sums and dates freely. The id is returned because the warnings name payments by it.
 */
const odemeYap = (
  depo: Depo,
  hastaId: number,
  doktorId: number,
  tedaviTip: 1 | 2 | 3,
  miktar: number,
  odemeTarihi: string,
) => {
  const id = depo.yeniId()
  depo.odemeler.push({
    id,
    hastaId,
    odemeTarihi,
    doktorId,
    miktar,
    kesintiMiktar: 0,
    odemeTurId: 1,
    tedaviTip,
    taksitSayisi: null,
    aciklama: '',
    odemePlaniDetayId: null,
    blokajda: false,
    blokeCozulmeTarihi: null,
  })
  return id
}

/** A patient whose payments are only those of the test, with the treatments of one approved plan. */
async function kur(hastaId = 1004, kullanici = 'mudur') {
  const { depo } = sunucuKur()
  await girisYap(kullanici, 1)
  depo.odemeler = depo.odemeler.filter((o) => o.hastaId !== hastaId)
  // A function and not a list, because deleting replaces the array `depo.tedaviler`; a list taken
  // earlier would still show the deleted records.
  const tedaviler = () => depo.tedaviler.filter((t) => t.hastaId === hastaId)
  // The body of an update that changes nothing: it is read from the record as it is now, with
  // `createDate` sent as `tarih`. A test spreads its one difference over it.
  const govde = (id: number) => {
    const { disNo, tedaviTurId, doktorId, ucret, aciklama, createDate } = tedaviler().find((t) => t.id === id)!
    return { disNo, tedaviTurId, doktorId, ucret, aciklama, tarih: createDate }
  }
  return { depo, tedaviler, govde }
}

it('adds a treatment to an approved plan only, once per tooth and type, on the local day of a moment', async () => {
  const { depo, tedaviler } = await kur()
  const [ornek] = tedaviler()
  const yeni = {
    planId: ornek.planId,
    disNo: ' ust ',
    tedaviTurId: tur(depo, 'Total Protez'),
    doktorId: 11,
    ucret: 30000,
    // Midnight of 15 June in Istanbul.
    tarih: '2026-06-14T21:00:00.000Z',
    aciklama: null,
  }
  // Taken before the request, so that the rise by exactly 30000 shows the debt following the new
  // record.
  const once = hastaBorcu(depo, 1004).toplamBorc
  expect((await gonder('tedavi/ekle', yeni)).status).toBe(200)
  expect(tedaviler().at(-1)).toMatchObject({ disNo: 'UST', createDate: '2026-06-15', islemDurum: 'A' })
  expect(hastaBorcu(depo, 1004).toplamBorc).toBe(once + 30000)

  const yeniPlan = depo.planlar.find((p) => p.durum === 'K')!
  // Each row departs from the accepted body in what it tests. The first sends it unchanged, which
  // makes it a duplicate; the others take another tooth, so that the duplicate check can't be what
  // refuses them.
  for (const [govde, status, metin] of [
    [yeni, 409, 'ÜST ÇENE'],
    [{ ...yeni, disNo: '19' }, 400, 'diş numarası'],
    [{ ...yeni, disNo: '11', ucret: 0 }, 400, 'Ücret'],
    [{ ...yeni, disNo: '11', doktorId: 21 }, 409, 'şubesinde'],
    [{ ...yeni, disNo: '11', planId: yeniPlan.id }, 409, 'onaylı plana'],
  ] as const) {
    const yanit = await gonder('tedavi/ekle', govde)
    expect([yanit.status, yanit.data]).toEqual([status, expect.stringContaining(metin)])
  }
})

it('lets the front office correct type, doctor and note, and nothing else', async () => {
  const { tedaviler, govde } = await kur(1004, 'sekreter')
  const { id } = tedaviler()[0]
  const olduguGibi = govde(id)
  expect((await gonder(`tedavi/${id}/guncelle`, { ...olduguGibi, doktorId: 12, aciklama: 'Not' })).status).toBe(200)
  expect(tedaviler()[0]).toMatchObject({ doktorId: 12, aciklama: 'Not', createDate: olduguGibi.tarih })
  // The body is built anew from the record, so the spread field is the single difference and the
  // 403 can't come from the doctor or note saved above.
  for (const degisen of [{ ucret: 1 }, { disNo: '11' }, { tarih: '2026-01-01' }])
    expect((await gonder(`tedavi/${id}/guncelle`, { ...govde(id), ...degisen })).status).toBe(403)
  // The front office passes the first role check of this route; the fee brings a second, stricter
  // one.
  expect((await gonder('tedavi/toplu-guncelle', { ids: [id], ucret: 5 })).status).toBe(403)
  expect((await gonder(`tedavi/${id}/sil`)).status).toBe(403)
  // The body is empty and the answer is still 403, not 400: the role is judged before the fields.
  expect((await gonder('tedavi/ekle')).status).toBe(403)
})

it('names the payments that a change leaves behind, and carries them over', async () => {
  const { depo, tedaviler, govde } = await kur()
  // Three fillings of 3.500 and, among others, one crown of 10.000, all of one doctor and kind.
  const doktorId = tedaviler()[0].doktorId
  const baska = [11, 12].find((id) => id !== doktorId)!
  const toplam = tedaviler().reduce((t, x) => t + x.ucret, 0)
  // The first payment equals the debt that stays once one filling of 3500 has gone, so it is still
  // needed in full. Paid is then `toplam` - 500 against `toplam` - 3500 owed: a surplus of 3000,
  // which is just the newer payment.
  const ilk = odemeYap(depo, 1004, doktorId, 2, toplam - 3500, '2026-06-01')
  const son = odemeYap(depo, 1004, doktorId, 2, 3000, '2026-06-10')
  const dolgular = tedaviler().filter((t) => t.tedaviTurId === tur(depo, 'Kompozit Dolgu'))

  const bir = await gonder(`tedavi/${dolgular[0].id}/guncelle`, { ...govde(dolgular[0].id), doktorId: baska })
  expect(bir.data.odemeUyari).toMatchObject({
    etkilenenler: [{ id: son, miktar: 3000, tedaviTipAd: 'Normal' }],
    yeniDoktorId: baska,
  })
  expect(bir.data.odemeUyari).not.toHaveProperty('yeniTedaviTip')

  // The rest moves as well: no debt stays with the first doctor, so every payment is named.
  const ids = tedaviler()
    .filter((t) => t.doktorId === doktorId)
    .map((t) => t.id)
  // The payments were not moved after the first change, so both still stand with the first doctor,
  // who is now owed nothing. They come newest first.
  const hepsi = await gonder('tedavi/toplu-guncelle', { ids, doktorId: baska })
  expect(hepsi.data.mesaj).toBe(`${ids.length} tedavi güncellendi.`)
  expect(hepsi.data.odemeUyari.etkilenenler.map((o: { id: number }) => o.id)).toEqual([son, ilk])

  expect((await gonder('odeme/bulk-sync', { ids: [ilk, son], yeniDoktorId: baska })).status).toBe(200)
  // With both payments moved, the other doctor has the whole debt and `toplam` - 500 paid, which
  // leaves 500.
  expect(hastaBorcu(depo, 1004).hekimKirilim).toEqual([expect.objectContaining({ doktorId: baska, kalan: 500 })])

  // The doctor stays and the kind changes. With 500 still unpaid, the surplus left in the old kind
  // is the fee of the moved treatment less 500.
  const tip = await gonder('tedavi/toplu-guncelle', {
    ids: tedaviler()
      .map((t) => t.id)
      .slice(0, 1),
    tedaviTurId: tur(depo, 'İmplant'),
  })
  expect(tip.data.odemeUyari).toMatchObject({ yeniTedaviTip: 1, yeniTedaviTipAd: 'İmplant' })
})

it('a new doctor for treatments of several kinds leaves the payments their kinds', async () => {
  const { depo, tedaviler } = await kur(1005)
  const [{ doktorId }] = tedaviler()
  odemeYap(depo, 1005, doktorId, 1, 5000, '2026-06-01')
  odemeYap(depo, 1005, doktorId, 2, 3000, '2026-06-01')
  const ids = tedaviler().map((t) => t.id)
  // The change leaves two pairs of doctor and kind without debt, so the payment of each is named.
  // The moved treatments differ in kind, so no single new kind could be given.
  const { data } = await gonder('tedavi/toplu-guncelle', { ids, doktorId: [11, 12].find((id) => id !== doktorId) })
  expect(data.odemeUyari.etkilenenler).toHaveLength(2)
  expect(data.odemeUyari).not.toHaveProperty('yeniTedaviTip')
})

it('changes all of the selected treatments or none', async () => {
  const { depo, tedaviler } = await kur()
  // Root canal and crown lie on the same tooth: as one type they would be there twice.
  const ayniDis = tedaviler().filter((t) => t.disNo === '36')
  expect(ayniDis).toHaveLength(2)
  // A deep copy is needed because an update writes into the same record objects; a plain reference
  // would compare them with themselves.
  const once = structuredClone(tedaviler())
  const ids = tedaviler().map((t) => t.id)
  expect((await gonder('tedavi/toplu-guncelle', { ids, tedaviTurId: tur(depo, 'Diş Çekimi') })).status).toBe(409)
  // One unknown id among good ones is enough to refuse the whole request.
  expect((await gonder('tedavi/toplu-guncelle', { ids: [...ids, 999999], ucret: 5 })).status).toBe(409)
  expect(tedaviler()).toEqual(once)
})

it('keeps the kind that a treatment was agreed with, and takes no more money than is owed in all', async () => {
  const { depo, tedaviler } = await kur(1005)
  const implant = depo.tedaviTurler.find((t) => t.ad === 'İmplant')!
  const kirilim = () => hastaBorcu(depo, 1005).tedaviTipKirilim
  const once = kirilim()
  // Makes sure that there is an implant debt, as the comparison after the catalogue change would
  // otherwise prove little.
  expect(once.find((k) => k.tip === 1)!.borc).toBeGreaterThan(0)
  implant.groupTip = 3
  expect(kirilim()).toEqual(once)

  // More was paid for the implants than they cost: that much less is owed for all else.
  odemeYap(depo, 1005, 11, 1, once.find((k) => k.tip === 1)!.borc + 1000, '2026-06-01')
  // The 1000 paid too much for implants lowers the total. If the other kinds cost 8000, `kalan` is
  // 7000, and 7001 is refused although those kinds alone would still have room for it.
  const { kalan } = hastaBorcu(depo, 1005)
  const { doktorId } = tedaviler()[0]
  const ode = (miktar: number) =>
    gonder('hasta/1005/odeme-ekle', {
      odemeTarihi: '2026-06-15',
      odemeTurId: 1,
      tedaviTip: 2,
      doktorId,
      miktar,
      kesintiMiktar: 0,
    })
  expect(await ode(kalan + 1)).toMatchObject({ status: 409, data: expect.stringMatching(/^Toplam kalan borç/) })
  expect((await ode(kalan)).status).toBe(200)
})

it.each(['2062-06-15', '1927-06-15'])('takes no work, no implant and no approval of %s', async (tarih) => {
  const { depo, tedaviler, govde } = await kur()
  const [{ id, planId, tedaviTurId }] = tedaviler()
  const islemTurId = depo.tedaviTurIslemler.find((b) => b.tedaviTurId === tedaviTurId)!.doktorIslemTurId
  // The plan to approve has to belong to a patient of branch 1, where the user is signed in, or
  // the request could fail for another reason than its date.
  const subede = new Set(depo.hastalar.filter((h) => h.subeId === 1).map((h) => h.id))
  const kesinlesmemis = depo.planlar.find((p) => p.durum === 'K' && subede.has(p.hastaId))!
  const implant = depo.implantStok.find(
    (i) => i.subeId === 1 && !depo.implantEslesmeler.some((e) => e.implantId === i.id),
  )!
  // The bodies are filled from existing records, so that the date is what gets refused.
  const istekler: [string, object][] = [
    [`tedavi/${id}/guncelle`, { ...govde(id), tarih }],
    ['tedavi/ekle', { planId, disNo: '11', tedaviTurId, doktorId: 11, ucret: 5, tarih }],
    ['hasta/1004/islem/ekle', { tedaviIds: [id], islemTurId, doktorId: 11, tarih }],
    ['hasta/1004/implant/ekle', { implantId: implant.id, disNo: '11', doktorId: 11, baglayanHekimId: 11, tarih }],
    [`plan/${kesinlesmemis.id}/onayla`, { gorusmeNot: 'Kabul etti', onaylamaTarih: tarih }],
    [`plan/${planId}/plan-guncelle`, { tarih, onGorusmeTarih: null, onaylamaTarih: null, doktorId: null }],
  ]
  // The path stands on both sides of the comparison so that a failure tells which request it was.
  for (const [yol, govdesi] of istekler)
    expect([yol, await gonder(yol, govdesi)]).toMatchObject([
      yol,
      { status: 400, data: expect.stringMatching(/^Tarih (bugünden|en çok)/) },
    ])
})

it('deletes a treatment with its debt and keeps the money received; a placed implant holds its treatment', async () => {
  const { depo, tedaviler } = await kur(1005)
  odemeYap(depo, 1005, 11, 2, 1000, '2026-06-01')
  const takili = depo.implantEslesmeler.find((e) => e.hastaId === 1005 && e.tedaviId && e.durum !== 'F')!
  // Two treatments without the implant: one to delete, one to keep the shared work alive.
  const [silinen, duran] = tedaviler().filter((t) => t.id !== takili.tedaviId)
  const islem = { hastaId: 1005, tarih: '2026-06-15', islemTurId: 601, doktorId: 11, aciklama: '' }
  const ortak = { ...islem, id: 1, tedaviIdler: [silinen.id, duran.id] }
  depo.islemler = [ortak, { ...islem, id: 2, tedaviIdler: [silinen.id] }]
  const once = hastaBorcu(depo, 1005)

  // One of the two could be deleted, but the implant on the other stops both. The single delete
  // that follows succeeds, which shows that the first was still there.
  const ret = await gonder('tedavi/toplu-sil', { ids: [silinen.id, takili.tedaviId] })
  expect([ret.status, ret.data]).toEqual([409, expect.stringContaining('implant takılı')])
  expect((await gonder(`tedavi/${silinen.id}/sil`)).status).toBe(200)
  expect(hastaBorcu(depo, 1005)).toMatchObject({ toplamBorc: once.toplamBorc - silinen.ucret, toplamOdeme: 1000 })
  // Work that was done on nothing else is no visit any more.
  expect(depo.islemler).toEqual([ortak])
})
