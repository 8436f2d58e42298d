/*
 * Mounts the patient card, bare, inside its page or inside its dialog, against a test server and
 * checks what the user sees next to what the server's store holds. Each test that shows the card
 * first sets up the server, then signs in with a role, and only then mounts, because the role
 * decides what may be loaded and pressed. Tests with a router also check where the user ends up.
 * The tab rules per role are checked on their own, without any page.
 */
import { mount, type VueWrapper } from '@vue/test-utils'
import { expect, it } from 'vitest'
import { nextTick } from 'vue'
import { ac, bul, dinlen, girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla } from '../../../test/ekran'
import { surecYaz } from '../../../server/patient/surec'
import { useAlert } from '../../shared/pencere/useAlert'
import { hastaNavigationGuard, type HastaNavigationGuard } from './gezinmeKilidi'
import Hasta from './Hasta.vue'
import HastaCore from './HastaCore.vue'
import HastaModal from './HastaModal.vue'
import { rolunSekmeleri } from './sekmeler'

it.each([
  ['ROLE_SEKRETER', 12, ['plan-ekle', 'multi-eslestir', 'htb-gorev']],
  ['ROLE_DOKTOR', 13, ['plan-onay', 'htb-gorev']],
  ['ROLE_ADMIN', 14, ['htb-gorev', 'htb-bildirim']],
  ['ROLE_HTB_USER', 14, ['multi-eslestir', 'lab-olcu']],
])('%s sees %i tabs', (rol, adet, gizli) => {
  // The count fixes how many tabs a role has, so a tab added for everyone changes each row.
  // Filtering for the hidden keys and comparing with an empty list makes a failure name the tabs
  // that leaked through.
  const keyler = rolunSekmeleri(rol).map((s) => s.key)
  expect(keyler).toHaveLength(adet)
  expect(keyler.filter((k) => gizli.includes(k))).toEqual([])
})

it('shows the patient it was asked for last, whichever answer comes late', async () => {
  const s = sunucuKur()
  await girisYap('sekreter')
  // The promise's executor runs at once, so `coz` already is the real resolver when the card is
  // mounted and asks for 1002.
  let coz = () => {}
  s.araya('/hasta/1002', { bekle: new Promise<void>((c) => (coz = c)) })
  const w = mount(HastaCore, { props: { hastaId: 1002 }, attachTo: document.body })
  // The patient changes while the answer for 1002 is still held back. 1003 is therefore answered
  // first, and `coz()` then lets the outdated answer arrive last.
  await w.setProps({ hastaId: 1003 })
  await dinlen()
  coz()
  await dinlen()
  const [eski, yeni] = [1002, 1003].map((id) => s.depo.hastalar.find((h) => h.id === id)!)
  expect(w.find('h1').text()).toBe(`${yeni.ad} ${yeni.soyad}`)
  // Also guards the test data: if both patients had the same name, the line above would prove
  // nothing.
  expect(w.find('h1').text()).not.toBe(`${eski.ad} ${eski.soyad}`)
})

it('refuses a patient of a foreign branch, and tells it in place of the card', async () => {
  sunucuKur()
  await girisYap('sekreter')
  await ac(HastaCore, { hastaId: 2001 })
  expect(sayfaMetni()).toContain('Bu hastanın şubesi için yetkiniz yok')
})

it('can be tried again when the patient could not be loaded', async () => {
  const { araya, istekler } = sunucuKur()
  await girisYap('sekreter')
  // The header's notes are asked for first.
  for (let i = 0; i < 2; i++) araya('/hasta/1003', { kopuk: true })
  await ac(HastaCore, { hastaId: 1003 })
  expect(sayfaMetni()).toContain('Hasta yüklenemedi.')
  // Some servers name the branch by its record only.
  araya('/hasta/1003', { durum: 200, metin: '{"id":1003,"ad":"ADA","soyad":"KAYA","sube":{"id":1}}' })
  await tikla('Tekrar dene')
  expect(bul('Bilgiler').getAttribute('aria-selected')).toBe('true')
  // Opening this tab needs the doctors of the patient's branch. The answer above has no `subeId`,
  // so the 1 in the request can only come from `sube.id`.
  await tikla('Onaylı Ted.', '[role=tab]')
  expect(istekler).toContain('GET /api/v2/klinik/doktor/sube/1')
})

