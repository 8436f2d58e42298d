/*
 * Sends real requests to the order routes of the laboratory and the clinic and checks who may
 * change an order, and that a refused or outdated change leaves it as it was. Each test sets up
 * its own server with sunucuKur, signs in with girisYap and then compares the answers with the
 * records in depo. A sign-in holds for the requests after it until the next one, so their order
 * matters. Orders are found by their properties, so the demo data must hold one of each kind that
 * is looked for.
 */
import type { AxiosError } from 'axios'
import { expect, it } from 'vitest'
import type { OlcuHali } from '../../src/lab/types'
import { girisYap, istemci, sunucuKur } from '../../test/ekran'

const kok = '/api/v2/lab/olcu'
/**
 * Axios rejects a refusal, so its status is taken from the error. Any success counts as 200, and a
 * failure without an answer gives undefined.
 */
const durumu = (istek: Promise<unknown>) => istek.then(() => 200).catch((e: AxiosError) => e.response?.status)

// Each body must be valid in itself, because labadmin's request has to end in 200. The order's id
// is added below both as id and in olcuIds, so one body suits single and bulk addresses.
it.each<[yol: string, govde: object]>([
  ['renk-degistir', { renk: '1M1' }],
  ['alinma-tipi-degistir', { alinmaTipi: 'A' }],
  ['tip-degistir', { tip: 1 }],
  ['takip-tipi-degistir', { takipTipi: 'AC' }],
  ['tasarimci-degistir', { tasarimciId: null }],
  ['model-iste', {}],
  ['bulk-tip-uye-durum', { tip: 1 }],
  ['bulk-asama-geri-al', { hedefDurum: 'B' }],
  ['toplu-hekim-degistir', { doktorId: 11 }],
])('%s is the managers’, and for their own laboratory', async (yol, govde) => {
  const { depo } = sunucuKur()
  const gonder = (labSubeId: number) => {
    const { id } = depo.olculer.find((o) => o.labSubeId === labSubeId && o.modelExist !== 1 && o.subeId === 1)!
    return istemci.post(`${kok}/${yol}`, { id, olcuIds: [id], ...govde })
  }
  for (const kim of ['labiskabul', 'mudur', 'htb_manager']) {
    await girisYap(kim)
    expect(await durumu(gonder(1))).toBe(403)
  }
  await girisYap('labadmin')
  expect(await durumu(gonder(1))).toBe(200)
  // Bulk changes that go order by order tell it in their answer.
  if (yol === 'toplu-hekim-degistir') expect((await gonder(2)).data.hatalar).toHaveLength(1)
  else expect(await durumu(gonder(2))).toBe(403)
})

it('a bulk change of which one order is foreign changes none', async () => {
  const { depo } = sunucuKur()
  await girisYap('labadmin')
  // Neither order may stand at B already: going back to B would then change nothing, and the last
  // check would pass for the wrong reason.
  const [kendi, yabanci] = [1, 2].map((lab) => depo.olculer.find((o) => o.labSubeId === lab && o.durum !== 'B')!)
  const { durum } = kendi
  // The own order comes first, so a change made order by order would have reached it before the
  // foreign one was refused.
  const govde = { olcuIds: [kendi.id, yabanci.id], hedefDurum: 'B' }
  expect(await durumu(istemci.post(`${kok}/bulk-asama-geri-al`, govde))).toBe(403)
  expect(kendi.durum).toBe(durum)
})

it('a bulk change passes over what was deleted meanwhile, and is checked before it begins', async () => {
  const { depo } = sunucuKur()
  await girisYap('labadmin')
  const olcu = depo.olculer.find((o) => o.labSubeId === 1 && o.durum === 'O')!
  const duzelt = (govde: object, ...olcuIds: number[]) =>
    istemci.post(`${kok}/bulk-tip-uye-durum`, { olcuIds, ...govde })
  // Id 1 belongs to no order, as the 404 below shows. No member status is sent, so no member is
  // counted.
  expect((await duzelt({ tip: 4 }, 1, olcu.id)).data).toMatchObject({ olcuGuncellenen: 1, uyeGuncellenen: 0 })
  expect(olcu.tip).toBe(4)
  expect(await durumu(duzelt({ tip: 4 }, 1))).toBe(404)
  // The route writes members before dates. A date refused only when it is written would leave R
  // behind.
  expect(await durumu(duzelt({ uyeDurum: 'R', tarih: '2026-06-16' }, olcu.id))).toBe(400)
  expect(olcu.uyeler.map((u) => u.durum)).not.toContain('R')
})

