/*
 * Follows audit notes from the form to the store of a test server, with the panel mounted alone or
 * inside the whole patient card. The cases cover the follow-up declaration, repeated presses,
 * refused saves, deletion and what each tried role may see. A failure has to be queued with
 * `araya` before the step that sends the request, and the checks compare the page's text with the
 * stored records.
 */
import { expect, it } from 'vitest'
import { ac, alan, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { denetimNotSil, denetimNotYaz } from '../../../server/patient/denetim'
import HastaCore from '../kart/HastaCore.vue'
import type { KlinikHasta } from '../types'
import DenetimNotPaneli from './DenetimNotPaneli.vue'

// 1003 has only unconfirmed plans, 1005 an approved one.
const KESINLESMEMIS = 1003
const ONAYLI = 1005
/**
 * Without the card around it the panel gets a patient of just two fields. `sadeceKesinlesmemis` is
 * the one that makes the form ask for a declaration.
 */
const panelAc = (id: number) =>
  ac(DenetimNotPaneli, { hasta: { id, sadeceKesinlesmemis: id === KESINLESMEMIS } as KlinikHasta, hastaId: id })

it('asks for a follow-up declaration while every plan is unconfirmed, and sends it', async () => {
  // The day is set so that three days on crosses the end of the month: 29 June becomes 2 July.
  const s = sunucuKur('2026-06-29T10:00:00')
  await girisYap('sekreter')
  await ac(HastaCore, { hastaId: KESINLESMEMIS })
  // The button shows the number of notes, so after one save it must read one more than this.
  const adet = s.depo.denetimNotlari.filter((n) => n.hastaId === KESINLESMEMIS).length
  await tikla('Denetim Notları')
  expect(sayfaMetni()).toContain('TipSekreter CevapSekreter rolü')
  await yaz('Not', '  Cuma günü aranacak ')
  // The declaration starts as 'DEVAM', which needs a day, so the text alone does not make the form
  // complete.
  expect(sayfaMetni()).toContain('Sonraki arama günü zorunlu.')
  expect(bul<HTMLButtonElement>('Not Ekle').disabled).toBe(true)

  await tikla('+3g')
  expect(alan('Sonraki arama').value).toBe('2026-07-02')
  await tikla('Not Ekle')
  expect(s.depo.denetimNotlari.at(-1)).toMatchObject({
    hastaId: KESINLESMEMIS,
    noteType: 5,
    icerik: 'Cuma günü aranacak',
    takipTipi: 'DEVAM',
    sonrakiTarih: '2026-07-02',
  })
  expect([bul('Denetim Notları', 'button').textContent?.trim(), alan('Not').value]).toEqual([`${adet + 1}`, ''])

  // The list in the first tab is the same.
  expect(bul('Cuma günü aranacak', 'section[aria-labelledby="denetim-notlari"]')).toBeTruthy()

  await yaz('Not', 'Vazgeçti')
  // A follow-up that has ended needs no day, and the record must hold null there.
  await tikla('⏹ Takip Bırakıldı')
  await tikla('Not Ekle')
  expect(s.depo.denetimNotlari.at(-1)).toMatchObject({ takipTipi: 'BIRAKILDI', sonrakiTarih: null })
})

it('adds one note however often it is pressed, and keeps the text when the server refuses', async () => {
  const s = sunucuKur()
  await girisYap('mudur')
  await panelAc(ONAYLI)
  await tikla('Not Ekle')
  // With an approved plan no declaration is asked for, and the stored note below has null as its
  // `takipTipi`.
  expect(sayfaMetni()).not.toContain('Takip Durumu')
  expect([...alan<HTMLSelectElement>('Not Tipi').options].map((o) => o.text)).toHaveLength(7)
  await yaz('Not', 'Film eksik')
  // Hits the first save only; the presses that follow reach the server.
  s.araya('denetim-not/ekle', { durum: 500 })
  await tikla('Kaydet')
  expect([sayfaMetni().includes('Not eklenemedi.'), alan('Not').value]).toEqual([true, 'Film eksik'])

  // Clicked directly, without waiting in between, so that the second press falls into the time
  // when the first save is still under way.
  bul('Kaydet').click()
  bul('Kaydet').click()
  await dinlen()
  const yeniler = s.depo.denetimNotlari.filter((n) => n.icerik === 'Film eksik')
  // The array must match in length too, so neither the refused save nor the second press may have
  // left a note.
  expect(yeniler).toMatchObject([{ noteType: 1, takipTipi: null, hastaId: ONAYLI }])
  expect(sayfaMetni()).toContain('Önemli👤 Gülşen Aydın15.6.2026')
})

it('writes a note of its own: it stays when the question that was open then is deleted', async () => {
  const { depo } = sunucuKur()
  await girisYap('sekreter')
  // Written straight into the store before the panel opens, so the question is already in the list
  // when the new note is typed.
  const soru = denetimNotYaz(depo, {
    hastaId: ONAYLI,
    noteType: 4,
    icerik: 'Ödemeyi sordunuz mu?',
    createdBy: depo.kullanicilar[0].id,
  })
  await panelAc(ONAYLI)
  await tikla('Not Ekle')
  await yaz('Not', 'Cuma gelecek')
  await tikla('Kaydet')
  // Had the new note been stored as an answer to the question, it could go together with it.
  denetimNotSil(depo, soru.id)
  expect(depo.denetimNotlari.at(-1)?.icerik).toBe('Cuma gelecek')
})

it('lets the follow-up unit delete a note with its answers, but not write', async () => {
  const s = sunucuKur()
  await girisYap('htb_user')
  await panelAc(KESINLESMEMIS)
  expect(sayfaMetni()).not.toContain('Not Ekle')
  // A function, so that the count after the deletion comes from the store as it is then.
  const notlar = () => s.depo.denetimNotlari.filter((n) => n.hastaId === KESINLESMEMIS)
  const cevapli = notlar().find((n) => notlar().some((c) => c.parentNoteId === n.id))!
  const adet = notlar().length
  const satir = [...document.querySelectorAll('li')].find((li) => li.textContent?.includes(cevapli.icerik))!
  satir.querySelector<HTMLButtonElement>('[title="Notu sil"]')!.click()
  await dinlen()
  await tikla('Tamam')
  // Two fewer: the note and its one answer. The test data must keep exactly one answer to this
  // note.
  expect([notlar().length, sayfaMetni().includes(cevapli.icerik)]).toEqual([adet - 2, false])
  expect(s.depo.bildirimler.some((b) => b.refId === cevapli.id)).toBe(false)
})

it('keeps the notes from roles outside the clinic', async () => {
  const s = sunucuKur()
  await girisYap('admin')
  await ac(HastaCore, { hastaId: KESINLESMEMIS })
  expect(document.querySelector('[title="Denetim Notları"]')).toBeNull()
  // Hiding the button is not enough, the notes must not be requested either.
  expect(s.istekler.filter((i) => i.includes('denetim-notlar'))).toEqual([])
})

it('says so when the notes could not be loaded, once they are opened', async () => {
  const s = sunucuKur()
  await girisYap('sekreter')
  // Queued twice, so a second read of the list fails like the first.
  s.araya('denetim-notlar', { durum: 500 })
  s.araya('denetim-notlar', { durum: 500 })
  await ac(HastaCore, { hastaId: KESINLESMEMIS, defaultTab: 'foto' })
  // The card stands on another tab, so the failed load stays unmentioned until the notes are
  // opened.
  expect(sayfaMetni()).not.toContain('Denetim notları yüklenemedi.')
  await tikla('Denetim Notları')
  expect(sayfaMetni()).toContain('Denetim notları yüklenemedi.')
})
