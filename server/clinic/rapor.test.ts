/*
 * Tests the patient report and the closing of a treatment process through the API. Most tests
 * fetch the list for a chip over the first half of June 2026, in branch 1, and compare it with the
 * patient card, with another list, or with itself after the store was changed. Small helpers
 * reduce lists to ids and requests to a line of text so that they can be compared at once.
 */
import { expect, it } from 'vitest'
import { girisYap, istemci as api, sunucuKur } from '../../test/ekran'
import type { RaporHastaSatir } from '../../src/clinic/types'
import { hataDurumu, hataMetni } from '../../src/shared/api'

/**
 * Extra fields come last, so a test can replace the period or add a search.
 */
const liste = async (chip: string, ek: object = {}) =>
  (
    await api.post<RaporHastaSatir[]>('/api/v2/klinik/rapor/hasta-listesi', {
      subeId: 1,
      basTar: '2026-06-01',
      bitTar: '2026-06-15',
      chip,
      ...ek,
    })
  ).data
/**
 * The ids are sorted as text, which is enough here because only their membership matters.
 */
const idler = (satirlar: readonly RaporHastaSatir[]) => satirlar.map((s) => s.id).sort()
/**
 * Turns success and failure alike into text, so a refusal is checked with its status and message
 * together.
 */
const sonucu = (istek: Promise<unknown>) =>
  istek.then(
    () => '200',
    (e) => `${hataDurumu(e)} ${hataMetni(e, '')}`,
  )

it('tells of each patient what the card tells', async () => {
  sunucuKur()
  await girisYap('mudur')
  const borclular = await liste('BORCLU')
  // Without this, an empty list would skip the loop and the test would pass having compared
  // nothing.
  expect(borclular.length).toBeGreaterThan(10)
  for (const s of borclular) {
    const { data: kart } = await api.get(`/api/v2/klinik/hasta/${s.id}/odeme-list`)
    const { data: notlar } = await api.get(`/api/v2/klinik/hasta/${s.id}/denetim-notlar`)
    expect([s.odenen, s.kalanBorc, s.denetimNotSayisi]).toEqual([kart.toplamOdeme, kart.kalan, notlar.length])
  }
})

it('has demo patients in every list, and tells a search from the period', async () => {
  sunucuKur()
  await girisYap('mudur')
  const chipler = ['', 'YENI', 'PLANSIZ', 'ONAYLI', 'KESINLESMEMIS', 'BORCLU', 'TEDAVI_BASLAMAMIS', 'TEDAVI_DEVAM']
  for (const chip of [...chipler, 'TEDAVI_BITEN', 'SUREC_KAPATMA'])
    expect([chip, (await liste(chip)).length > 0]).toEqual([chip, true])
  // This chip must give the same patients as ONAYLI, with the flag telling the two groups apart,
  // and the demo data must have some of each.
  const onayli = await liste('BASLAYAN_BASLAMAYAN')
  expect(new Set(onayli.map((s) => s.baslayan))).toEqual(new Set([true, false]))
  expect(idler(onayli)).toEqual(idler(await liste('ONAYLI')))
  // Debtors are listed whatever the period, so even two days in 2020 find them. The search below
  // must also match i and ı in either case.
  expect((await liste('BORCLU', { basTar: '2020-01-01', bitTar: '2020-01-02' })).length).toBeGreaterThan(0)
  expect((await liste('SUREC_KAPATMA', { ad: 'işiktekin' })).map((s) => s.soyad)).toEqual(['IŞIKTEKİN'])
})

it('counts a payment in the period in which it reached the account', async () => {
  const { depo } = sunucuKur()
  await girisYap('mudur')
  const [hasta] = await liste('ONAYLI')
  const odeme = { ...depo.odemeler[0], hastaId: hasta.id, miktar: 900, kesintiMiktar: 100, odemeTarihi: '2026-05-20' }
  // The first payment was made in May but released on 10 June, so its 900 and 100 count. The
  // second has no release date and stays in May. The third is held until July and counts as 1000
  // held. All three make up the 3000 paid.
  depo.odemeler = [
    { ...odeme, id: 1, blokajda: false, blokeCozulmeTarihi: '2026-06-10' },
    { ...odeme, id: 2, blokajda: false, blokeCozulmeTarihi: null },
    { ...odeme, id: 3, blokajda: true, odemeTarihi: '2026-06-12', blokeCozulmeTarihi: '2026-07-03' },
  ]
  expect((await liste('ONAYLI')).find((s) => s.id === hasta.id)).toMatchObject({
    buAyOdenen: 900,
    buAyKesinti: 100,
    buAyBlokede: 1000,
    odenen: 3000,
  })
})

it('does not take a patient for treated who has just agreed and paid', async () => {
  const { depo } = sunucuKur()
  await girisYap('mudur')
  const [{ id }] = await liste('SUREC_KAPATMA')
  // Only the approval date is moved, to the day before the period ends, and that must be enough to
  // take the patient off the list.
  depo.planlar.find((p) => p.hastaId === id && p.durum === 'O')!.onaylamaTarih = '2026-06-14 11:00:00'
  expect(idler(await liste('SUREC_KAPATMA'))).not.toContain(id)
})

it('closes the process with the last tooth, on the day of the last visit', async () => {
  const { depo } = sunucuKur()
  await girisYap('sekreter')
  // Two unfinished teeth are needed so that the process can first be left open and then closed.
  const hasta = (await liste('SUREC_KAPATMA')).find((s) => s.yarimDisSayisi === 2)!
  const yarimlar = depo.tedaviler.filter((t) => t.hastaId === hasta.id && t.islemDurum !== 'C').map((t) => t.id)
  const bitir = async (tedaviIds: number[], hastaId = hasta.id) =>
    (await api.post('/api/v2/klinik/rapor/surec-kapatma/bitir', { hastaId, tedaviIds })).data
  expect(await sonucu(bitir(yarimlar, 1004))).toBe('400 Tedaviler bu hastanın değil.')
  // Leaving out the first treatment keeps the process open. The next call sends the full list,
  // including those just finished, and must still be accepted.
  expect((await bitir(yarimlar.slice(1))).kapandi).toBe(false)
  const son = await bitir(yarimlar)
  expect(son.kapandi).toBe(true)
  // Dates are compared as text. A day before mid-April shows that the closing is dated by an
  // earlier visit and not by the day of the request.
  expect(son.islemTarih < '2026-04-15').toBe(true)
  expect(idler(await liste('SUREC_KAPATMA'))).not.toContain(hasta.id)

  await girisYap('basic')
  expect(await sonucu(bitir(yarimlar))).toBe('403 Bu işlem için yetkiniz yok')
})
