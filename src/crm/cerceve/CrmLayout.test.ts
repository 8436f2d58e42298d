/*
 * Covers the frame around the CRM screens: which menu rows a role sees, how a path gets its title,
 * whom the candidate search finds and where the theme is kept. The first two are plain function
 * tables. The others open the chat page as an agent, and the theme test opens it twice with the
 * user cleared in between.
 */
import { expect, it } from 'vitest'
import { ara, bul, dinlen, girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla } from '../../../test/ekran'
import { useUser } from '../../shared/oturum/user'
import { ekranBasligi, gorunenMenu } from '../menu'

it.each([
  ['ROLE_DIJITAL_MANAGER', 19],
  ['ROLE_DIJITAL_CONTROL', 12],
  ['ROLE_ADMIN', 10],
  ['ROLE_DIJITAL_USER', 9],
  ['ROLE_HTB_USER', 8],
])('%s sees %i menu rows', (rol, adet) => expect(gorunenMenu(rol)).toHaveLength(adet))

// A path below a screen keeps that screen's title, as /crm/prim/2 does. /crm/reklam-metrik begins
// with /crm/reklam but must not take its title, and an unknown path falls back to Dashboard.
it.each([
  ['/crm/leads', 'Leads'],
  ['/crm/randevu-monitor', 'Randevu Monitor'],
  ['/crm/prim/2', 'Prim'],
  ['/crm/reklam', 'Reklam Setleri'],
  ['/crm/reklam-metrik', 'Reklam'],
  ['/crm/baska', 'Dashboard'],
])('names %s "%s"', (yol, baslik) => expect(ekranBasligi(yol)).toBe(baslik))

it('finds an agent only the own candidates, by name or phone', async () => {
  const { depo } = sunucuKur()
  const { user } = await girisYap('dijital_user')
  // Both candidates get the same first name, so only their owner can keep the second out of the
  // result.
  const [kendi, baska] = [true, false].map((k) => depo.adaylar.find((a) => (a.sorumluId === user!.id) === k)!)
  Object.assign(kendi, { ad: 'Iğdır', soyad: 'Çiçek' })
  Object.assign(baska, { ad: 'Iğdır', soyad: 'Yabancı' })
  await sayfaAc('/crm/chat')
  await ara('Aday hasta ara', 'ığdır')
  expect(sayfaMetni()).toContain('Iğdır Çiçek')
  expect(sayfaMetni()).not.toContain('Yabancı')
  await ara('Aday hasta ara', `+90 ${kendi.telefon.slice(1)}`)
  expect(sayfaMetni()).toContain('Iğdır Çiçek')
})

it('keeps the theme by user, also for a session that began with a link', async () => {
  const sunucu = sunucuKur()
  const { user } = await girisYap('dijital_user')
  const anahtar = `crm_theme_${user!.id}`
  localStorage.setItem(anahtar, 'dark')
  useUser().setUser(null)
  await sayfaAc('/crm/chat')
  expect(document.body.dataset.theme).toBe('dark')
  await tikla('Açık tema')
  expect([document.body.dataset.theme, localStorage.getItem(anahtar)]).toEqual(['light', 'light'])

  useUser().setUser(null)
  sunucu.araya('/api/crm/me', { durum: 500 })
  // The click above stored light, so dark has to be written again; seeing it afterwards proves
  // that the stored value was read anew, even with the user request failing.
  localStorage.setItem(anahtar, 'dark')
  await sayfaAc('/crm/chat')
  await dinlen()
  expect(document.body.dataset.theme).toBe('dark')
  expect(bul('Dashboard')).toBeTruthy()
})
