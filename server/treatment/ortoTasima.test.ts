/*
 * Runs the orthodontic transfer through its HTTP routes and checks the results both in the
 * responses and in the store. The store that sunucuKur returns is the one the server works on, so
 * a test can prepare or inspect records directly. Each test sets up its own server and has to log
 * in before its first request. The two long tests take a snapshot of the patient's card, transfer
 * the patient, check both branches, take the transfer back and expect the card to equal the
 * snapshot.
 */
import { expect, it } from 'vitest'
import { girisYap, istemci as api, sunucuKur } from '../../test/ekran'
import { olcuSubeleri } from '../kayitSahibi'
import { buAyinListesi } from '../payments/taksitKaydi'
import type { OrtoTasimaAday, OrtoTasimaLog } from '../../src/treatment/types'

const yol = (ad: string) => `/api/v2/klinik/orto-tasima/${ad}`
const gonder = async (ad: string, govde: object) => (await api.post(yol(ad), govde)).data
const adaylar = async (mod: 'saf' | 'karma'): Promise<OrtoTasimaAday[]> =>
  (await gonder('aday-liste', { subeId: 1, hedefSubeId: 3, mod })).liste
/**
 * The log comes newest first, so the first entry is the transfer just made.
 */
const sonTasima = async (): Promise<OrtoTasimaLog> => (await gonder('log', { subeId: 1 }))[0]

/** All that the patient's card shows of plans, treatments, money and appointments. */
const dosya = async (id: number) =>
  Promise.all(
    ['', '/plan-list', '/tedavi-list', '/islemler', '/odeme-list', '/planlanan-odeme-list', '/randevular'].map(
      async (ek) => (await api.get(`/api/v2/klinik/hasta/${id}${ek}`)).data,
    ),
  )

it('moves a patient with appointments, laboratory orders and collection list, and takes it back exactly', async () => {
  const { depo } = sunucuKur()
  await girisYap('mudur', 1)
  // A deep copy is needed because the move changes the list objects in place; a plain reference
  // would later be compared with itself.
  const listeler = structuredClone(depo.aylikListeler)
  const listede = buAyinListesi(depo, 1)!.hastalar.map((h) => h.hastaId)
  // The candidate must have a coming appointment and a place on this month's list, or the checks
  // on those two would prove nothing.
  const aday = (await adaylar('saf')).find((a) => a.gelecekRandevu && listede.includes(a.id))!
  // Assigned on the live record, so olcu shows the current state throughout. The card doesn't
  // include laboratory orders, which is why they are checked separately through olcuSubeleri.
  const olcu = Object.assign(depo.olculer[0], { hastaId: aday.id, subeId: 1 })
  const once = await dosya(aday.id)

  // One who has other treatment as well, and one of another branch, stay where they are.
  const [karma] = await adaylar('karma')
  const sonuc = await gonder('tasi', { subeId: 1, hedefSubeId: 3, hastaIds: [karma.id, aday.id, 2001] })
  expect(sonuc).toEqual({ tasinan: 1, atlanan: [expect.stringContaining(karma.adSoyad), '#2001: bu şubede değil'] })
  const hasta = depo.hastalar.find((h) => h.id === aday.id)!
  expect(hasta.subeId).toBe(3)
  // The patient gets a new protocol number at the target, and nobody else there may hold it.
  expect(depo.hastalar.filter((h) => h.subeId === 3 && h.protokolNo === hasta.protokolNo)).toHaveLength(1)
  expect(depo.randevular.filter((r) => r.hastaId === aday.id).every((r) => r.subeId === 3)).toBe(true)
  expect(olcuSubeleri(depo, olcu)).toContain(3)
  expect(buAyinListesi(depo, 3)?.hastalar.map((h) => h.hastaId)).toContain(aday.id)

  const tasima = await sonTasima()
  // Kind 1 is a move and state 1 means it still stands; after the take-back the state is 2.
  expect(tasima).toMatchObject({ hastaId: aday.id, tip: 1, durum: 1, randevuSay: aday.randevuSay, tahsilatAySay: 1 })
  await gonder('geri-al', { id: tasima.id })
  expect(await dosya(aday.id)).toEqual(once)
  expect(depo.aylikListeler).toEqual(listeler)
  expect(olcuSubeleri(depo, olcu)).not.toContain(3)
  expect(await sonTasima()).toMatchObject({ durum: 2, geriAlanAdSoyad: 'Gülşen Aydın' })
  expect((await adaylar('saf')).find((a) => a.id === aday.id)).toMatchObject({ dahaOnceTasindi: 1 })
  await expect(gonder('geri-al', { id: tasima.id })).rejects.toThrow('409')
})

