/*
 * Opens the dashboard against a test server and checks what the page says for an agent, a manager
 * and control. Each test sets up the server first, then logs in, then opens the page. Answers
 * changed through araya must be in place before the request they are meant for, so some are set
 * before ac and others between two presses.
 */
import { expect, test, vi } from 'vitest'
import { ac, dinlen, girisYap, istemci, sayfaMetni, sec, sunucuKur, tikla } from '../../../test/ekran'
import Dashboard from './Dashboard.vue'

test('what could not be loaded is neither "no appointment" nor "no ladder"', async () => {
  const s = sunucuKur()
  await girisYap('dijital_user')
  s.araya('randevu/list', { durum: 500 })
  s.araya('prim/skala', { durum: 500 })
  s.araya('performans/ozet', { durum: 500 })
  await ac(Dashboard)
  expect(sayfaMetni()).toContain('Veri yüklenemedi.')
  expect(sayfaMetni()).toContain('Bugün — randevu')
  // A failed request must not read like an empty answer, so the texts for "none" have to be absent
  // while the heading stays.
  expect(sayfaMetni()).not.toContain('Bugün için randevu yok.')
  expect(sayfaMetni()).not.toContain('Prim skalası tanımlı değil.')
  expect(sayfaMetni()).not.toContain('Aranmayan Lead')
})

test('the bonus is shown also without the ladder that it comes of', async () => {
  const s = sunucuKur()
  await girisYap('dijital_user')
  // Only the sums of the branch are given, no steps. They read in Turkish notation: 1250 as 1.250
  // and 1.25 as 1,25.
  const sube = { sube: { id: 1, rumuz: 'KDK' }, prim: 1250, sonrakiKalan: 900, sonrakiOran: 1.25 }
  s.araya('prim/skala', { durum: 200, metin: JSON.stringify({ genelPrim: 1250, subeler: [sube] }) })
  await ac(Dashboard)
  expect(sayfaMetni()).toContain('1.250 ₺')
  expect(sayfaMetni()).toContain('900 ₺ → %1,25')
})

test('an arrival is stored, and taken back when it is refused', async () => {
  const s = sunucuKur()
  const { user } = await girisYap('dijital_user')
  const randevu = s.depo.crmRandevular.find((r) => r.durum === 'B')!
  // Appointment and candidate both go to the logged-in agent, so that the page has this row to
  // press.
  Object.assign(randevu, {
    sorumluId: user!.id,
    baslamaTarih: '2026-06-15 17:45:00',
    bitisTarih: '2026-06-15 18:00:00',
  })
  s.depo.adaylar.find((a) => a.id === randevu.adayId)!.sorumluId = user!.id
  const { ad, soyad } = s.depo.adaylar.find((a) => a.id === randevu.adayId)!
  const gelis = `${ad} ${soyad}: geliş`
  const post = vi.spyOn(istemci, 'post')
  await ac(Dashboard)
  // The server knows whose work an agent may see.
  expect(post).toHaveBeenCalledTimes(5)
  expect(JSON.stringify(post.mock.calls)).not.toContain('sorumluId')
  // Ends the count here, as the presses below send requests of their own.
  post.mockRestore()
  await sec(gelis, '✓ Geldi')
  expect(randevu.durum).toBe('R')
  s.araya('randevu/durum', { durum: 500 })
  await sec(gelis, '✕ Gelmedi')
  expect(sayfaMetni()).toContain('Geliş durumu güncellenemedi.')
  expect(randevu.durum).toBe('R')
})

test('a manager chooses an agent first; a late answer for another one stays away; control sees no money', async () => {
  const s = sunucuKur()
  await girisYap('dijital_manager')
  await ac(Dashboard)
  expect(s.istekler.filter((i) => i.includes('performans'))).toEqual([])
  expect(sayfaMetni()).toContain('İncelemek için yukarıdan bir sorumlu seçin')
  let birak = () => {}
  // The executor runs at once, so birak is already the real release when the first agent is
  // pressed.
  s.araya('prim-ozet', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await tikla('Aslı Güneş')
  await tikla('Berk Aydın')
  const berk = sayfaMetni()
  birak()
  await dinlen()
  // The first agent's answer arrives only now and must leave the second agent's page word for word
  // the same.
  expect(sayfaMetni()).toBe(berk)

  // The page is not opened again by the test; the new login alone has to change what it shows.
  await girisYap('dijital_control')
  await dinlen()
  expect(sayfaMetni()).toContain('Aktivite')
  expect(sayfaMetni()).not.toContain('İçeri Giren')
})
