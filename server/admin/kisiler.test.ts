/*
 * Tests what an admin's changes to accounts, roles and doctors do to sign-in, to sessions already
 * open and to what the clinic's staff are offered. Each test calls kur for a store and an app, and
 * sends requests straight to the app without a network port. kisi signs someone in and keeps the
 * token, so one test can hold several sessions side by side. The checks look at the answers and,
 * in places, at the store itself.
 */
import { expect, it } from 'vitest'
import type { Hesap } from '../../src/admin/kullanici/types'
import type { RolTanimi } from '../../src/admin/rol/types'
import type { Doktor } from '../../src/shared/types'
import { uygulamaKur } from '../app'
import { depoKur } from '../store'

function kur() {
  const depo = depoKur()
  const app = uygulamaKur(depo)
  const gir = (username: string, password = 'demo') =>
    app.request('/api/auth/signin', { method: 'POST', body: JSON.stringify({ username, password }) })
  // Signs in once and puts that token on all later requests. Called before a block or a new
  // password, it therefore stands for a session that was already open.
  async function kisi(username: string, password?: string) {
    const { token } = (await (await gir(username, password)).json()) as { token: string }
    const headers = { Authorization: `Bearer ${token}` }
    return {
      oku: async <T>(yol: string) => (await (await app.request(yol, { headers })).json()) as T,
      gonder: (yol: string, govde: unknown = {}) =>
        app.request(yol, { method: 'POST', body: JSON.stringify(govde), headers }),
    }
  }
  const hesap = (kullaniciAdi: string) => depo.kullanicilar.find((k) => k.kullaniciAdi === kullaniciAdi)!
  return { depo, gir, kisi, hesap }
}
/**
 * A form that is accepted as it stands. Tests spread it and replace single fields, so a refusal
 * comes from the field replaced.
 */
const YENI = {
  name: 'Işıl',
  lastName: 'Tan',
  email: ' Isil@velmer.com ',
  phone: '',
  bolge: null,
  isDijitalUser: 0,
  roleAd: 'ROLE_DOKTOR',
  passHash: ' gizli ',
  subeId: 1,
  labSubeId: null,
  doktorUzmanlik: 'Protez',
  doktorCiroYuzde: 30,
  doktorHakedisYontemi: 2,
}

it('a new doctor comes with record, agreement and payee, or not at all', async () => {
  const { depo, gir, kisi } = kur()
  const admin = await kisi('admin')
  // Counts the rows of the four tables that a new doctor touches, to compare before and after.
  const once = () => [depo.kullanicilar, depo.doktorlar, depo.hekimAnlasmalari, depo.giderTurler].map((t) => t.length)
  const bas = once()
  for (const [ek, durum] of [
    [{ subeId: null }, 400],
    [{ doktorCiroYuzde: -1 }, 400],
    [{ passHash: 'abc' }, 400],
    [{ roleAd: 'ROLE_YOK' }, 400],
    [{ email: 'SEKRETER' }, 409],
  ] as const)
    expect((await admin.gonder('/api/v2/admin/user/ekle', { ...YENI, ...ek })).status).toBe(durum)
  // None of the five refused forms may leave a row behind, not even in the tables written first.
  expect(once()).toEqual(bas)

  expect((await admin.gonder('/api/v2/admin/user/ekle', YENI)).status).toBe(200)
  // One request adds exactly one row to each of the four tables.
  expect(once()).toEqual(bas.map((n) => n + 1))
  expect((await gir('isil@velmer.com', 'gizli')).status).toBe(401)
  expect((await gir('isil@velmer.com', ' gizli ')).status).toBe(200)
  // Neither the password nor any field with parola in its name may reach the client.
  expect(JSON.stringify(await admin.oku('/api/v2/admin/user/list'))).not.toMatch(/gizli|parola/)

  const mudur = await kisi('mudur')
  const subedekiler = () => mudur.oku<Doktor[]>('/api/v2/klinik/doktor/sube/1')
  const doktor = (await subedekiler()).find((d) => d.adSoyad === 'Işıl Tan')!
  // The payee is an expense type with the doctor's name, offered at the branch given in the form.
  const odenenler = await mudur.oku<{ ad: string }[]>('/api/v2/klinik/finans/gider-tur-sube?subeId=1')
  expect(odenenler.map((t) => t.ad)).toContain('Işıl Tan')

  await admin.gonder(`/api/v2/admin/doktor/${doktor.id}/pasif`)
  expect((await subedekiler()).map((d) => d.id)).not.toContain(doktor.id)
})

