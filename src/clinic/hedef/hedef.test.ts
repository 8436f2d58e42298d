/*
 * Checks the arithmetic and texts of the target figures on their own, then the target screen
 * against the test server.
 */
import { expect, it } from 'vitest'
import { ayPayi } from '../../../server/clinic/subeRakamlari'
import { girisYap, istemci, sayfaAc, sayfaMetni, subeyeGec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { netMetni, oranOku } from './hedef'

// 1.234 is about 123.4 percent: shown as 123, with the bar stopped at 100 and 23 passed. A
// negative ratio keeps its figure but gets an empty bar, and a missing one reads as 0.
it.each([
  [1, 'kesir', { yuzde: '100', genislik: 100, asim: '0' }],
  [1.234, 'kesir', { yuzde: '123', genislik: 100, asim: '23' }],
  [85, 'yuzde', { yuzde: '85', genislik: 85 }],
  [-0.2, 'kesir', { yuzde: '-20', genislik: 0 }],
  [undefined, 'kesir', { yuzde: '0', genislik: 0 }],
] as const)('reads the ratio %s (%s)', (deger, birim, sonuc) => expect(oranOku(deger, birim)).toEqual(sonuc))

it('explains a turnover’s commission and held payments', () => {
  expect(netMetni(0, 0)).toBe('net · kesinti 0 ₺')
  expect(netMetni(undefined, 1200, 2)).toBe('net · 🔒 blokede 1.200 ₺ (2)')
  expect(netMetni(undefined, 0)).toBe('')
})

// Half of June's 30 days give 0.5; the whole of May and June give 1 + 1.
it('asks a period for its part of the months’ targets', () => {
  expect(ayPayi('2026-06-01', '2026-06-15')).toBe(0.5)
  expect(ayPayi('2026-05-01', '2026-06-30')).toBe(2)
})

it('shows the money of the active branch only, and tells when it could not be loaded', async () => {
  const s = sunucuKur()
  await girisYap('mudur', 1)
  await sayfaAc('/klinik/hedef')
  const { data } = await istemci.post('/api/v2/klinik/hedef/anlik', {
    subeId: 1,
    bas: '2026-06-01',
    bit: '2026-06-15',
  })
  const gorunen = data.ciroMiktar.toLocaleString('tr-TR', { maximumFractionDigits: 0 })
  expect(sayfaMetni()).toContain(`${gorunen} ₺`)
  // New and old agreements together must make up the turnover; compared loosely because the sums
  // are floating-point.
  expect(data.yeniAnlasilanCiroMiktar + data.eskiAnlasmaCiroMiktar).toBeCloseTo(data.ciroMiktar)

  s.araya('hedef/anlik', { durum: 500 })
  await subeyeGec(2)
  expect(sayfaMetni()).toContain('Veri alınamadı.')
  expect(sayfaMetni()).not.toContain('Hedef İlerleme')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('Hedef İlerleme')
  // Typing a date changes nothing yet; the shown period moves only with "Getir".
  await yaz('Bitiş', '2026-06-10')
  expect(sayfaMetni()).toContain('01.06.2026 – 15.06.2026')
  await tikla('Getir')
  expect(sayfaMetni()).toContain('01.06.2026 – 10.06.2026')
  await yaz('Bitiş', '')
  await tikla('Getir')
  expect(sayfaMetni()).toContain('Tarih aralığı seçin.')
})
