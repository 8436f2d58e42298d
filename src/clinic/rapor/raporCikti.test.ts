/*
 * Checks the calculations of the report and what its workbook and printed page contain. The first
 * cases call the functions of rapor directly. The later ones read the columns and cell values that
 * raporSayfasi returns, and the HTML text from raporBelgesi, so no file is saved and no window
 * opens.
 */
import { expect, it } from 'vitest'
import type { RaporHastaSatir } from '../types'
import type { RaporChip } from './gorunumler'
import { bitenDislerle, hekimGruplari, planSapmasi, raporSuz } from './rapor'
import { raporBelgesi, raporSayfasi } from './raporCikti'

/**
 * The cast lets a row lack fields, so what a case doesn't set, such as hekimAd or baslayan, is
 * undefined at run time.
 */
const satir = (ek: Partial<RaporHastaSatir> = {}) =>
  ({ id: 1, ad: 'İREM', soyad: 'IŞIK', protokolNo: 7, planDurum: 'ONAYLI', taksitler: [], ...ek }) as RaporHastaSatir
const taksit = (durum: number, kalan: number | null) =>
  ({ durum, kalan }) as NonNullable<RaporHastaSatir['taksitler']>[0]

// In the second case 0.1 + 0.2 is slightly more than 0.3, but both sides round to 30 kuruş. In the
// fifth, states 2 and 5 are left out and -20 counts as 0, so 0 stands against a debt of 60.
it.each<
  [ad: string, taksitler: ReturnType<typeof taksit>[], borc: number | null, sonuc: ReturnType<typeof planSapmasi>]
>([
  ['no plan', [], 500, null],
  ['dust of fractions', [taksit(1, 0.1), taksit(8, 0.2)], 0.3, null],
  ['less than half a kuruş', [taksit(1, 100.004)], 100, null],
  ['two kuruş too many', [taksit(1, 100.02)], 100, { tip: 'FAZLA', miktar: 0.02 }],
  [
    'failed, handed over and overpaid lines',
    [taksit(2, 50), taksit(5, 50), taksit(0, -20)],
    60,
    { tip: 'EKSIK', miktar: 60 },
  ],
  ['a debt that is not known', [taksit(1, 40)], null, { tip: 'FAZLA', miktar: 40 }],
])('holds the plan against the debt: %s', (_, taksitler, kalanBorc, sonuc) => {
  expect(planSapmasi({ taksitler, kalanBorc })).toEqual(sonuc)
})

it('counts a tooth as finished with its last treatment, and never below none', () => {
  const yarimlar = [
    { id: 1, disNo: '36' },
    { id: 2, disNo: '36' },
    { id: 3, disNo: '46' },
  ]
  // Tooth 36 has two treatments: ending 1 alone finishes nothing, ending 1 and 2 finishes it. With
  // all three ended two teeth are done, so a row that counts 1 unfinished stops at 0 while its
  // finished ones go from 1 to 3.
  const sayilar = (yarimDisSayisi: number | null, idler: number[]) => {
    const sonuc = bitenDislerle({ yarimDisSayisi, bitenDisSayisi: 1 }, yarimlar, idler)
    return [sonuc.yarimDisSayisi, sonuc.bitenDisSayisi]
  }
  expect([sayilar(2, [1]), sayilar(2, [1, 2]), sayilar(1, [1, 2, 3]), sayilar(null, [3])]).toEqual([
    [2, 1],
    [1, 2],
    [0, 3],
    [0, 2],
  ])
})

it('orders doctors by their patients, those without one last', () => {
  const adlar = ['Şule', null, 'Çağrı', '', 'İpek', 'İpek', null]
  // A null and an empty name fall into the same group, which stays last although its 3 rows are
  // the most. Çağrı and Şule tie at 1 and follow the alphabet.
  expect(hekimGruplari(adlar.map((hekimAd) => satir({ hekimAd }))).map((g) => [g.ad, g.adet])).toEqual([
    ['İpek', 2],
    ['Çağrı', 1],
    ['Şule', 1],
    ['', 3],
  ])
})

