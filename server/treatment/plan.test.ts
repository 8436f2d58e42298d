/*
 * Drives the treatment plan routes through the API client and checks the answers, the store behind
 * them and the log. A fresh server with `mudur` signed in precedes each test; tests about roles
 * sign in again as someone else. Many cases lean on demo patients such as 1002 or 1005, whose
 * plans have fixed lines and states, so changing that demo data moves the numbers expected here.
 * Refusals are compared as status plus text, often followed by a second read to show that nothing
 * was half written.
 */
import { beforeEach, describe, expect, it } from 'vitest'
import { girisYap, istemci as api, sunucuKur, type Sunucu } from '../../test/ekran'
import { hataDurumu, hataMetni } from '../../src/shared/api'
import type { TedaviPlan } from '../../src/treatment/types'
import { temsilciler } from '../cekirdek'
import { hastaBorcu } from '../payments/borc'

let s: Sunucu
// Tests change prices, push records and delete plans in the store, so sharing one server would let
// them disturb each other.
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('mudur', 1)
})

/**
 * Reads over the API again at every call, so a comparison before and after a request sees what a
 * client would see.
 */
const planlar = async (hastaId: number) =>
  (await api.get<TedaviPlan[]>(`/api/v2/klinik/hasta/${hastaId}/plan-list`)).data
const gonder = (planId: number, yol: string, govde?: unknown) => api.post(`/api/v2/klinik/plan/${planId}/${yol}`, govde)
/** Status and text of a refusal. */
const red = (istek: Promise<unknown>) =>
  istek.then(
    () => 'kabul edildi',
    (e) => `${hataDurumu(e)} ${hataMetni(e, '')}`,
  )
const NOT = { gorusmeNot: 'Anlaştık, başlıyoruz.' }
/**
 * `disNo` and `ucret` are `unknown` so that the same helper can also send values the server has to
 * refuse.
 */
const kalem = (disNo: unknown, tedaviTurId = 503, ucret: unknown = 3500) => ({ disNo, tedaviTurId, ucret })

it('builds a plan at list prices and turns it into treatments, a debt and a log', async () => {
  // The two agreed prices make 27000 + 32000 = 59000, while the list prices come to 62000. Had the
  // sent `listeFiyat` of 1 been taken over, the second sum would be far lower.
  await api.post('/api/v2/klinik/hasta/1001/plan/ekle', {
    tarih: '2026-06-15T07:00:00.000Z',
    aciklama: 'Kemik seviyesi yeterli.',
    doktorId: 12,
    // The client's word for the list price doesn't count.
    detayList: [{ ...kalem('46', 508, 27000), listeFiyat: 1 }, kalem('UST', 513, 32000)],
  })
  const [plan] = await planlar(1001)
  expect(plan).toMatchObject({ durum: 'A', doktorAdSoyad: 'Çağrı Öztürk', toplamMiktar: 59000, listeFiyat: 62000 })

  // `indirimOran` is recorded with the approval but takes nothing off again: the total stays 59000
  // afterwards, and so does the debt.
  await gonder(plan.id, 'onayla', { ...NOT, onaylamaTarih: '2026-06-15T08:00:00.000Z', indirimOran: 5 })
  expect(await planlar(1001)).toMatchObject([
    { durum: 'O', indirimOran: 5, toplamMiktar: 59000, gorusmeNotlar: [{ kaynak: 'ONAY', yazarAd: 'Gülşen Aydın' }] },
  ])
  expect(s.depo.tedaviler.filter((t) => t.hastaId === 1001)).toMatchObject([
    { disNo: '46', doktorId: 12, islemDurum: 'A', createDate: '2026-06-15T08:00:00.000Z' },
    { disNo: 'UST', ucret: 32000 },
  ])
  expect(hastaBorcu(s.depo, 1001).toplamBorc).toBe(59000)
  // A doctor or agent who was named wrongly or late is set right within the month.
  const onay = () => s.depo.planlar.find((p) => p.id === plan.id)!.onay
  // Approval stores its own branch, doctor and agent, which is why the later changes of doctor and
  // agent have to be checked here too and not just on the plan.
  expect(onay()).toEqual({ subeId: 1, doktorId: 12, sorumluId: null })
  await gonder(plan.id, 'hekim-guncelle/11')
  const { data: hasta } = await api.get<object>('/api/v2/klinik/hasta/1001')
  const [yanlis, dogru] = temsilciler(s.depo).map((k) => k.id)
  // A negative id clears the agent. The order covers setting, clearing, setting the same one again
  // and replacing it: after -1 the approval holds null, at the end the id of `dogru`.
  for (const sorumluId of [yanlis, -1, yanlis, dogru]) {
    await api.post('/api/v2/klinik/hasta/1001/guncelle', { ...hasta, sorumluId })
    expect(onay()).toMatchObject({ subeId: 1, doktorId: 11, sorumluId: sorumluId < 0 ? null : sorumluId })
  }
  // A corrected treatment shows in the plan: it is the same record.
  s.depo.tedaviler.find((t) => t.hastaId === 1001)!.ucret = 20000
  // 20000 for the corrected treatment plus the untouched 32000.
  expect((await planlar(1001))[0].toplamMiktar).toBe(52000)

  // Pulling back removes the debt, but the lines keep the corrected price: the total is still
  // 52000, not the 59000 that was first agreed.
  await gonder(plan.id, 'kesinlesmemis-yap', { gorusmeNot: 'Fiyatı yeniden görüşecek' })
  expect(await planlar(1001)).toMatchObject([{ durum: 'K', onaylamaTarih: null, toplamMiktar: 52000 }])
  expect(hastaBorcu(s.depo, 1001).toplamBorc).toBe(0)
  // `KAYIT` entries are left out, and `toEqual` also fixes the order of the remaining events.
  expect(s.depo.surecGunlukleri.filter((g) => g.hastaId === 1001 && g.olay !== 'KAYIT').map((g) => g.olay)).toEqual([
    'PLAN_OLUSTU',
    'PLAN_ONAYLANDI',
    'PLAN_GERI_CEKILDI',
  ])
})

