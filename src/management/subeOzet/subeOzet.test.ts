/*
 * Tests the branch summary at three levels: the pure functions through tables of cases, the table
 * component with a fixed result, and the whole screen against a simulated server. The screen tests
 * sign in, open the route and steer the server through s, which is set up afresh before each test.
 * Expectations are read from the page's text rather than from component state.
 */
import { beforeEach, expect, it } from 'vitest'
import { ac, bul, dinlen, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, type Sunucu } from '../../../test/ekran'
import type { SubeOzet, SubeOzetSatir } from '../types'
import { ANALIZ_OLCUTLERI, farklar, notu } from './kiyas'
import SubeOzetTablo from './SubeOzetTablo.vue'

/**
 * Builds a row from just the fields a case is about. The cast hides that the rest are undefined;
 * farklar leaves out measures missing on both sides, which is why each case expects a single
 * entry.
 */
const satir = (ek: Partial<SubeOzetSatir>) => ({ subeAd: '', ...ek }) as SubeOzetSatir

it.each([
  [{ ciroMiktar: 110 }, { ciroMiktar: 100 }, [{ ad: 'Ciro', metin: '▲ %10', iyiMi: true }]],
  [{ subeHastaToplamBorc: 110 }, { subeHastaToplamBorc: 100 }, [{ ad: 'Borç', metin: '▲ %10', iyiMi: false }]],
  [{ anlasmaMiktar: 100.4 }, { anlasmaMiktar: 100 }, [{ ad: 'Anlaşma', metin: '= %0' }]],
  [{ kar: 50 }, { kar: -100 }, [{ ad: 'Kar', metin: '▲ %150', iyiMi: true }]],
  [{ ciroMiktar: 500 }, {}, [{ ad: 'Ciro', metin: '%—' }]],
])('compares %o with %o', (ana, kiyas, sonuc) => expect(farklar(satir(ana), satir(kiyas))).toEqual(sonuc))

// 0.95 is a share and becomes 95, between 90 and 100; the acceptance rate of 40 is in percent
// already and sits exactly on its ideal threshold.
it.each([
  ['İçeri Giren', { iceriGirenOran: 0.95 }, 'İdeal (%95)'],
  ['İçeri Giren', { iceriGirenOran: 1 }, 'Yüksek (%100)'],
  ['Kabul Oranı', { anlasmaOran: 40 }, 'İdeal (%40)'],
  ['Yeni Tahsilat Oran', { yeniTahsilatOran: 29.9 }, 'Düşük (%30)'],
  ['RÖM Ciro', { romCiroOran: null }, 'Veri yok (%—)'],
])('grades %s of %o as %s', (olcut, deger, beklenen) => {
  // A misspelt measure name would make find return undefined, and notu would throw while taking it
  // apart.
  const { ad, yuzde } = notu(
    satir(deger),
    ANALIZ_OLCUTLERI.find((o) => o.ad === olcut)!,
  )
  expect(`${ad} (%${yuzde})`).toBe(beklenen)
})

/**
 * Reads body and footer rows in page order, so the total comes last. White space is collapsed to
 * keep the markup's line breaks out of the comparison.
 */
const satirlari = () =>
  [...document.querySelectorAll('tbody tr, tfoot tr')].map((tr) =>
    [...tr.children].map((h) => h.textContent.replace(/\s+/g, ' ').trim()),
  )
/**
 * Of the 11 summary columns just patients, turnover and profit hold a figure, so 8 are hidden. The
 * first branch's zero patients do not hide that column, because the other has 4; its zero
 * acceptance rate does, as no other row has one.
 */
const sonuc: SubeOzet = {
  satirlar: [
    satir({ subeId: 1, subeAd: 'Şişli', ciroMiktar: 20_900_000, kar: -25_000, iceriGirenHasta: 0, anlasmaOran: 0 }),
    satir({ subeId: 2, subeAd: 'Ankara', ciroMiktar: 9999, kar: 3, iceriGirenHasta: 4 }),
  ],
  toplam: satir({ subeAd: 'TOPLAM', ciroMiktar: 20_909_999, kar: -24_997, iceriGirenHasta: 4 }),
  basTar: '01.06.2026',
  bitTar: '30.06.2026',
  farkGun: 26,
  pazarGun: 4,
}

