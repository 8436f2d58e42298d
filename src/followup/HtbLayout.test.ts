/*
 * Checks that the menu of a role, the addresses it may open and the answers of the server agree,
 * and then walks through the screens as a user does. The first test calls htbMenusu and yolAcikMi
 * directly; the others set up a server, log somebody in and only then send requests or open a
 * page. Records that a test needs are put into depo before the page is opened.
 */
import { expect, it, test, vi } from 'vitest'
import { bul, dinlen, girisYap, istemci, sayfaAc, sayfaMetni, subeyeGec, sunucuKur, tikla } from '../../test/ekran'
import { hataDurumu } from '../shared/api'
import { htbMenusu, yolAcikMi } from './bolumler'

// Each row gives a role, the keys of its menu in their order, and addresses that are closed to it.
// Some addresses end in a slash, so that a slash at the end can't open a closed part.
test.each([
  [
    'ROLE_HTB_KESIN',
    'gorevlerim kesinlesmemis kesinlesmemise-cekilenler gunsonu anket-komuta bildirimler duzeltme',
    '/htb /htb/ /htb/onayli /htb/degerlendirme /htb/tahsilat-takip',
  ],
  [
    'ROLE_HTB_DEGERLENDIRME',
    'gorevlerim degerlendirme gunsonu bildirimler',
    '/htb /htb/kesinlesmemis /htb/kesinlesmemise-cekilenler/ /htb/duzeltme',
  ],
  [
    'ROLE_HTB_ONAYLI',
    'gorevlerim onayli kesinlesmemise-cekilenler gunsonu anket-komuta bildirimler duzeltme sorun-bildirim tahsilat akis-suresi gelen-olculer',
    '/htb/kesinlesmemis/ /htb/degerlendirme',
  ],
  ['ROLE_SEKRETER', '', '/htb /htb/anket-komuta'],
])('%s sees its parts, and no others by their address', (rol, menu, kapali) => {
  expect(
    htbMenusu(rol, '/htb')
      .map((s) => s.key)
      .join(' '),
  ).toBe(menu)
  // The address stands on both sides so that a failure names it.
  for (const yol of kapali.split(' ')) expect([yol, yolAcikMi(rol, yol)]).toEqual([yol, false])
  // These two are open to all four roles, even to ROLE_SEKRETER, whose menu is empty: an address
  // can be open without a menu entry.
  expect([yolAcikMi(rol, '/htb/gorevlerim'), yolAcikMi(rol, '/htb/anket-nps')]).toEqual([true, true])
})

it('the server admits to each part the roles that have it in their menu', async () => {
  sunucuKur()
  // One body serves all the requests below, so it holds a date range as well as a month and year.
  const DONEM = { subeId: 1, basTar: '2026-06-01', bitTar: '2026-06-15', ay: 6, yil: 2026 }
  const BOLUMLER = {
    '/htb': 'htb/onayli/list',
    '/htb/kesinlesmemis': 'htb/kesinlesmemis/list',
    '/htb/degerlendirme': 'htb/degerlendirme/list',
    '/htb/kesinlesmemise-cekilenler': 'klinik/kesinlesmemise-cekilenler',
    '/htb/anket-komuta': 'htb/anket-oto/komuta',
    '/htb/anket-nps': 'htb/anket-oto/nps-rapor',
    '/htb/duzeltme': 'klinik/duzeltme/list',
    '/htb/sorun-bildirim': 'klinik/sikayet/list',
    '/htb/tahsilat-takip': 'klinik/tahsilat/rom-hedef-onayla',
    '/htb/akis-suresi': 'lab/akis/ozet',
    '/htb/gelen-olculer': 'lab/olcu/ozet',
  }
  for (const kim of ['htb_user', 'htb_manager', 'htb_onayli', 'htb_kesin', 'htb_degerlendirme']) {
    const { rolAd } = await girisYap(kim, 1)
    for (const [yol, adres] of Object.entries(BOLUMLER)) {
      // hataDurumu turns a refused request into its status, so a 403 is compared like a 200
      // instead of ending the test.
      const durum = await istemci.post(`/api/v2/${adres}`, DONEM).then((y) => y.status, hataDurumu)
      expect([kim, yol, durum]).toEqual([kim, yol, yolAcikMi(rolAd, yol) ? 200 : 403])
    }
  }
})

