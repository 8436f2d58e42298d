import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { parolaDogru } from '../../server/parola'
import { alan, bul, girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla, yaz, type Sunucu } from '../../test/ekran'
import { useUser } from '../shared/oturum/user'
import { sayfaAcici } from '../shared/sayfa'

let s: Sunucu
const acilan = vi.fn()
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('sekreter')
  acilan.mockClear()
  sayfaAcici(acilan)
})
afterEach(() => void sayfaAcici())
const kayit = () => s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'sekreter')!

it('changes the own name, here and in the frame', async () => {
  await sayfaAc('/profile')
  expect([alan('Kullanıcı Adı').value, alan('Ad').value]).toEqual(['sekreter', 'İrem'])
  await yaz('Ad', '   ')
  await tikla('Bilgilerimi Güncelle')
  expect(sayfaMetni()).toContain('Ad zorunlu')
  expect([alan('Ad').getAttribute('aria-invalid'), document.activeElement]).toEqual(['true', alan('Ad')])
  await yaz('Ad', ' Işıl ')
  await yaz('Telefon', '0533 111 22 33')
  await tikla('Bilgilerimi Güncelle')
  expect(kayit()).toMatchObject({ name: 'Işıl', phone: '0533 111 22 33' })
  expect([useUser().user?.name, sayfaMetni().includes('Işıl YılmazSekreter')]).toEqual(['Işıl', true])
})

it('leaves what the administration has changed in the profile meanwhile', async () => {
  await sayfaAc('/profile')
  await yaz('Adres', 'Moda')
  kayit().phone = '0532 000 00 00'
  await tikla('Bilgilerimi Güncelle')
  expect(kayit()).toMatchObject({ phone: '0532 000 00 00', address: 'Moda' })
  expect(alan('Telefon').value).toBe('0532 000 00 00')
})

it('can not overwrite a profile that was never loaded, and reads it again', async () => {
  s.araya('profile/me', { durum: 500 })
  await sayfaAc('/profile')
  expect(sayfaMetni()).toContain('Profil bilgileri yüklenemedi')
  expect(bul<HTMLButtonElement>('Bilgilerimi Güncelle').disabled).toBe(true)
  await tikla('Tekrar dene')
  expect(alan('Ad').value).toBe('İrem')
})

it('changes the password, and signs out however the message is closed', async () => {
  await sayfaAc('/profile')
  const dene = async (varolan: string, yeni: string, onay = yeni) => {
    await yaz('Varolan Parola', varolan)
    await yaz('Yeni Parola', yeni)
    await yaz('Yeni Parola (Tekrar)', onay)
    await tikla('Parolayı Güncelle')
  }
  for (const [girdi, kusur] of [
    [['', 'yeni1'], 'Varolan parola zorunlu'],
    [['demo', 'abc'], 'Yeni parola en az 4 karakter olmalı'],
    [['demo', 'yeni1', 'yeni2'], 'Yeni parolalar uyuşmuyor'],
    [['demo', 'demo'], 'Yeni parola eskisiyle aynı olamaz'],
  ] as [[string, string, string?], string][]) {
    await dene(...girdi)
    expect(sayfaMetni()).toContain(kusur)
  }
  expect(s.istekler.filter((i) => i.endsWith('/sifre'))).toEqual([])
  await dene('yanlis', 'yeni1')
  expect([sayfaMetni().includes('Varolan parola hatalı'), alan('Yeni Parola').value]).toEqual([true, 'yeni1'])

  await dene('demo', 'yeni1')
  expect(parolaDogru('yeni1', kayit().parolaOzeti)).toBe(true)
  expect([sayfaMetni().includes('Parola Güncellendi'), useUser().isLoggedIn]).toEqual([true, true])
  document.querySelector<HTMLElement>('.soru-perde')!.click()
  await vi.waitFor(() => expect(acilan).toHaveBeenCalledWith('/logout'))
  expect(useUser().isLoggedIn).toBe(false)
})

it('offers the call-logger app only when a release is known', async () => {
  s.araya('call-logger-ota', { durum: 200, metin: '{"url":"/x.apk"}' })
  await sayfaAc('/profile')
  expect(sayfaMetni()).not.toContain('APK İndir')
})

it('hands the app out to signed-in users, by a plain link', async () => {
  await sayfaAc('/profile')
  expect(sayfaMetni()).toContain('Güncel sürüm: v2.7.0')
  expect(bul<HTMLAnchorElement>('APK İndir').pathname).toBe('/api/wp/call-logger-ota/indir')
})