it('deletes after a question, for managers only', async () => {
  const s = sunucuKur()
  await girisYap('mudur')
  const { router } = await sayfaAc('/klinik/hasta/1005')
  await tikla('Hastayı Sil')
  await tikla('Vazgeç')
  expect(s.depo.hastalar.find((h) => h.id === 1005)?.silindi).toBeUndefined()
  // The server carries out the deletion and only its answer is lost. The card must still find out
  // that the patient is gone, report success and leave.
  s.araya('1005/sil', { kopuk: 'yanit' })
  await tikla('Hastayı Sil')
  await tikla('Sil')
  expect(s.depo.hastalar.find((h) => h.id === 1005)?.silindi).toBe(true)
  expect(router.currentRoute.value.path).toBe('/klinik/')
  // Comparing the whole list also shows that no error message appeared beside the success.
  expect(useAlert().toastlar.value.map((t) => t.msg)).toEqual(['Hasta silindi.'])
})

/** The wrapper's guard, as a tab beneath it finds it. */
const kilidiAl = (w: VueWrapper): HastaNavigationGuard =>
  (w.findComponent(HastaCore).vm.$ as unknown as { provides: Record<symbol, HastaNavigationGuard> }).provides[
    hastaNavigationGuard as symbol
  ]

it('holds the user on the page: tabs, links and another patient are refused', async () => {
  sunucuKur()
  await girisYap('sekreter')
  const { w, router } = await sayfaAc('/klinik/hasta/1003')
  expect(w.findComponent(Hasta).exists()).toBe(true)
  const kilit = kilidiAl(w)
  // The guard is reactive and is changed in place, as a tab would do it. Replacing the object
  // would not reach those who had already injected it.
  Object.assign(kilit, { blocked: true, reason: 'Kalan borç plana eklenmedi' })
  await nextTick()
  await tikla('Foto')
  expect(sayfaMetni()).toContain('Kalan borç plana eklenmedi')
  expect(bul('Bilgiler').getAttribute('aria-selected')).toBe('true')
  // The first address only changes the patient, the second leaves the card altogether. Both must
  // be held.
  for (const yol of ['/klinik/hasta/1004', '/klinik/sms']) {
    await router.push(yol)
    expect(router.currentRoute.value.path).toBe('/klinik/hasta/1003')
  }
  kilit.blocked = false
  // The same address that was refused above now passes, so it was the guard that held it.
  await router.push('/klinik/hasta/1004')
  expect(router.currentRoute.value.path).toBe('/klinik/hasta/1004')
})

it('can not be closed as a dialog while it is held, and starts free the next time', async () => {
  sunucuKur()
  await girisYap('sekreter')
  const { w } = await ac(HastaModal, { modelValue: true, hastaId: 1003 })
  const kilit = kilidiAl(w)
  kilit.blocked = true
  await nextTick()
  const modal = w.findComponent(HastaModal)
  bul('Kapat').click()
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }))
  // Neither the button nor the Escape key may even ask the parent to close, since the parent owns
  // `modelValue`.
  expect(modal.emitted('update:modelValue')).toBeUndefined()
  kilit.blocked = false
  await nextTick()
  bul('Kapat').click()
  expect(modal.emitted('update:modelValue')).toEqual([[false]])
})

it('shows on its first tab and among the appointments what has happened meanwhile', async () => {
  const { depo } = sunucuKur()
  await girisYap('sekreter')
  await ac(HastaCore, { hastaId: 1003 })
  await tikla('Randevu', '[role=tab]')
  // Written straight into the store while another tab is open, so the card can learn of it only by
  // asking the server again when the first tab is shown.
  surecYaz(depo, { hastaId: 1003, olay: 'PLAN_GERI_CEKILDI' })
  await tikla('Bilgiler', '[role=tab]')
  expect(sayfaMetni()).toContain('Plan Onayı Geri Çekildi')
  depo.randevular.find((r) => r.hastaId === 1003)!.aciklama = 'Telefonda değişti'
  await tikla('Randevu', '[role=tab]')
  expect(sayfaMetni()).toContain('Telefonda değişti')
})
