import { expect, it } from 'vitest'
import { kesintiOrani, kesintiTutari, odemeYolu } from './komisyon'

const GRUP = { subeTip: '1', subeId: 1 } as const
const ORTAK = { subeTip: '2', subeId: 4 } as const
/** An outside branch that shares the group's bank contract for credit cards only. */
const SOZLESMELI = { subeTip: '2', subeId: 380185 } as const

it.each([
  ['Kredi Kartı', GRUP, null, 1000, 37],
  ['KREDİ KARTI', GRUP, null, 1000, 37],
  ['Kredi Kartı', ORTAK, null, 1000, 0],
  ['Kredi Kartı', SOZLESMELI, null, 1000, 37],
  ['Sanal Pos', GRUP, 3, 1000, 97],
  ['Sanal Pos', GRUP, 1, 999, 37],
  // Less than a lira is no commission.
  ['Sanal Pos', GRUP, 1, 26, 0],
  ['Sanal Pos', GRUP, 9, 10000, 2289],
  ['Sanal Pos', GRUP, null, 1000, 0],
  ['Sanal Pos', SOZLESMELI, 3, 1000, 0],
  // A name that fits two ways still asks for the number of instalments.
  ['Sanal Kredi Kartı', GRUP, 3, 1000, 97],
  // A count left over from another method makes no commission.
  ['Nakit', GRUP, 3, 1000, 0],
  ['Kredi Kartı', GRUP, 9, 1000, 37],
])('%s at %o in %s instalments keeps back of %d: %d', (tur, sube, taksit, tutar, kesinti) => {
  expect(kesintiTutari(tutar, kesintiOrani(odemeYolu(tur, sube), taksit))).toBe(kesinti)
})
