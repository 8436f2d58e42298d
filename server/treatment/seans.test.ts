/*
 * Runs the visit routes against a test server for patient 1004, comparing both the answers and the
 * patient's overall treatment status. The first test is one continuous story: every step starts
 * from the state that the step before it left, so the order of calls matters. The second signs in
 * as different roles and checks what each is refused.
 */
import { expect, it } from 'vitest'
import { girisYap, istemci as api, sunucuKur } from '../../test/ekran'
import type { Tedavi, TedaviIslem } from '../../src/treatment/types'

const HASTA = '/api/v2/klinik/hasta/1004'
const gonder = async (yol: string, govde: unknown = {}) => {
  // Accepting every status makes a refusal such as 409 come back as a value to compare instead of
  // a thrown error.
  const { status, data } = await api.post(`${HASTA}/${yol}`, govde, { validateStatus: () => true })
  return { status, data: data as { tedaviler: Tedavi[]; islemler: TedaviIslem[] } }
}
const surec = async () => {
  const { data } = await api.get(HASTA)
  return [data.tedaviSureciDurumu, data.tedaviSureciBaslamaTarihi, data.tedaviSureciBitisTarihi]
}

it('follows treatments from the first entry to the end and back', async () => {
  const { depo } = sunucuKur()
  await girisYap('mudur', 1)
  const hepsi = depo.tedaviler.filter((t) => t.hastaId === 1004)
  // The treatments that share the first one's type, which are the first three of five, as the
  // 'BBBAA' below shows.
  const dolgular = hepsi.filter((t) => t.tedaviTurId === hepsi[0].tedaviTurId).map((t) => t.id)
  const turler = (await api.get(`/api/v2/klinik/tedavitur/${hepsi[0].tedaviTurId}/islem-turler`)).data
  const islem = { tedaviIds: dolgular, islemTurId: turler[0].id, doktorId: 11, aciklama: '', tarih: '2026-06-12' }
  const durumlar = (tedaviler: Tedavi[]) => tedaviler.map((t) => t.islemDurum).join('')
  expect(await surec()).toEqual([null, null, null])

  // Three refusals: finishing without an entry, one entry across different types, and an operation
  // not tied to the type.
  expect((await gonder('tedavi/bitir', { tedaviIds: dolgular })).status).toBe(409)
  expect((await gonder('islem/ekle', { ...islem, tedaviIds: hepsi.map((t) => t.id) })).status).toBe(400)
  expect((await gonder('islem/ekle', { ...islem, islemTurId: 99 })).status).toBe(400)

  const ilk = (await gonder('islem/ekle', islem)).data
  expect(durumlar(ilk.tedaviler)).toBe('BBBAA')
  expect(ilk.islemler).toEqual([expect.objectContaining({ islemTurAd: turler[0].ad, tarih: '2026-06-12' })])
  expect(await surec()).toEqual([0, '2026-06-12', null])

  // Without its only entry a treatment has not begun; a finished one doesn't lose it.
  expect(durumlar((await gonder(`islem/${ilk.islemler[0].id}/sil`)).data.tedaviler)).toBe('AAAAA')
  const ikinci = (await gonder('islem/ekle', islem)).data.islemler[0].id
  expect(durumlar((await gonder('tedavi/bitir', { tedaviIds: dolgular })).data.tedaviler)).toBe('CCCAA')
  // This entry is the only one of three finished treatments, so it has to stay.
  expect((await gonder(`islem/${ikinci}/sil`)).status).toBe(409)

  // The fast finish adds entries only where there are none, each by the treatment's own doctor.
  const son = (await gonder('tedavi/hizli-bitir', { tedaviIds: hepsi.map((t) => t.id) })).data
  expect(durumlar(son.tedaviler)).toBe('CCCCC')
  // The three fillings keep their shared entry; the other two treatments get the last operation of
  // their type, which is the default one.
  expect(son.islemler.map((i) => i.islemTurAd)).toEqual([turler[0].ad, 'Kanal Dolumu', 'Simantasyon'])
  expect(son.islemler[1].doktorAdSoyad).toBe(son.tedaviler[3].doktorAdSoyad)
  expect(await surec()).toEqual([1, '2026-06-12', '2026-06-15'])

  // A reopened treatment goes back to 'B', not 'A', because its entry remains; the patient's end
  // date disappears with it.
  expect(durumlar((await gonder('tedavi/geri-al', { tedaviIds: [hepsi[4].id] })).data.tedaviler)).toBe('CCCCB')
  expect(await surec()).toEqual([0, '2026-06-12', null])
})

it('holds each role to its part of the work', async () => {
  const { depo } = sunucuKur()
  const tedavi = depo.tedaviler.find((t) => t.hastaId === 1004)!
  const bag = depo.tedaviTurIslemler.find((b) => b.tedaviTurId === tedavi.tedaviTurId)!
  // Doctor 12 is not the one the 'doktor' account works as, so the same entry is refused for 12
  // and accepted for 11.
  const islem = { tedaviIds: [tedavi.id], islemTurId: bag.doktorIslemTurId, doktorId: 12, tarih: '2026-06-15' }
  await girisYap('htb_user')
  expect((await gonder('islem/ekle', islem)).status).toBe(403)
  await girisYap('doktor')
  expect((await gonder('islem/ekle', islem)).status).toBe(403)
  expect((await gonder('islem/ekle', { ...islem, doktorId: 11 })).status).toBe(200)
  expect((await gonder('tedavi/geri-al', { tedaviIds: [tedavi.id] })).status).toBe(403)
})
