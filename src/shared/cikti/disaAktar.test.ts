import { strFromU8, unzipSync } from 'fflate'
import { expect, it, vi } from 'vitest'
import { topla } from '../liste/liste'
import { csvMetni, kitapKaydet, type KitapSutunu } from './disaAktar'

interface Satir {
  ad: string
  tutar: number | null
}
const sutunlar: KitapSutunu<Satir>[] = [
  { baslik: '#', deger: (_, i) => i + 1 },
  { baslik: 'Hasta', deger: (s) => s.ad, toplam: (hepsi) => `TOPLAM (${hepsi.length} hasta)` },
  { baslik: 'Tutar', deger: (s) => s.tutar, toplam: (hepsi) => topla(hepsi, (s) => s.tutar), bicim: '#,##0' },
]

it('closes a workbook with its totals, as numbers', async () => {
  const dosyalar: Blob[] = []
  vi.spyOn(URL, 'createObjectURL').mockImplementation((dosya) => (dosyalar.push(dosya as Blob), 'blob:x'))
  await kitapKaydet('a.xlsx', {
    ad: 'Borç / Alacak',
    sutunlar,
    satirlar: [
      { ad: '=1+1', tutar: 1500 },
      { ad: 'Işıl', tutar: null },
    ],
  })
  // The link that was pressed is taken away a moment later, and must still be there then.
  await vi.waitFor(() => expect(document.querySelector('a')).toBeNull())
  const kitap = unzipSync(new Uint8Array(await dosyalar[0].arrayBuffer()))
  const sayfa = strFromU8(kitap['xl/worksheets/sheet1.xml'])
  expect(sayfa).not.toContain('<f>')
  const [, , , sonSatir] = sayfa.split('</row>')
  expect(sonSatir).toMatch(/r="C4"[^>]*><v>1500<\/v>/)
  expect(strFromU8(kitap['xl/sharedStrings.xml'])).toContain('TOPLAM (2 hasta)')
  expect(strFromU8(kitap['xl/workbook.xml'])).toContain('name="Borç   Alacak"')
})

it.each([
  ['Ali; "Can"', '"Ali; ""Can"""'],
  ['iki\nsatır', '"iki\nsatır"'],
  ['=HYPERLINK("x")', '"\'=HYPERLINK(""x"")"'],
  ['+90 532', "'+90 532"],
  ['-5', "'-5"],
  ['@a', "'@a"],
  ['\t=1', "'\t=1"],
  ['\r=1', '"\'\r=1"'],
  ['#12', '#12'],
])('writes the text %j into a csv file as %j', (ad, hucre) =>
  expect(csvMetni({ sutunlar, satirlar: [{ ad, tutar: -12.5 }] })).toBe(`\uFEFF#;Hasta;Tutar\n1;${hucre};-12,5`),
)