it('a passive doctor keeps the appointments there are and gets no new ones', async () => {
  const { depo, kisi } = kur()
  const [admin, sekreter] = [await kisi('admin'), await kisi('sekreter')]
  await admin.gonder('/api/v2/admin/doktor/11/pasif')
  const eski = depo.randevular.find((r) => r.doktorId === 11 && r.subeId === 1 && r.aciklama.length > 15)!
  // The same body goes to both routes: saving the existing appointment works, while adding it as a
  // new one is refused.
  expect((await sekreter.gonder(`/api/v2/klinik/randevu/${eski.id}/guncelle`, eski)).status).toBe(200)
  expect((await sekreter.gonder(`/api/v2/klinik/hasta/${eski.hastaId}/randevu/ekle`, eski)).status).toBe(400)
  const cerrahlar = await sekreter.oku<Doktor[]>('/api/v2/klinik/implant/hekim-list?subeId=1')
  expect(cerrahlar.map((d) => d.id)).not.toContain(11)
})

it('a new password ends the sessions that the old one opened', async () => {
  const { kisi, hesap } = kur()
  const [admin, sekreter] = [await kisi('admin'), await kisi('sekreter')]
  await admin.gonder(`/api/v2/admin/user/${hesap('sekreter').id}/sifre`, { passHash: 'yeni1' })
  expect((await sekreter.gonder('/api/v2/klinik/me')).status).toBe(401)
  expect((await (await kisi('sekreter', 'yeni1')).gonder('/api/v2/klinik/me')).status).toBe(200)
  // The admin made the change, but only the sessions of the changed account end.
  expect((await admin.gonder('/api/v2/klinik/me')).status).toBe(200)
})

it('a blocked account reads why after the right password only, and its open sessions end', async () => {
  const { gir, kisi, hesap } = kur()
  const [admin, sekreter] = [await kisi('admin'), await kisi('sekreter')]
  const yol = `/api/v2/admin/user/${hesap('sekreter').id}`
  await admin.gonder(`${yol}/block`, { mesaj: 'İzindesiniz' })
  expect((await sekreter.gonder('/api/v2/klinik/me')).status).toBe(401)
  // A wrong password gets the plain 401, so the answer doesn't tell a stranger that the account is
  // blocked.
  expect((await gir('sekreter', 'yanlış')).status).toBe(401)
  const yanit = await gir('sekreter')
  expect([yanit.status, await yanit.json()]).toEqual([403, { blockMessage: 'İzindesiniz' }])
  await admin.gonder(`${yol}/unblock`)
  // The token from before the block works again: blocking refuses the session without discarding
  // it for good.
  expect((await sekreter.gonder('/api/v2/klinik/me')).status).toBe(200)

  const kendi = `/api/v2/admin/user/${hesap('admin').id}`
  // Admins can't block or delete the account they are signed in with, whatever their rights; the
  // secretary below fails for lack of rights, hence 403 there.
  for (const islem of ['block', 'sil']) expect((await admin.gonder(`${kendi}/${islem}`)).status).toBe(409)
  expect((await sekreter.gonder(`${kendi}/block`)).status).toBe(403)
})

it('a deleted account keeps its name on records and nothing else', async () => {
  const { depo, gir, kisi, hesap } = kur()
  const [admin, doktor] = [await kisi('admin'), await kisi('doktor')]
  const silinen = hesap('doktor')
  // Makes sure of the starting point: before the deletion, the assistant's account is tied to this
  // doctor.
  expect(hesap('asistan').hekimIdler).toContain(silinen.doktorId)
  expect((await admin.gonder(`/api/v2/admin/user/${silinen.id}/sil`)).status).toBe(200)
  expect((await doktor.gonder('/api/v2/klinik/me')).status).toBe(401)
  expect((await gir('doktor')).status).toBe(401)
  const liste = await admin.oku<Hesap[]>('/api/v2/admin/user/list')
  expect(liste.some((h) => h.id === silinen.id || h.hekimler.some((d) => d.id === silinen.id))).toBe(false)
  // The account is gone from the list, but its row stays in the store, where older records can
  // still find the name.
  expect(depo.kullanicilar.find((k) => k.id === silinen.id)?.name).toBe('İpek')
  // A note that nobody can read is not taken.
  const takip = await kisi('htb_manager')
  const not = { hastaId: 1005, kanal: 'hekim', icerik: 'Ölçüyü yeniler misiniz?' }
  expect((await takip.gonder('/api/v2/htb/onayli/not-ekle', not)).status).toBe(400)
  // The name to sign in with is free again.
  const govde = { ...YENI, email: 'doktor', roleAd: 'ROLE_SEKRETER' }
  expect((await admin.gonder('/api/v2/admin/user/ekle', govde)).status).toBe(200)
  expect((await gir('doktor', YENI.passHash)).status).toBe(200)
})

