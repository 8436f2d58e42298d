/*
 * Tests orders from the clinic's side against a fresh server for each case. The first group sends
 * orders that must be refused and checks that nothing was stored. The other two move a patient to
 * another branch and follow who can read, list and act on the orders afterwards. Signing in
 * replaces the current user, so each request runs as whoever signed in last, helpers included.
 */
import type { AxiosError } from 'axios'
import { expect, it } from 'vitest'
import type { OlcuPerformansSatiri } from '../../src/lab/rapor/types'
import { girisYap, istemci, sunucuKur } from '../../test/ekran'

// Each row changes one thing about a request that would otherwise be complete: who sends it, for
// which doctor, or the fields in `fark`. The last column is the status expected.
it.each<[neden: string, kim: string, doktorId: number, fark: object, durum: number]>([
  ['another doctor', 'doktor', 12, {}, 403],
  ['a doctor whom the assistant does not work with', 'asistan', 13, {}, 403],
  ['a doctor of another branch', 'sekreter', 21, {}, 409],
  ['the follow-up unit', 'htb_manager', 11, {}, 403],
  ['another branch', 'sekreter_ortak', 41, {}, 403],
  ['no member', 'doktor', 11, { uyeList: [] }, 400],
  ['a try-in and final work together', 'doktor', 11, { isler: [801, 804] }, 400],
  ['the same work twice on one tooth', 'doktor', 11, { isler: [804, 804] }, 400],
  ['another patient’s treatment', 'doktor', 11, { yabanci: true }, 400],
  ['an unknown shade', 'doktor', 11, { renk: '<b>' }, 400],
  ['an analog impression without its material', 'doktor', 11, { alinmaTipi: 'A' }, 400],
])('takes no order for %s', async (_, kim, doktorId, fark, durum) => {
  const { depo } = sunucuKur()
  await girisYap(kim)
  // `isler` and `yabanci` only steer how the body is built; whatever else `fark` holds is spread
  // over the finished body, so `uyeList: []` replaces the members.
  const { isler, yabanci, ...alanlar } = { isler: [804], yabanci: false, ...fark }
  // With `yabanci` false this finds a treatment of patient 1005, with true one of somebody else,
  // both of type 510.
  const kron = depo.tedaviler.find((t) => (t.hastaId === 1005) !== yabanci && t.tedaviTurId === 510)!
  const govde = {
    renk: '2M2',
    alinmaTipi: 'D',
    abutmentTip: 'NO',
    videoVar: 0,
    aciklama: 'Acele',
    uyeList: isler.map((labIslemTipId) => ({ disNo: kron.disNo, tedaviId: kron.id, labIslemTipId })),
    ...alanlar,
  }
  const once = depo.olculer.length
  // The catch turns the refusal into a value. Should the order be accepted, there is no `response`
  // on the result, the status is undefined and the test fails.
  const hata = (await istemci
    .post('/api/v2/klinik/lab-olcu/hasta/1005/gonder', govde, { params: { doktorId } })
    .catch((e) => e)) as AxiosError
  expect([hata.response?.status, typeof hata.response?.data]).toEqual([durum, 'string'])
  expect(depo.olculer).toHaveLength(once)
})

/**
 * Gives the status whether the request succeeds or is refused, so both can be compared in the same
 * way.
 */
const durumu = async (istek: Promise<{ status: number }>) => (await istek.catch((e: AxiosError) => e.response!)).status
const klinik = '/api/v2/klinik/laboratuvar'
const donem = { basTar: '2026-01-01', bitTar: '2026-06-15' }

it('lets the branch of a patient who has moved read an order, and the old one still ship the impression', async () => {
  const { depo } = sunucuKur()
  const olcu = depo.olculer.find((o) => o.subeId === 1 && o.durum === 'A')!
  const okunur = async (kim: string) => {
    await girisYap(kim)
    const yollar = ['detay', 'notlar', 'fotolar', 'hasta-gecmis'].map((yol) => `/api/v2/lab/olcu/${olcu.id}/${yol}`)
    // The set folds four answers into one when they agree, so [403] means that all four routes
    // refused.
    return [...new Set(await Promise.all(yollar.map((yol) => durumu(istemci.get(yol)))))]
  }
  expect(await okunur('sekreter_ortak')).toEqual([403])
  await girisYap('mudur')
  await istemci.post(`/api/v2/klinik/hasta/${olcu.hastaId}/sube-guncelle`, { subeId: 4 })
  expect(await okunur('sekreter_ortak')).toEqual([200])
  expect(await okunur('sekreter')).toEqual([200])
  // Sent as the old branch's secretary, who signed in last. Once the impression is on its way,
  // that branch has lost its access, as the next check shows.
  expect(await durumu(istemci.post(`${klinik}/durum-degistir`, { id: olcu.id, durum: 'B', aciklama: 'Kargo' }))).toBe(
    200,
  )
  expect(await okunur('sekreter')).toEqual([403])
})

