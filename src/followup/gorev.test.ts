/*
 * Tests a patient's tasks at three levels: the pure helpers for titles and summaries, the dialog,
 * and the server's own rules. The tests that need a server start with `kur`, which empties the
 * task store, so that counts and indexes refer to the test's own tasks. `kur` doesn't open the
 * dialog but returns `hazirla` for it, which lets a test arrange a failing answer before the first
 * load.
 */
import { expect, it, test, vi } from 'vitest'
import { ac, alan, girisYap, istemci, sayfaMetni, sunucuKur, tikla, yaz } from '../../test/ekran'
import { gorevOzeti } from './gorev'
import HtbGorevModal from './HtbGorevModal.vue'
import { adimIkon, adimTemizle } from './htbAdimlar'
import type { HtbGorev } from './types'

// A leading icon or question mark is cut off, and the icon is then chosen by the words. 'İMPLANT
// KONTROL' shows that the implant wins over the word for a check-up, which alone gives the
// calendar.
test.each([
  ['📞 Hastayı ara', 'Hastayı ara', '📞'],
  ['? Tekrar ara', 'Tekrar ara', '📞'],
  ['Ödeme hatırlat', 'Ödeme hatırlat', '💰'],
  ['Kontrol randevusu', 'Kontrol randevusu', '📅'],
  ['İMPLANT KONTROL', 'İMPLANT KONTROL', '🦷'],
  ['Diğer', 'Diğer', '📌'],
  [undefined, '', '📌'],
])('the step "%s" reads "%s" with %s', (baslik, temiz, ikon) => {
  expect([adimTemizle(baslik), adimIkon(baslik)]).toEqual([temiz, ikon])
})

test('the nearest day is that of an open task', () => {
  const gorev = (durum: string, hedefTarih: string) => ({ durum, hedefTarih }) as HtbGorev
  const biten = gorev('TAMAM', '2026-06-01')
  // The finished task has the earliest day, 1 June, and the open ones are given out of order. So
  // 18 June comes out only if finished tasks are dropped and the rest compared by day.
  expect(gorevOzeti(7, [biten, gorev('ACIK', '2026-06-20'), gorev('ACIK', '2026-06-18')])).toEqual({
    hastaId: 7,
    acik: 2,
    biten: 1,
    enYakin: '2026-06-18',
  })
  expect(gorevOzeti(7, [biten])).toMatchObject({ acik: 0, biten: 1, enYakin: null })
})

async function kur() {
  const sunucu = sunucuKur()
  await girisYap('htb_manager', 1)
  const hastaId = sunucu.depo.hastalar.find((h) => h.subeId === 1)!.id
  sunucu.depo.htbGorevler = []
  const onChanged = vi.fn()
  const hazirla = () => ac(HtbGorevModal, { modelValue: true, hastaId, hastaAd: 'ALİ KAYA', onChanged })
  return { ...sunucu, onChanged, hazirla }
}

it('adds a task once though its answer gets lost, completes it and deletes another', async () => {
  const { depo, araya, onChanged, hazirla } = await kur()
  await hazirla()
  expect(sayfaMetni()).toContain('Henüz görev yok.')
  await tikla('Ödeme hatırlat')
  expect(alan('Başlık').value).toBe('Ödeme hatırlat')
  await yaz('Hedef Tarih', '2026-06-15')
  // The server stores the task, but its answer never reaches the page.
  araya('gorev/ekle', { kopuk: 'yanit' })
  await tikla('Görev Ekle')
  // Matching against an array of one also checks the length, so a second copy stored by a repeated
  // request would fail here.
  expect(depo.htbGorevler).toMatchObject([{ baslik: 'Ödeme hatırlat', bolge: 'ONAYLI', aciklama: null }])
  expect(onChanged).toHaveBeenLastCalledWith(expect.objectContaining({ acik: 1, biten: 0, enYakin: '2026-06-15' }))
  expect(sayfaMetni()).toContain('🎯 15.06.2026')

  await tikla('Bitir')
  await tikla('Tamam')
  expect(onChanged).toHaveBeenLastCalledWith(expect.objectContaining({ acik: 0, biten: 1, enYakin: null }))

  await tikla('Kesinleşmemiş')
  await tikla('Tekrar ara')
  await yaz('Hedef Tarih', '2026-06-20')
  await tikla('Görev Ekle')
  expect(depo.htbGorevler.at(-1)).toMatchObject({ bolge: 'KESINLESMEMIS', durum: 'ACIK' })
  await tikla('Sil')
  await tikla('Tamam')
  expect(depo.htbGorevler).toHaveLength(1)
})

