/*
 * Pins the pure rules behind the debtor list: how a plan is judged against the debt, what the
 * filters let through and how the exported rows close. Patients are partial records, so a case
 * names just the fields that matter to it. The filter cases share three patients and one map of
 * promises, whose counts then decide which filters stay active. The last test feeds real sums into
 * the row builder and compares chosen columns.
 */
import { describe, expect, it, test, vi } from 'vitest'
import { hekimCipleri } from '../ayYukleme'
import {
  bitimHali,
  borcluSayilari,
  borcluSuz,
  borcluToplamlari,
  bosSuzgec,
  etkinSuzgec,
  kronik,
  onerilenTaksitGunu,
  planDolu,
  plansizMi,
  uyumsuzluk,
  type BorcluSuzgeci,
} from './borclu'
import { listeSatirlari, taksitlerMetni } from './borcluCikti'
import type { BorcluHasta, TahsilatSatiri } from '../types'

/**
 * The cast hides missing fields: a rule that starts to read another one gets undefined here, not a
 * type error.
 */
const hasta = (ek: Partial<BorcluHasta>) =>
  ({ hastaId: 1, adSoyad: '', telefon: '', buAySatirlar: [], ...ek }) as BorcluHasta
const borc = (kalanBorc: number, tumPlanlanmisKalan: number) => hasta({ kalanBorc, tumPlanlanmisKalan })

// The tolerance includes its edge: 1000 against 999 is no mismatch, 1000 against 998.4 is one of
// 1.6. A planned 1 still counts as no plan, so 3500 against 1 is unplanned and not short.
test.each([
  [3500, 3499.5, undefined, false, true],
  [3500, 1, undefined, true, false],
  [0.8, 0, undefined, false, true],
  [3000, 3500, '↓ 500', false, true],
  [3000, 2500, '↑ 500', false, false],
  [1000, 999, undefined, false, true],
  [1000, 998.4, '↑ 1.6', false, false],
])('debt %d, planned %d', (kalan, plan, fark, plansiz, dolu) => {
  const h = borc(kalan, plan)
  const u = uyumsuzluk(h)
  // Rounded to a tenth because 1000 - 998.4 is not exactly 1.6 in floating point.
  expect(u ? `${u.tur === 'eksik' ? '↑' : '↓'} ${Math.round(u.tutar * 10) / 10}` : undefined).toBe(fark)
  expect([plansizMi(h), planDolu(h)]).toEqual([plansiz, dolu])
})

// Either measure is enough: 45 days make 2 times red, 6 times are red with 0 days.
test.each([
  [3, 0, 'sari'],
  [2, 45, 'kirmizi'],
  [5, 44, 'sari'],
  [6, 0, 'kirmizi'],
  [2, 20, null],
])('put off %d times over %d days', (kronikRollover, kronikSurukleneGun, ton) =>
  expect(kronik({ kronikRollover, kronikSurukleneGun })).toBe(ton),
)

test('a new instalment falls on today, or on the middle of another month', () => {
  // Half past midnight, local time: in zones well ahead of UTC, a day taken from UTC would still
  // be 2 June.
  vi.useFakeTimers({ now: new Date('2026-06-03T00:30:00') })
  expect([onerilenTaksitGunu(6, 2026), onerilenTaksitGunu(5, 2026)]).toEqual(['2026-06-03', '2026-05-15'])
})

