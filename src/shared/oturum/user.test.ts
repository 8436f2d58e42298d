import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import type { Doktor, Kullanici, Sube } from '../types'
import { sekmeDepo, yerelDepo } from '../depo'
import { sayfaAcici } from '../sayfa'
import { oturumuPaylas } from './oturum'
import { secimOku, secimYaz } from './secim'
import { useUser } from './user'

const sube = (id: number): Sube => ({ id, ad: `Şube ${id}`, rumuz: `S${id}`, tip: '1', ayarlar: {} })
const kisi: Kullanici = {
  id: 1,
  name: 'İrem',
  lastName: 'Işık',
  role: { id: 2, ad: 'ROLE_ADMIN' },
  subeList: [sube(1), sube(2)],
}
const doktor = (id: number) => ({ id, ad: 'A', soyad: 'B', adSoyad: 'A B' }) as Doktor
const yenidenYukle = () => {
  setActivePinia(createPinia())
  return useUser()
}
let pencere: EffectScope
beforeEach(() => {
  setActivePinia(createPinia())
  pencere = effectScope()
})
afterEach(() => {
  pencere.stop()
  sayfaAcici()
})

it('survives a reload, and forgets everything of the session at logout', () => {
  const user = useUser()
  user.setToken('t')
  user.setUser(kisi)
  user.setHtbSubeIds(['12', '0', 'x', 7])
  secimYaz('htbCoklu', '1')
  user.subeSec(sube(2))
  sessionStorage.setItem('ai_oncelik_sonuc', '{}')
  let yeni = yenidenYukle()
  expect([yeni.isLoggedIn, yeni.isAdmin, yeni.htbSubeIds]).toEqual([true, true, [12, 7]])

  yeni.logout()
  yeni = yenidenYukle()
  expect([yeni.isLoggedIn, yeni.user, yeni.htbSubeIds, secimOku('htbCoklu')]).toEqual([false, null, [], ''])
  expect(localStorage.getItem('velmer_klinik_sube_id')).toBe('2')
  expect(sessionStorage.getItem('ai_oncelik_sonuc')).toBeNull()
})

it('treats unreadable storage as absent', () => {
  localStorage.setItem('velmer_user', '{bozuk')
  localStorage.setItem('velmer_htb_sube_ids', '{"a":1}')
  const user = yenidenYukle()
  expect([user.user, user.htbSubeIds, user.isAdmin]).toEqual([null, [], false])
})

it('drops the chosen doctor when the new branch does not have it', () => {
  const user = useUser()
  user.setSelectedDoktor(doktor(5))
  user.setSubeDoktorList([doktor(5), doktor(6)])
  expect(user.selectedDoktor?.id).toBe(5)
  user.setSubeDoktorList([doktor(6)])
  expect(user.selectedDoktor).toBeNull()
  expect(localStorage.getItem('velmer_klinik_selected_doktor_id')).toBe('5')
})

it('keeps the branch chosen last, wherever it was chosen, when the server sends the record anew', () => {
  const user = useUser()
  user.setUser({ ...kisi, aktifSube: sube(1) })
  user.subeSec(sube(2))
  user.setUser({ ...kisi, aktifSube: sube(1) })
  expect(user.subeyiYerlestir()).toBe(true)
  expect(user.aktifSube?.id).toBe(2)

  localStorage.clear()
  sessionStorage.clear()
  user.setUser(kisi)
  expect(user.subeyiYerlestir()).toBe(false)
  user.setUser({ ...kisi, subeList: [sube(9)] })
  expect(user.subeyiYerlestir()).toBe(true)
  expect(user.aktifSube?.id).toBe(9)
})

it('goes on with what this window works on, whatever another one chooses, until the sign-out', () => {
  const baslat = () => {
    const user = yenidenYukle()
    const yuklenince = user.aktifSube?.id
    user.subeyiYerlestir()
    return [yuklenince, user.aktifSube?.id, user.htbSubeIds, secimOku('doktor')]
  }
  const user = useUser()
  user.setUser(kisi)
  user.subeSec(sube(1))
  user.setHtbSubeIds([1])
  const baskaPencere = () => {
    localStorage.setItem('velmer_user', JSON.stringify({ ...kisi, aktifSube: sube(2) }))
    localStorage.setItem('velmer_klinik_sube_id', '2')
    localStorage.setItem('velmer_htb_sube_ids', '[2,1]')
    localStorage.setItem('velmer_klinik_selected_doktor_id', '5')
  }
  // No doctor is a choice too.
  expect(baslat()).toEqual([1, 1, [1], ''])
  baskaPencere()
  expect(baslat()).toEqual([1, 1, [1], ''])
  useUser().logout()
  baskaPencere()
  expect(baslat()).toEqual([2, 2, [2, 1], '5'])
})

