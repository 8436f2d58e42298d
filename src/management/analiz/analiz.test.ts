/*
 * Tests the branch analysis from two sides: whole pages opened through a fake server, and single
 * views or plain functions fed with made-up data. The page tests log in, store a branch choice,
 * open the page and then click as a person would, reading the result from the page text, the
 * fields and the list of requests. Answers prepared with araya stand for a slow or failing server.
 * The view tests mount a component with its data directly, so exact texts, classes and cell
 * positions can be compared.
 */
import { expect, it } from 'vitest'
import {
  ac,
  alan,
  bul,
  dinlen,
  girisYap,
  sayfaAc,
  sayfaMetni,
  sec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import type { SubeOzet, SubeOzetSatir, YonetimSubeleri } from '../types'
import AnalizHekim from './hekim/AnalizHekim.vue'
import type { HekimAnalizi, HekimAnalizSatiri } from './hekim/types'
import AnalizOzet from './ozet/AnalizOzet.vue'
import { secimOzeti } from './secim'
import AnalizTedaviFiyat from './tedaviFiyat/AnalizTedaviFiyat.vue'
import { degisimi, sapmaMetni, sapmasi, sapmaYazisi } from './tedaviFiyat/fiyat'
import type { TedaviFiyatAnalizi } from './tedaviFiyat/types'

const ANAHTAR = 'velmer_ceo_analiz_subeler'
/**
 * Gives one array of cell texts per row, with runs of white space made one space, so that line
 * breaks in a template don't matter.
 */
const satirMetinleri = (secici = 'tbody tr') =>
  [...document.querySelectorAll(secici)].map((tr) =>
    [...tr.children].map((h) => h.textContent.replace(/\s+/g, ' ').trim()),
  )

/** Opens the page for somebody who chose these branches the last time. */
async function analizAc(subeler: number[], once?: (s: Sunucu) => void) {
  const s = sunucuKur()
  await girisYap('ceo')
  // Must be stored before the page opens, because the page takes its first choice from there.
  localStorage.setItem(ANAHTAR, JSON.stringify(subeler))
  // Runs before the page opens, so an answer prepared here already meets the requests made while
  // loading.
  once?.(s)
  await sayfaAc('/ceo/analiz')
  return s
}

// Covers the wordings in turn: nothing, a single branch by its short name, a complete category by
// its name, a mixture by its number, and the full list. Branches 1 and 2 are all of ist, whereas 1
// and 3 belong to different categories.
it.each([
  [[], 'Şube seçin'],
  [[1], 'KDK'],
  [[1, 2], 'İstanbul (2)'],
  [[1, 3], '2 şube'],
  [[1, 2, 3], 'Tüm şubeler (3)'],
])('sums the choice %o up as "%s"', (secilen, ozet) => {
  const sube = (id: number, rumuz: string, kategori: string) => ({ id, ad: rumuz, rumuz, kategori, kategoriAd: '' })
  const liste: YonetimSubeleri = {
    subeler: [sube(1, 'KDK', 'ist'), sube(2, 'ŞŞL', 'ist'), sube(3, 'BRS', 'bolge')],
    kategoriler: [
      { kod: 'bolge', ad: 'Bölge', adet: 1 },
      { kod: 'ist', ad: 'İstanbul', adet: 2 },
    ],
    tumSubeler: false,
  }
  expect(secimOzeti(liste, secilen)).toBe(ozet)
})

it('keeps the chosen branches for the next time, without those that are gone', async () => {
  const s = await analizAc([99, 2])
  // Branch 99 is not in the loaded list, so it is dropped from the stored choice as well.
  expect(localStorage.getItem(ANAHTAR)).toBe('[2]')
  await tikla('ŞŞL')
  // Completes a category that was partly chosen: ŞŞL becomes three branches, and ÇNR makes it
  // four. The same click on the complete category takes all three out again and leaves ÇNR, branch
  // 4.
  await tikla('İstanbul (3)')
  await tikla('ÇNR')
  expect(sayfaMetni()).toContain('4 / 8 seçili')
  await tikla('İstanbul (3)')
  expect(localStorage.getItem(ANAHTAR)).toBe('[4]')
  await tikla('Temizle')
  await tikla('Tamam')
  // Counted right before the click, so that only a request made by Getir could change it.
  const istek = s.istekler.length
  await tikla('Getir')
  expect(sayfaMetni()).toContain('Lütfen en az bir şube seçiniz.')
  expect(s.istekler).toHaveLength(istek)
})

it('asks for the branches again when they could not be loaded', async () => {
  await analizAc([1], (s) => s.araya('sube-list', { durum: 500 }))
  expect(sayfaMetni()).toContain('Şube listesi alınamadı.')
  // Without a list nothing can be judged as gone, so the stored choice must survive the failure
  // and count again after the retry.
  expect(localStorage.getItem(ANAHTAR)).toBe('[1]')
  await tikla('Şube seçin')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('1 / 8 seçili')
})

it('gives each tab the answer that was asked for it, and tells which choice an older one belongs to', async () => {
  const s = await analizAc([1, 2])
  await tikla('Hekim Analiz')
  let coz = () => {}
  // The promise's function runs at once, so coz already holds the resolver on the next line and
  // the answer stays open until it is called.
  s.araya('hekim/analiz', { bekle: new Promise<void>((c) => (coz = c)) })
  await tikla('Getir')
  await tikla('Özet')
  expect(sayfaMetni()).toContain('Veriler hesaplanıyor')
  expect(bul<HTMLButtonElement>('Hesaplanıyor...').disabled).toBe(true)
  coz()
  await dinlen()
  // The answer belongs to the doctors' tab where it was asked for; the summary still has none of
  // its own, although it showed the waiting state.
  expect(sayfaMetni()).toContain("Getir'e basın.")
  await tikla('Hekim Analiz')
  expect(sayfaMetni()).toContain('01.06.2026 – 30.06.2026 2 şube ·')

  // The current month is June 2026, so December means the one that has passed, in 2025.
  await sec('Ay', 'Aralık')
  expect([alan('Başlangıç tarihi').value, alan('Bitiş tarihi').value]).toEqual(['2025-12-01', '2025-12-31'])
  expect(sayfaMetni()).toContain('önceki seçime ait: 01.06.2026 – 30.06.2026 · 2 şube')
  // A failed request keeps the older result on the page, still marked with its own dates; only the
  // successful retry replaces it and removes the mark.
  s.araya('hekim/analiz', { durum: 500 })
  await tikla('Getir')
  expect(sayfaMetni()).toContain('Veri alınamadı.')
  expect(sayfaMetni()).toContain('önceki seçime ait')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('01.12.2025 – 31.12.2025 2 şube ·')
  expect(sayfaMetni()).not.toContain('önceki seçime ait')
})

it('leads from today back to the whole month', async () => {
  await analizAc([1])
  await tikla('Bugün')
  const ay = alan<HTMLSelectElement>('Ay')
  // Remembered because the list holds two options named Haziran: the one shown for a single day
  // and the one that sets the whole month.
  const gorunen = ay.selectedIndex
  expect(ay.options[gorunen].text).toBe('Haziran')
  await sec('Ay', 'Haziran')
  expect([alan('Başlangıç tarihi').value, alan('Bitiş tarihi').value]).toEqual(['2026-06-01', '2026-06-30'])
  // A browser reports a choice only when it moves to another option.
  expect(ay.selectedIndex).not.toBe(gorunen)
})

it('asks for prices with the newest settings, and names those that the shown ones were asked with', async () => {
  const s = await analizAc([1])
  await tikla('Tedavi Fiyat')
  const istekler = () => s.istekler.filter((i) => i.includes('tedavi-fiyat')).length
  await tikla('12 ay')
  // Before the first Getir a changed period is only remembered; afterwards a changed setting asks
  // by itself.
  expect(istekler()).toBe(0)
  await tikla('Getir')
  // Five columns surround the months: two before them, and the average, the count and the change
  // after them.
  expect(document.querySelectorAll('thead tr:first-child th')).toHaveLength(12 + 5)
  await yaz('tedavi ara', 'İMPLANT')
  const implantlar = satirMetinleri().length

  let coz = () => {}
  s.araya('tedavi-fiyat', { bekle: new Promise<void>((c) => (coz = c)) })
  await tikla('6 ay')
  // Changed while the answer for six months is still held back. The total of three requests is the
  // first Getir plus one for each of the two changes.
  await tikla('Sadece ana tedaviler', 'label')
  coz()
  await dinlen()
  expect(istekler()).toBe(3)
  expect(document.querySelectorAll('thead tr:first-child th')).toHaveLength(6 + 5)
  expect(satirMetinleri().length).toBeLessThanOrEqual(implantlar)
  expect(alan('tedavi ara').value).toBe('İMPLANT')

  s.araya('tedavi-fiyat', { durum: 500 })
  await tikla('Kesinleşmemiş')
  // The button already shows the new setting while the text still names the one behind the visible
  // prices; they agree again after the retry.
  expect(bul('Kesinleşmemiş', 'button').getAttribute('aria-pressed')).toBe('true')
  expect(sayfaMetni()).toContain('onaylanan planlar')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toContain('kesinleşmemiş planlar')
})

const ozetAc = (toplam: Partial<SubeOzetSatir>, satirlar: Partial<SubeOzetSatir>[] = []) =>
  ac(AnalizOzet, { veri: { satirlar, toplam } as unknown as SubeOzet })
it('leaves empty lines and cards out of the summary, and says how many', async () => {
  sunucuKur()
  const { w } = await ozetAc({ giderOran: 0 })
  expect(sayfaMetni()).toContain('Ciro0 ₺blokede bekleyen yok')
  expect(sayfaMetni()).toContain('payı %0Kâr0 ₺marj —')
  expect(sayfaMetni()).toMatch(/Değeri olmayan 15 satır gizlendi ?· şube hedefi girilmediği için .* görünmüyor\./)
  expect(document.querySelectorAll('section')).toHaveLength(0)
  // The checks search the whole document, so the first summary must go before a second one is
  // mounted.
  w.unmount()

  await ozetAc({ anlasmaMiktarOrto: 5000, anlasmaOran: 40, kar: -3, hedefVar: true })
  expect([...document.querySelectorAll('section h2, section h3')].map((h) => h.textContent.trim())).toEqual([
    'Anlaşma',
    'Anlaşma dışı',
  ])
  expect(sayfaMetni()).toMatch(/Kabul oranı İdeal ?%40.0/)
  // The full stop right after gizlendi also shows that the remark about missing targets has gone,
  // since hedefVar is now set.
  expect(sayfaMetni()).toContain('Değeri olmayan 14 satır gizlendi.')
  expect(bul('-3 ₺', 'dd').className).toContain('text-error')
})
it('sets the target of some branches beside what those have reached', async () => {
  sunucuKur()
  // Only this branch has a target. Its 100 must stand beside its own 70, not beside the total of
  // 370, which includes 300 from a branch without one. When all branches have targets the note is
  // left out.
  const hedefli = { hedefVar: true, ciroMiktar: 70, beklenenCiroHedef: 100 }
  const { w } = await ozetAc({ ...hedefli, ciroMiktar: 370 }, [hedefli, { hedefVar: false, ciroMiktar: 300 }])
  expect(bul('Beklenen ciro', 'p').textContent).toMatch(/Beklenen ciro · 1 şube\s+100 ₺\s*gerçekleşen 70 ₺/)
  w.unmount()
  await ozetAc(hedefli, [hedefli])
  expect(bul('Beklenen ciro', 'p').textContent).toMatch(/Beklenen ciro\s+100 ₺\s*$/)
})

it('sorts doctors with missing rates last both ways, and marks rates by their thresholds', async () => {
  sunucuKur()
  // The length of the name serves as the id, so the names must differ in length.
  const hekim = (ad: string, ek: Partial<HekimAnalizSatiri>) =>
    ({ doktorId: ad.length, hekim: ad, onay: 0, baglananImplant: 0, takilanImplant: 0, yorumlar: [], ...ek }) as const
  const veri = {
    basTar: '01.06.2026',
    bitTar: '30.06.2026',
    subeSayisi: 1,
    toplam: null,
    satirlar: [
      hekim('A', { kabulOran: null, ciroUretimOran: 79.9 }),
      hekim('BB', { kabulOran: 40, onay: 10, ciroUretimOran: 80 }),
      hekim('CCC', { kabulOran: 60, onay: 20, ciroUretimOran: 100, blokede: 500, ciro: 9 }),
    ],
  } as unknown as HekimAnalizi
  await ac(AnalizHekim, { veri })
  const adlar = () => satirMetinleri().map(([ad]) => ad)
  expect(adlar()).toEqual(['CCC', 'BB', 'A'])
  // The second click turns the order round: 40 now comes before 60, yet the missing rate stays at
  // the end.
  await tikla('Kabul', 'thead button')
  await tikla('Kabul', 'thead button')
  expect(adlar()).toEqual(['BB', 'CCC', 'A'])
  const [bb, ccc, a] = [...document.querySelectorAll('tbody tr')].map((tr) => [...tr.children])
  // Cell 4 is the acceptance rate and cell 11 the production rate. For the latter 79.9 is red, 80
  // yellow and 100 green; a missing rate gets no colour, so the pattern finds just its alignment
  // class.
  expect(
    [bb, ccc, a].map((h) => [h[4].className, h[11].className].map((c) => /yazi-sari|text-\w+$/.exec(c)?.[0])),
  ).toEqual([
    ['yazi-sari', 'yazi-sari'],
    ['text-success', 'text-success'],
    ['text-center', 'text-error'],
  ])
  expect(satirMetinleri()[2].slice(1, 5)).toEqual(['0', '—', '—', '—'])
  expect(ccc[9].textContent).toContain('⏳ 500 ₺ blokede')
  expect(document.querySelector('tfoot')).toBeNull()
})

// Five percent counts as a deviation from exactly 5.0 on, in both directions; 4.9 stays unmarked.
// A missing price or an average of 0 gives a dash, as there is nothing to divide by.
it.each([
  [105, 100, '+5.0% ort.', 'text-success'],
  [104.9, 100, '+4.9% ort.', ''],
  [95, 100, '-5.0% ort.', 'yazi-sari'],
  [null, 100, '—', ''],
  [50, 0, '—', ''],
])('compares the price %s with the average %s', (fiyat, ortalama, metin, yazi) => {
  const sapma = sapmasi(fiyat, ortalama)
  expect([sapmaMetni(sapma), sapmaYazisi(sapma).split(' ')[0]]).toEqual([metin, yazi])
})
// The arrow carries the sign, so the number is written without it: -3 becomes ▼ %3.0. For null no
// class is expected, and toEqual accepts it as undefined or absent.
it.each([
  [0.5, '▲ %0.5', 'opacity-70'],
  [-3, '▼ %3.0', 'text-error'],
  [0, '= %0.0', 'opacity-70'],
  [null, '—', undefined],
])('writes the change %s as "%s"', (degisim, metin, yazi) => expect(degisimi(degisim)).toEqual({ metin, yazi }))

it('shows a treatment’s months by the chosen measure, and one treatment’s branches at a time', async () => {
  sunucuKur()
  // The figures fit together: 300 over 2 treatments gives 150, and the month without any has null
  // for its average.
  const tur = (tedaviTurId: number, ad: string, grupAd: string) => ({
    tedaviTurId,
    ad,
    grupAd,
    adetler: [2, 0],
    toplamlar: [300, 0],
    ortalamalar: [150, null],
    genelOrtalama: 150,
    toplamAdet: 2,
    degisim: null,
    subeler: [{ sube: 'Bursa', ortalama: 165, adet: 1 }],
  })
  const veri: TedaviFiyatAnalizi = {
    basTar: '01.05.2026',
    bitTar: '30.06.2026',
    subeSayisi: 1,
    aylar: ['2026-05', '2026-06'],
    satirlar: [tur(1, 'Kron', 'Protez'), tur(2, 'Vida', 'İmplant'), tur(3, 'Tel', 'Ortodonti')],
  }
  await ac(AnalizTedaviFiyat, { veri })
  expect([...alan<HTMLSelectElement>('Grup').options].map((o) => o.text)).toEqual([
    'Tümü',
    'Ortodonti',
    'Protez',
    'İmplant',
  ])
  expect(satirMetinleri()[0].slice(2)).toEqual(['150 ₺', '—', '150 ₺', '2', '—'])
  await tikla('Hücrelerde o ayın işlem adedi')
  // The month without treatments keeps its dash in this measure too, instead of showing 0.
  expect(satirMetinleri()[0].slice(2)).toEqual(['2', '—', '2', '2', '—'])
  await tikla('Kron')
  await tikla('Vida')
  // Three treatments and one opened row: opening Vida has closed Kron, otherwise there would be
  // five.
  expect(satirMetinleri()).toHaveLength(4)
  // The branch is compared with the treatment's overall average: 165 against 150 is 10 percent
  // more.
  expect(sayfaMetni()).toMatch(/Vida \(01.05.2026 – 30.06.2026\)Bursa ?165 ₺1 adet · \+10.0% ort\./)
})