it('keeps treatments on which work was done: their plan is neither pulled back nor deleted', async () => {
  const [plan] = await planlar(1005)
  const once = s.depo.tedaviler.length
  // The 7 comes from the demo progress `CCCBBAAAACBA`: five treatments at the start and two near
  // the end are not `A`. The plan's last two treatments, beyond the string, repeat its final `A`.
  expect(await red(gonder(plan.id, 'kesinlesmemis-yap', NOT))).toMatch(/^409 Bu planda işlem yapılmış 7 tedavi var/)
  expect(await red(gonder(plan.id, 'sil'))).toMatch(/^409/)
  expect(s.depo.tedaviler).toHaveLength(once)
})

it('keeps treatments whose implant is in place: their plan is neither pulled back nor deleted', async () => {
  const [plan] = await planlar(1004)
  const tedavi = s.depo.tedaviler.find((t) => t.planId === plan.id)!
  // Nothing has begun on this plan, so the implant alone must cause the refusal. A copy of an
  // existing match is pointed at the treatment, and the seeded one stays as it was.
  const eslesme = { ...s.depo.implantEslesmeler[0], hastaId: 1004, tedaviId: tedavi.id, durum: 'A' as 'A' | 'F' }
  s.depo.implantEslesmeler.push(eslesme)
  for (const yol of ['kesinlesmemis-yap', 'sil'])
    expect(await red(gonder(plan.id, yol, NOT))).toMatch(/^409 .* nolu dişe implant takılı/)
  expect(s.depo.tedaviler).toContain(tedavi)
  // A failed implant holds nothing.
  eslesme.durum = 'F'
  await gonder(plan.id, 'sil')
  // `toContain` compares by identity, so this shows that this very treatment record has left the
  // store along with its plan.
  expect(s.depo.tedaviler).not.toContain(tedavi)
})

