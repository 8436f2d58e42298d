/*
 * Drives the patient card against the test server, looking both at what the page says and at what
 * the server has stored. The tests answer a waiting question, let a question be answered elsewhere
 * while a draft is open, and ask for photos under different logins. Each test sets up its own
 * server and logs in before opening the card, because the card's requests depend on the user.
 */
import { expect, it, vi } from 'vitest'
import { ac, bul, girisYap, istemci, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import HastaKart from './HastaKart.vue'

// One walk through the form: a date is required, one too far ahead is refused, and the shortcut of
// seven days gives 2026-06-22. Once the question is answered, the same form stores a follow-up of
// type 18 instead of an answer of type 13.
it('answers the waiting question once, then follows the patient with a note of its own', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('dijital_user')
  const soru = depo.denetimNotlari.find((n) => n.noteType === 11)!
  const cevaplar = () => depo.denetimNotlari.filter((n) => n.parentNoteId === soru.id)
  const geri = vi.fn()
  await ac(HastaKart, { hasta: { id: soru.hastaId }, onOpenAdayHasta: geri })
  const hasta = depo.hastalar.find((h) => h.id === soru.hastaId)!
  expect(sayfaMetni()).toContain(`#${hasta.protokolNo}`)
  expect(sayfaMetni()).toContain('⚠ HTB soru bekliyor')

  await yaz('HTB sorusuna cevabınız…', 'Fiyat bilgisi verildi')
  expect(sayfaMetni()).toContain('Sonraki takip tarihi zorunlu.')
  expect(bul('Ekle').hasAttribute('disabled')).toBe(true)
  await yaz('Sonraki takip', '2062-06-22')
  expect(sayfaMetni()).toContain('Tarih en çok iki yıl sonrası olabilir.')
  await tikla('+7g')
  // The server's reply gets lost on the way back, after the note may already be stored. The
  // expected array has exactly one element, so a retry that stored a second answer would fail the
  // test.
  araya('denetim-not/ekle', { kopuk: 'yanit' })
  await tikla('Ekle')
  expect(cevaplar()).toMatchObject([{ noteType: 13, takipTipi: 'DEVAM', sonrakiTarih: '2026-06-22' }])
  expect(sayfaMetni()).toContain("Cevabınız HTB'ye iletildi.")
  expect(sayfaMetni()).not.toContain('⚠ HTB soru bekliyor')

  await tikla('⏹ Takip Bırakıldı')
  await yaz('Bugün hastayla ne oldu?', 'Başka yerde yaptırmış')
  await tikla('Ekle')
  expect(depo.denetimNotlari.at(-1)).toMatchObject({ noteType: 18, takipTipi: 'BIRAKILDI', sonrakiTarih: null })
})

it('never stores an answer under a question that nobody has read', async () => {
  const { depo } = sunucuKur()
  await girisYap('dijital_user')
  const ilk = depo.denetimNotlari.find((n) => n.noteType === 11)!
  // A later question on the same patient, copied from the first so that just the id, text and date
  // differ. It is to come up once the first is answered.
  const ikinci = { ...ilk, id: 990_001, icerik: 'Randevuya neden gelmedi?', createDate: '2026-06-15 09:00:00' }
  depo.denetimNotlari.push(ikinci)
  const cevabi = (id: number) => depo.denetimNotlari.find((n) => n.parentNoteId === id)?.icerik
  await ac(HastaKart, { hasta: { id: ilk.hastaId } })
  await yaz('HTB sorusuna cevabınız…', 'Fiyat bilgisi verildi')
  await tikla('⏹ Takip Bırakıldı')

  // Sent past the card, as if from another window, while the card still shows the first question
  // and holds a draft for it.
  const cevap = { hastaId: ilk.hastaId, tip: 13, icerik: 'Konuştum', takipTipi: 'BIRAKILDI', soruId: ilk.id }
  await istemci.post('/api/crm/klinik-hasta/denetim-not/ekle', cevap)
  await tikla('Ekle')
  // Sending the draft now brings up the question that waits instead, and cancelling must leave
  // that one unanswered. Later the user confirms with "Gönder", and only then is the answer stored
  // under it.
  expect(sayfaMetni()).toContain('Şimdi bekleyen: Randevuya neden gelmedi?')
  await tikla('Vazgeç')
  expect([cevabi(ilk.id), cevabi(ikinci.id)]).toEqual(['Konuştum', undefined])
  // The server refuses by itself what was meant for another question.
  await expect(istemci.post('/api/crm/klinik-hasta/denetim-not/ekle', cevap)).rejects.toThrow()

  await yaz('HTB sorusuna cevabınız…', 'Hastaydı')
  await tikla('Ekle')
  await tikla('Gönder')
  expect(cevabi(ikinci.id)).toBe('Hastaydı')
})

it('photos are found among the patients’ own, for the call centre only', async () => {
  const { depo } = sunucuKur()
  // Accepting all statuses keeps axios from throwing, so refusals can be compared as numbers.
  const iste = async (p: string) =>
    (await istemci.get('/api/crm/hasta-foto', { params: { p }, validateStatus: () => true })).status
  const { path } = depo.fotolar[0]
  // The same path is asked for without login, with the wrong role and with the right one, so the
  // user alone makes the difference. The last request has the right role but a path that belongs
  // to no photo, and gets 404.
  expect(await iste(path)).toBe(401)
  await girisYap('sekreter')
  expect(await iste(path)).toBe(403)
  await girisYap('dijital_user')
  expect(await iste(path)).toBe(200)
  expect(await iste('../package.json')).toBe(404)
})