it('copies the orthodontics of a mixed plan, and joins all again', async () => {
  const { depo } = sunucuKur()
  await girisYap('mudur', 1)
  // A patient who already has a live copy would be refused, and one without open instalments or
  // orthodontic appointments would leave those parts of the split untested.
  const aday = (await adaylar('karma')).find((a) => a.ortoRandevuSay && a.acikRom && !a.kopyaVar)!
  expect(aday).toMatchObject({ karisikPlanSay: 1, tahsilatTutarsiz: 0 })
  const once = await dosya(aday.id)

  expect(await gonder('kopyala', { subeId: 1, hedefSubeId: 3, hastaIds: [aday.id] })).toMatchObject({ kopyalanan: 1 })
  const tasima = await sonTasima()
  expect(tasima).toMatchObject({ tip: 2, bolunenPlanSay: 1, silinenRomSay: aday.acikRom, ortoTutar: aday.ortoTutar })
  // The indexes below follow the order of the requests in dosya: 1 is plans, 4 payments, 5 planned
  // instalments and 6 appointments.
  const [kaynak, kopya] = [await dosya(aday.id), await dosya(tasima.kopyaHastaId!)]
  // Plans, debts and payments part along the treatment kinds, and nothing is lost on the way.
  expect([kaynak[1][0].toplamMiktar, kopya[1][0].toplamMiktar]).toEqual([aday.digerTutar, aday.ortoTutar])
  expect([kaynak[4].toplamBorc, kopya[4].toplamBorc]).toEqual([aday.digerTutar, aday.ortoBorc])
  expect([kaynak[4].toplamOdeme, kopya[4].toplamOdeme]).toEqual([aday.tahsilat - aday.ortoTahsilat, aday.ortoTahsilat])
  // The open instalments are deleted by the copy, so only the two paid lines remain, still marked
  // as paid.
  expect(kaynak[5].items.map((s: { gercekDurum: number }) => s.gercekDurum)).toEqual([0, 0])
  expect([kaynak[6].length, kopya[6].length]).toEqual([aday.randevuSay - aday.ortoRandevuSay, aday.ortoRandevuSay])

  // A second copy is refused; a payment taken at the copy meanwhile comes back with the rest.
  const tekrar = await gonder('kopyala', { subeId: 1, hedefSubeId: 3, hastaIds: [aday.id] })
  expect(tekrar).toMatchObject({ kopyalanan: 0, atlanan: [expect.stringContaining(aday.adSoyad)] })
  // Stands for money taken at the copy after the transfer. It needs an id of its own because it is
  // cloned from an existing payment.
  const odeme = { ...depo.odemeler.find((o) => o.hastaId === tasima.kopyaHastaId)!, id: depo.yeniId(), miktar: 500 }
  depo.odemeler.push(odeme)
  await gonder('geri-al', { id: tasima.id })
  expect(odeme.hastaId).toBe(aday.id)
  // The extra payment wasn't in the snapshot, so it has to go before the cards are compared. It is
  // still the last entry, as the take-back only changes payments in place.
  depo.odemeler.pop()
  expect(await dosya(aday.id)).toEqual(once)
  // Closing the copy marks it as deleted, and its card can no longer be opened.
  await expect(api.get(`/api/v2/klinik/hasta/${tasima.kopyaHastaId}`)).rejects.toThrow('404')
})

it('is open to managers of group branches only', async () => {
  sunucuKur()
  await girisYap('sekreter')
  await expect(gonder('log', { subeId: 1 })).rejects.toThrow('403')
  await girisYap('mudur', 1)
  await expect(gonder('log', { subeId: 4 })).rejects.toThrow('403')
  // Branch 2 is no orthodontic target, so the request fails as a whole before any patient is
  // looked at.
  await expect(gonder('tasi', { subeId: 1, hedefSubeId: 2, hastaIds: [1047] })).rejects.toThrow('400')
})