describe('the filters', () => {
  const hastalar = [
    hasta({ hastaId: 1, adSoyad: 'İBRAHİM IŞIK', telefon: '05321234567', buAyTahsilat: 10, subeAd: 'A' }),
    hasta({ hastaId: 2, adSoyad: 'AYŞE KAYA', ortodontiVarMi: true, buAyBlokede: 5, subeAd: 'B', kalanBorc: 100 }),
    hasta({ hastaId: 3, adSoyad: 'CAN DEMİR', subeAd: '' }),
  ]
  // Keyed by hastaId. Patient 3 has no entry and so counts as 'yok'.
  const bitimler = { 1: { durum: 'ACIK', vadesiGecti: true }, 2: { durum: 'GERCEKLESTI' } } as never
  const sayilar = borcluSayilari(hastalar, bitimler)
  const kalan = (s: Partial<BorcluSuzgeci>) =>
    borcluSuz(hastalar, { ...bosSuzgec(), ...s }, bitimler).map((h) => h.hastaId)

  // Marks add up: patient 2 is unplanned but not chronic, so asking for both leaves nobody.
  it.each<[Partial<BorcluSuzgeci>, number[]]>([
    [{ ara: ' ibrahim' }, [1]],
    [{ ara: 'ışık' }, [1]],
    [{ ara: '0532 123' }, [1]],
    [{ sube: '—' }, [3]],
    [{ orto: 'only' }, [2]],
    [{ orto: 'haric' }, [1, 3]],
    [{ tahsilat: 'yok' }, [2, 3]],
    [{ tahsilat: 'blokede' }, [2]],
    [{ bitim: 'verildi' }, [1]],
    [{ bitim: 'yok' }, [3]],
    [{ isaretler: ['plansiz'] }, [2]],
    [{ isaretler: ['plansiz', 'kronik'] }, []],
  ])('%o leaves %o', (secim, idler) => expect(kalan(secim)).toEqual(idler))

  it('act only while their control can be seen', () => {
    const secim: BorcluSuzgeci = { ...bosSuzgec(), sube: 'A', orto: 'only', tahsilat: 'blokede', bitim: 'gecti' }
    expect(etkinSuzgec(secim, sayilar, true)).toEqual(secim)
    // The third patient alone has no orthodontics and nothing blocked, and null leaves the promise
    // counts unknown.
    const bos = borcluSayilari([hastalar[2]], null)
    expect(etkinSuzgec(secim, bos, false)).toEqual(bosSuzgec())
  })
})

test('a promise that was taken back is none', () =>
  expect(bitimHali({ durum: 'IPTAL', vadesiGecti: false })).toBe('yok'))

test('doctors by their patients, those without a doctor last', () => {
  const liste = [
    { ad: null, count: 9 },
    { ad: 'Şule', count: 2 },
    { ad: 'Çağrı', count: 2 },
    { ad: 'Veli', count: 5 },
  ]
  // The tie at 2 is settled by name. The 9 without a doctor come last despite their count.
  expect(hekimCipleri(liste).map((h) => h.deger)).toEqual(['', 'Veli', 'Çağrı', 'Şule', '__bos__'])
  expect([hekimCipleri(liste)[0].sayi, hekimCipleri([])]).toEqual([18, []])
})

test('the sheet closes with the sums of its rows, and orthodontics apart where there are any', () => {
  const satir = (ek: Partial<TahsilatSatiri>) => ({ tarih: '2026-06-05', miktar: 2500, ...ek }) as TahsilatSatiri
  expect(taksitlerMetni([satir({ odemeTipi: 1, durum: 0 }), satir({ durum: 2 }), satir({ durum: 7 })])).toBe(
    '05.06: 2.500 ₺ (Ara) ✓ | 05.06: 2.500 ₺ ✗ | 05.06: 2.500 ₺ ↻',
  )
  const yaz = (...hastalar: BorcluHasta[]) =>
    listeSatirlari({ ay: 6, yil: 2026, hastalar, toplam: borcluToplamlari(hastalar), alinan: 700, detay: false })
  const [a, b] = [hasta({ buAyPlanliKalan: 300.4 }), hasta({ buAyPlanliKalan: 200, ortodontiVarMi: true })]
  expect(yaz(a).map((s) => [s['Hasta'], s['Bu Ay Planlı']])).toEqual([
    ['', 300],
    ['TOPLAM (1 hasta)', 300],
  ])
  const satirlar = yaz(a, b)
  expect(satirlar[2]['Bu Ay Planlanan Ödemeler']).toBe('Bekleyen: 500 ₺ / Alınan: 700 ₺')
  // Skips two patients and the total; 500.4 - 200 leaves 300.4, shown as 300.
  expect(satirlar.slice(3).map((s) => [s['Hasta'], s['Bu Ay Planlı']])).toEqual([
    ['🦷 ORTO ALT-TOPLAM', 200],
    ['ORTO HARİÇ (RÖM Plan)', 300],
  ])
})
