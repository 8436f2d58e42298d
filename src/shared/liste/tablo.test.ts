/*
 * Checks `useTablo` through what it returns: the tests click headers and write `suzgec`, then read
 * ids, cells, choices and sums. Sorting takes the raw value of a column, while cells and choices
 * take the written one. The results are computed, so a change shows at the next read without a
 * tick.
 */
import { expect, it } from 'vitest'
import { ref } from 'vue'
import { paraKuruslu, cizgili } from '../bicim'
import { useTablo, type Sutun } from './tablo'

interface Satir {
  id: number
  tarih: string | null
  ad: string
  net: number
}
const SATIRLAR: Satir[] = [
  { id: 1, tarih: '2026-06-02', ad: 'IŞIL', net: 0.1 },
  { id: 2, tarih: null, ad: '', net: 0.2 },
  { id: 3, tarih: '2026-06-10', ad: 'İSMAİL', net: 5 },
]
const BRUT: Sutun<Satir> = { alan: 'brut', ad: 'Brüt', deger: (s) => s.net * 2, yaz: (d) => paraKuruslu(d) }

it('sorts, searches and sums a column by what it shows, over the rows in view', () => {
  const sutunlar: Sutun<Satir>[] = [
    { alan: 'tarih', ad: 'Tarih', tur: 'tarih' },
    { alan: 'ad', ad: 'Ad', suzulur: true, yaz: cizgili },
    { ...BRUT, toplam: paraKuruslu },
  ]
  const tablo = useTablo(() => SATIRLAR, sutunlar)
  const gorunen = () => tablo.gorunen.value.map((s) => s.id)
  // Starts with the date column, newest on top; the missing date of 2 counts as smallest.
  expect(gorunen()).toEqual([3, 1, 2])
  tablo.siralama.tikla('brut')
  expect(gorunen()).toEqual([1, 2, 3])
  expect(sutunlar.map((sutun) => tablo.hucre(SATIRLAR[1], sutun))).toEqual(['', '—', '₺0,4'])

  // 0.2 + 0.4 + 10; the search below leaves only the 0.2 of row 1.
  expect(tablo.toplam(sutunlar[2])).toBe('₺10,6')
  tablo.suzgec.ad = 'ış'
  expect([gorunen(), tablo.toplam(sutunlar[2])]).toEqual([[1], '₺0,2'])
})

it('goes back to the delivered order on a third press, and keeps missing values last', () => {
  const tablo = useTablo(() => SATIRLAR, [{ alan: 'tarih', ad: 'Tarih', tur: 'tarih' }], {
    ucDurum: true,
    eksik: 'sonda',
  })
  // Each order is read before the press. The table starts descending, already the second state, so
  // the first press clears the sorting and the next two give ascending and descending.
  const siralar = [0, 1, 2, 3].map(() => {
    const sira = tablo.gorunen.value.map((s) => s.id)
    tablo.siralama.tikla('tarih')
    return sira
  })
  expect(siralar).toEqual([
    [3, 1, 2],
    [1, 2, 3],
    [1, 3, 2],
    [3, 1, 2],
  ])
})

it('offers the values that a column shows as choices, and keeps exactly the rows that show the chosen one', () => {
  const tipler = ref([0, 3, 1, 4])
  const tip: Sutun<{ id: number }> = {
    alan: 'tip',
    ad: 'Tip',
    suzulur: 'secim',
    deger: (s) => tipler.value[s.id],
    yaz: (d) => (d === 1 ? 'RPT' : d === 4 ? 'RPT-Eski' : 'Yeni'),
  }
  const tablo = useTablo(() => tipler.value.map((_, id) => ({ id })), [tip])
  expect(tablo.secenekler(tip)).toEqual(['RPT', 'RPT-Eski', 'Yeni'])
  const kalan = (aranan: string) => {
    tablo.suzgec.tip = aranan
    return tablo.gorunen.value.map((s) => s.id)
  }
  // 0 and 3 both read Yeni. The comparison is exact, so RPT doesn't let RPT-Eski through.
  expect([kalan('Yeni'), kalan('RPT')]).toEqual([[0, 1], [2]])
  tipler.value = [0]
  expect(tablo.secenekler(tip)).toContain('RPT')
})
