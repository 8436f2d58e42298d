/*
 * Checks the price arithmetic on its own, without a page or server. Prices are whole lira, so the
 * cases turn on where the odd lira goes when a total doesn't divide evenly.
 */
import { expect, it } from 'vitest'
import { fiyatDagit, sonFiyatSorusu, toplamiPaylastir, turUcreti } from './fiyat'

// For 36001 the shares are 27000.75 and 9000.25; the lira lost by rounding down goes to the larger
// fraction. Prices that are all 0 share equally.
it.each([
  [[100, 100, 100], 1000, [334, 333, 333]],
  [[30000, 10000], 36001, [27001, 9000]],
  [[5, 0, 5], 7, [4, 0, 3]],
  [[0, 0], 3, [2, 1]],
  [[700], 0, [0]],
])('spreads over %j the price %i', (ucretler, toplam, beklenen) =>
  expect(fiyatDagit(ucretler, toplam)).toEqual(beklenen),
)
it('spreads every price to exactly itself', () => {
  const ucretler = [18000, 27600, 27600, 10120, 3333, 3333, 3334, 1]
  for (let toplam = 0; toplam < 200_000; toplam += 977)
    expect(fiyatDagit(ucretler, toplam).reduce((a, b) => a + b, 0)).toBe(toplam)
})

// 1001 / 2 rounds to 501, so the first tooth gets 500.
it.each([
  [1000, 3, [334, 333, 333]],
  [1001, 2, [500, 501]],
  [1234, 1, [1234]],
])('a total of %i over %i teeth', (toplam, adet, beklenen) => expect(toplamiPaylastir(toplam, adet)).toEqual(beklenen))

it("takes the branch's own price even when it is 0", () => {
  expect([
    turUcreti({ subeUcret: 0, standartUcret: 500 }),
    turUcreti({ subeUcret: null, standartUcret: 500 }),
    turUcreti({}),
  ]).toEqual([0, 500, 0])
})

it('asks with the averages before and after; without a current price they stay', () => {
  const detay = { id: 1, disNo: '16', tedaviTurId: 5, tedaviTurAd: 'Dolgu', groupTip: null, listeFiyat: 100 }
  const detayList = [
    { ...detay, ucret: 100 },
    { ...detay, id: 2, ucret: 200 },
  ]
  // The factor is 150 / 300, which halves the average from 150 to 75.
  const soru = sonFiyatSorusu({ toplamMiktar: 300, detayList }, 150)
  expect(soru.title).toBe('Fiyat Indirimi')
  expect(soru.message.split('\n')).toEqual([
    'Plan toplami 300 ₺ → 150 ₺',
    'Uye sayisi: 2',
    '',
    'Tedavi Turu bazli birim fiyat:',
    '• Dolgu: 2 uye · 150 ₺ → 75 ₺',
    '',
    'Emin misiniz?',
  ])
  // A total of 0 would mean dividing by zero, so the factor is 1.
  const bedava = sonFiyatSorusu({ toplamMiktar: 0, detayList: [{ ...detay, ucret: 0 }] }, 150)
  expect(bedava).toMatchObject({ title: 'Fiyat Artisi', message: expect.stringContaining('0 ₺ → 0 ₺') })
})
