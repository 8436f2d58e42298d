/*
 * Checks the bonus ladder twice over: the bar's percentage as a plain function, and the page
 * itself against a simulated server whose stored steps the tests read and change. Each page test
 * signs in as a manager first and then works through the visible labels. Through araya a test
 * loses an answer on its way back, to show that the page finds out what was stored.
 */
import { expect, it } from 'vitest'
import { dinlen, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { basamakYuzdesi, type PrimSkalaSube } from './prim'

// With a step at 10,000 and the next at 20,000, a sum of 15,000 has come 5,000 of 10,000, so 50.
// Without an active step the base is 0, which gives 15,000 of 20,000, so 75. A distance of 0
// counts as full, and a sum of 0 ends early with 0.
it.each([
  [15_000, 10_000, 20_000, 50],
  [15_000, null, 20_000, 75],
  [15_000, 20_000, 20_000, 100],
  [0, null, 20_000, 0],
])('agreements of %s between the steps %s and %s fill the bar to %s %%', (toplam, alt, sonrakiAltLimit, yuzde) => {
  const skalaList = alt == null ? [] : [{ id: 1, altLimit: alt, ustLimit: null, oran: 1, aktif: true }]
  expect(basamakYuzdesi({ toplam, sonrakiAltLimit, skalaList } as PrimSkalaSube)).toBe(yuzde)
})

it('a step is written for the ladder on screen, not for the month chosen since; overlapping steps are refused', async () => {
  const { depo } = sunucuKur()
  depo.primBasamaklari = []
  await girisYap('dijital_manager')
  await sayfaAc('/crm/prim')
  expect(sayfaMetni()).toContain('Skala tanımlanmamış')
  // The month is chosen without pressing Hesapla, so June's ladder stays on screen and the step
  // below must be stored with ay 6.
  await sec('Ay', 'Nisan')
  await tikla('Basamak Ekle')
  await yaz('Alt Limit (₺)', '1000')
  await yaz('Prim Oranı (%)', '-1')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Geçersiz değer')
  await yaz('Prim Oranı (%)', '1.5')
  await tikla('Kaydet')
  expect(depo.primBasamaklari.at(-1)).toMatchObject({ ay: 6, yil: 2026, altLimit: 1000, ustLimit: null, oran: 1.5 })

  await sec('Ay', 'Haziran')
  await tikla('Hesapla')
  await tikla('Basamak Ekle')
  // The step stored above starts at 1,000 and has no end, so one from 5,000 must overlap it.
  await yaz('Alt Limit (₺)', '5000')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('çakışıyor')
})

it('takes over the month before only after asking, where steps would be lost', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/prim')
  await sec('Sorumlu', 'Aslı Güneş')
  const adet = () => depo.primBasamaklari.length
  const once = adet()
  await tikla('📋 Geçen Ayı Kopyala')
  expect(sayfaMetni()).toContain('Haziran 2026 ayında zaten')
  await tikla('Vazgec')
  await dinlen()
  expect(adet()).toBe(once)
  await sec('Ay', 'Temmuz')
  araya('skala/kopyala', { kopuk: 'yanit' })
  await tikla('📋 Geçen Ayı Kopyala')
  expect(sayfaMetni()).toMatch(/Haziran ayından \d+ basamak kopyalandı/)
  expect(adet()).toBeGreaterThan(once)
})

it('a step whose answer was lost is found again; one at a partner’s branch counts in the sum', async () => {
  const { depo, araya } = sunucuKur()
  depo.primBasamaklari = []
  await girisYap('dijital_manager')
  await sayfaAc('/crm/prim')
  araya('/skala/kaydet', { kopuk: 'yanit' })
  await tikla('Basamak Ekle')
  await yaz('Prim Oranı (%)', '2')
  await tikla('Kaydet')
  // Exactly one step: the lost answer led neither to a second one nor to a form left open.
  expect(depo.primBasamaklari).toHaveLength(1)
  expect(document.querySelector('#basamak')).toBeNull()
  expect(sayfaMetni()).toContain('%2')

  // A colleague has closed the step meanwhile: a new rate leaves it closed.
  await tikla('Düzenle', 'td button')
  depo.primBasamaklari[0].ustLimit = 9000
  await yaz('Prim Oranı (%)', '3')
  await tikla('Kaydet')
  expect(depo.primBasamaklari[0]).toMatchObject({ ustLimit: 9000, oran: 3 })

  await tikla('Hastalar')
  // Takes the sum from the patients' tab, to be found again in the footer of the list.
  const toplam = /Genel Toplam: \d+ hasta \| ([\d.]+)/.exec(sayfaMetni())![1]
  expect(sayfaMetni()).toContain('(Ortak)')
  await tikla('Liste')
  expect(document.querySelector('tfoot')?.textContent).toContain(toplam)
})
