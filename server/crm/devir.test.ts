/*
 * Checks what moves and what stays when a candidate gets another agent, or when an agent is
 * blocked or deleted. The tests mostly read figures through the API, change something and read
 * them again: open work is expected to follow the candidate, while finished work, bonuses and past
 * days stay where they were. Cases are prepared by writing straight into s.depo, which is built
 * anew before each test. Requests run as whoever logged in last, so the order of the girisYap
 * calls matters.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { CrmGunSonu, CrmGunSonuSatir } from '../../src/crm/gunSonu/types'
import type { PerformansGunlukListe } from '../../src/crm/karne/types'
import type { AktifHasta } from '../../src/crm/klinik/types'
import type { PerformansOzet } from '../../src/crm/performans/types'
import type { PrimSkala } from '../../src/crm/prim/prim'
import type { RandevuSatiri } from '../../src/crm/randevu/types'
import type { CrmKullanici } from '../../src/crm/types'
import { girisYap, istemci, sunucuKur, type Sunucu } from '../../test/ekran'
import { temsilciler } from '../cekirdek'
import { kesinlesmemisTakipleri } from './sayim'

/**
 * The dates written out below, such as 2026-06-14 for yesterday, are chosen around this day and
 * have to move with it.
 */
const BUGUN = '2026-06-15'
let s: Sunucu
let eski: number
let yeni: number
beforeEach(async () => {
  // Half past six in the evening, when the appointments of 09:00 and 10:00 set up below are
  // already over.
  s = sunucuKur(`${BUGUN}T18:30:00`)
  ;[eski, yeni] = temsilciler(s.depo).map((k) => k.id)
  await girisYap('dijital_manager')
})
const post = async <T>(yol: string, govde: object) => (await istemci.post<T>(`/api/${yol}`, govde)).data
/**
 * Hands over as whoever is logged in, and in one direction only, to yeni.
 */
const devret = (...ids: number[]) => post('crm/hasta/toplu-guncelle', { ids, sorumluId: yeni })

it("a handed-over candidate's awaited appointment is the new agent's, in the list and at the end of the day", async () => {
  const aday = s.depo.adaylar.find((a) => a.sorumluId === eski && a.durumu === 5)!
  const ornek = s.depo.crmRandevular[0]
  // Two of them, so that one can be settled before the handover while the other is still awaited.
  const randevular = ['09:00', '10:00'].map((saat) => ({
    ...ornek,
    id: s.depo.yeniId(),
    adayId: aday.id,
    sorumluId: eski,
    baslamaTarih: `${BUGUN} ${saat}:00`,
    durum: 'B' as const,
    sonucSorumluId: null,
  }))
  s.depo.crmRandevular.push(...randevular)
  const [gelen, beklenen] = randevular.map((r) => r.id)
  // Pairs of appointment and agent, which show both in whose list an appointment stands and whose
  // name it bears there.
  const listesi = async (sorumluId: number) => {
    const liste = await post<RandevuSatiri[]>('crm/randevu/list', { sorumluId, startDate: BUGUN, endDate: BUGUN })
    return liste.filter((r) => r.adayHastaId === aday.id).map((r) => [r.id, (r.sorumlu as CrmKullanici).id])
  }
  // The seeded notes, calls and messages are cleared, so the one message of yesterday is all that
  // waits for an answer and the counts below are exact.
  s.depo.gorusmeNotlari = []
  s.depo.aramaKayitlari = []
  s.depo.chatMesajlari = [
    {
      id: s.depo.yeniId(),
      adayId: aday.id,
      mesajType: 0,
      messageFromPhone: aday.telefon,
      content: 'Merhaba',
      createDate: '2026-06-14 11:00:00',
      userId: null,
    },
  ]
  // Counts this candidate's entries in two checks of the day's closing: [2, 1] stands for two
  // awaited appointments and one unanswered message.
  const engeller = async (sorumluId: number, tarih = BUGUN) => {
    const { controls } = await post<CrmGunSonu>('crm/gun-sonu/ozet', { sorumluId, tarih })
    return ['bekleyen-randevu-kontrol', 'cevapsiz-bekleyen'].map(
      (id) => controls.find((k) => k.id === id)!.items.filter((i) => i.id === aday.id).length,
    )
  }
  expect([await engeller(eski), await engeller(yeni)]).toEqual([
    [2, 1],
    [0, 0],
  ])

  // This has to come before the handover: a settled appointment stays with eski, and only the one
  // still at B may move.
  await post('crm/hasta/randevu/durum', { id: gelen, durum: 'R' })
  await devret(aday.id)
  expect(await listesi(eski)).toEqual([[gelen, eski]])
  expect(await listesi(yeni)).toEqual([[beklenen, yeni]])
  // The settled appointment blocks nobody any more. The other one and the unanswered message now
  // hold up the new agent.
  expect([await engeller(eski), await engeller(yeni)]).toEqual([
    [0, 0],
    [1, 1],
  ])
  // Nor does yesterday wait for somebody who can't answer any more.
  expect([await engeller(eski, '2026-06-14'), await engeller(yeni, '2026-06-14')]).toEqual([
    [0, 0],
    [0, 1],
  ])

  // Marking it leaves it where it was worked off, and a correction leaves the other's where it was.
  await post('crm/hasta/randevu/durum', { id: beklenen, durum: 'R' })
  // The correction from R to A comes when the candidate already belongs to yeni, yet the
  // appointment must stay in the list of eski.
  await post('crm/hasta/randevu/durum', { id: gelen, durum: 'A' })
  expect([await listesi(eski), await listesi(yeni)]).toEqual([[[gelen, eski]], [[beklenen, yeni]]])
})