it('leads from the menu to every survey screen', async () => {
  sunucuKur()
  await girisYap('htb_user', 1)
  const { router } = await sayfaAc('/htb/gorevlerim')
  await tikla('Anket Komuta')
  for (const [ad, baslik] of [
    ['📩 Anket Gönder', 'Ortodonti hastaları hariç'],
    ['📊 Kesinleşmemiş', 'Anket Otomasyon Raporu'],
    ['🌿 Süreç', 'Süreç Geri Bildirimi'],
    ['📈 NPS', 'NPS / Memnuniyet'],
    ['🎛️ Komuta', 'tek görünüm'],
  ]) {
    await tikla(ad)
    await vi.waitFor(() => expect(sayfaMetni()).toContain(baslik))
    // The path changes with each survey screen, yet the menu must keep the same entry marked.
    expect(htbMenusu('ROLE_HTB_USER', router.currentRoute.value.path).find((s) => s.aktif)?.key).toBe('anket-komuta')
  }
})

it('leads from a closed part to the tasks, and reminds of those due at the active branch', async () => {
  const { depo } = sunucuKur()
  const hasta = (subeId: number) => depo.hastalar.find((h) => h.subeId === subeId && !h.silindi)!
  const gorev = (subeId: number, hedefTarih: string, baslik: string) => ({
    id: depo.yeniId(),
    hastaId: hasta(subeId).id,
    bolge: 'ONAYLI' as const,
    baslik,
    hedefTarih,
    aciklama: null,
    durum: 'ACIK' as const,
    tamamlanmaTarih: null,
    sonucNotu: null,
  })
  // The clock stands at 15 June: of branch 1 yesterday's and today's tasks are due and tomorrow's
  // is not, which makes 2. Branch 2 has two due tasks as well.
  depo.htbGorevler = [
    gorev(1, '2026-06-14', 'Dünkü'),
    gorev(1, '2026-06-15', 'Bugünkü'),
    gorev(1, '2026-06-16', 'Yarınki'),
    gorev(2, '2026-06-14', 'Öteki şubenin'),
    gorev(2, '2026-06-15', 'Öteki şubenin ikincisi'),
  ]
  await girisYap('htb_kesin', 1)
  const { router } = await sayfaAc('/htb')
  // The bare address is closed to this role, so the router ends at the tasks.
  expect(router.currentRoute.value.path).toBe('/htb/gorevlerim')
  expect(bul('Gün Sonu').textContent).toContain('2')

  await tikla('2 görev vakti geldi')
  const menu = bul('Bugünkü görevler', '[role=dialog]').textContent
  expect(menu).toContain('14.06.2026 · geçti')
  // Today's task is due but not late, so its date must not be followed by the word for overdue.
  expect(menu).toMatch(/15\.06\.2026(?! · geçti)/)
  expect(menu).not.toMatch(/Yarınki|Öteki/)
  await tikla('📝 Hasta Notu Ekle')
  expect(sayfaMetni()).toContain(`📝 Notlar — ${hasta(1).ad} ${hasta(1).soyad}`)
  await tikla('Kapat')
  await subeyeGec(2)
  await dinlen()
  await tikla('Gün Sonu')
  // The list below follows what is done from the reminder.
  await tikla('2 görev vakti geldi')
  await tikla('📝 Hasta Notu Ekle')
  await tikla('📌 Görev / Hatırlatma')
  await tikla('Bitir')
  await tikla('Tamam')
  // One of the two tasks was finished in the patient's notes, so the list behind the dialogs must
  // have shrunk to one row.
  await vi.waitFor(() => expect(document.querySelectorAll('main tbody tr')).toHaveLength(1))
  await tikla('Kapat')
  await tikla('Kapat')
  await tikla('✓ Tamamla')
  await tikla('Tamamla')
  await vi.waitFor(() => expect(bul('Bekleyen görev yok')).toBeTruthy())
})
