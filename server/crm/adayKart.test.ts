/*
 * Drives the candidate card through the API, mostly as an agent: rights, conversion to a patient,
 * planned calls and unanswered messages. Before each test a new server is set up, with one
 * candidate of the agent's own and one of somebody else. Both are the stored records themselves,
 * so tests prepare and check them directly. Where time matters, the tests move the system clock.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { girisYap, istemci, sunucuKur, type Sunucu } from '../../test/ekran'
import type { AdayKaydi } from './tablolar'

let s: Sunucu
let kendi: AdayKaydi
let baskasinin: AdayKaydi
beforeEach(async () => {
  s = sunucuKur()
  const { user } = await girisYap('dijital_user')
  // With true it finds a candidate of the signed-in agent, with false one that isn't theirs.
  const bul = (kendisi: boolean) =>
    s.depo.adaylar.find((a) => a.durumu === 5 && (a.sorumluId === user!.id) === kendisi)!
  // Object.assign changes the stored record and returns it, so kendi stays the server's own
  // object. Branch 1 is what the doctors are chosen by later.
  kendi = Object.assign(bul(true), { subeId: 1, reklamId: s.depo.reklamlar[0].id })
  baskasinin = bul(false)
})
/**
 * Refusals come back as values instead of being thrown, so a test can compare their status.
 */
const gonder = async (yol: string, govde: object) => {
  const { status, data } = await istemci.post(`/api/${yol}`, govde, { validateStatus: () => true })
  return { status, data }
}
/**
 * A conversion that is accepted as it stands, with a doctor of the candidate's branch; ek replaces
 * single fields to spoil it.
 */
const donusum = (ek: object = {}) => {
  const doktor = s.depo.doktorlar.find((d) => d.subeIdler.includes(1))!
  const { ad, telefon } = kendi
  return { id: kendi.id, ad, soyad: 'Kaya', telefon, aciklama: 'implant', muayeneDoktorId: doktor.id, ...ek }
}

it('refuses what the role or the record forbids', async () => {
  const not = s.depo.gorusmeNotlari.find((n) => n.adayId === kendi.id)!
  const hat = s.depo.wpHatlar.find((h) => h.sorumluId !== kendi.sorumluId)!
  const adayHastaJson = { id: kendi.id }
  const yabanci = s.depo.doktorlar.find((d) => !d.subeIdler.includes(1))!
  // The 403 rows fail on role or ownership, the 400 rows on content. A call planned one second ago
  // is already past, and 'abc' is shorter than the five characters of a note.
  const cases: [yol: string, govde: object, durum: number][] = [
    ['crm/hasta/detail', { id: baskasinin.id }, 403],
    ['crm/hasta/detail', { id: 'x' }, 400],
    ['crm/hasta/sil', { id: kendi.id }, 403],
    ['crm/hasta/gorusme-not/sil', { id: not.id }, 403],
    ['crm/hasta/followup/sil', { id: 1, adayHastaId: kendi.id }, 403],
    ['crm/hasta/followup', { adayHastaId: kendi.id, planAt: Date.now() - 1000 }, 400],
    ['crm/hasta/followup', { adayHastaId: kendi.id, planAt: new Date('2062-06-16').getTime() }, 400],
    ['crm/hasta/gorusme-not', { adayHastaJson, durumu: 12, icerik: 'uzun bir not' }, 400],
    ['crm/hasta/gorusme-not', { adayHastaJson, durumu: 2, icerik: '', olumsuzKategori: 'DIGER' }, 400],
    ['crm/hasta/gorusme-not', { adayHastaJson, durumu: 4, icerik: 'abc' }, 400],
    ['wp/sendChatMessage', { from: hat.id, to: kendi.telefon, message: 'x' }, 403],
    ['crm/hasta/donustur', donusum({ aciklama: '12 ab' }), 400],
    ['crm/hasta/donustur', donusum({ muayeneDoktorId: yabanci.id }), 400],
  ]
  for (const [yol, govde, durum] of cases) {
    const { status, data } = await gonder(yol, govde)
    // The path stands on both sides so that a failing row names itself.
    expect([yol, status, typeof data]).toEqual([yol, durum, 'string'])
  }
})

