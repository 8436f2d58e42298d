/*
 * Drives the candidate card as a user would and compares the page with the records of a test
 * server. `kur` logs a user in, opens a fitting candidate and hands back the server's live
 * records, so a test can change them behind the card's back. `araya` makes a request wait, fail or
 * lose its reply, which is how the tests reach the moments when the card can't know whether
 * something was stored.
 */
import { expect, it } from 'vitest'
import { h, ref } from 'vue'
import { ac, alan, bul, dinlen, girisYap, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import type { AdayHasta } from '../types'
import AdayHastaKart from './AdayHastaKart.vue'

/**
 * Opens the card for the first candidate that the user may see and `uygun` accepts. Agents get
 * only their own, managers and controllers everybody's. At least one record must fit, or reading
 * `kayit.id` throws; a test that uses `baskasi` needs a second one.
 */
async function kur(kullanici: string, uygun: (aday: { id: number; durumu: number }) => boolean) {
  const s = sunucuKur()
  const user = await girisYap(kullanici)
  const yonetir = user.isManagerOrControl
  const kayitlar = s.depo.adaylar.filter((a) => (yonetir || a.sorumluId === user.user!.id) && uygun(a))
  const [kayit] = kayitlar
  // Collects what the card emits, in order: a record for an update, an id for a deletion, 'close'
  // for closing.
  const olaylar: (AdayHasta | number | 'close')[] = []
  const hastaId = ref(kayit.id)
  // The render function reads `hastaId.value`, so assigning the ref hands the open card another
  // candidate.
  await ac(() =>
    h(AdayHastaKart, {
      hastaId: hastaId.value,
      onUpdated: (aday: AdayHasta) => olaylar.push(aday),
      onDeleted: (id: number) => olaylar.push(id),
      onClose: () => olaylar.push('close'),
    }),
  )
  // Filters anew on each call, so a count taken before an action can be compared with one taken
  // after it.
  const notlar = () => s.depo.gorusmeNotlari.filter((n) => n.adayId === kayit.id)
  return { ...s, kayit, baskasi: kayitlar[1], hastaId, olaylar, notlar }
}
/**
 * The note and the reminder sections both have a button "+ Ekle", so the button is looked up
 * within the section whose text starts with the heading.
 */
const bolumde = (ad: string, dugme: string) => {
  const bolum = [...document.querySelectorAll('section')].find((s) => s.textContent!.trim().startsWith(ad))!
  return [...bolum.querySelectorAll('button')].find((b) => b.textContent!.trim() === dugme)!
}
/** Holds a request back until it is let go. */
function bekleyen() {
  // The Promise constructor runs its callback at once, so the empty function has been replaced by
  // the time `resolve` is returned.
  let resolve = () => {}
  const promise = new Promise<void>((coz) => (resolve = coz))
  return { promise, resolve }
}
const notEkle = () => bolumde('Görüşme Sonucu', '+ Ekle')

it('takes a call note only with a next call planned, once, and follows the new status', async () => {
  const { depo, kayit, notlar, olaylar } = await kur('dijital_user', (a) => a.durumu === 9)
  const eski = notlar().length
  expect(sayfaMetni()).toContain('statüsünde ve aktif sonraki arama yok')
  await sec('Görüşme sonucu', 'OLUMLU')
  // Digits alone are refused for want of a letter. The next text passes that check and meets the
  // second one, the missing next call; neither attempt may store a note.
  await yaz('Görüşme notu', '12345')
  notEkle().click()
  await dinlen()
  expect(sayfaMetni()).toContain('Görüşme notu en az bir harf içermelidir.')
  await yaz('Görüşme notu', 'akşam arayacağım')
  notEkle().click()
  await dinlen()
  expect(sayfaMetni()).toContain('Lütfen önce sonraki arama tarihini giriniz.')
  expect(notlar()).toHaveLength(eski)

  // The field's 2026-06-15T12:00 has to be stored as 2026-06-15 12:00:00, with the reminder
  // switched on.
  await tikla('2 sa')
  expect(alan('Arama zamanı').value).toBe('2026-06-15T12:00')
  bolumde('Hatırlatma Araması', '+ Ekle').click()
  await dinlen()
  expect(depo.followuplar.filter((f) => f.adayId === kayit.id && f.status === 0)).toMatchObject([
    { planAt: '2026-06-15 12:00:00', hatirlatmaAktif: 1 },
  ])
  expect(sayfaMetni()).toContain('Bugün 12:00')
  expect(sayfaMetni()).not.toContain('Lütfen önce sonraki arama tarihini giriniz.')
  // Two clicks with no wait between them, so the second comes before the first save is answered.
  // Only one note may result.
  notEkle().click()
  notEkle().click()
  await dinlen()
  expect(notlar()).toHaveLength(eski + 1)
  // The candidate was chosen with `durumu` 9. Storing the note moves it to 3, which the form and
  // the last emitted record must both show.
  expect(alan('Durum').value).toBe('3')
  expect(olaylar.at(-1)).toMatchObject({ id: kayit.id, durumu: 3 })
})

it('tells a stored note as stored although the record could not be read afterwards', async () => {
  const { araya, notlar } = await kur('dijital_user', (a) => a.durumu === 3)
  const eski = notlar().length
  await sec('Görüşme sonucu', 'KAPSAM')
  await yaz('Görüşme notu', 'başka şehirde')
  const kayitta = bekleyen()
  // Holds the note's save so that the failing read can be set up while it is under way. The save
  // then succeeds and only the read after it gets the 500.
  araya('/gorusme-not', { bekle: kayitta.promise })
  notEkle().click()
  await dinlen()
  araya('/hasta/detail', { durum: 500 })
  kayitta.resolve()
  await dinlen()
  expect(notlar()).toHaveLength(eski + 1)
  // The box is emptied because the note is stored; text left in it would invite a second save.
  expect(alan('Görüşme notu').value).toBe('')
  expect(sayfaMetni()).not.toContain('Lütfen tekrar deneyin')
  expect(sayfaMetni()).toContain('güncel değil')
  expect(sayfaMetni()).toContain('Kaydedildi, ancak kart yenilenemedi.')
})

it('sends a message once, and gives back one that was not sent beside what was typed since', async () => {
  const { depo, araya, kayit } = await kur('dijital_user', (a) => a.durumu === 3)
  const gidenler = () => depo.chatMesajlari.filter((m) => m.adayId === kayit.id && m.mesajType === 1)
  const eski = gidenler().length
  await yaz('Mesaj', 'Merhaba')
  // The message is stored but its reply gets lost. The card must still treat it as sent and empty
  // the box.
  araya('sendChatMessage', { kopuk: 'yanit' })
  await tikla('Gönder')
  expect(gidenler()).toHaveLength(eski + 1)
  expect(alan('Mesaj').value).toBe('')

  await yaz('Mesaj', 'Yarın gelin')
  const bekle = bekleyen()
  araya('sendChatMessage', { bekle: bekle.promise, durum: 500 })
  await tikla('Gönder')
  // Typed while the earlier message is still on its way. When that one fails, its text returns on
  // a line before this one, so neither is lost.
  await yaz('Mesaj', 'Adresimiz')
  bekle.resolve()
  await dinlen()
  expect(gidenler()).toHaveLength(eski + 1)
  expect(alan('Mesaj').value).toBe('Yarın gelin\nAdresimiz')
})

it('gives back a message whose card was closed while it was on its way, and sends it once', async () => {
  const { depo, araya, kayit, baskasi, hastaId } = await kur('dijital_user', (a) => a.durumu === 3)
  const gidenler = () => depo.chatMesajlari.filter((m) => m.adayId === kayit.id && m.mesajType === 1)
  const eski = gidenler().length
  await yaz('Mesaj', 'Merhaba')
  const bekle = bekleyen()
  araya('sendChatMessage', { bekle: bekle.promise, durum: 504 })
  await tikla('Gönder')
  // Leaves the candidate while the message is still out. The text must not turn up in the other
  // candidate's box, but wait for the return to the first.
  hastaId.value = baskasi.id
  await dinlen()
  expect(alan('Mesaj').value).toBe('')
  bekle.resolve()
  await dinlen()
  hastaId.value = kayit.id
  await dinlen()
  expect(alan('Mesaj').value).toBe('Merhaba')
  // The gateway had given up before the server did.
  const { id: userId } = depo.kullanicilar.find((k) => k.id === kayit.sorumluId)!
  const { telefonNo: messageFromPhone } = depo.wpHatlar.find((h) => h.sorumluId === userId)!
  const createDate = '2026-06-15 10:00:00'
  // Adds the message as if the server had stored it after all, with the same candidate, line, user
  // and text. The next click must recognise it instead of storing a second one, so the count ends
  // at `eski + 1`.
  depo.chatMesajlari.push({ id: depo.yeniId(), adayId: kayit.id, mesajType: 1, messageFromPhone, content: 'Merhaba', createDate, userId }) // prettier-ignore
  await tikla('Gönder')
  expect(gidenler()).toHaveLength(eski + 1)
  expect(alan('Mesaj').value).toBe('')
})

it('keeps what was typed when the card is closed before the outcome of its save is known', async () => {
  const { depo, araya, kayit, baskasi, hastaId } = await kur('dijital_manager', (a) => a.durumu === 3)
  // Changes the server's record after the card has read it, hence the reopening before anything is
  // typed.
  Object.assign(kayit, { subeId: 1, reklamId: depo.reklamlar[0].id, soyad: 'Kaya' })
  // Going to the other candidate and back makes the card's content anew, so a text that is still
  // there has outlived the first card.
  const kapatipAc = async () => {
    for (const id of [baskasi.id, kayit.id]) {
      hastaId.value = id
      await dinlen()
    }
  }
  await kapatipAc()
  await yaz('Önemli Not', 'sabah arayın')
  // A 504 leaves it open whether the save was stored. The typed form is therefore kept and comes
  // back with a warning until a later save settles it.
  araya('/hasta/guncelle', { durum: 504 })
  await tikla('Güncelle')
  await kapatipAc()
  expect(alan('Önemli Not').value).toBe('sabah arayın')
  expect(sayfaMetni()).toContain('yazdıklarınız duruyor')
  await tikla('Güncelle')
  expect(kayit.aciklama).toBe('sabah arayın')
  // This text is never sent, so it goes with the card and the stored note is shown again.
  await yaz('Önemli Not', 'gönderilmedi')
  await kapatipAc()
  expect(alan('Önemli Not').value).toBe('sabah arayın')

  await tikla('Kliniğe Dönüştür')
  const { id, ad, soyad } = depo.doktorlar.find((d) => d.subeIdler.includes(1))!
  await sec('Muayene Hekimi', `${ad} ${soyad}`)
  await yaz('Hekime Not', 'implant istiyor')
  araya('/hasta/donustur', { durum: 504 })
  await tikla('Onayla')
  await tikla('Tamam')
  await kapatipAc()
  // The conversion's own fields survive an unclear outcome too. The doctor's select holds the id
  // as text, hence `String(id)`.
  expect([alan('Hekime Not').value, alan('Muayene Hekimi').value]).toEqual(['implant istiyor', String(id)])
})

it('becomes a clinic patient; a later save keeps the new status and what others have changed', async () => {
  const { depo, kayit } = await kur('dijital_manager', (a) => a.durumu === 3)
  Object.assign(kayit, { subeId: 1, reklamId: depo.reklamlar[0].id })
  await tikla('Kliniğe Dönüştür')
  await yaz('Soyad (zorunlu)', 'ılık')
  // Adding a reminder makes the card read the record again while the surname is typed but unsaved.
  // It must last until the conversion, which stores "ılık" as ILIK.
  await tikla('2 sa')
  bolumde('Hatırlatma Araması', '+ Ekle').click()
  await dinlen()
  await sec('Şube', 'Velmer')
  const { ad, soyad } = depo.doktorlar.find((d) => d.subeIdler.includes(1))!
  await sec('Muayene Hekimi', `${ad} ${soyad}`)
  await yaz('Hekime Not', '12345 ab')
  // With "12345 ab" the conversion can't be confirmed; the button must work again for the next
  // text.
  expect(bul<HTMLButtonElement>('Onayla').disabled).toBe(true)
  await yaz('Hekime Not', 'implant istiyor')
  await tikla('Onayla')
  await tikla('Tamam')
  expect(depo.hastalar.find((x) => x.id === kayit.hastaId)).toMatchObject({ soyad: 'ILIK', crmNot: 'implant istiyor' })
  expect(sayfaMetni()).toContain('✓ Kliniğe Dönüştürüldü')

  // Written straight into the server's record, so the open form still holds the older surname.
  // Saving the note must not write that copy back, nor undo the status 7 that the conversion has
  // set.
  kayit.soyad = 'Başkasının yazdığı'
  await yaz('Önemli Not', 'sabah arayın')
  await tikla('Güncelle')
  expect(kayit).toMatchObject({ durumu: 7, aciklama: 'sabah arayın', soyad: 'Başkasının yazdığı' })
})

it('never fills one candidate’s form with another’s late answer', async () => {
  const { araya, hastaId, baskasi, kayit } = await kur('dijital_manager', (a) => a.durumu === 3)
  const gec = bekleyen()
  // Holds the record's read that follows the click until the card has moved on to the other
  // candidate.
  araya('/hasta/detail', { bekle: gec.promise })
  await tikla('Güncelle')
  hastaId.value = baskasi.id
  await dinlen()
  gec.resolve()
  await dinlen()
  // With equal phone numbers the next check would pass even if the wrong answer had filled the
  // form.
  expect(baskasi.telefon).not.toBe(kayit.telefon)
  expect(alan('Telefon').value).toBe(baskasi.telefon)
})

it('asks before a save over what somebody else has written, although the card has read it meanwhile', async () => {
  const { depo, kayit } = await kur('dijital_manager', (a) => a.durumu === 3)
  kayit.reklamId = depo.reklamlar[0].id
  await yaz('Önemli Not', 'benim notum')
  // Changed behind the card, which reads it when the reminder is saved. The typed note has to
  // stay, and the card must still know that the stored one is not what the user started from.
  kayit.aciklama = 'başkasının notu'
  await tikla('2 sa')
  bolumde('Hatırlatma Araması', '+ Ekle').click()
  await dinlen()
  expect(alan('Önemli Not').value).toBe('benim notum')
  await tikla('Güncelle')
  expect(sayfaMetni()).toContain('Önemli Not: başkasının notu')
  // Cancelling writes nothing, so the other note stands until the user saves again and chooses the
  // own text.
  await tikla('Vazgeç')
  expect(kayit.aciklama).toBe('başkasının notu')
  await tikla('Güncelle')
  await tikla('Benimkini Kaydet')
  expect(kayit.aciklama).toBe('benim notum')
})

it('asks for nothing any more once it is closed', async () => {
  const { depo, istekler } = sunucuKur()
  const user = await girisYap('dijital_manager')
  const { w } = await ac(AdayHastaKart, { hastaId: depo.adaylar.find((a) => a.sorumluId)!.id })
  w.unmount()
  // Marks the requests made so far. A watcher that outlived the card would react to the new role
  // and add to them.
  const once = istekler.length
  // The card's lists go by the role.
  user.setRol({ id: 0, ad: 'ROLE_DIJITAL_USER' })
  await dinlen()
  expect(istekler.slice(once)).toEqual([])
})
