/*
 * Checks the registration of a patient on two levels: the form's rules and the body it sends as
 * plain functions, then the whole page with its router and a test server. The page tests fill the
 * fields by their labels, press the buttons and compare the store with what is on the screen.
 * Several hold an answer back or let a request fail, to see what a second press, a change of
 * branch or a lost list does to a form that is half done.
 */
import { expect, it, vi } from 'vitest'
import { alan, bul, dinlen, girisYap, sayfaAc, sayfaMetni, subeyeGec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { telefonGoster } from '../../shared/bicim'
import { bosKayit, kayitGovdesi, kayitHatalari } from './hastaKaydi'

/**
 * Valid although untidy: spaces around the name, separators in the phone and a letter in the
 * identity number, of which only the length is checked. Arrival type '2' needs no referrer.
 */
const gecerli = {
  ...bosKayit(),
  ad: ' kişi ılık ',
  soyad: 'inan',
  tckimlik: '1234567890A',
  telefon: '+(0532) 123-45 67'.replace('+', ''),
  gelisTipi: '2',
  muayeneDoktorId: 11,
}

it.each([
  [{}, {}],
  [{ telefon: '03121234567' }, { telefon: 'Telefon 05 ile başlamalı ve 11 haneli olmalıdır.' }],
  [{ telefon: '0532123456' }, { telefon: 'Telefon 05 ile başlamalı ve 11 haneli olmalıdır.' }],
  [{ telefon: '053212345678' }, { telefon: 'Telefon 05 ile başlamalı ve 11 haneli olmalıdır.' }],
  [{ telefon: 'yok' }, { telefon: 'Telefon alanı zorunludur.' }],
  [{ tckimlik: '1234567890' }, { tckimlik: 'TC kimlik 11 haneli olmalıdır.' }],
  [{ dogumTarihi: '1062-05-01' }, { dogumTarihi: 'Doğum tarihini kontrol edin.' }],
  [{ gelisTipi: '1' }, { referansAdSoyad: 'Referans adı zorunludur.' }],
  [
    { ad: ' ', soyad: '', tckimlik: '', gelisTipi: '-1', muayeneDoktorId: null },
    {
      ad: 'Ad zorunludur.',
      soyad: 'Soyad zorunludur.',
      tckimlik: 'TC kimlik alanı zorunludur.',
      gelisTipi: 'Geliş tipi seçiniz.',
      muayeneDoktorId: 'Muayene hekimi seçiniz.',
    },
  ],
])('checks a form changed by %j', (degisen, beklenen) => {
  // `toEqual` rejects additional errors too, so each row also proves that the other fields stay
  // unmarked. The phone 'yok' holds no digit and therefore counts as missing, not as malformed.
  expect(kayitHatalari({ ...gecerli, ...degisen }, true)).toEqual(beklenen)
})

it('sends names in Turkish capitals and bare digits; the small front office sends no arrival data', () => {
  // Plain upper-casing would turn 'i' into 'I'. The Turkish rule keeps the two letters apart:
  // 'kişi' gives 'KİŞİ' and 'ılık' gives 'ILIK'.
  expect(kayitGovdesi(gecerli, 1, true)).toMatchObject({
    ad: 'KİŞİ ILIK',
    soyad: 'İNAN',
    telefon: '05321234567',
    dogumTarihi: null,
    isFaturali: false,
  })
  // The form still holds arrival type '2' and doctor 11; the last argument alone makes them null
  // and turns `isFaturali` round.
  expect(kayitGovdesi(gecerli, 1, false)).toMatchObject({
    gelisTipi: null,
    referansAdSoyad: null,
    muayeneDoktorId: null,
    isFaturali: true,
  })
})

/**
 * Fills only the fields that each role has. Tests that sign in as a role which is asked about the
 * arrival add doctor and arrival type themselves.
 */
async function doldur(telefon = '+90 532 999 88 77', tc = '99988877766') {
  await yaz('Ad *', 'işıl')
  await yaz('Soyad *', 'ışık')
  await yaz('TC Kimlik No *', tc)
  await yaz('Telefon *', telefon)
}

it('registers once, however often the button is pressed, and opens the card', async () => {
  const { depo, istekler } = sunucuKur()
  await girisYap('sekreter')
  const { router } = await sayfaAc('/klinik/hasta-ekle')
  await doldur()
  await yaz('Muayene Hekimi *', '12')
  await yaz('Geliş Tipi *', '4')
  // Both clicks fall into the same tick, before Vue can redraw the button as disabled, so the
  // handler itself has to turn the second one away.
  bul('Kaydet').click()
  bul('Kaydet').click()
  await dinlen()
  expect(sayfaMetni()).toContain('Başarılı — Hasta kaydedildi. Hasta sayfasına yönlendiriliyorsunuz...')
  // Busy until the page is left, not only until the answer.
  expect(bul('Kaydediliyor...').matches(':disabled')).toBe(true)
  // A submit event sent to the form goes round the disabled button, and must not register again
  // either.
  document.querySelector('form[novalidate]')!.dispatchEvent(new Event('submit'))
  await dinlen()
  expect(istekler.filter((i) => i.endsWith('/hasta/ekle'))).toHaveLength(1)
  const yeni = depo.hastalar.at(-1)!
  expect(yeni).toMatchObject({ ad: 'İŞIL', soyad: 'IŞIK', telefon: '05329998877', subeId: 1, muayeneDoktorId: 12 })
  // The new file number may occur only once within the branch; other branches are left out of the
  // comparison.
  expect(depo.hastalar.filter((h) => h.subeId === 1 && h.protokolNo === yeni.protokolNo)).toHaveLength(1)
  expect(depo.surecGunlukleri.at(-1)).toMatchObject({ hastaId: yeni.id, olay: 'KAYIT' })
  // The redirect comes some time after the success message, hence the wait of up to three seconds.
  await vi.waitFor(() => expect(router.currentRoute.value.path).toBe(`/klinik/hasta/${yeni.id}`), 3000)
})

it('takes the next patient when "Hasta Ekle" is pressed while the card loads', async () => {
  sunucuKur()
  await girisYap('sekreter')
  const { router } = await sayfaAc('/klinik/hasta-ekle')
  let yuklendi = () => {}
  // Settles once the router is about to open a card. The promise the hook returns then keeps that
  // navigation pending until `yuklendi` is called, which has its real value only from that moment
  // on.
  const kartYukleniyor = new Promise<void>((coz) =>
    router.beforeResolve(({ path }) => {
      // With the slash at its end this prefix doesn't match '/klinik/hasta-ekle', so the form's
      // own address is not held up.
      if (!path.startsWith('/klinik/hasta/')) return
      coz()
      return new Promise<void>((bitti) => (yuklendi = bitti))
    }),
  )
  await doldur()
  await yaz('Muayene Hekimi *', '12')
  await yaz('Geliş Tipi *', '4')
  await tikla('Kaydet')
  await kartYukleniyor
  // The card isn't open yet, so the current address is still that of the form. The press has to
  // win over the pending navigation and give an empty, usable form.
  await tikla('Hasta Ekle')
  yuklendi()
  await dinlen()
  expect([alan('Soyad *').value, alan('Soyad *').matches(':disabled')]).toEqual(['', false])
})

it('registers at the branch that it was begun for, and leaves whoever has gone to another one there', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('mudur', 1)
  const { router } = await sayfaAc('/klinik/hasta-ekle')
  await doldur()
  await yaz('Muayene Hekimi *', '12')
  await yaz('Geliş Tipi *', '4')
  let birak = () => {}
  // Holds back the answer to the registration, so that the branch can be changed while it is under
  // way.
  araya('/hasta/ekle', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await tikla('Kaydet')
  await subeyeGec(2)
  // This belongs to branch 2's form. The late answer for branch 1 must neither clear it nor lead
  // away from it.
  await yaz('Soyad *', 'yarım')
  birak()
  await dinlen()
  expect(depo.hastalar.at(-1)).toMatchObject({ soyad: 'IŞIK', subeId: 1 })
  expect(sayfaMetni()).toContain('İŞIL IŞIK kaydedildi.')
  expect([router.currentRoute.value.path, alan('Soyad *').value]).toEqual(['/klinik/hasta-ekle', 'yarım'])
  // Back at branch 1, the form whose patient was saved is empty and no longer busy.
  await subeyeGec(1)
  expect([alan('Soyad *').value, alan('Soyad *').matches(':disabled')]).toEqual(['', false])
})

it('asks about an equal phone only where the branch is that is meant', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('mudur', 1)
  await sayfaAc('/klinik/hasta-ekle')
  // The phone of a patient of branch 1, so the search must find a match there.
  await doldur(depo.hastalar.find((h) => h.subeId === 1)!.telefon)
  await yaz('Muayene Hekimi *', '12')
  await yaz('Geliş Tipi *', '4')
  let birak = () => {}
  araya('/hasta/ara', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await tikla('Kaydet')
  await subeyeGec(2)
  birak()
  await dinlen()
  // The match was found for branch 1 while branch 2 is on the screen. The question waits, and
  // appears once the user is back.
  expect(sayfaMetni()).not.toContain('Aynı Telefon Numarası')
  await subeyeGec(1)
  expect(sayfaMetni()).toContain('Aynı Telefon Numarası')
})

it('asks before a second patient gets the same phone, and asks again after a failure', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('basic')
  await sayfaAc('/klinik/hasta-ekle')
  // This role is not asked how the patient came, which is why saving works below without a doctor
  // or an arrival type.
  expect(sayfaMetni()).not.toMatch(/Geliş Bilgisi|SMS Doğrulama/)
  const kayitli = depo.hastalar.find((h) => h.subeId === 1)!
  const once = depo.hastalar.length
  await doldur(kayitli.telefon)
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain(`${kayitli.ad} ${kayitli.soyad} — ${telefonGoster(kayitli.telefon)}`)
  await tikla('Vazgeç')
  expect(depo.hastalar).toHaveLength(once)
  expect(bul('Kaydet').matches(':disabled')).toBe(false)
  // After a refusal the focus goes to the phone, the field that caused the question.
  expect(document.activeElement).toBe(alan('Telefon *'))

  await tikla('Kaydet')
  araya('/hasta/ekle', { durum: 500 })
  await tikla('Tamam, Ekle')
  expect(sayfaMetni()).toContain('Kayıt Hatası — Hasta eklenemedi.')
  // A confirmation counts for one attempt only. The failed registration used it up, so the
  // question has to be answered again.
  await tikla('Kaydet')
  await tikla('Tamam, Ekle')
  expect(depo.hastalar).toHaveLength(once + 1)
  expect(depo.hastalar.at(-1)).toMatchObject({ faturali: true, gelisTipi: null, muayeneDoktorId: null })
})

