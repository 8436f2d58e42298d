import { afterEach, beforeEach, expect, it } from 'vitest'
import { dinlen, girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla, type Sunucu } from '../../../test/ekran'
import { sayfaAcici } from '../sayfa'
import { bitisNedeni, oturumuPaylas } from './oturum'
import { useUser } from './user'

let s: Sunucu
let acilan: string[]
beforeEach(() => {
  s = sunucuKur()
  acilan = []
  sayfaAcici((adres) => acilan.push(adres))
})
afterEach(() => sayfaAcici())

/** The same person switches the role in another window. */
async function baskaPencerede(rolAd: string) {
  const user = useUser()
  const role = s.depo.roller.find((r) => r.ad === rolAd)!
  localStorage.setItem('velmer_user', JSON.stringify({ ...user.user, role }))
  window.dispatchEvent(Object.assign(new Event('storage'), { key: 'velmer_user' }))
  await dinlen()
}

it('follows a role switched in another window, and leaves an area that is not the new role’s', async () => {
  await girisYap('cok_rol')
  oturumuPaylas()
  await sayfaAc('/klinik/sms')
  expect(sayfaMetni()).toContain('Orto Taşıma')
  await baskaPencerede('ROLE_SEKRETER')
  expect([sayfaMetni().includes('Orto Taşıma'), acilan]).toEqual([false, []])
  expect(document.querySelector('[title="Rol değiştir — Sekreter"]')).toBeTruthy()
  await baskaPencerede('ROLE_HTB_MANAGER')
  expect(acilan).toEqual(['/htb'])
})

it('takes over a role that was switched on another device with the next screen', async () => {
  await girisYap('cok_rol')
  const { router } = await sayfaAc('/klinik/sms')
  const kayit = s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'cok_rol')!
  const gec = async (rolAd: string, yol: string) => {
    kayit.aktifRolId = s.depo.roller.find((r) => r.ad === rolAd)!.id
    await router.push(yol)
    await dinlen()
  }
  await gec('ROLE_SEKRETER', '/klinik/randevular')
  expect([useUser().rolAd, acilan]).toEqual(['ROLE_SEKRETER', []])
  await gec('ROLE_HTB_MANAGER', '/klinik/sms')
  expect(acilan).toEqual(['/htb'])
})

it.each([
  ['ceo', '/ceo/analiz', '/ceo/analiz'],
  ['mudur', '/ceo/analiz', '/m/bildirimler'],
  ['mudur', '/klinik-sorumlu', '/klinik'],
  ['sekreter', '/lab', '/lab'],
])('%s who opens %s ends on %s', async (kim, yol, varis) => {
  await girisYap(kim)
  const { router } = await sayfaAc(yol)
  expect(router.currentRoute.value.path).toBe(varis)
})

it.each([
  ['ceo', '/ceo', '/login'],
  ['klinik_sorumlu', '/klinik-sorumlu/brifing', '/klinik-sorumlu/brifing'],
])('%s whom the server could not confirm on %s ends on %s', async (kim, yol, varis) => {
  await girisYap(kim)
  s.araya('klinik/me', { kopuk: true })
  const { router } = await sayfaAc(yol)
  expect(router.currentRoute.value.path).toBe(varis)
})

it('tells a user without any branch, instead of opening screens that can only fail', async () => {
  const user = await girisYap('labfreze')
  expect(user.user?.subeList).toEqual([])
  await sayfaAc('/klinik/implant')
  expect(sayfaMetni()).toContain('Hesabınıza tanımlı bir şube yok')
})

it('takes in what the administration changes about the branches, and keeps the branch chosen here', async () => {
  const user = await girisYap('mudur_sube', 2)
  const ayar = () => user.aktifSube?.ayarlar.tahsilat_kilit
  const sube = s.depo.subeler.find((x) => x.id === 2)!
  sube.ayarlar.tahsilat_kilit = 'off'
  const { router } = await sayfaAc('/klinik')
  expect([user.aktifSube?.id, ayar()]).toEqual([2, 'off'])
  sube.ayarlar.tahsilat_kilit = 'on'
  await router.push('/klinik/sms')
  await dinlen()
  expect([user.aktifSube?.id, ayar()]).toEqual([2, 'on'])
  // The branch was taken from the user.
  const kayit = s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'mudur_sube')!
  kayit.subeIdler = [1]
  await router.push('/klinik/randevular')
  await dinlen()
  expect(user.aktifSube?.id).toBe(1)
})

it('signs out after a rest in every window, and the sign-in page says why, once', async () => {
  const user = await girisYap('mudur')
  await sayfaAc('/klinik/sms')
  const sonEtkinlik = String(Date.now() - 420 * 60_000)
  window.dispatchEvent(Object.assign(new Event('storage'), { key: 'velmer_last_activity', newValue: sonEtkinlik }))
  await dinlen()
  await tikla('Tamam')
  expect([user.isLoggedIn, acilan]).toEqual([false, ['/login']])
  expect([bitisNedeni(), bitisNedeni()]).toEqual([expect.stringContaining('Uzun süredir işlem yapılmadığı'), ''])
})