it('hands open work over to the branch of a patient who has moved; what was done stays where it was ordered', async () => {
  const { depo } = sunucuKur()
  const olcu = depo.olculer.find((o) => o.subeId === 1 && o.durum === 'F' && o.labSubeId === 1)!
  const eski = depo.olculer.find((o) => o.subeId === 1 && o.durum === 'O' && o.takildiTarih && o.labSubeId === 1)!
  // Both orders now belong to one patient, so a single move shows what happens to open work and to
  // finished work side by side.
  eski.hastaId = olcu.hastaId
  olcu.doktorId = olcu.isteyenDoktorId = 11
  // Answers as a pair, the open order first and the fitted one second: [false, true] means that
  // only the fitted one is in the list.
  const listede = async (subeId: number, durum: string, aktifHekimId: number | null = null) => {
    const govde = { subeId, durum, aktifHekimId, ...donem }
    const { data } = await istemci.post<{ id: number }[]>(`${klinik}/list`, govde)
    return [olcu, eski].map(({ id }) => data.some((o) => o.id === id))
  }
  // The laboratory's report rows for the two orders, without stages 'G' and 'R1', which the steps
  // below may add. It leaves labmanager signed in, so the caller has to sign in again before
  // clinic requests.
  const uretim = async () => {
    await girisYap('labmanager')
    const govde = { basTarih: donem.basTar, bitTarih: donem.bitTar }
    const { data } = await istemci.post<OlcuPerformansSatiri[]>('/api/v2/lab/olcu/performans-list', govde)
    return data
      .filter((x) => [olcu.id, eski.id].includes(x.olcuId) && !['G', 'R1'].includes(x.durum))
      .map((x) => [x.id, x.userAdSoyad, x.subeAd, x.doktorAdSoyad])
  }
  const once = await uretim()
  // Makes sure that the comparison at the end isn't between two empty lists.
  expect(once.length).toBeGreaterThan(10)
  await girisYap('mudur')
  // Another doctor finds what is left of one who can't sign in.
  const hesap = depo.kullanicilar.find((k) => k.doktorId === 11)!
  // Doctor 12 finds the order of doctor 11 only while that account is blocked. The loop ends with
  // false, so the account is open again for what follows.
  for (const blocked of [true, false]) {
    hesap.blocked = blocked
    expect((await listede(1, 'Z', 12))[0]).toBe(blocked)
  }
  await istemci.post(`/api/v2/klinik/hasta/${olcu.hastaId}/sube-guncelle`, { subeId: 2 })
  const teslimAl = () => durumu(istemci.post(`${klinik}/durum-degistir`, { id: olcu.id, durum: 'G' }))
  // The open order has left the old branch's list, the fitted one has stayed.
  expect(await listede(1, 'Z')).toEqual([false, true])
  await girisYap('sekreter')
  expect(await teslimAl()).toBe(403)

  await girisYap('mudur')
  expect(await teslimAl()).toBe(200)
  // Doctor 21 works only there, and finds what was left by one who doesn't.
  expect(await listede(2, 'G', 21)).toEqual([true, false])
  const yeniIs = { labIslemTipId: olcu.uyeler[0].labIslemTipId, renk: '2M1', abutmentTip: 'NO', rptTipIds: [841] }
  const karar = { karar: 'RPT', uyeIds: olcu.uyeler.map((u) => u.id), ...yeniIs }
  const { data } = await istemci.post<{ id: number }>(`${klinik}/${olcu.id}/karar`, karar)
  // The repeat is a new order and belongs to the patient's new branch, while the repeated one
  // shows up in the lists of both branches.
  expect(depo.olculer.find((o) => o.id === data.id)?.subeId).toBe(2)
  expect([await listede(1, 'R'), await listede(2, 'R'), await listede(2, 'O')]).toEqual([
    [true, false],
    [true, false],
    [false, false],
  ])
  // Work that is fitted there stays in that branch's list too.
  for (const takildi of [false, true]) await istemci.post(`${klinik}/${eski.id}/takildi`, { takildi })
  expect([await listede(1, 'O'), await listede(2, 'O')]).toEqual([
    [false, true],
    [false, true],
  ])

  const { id } = depo.kullanicilar.find((k) => k.kullaniciAdi === 'labfreze')!
  await girisYap('admin')
  await istemci.post(`/api/v2/admin/user/${id}/sil`)
  // Neither the move, the repeat nor deleting a laboratory user may change the names, branches and
  // doctors on work already reported.
  expect(await uretim()).toEqual(once)
})