it('an undecided patient goes along with the candidate, whichever card the agent is changed on', async () => {
  const takipte = (kim: number) => kesinlesmemisTakipleri(s.depo, kim).map((t) => t.hasta.id)
  const adayi = (hastaId: number) => s.depo.adaylar.find((a) => a.hastaId === hastaId)!
  // Patients without a candidate are left out, because the first handover goes by the candidate's
  // id. The candidate that is found serves as the true value of the filter.
  const [ilk, ikinci] = takipte(eski).filter(adayi)
  await devret(adayi(ilk).id)
  expect([takipte(eski).includes(ilk), takipte(yeni).includes(ilk)]).toEqual([false, true])

  const hasta = s.depo.hastalar.find((h) => h.id === ikinci)!
  // The second way goes over the patient's card, as the manager of that patient's branch. The
  // candidate has to follow, which the last line checks along with the list.
  await girisYap('mudur', hasta.subeId)
  await post(`v2/klinik/hasta/${ikinci}/guncelle`, { ...hasta, sorumluId: yeni })
  expect([takipte(yeni).includes(ikinci), adayi(ikinci).sorumluId]).toEqual([true, yeni])
})

it("an agreement stays with the agent who brought the patient; a wrong choice on the card doesn't get it", async () => {
  // Two agreements of the same agent in branch 1. The second is remade below into an open plan of
  // the first one's patient, so that one patient has both an old agreement and one still to come.
  const [plan, sonraki] = s.depo.planlar.filter((p) => p.onay?.sorumluId === eski && p.onay.subeId === 1)
  const hasta = s.depo.hastalar.find((h) => h.id === plan.hastaId)!
  // Dated today like the agreement made below, so a difference in days can't be what keeps this
  // one with eski.
  Object.assign(plan, { onaylamaTarih: `${BUGUN} 09:00:00` })
  Object.assign(sonraki, { hastaId: hasta.id, durum: 'K', onay: null, onaylamaTarih: null })
  sonraki.detayList = [{ id: s.depo.yeniId(), disNo: '18', tedaviTurId: 503, ucret: 100, listeFiyat: 100 }]
  const sec = (sorumluId: number) => post(`v2/klinik/hasta/${hasta.id}/guncelle`, { ...hasta, sorumluId })
  await girisYap('mudur', 1)
  // The wrong choice is made before the second plan is agreed, which is how that agreement first
  // lands with yeni.
  await sec(yeni)
  await post(`v2/klinik/plan/${sonraki.id}/onayla`, { gorusmeNot: 'Anlaştık' })
  expect([plan, sonraki].map((p) => p.onay?.sorumluId)).toEqual([eski, yeni])
  // Putting the card right brings the second agreement back, whereas the first never left eski.
  await sec(eski)
  expect([plan, sonraki].map((p) => p.onay?.sorumluId)).toEqual([eski, eski])
})

