/*
 * Checks sorting, header clicks, filtering and summing on small literal lists. The sort cases call
 * `sirala` directly and the header cases read the marks after every click. The last test joins the
 * two: `useGorunen` sorts its filtered rows anew when a click changes the state of `useSiralama`.
 */
import { describe, expect, it } from 'vitest'
import { metinSuz, sirala, topla, type SiralaSecenek, type Yon } from './liste'
import { useGorunen, useSiralama } from './siralama'

const ayni = (deger: unknown) => deger

describe('sort', () => {
  // A case holds rows, direction, options and expected order. With `sifir` null counts as 0 and
  // lands between -1 and 2; a text that gives no date becomes null and goes last.
  it.each<[unknown[], Yon, SiralaSecenek, unknown[]]>([
    [[3, null, 1], 'artan', {}, [1, 3, null]],
    [[3, null, 1], 'azalan', {}, [3, 1, null]],
    [['b', '', 'a'], 'artan', { eksik: 'kucuk' }, ['', 'a', 'b']],
    [['b', '', 'a'], 'azalan', { eksik: 'kucuk' }, ['b', 'a', '']],
    [[2, null, -1], 'artan', { eksik: 'sifir' }, [-1, null, 2]],
    [[5, NaN, 4, 1], 'artan', {}, [1, 4, 5, NaN]],
    [['Şule', 'Zeki', 'Sedat'], 'artan', {}, ['Sedat', 'Şule', 'Zeki']],
    [['Şule', 'Zeki', 'Sedat'], 'artan', { metin: 'duz' }, ['Sedat', 'Zeki', 'Şule']],
    [[10, 9, 100], 'artan', {}, [9, 10, 100]],
    [
      ['2026-06-15T22:00:00Z', '2026-06-15', 'belirsiz', '2026-06-15 12:00'],
      'artan',
      { tur: 'tarih' },
      ['2026-06-15', '2026-06-15 12:00', '2026-06-15T22:00:00Z', 'belirsiz'],
    ],
  ])('%j %s %j', (satirlar, yon, secenek, beklenen) => expect(sirala(satirlar, ayni, yon, secenek)).toEqual(beklenen))

  it.each<Yon>(['artan', 'azalan'])('keeps the order of equal rows when %s, and the list itself', (yon) => {
    const satirlar = ['b1', 'a1', 'b2', 'a2'].map((ad) => ({ ad }))
    const sirali = sirala(satirlar, (s) => s.ad[0], yon).map((s) => s.ad)
    // Descending negates the comparison instead of reversing the result, so b1 still precedes b2.
    expect(sirali).toEqual(yon === 'artan' ? ['a1', 'a2', 'b1', 'b2'] : ['b1', 'b2', 'a1', 'a2'])
    expect(satirlar[0].ad).toBe('b1')
  })
})

describe('headers', () => {
  const tikla = (ayar: Parameters<typeof useSiralama<'ad' | 'tutar'>>[0], ...alanlar: ('ad' | 'tutar')[]) => {
    const siralama = useSiralama(ayar)
    return alanlar.map((alan) => {
      siralama.tikla(alan)
      return siralama.isaret('ad') + '|' + siralama.isaret('tutar')
    })
  }
  // `ad` is already sorted upwards at the start, so its first click turns it down.
  it('turn the direction; a new column starts afresh', () =>
    expect(tikla({ alan: 'ad' }, 'ad', 'ad', 'tutar')).toEqual(['▼|', '▲|', '|▲']))
  // For `tutar` the clicks give descending, ascending, then no column, since ascending isn't its
  // first direction.
  it('may start downwards and go back to the delivered order', () =>
    expect(
      tikla(
        { ilkTik: (alan) => (alan === 'tutar' ? 'azalan' : 'artan'), ucDurum: true, isaretler: ['+', '-', '.'] },
        'tutar',
        'tutar',
        'tutar',
        'ad',
      ),
    ).toEqual(['.|-', '.|+', '.|.', '+|.']))
})

it('shows the filtered rows in the chosen order, and sums what is a number', () => {
  const satirlar = [
    { ad: 'IŞIL', tutar: 5 },
    { ad: 'İREM', tutar: '7' },
    { ad: 'OĞUZ', tutar: null },
    { ad: 'İPEK', tutar: 'x' },
  ]
  const siralama = useSiralama<'ad'>()
  const gorunen = useGorunen({
    satirlar: () => metinSuz(satirlar, ' i', (s) => s.ad),
    siralama,
    deger: (s, alan) => s[alan],
  })
  expect(gorunen.value.map((s) => s.ad)).toEqual(['IŞIL', 'İREM', 'İPEK'])
  siralama.tikla('ad')
  expect(gorunen.value.map((s) => s.ad)).toEqual(['IŞIL', 'İPEK', 'İREM'])
  // A filter of blanks returns the very array, not a copy.
  expect(metinSuz(satirlar, '  ', (s) => s.ad)).toBe(satirlar)
  // 5 + 7, with null and 'x' adding 0.
  expect(topla(satirlar, (s) => s.tutar)).toBe(12)
})
