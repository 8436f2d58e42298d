/*
 * Tests the rating of control points on its own, then the clinic supervisor's page with its month
 * table, branch tabs and day panel. Each page test starts from a fresh server and sign-in, and
 * alters answers or stored data before the step that asks for them. The digit in a tab is the
 * branch's number of open blocking points.
 */
import { beforeEach, expect, it } from 'vitest'
import { bul, dinlen, girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla, yaz, type Sunucu } from '../../../test/ekran'
import { kontrolDurumu } from './kontrol'

// The count is decisive: three cases make even an OK point a warning, and a blocker without cases
// is clean.
it.each([
  ['OK', 3, 'uyari'],
  ['BLOCKER', 0, 'temiz'],
  ['BLOCKER', 2, 'blocker'],
] as const)('takes a %s point with %s cases for %s', (severity, count, durum) =>
  expect(kontrolDurumu({ severity, count })).toBe(durum),
)

let s: Sunucu
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('klinik_sorumlu')
})
const sekme = (ad: string) => bul(ad, '[role=tab]')

it('shows the month, and of each branch the day that was asked for last', async () => {
  await sayfaAc('/klinik-sorumlu')
  expect(sayfaMetni()).toMatch(/01\.06\.2026 – 15\.06\.2026/)
  expect(sayfaMetni()).toContain('Şube gün sonunu gönderemez: 1 kontrol noktası açık.')
  expect(sekme('Velmer Kadıköy').textContent).toMatch(/1/)

  // Holds the answer for the next branch back until `birak` is called. The promise runs its
  // function at once, so `birak` is already the real release when the click follows.
  let birak = () => {}
  s.araya('gunsonu/ozet', { bekle: new Promise<void>((coz) => (birak = coz)) })
  sekme('Velmer Şişli').click()
  await dinlen()
  expect(sayfaMetni()).not.toContain('Günün Durumu')
  await tikla('Velmer Kadıköy', '[role=tab]')
  await yaz('Gün', '2026-06-05')
  // The late answer arrives after another branch and day were chosen, and must neither replace the
  // panel nor mark its own tab.
  birak()
  await dinlen()
  expect(sayfaMetni()).toContain('Günün Durumu — Velmer Kadıköy ✓ Onaylandı')
  // The answer for the other branch came too late to count.
  expect(sekme('Velmer Şişli').textContent).not.toMatch(/\d/)
  // The mark follows the day asked for last: 5 June is approved, so the 1 seen before is gone.
  expect(sekme('Velmer Kadıköy').textContent).not.toMatch(/\d/)
})

it('tells a refused branch from one that could not be read, and keeps the other’s mark', async () => {
  await sayfaAc('/klinik-sorumlu')
  s.araya('gunsonu/ozet', { durum: 403, metin: 'Olmaz' })
  await tikla('Velmer Şişli', '[role=tab]')
  expect(sayfaMetni()).toContain('Bu şubenin gün verisine erişim yetkiniz yok.')
  expect(sayfaMetni()).not.toContain('Günün Durumu')
  // A refusal for one branch says nothing about the other, whose mark must survive.
  expect(sekme('Velmer Kadıköy').textContent).toMatch(/1/)
  s.araya('gunsonu/ozet', { durum: 500 })
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('Gün verisi alınamadı.')
})

it('takes a month without a list of branches for an empty one', async () => {
  // The list is null rather than empty; the page must show its empty text and still go on to the
  // day panel.
  s.araya('nabiz/aylik', { durum: 200, metin: '{"basTar":"01.06.2026","satirlar":null}' })
  await sayfaAc('/klinik-sorumlu')
  expect(sayfaMetni()).toMatch(/01\.06\.2026 –.*Kayıt bulunamadı.*Günün Durumu/)
})

it('asks for no day when there is no branch', async () => {
  // Emptied in the store after sign-in but before the page opens, so the page loads with no branch
  // to choose.
  s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'klinik_sorumlu')!.subeIdler = []
  await sayfaAc('/klinik-sorumlu')
  expect(sayfaMetni()).toContain('Kontrol Alanları')
  expect(s.istekler.filter((i) => i.includes('gunsonu/ozet'))).toEqual([])
})