it("last month's bonus and figures stay with the agent and the branch that earned them", async () => {
  const MAYIS = { bas: '2026-05-01', bit: '2026-05-31' }
  // One picture of everything that May paid and counted, taken before and after the changes and
  // compared as a whole.
  const resim = async () => ({
    primler: await post('crm/prim/skala/tum-liste', { ay: 5, yil: 2026 }),
    prim: await post<PrimSkala>('crm/prim/skala', { ay: 5, yil: 2026, sorumluId: eski }),
    hastalar: await post('crm/prim/hasta-liste', { ay: 5, yil: 2026 }),
    anlasanlar: await post<AktifHasta[]>('crm/aktif-hasta/list', { ...MAYIS, tip: 'O', sorumluId: eski }),
    donusum: (await post<PerformansOzet>('crm/performans/ozet', { mod: 'aylik', donem: '2026-05-10' })).subeOzet.map(
      ({ subeAd, donusum, anlasma, randevuGeldi }) => [subeAd, donusum, anlasma, randevuGeldi],
    ),
    // What is undecided or awaited goes along with the candidate, wherever it lies.
    karne: (
      await post<PerformansGunlukListe>('crm/performans-gunluk/liste', { basTar: MAYIS.bas, bitTar: '2026-06-14' })
    ).gunler.map((g) =>
      Object.entries(g).filter(([alan]) => !alan.startsWith('kesinlesmemis') && alan !== 'randevuBekleniyor'),
    ),
  })
  const once = await resim()
  // Two empty pictures would be equal as well, so there must be a bonus and agreements to lose.
  expect([once.prim.genelToplam > 0, once.anlasanlar.length > 0]).toEqual([true, true])

  // Collected before the handover, since afterwards this filter would find nobody.
  const adaylar = s.depo.adaylar.filter((a) => a.sorumluId === eski)
  await devret(...adaylar.map((a) => a.id))
  for (const aday of adaylar) {
    const hasta = s.depo.hastalar.find((h) => h.id === aday.hastaId)
    // Patient and candidate change branch together, from 1 to 2 and from any other to 1. A figure
    // that went by today's branch would shift and fail the comparison.
    if (hasta) hasta.subeId = aday.subeId = hasta.subeId === 1 ? 2 : 1
  }
  expect(await resim()).toEqual(once)
})

it.each(['sil', 'block'])('messages reach the managers and past days stay as they were after %s', async (islem) => {
  const aday = s.depo.adaylar.find((a) => a.sorumluId === eski)!
  const duyan = vi.fn()
  s.depo.leadDinleyicileri.add(duyan)
  const yaz = () => post('crm/deneme/gelen-mesaj', { adayHastaId: aday.id, message: 'Merhaba' })
  // Read anew at each call of kuyruklar, so moving bitTar further down widens the later readings.
  const aralik = { basTar: '2026-05-01', bitTar: '2026-06-14' }
  // Each day becomes a line of date, agent and three counts. Days with nothing in any of the three
  // are dropped, and sorting makes the order of the answer irrelevant.
  const kuyruklar = async () =>
    (await post<PerformansGunlukListe>('crm/performans-gunluk/liste', aralik)).gunler
      .filter((g) => g.takipKuyruk || g.cevapBekleyen || g.cevapZamaninda)
      .map((g) => [g.tarih, g.sorumluId, g.takipKuyruk, g.cevapBekleyen, g.cevapZamaninda].join(' '))
      .sort()
  const once = await kuyruklar()
  // The agent must have days of this kind, or the comparison after the block would prove nothing.
  expect(once.some((gun) => gun.split(' ')[1] === `${eski}`)).toBe(true)
  await yaz()
  await girisYap('admin')
  await post(`v2/admin/user/${eski}/${islem}`, {})
  await girisYap('dijital_manager')
  await yaz()
  // The first message names the agent; the one after the block or deletion names nobody.
  expect(duyan.mock.calls.map(([b]) => b.sorumluId)).toEqual([eski, undefined])
  expect(await kuyruklar()).toEqual(once)
  // Only a block is lifted again below, so the run for deletion ends here.
  if (islem === 'sil') return

  // Who comes back has the candidates again, but not the days of absence.
  vi.setSystemTime(new Date('2026-06-18T10:00:00'))
  aralik.bitTar = '2026-06-17'
  const yokken = await kuyruklar()
  // On the 16th the work stands under agent 0, the row for candidates without an agent.
  expect(yokken.some((gun) => gun.startsWith('2026-06-16 0 '))).toBe(true)
  await girisYap('admin')
  await post(`v2/admin/user/${eski}/unblock`, {})
  await girisYap('dijital_manager')
  await yaz()
  expect(duyan.mock.lastCall![0].sorumluId).toBe(eski)
  // Coming back must not move the days of absence from row 0 to the agent.
  expect(await kuyruklar()).toEqual(yokken)
})