it('hides columns that are empty everywhere, shortens large figures, sorts above the total, and remembers the view', async () => {
  // The chosen view outlives a mount, so storage is cleared before and after to keep tests
  // independent.
  localStorage.clear()
  const { w } = await ac(SubeOzetTablo, { sonuc })
  expect(sayfaMetni()).toContain('8 kolon tamamen boş olduğu için gizlendi (Muayene, İçeri Giren, Anlaşma,')
  expect(satirlari()).toEqual([
    ['Ankara', '4', '9.999', '3'],
    ['Şişli', '0', '20,9 M', '-25 B'],
    ['TOPLAM', '4', '20,9 M', '-25 B'],
  ])
  // Sorting by profit puts -25,000 before 3 while the total stays at the bottom. The next click
  // switches from shortened to full amounts.
  await tikla('Kar', 'th button')
  await tikla('1,2 M')
  expect(satirlari().map((s) => [s[0], s[3]])).toEqual([
    ['Şişli', '-25.000'],
    ['Ankara', '3'],
    ['TOPLAM', '-24.997'],
  ])
  // 31 header cells: the 30 entries of KOLONLAR and the branch name.
  await tikla('Tümünü göster')
  expect(document.querySelectorAll('thead tr:last-child th')).toHaveLength(31)
  // The second mount has to find the view in storage, since the first component is gone.
  w.unmount()

  await ac(SubeOzetTablo, { sonuc: { ...sonuc, satirlar: [], toplam: null } })
  expect(bul('Tümü', '[aria-pressed=true]')).toBeTruthy()
  expect(satirlari()).toEqual([['Kayıt bulunamadı']])
  localStorage.clear()
})

let s: Sunucu
const ozetIstekleri = () => s.istekler.filter((i) => i.includes('sube-ozet')).length
beforeEach(() => {
  s = sunucuKur()
})

it('loads nothing by itself; a change of group reloads what was loaded, and a late answer changes nothing', async () => {
  await girisYap('ceo')
  await sayfaAc('/ceo/sube-durum')
  await tikla('Bölge Şubeler')
  await tikla('Analiz', 'form button')
  expect(sayfaMetni()).toContain('Önce sorgulama yapınız.')
  expect(ozetIstekleri()).toBe(0)

  await tikla('Getir')
  expect(satirlari()[0][0]).toBe('Velmer Bursa')
  // The promise's resolver is captured so that the test decides when the held answer arrives. The
  // clicks follow each other without waiting, so the second choice is made while the first is
  // still pending. Releasing the older answer last must leave the newer branch group on screen.
  let birak = () => {}
  s.araya('sube-ozet', { bekle: new Promise<void>((coz) => (birak = coz)) })
  bul('İstanbul Şubeler').click()
  bul('Dijital Şubeler').click()
  await dinlen()
  birak()
  await dinlen()
  expect(satirlari()[0][0]).toBe('Velmer Ataşehir')

  // A failed load must show its message and block the export; the retry then succeeds without
  // another instruction to the server.
  s.araya('sube-ozet', { durum: 500 })
  await tikla('İstanbul Şubeler')
  expect(sayfaMetni()).toContain('Şube özeti alınamadı.')
  expect(bul<HTMLButtonElement>('Excel').disabled).toBe(true)
  await tikla('Tekrar dene')
  expect(satirlari().map(([ad]) => ad)).toContain('Velmer Kadıköy')
})

it('compares with earlier periods, each a month before the last', async () => {
  await girisYap('ceo')
  await sayfaAc('/ceo/sube-durum')
  await sec('Ay', 'Şubat')
  // Three comparisons from February cross the turn of the year.
  for (let i = 0; i < 3; i++) await tikla('Dönem Kıyasla')
  const gunler = [...document.querySelectorAll<HTMLInputElement>('input[aria-label="Başlangıç tarihi"]')]
  expect(gunler.map((g) => g.value)).toEqual(['2026-02-01', '2026-01-01', '2025-12-01', '2025-11-01'])

  await tikla('Bu kıyası kaldır')
  await tikla('Bu kıyası kaldır')
  await sec('Ay', 'Mayıs')
  await tikla('Getir')
  expect(sayfaMetni()).not.toContain('Ana dönem:')
  document.querySelector<HTMLButtonElement>('form [type=submit]')!.click()
  await dinlen()
  // Accepts either arrow and any number, so the test does not hang on the simulated amounts.
  expect(sayfaMetni()).toMatch(/Ana dönem: ?Ciro [▲▼] %\d+/)
})