it.each<[yol: string, govde: object]>([
  ['lab/olcu/:id/basla', {}],
  ['lab/olcu/:id/bitir', { nextDurum: 'M' }],
  ['lab/olcu/durum-degistir', { durum: 'B' }],
  ['lab/olcu/toplu-basla', {}],
  ['lab/olcu/toplu-bitir', { nextDurum: 'M' }],
  ['lab/olcu/toplu-hekim-degistir', { doktorId: 11 }],
  ['lab/olcu/bulk-tip-uye-durum', { uyeDurum: 'R' }],
  ['lab/olcu/bulk-asama-geri-al', { hedefDurum: 'B' }],
  ['klinik/laboratuvar/:id/karar', { karar: 'ONAY' }],
  ['klinik/laboratuvar/toplu-onay', {}],
  ['klinik/laboratuvar/toplu-takildi', { takildi: true }],
])('%s leaves an order that is no longer as it was seen', async (yol, govde) => {
  const { depo } = sunucuKur()
  const klinikte = yol.startsWith('klinik')
  const olcu = depo.olculer.find((o) => o.labSubeId === 1 && o.durum === (klinikte ? 'G' : 'E1'))!
  await girisYap(klinikte ? 'mudur' : 'labmanager')
  // A copy is needed, since the routes change the very object that olcu points to.
  const once = structuredClone(olcu)
  const gonder = (gorulen: Partial<OlcuHali>) =>
    istemci.post(`/api/v2/${yol.replace(':id', `${olcu.id}`)}`, {
      id: olcu.id,
      olcuIds: [olcu.id],
      uyeIds: olcu.uyeler.map((u) => u.id),
      gorulen,
      gorulenler: [{ id: olcu.id, ...gorulen }],
      ...govde,
    })
  // The first differs in the stage, as the order stands at G or E1 and not at N; the second
  // differs in its members.
  for (const gorulen of [{ durum: 'N' }, { uyeler: '1A' }] as const) {
    // A single change is refused with an error, while a bulk one may succeed and name the order in
    // its answer. Both bodies are therefore searched as text.
    const yanit = await gonder(gorulen).catch((e: AxiosError) => e.response!)
    expect(JSON.stringify(yanit.data)).toMatch(/Ölçü bu arada başka (bir aşamaya|biri)|"atlanan":1/)
  }
  expect(olcu).toEqual(once)
})

it('an order is given to a designer of its own laboratory', async () => {
  const { depo } = sunucuKur()
  await girisYap('labmanager')
  const olcu = depo.olculer.find((o) => o.labSubeId === 1 && o.durum === 'B' && o.asamalar.at(-1)!.tarih)!
  const [kendi, yabanci] = ['labtasarim_2', 'labtasarim_7'].map(
    (ad) => depo.kullanicilar.find((k) => k.kullaniciAdi === ad)!.id,
  )
  expect(await durumu(istemci.post(`${kok}/tasarimci-degistir`, { id: olcu.id, tasarimciId: yabanci }))).toBe(400)
  // Not wrapped in durumu, so a refused start fails the test here and not at the finish.
  await istemci.post(`${kok}/${olcu.id}/basla`)
  const bitir = (atananTasarimciId: number) =>
    durumu(istemci.post(`${kok}/${olcu.id}/bitir`, { nextDurum: 'D', modelExist: 0, atananTasarimciId }))
  // The refused finish must leave the stage running, or the same request with the laboratory's own
  // designer could not succeed next.
  expect(await bitir(yabanci)).toBe(400)
  expect(await bitir(kendi)).toBe(200)
})

it('a patient is shown to the managers of a laboratory that works for it, with the debt that the clinic sees', async () => {
  const { depo } = sunucuKur()
  const { hastaId } = depo.olculer.find((o) => o.labSubeId === 1 && o.subeId === 1)!
  // A patient without any order, whom even a manager of the laboratory may not open.
  const olcusuz = depo.hastalar.find((h) => !depo.olculer.some((o) => o.hastaId === h.id))!
  await girisYap('labiskabul')
  expect(await durumu(istemci.get(`/api/v2/lab/hasta/${hastaId}`))).toBe(403)
  await girisYap('labadmin')
  expect(await durumu(istemci.get(`/api/v2/lab/hasta/${olcusuz.id}`))).toBe(403)
  const { data } = await istemci.get(`/api/v2/lab/hasta/${hastaId}`)
  await girisYap('mudur')
  const { data: klinik } = await istemci.get(`/api/v2/klinik/hasta/${hastaId}/odeme-list`)
  expect(data.borcOzeti.kalanBorc).toBe(klinik.kalan)
  expect(data.labOlcuGecmisi.length).toBeGreaterThan(0)
})