it('filters only by what the view shows', () => {
  const satirlar = [satir({ sorumluAd: 'Onur' }), satir({ id: 2, ad: 'Ali', taksitler: [taksit(8, 5)] })]
  const suz = (ad: string, gorunur: boolean) =>
    raporSuz(
      satirlar,
      { ad, hekim: '', sorumlu: 'Onur', taksit: 'VAR' },
      { hekim: true, sorumlu: gorunur, taksit: gorunur },
    ).map((s) => s.id)
  // With the controls hidden both rows stay. Once shown, the first row fails for want of an
  // installment in state 8 and the second for want of sorumluAd.
  expect([suz('', false), suz('irem ışık', false), suz('', true)]).toEqual([[1, 2], [1], []])
})

const ORTAK = ['#', 'Hasta', 'Protokol No', 'Telefon', 'Hekim', 'Plan']
it.each<[RaporChip, rol: string, sutunlar: string[]]>([
  ['', 'ROLE_MUDUR', ['Tedavi', 'Borç', 'Kayıt Tarihi']],
  ['TUTARSIZ', 'ROLE_MUDUR', ['Tedavi', 'Borç', 'Taksitler', 'Kayıt Tarihi']],
  ['SUREC_KAPATMA', 'ROLE_MUDUR', ['Tedavi', 'Borç', 'Son Onay', 'Kayıt Tarihi']],
  [
    'ONAYLI',
    'ROLE_SEKRETER',
    [
      'Tedavi',
      'Plan Ücreti',
      'Bu Ay Ödenen (net)',
      'Kesinti',
      'Blokede',
      'Toplam Ödenen',
      'Borç',
      'Son Onay',
      'Kayıt Tarihi',
    ],
  ],
  [
    'KESINLESMEMIS',
    'ROLE_SEKRETER',
    ['Plan Ücreti', 'Ödenen', 'Borç', 'CRM Takip', 'Klinik Takip', 'Denetim Not', 'Son Ön Görüşme', 'Kayıt Tarihi'],
  ],
])('saves the columns of "%s" for %s', (chip, rol, sutunlar) => {
  expect(raporSayfasi(chip, rol, []).sutunlar.map((s) => s.baslik)).toEqual([...ORTAK, ...sutunlar])
})

it('writes amounts as whole numbers, and everything else as text', () => {
  const { sutunlar } = raporSayfasi('KESINLESMEMIS', 'ROLE_MUDUR', [])
  const s = satir({ soyad: '', kesinlesmemisPlanUcret: 10.5, kesinlesmemisPlanId: 4, klinikTakipDurumu: 6 })
  // The plan id is needed for both follow-up labels; the CRM state is unset and falls back to
  // Bekliyor. 10.5 rounds up to 11.
  expect(sutunlar.map((sutun) => sutun.deger(s, 0))).toEqual([
    ...[1, 'İREM ', '7', '', '', 'Onaylı', 11, 0, 0],
    ...['Bekliyor', 'Tedavi/Klinik/Dr Araştırıyor', 0, '', ''],
  ])
})

it('exports starters and grey patients apart, and prints names as text', () => {
  const satirlar = [
    satir({ ad: '<b>Ali', baslayan: false }),
    satir({ baslayan: true, onayliPlanUcret: 200, odenen: 101 }),
    satir({ ad: 'ARADA' }),
  ]
  const sayfa = raporSayfasi('BASLAYAN_BASLAMAYAN', 'ROLE_MUDUR', satirlar)
  const [, durum, hasta] = sayfa.sutunlar
  // ARADA has no baslayan and drops out, and starters precede grey ones whatever the order of the
  // input.
  expect(sayfa.satirlar.map((s, i) => [durum.deger(s, i), hasta.deger(s, i)])).toEqual([
    ['Başlayan', 'İREM IŞIK'],
    ['Gri', '<b>Ali IŞIK'],
  ])
  const donem = ['2026-06-01', '2026-06-15'] as const
  const belge = raporBelgesi('BASLAYAN_BASLAMAYAN', 'ROLE_MUDUR', satirlar, donem)
  expect(belge.baslik).toBe('Klinik Rapor · Başlayan/Başlamayan · 01.06.2026 – 15.06.2026')
  expect(belge.govde.metin).toContain('&lt;b&gt;Ali')
  // 101 of 200 is 50.5 percent, rounded to 51.
  expect(belge.govde.metin).toContain('%51')
  expect(raporBelgesi('BASLAYAN_BASLAMAYAN', '', [satirlar[2]], donem).govde.metin.match(/Kayıt yok/g)).toHaveLength(2)
})
