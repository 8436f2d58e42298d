/*
 * Checks the tooth chart from its plain functions up to the mounted component. The tables pin what
 * disNo and disBilgisi make of tooth numbers, treatment lines and states. The chart tests mount
 * ToothChart through semaAc, click by label or press keys, and read the outcome from the page or
 * from olaylar, the shared list of reported clicks that semaAc empties on each mount.
 */
import { describe, expect, it } from 'vitest'
import { h, reactive } from 'vue'
import { ac, bul, dinlen, sayfaMetni, sunucuKur, tikla } from '../../../test/ekran'
import { bosDis, buildToothInfo, disIpucu, disTonu, tedaviIkonu, type ToothEntry } from './disBilgisi'
import { disNoGecerli, disNoKisa, disNoUzun, isCene } from './disNo'
import ToothChart from './ToothChart.vue'

const dis = (ek: Partial<ToothEntry>): ToothEntry => ({ ...bosDis(), ...ek })

// Lower case is read as a jaw but may not stand in a record: isCene folds the case, disNoGecerli
// compares exactly. 19 and 56 lie just past the last teeth of their quadrants, 18 and 55.
it.each([
  // value, whole jaw, short, long, may stand in a record
  ['UST', true, 'ÜST', 'ÜST ÇENE', true],
  ['ust', true, 'ÜST', 'ÜST ÇENE', false],
  ['Alt', true, 'ALT', 'ALT ÇENE', false],
  [16, false, '16', '16', true],
  ['85', false, '85', '85', true],
  ['19', false, '19', '19', false],
  ['56', false, '56', '56', false],
  [null, false, '', '', false],
])('reads the tooth %s', (deger, cene, kisa, uzun, gecerli) => {
  expect([isCene(deger), disNoKisa(deger), disNoUzun(deger), disNoGecerli(deger)]).toEqual([cene, kisa, uzun, gecerli])
})

// The group beats the name, and tedaviTurAd beats ad. A group of 0 or null has no icon and leaves
// the choice to the name. The capital İ in ÇEKİMİ must become a plain i, or çekim is not found in
// it.
it.each([
  [{ groupTip: 1, ad: 'Dolgu' }, 'implant'],
  [{ groupTip: 3 }, 'protez'],
  [{ groupTip: 0, tedaviTurAd: 'KANAL TEDAVİSİ' }, 'kanal'],
  [{ groupTip: null, tedaviTurAd: 'GÖMÜLÜ DİŞ ÇEKİMİ', ad: 'Dolgu' }, 'cekim'],
  [{ groupTip: 0, ad: 'Diş Taşı Temizliği' }, 'teshis'],
])('picks an icon for %o', (satir, ikon) => expect(tedaviIkonu(satir)).toBe(ikon))

it('gathers lines into one entry per tooth', () => {
  const satir = (disNo: string | number, durum: string | null, groupTip = 1, implantVarmi = false) => ({
    disNo,
    durum,
    groupTip,
    implantVarmi,
  })
  // 16 as a number and as a text share one entry. Its codes a, C and c are not all finished and
  // none is in progress, so it stays a; in 18 a single B is enough. isSaved sees the raw line, so
  // here only a capital C counts as approved.
  const bilgi = buildToothInfo(
    [
      satir(16, 'a', 1, true),
      satir('16', 'C', 3),
      satir('16', 'c', 1),
      satir('17', 'C'),
      satir('17', 'c'),
      satir('18', 'a'),
      satir('18', 'B'),
      satir('UST', null),
    ],
    { getStatus: (s) => s.durum, isSaved: (s) => s.durum === 'C', isSelected: (s) => s.disNo === 'UST' },
  )
  expect(bilgi).toEqual({
    16: { count: 3, types: ['implant', 'protez'], implantVar: true, selected: false, saved: true, status: 'a' },
    17: { count: 2, types: ['implant'], implantVar: false, selected: false, saved: true, status: 'c' },
    18: { count: 2, types: ['implant'], implantVar: false, selected: false, saved: false, status: 'b' },
    UST: { count: 1, types: ['implant'], implantVar: false, selected: true, saved: false },
  })
  expect(buildToothInfo(null)).toEqual({})
})

// The count gives a colour only where there is no status: two lines with status a give no tone, or
// onayli once approved, while a blank status gives adet2.
it.each<[Partial<ToothEntry>, string]>([
  [{ selected: true, gri: true, status: 'b', count: 2, saved: true }, 'secili'],
  [{ gri: true, count: 2, saved: true }, 'gri'],
  [{ status: 'b', count: 2, saved: true }, 'suruyor'],
  [{ status: 'c', count: 1 }, 'bitti'],
  [{ status: 'a', count: 2 }, ''],
  [{ status: 'a', count: 2, saved: true }, 'onayli'],
  [{ status: '', count: 2, saved: true }, 'adet2'],
  [{ count: 5 }, 'adet3'],
  [{ saved: true }, 'onayli'],
])('the strongest state gives the colour: %o', (ek, ton) => expect(disTonu(dis(ek))).toBe(ton))

