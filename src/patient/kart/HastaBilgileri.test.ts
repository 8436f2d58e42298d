/*
 * Checks the patient details form as a user meets it: tests sign in with a role, open the card
 * through kartAc, type into labelled fields and look at both the page and the stored record. What
 * is to be changed elsewhere or made to fail has to be set before the button is pressed. The table
 * of field checks is the exception and calls the form's functions without a page.
 */
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { alan, ac, bul, dinlen, girisYap, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { useUser } from '../../shared/oturum/user'
import type { KlinikHasta } from '../types'
import { bilgiHatalari, formaCevir } from './bilgiFormu'
import HastaBilgileri from './HastaBilgileri.vue'
import HastaCore from './HastaCore.vue'

const HASTA = 1003

async function kartAc(kullanici: string) {
  const s = sunucuKur()
  await girisYap(kullanici, 1)
  const ekran = await ac(HastaCore, { hastaId: HASTA })
  // The very object in the store, not a copy: after a save it shows what was stored, and writing
  // to it imitates another window.
  const kayit = s.depo.hastalar.find((h) => h.id === HASTA)!
  const sekme = () => ekran.w.findComponent(HastaBilgileri)
  // Spreading copies the server's fields, so setting one on the result would not reach the server;
  // sunucu is there for that.
  return { ...s, ...ekran, sunucu: s, kayit, sekme }
}

it.each([
  [{ ad: ' ' }, 'ad', 'Ad zorunludur.'],
  [{ soyad: '' }, 'soyad', 'Soyad zorunludur.'],
  [{ tckimlik: '' }, 'tckimlik', 'TC kimlik zorunludur.'],
  [{ telefon: ' ' }, 'telefon', 'Telefon zorunludur.'],
  // The text counts as it is typed, so that the record holds bare digits.
  [{ telefon: '0532 123 45 67' }, 'telefon', 'Telefon formatı hatalı. Örn: 05321234567'],
  [{ telefon: '02161234567' }, 'telefon', 'Telefon formatı hatalı. Örn: 05321234567'],
  [{ tarih: '2062-06-15' }, 'tarih', 'Kayıt tarihini kontrol edin.'],
  [{ tarih: '1926-06-15' }, 'tarih', 'Kayıt tarihini kontrol edin.'],
  [{ dogumTarihi: '2096-01-01' }, 'dogumTarihi', 'Doğum tarihini kontrol edin.'],
])('checks %j', (degisen, alanAdi, metin) => {
  const kayit = { ad: 'ALİ', soyad: 'IŞIK', telefon: '05321234567', tckimlik: '10000000146' } as KlinikHasta
  const form = formaCevir(kayit)
  // The base record has to pass first; otherwise the next line could not pin an error to the one
  // field changed.
  expect(bilgiHatalari(form, form)).toEqual({})
  expect(bilgiHatalari({ ...form, ...degisen }, form)).toEqual({ [alanAdi]: metin })
})

it('saves in Turkish capitals, once, and the header follows', async () => {
  const { istekler, kayit, araya } = await kartAc('sekreter')
  // The front office is shown no owner field; this value has to survive its save.
  const sorumluId = (kayit.sorumluId = 121)
  // Turkish casing maps i to İ and ı to I, giving İLGIN; the plain rule would give ILGIN.
  await yaz('Ad *', 'ilgın')
  await yaz('Doğum Tarihi', '')
  // +90 and the spaces are to go, with a leading 0 in their place: 05327654321.
  await yaz('Telefon *', '+90 532 765 43 21')
  await yaz('TC Kimlik No *', '100 000 001 46')
  // Pressed twice before any answer; one request may go out.
  bul('Bilgileri Güncelle').click()
  bul('Bilgileri Güncelle').click()
  await dinlen()
  expect(istekler.filter((i) => i.endsWith('/guncelle'))).toHaveLength(1)
  expect(kayit).toMatchObject({ ad: 'İLGIN', dogumTarihi: null, sorumluId, tckimlik: '10000000146' })
  expect(kayit.telefon).toBe('05327654321')
  expect(document.querySelector('h1')?.textContent).toContain('İLGIN')
  expect(sayfaMetni()).toContain('Hasta bilgileri güncellendi.')

  // The card shows what is stored, however little the reply tells.
  araya('/guncelle', { durum: 200 })
  await tikla('Bilgileri Güncelle')
  expect(alan('Ad *').value).toBe('İLGIN')
})

it('keeps the form and tells why when the server refuses', async () => {
  const { depo, kayit } = await kartAc('sekreter')
  const baska = depo.hastalar.find((h) => h.subeId === 1 && h.id !== HASTA)!
  const eski = kayit.tckimlik
  await yaz('TC Kimlik No *', baska.tckimlik)
  await tikla('Bilgileri Güncelle')
  expect(document.querySelector('form [role=alert]')?.textContent).toContain('bu şubede kayıtlı')
  expect(alan('TC Kimlik No *').value).toBe(baska.tckimlik)
  expect(kayit.tckimlik).toBe(eski)
})

it('lets only managers change the owner and the referrer', async () => {
  const { kayit } = await kartAc('mudur')
  await yaz('Geliş Tipi', '1')
  await yaz('Referans Ad Soyad', 'Hacer Işık')
  const sorumlu = [...alan<HTMLSelectElement>('CRM Sorumlusu').options].find((o) => o.text === 'Onur Kurt')!
  sorumlu.selected = true
  // Setting selected from code fires no event, so the form learns of the choice through this one.
  alan('CRM Sorumlusu').dispatchEvent(new Event('change'))
  await tikla('Bilgileri Güncelle')
  expect(kayit).toMatchObject({ gelisTipi: '1', referansAdSoyad: 'Hacer Işık' })
  expect(kayit.sorumluId).toBeGreaterThan(0)
})

it('names an agent who is offered no more, and leaves the patient with that agent', async () => {
  const { depo, kayit, sunucu } = await kartAc('mudur')
  // Not every server names the agent.
  sunucu.yalin = false
  const onur = depo.kullanicilar.find((k) => k.kullaniciAdi === 'dijital_user')!
  onur.blocked = true
  kayit.sorumluId = onur.id
  // Opened again, because the first card was loaded before the agent was blocked and made owner.
  await ac(HastaCore, { hastaId: HASTA })
  expect(alan<HTMLSelectElement>('CRM Sorumlusu').selectedOptions[0].text).toBe('Onur Kurt')
  await yaz('Adres', 'Moda')
  await tikla('Bilgileri Güncelle')
  expect(kayit).toMatchObject({ adres: 'Moda', sorumluId: onur.id })
  expect(kayit.sorumluKarttan).toBeUndefined()
})

it('shows the front office the referrer without changing it, and no owner or branch', async () => {
  const { kayit } = await kartAc('sekreter')
  await yaz('Geliş Tipi', '1')
  expect(alan('Referans Ad Soyad').disabled).toBe(true)
  expect(sayfaMetni()).not.toMatch(/CRM Sorumlusu|Şubeyi Değiştir/)
  // Changed after the card was opened: a save that stored the form's older referrer would wipe
  // this out.
  kayit.referansAdSoyad = 'HACER IŞIK'
  await tikla('Bilgileri Güncelle')
  expect(kayit).toMatchObject({ gelisTipi: '1', referansAdSoyad: 'HACER IŞIK' })
})

it('is read only for roles outside the clinic, which still write private notes', async () => {
  const { depo } = await kartAc('admin')
  expect(alan('Ad *').closest('fieldset')?.disabled).toBe(true)
  expect(sayfaMetni()).not.toContain('Bilgileri Güncelle')
  const once = depo.hastaNotlari.length
  await tikla('Not Ekle')
  expect(bul<HTMLButtonElement>('Kaydet').disabled).toBe(true)
  await yaz('Not', 'Akşam aranacak')
  await tikla('Kaydet')
  expect(depo.hastaNotlari).toHaveLength(once + 1)
  expect(depo.hastaNotlari.at(-1)).toMatchObject({
    hastaId: HASTA,
    tip: 5,
    tarih: '2026-06-15',
    note: 'Akşam aranacak',
  })
  expect(sayfaMetni()).toContain('15.6.2026')
})

it('says so when a private note could not be saved, and keeps its text', async () => {
  const { araya } = await kartAc('admin')
  await tikla('Not Ekle')
  await yaz('Not', 'Akşam aranacak')
  araya('/not/ekle', { durum: 500 })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Not kaydedilemedi.')
  expect(alan('Not').value).toBe('Akşam aranacak')
})

it('moves the patient to another branch after a question; a refusal sets the choice back', async () => {
  const { kayit, istekler, araya } = await kartAc('mudur')
  const eskiNo = kayit.protokolNo
  await yaz('Şube', '2')
  await tikla('Şubeyi Değiştir')
  expect(sayfaMetni()).toContain(`"${kayit.ad} ${kayit.soyad}" şubesi "Velmer Şişli" olarak`)
  // Turning the question down sets the choice back to branch 1 and sends nothing.
  await tikla('Vazgec')
  expect(alan('Şube').value).toBe('1')
  expect(istekler.some((i) => i.includes('sube-guncelle'))).toBe(false)

  await yaz('Şube', '2')
  araya('sube-guncelle', { durum: 500 })
  // The first press opens the question, the second confirms it under the same label. The failure
  // set above is spent on this attempt, as the next one goes through without any reset.
  await tikla('Şubeyi Değiştir')
  await tikla('Şubeyi Değiştir')
  expect(sayfaMetni()).toContain('Şube değiştirilemedi')
  expect(alan('Şube').value).toBe('1')

  await yaz('Şube', '2')
  await tikla('Şubeyi Değiştir')
  await tikla('Şubeyi Değiştir')
  expect(kayit.subeId).toBe(2)
  expect(kayit.protokolNo).not.toBe(eskiNo)
  expect(sayfaMetni()).toContain('Şube değiştirildi.')
  expect(document.querySelector('header')?.textContent).toContain('Velmer Şişli')
})

it('keeps what is being typed when another tab brings a new record', async () => {
  const { sekme } = await kartAc('sekreter')
  await yaz('Adres', 'Yeni Sok. 1')
  // Differs from the shown record in two fields: the address, which is being typed, and the phone,
  // which is untouched. The typed one stays, the other follows.
  const yeni: KlinikHasta = { ...sekme().props('hasta'), adres: 'Başka Sok. 2', telefon: '05550000000' }
  // Any tab reports its change to the card in this way.
  sekme().vm.$emit('updated', yeni)
  await nextTick()
  expect(alan('Adres').value).toBe('Yeni Sok. 1')
  expect(alan('Telefon *').value).toBe('05550000000')
})

it('leaves what another window changed, and asks where both changed the same field', async () => {
  const { kayit } = await kartAc('sekreter')
  // Another window's save, which this form has not seen. The user edits just the note, so phone
  // and address must come through the save as the other window left them.
  Object.assign(kayit, { telefon: '05550000000', adres: 'Başka Sok. 2' })
  await yaz('Hasta Notu', 'Alerjisi var')
  await tikla('Bilgileri Güncelle')
  expect(kayit).toMatchObject({ telefon: '05550000000', adres: 'Başka Sok. 2', aciklama: 'Alerjisi var' })
  expect(alan('Telefon *').value).toBe('05550000000')

  // Now both sides have changed the address since it was last read, so the save stops and shows
  // the stored value.
  kayit.adres = 'Üçüncü Sok. 3'
  await yaz('Adres', 'Yeni Sok. 1')
  await tikla('Bilgileri Güncelle')
  expect(sayfaMetni()).toContain('Adres: Üçüncü Sok. 3')
  await tikla('Vazgeç')
  expect([kayit.adres, alan('Adres').value]).toEqual(['Üçüncü Sok. 3', 'Yeni Sok. 1'])
  // The conflict still stands, so the question comes again before the typed value is stored.
  await tikla('Bilgileri Güncelle')
  await tikla('Benimkini Kaydet')
  expect(kayit.adres).toBe('Yeni Sok. 1')
})

it('names the changes that a role switched elsewhere could not make', async () => {
  const { kayit, depo } = await kartAc('mudur')
  await yaz('Geliş Tipi', '1')
  await yaz('Referans Ad Soyad', 'Hacer Işık')
  const sekreter = depo.roller.find((r) => r.ad === 'ROLE_SEKRETER')!
  // The role changes in the store and in the signed-in user alike, while the form opened as mudur
  // stays on the page with its referrer typed in.
  depo.kullanicilar.find((k) => k.id === useUser().user!.id)!.aktifRolId = sekreter.id
  useUser().setRol(sekreter)
  await tikla('Bilgileri Güncelle')
  // The arrival type is still saved; the referrer is not, so the message must name it and no
  // success may be told.
  expect(kayit).toMatchObject({ gelisTipi: '1', referansAdSoyad: '' })
  expect(document.querySelector('form [role=alert]')?.textContent).toContain('Referans Ad Soyad')
  expect(sayfaMetni()).not.toContain('Hasta bilgileri güncellendi.')
})

it('sends a code of four digits to the number in the form', async () => {
  const { depo } = await kartAc('sekreter')
  await tikla('SMS Doğrula')
  expect(sayfaMetni()).toContain('Önce kod oluşturunuz.')
  // Spaces and hyphens are dropped before sending: 05321234567.
  await yaz('Telefon *', '0532 123-45-67')
  await tikla('Kod Oluştur')
  const kod = alan('SMS kodu').value
  expect(kod).toMatch(/^\d{4}$/)
  await tikla('SMS Doğrula')
  expect(depo.smsler.at(-1)).toMatchObject({ telefon: '05321234567', mesaj: kod, tip: 1 })
  await yaz('Telefon *', '')
  await tikla('SMS Doğrula')
  expect(sayfaMetni()).toContain('Telefon no girilmemiş.')
})
