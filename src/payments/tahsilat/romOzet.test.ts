/*
 * Checks the chips of the summary bar by their visible texts. All cases start from `OZET` and
 * change a figure or two, so the expected ratios can be worked out from its numbers.
 */
import { expect, it } from 'vitest'
import { romCipleri } from './romOzet'

/**
 * The base is 120.000 − 20.000 = 100.000 ₺; without the pulled-back patients' 20.000 ₺ it is
 * 80.000 ₺.
 */
const OZET = {
  ayBasiAktifBorc: 120_000,
  ayBasiOrtoBorc: 20_000,
  subeAktifBorc: 90_000,
  subeAktifBorcOrto: 0,
  romHedefSnapshot: 50_000,
  romHedefOnayli: true,
  buAyOdenen: 42_500,
  kesinDonenAdet: 2,
  kesinDonenAyBasiBorc: 20_000,
  kesinDonenHedef: 10_000,
  kesinDonenTahsilat: 500,
  hastaAdet: 12,
}
const cip = (ad: string, ozet: Parameters<typeof romCipleri>[0] = OZET) => romCipleri(ozet).find((c) => c.ad === ad)

it('measures target and collections by the debt without orthodontics, and again without pulled-back patients', () => {
  expect(cip('Ay Başı Borç')).toMatchObject({ deger: '100.000 ₺', ek: '🦷 orto 20.000 ₺ hariç' })
  expect(cip('Anlık Aktif Borç')?.ek).toBeUndefined()
  expect(cip('RÖM Hedef')).toMatchObject({ oran: '%50.0', liste: { tip: 'ROMHEDEF' } })
  // 50.000 − 10.000 = 40.000 ₺ of target, half of 80.000 ₺.
  expect(cip('RÖM Hedef')?.ipucu).toContain("K'ya dönenler hariç: %50.0 (40.000 ₺ / 80.000 ₺)")
  expect(cip('RÖM Tahsilat')?.oran).toBe('%42.5')
  // 42.500 − 500 = 42.000 ₺, which is 52.5 % of 80.000 ₺.
  expect(cip('RÖM Tahsilat')?.ipucu).toContain("K'ya dönenler hariç: %52.5 (42.000 ₺ / 80.000 ₺)")
  expect(cip('Kesinleşmemişe Dönen')?.ek).toBe('2 hasta · hedef 10.000 ₺')
  expect(cip('Kesinleşmemişe Dönen')?.ipucu).toContain('RÖM oranı: %52.5 · hedef oranı: %50.0')
})

// A base of 0 gives no ratio at all, whereas 0 ₺ collected on a real base gives one of 0.
it.each([
  ['a target nobody has approved opens no list', { romHedefOnayli: false }, 'RÖM Hedef', '— bekliyor', undefined],
  [
    'orthodontic debt alone leaves nothing to measure by',
    { ayBasiOrtoBorc: 120_000 },
    'RÖM Tahsilat',
    '42.500 ₺',
    undefined,
  ],
  ['nothing collected is 0 %', { buAyOdenen: 0 }, 'RÖM Tahsilat', '0 ₺', '%0.0'],
])('%s', (_, degisen, ad, deger, oran) => {
  const bulunan = cip(ad, { ...OZET, ...degisen })
  expect([bulunan?.deger, bulunan?.oran]).toEqual([deger, oran])
})

// 42.500 − 50.500 = −8.000 ₺, or −10 % of 80.000 ₺. The target left is 0, and a target ratio is
// shown only above 0.
it('shows a ratio below 0 when the pulled-back patients had paid more than all together, but no such target', () => {
  const ipucu = cip('Kesinleşmemişe Dönen', { ...OZET, kesinDonenTahsilat: 50_500, kesinDonenHedef: 50_000 })?.ipucu
  expect(ipucu).toContain('RÖM oranı: %-10.0')
  expect(ipucu).not.toContain('hedef oranı')
})

// Missing and null figures both drop their chip.
it('leaves out what the server did not send', () => {
  expect(romCipleri({ hastaAdet: 3 }).map((c) => c.ad)).toEqual(['hasta'])
  expect(cip('Kesinleşmemişe Dönen', { ...OZET, kesinDonenAdet: null })).toBeUndefined()
})