describe('lines', () => {
  it.each([
    ['neither FDI nor a jaw', [kalem('19')], '400 Geçersiz diş numarası: 19'],
    ['no tooth', [kalem(undefined)], '400 Geçersiz diş numarası: (boş)'],
    ['the plan has it', [kalem('15'), kalem(16)], '409 16 için Kompozit Dolgu bu planda zaten var.'],
    ['twice in the request', [kalem('UST'), kalem('UST')], '409 ÜST ÇENE için Kompozit Dolgu bu planda zaten var.'],
    ['a price below 0', [kalem('15', 503, -1)], '400 Geçerli bir fiyat giriniz.'],
    ['no such type', [kalem('15', 1)], '400 Tedavi türü bulunamadı'],
    ['nothing', [], '400 Plana eklenecek tedavi yok.'],
  ])('are refused whole: %s', async (_ad, liste, beklenen) => {
    // Patient 1002 already has a filling on tooth 16. In the row with 15 and 16 the first line is
    // valid by itself, yet it must not stay behind; the number 16 also has to match the stored
    // text '16'.
    const [plan] = await planlar(1002)
    expect(await red(gonder(plan.id, 'detay/ekle-liste', liste))).toBe(beklenen)
    expect(await planlar(1002)).toEqual([plan])
  })
  it('of an approved plan are neither added nor removed', async () => {
    const [plan] = await planlar(1004)
    expect(await red(gonder(plan.id, 'detay/ekle-liste', [kalem('15')]))).toBe('409 Onaylı plana tedavi eklenemez.')
    expect(await red(gonder(plan.id, `detay/${plan.detayList[0].id}/sil`))).toMatch(/^409/)
  })
  it('conflict with what is approved for the same tooth', async () => {
    // The first plan is approved with implants on 46 and 47, the second one asks for 36, 46 and
    // 47. Tooth 36 is free, so it is not reported.
    const [, yeni] = await planlar(1007)
    const { data } = await api.get(`/api/v2/klinik/plan/${yeni.id}/cakisma-kontrol`)
    expect(data.cakismalar.map((c: { disNo: string }) => c.disNo)).toEqual(['46', '47'])
  })
})

describe('prices', () => {
  it('a final price adds up in whole lira, also after the plan was given away; managers go back to the list', async () => {
    const [{ id }] = await planlar(1002)
    // The order matters. 50,001 leaves a remainder to place, 0 wipes out the proportions between
    // the lines, and 33,333 must then be spread although every current price is 0.
    for (const sonFiyat of [50_001, 0, 33_333]) {
      await gonder(id, 'son-fiyat', { sonFiyat })
      const [plan] = await planlar(1002)
      expect(plan.toplamMiktar).toBe(sonFiyat)
      expect(plan.detayList.every((d) => Number.isInteger(d.ucret) && d.ucret >= 0)).toBe(true)
    }
    // The whole jaw stays the dearest line.
    expect((await planlar(1002))[0].detayList.at(-1)!.ucret).toBeGreaterThan(15_000)
    await gonder(id, 'son-fiyat/sifirla')
    expect((await planlar(1002))[0]).toMatchObject({ toplamMiktar: 59_000, listeFiyat: 59_000 })
  })
  it('change all together or not at all', async () => {
    // The first price is acceptable and the second is not, so writing line by line would leave 100
    // behind on the first.
    const [plan] = await planlar(1002)
    const [a, b] = plan.detayList
    const detayList = [
      { id: a.id, ucret: 100 },
      { id: b.id, ucret: 0 },
    ]
    expect(await red(gonder(plan.id, 'fiyat-guncelle', { detayList }))).toMatch(/^400/)
    expect(await planlar(1002)).toEqual([plan])
  })
})

describe('states', () => {
  // Columns are path, patient, position of the plan in the list, body and answer. The note 'ok
  // 12345 !!' is long enough in characters but has just two letters. Patient 1008 needs position
  // 1, because the plan at 0 is the unconfirmed one that blocks it.
  it.each([
    ['onayla', 1004, 0, NOT, '409 Bu plan zaten onaylanmış.'],
    ['onayla', 1002, 0, { gorusmeNot: 'ok 12345 !!' }, '400 Görüşme notu zorunlu (en az 5 harf).'],
    ['onayla', 1002, 0, { ...NOT, indirimOran: 5, onaylamaTarih: 'dün' }, '400 Tarih okunamadı'],
    ['aciklama', 1002, 0, {}, '400 İstek okunamadı'],
    ['kesinlesmemis', 1008, 1, { ...NOT, klinikTakipDurumu: 1 }, '409 En fazla bir plan kesinleşmemiş olabilir.'],
    ['kesinlesmemis', 1002, 0, { ...NOT, klinikTakipDurumu: 0 }, '400 Takip kategorisi zorunludur.'],
    ['kesinlesmemis-yap', 1002, 0, NOT, '409 Bu plan onaylı değil.'],
    ['takip-guncelle', 1002, 0, { klinikTakipDurumu: 1 }, '409 Klinik takip yalnız kesinleşmemiş planda tutulur.'],
    ['hekim-guncelle/21', 1002, 0, undefined, '409 Hekim, hastanın şubesinde çalışmıyor.'],
    ['plan-guncelle', 1002, 0, { tarih: null }, '400 Plan tarihi boş olamaz.'],
    ['plan-guncelle', 1004, 0, { tarih: '2026-06-01' }, '400 Onaylı planın onay tarihi boş olamaz.'],
  ])('%s is refused for patient %i', async (yol, hastaId, sira, govde, beklenen) => {
    const once = await planlar(hastaId)
    expect(await red(gonder(once[sira].id, yol, govde))).toBe(beklenen)
    expect(await planlar(hastaId)).toEqual(once)
  })
  it('an unchanged day keeps its moment; an older single note stays the first one', async () => {
    const [plan] = await planlar(1011)
    // The day is sent back exactly as it was read, and a null doctor means no change.
    await gonder(plan.id, 'plan-guncelle', { tarih: plan.tarih, onGorusmeTarih: '2026-06-01', doktorId: null })
    await gonder(plan.id, 'gorusme-not', { gorusmeNot: 'x' })
    const [sonra] = await planlar(1011)
    expect(sonra).toMatchObject({ tarih: plan.tarih, onGorusmeTarih: '2026-06-01', doktorId: plan.doktorId })
    // A single 'x' is accepted as a plain note, though approval asks for five letters. The old
    // note comes first, marked `ESKI`.
    expect(sonra.gorusmeNotlar.map((n) => n.kaynak)).toEqual(['ESKI', 'NOT'])
  })
})