it('leaves what is opened from a used window the choices of that one, whatever another has chosen since', () => {
  const user = useUser()
  user.setToken('t')
  user.setUser(kisi)
  pencere.run(oturumuPaylas)
  user.subeSec(sube(1))
  user.setSelectedDoktor(doktor(5))
  const odak = vi.spyOn(document, 'hasFocus').mockReturnValue(false)
  localStorage.setItem('velmer_klinik_sube_id', '2')
  localStorage.setItem('velmer_klinik_selected_doktor_id', '6')
  // What a window in the background comes to by itself.
  user.setSelectedDoktor(doktor(7))
  const acilan = () => {
    const burada = { ...sessionStorage }
    sessionStorage.clear()
    const secimler = [yenidenYukle().aktifSube?.id, secimOku('doktor')]
    Object.assign(sessionStorage, burada)
    return secimler
  }
  expect(acilan()).toEqual([2, '6'])
  window.dispatchEvent(new Event('pointerdown'))
  expect(acilan()).toEqual([1, '7'])
  // The follow-up unit's frame has a choice of its own.
  user.setUser({ ...kisi, aktifSube: sube(2) })
  window.dispatchEvent(new Event('keydown'))
  expect([acilan()[0], yenidenYukle().aktifSube?.id]).toEqual([2, 1])

  // The pocket app only shows what it began with, and leaves the choices of the other windows alone.
  sessionStorage.clear()
  localStorage.setItem('velmer_lab_sube_id', '2')
  localStorage.setItem('velmer_klinik_sube_id', '2')
  yenidenYukle().setToken('t')
  useUser().subeyiYerlestir(true)
  const kalan = () => ['lab_sube', 'klinik_sube'].map((ad) => localStorage.getItem(`velmer_${ad}_id`))
  localStorage.setItem('velmer_lab_sube_id', '3')
  localStorage.setItem('velmer_klinik_sube_id', '1')
  window.dispatchEvent(new Event('pointerdown'))
  expect(kalan()).toEqual(['3', '1'])
  // On the desktop the branch is worked on, whoever chose it. What was taken off is a choice too.
  useUser().subeyiYerlestir()
  useUser().setSelectedDoktor(null)
  window.dispatchEvent(new Event('pointerdown'))
  expect(kalan()).toEqual(['3', '2'])
  expect(localStorage.getItem('velmer_klinik_selected_doktor_id')).toBeNull()
  odak.mockRestore()
})

const jeton = (sub: string, iat = 1) => `x.${btoa(JSON.stringify({ sub, iat }))}.y`

it.each([
  ['a renewed token', jeton('1', 2), jeton('1', 2), []],
  ['another user', jeton('2'), null, ['/']],
  ['the sign-out', null, null, ['/logout']],
])('follows the other windows of the browser: %s', (_ad, gelen, kalan, adresler) => {
  const acilan: string[] = []
  sayfaAcici((adres) => acilan.push(adres))
  const user = useUser()
  user.setToken(jeton('1'))
  user.setUser(kisi)
  pencere.run(oturumuPaylas)
  if (gelen) localStorage.setItem('velmer_token', gelen)
  else localStorage.removeItem('velmer_token')
  window.dispatchEvent(Object.assign(new Event('storage'), { key: 'velmer_token' }))
  expect([user.token, !!user.user, acilan]).toEqual([kalan, !!kalan, adresler])
  // The session that has begun there is not this window's to end.
  expect(localStorage.getItem('velmer_token')).toBe(gelen)
})

it('keeps nothing of one user for the next, who signs in here or while the tab was asleep', () => {
  const kalan = () => [sessionStorage.getItem('ai_oncelik_sonuc'), secimOku('hekim')]
  const calis = () => {
    const user = yenidenYukle()
    user.setToken(jeton('1'))
    user.setUser(kisi)
    secimYaz('hekim', 11)
    localStorage.removeItem('velmer_klinik_hekim_id')
    sessionStorage.setItem('ai_oncelik_sonuc', '{}')
    return user
  }
  calis()
  yenidenYukle().setToken(jeton('1', 2))
  expect([useUser().user?.id, ...kalan()]).toEqual([1, '{}', '11'])
  // The other windows would take a moment without any token for a sign-out, and end the session that begins here.
  const silinen = vi.spyOn(yerelDepo, 'removeItem')
  useUser().setToken(jeton('2'))
  expect(silinen.mock.calls.flat()).toContain('velmer_user')
  expect(silinen.mock.calls.flat()).not.toContain('velmer_token')
  silinen.mockRestore()
  expect([useUser().user, ...kalan()]).toEqual([null, null, ''])

  calis()
  localStorage.setItem('velmer_token', jeton('2'))
  yenidenYukle()
  expect(kalan()).toEqual([null, ''])
})

it.each(['forbidden', 'full'])('goes on in this window when the browser’s storage is %s', (nasil) => {
  localStorage.setItem('velmer_klinik_sube_id', '1')
  const reddet = () => {
    throw new DOMException('')
  }
  const kapali = (['localStorage', 'sessionStorage'] as const).map((ad) => {
    const asil = window[ad]
    const dolu = { ...asil, getItem: asil.getItem.bind(asil), removeItem: asil.removeItem.bind(asil), setItem: reddet }
    return vi.spyOn(window, ad, 'get').mockImplementation(() => (nasil === 'full' ? dolu : reddet()))
  })
  const user = yenidenYukle()
  user.setToken(jeton('1'))
  user.setUser(kisi)
  user.subeSec(sube(2))
  expect([user.isLoggedIn, user.aktifSube?.id, yenidenYukle().aktifSube?.id]).toEqual([true, 2, 2])
  useUser().logout()
  expect(yenidenYukle().isLoggedIn).toBe(false)
  for (const depo of kapali) depo.mockRestore()
  // The next page asks again, rather than go on with a branch that was left.
  expect(localStorage.getItem('velmer_klinik_sube_id')).toBe(nasil === 'full' ? null : '1')
  yerelDepo.clear()
  sekmeDepo.clear()
})

it('keeps a page from before the sign-out unseen when "back" brings it out of the browser’s memory', () => {
  const acilan: string[] = []
  sayfaAcici((adres) => acilan.push(adres))
  useUser().setToken('t')
  pencere.run(oturumuPaylas)
  const geri = () => {
    window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
    return [document.body.hidden, acilan.length]
  }
  expect(geri()).toEqual([false, 0])
  localStorage.removeItem('velmer_token')
  expect(geri()).toEqual([true, 1])
  document.body.hidden = false
})
