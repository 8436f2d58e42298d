/*
 * Runs one small set of records through the summary and checks order, cells and totals together.
 */
import { expect, it } from 'vitest'
import { ozetTablosu } from './ozetTablo'

it('sums by two texts: columns by the Turkish alphabet, rows by their money, missing names under a dash', () => {
  const kayit = (satir: string | null, sutun: string | null, tutar: number | null) => ({ satir, sutun, tutar })
  const tablo = ozetTablosu(
    [
      kayit('Ilgın', 'Zimmet', 10.1),
      kayit('Işıl', 'Çek', 30.2),
      kayit('Ilgın', 'Zimmet', 20.2),
      kayit('Umut', 'Cari', 30.3),
      kayit(null, '', null),
    ],
    (k) => k.satir,
    (k) => k.sutun,
    (k) => k.tutar,
  )
  // By character code `Çek` would come after `Zimmet`.
  expect(tablo.sutunlar).toEqual(['—', 'Cari', 'Çek', 'Zimmet'])
  // Equal totals stand in the order in which they came.
  expect(tablo.satirlar.map((s) => [s.ad, s.toplam])).toEqual([
    ['Ilgın', 30.3],
    ['Umut', 30.3],
    ['Işıl', 30.2],
    ['—', 0],
  ])
  // Plain addition gives 10.1 + 20.2 = 30.299999999999997, which would also break the tie with
  // `Umut`.
  expect(tablo.satirlar[0].hucreler).toEqual([null, null, null, { tutar: 30.3, adet: 2 }])
  expect([tablo.sutunToplamlari, tablo.toplam]).toEqual([[0, 30.3, 30.2, 30.3], 90.8])
})