it('is refused when the branch already knows the identity number', async () => {
  const { depo } = sunucuKur()
  await girisYap('basic')
  await sayfaAc('/klinik/hasta-ekle')
  const once = depo.hastalar.length
  // The phone differs from the default only in its writing; what clashes here is the identity
  // number, taken from a patient of the same branch.
  await doldur('05329998877', depo.hastalar.find((h) => h.subeId === 1)!.tckimlik)
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Kayıt Hatası — Bu TC kimlik numarası bu şubede kayıtlı')
  expect(depo.hastalar).toHaveLength(once)
  expect(alan('Ad *').value).toBe('işıl')
})

it('asks for the doctors again when their list could not be loaded', async () => {
  const { araya } = sunucuKur()
  await girisYap('sekreter')
  // The frame and the page ask for the same list.
  araya('/doktor/sube/', { durum: 500 })
  araya('/doktor/sube/', { durum: 500 })
  await sayfaAc('/klinik/hasta-ekle')
  // One option means that only the entry for no choice is there.
  expect(alan<HTMLSelectElement>('Muayene Hekimi *').options).toHaveLength(1)
  // Saving the empty form does two things: it loads the missing list again, and it moves the focus
  // to the first field with an error.
  await tikla('Kaydet')
  expect(alan<HTMLSelectElement>('Muayene Hekimi *').options.length).toBeGreaterThan(1)
  // The save button stands below the fields: the first refused one may be out of sight.
  expect(document.activeElement).toBe(alan('Ad *'))
})
