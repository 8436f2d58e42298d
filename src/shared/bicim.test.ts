/*
 * Pins the exact Turkish spelling of the formatters in a table of calls, and apart from that the
 * two number helpers beneath them, `yuvarla` and `sayi`.
 */
import { expect, it } from 'vitest'
import {
  ondalik,
  oran,
  para,
  paraIkiHane,
  paraKisa,
  paraKuruslu,
  paraOnde,
  paraTl,
  sayi,
  sure,
  tamSayi,
  telefonGoster,
  yuvarla,
} from './bicim'

// Each formatter gets the value alone, so a missing or unreadable one shows that function's own
// default: '0 ₺' from `para`, a dash from `oran`.
it.each([
  [para, 1234567.4, '1.234.567 ₺'],
  [para, '1250', '1.250 ₺'],
  [para, -0.4, '0 ₺'],
  [para, null, '0 ₺'],
  [para, 'yok', '0 ₺'],
  [paraTl, 999.5, '1.000 TL'],
  [paraKisa, 0, '—'],
  [paraKisa, 4500, '4.500₺'],
  [paraOnde, -1500, '-₺1.500'],
  [paraKuruslu, 1234.5, '₺1.234,5'],
  [paraKuruslu, 1234, '₺1.234'],
  [paraIkiHane, 1234.5, '₺1.234,50'],
  [paraIkiHane, -0.001, '₺0,00'],
  [tamSayi, '', '0'],
  [ondalik, 12.345, '12,3'],
  [ondalik, -0.04, '0'],
  [oran, 0.625, '%63'],
  [oran, undefined, '—'],
  [sure, 3909, '1:05:09'],
  [sure, 309.4, '5:09'],
  [telefonGoster, '05321234567', '0532 123 45 67'],
  [telefonGoster, '+49 30 12', '+49 30 12'],
] as [(deger: unknown) => string, unknown, string][])('%o writes %o as %s', (bicim, deger, beklenen) =>
  expect(bicim(deger)).toBe(beklenen),
)

it('rounds a half up, also below zero, and never to -0', () => {
  // -2.5 + 0.5 is -2, which the floor keeps, so a half goes up to -2 and not to -3.
  expect([2.5, -2.5, -0.5, -0.2, '7.5', Infinity].map(yuvarla)).toEqual([3, -2, 0, 0, 8, 0])
  expect([null, '', '12', 'x', NaN].map(sayi)).toEqual([0, 0, 12, 0, 0])
})
