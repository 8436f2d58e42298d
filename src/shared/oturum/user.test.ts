import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { effectScope, type EffectScope } from 'vue'
import type { Doktor, Kullanici, Sube } from '../types'
import { sayfaAcici } from '../sayfa'
import { oturumuPaylas } from './oturum'
import { secimOku } from './secim'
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
  user.subeSec(sube(2))
  sessionStorage.setItem('ai_oncelik_sonuc', '{}')
  let yeni = yenidenYukle()
  expect([yeni.isLoggedIn, yeni.isAdmin, yeni.htbSubeIds]).toEqual([true, true, [12, 7]])

  yeni.logout()
  yeni = yenidenYukle()
  expect([yeni.isLoggedIn, yeni.user, yeni.htbSubeIds]).toEqual([false, null, []])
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

it('follows the other windows of the browser: a renewed token, another user, the sign-out', () => {
  const acilan: string[] = []
  sayfaAcici((adres) => acilan.push(adres))
  const user = useUser()
  user.setToken('t')
  user.setUser(kisi)
  pencere.run(oturumuPaylas)
  const baskaPencere = (anahtar: string, deger: string | null) => {
    if (deger === null) localStorage.removeItem(anahtar)
    else localStorage.setItem(anahtar, deger)
    window.dispatchEvent(Object.assign(new Event('storage'), { key: anahtar }))
  }
  baskaPencere('velmer_token', 'yeni')
  baskaPencere('velmer_user', JSON.stringify({ ...kisi, name: 'Nur' }))
  expect([user.token, acilan]).toEqual(['yeni', []])
  baskaPencere('velmer_user', JSON.stringify({ ...kisi, id: 2 }))
  baskaPencere('velmer_token', null)
  baskaPencere('velmer_token', 'ucuncu')
  expect([user.token, acilan]).toEqual([null, ['/', '/logout']])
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
