/*
 * Saves small tables through the export functions and checks what ends up in the file. Workbooks
 * are caught as blobs on their way to the download, unzipped and searched as XML; csv text is
 * compared whole.
 */
import { strFromU8, unzipSync } from 'fflate'
import { expect, it, vi } from 'vitest'
import { topla } from '../liste/liste'
import { csvMetni, kitapKaydet, type KitapSayfasi, type KitapSutunu } from './disaAktar'

interface Satir {
  ad: string
  tutar: number | null
}
/**
 * The first column has no total, so its cell in the closing row stays empty.
 */
const sutunlar: KitapSutunu<Satir>[] = [
  { baslik: '#', deger: (_, i) => i + 1 },
  { baslik: 'Hasta', deger: (s) => s.ad, toplam: (hepsi) => `TOPLAM (${hepsi.length} hasta)` },
  { baslik: 'Tutar', deger: (s) => s.tutar, toplam: (hepsi) => topla(hepsi, (s) => s.tutar), bicim: '#,##0' },
]

/** The parts of the workbook that is saved. */
async function kitapAc<T>(sayfa: KitapSayfasi<T>) {
  const dosyalar: Blob[] = []
  // Has to be in place before the save, which hands its blob to this call.
  vi.spyOn(URL, 'createObjectURL').mockImplementation((dosya) => (dosyalar.push(dosya as Blob), 'blob:x'))
  await kitapKaydet('a.xlsx', sayfa)
  // The link that was pressed is taken away a moment later, and must still be there then.
  await vi.waitFor(() => expect(document.querySelector('a')).toBeNull())
  const kitap = unzipSync(new Uint8Array(await dosyalar[0].arrayBuffer()))
  return (ad: string) => strFromU8(kitap[`xl/${ad}.xml`])
}

it('closes a workbook with its totals, as numbers', async () => {
  const kitap = await kitapAc({
    ad: 'Borç / Alacak',
    sutunlar,
    satirlar: [
      { ad: '=1+1', tutar: 1500 },
      { ad: 'Işıl', tutar: null },
    ],
  })
  expect(kitap('worksheets/sheet1')).not.toContain('<f>')
  // Head, two patients, totals: the fourth row closes the sheet, hence C4 for the sum.
  const [, , , sonSatir] = kitap('worksheets/sheet1').split('</row>')
  expect(sonSatir).toMatch(/r="C4"[^>]*><v>1500<\/v>/)
  expect(kitap('sharedStrings')).toContain('TOPLAM (2 hasta)')
  expect(kitap('workbook')).toContain('name="Borç   Alacak"')
})

it('writes days as days, which can be sorted, in the look that they have on the screen', async () => {
  const satirlar = ['31.12.2026', '02.01.27', '31.02.2026', '28 Ara 26']
  const kitap = await kitapAc({ ad: 'Günler', sutunlar: [{ baslik: 'Gün', deger: (gun) => gun }], satirlar })
  // A text cell holds only its index in the shared strings, so `t="s"` has to be told apart from a
  // day's serial number. 31 February and a month written as a word stay texts.
  const hucreler = kitap('worksheets/sheet1').matchAll(/<c r="A[2-5]"([^>]*)><v>(\d+)/g)
  expect([...hucreler].map(([, ek, deger]) => (ek.includes('t="s"') ? 'metin' : +deger))).toEqual([
    46387,
    46389,
    'metin',
    'metin',
  ])
  expect(kitap('styles')).toMatch(/"dd\.mm\.yyyy".*"dd\.mm\.yy"/s)
})

// The apostrophe goes by the first character, the quotes by any semicolon, quote or line break:
// '\t=1' gets only the former, '\r=1' both. The number -12.5 gets neither, unlike the text '-5'.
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