it('keeps what was typed when a task could not be stored, and tells a failed list from an empty one', async () => {
  const { araya, onChanged, hazirla } = await kur()
  araya('gorev/hasta', { durum: 500 })
  await hazirla()
  expect(sayfaMetni()).toContain('Görevler yüklenemedi.')
  // An empty list would tell the user that the patient has no tasks, which nobody knows after a
  // failed load.
  expect(sayfaMetni()).not.toContain('Henüz görev yok.')
  await yaz('Başlık', 'Özel konu')
  await yaz('Hedef Tarih', '2026-06-20')
  araya('gorev/ekle', { durum: 500 })
  await tikla('Görev Ekle')
  expect(sayfaMetni()).toContain('Görev eklenemedi.')
  expect(alan('Başlık').value).toBe('Özel konu')
  expect(onChanged).not.toHaveBeenCalled()
})

it('is closed to other roles, and a finished task can only be deleted', async () => {
  const { depo } = await kur()
  const hastaId = depo.hastalar.find((h) => h.subeId === 1)!.id
  // Asks the server directly, past the checks of the dialog. The client rejects on an error
  // status, so both outcomes are turned into the plain number.
  const durumu = (yol: string, govde = {}) =>
    istemci.post(`/api/v2/htb/gorev/${yol}`, govde).then(
      (y) => y.status,
      (e) => e.response.status,
    )
  const gorev = { hastaId, bolge: 'ONAYLI', baslik: 'Hastayı ara', hedefTarih: '2026-06-15' }
  expect(await durumu('ekle', { ...gorev, hedefTarih: '' })).toBe(400)
  // What should have been done yesterday is noted down too.
  expect(await durumu('ekle', { ...gorev, hedefTarih: '2026-06-14' })).toBe(200)
  // Removes the task just added, so that index 0 below is the next one.
  depo.htbGorevler = []
  expect(await durumu('ekle', gorev)).toBe(200)
  const { id } = depo.htbGorevler[0]
  expect((await istemci.post('/api/v2/htb/gorev/bekleyen', { subeId: 1 })).data).toMatchObject([{ id, subeId: 1 }])
  // Yesterday was accepted for a new task, but an existing one can't be put off to it.
  expect(await durumu(`${id}/ertele`, { yeniHedefTarih: '2026-06-14' })).toBe(400)
  expect(await durumu(`${id}/ertele`, { yeniHedefTarih: '2026-06-16' })).toBe(200)
  // Moved from 15 to 16 June, the task is no longer due today and leaves the pending list.
  expect((await istemci.post('/api/v2/htb/gorev/bekleyen', { subeId: 1 })).data).toEqual([])
  expect(await durumu(`${id}/tamamla`)).toBe(200)
  // The requests run one after the other, and deletion has to come last because nothing is left to
  // ask about after it.
  const bitenin = [
    await durumu(`${id}/tamamla`),
    await durumu(`${id}/ertele`, { yeniHedefTarih: '2026-06-17' }),
    await durumu(`${id}/sil`),
  ]
  expect(bitenin).toEqual([409, 400, 200])
  await girisYap('sekreter', 1)
  expect([await durumu('ekle', gorev), await durumu('bekleyen', { subeId: 1 })]).toEqual([403, 403])
})