it('lets agents change neither status, owner nor day of entry', async () => {
  // These are copied before the request: kendi is the live record and would otherwise be compared
  // with itself.
  const { durumu, sorumluId, createDate } = kendi
  const { ad, soyad, telefon, reklamId } = kendi
  const { status } = await gonder('crm/hasta/guncelle', {
    id: kendi.id,
    ad,
    soyad,
    telefon,
    aciklama: 'yeni',
    reklam: { id: reklamId },
    durumu: 7,
    sorumluJson: { id: baskasinin.sorumluId },
    createDate: 0,
  })
  // The forbidden fields don't make the request fail. They are ignored, while the description sent
  // along is stored.
  expect(status).toBe(200)
  expect(kendi).toMatchObject({ aciklama: 'yeni', durumu, sorumluId, createDate })
})

it('makes one clinic patient of a candidate, and none of a person who already is one', async () => {
  expect((await gonder('crm/hasta/donustur', donusum())).data).toMatchObject({ durumu: 7, donusturuldu: 1 })
  expect((await gonder('crm/hasta/donustur', donusum())).status).toBe(400)
  // Without its link the candidate looks unconverted, so the request gets as far as the patient
  // made before and ends in 409 instead of 400.
  Object.assign(kendi, { donusumTarihi: null, hastaId: null })
  expect((await gonder('crm/hasta/donustur', donusum())).status).toBe(409)
})

it('closes the day’s open leads to agents in the evening', async () => {
  // Status 9 is one of the two that count as open in the evening; the other is 0.
  kendi.durumu = 9
  const not = { adayHastaJson: { id: kendi.id }, durumu: 4, icerik: 'yurt dışında' }
  // The limit itself is already closed: '20:00:00' sorts after '20:00'. The same note passes the
  // next morning.
  vi.setSystemTime(new Date('2026-06-15T20:00:00'))
  expect((await gonder('crm/hasta/gorusme-not', not)).status).toBe(400)
  vi.setSystemTime(new Date('2026-06-16T09:00:00'))
  expect((await gonder('crm/hasta/gorusme-not', not)).status).toBe(200)
})

// Calls are planned at 09:30. For 12:00, a note at 11:55 is 145 minutes after the planning and 5
// before the call, so it answers the plan; one at 09:58 is 28 after and 122 before, so it doesn't.
// Status 3 is what the notes left, 9 means that the candidate has to be called back.
it.each([
  ['somebody who calls a few minutes early has made the planned call', '12:00', ['09:30', '11:55'], 3],
  ['however soon it was due', '09:40', ['09:31', '09:38'], 3],
  ['the talk in which it was planned is none', '12:00', ['09:31'], 9],
  ['nor is a long one', '12:00', ['09:58'], 9],
  ['nor one with a call due at once', '09:40', ['09:31'], 9],
])('a planned call: %s', async (_, planlanan, notlar, durumu) => {
  const saat = (s: string) => vi.setSystemTime(new Date(`2026-06-16T${s}:00`))
  saat('09:30')
  const planAt = new Date(`2026-06-16T${planlanan}:00`).getTime()
  await gonder('crm/hasta/followup', { adayHastaId: kendi.id, planAt })
  for (const an of notlar) {
    saat(an)
    await gonder('crm/hasta/gorusme-not', { adayHastaJson: { id: kendi.id }, durumu: 3, icerik: 'Düşünüyor' })
  }
  // A plan counts as past from its very minute on, so the clock needn't go beyond it.
  saat(planlanan)
  expect((await gonder('crm/hasta/detail', { id: kendi.id })).data.durumu).toBe(durumu)
})