// A 403 comes from the role and a 409 from the plan's state. `kesinlesmemis-yap` gives 403 even on
// plans that aren't approved, so the role is checked before the state there.
it.each([
  // Plan of: new, unconfirmed, approved.
  ['sekreter', 'onayla', [200, 200, 409]],
  ['sekreter', 'kesinlesmemis-yap', [403, 403, 403]],
  ['sekreter', 'son-fiyat', [200, 200, 403]],
  ['sekreter', 'son-fiyat/sifirla', [403, 403, 403]],
  ['sekreter', 'hekim-guncelle/11', [200, 200, 403]],
  ['sekreter', 'plan-guncelle', [403, 403, 403]],
  ['sekreter', 'detay/ekle-liste', [403, 403, 403]],
  ['sekreter', 'sil', [200, 403, 403]],
  ['doktor', 'sil', [200, 403, 403]],
  ['doktor', 'onayla', [403, 403, 403]],
  ['doktor', 'gorusme-not', [403, 403, 403]],
  ['doktor', 'son-fiyat', [403, 403, 403]],
  ['doktor', 'aciklama', [200, 200, 200]],
  ['sekreter', 'aciklama', [403, 403, 403]],
  ['htb_user', 'sil', [200, 200, 200]],
])('%s: %s', async (kim, yol, beklenen) => {
  // The ids are fetched before the change of user, while `mudur` is still signed in.
  const idler = await Promise.all([1002, 1003, 1004].map(async (h) => (await planlar(h))[0].id))
  await girisYap(kim, 1)
  // One body serves all the other paths, each reading the fields it needs. Tooth 15 is in none of
  // the three plans.
  const govde = yol === 'detay/ekle-liste' ? [kalem('15')] : { ...NOT, sonFiyat: 1000, aciklama: 'Yeni not' }
  const sonuc = await Promise.all(
    idler.map((id) =>
      gonder(id, yol, govde).then(
        (y) => y.status,
        (e) => hataDurumu(e),
      ),
    ),
  )
  expect(sonuc).toEqual(beklenen)
})

it('lets only managers write a plan for a doctor they have nothing to do with', async () => {
  const yaz = (doktorId: number) =>
    api.post('/api/v2/klinik/hasta/1001/plan/ekle', { aciklama: 'Dolgular', doktorId, detayList: [kalem('15')] })
  await girisYap('asistan')
  expect(await red(yaz(13))).toMatch(/^403/)
  await yaz(12)
  // Matching a list also checks its length, so the refused request for doctor 13 left no plan.
  expect(await planlar(1001)).toMatchObject([{ doktorId: 12 }])
})

it("refuses another branch's plans", async () => {
  // Taken straight from the store; the range of patient ids picks out the other branch.
  const [plan] = s.depo.planlar.filter((p) => p.hastaId > 2000 && p.hastaId < 3000)
  await girisYap('sekreter')
  expect(await red(gonder(plan.id, 'sil'))).toMatch(/^403/)
})
