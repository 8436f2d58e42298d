/*
 * Signs in through the login page and checks what the user is told and whether a token is kept.
 * The cases are wrong and right credentials, a server fault with a double press, and a blocked
 * account.
 */
import { expect, it } from 'vitest'
import { alan, bul, sayfaAc, sayfaMetni, sunucuKur, tikla, yaz } from '../../test/ekran'
import { useUser } from '../shared/oturum/user'

it('signs in with a trimmed name and the password as typed, and lands in the inbox', async () => {
  sunucuKur()
  const { router } = await sayfaAc('/login')
  await yaz('Kullanıcı Adı', '  sekreter ')
  // The leading space makes this password wrong: unlike the name, it must be sent untrimmed. The
  // refusal also leaves the typed name in its box.
  await yaz('Parola', ' demo')
  await tikla('Giriş Yap')
  expect(sayfaMetni()).toContain('Kullanıcı adı veya parola hatalı.')
  expect(useUser().token).toBeNull()
  expect(alan('Kullanıcı Adı').value).toBe('  sekreter ')

  await yaz('Parola', 'demo')
  await tikla('Giriş Yap')
  expect(router.currentRoute.value.path).toBe('/m/bildirimler')
  expect(useUser().user?.role?.ad).toBe('ROLE_SEKRETER')
})

it('tells a server fault from wrong credentials, and sends one request for two presses', async () => {
  const s = sunucuKur()
  await sayfaAc('/login')
  await yaz('Kullanıcı Adı', 'sekreter')
  await yaz('Parola', 'demo')
  s.araya('signin', { durum: 500, metin: 'x' })
  // Both presses come before anything is awaited, so the page must ignore the second at once,
  // without waiting to be redrawn.
  bul('Giriş Yap').click()
  bul('Giriş Yap').click()
  await tikla('Parolayı göster')
  expect(sayfaMetni()).toContain('Bağlantı kurulamadı. İnternetini kontrol et.')
  expect(s.istekler).toHaveLength(1)
  expect(alan('Parola').type).toBe('text')
})

it('tells the owner of a blocked account why it is closed', async () => {
  const { depo } = sunucuKur()
  await sayfaAc('/login')
  await yaz('Kullanıcı Adı', 'bloklu')
  await yaz('Parola', 'demo')
  await tikla('Giriş Yap')
  // The reason shown is the message kept with the account, not a general text.
  expect(sayfaMetni()).toContain(depo.kullanicilar.find((k) => k.kullaniciAdi === 'bloklu')!.blockMessage)
  expect(useUser().token).toBeNull()
})