it("a blocked agent's past can still be looked at, judged and paid; nothing new comes to that agent", async () => {
  const [MAYIS, DUN] = [{ ay: 5, yil: 2026 }, '2026-06-14']
  const donem = { startDate: '2026-05-01', endDate: BUGUN, sorumluId: eski }
  const gecmis = async () => ({
    tempo: await post('crm/tempo-panosu', { tarih: DUN }),
    gunSonlari: (await post<CrmGunSonuSatir[]>('crm/gun-sonu/yonetici-liste', { tarih: DUN })).map((k) => k.sorumluId),
    randevular: (await post<RandevuSatiri[]>('crm/randevu/list', donem)).map((r) => r.id),
    aramalar: (await post<{ id: number }[]>('crm/followup/list', donem)).map((f) => f.id),
  })
  // Yesterday's closing was forgotten.
  s.depo.crmGunSonlari = []
  const not = s.depo.gorusmeNotlari.find((n) => n.userId === eski)!
  // Gives the agent work on a day that has no closing. The copy needs an id of its own.
  s.depo.gorusmeNotlari.push({ ...not, id: s.depo.yeniId(), createDate: `${DUN} 11:00:00` })
  // Returning undefined from the reviver removes the key at any depth, so waiting queues, which
  // may change with a block, stay out of the comparison. The round trip also yields a copy that
  // can be altered.
  const kuyruksuz = (resim: Awaited<ReturnType<typeof gecmis>>) =>
    JSON.parse(JSON.stringify(resim), (alan, deger) => (alan.endsWith('Kuyruk') ? undefined : deger))
  const once = kuyruksuz(await gecmis())
  expect([once.randevular.length > 0, once.aramalar.length > 0]).toEqual([true, true])

  await girisYap('admin')
  await post(`v2/admin/user/${eski}/block`, {})
  await girisYap('dijital_manager')
  const sonra = kuyruksuz(await gecmis())
  // The open leads of today wait for the managers, in a row of their own.
  sonra.tempo.sorumlular = sonra.tempo.sorumlular.filter((k: { sorumluId: number }) => k.sorumluId)
  expect(sonra).toEqual(once)

  const secenekler = await post<CrmKullanici[]>('crm/user/list', {})
  // The blocked agent is still offered for selection, marked as blocked, and is the only one so
  // marked.
  expect(secenekler.filter((k) => k.blocked).map((k) => k.id)).toEqual([eski])
  const { subeler } = await post<PrimSkala>('crm/prim/skala', { ...MAYIS, sorumluId: eski })
  const { sube, skalaList } = subeler.find((b) => b.skalaList.length)!
  // Keeps the id of the existing step, by which the new rate of 9 is looked up after saving.
  const basamak = { ...skalaList[0], ...MAYIS, subeId: sube.id, sorumluId: eski, oran: 9 }
  await post('crm/prim/skala/kaydet', basamak)
  expect(s.depo.primBasamaklari.find((b) => b.id === basamak.id)!.oran).toBe(9)
  // The other direction: a candidate of yeni can't be handed to somebody who is blocked.
  const [{ id }] = s.depo.adaylar.filter((a) => a.sorumluId === yeni)
  await expect(post('crm/hasta/toplu-guncelle', { ids: [id], sorumluId: eski })).rejects.toThrow()
})
