/*
 * Drives the analysis pages through the screen against a test server, and checks how filters
 * combine and what the saved workbooks are called. The export functions are replaced by one that
 * records file name and sheet in kitaplar, which is emptied before each test. Most tests sign in,
 * open a page, fetch, act on it and then read the rows or the record.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { bul, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz, type Sunucu } from '../../../test/ekran'
import type { KitapSayfasi } from '../../shared/cikti/disaAktar'
import { rengi } from './gider/renk'

/**
 * Vitest moves vi.mock above the imports, so the array its factory uses has to be hoisted as well.
 */
const kitaplar = vi.hoisted(() => [] as { dosya: string; sayfa: KitapSayfasi<unknown> }[])
vi.mock('../../shared/cikti/disaAktar', async (asil) => {
  const kaydet = async (dosya: string, sayfa: KitapSayfasi<unknown>) => kitaplar.push({ dosya, sayfa })
  // The rest of the module stays real; just the two functions that would hand out a file are
  // replaced.
  return { ...(await asil<object>()), kitapIndir: kaydet, kitapKaydet: kaydet }
})

let s: Sunucu
async function getir(sekme: string) {
  s = sunucuKur()
  await girisYap('ceo')
  await sayfaAc('/ceo/analiz')
  await tikla('Şube seçin')
  await tikla('İstanbul (3)')
  await tikla(sekme)
  await tikla('Getir')
}
/**
 * Can be empty, and every() holds for an empty list, so tests that rely on it also check the
 * length where that matters.
 */
const satirlar = () => [...document.querySelectorAll('.uzun-govde tr')].map((tr) => tr.textContent ?? '')
const temizlenir = () => sayfaMetni().includes('Filtreleri temizle')
// Emptied in place, because the mock keeps pushing to this same array.
beforeEach(() => (kitaplar.length = 0))

it('expenses: chips and the column’s choice narrow the list together; a chip takes the choice’s place', async () => {
  await getir('Gider')
  const cip = (ad: string) => tikla(ad, '[aria-label=Kategori] button')
  await cip('KİRA')
  expect(satirlar().every((satir) => satir.includes('KİRA'))).toBe(true)
  await sec('Kategori filtresi', 'GENEL')
  // Chip KİRA and column choice GENEL exclude each other, which leaves no row and nothing to
  // export.
  expect([satirlar().length, bul<HTMLButtonElement>('⬇ Excel').disabled]).toEqual([0, true])
  // This press drops GENEL but keeps the chip KİRA, so rows of both chips come back.
  await cip('DOKTOR')
  expect(new Set(satirlar().map((satir) => satir.match(/KİRA|GENEL|DOKTOR/)?.[0]))).toEqual(new Set(['KİRA', 'DOKTOR']))
  await tikla('⬇ Excel')
  expect(kitaplar[0]).toMatchObject({ dosya: 'giderler_01-06-2026_30-06-2026.xlsx', sayfa: { ad: 'Giderler' } })
  await tikla('Filtreleri temizle')
  expect(temizlenir()).toBe(false)

  // Zero is a bound like any other, though it lets every expense through.
  const hepsi = satirlar().length
  await yaz('Tutar en az', '0')
  expect([satirlar().length, temizlenir()]).toEqual([hepsi, true])
})

it('collections: methods and doctors combine, and "Tümü" leaves the column’s choice alone', async () => {
  await getir('Ödeme')
  const cip = (serit: string, ad: string) => tikla(ad, `[aria-label="${serit}"] button`)
  await sec('Doktor filtresi', 'İpek Işık')
  await cip('Ödeme şekli', 'Nakit')
  const kalan = satirlar()
  expect(kalan.length).toBeGreaterThan(0)
  expect(kalan.every((satir) => satir.includes('İpek Işık') && satir.includes('Nakit'))).toBe(true)
  await cip('Ödeme şekli', 'Tümü')
  expect(satirlar().length).toBeGreaterThan(kalan.length)
  expect(satirlar().every((satir) => satir.includes('İpek Işık'))).toBe(true)
})

it('patients: what could not be loaded never names the list that still stands', async () => {
  await getir('Hasta Listeleri')
  // The list for Borçlu fails, so its chip is pressed while the rows of "Tümü" still stand; the
  // file must carry the name of those rows.
  s.araya('hasta-listesi', { durum: 500 })
  await tikla('Borçlu')
  expect(bul('Borçlu').getAttribute('aria-pressed')).toBe('true')
  await tikla('⬇ Excel')
  expect(kitaplar[0].dosya).toBe('hasta_listesi_Tümü.xlsx')

  await tikla('Başlayan/Gri')
  expect(satirlar().length).toBeGreaterThan(0)
  expect(satirlar().every((satir) => /Başlayan|Gri/.test(satir))).toBe(true)
  await tikla('⬇ Excel')
  // The slash of the chip's name becomes a hyphen, as a slash can't be part of a file name.
  expect(kitaplar[1].dosya).toBe('hasta_listesi_Başlayan-Gri.xlsx')
})

it.each([
  ['sube-durum', 'Getir', 'Başlangıç tarihi', 'sube_anlik_durum_2026-06-01_2026-06-30.xlsx'],
  ['hasta-gorusleri', 'Görüşleri Getir', 'Başlangıç', 'hasta_gorusleri_2026-05-15_2026-06-15.xlsx'],
])('%s: the workbook is named after the period that it holds', async (yol, getiren, alanAdi, dosya) => {
  sunucuKur()
  await girisYap('ceo')
  await sayfaAc(`/ceo/${yol}`)
  await tikla(getiren)
  // Changes the date without fetching again. The name must still give the period of the loaded
  // data, not what the field now says.
  await yaz(alanAdi, '2026-01-01')
  await tikla('Excel')
  expect(kitaplar.map((k) => k.dosya)).toEqual([dosya])
})

it('lets only colours into styles', () => {
  // Upper-case digits pass unchanged. The short form fails because six digits are required, and
  // the last one because the pattern must match the whole string.
  expect(['#1D5fa8', '#fff', 'red', '#1d5fa8;x:y'].map((renk) => rengi(renk) === renk)).toEqual([
    true,
    false,
    false,
    false,
  ])
})
