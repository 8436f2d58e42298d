/*
 * Tests the audit conversations through the API against a server built afresh for each case. The
 * first test follows one conversation through two users' reading and answering; the table after it
 * checks that refused requests give the right reply and change no note.
 */
import { expect, it } from 'vitest'
import { konusmaOzeti } from '../../src/clinic/denetim/konusma'
import type { DenetimKonusma, DenetimSatir } from '../../src/clinic/types'
import { girisYap, istemci as api, sunucuKur } from '../../test/ekran'

// The list's counts depend on the signed-in user, so each row is compared with a summary computed
// from the conversations which that same user fetches.
it('counts conversations in the list as they are, for each user by what that user has read', async () => {
  const { depo } = sunucuKur()
  const donem = { subeId: 1, basTar: '2026-06-01', bitTar: '2026-06-15' }
  const oku = async (id: number) =>
    (await api.get<DenetimKonusma[]>(`/api/v2/klinik/denetim/hasta/${id}/konusmalar`)).data
  const satirlar = async () => (await api.post<DenetimSatir[]>('/api/v2/klinik/denetim/list', donem)).data
  await girisYap('sekreter')
  for (const satir of await satirlar()) expect(satir).toMatchObject(konusmaOzeti(await oku(satir.id)))

  const hastaId = 1903
  // The steps below need a conversation that is open and that the secretary has not read yet.
  const [konusma] = (await oku(hastaId)).filter((k) => !k.okumaDate && k.durum === 'ACIK')
  await api.post(`/api/v2/klinik/denetim/not/${konusma.rootId}/oku`)
  const okundu = async () => !!(await oku(hastaId)).find((k) => k.rootId === konusma.rootId)!.okumaDate
  expect(await okundu()).toBe(true)
  await girisYap('doktor')
  // The secretary's reading mark must not count for the doctor.
  expect(await okundu()).toBe(false)
  const cevap = { parentNoteId: konusma.rootId, noteType: 3, icerik: 'Tamam' }
  await api.post(`/api/v2/klinik/denetim/hasta/${hastaId}/not-ekle`, cevap)
  // The doctor never called the reading route: writing the newest message counts as having read.
  expect(await okundu()).toBe(true)
  await girisYap('sekreter')
  // The doctor's answer is newer than the secretary's mark, so the conversation is unread again.
  expect(await okundu()).toBe(false)
  expect(depo.denetimNotlari.at(-1)).toMatchObject({ hastaId, noteType: 3, parentNoteId: konusma.rootId })
})

// Columns are the user, the path, the body and the expected status with its message. KOK stands
// for the id of the root note found in the test.
it.each([
  ['sekreter', 'hasta/1903/not-ekle', { noteType: 3, icerik: 'x' }, '403 Bu tipte cevap yazma yetkiniz yok'],
  ['doktor', 'hasta/1903/not-ekle', { noteType: 5, icerik: 'x' }, '403 Bu tipte cevap yazma yetkiniz yok'],
  ['mudur', 'hasta/1903/not-ekle', { noteType: 4, icerik: 'x' }, '400 Cevap tipi geçersiz'],
  [
    'mudur',
    'hasta/1903/not-ekle',
    { noteType: 5, icerik: 'x', kapali: true },
    '409 Bu konuşma kapatılmış, cevap yazılamaz.',
  ],
  ['sekreter', 'konusma/KOK/kapat', {}, '403 Bu işlem için yetkiniz yok'],
  ['sekreter', 'not/KOK/sil', {}, '403 Bu işlem için yetkiniz yok'],
  ['doktor', 'not/KOK/guncelle', { icerik: 'x' }, '403 Bu işlem için yetkiniz yok'],
  ['mudur', 'not/KOK/guncelle', { icerik: ' ' }, '400 Not boş olamaz'],
  ['dijital_user', 'list', { subeId: 1, basTar: '2026-06-01', bitTar: '2026-06-15' }, '403 Bu işlem için yetkiniz yok'],
  ['sekreter', 'list', { subeId: 2, basTar: '2026-06-01', bitTar: '2026-06-15' }, '403 Bu şube için yetkiniz yok'],
])('refuses %s at denetim/%s with %o', async (kim, yol, govde, sonuc) => {
  const { depo } = sunucuKur()
  await girisYap(kim)
  // The key kapali in a body only makes the test pick a closed root instead of an open one.
  const kapali = 'kapali' in govde
  const kok = depo.denetimNotlari.find((n) => n.hastaId === 1903 && !n.parentNoteId && !!n.kapatma === kapali)!
  const once = JSON.stringify(depo.denetimNotlari)
  const adres = `/api/v2/klinik/denetim/${yol.replace('KOK', String(kok.id))}`
  // Without validateStatus the client would throw on a 4xx reply before it could be compared.
  const yanit = await api.post(adres, { parentNoteId: kok.id, ...govde }, { validateStatus: () => true })
  expect(`${yanit.status} ${yanit.data}`).toBe(sonuc)
  expect(JSON.stringify(depo.denetimNotlari)).toBe(once)
})
