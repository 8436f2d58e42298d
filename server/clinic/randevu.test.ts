/*
 * Tests who may read and mark appointments through the clinic's API. The refusals are checked by
 * status alone, while the other tests edit the store directly to set up a case, send requests as
 * the secretary and then look at the same store objects for the result. Throughout, the secretary
 * acts for branch 1, and branch 2 stands for a foreign one.
 */
import type { AxiosError } from 'axios'
import { expect, it } from 'vitest'
import { girisYap, istemci as api, sunucuKur } from '../../test/ekran'

const HAFTA = 'bas=2026-06-15 00:00:00&bit=2026-06-21 23:59:59'
const LISTE = '/api/v2/klinik/randevu/liste'

// Another branch and a role without the calendar give 403, while an unreadable or absent period
// gives 400 even in the secretary's own branch.
it.each([
  ['sekreter', `${LISTE}?${HAFTA}&subeId=2`, 403],
  ['sekreter', `${LISTE}?subeId=1&bas=x`, 400],
  ['sekreter', `${LISTE}?subeId=1`, 400],
  ['dijital_user', `${LISTE}?${HAFTA}&subeId=1`, 403],
  ['sekreter', `/api/v2/klinik/randevu-crm/liste?${HAFTA}&subeId=2`, 403],
])('refuses %s at %s', async (kim, yol, durum) => {
  sunucuKur()
  await girisYap(kim)
  // The rejection is turned into a value. Had the request succeeded, there would be no response
  // inside it and the status would not match.
  const hata = (await api.get(yol).catch((e) => e)) as AxiosError
  expect([hata.response?.status, typeof hata.response?.data]).toEqual([durum, 'string'])
})

it('lets the clinic mark the arrival of its own candidates only', async () => {
  const { depo } = sunucuKur()
  await girisYap('sekreter')
  // These are the store's own objects, so the state can be checked after the request without
  // fetching them again.
  const [kendi, baska] = [1, 2].map((subeId) => depo.crmRandevular.find((r) => r.subeId === subeId)!)
  const yaz = (id: number, durum: string) => api.post(`/api/v2/klinik/randevu-crm/${id}/durum`, { durum })
  await yaz(kendi.id, 'A')
  expect(kendi.durum).toBe('A')
  await expect(yaz(kendi.id, 'X')).rejects.toThrow('400')
  await expect(yaz(baska.id, 'A')).rejects.toThrow('403')
})

it('a branch still marks and reads what it booked for a patient who has moved to another, and nothing else of him', async () => {
  const { depo } = sunucuKur()
  await girisYap('sekreter')
  const randevu = depo.randevular.find((r) => r.subeId === 1)!
  depo.hastalar.find((h) => h.id === randevu.hastaId)!.subeId = 2
  await api.post(`/api/v2/klinik/randevu/${randevu.id}/durum`, { durum: 'A' })
  expect(randevu.durum).toBe('A')
  const liste = `/api/v2/klinik/hasta/${randevu.hastaId}/randevular`
  // A copy in branch 2 differs only in id and branch, so the branch alone must keep it out of the
  // list.
  const digeri = { ...randevu, id: depo.yeniId(), subeId: 2 }
  depo.randevular.push(digeri)
  const idler = (await api.get<{ id: number }[]>(liste)).data.map((r) => r.id)
  expect([idler.includes(randevu.id), idler.includes(digeri.id)]).toEqual([true, false])
  // Once the branch has no appointment with the patient left, the whole list is refused rather
  // than returned empty.
  depo.randevular = [digeri]
  await expect(api.get(liste)).rejects.toThrow('403')
})
