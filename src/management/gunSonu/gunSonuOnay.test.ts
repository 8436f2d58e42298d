/*
 * Drives the approval page as a signed-in CEO against a fresh simulated server for each test. The
 * helpers read the page by section heading, while `kapanis` reaches into the server's store, so a
 * test can compare what is shown with what is stored. Failures are planted with `s.araya` just
 * before the step that should meet them.
 */
import { beforeEach, expect, it } from 'vitest'
import {
  alan,
  bul,
  dinlen,
  girisYap,
  sayfaAc,
  sayfaMetni,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'

let s: Sunucu
const bolum = (baslik: string) =>
  [...document.querySelectorAll('section')].find((b) => b.querySelector('h2')?.textContent.includes(baslik))!
const subeleri = (baslik: string) => [...bolum(baslik).querySelectorAll('tbody th')].map((h) => h.textContent)
const onaylaDugmesi = (baslik: string) =>
  [...bolum(baslik).querySelectorAll('button')].find((d) => d.textContent.trim() === 'Onayla')!
/**
 * Gives the stored record itself, not a copy: a test can also change it, as a colleague's approval
 * would.
 */
const kapanis = (subeId: number, tarih: string) =>
  s.depo.gunSonlari.find((g) => g.subeId === subeId && g.tarih === tarih)!
const GUNLUK = 'Gün Sonları'
const BEKLEYEN = 'Onaylanmayan'

beforeEach(async () => {
  s = sunucuKur()
  await girisYap('ceo')
})

it('approves a waiting day once, also when the answer gets lost, and shows it approved', async () => {
  await sayfaAc('/ceo/gunsonu-onay')
  await tikla('Dün')
  expect(subeleri(GUNLUK)).toContain('Velmer Kadıköy')
  // Typed without the Turkish letters, the name finds nothing; the status filter isn't the cause,
  // since KADIK finds the branch under the same filter.
  await yaz('Gün sonları: şube ara', 'kadikoy')
  await yaz('Gün sonları: durum', '0')
  expect(subeleri(GUNLUK)).toEqual([])
  await yaz('Gün sonları: şube ara', 'KADIK')
  expect(subeleri(GUNLUK)).toEqual(['Velmer Kadıköy'])

  const dugme = onaylaDugmesi(GUNLUK)
  // No waiting between the two clicks, so the second comes before the page can react to the first.
  dugme.click()
  dugme.click()
  await dinlen()
  expect(sayfaMetni()).toContain('Velmer Kadıköy şubesinin 14.06.2026 tarihli gün sonu onaylanacak.')
  // The request reaches the server and only its answer is lost, so the page has to report success
  // for a day that is already stored as approved.
  s.araya('gunsonu/onayla', { kopuk: 'yanit' })
  await tikla('Tamam')
  expect(sayfaMetni()).toContain('Gün sonu onaylandı.')
  expect(kapanis(1, '2026-06-14').durum).toBe('APPROVED')
  // One message proves that neither the double click nor the lost answer led to a second approval.
  expect(s.depo.smsler.filter((m) => m.mesaj.includes('onaylandı'))).toHaveLength(1)
  expect(subeleri(BEKLEYEN)).not.toContain('Velmer Kadıköy')
  // The filter for waiting days stands, and lets it through no more.
  expect(subeleri(GUNLUK)).toEqual([])
})

it('asks about no day that somebody else has approved meanwhile', async () => {
  await sayfaAc('/ceo/gunsonu-onay')
  const adet = subeleri(BEKLEYEN).length
  await yaz('Onaylanmayanlar: şube ara', 'Kadıköy')
  // Changed behind the page's back: its list still offers the day as waiting when the button is
  // pressed.
  kapanis(1, '2026-06-14').durum = 'APPROVED'
  onaylaDugmesi(BEKLEYEN).click()
  await dinlen()
  expect(sayfaMetni()).toContain('Bu gün sonu artık onay beklemiyor.')
  // The search has to be emptied first, or the count would cover the matching branches only.
  await yaz('Onaylanmayanlar: şube ara', '')
  expect(subeleri(BEKLEYEN)).toHaveLength(adet - 1)
})

it('never passes off what could not be read as nothing', async () => {
  // Both lists fail, which is why two retries are needed further down.
  s.araya('gunsonu/list', { durum: 500 })
  s.araya('onaylanmayan', { durum: 500 })
  await sayfaAc('/ceo/gunsonu-onay')
  expect(sayfaMetni()).toContain('Toplam Ciro—')
  expect(sayfaMetni()).not.toMatch(/Tüm şubeler gün sonu göndermiş|0 ₺/)
  expect(bolum(BEKLEYEN).querySelector('.badge')).toBeNull()
  await tikla('Tekrar dene')
  await tikla('Tekrar dene')
  expect(subeleri(BEKLEYEN).length).toBeGreaterThan(0)

  s.araya('gunsonu/gider', { durum: 500 })
  await tikla('Velmer Ankara: gider kalemleri')
  expect(sayfaMetni()).toContain('Gider kalemleri alınamadı.')
  await tikla('Velmer Ortodonti: gider kalemleri')
  // Opening a second branch leaves one list of expenses on the page, not two.
  expect(document.body.textContent.match(/Gider Kalemleri —/g)).toHaveLength(1)
})

it('loads a day that is typed, also one to come, beyond which the arrow doesn’t lead', async () => {
  await sayfaAc('/ceo/gunsonu-onay')
  await yaz('Tarih', '2026-06-20')
  expect(sayfaMetni()).toContain('20 Haziran 2026')
  // The simulated today is 15 June, so the 20th lies ahead: typing may go there, the forward arrow
  // may not, and stepping back still works.
  expect(bul('Sonraki gün').getAttribute('aria-disabled')).toBe('true')
  await tikla('Önceki gün')
  expect(alan('Tarih').value).toBe('2026-06-19')
})