it('tells in the tooltip what lies on the tooth', () => {
  expect(disIpucu(16, dis({ implantVar: true, label: 'köprü' }))).toBe('16')
  expect(disIpucu(16, dis({ implantVar: true, label: 'köprü', count: 5 }))).toBe('16 — implant mevcut, köprü, 5 tedavi')
})

describe('the chart', () => {
  const olaylar: unknown[] = []
  async function semaAc(ek: Record<string, unknown> = {}) {
    sunucuKur()
    olaylar.length = 0
    // Reactive and written back by the mode listener, as a parent with v-model would do, so that a
    // click on Süt can redraw the chart. The entries of ek come last and can replace a listener
    // or, with undefined, take it away.
    const props = reactive<Record<string, unknown>>({
      mode: 'daimi',
      'onUpdate:mode': (mode: string) => (props.mode = mode),
      onToothClick: (no: number) => olaylar.push(no),
      onCeneClick: (cene: string) => olaylar.push(cene),
      onCeneUnitClick: (birim: string) => olaylar.push(birim),
      ...ek,
    })
    await ac(() => h(ToothChart, props))
  }
  const disler = () => [...document.querySelectorAll<HTMLElement>('[data-dis]')].map((el) => Number(el.dataset.dis))

  it('draws both dentitions as the dentist sees them, and reports every kind of click', async () => {
    await semaAc({ ceneUnit: true, selectedCeneUnit: 'ALT' })
    expect(disler().slice(0, 9)).toEqual([18, 17, 16, 15, 14, 13, 12, 11, 21])
    expect(disler()).toHaveLength(32)
    await tikla('46')
    await tikla('Üst çene tümü')
    await tikla('Alt çene tek birim — ücret diş sayısıyla çarpılmaz')
    // Each kind of click has its own form: a number for a tooth, lower case for all teeth of a
    // jaw, upper case for the jaw as one unit.
    expect(olaylar).toEqual([46, 'ust', 'ALT'])
    expect(bul('Alt çene tek birim — ücret diş sayısıyla çarpılmaz').getAttribute('aria-pressed')).toBe('true')
    expect(bul('Üst çene tek birim — ücret diş sayısıyla çarpılmaz').getAttribute('aria-pressed')).toBe('false')

    await tikla('Süt')
    expect(disler()).toEqual([55, 54, 53, 52, 51, 61, 62, 63, 64, 65, 85, 84, 83, 82, 81, 71, 72, 73, 74, 75])
  })

  it('draws a single treatment on the tooth itself, several as badges', async () => {
    const kalem = (...types: string[]) => dis({ count: types.length, types })
    await semaAc({
      toothInfo: {
        16: kalem('kanal'),
        15: kalem('implant', 'protez'),
        14: kalem('kanal', 'protez'),
        // The canals have gone with the roots.
        13: kalem('implant', 'kanal'),
        12: kalem('teshis', 'implant', 'protez', 'dolgu', 'cekim'),
      },
    })
    // Badges are svg elements nested in the tooth's own svg. Implant and protez together on 15
    // need none, although they are two kinds.
    const rozetler = (no: number) => document.querySelectorAll(`[data-dis="${no}"] svg svg`).length
    expect([16, 15, 14, 13, 12].map(rozetler)).toEqual([0, 0, 2, 1, 4])
  })

  it('fades teeth without lines: neither mouse nor arrow keys reach them', async () => {
    const toothInfo = {
      18: dis({ count: 1, types: ['dolgu'] }),
      16: dis({ saved: true }),
      14: dis({ count: 1, types: ['bilinmeyen'] }),
      44: dis({ count: 2, types: ['kanal', 'protez'] }),
    }
    // The count decides what fades: 16 is approved but has no lines and ignores the click, while
    // 14 stays reachable although its icon key is unknown.
    await semaAc({ toothInfo, dimEmpty: true })
    await tikla('16')
    expect(olaylar).toEqual([])

    const bas = async (key: string) => {
      document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }))
      await dinlen()
      return (document.activeElement as HTMLElement).dataset.dis
    }
    expect([...document.querySelectorAll<HTMLElement>('[data-dis][tabindex="0"]')].map((e) => e.dataset.dis)).toEqual([
      '18',
    ])
    document.querySelector<HTMLElement>('[data-dis="18"]')?.focus()
    // Passes over 17, 16 and 15, which have no lines. Down then lands on 44, straight below 14,
    // and left from there finds no further tooth, so the focus stays.
    expect(await bas('ArrowRight')).toBe('14')
    expect(await bas('ArrowDown')).toBe('44')
    expect(await bas('ArrowLeft')).toBe('44')
    expect(await bas('ArrowUp')).toBe('14')
  })

  it('shows only what the caller uses', async () => {
    await semaAc({ onCeneClick: undefined, legendHasSaved: true, legendHasImplant: false, title: '', showMode: false })
    expect(sayfaMetni()).toContain('Onaylı Seçili 1 tedavi 2 tedavi 3+ tedavi')
    expect(sayfaMetni()).not.toMatch(/İmplant mevcut|Diş Şeması|Daimi|16 diş/)
  })
})