it('a wrong reminder that is deleted brings back the one that it had replaced', async () => {
  // Plans from the demo data could otherwise be the ones that come back.
  s.depo.followuplar = []
  const planla = (gun: number) =>
    gonder('crm/hasta/followup', { adayHastaId: kendi.id, planAt: new Date(`2026-06-${gun}T11:00:00`).getTime() })
  const planli = () => s.depo.followuplar.filter((f) => f.status === 0).map((f) => f.planAt.slice(8, 10))
  // The requests run one after the other, and each plan replaces the former. Only the one for the
  // 27th is active at the end.
  const ids = [(await planla(17)).data.id, (await planla(20)).data.id, (await planla(27)).data.id]
  // Agents may not delete plans, so a manager does it.
  await girisYap('dijital_manager')
  const sil = (id: number) => gonder('crm/hasta/followup/sil', { id, adayHastaId: kendi.id })
  await sil(ids[2])
  expect(planli()).toEqual(['20'])
  // Nobody can call on a day that is over.
  vi.setSystemTime(new Date('2026-06-18T10:00:00'))
  // The plan for the 17th would be next, but its time passed the day before, so no plan is active.
  await sil(ids[1])
  expect(planli()).toEqual([])
})

it('a candidate waits until somebody answers: no greeting and no missed call does, and no evening ends it', async () => {
  const { depo } = s
  depo.chatMesajlari = []
  const hat = depo.wpHatlar.find((h) => h.sorumluId === kendi.sorumluId)!
  // The line greets at once, so the greeting becomes the newest message and would hide the
  // question if it counted as an answer.
  Object.assign(
    depo.karsilamalar.find((k) => k.hatId === hat.id)!,
    { aktif: 1, beklemeGun: 0 },
  )
  // Reads the number of waiting candidates from four places, the board, the end of day, the detail
  // list and the daily list, and demands that they agree before returning it.
  const bekleyen = async (an: string) => {
    vi.setSystemTime(new Date(`2026-06-${an}:00`))
    const tarih = `2026-06-${an.slice(0, 2)}`
    const { kart } = (await gonder('crm/tempo-panosu/benim', {})).data
    const { controls } = (await gonder('crm/gun-sonu/ozet', { tarih })).data
    const liste = (await gonder('crm/performans-gunluk/detay', { kategori: 'CEVAP_BEKLEYEN', tarih })).data
    const gunler = (await gonder('crm/performans-gunluk/liste', { basTar: '2026-06-01', bitTar: tarih })).data.gunler
    const sayilar = [
      kart.cevapsizBekleyen,
      controls.find((k: { id: string }) => k.id === 'cevapsiz-bekleyen').count,
      liste.length,
      gunler.at(-1).cevapBekleyen,
    ]
    expect(new Set(sayilar).size, `${an}: ${sayilar}`).toBe(1)
    return sayilar[0]
  }
  const ara = (callType: 'MISSED' | 'OUTGOING', duration: number, callDate: string) =>
    depo.aramaKayitlari.push({ ...depo.aramaKayitlari[0], id: depo.yeniId(), adayId: kendi.id, callType, duration, callDate }) // prettier-ignore

  vi.setSystemTime(new Date('2026-06-15T18:40:00'))
  await gonder('crm/deneme/gelen-mesaj', { adayHastaId: kendi.id, message: 'Bugün gelebilir miyim?' })
  const { sonChat, chatJsonList } = (await gonder('crm/hasta/detail', { id: kendi.id })).data
  // Two messages are stored, the question and the greeting, yet the question is shown as the last
  // one.
  expect([chatJsonList.length, sonChat.content]).toEqual([2, 'Bugün gelebilir miyim?'])
  const { data: sohbetler } = await gonder('crm/chat/list', { startDate: '2026-06-15', endDate: '2026-06-15' })
  expect(sohbetler).toMatchObject([{ content: 'Bugün gelebilir miyim?' }])

  expect(await bekleyen('15T18:45')).toBe(0)
  // Five minutes after the message nobody was counted as waiting; the next morning the candidate
  // is.
  expect(await bekleyen('16T09:05')).toBe(1)
  ara('MISSED', 0, '2026-06-16 10:00:00')
  depo.gorusmeNotlari.push({
    ...depo.gorusmeNotlari[0],
    adayId: kendi.id,
    durumu: 1,
    createDate: '2026-06-16 10:01:00',
  })
  // Neither the missed call nor the note with result 1 has ended the waiting, and a day has gone
  // by.
  expect(await bekleyen('17T12:00')).toBe(1)
  ara('OUTGOING', 60, '2026-06-17 12:05:00')
  expect(await bekleyen('17T12:10')).toBe(0)
})