it('a role added here can be worked in; one that people hold keeps its name', async () => {
  const { kisi, hesap } = kur()
  const admin = await kisi('admin')
  const roller = () => admin.oku<RolTanimi[]>('/api/v2/admin/rol/list')
  const ekle = (ad: string) => admin.gonder('/api/v2/admin/rol/ekle', { ad, rolStr: 'Depo Sorumlusu' })
  expect((await ekle('ROLE_DEPO')).status).toBe(200)
  // The same name again is a conflict, 409; on the next line a name without the ROLE_ prefix is
  // malformed, 400.
  expect((await ekle('ROLE_DEPO')).status).toBe(409)
  expect((await ekle('DEPO')).status).toBe(400)
  const { id } = (await roller()).find((r) => r.ad === 'ROLE_DEPO')!

  const yol = `/api/v2/admin/user/${hesap('sekreter').id}`
  // Has to be read before the new role is given, as the session switches back to this one at the
  // end.
  const eskiRol = hesap('sekreter').aktifRolId
  await admin.gonder(`${yol}/rol`, { roleAd: 'ROLE_DEPO' })
  const sekreter = await kisi('sekreter')
  expect(await (await sekreter.gonder('/api/v2/klinik/me')).json()).toMatchObject({ role: { ad: 'ROLE_DEPO' } })
  // The new role can be worked in but carries no admin rights.
  expect((await sekreter.gonder('/api/v2/admin/rol/ekle', { ad: 'ROLE_X' })).status).toBe(403)
  expect((await roller()).find((r) => r.id === id)?.kullaniciSayisi).toBe(1)
  // While somebody holds the role, its ad is fixed; the next request keeps ad, changes only the
  // label rolStr and passes.
  expect((await admin.gonder(`/api/v2/admin/rol/${id}/guncelle`, { ad: 'ROLE_AMBAR' })).status).toBe(400)
  expect((await admin.gonder(`/api/v2/admin/rol/${id}/guncelle`, { ad: 'ROLE_DEPO', rolStr: 'Depocu' })).status).toBe(
    200,
  )
  expect((await admin.gonder(`/api/v2/admin/rol/${id}/sil`)).status).toBe(409)
  // The role can't be taken from the account while it is the active one.
  expect((await admin.gonder(`${yol}/rol-sil`, { roleId: id })).status).toBe(409)

  // The order matters: first the session leaves the role, then the account loses it, and only
  // then, with no holder left, can the role be deleted.
  await sekreter.gonder('/api/v2/session/rol-degistir', { roleId: eskiRol })
  await admin.gonder(`${yol}/rol-sil`, { roleId: id })
  expect((await admin.gonder(`/api/v2/admin/rol/${id}/sil`)).status).toBe(200)
})

it('branches given to a doctor’s account are where the doctor is offered', async () => {
  const { depo, kisi, hesap } = kur()
  const admin = await kisi('admin')
  const yol = `/api/v2/admin/user/${hesap('doktor').id}/subeler`
  // Refused because the active branch 1 isn't among the branches given.
  expect((await admin.gonder(yol, { subeIds: [2], aktifSubeId: 1 })).status).toBe(400)
  expect((await admin.gonder(yol, { subeIds: [2, 1], aktifSubeId: 2 })).status).toBe(200)
  // The doctor's own record takes over the account's branches, in the order sent.
  expect(depo.doktorlar.find((d) => d.id === 11)?.subeIdler).toEqual([2, 1])
  const doktor = await kisi('doktor')
  // A new sign-in starts at the active branch that was set, here 2.
  expect(await (await doktor.gonder('/api/v2/klinik/me')).json()).toMatchObject({ aktifSube: { id: 2 } })
})
