/*
 * Checks sign-in, sessions, role switching and the refusal of unreadable input by sending requests
 * straight to the app, without a network port. Most tests get a fresh store and app from kur, so
 * what one changes doesn't reach the next. The restart test builds its own apps, because it needs
 * the same key across several of them.
 */
import { expect, it } from 'vitest'
import { uygulamaKur } from './app'
import { depoKur } from './store'

const kur = () => {
  const depo = depoKur()
  const app = uygulamaKur(depo)
  const gonder = (yol: string, govde?: unknown, headers: Record<string, string> = {}) =>
    app.request(yol, { method: 'POST', body: govde === undefined ? undefined : JSON.stringify(govde), headers })
  return { depo, app, gonder }
}

it('keeps no password in the clear, and refuses a wrong one like an unknown name', async () => {
  const { depo, gonder } = kur()
  expect(JSON.stringify(depo.kullanicilar)).not.toContain(':demo')
  // Several of these accounts share the password "demo", so a common salt would give equal digests
  // and make the set smaller.
  expect(new Set(depo.kullanicilar.map((k) => k.parolaOzeti)).size).toBe(depo.kullanicilar.length)
  // The unknown name comes with an empty password on purpose: that password matches the stand-by
  // digest, so the missing user alone must lead to 401.
  for (const govde of [
    { username: 'sekreter', password: 'x' },
    { username: 'yok', password: '' },
    { username: 'sekreter' },
  ])
    expect((await gonder('/api/auth/signin', govde)).status).toBe(401)
  // gonder turns this into a quoted JSON string, which parses but is no object.
  expect((await gonder('/api/auth/signin', 'bozuk')).status).toBe(400)
})

it('serves signed-in users only; the cookie opens files and nothing else', async () => {
  const { app, gonder } = kur()
  expect((await app.request('/api/v2/klinik/hasta/1003')).status).toBe(401)
  const giris = await gonder('/api/auth/signin', { username: 'sekreter', password: 'demo' })
  const { token, user } = await giris.json()
  expect(JSON.stringify(user)).not.toContain('parola')
  const cerezler = giris.headers.getSetCookie()
  for (const cerez of cerezler) expect(cerez).toMatch(/Path=\/api\/(v2|crm|wp); HttpOnly; SameSite=Strict/)

  const Cookie = cerezler[0].split(';')[0]
  // The cookie's value is also tried as a bearer token, so that it can't serve as a full session
  // in the other header.
  const Authorization = `Bearer ${Cookie.split('=')[1]}`
  for (const headers of [{ Cookie }, { Authorization }] as HeadersInit[]) {
    expect((await app.request('/api/v2/klinik/hasta/1003', { headers })).status).toBe(401)
    // 404 means that the request got past the sign-in check and just found no such file.
    expect((await app.request('/api/v2/klinik/hasta/foto/dosya?p=yok', { headers })).status).toBe(404)
  }
  // Swaps the payload for another user and a far expiry but keeps the old signature, which no
  // longer fits.
  const sahte = token
    .split('.')
    .with(1, btoa(JSON.stringify({ sub: '100', exp: 9999999999 })))
    .join('.')
  expect(
    (await app.request('/api/v2/klinik/hasta/1003', { headers: { Authorization: `Bearer ${sahte}` } })).status,
  ).toBe(401)
})

it('goes on with a session after a restart with the same key, unless the password is another one', async () => {
  // Each call builds a new store and app; the key stays the same, as after a restart.
  const baslat = (demoParola = 'demo') => uygulamaKur(depoKur({ demoParola, gizli: 'g' }), { jwtAnahtari: 'g' })
  const ilk = baslat()
  const body = JSON.stringify({ username: 'sekreter', password: 'demo' })
  const { token } = await (await ilk.request('/api/auth/signin', { method: 'POST', body })).json()
  const headers = { Authorization: `Bearer ${token}` }
  const durum = async (app: typeof ilk) => (await app.request('/api/v2/profile/me', { headers })).status
  expect([await durum(baslat()), await durum(baslat('baska'))]).toEqual([200, 401])

  const sifre = JSON.stringify({ varolanParola: 'demo', yeniParola: 'yeni' })
  await ilk.request('/api/v2/profile/sifre', { method: 'POST', body: sifre, headers })
  // The token was issued before the password change, so it must stop working on the running app
  // too.
  expect(await durum(ilk)).toBe(401)
})

it('lets a user switch only to a role of their own, and judges rights by the active one', async () => {
  const { depo, gonder } = kur()
  const { token } = await (await gonder('/api/auth/signin', { username: 'cok_rol', password: 'demo' })).json()
  const baslik = { Authorization: `Bearer ${token}` }
  const rol = (ad: string) => depo.roller.find((r) => r.ad === ad)!.id
  expect((await gonder('/api/v2/session/rol-degistir', { roleId: rol('ROLE_ADMIN') }, baslik)).status).toBe(403)
  expect((await gonder('/api/v2/session/rol-degistir', { roleId: rol('ROLE_SEKRETER') }, baslik)).status).toBe(200)
  expect((await gonder('/api/v2/klinik/hasta/1003/sil', undefined, baslik)).status).toBe(403)
})

it('refuses what can not be read, and keeps what was there', async () => {
  const { depo, app, gonder } = kur()
  // Takes the path of the first survey link found in the messages; those without a link add
  // nothing to the list.
  const anket = depo.anketMesajlari.flatMap((m) => /\/api\/anket\/\S+/.exec(m.mesajMetni ?? '') ?? [])[0]
  for (const yol of [anket, '/api/odeme/x/kart'])
    for (const tur of ['multipart/form-data', 'multipart/form-data; boundary=x']) {
      // The first type lacks a boundary, and the second names one that the body doesn't contain.
      const yanit = await app.request(yol, { method: 'POST', body: 'bozuk', headers: { 'Content-Type': tur } })
      expect([yol, yanit.status]).toEqual([yol, 400])
    }
  const { token } = await (await gonder('/api/auth/signin', { username: 'mudur', password: 'demo' })).json()
  const baslik = { Authorization: `Bearer ${token}` }
  const kaydet = async (platform: unknown) =>
    (await gonder('/api/v2/mobil/push/kayit', { token: 'cihaz', platform }, baslik)).status
  expect([await kaydet('android'), await kaydet({})]).toEqual([200, 400])
  // The refused second call used the same token, so the record must still hold the platform of the
  // first.
  expect(depo.cihazlar).toMatchObject([{ token: 'cihaz', platform: 'android' }])
})
