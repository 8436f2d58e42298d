/*
 * Checks the rules of the mobile pages that can be tested as plain functions, without a screen or
 * a server. Each test feeds small literal inputs and compares whole results, so a change of order
 * or wording shows as well. The rules that depend on today run with a fixed `Date`.
 */
import { describe, expect, it, vi } from 'vitest'
import type { KlinikRandevu } from '../patient/types'
import type { TedaviPlanDetay } from '../treatment/types'
import { donemBasi, oncesi } from './hasta/donem'
import { implantGruplari, planGruplari, randevulariSirala } from './hasta/hastaOzet'
import { bildirimBaslikCoz, linkEtiket } from './bildirim/mobilBildirim'
import { bosMuhataplar, hedefMetni, kanallar, notKusuru } from './hasta/notKanallari'
import { mesajYolu } from './bildirim/push'

// Each row gives title and source, then the expected icon, kind, event and identity. The third row
// gets its icon from the wording, as its own has become a question mark. A source of BRIFING
// supplies an icon where the title has none, while NOT does not.
describe('title of an inbox item', () => {
  it.each([
    [
      '📋 Tedavi planı oluşturuldu — IŞIL İNCİ #12 — KDK',
      null,
      '📋',
      'plan',
      'Tedavi planı oluşturuldu',
      'IŞIL İNCİ #12 — KDK',
    ],
    ['✅\uFE0F Plan onaylandı', null, '✅', 'onay', 'Plan onaylandı', ''],
    ['? BUGÜN BİTİM GÜNÜ ? Ali Veli', null, '🏁', 'bitim', 'BUGÜN BİTİM GÜNÜ', 'Ali Veli'],
    ['Plan kesinleşmedi, geri çekildi', null, '↩', 'geri', 'Plan kesinleşmedi, geri çekildi', ''],
    ['Günaydın', 'BRIFING', '☀\uFE0F', 'brifing', 'Günaydın', ''],
    ['Günaydın', 'NOT', null, null, 'Günaydın', ''],
    [undefined, undefined, null, null, '', ''],
  ] as const)('%s', (baslik, kaynak, ikon, tur, olay, kimlik) => {
    expect(bildirimBaslikCoz(baslik, kaynak ?? undefined)).toEqual({ ikon, tur, olay, kimlik })
  })
  it('labels the link by source before address', () => {
    // The first two calls share one address, so the differing labels can come from the source
    // alone.
    expect(linkEtiket({ kaynak: 'BRIFING', link: '/klinik/bitim-plani' })).toBe('☀️ Brifingi aç')
    expect(linkEtiket({ kaynak: 'BITIM', link: '/klinik/bitim-plani' })).toBe('🏁 Bitim Planım')
    expect(linkEtiket({ kaynak: 'BITIM', link: null })).toBe('')
  })
})

// An item number wins over a patient number. The slash in '../x' is encoded, so the value stays a
// single segment of the path.
it.each([
  [{ bildirimId: 42, hastaId: 7 }, '/m/bildirimler?b=42'],
  [{ hastaId: '7', noteId: 9 }, '/m/hasta/7?not=9'],
  [{ hastaId: '../x' }, '/m/hasta/..%2Fx'],
  [undefined, '/m/bildirimler'],
])('a tap on a message with %j leads to %s', (data, yol) => expect(mesajYolu({ data })).toBe(yol))

it('periods begin on the same day of an earlier month, or run over', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-05-31T12:00') })
  // Two months before 31 May is 31 March. Three months before would be 31 February, which in 2026
  // runs three days past the 28th, to 3 March.
  expect([donemBasi('BUAY'), donemBasi('SON2'), donemBasi('SON3')]).toEqual(['2026-05-01', '2026-03-31', '2026-03-03'])
  // 18:00 is still ahead of the fixed noon and yet counts as today; the 29th is two days back.
  expect([oncesi('2026-05-31'), oncesi('2026-05-31 18:00:00'), oncesi('2026-05-29 11:00:00')]).toEqual([
    'bugün',
    'bugün',
    '2 gün önce',
  ])
})

it('tells a unit price only when all lines of a treatment cost the same', () => {
  const satir = (id: number, tedaviTurAd: string, ucret: number) =>
    ({ id, disNo: String(10 + id), tedaviTurAd, ucret }) as TedaviPlanDetay
  const gruplar = planGruplari([
    satir(1, 'İmplant', 20000),
    satir(2, '', 500),
    satir(3, 'İmplant', 20000),
    satir(4, 'Dolgu', 100),
    satir(5, 'Dolgu', 200),
  ])
  // Groups stand in the order of their first line, and an empty name becomes 'Diğer'. Two fillings
  // at 100 and 200 sum to 300 but show no unit price.
  expect(gruplar.map((g) => [g.ad, g.toplam, g.adetMetni])).toEqual([
    ['İmplant', 40000, '2 diş × 20.000₺'],
    ['Diğer', 500, '1 diş × 500₺'],
    ['Dolgu', 300, '2 diş'],
  ])
})

it('groups implants of one day and one team, and puts coming appointments first', () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-06-15T10:00') })
  const implant = (id: number, disNo: string, doktorAdSoyad: string) => ({
    id,
    disNo,
    tarih: '2026-06-01',
    markaAd: 'M',
    doktorAdSoyad,
  })
  const gruplar = implantGruplari([implant(1, '36', 'A'), implant(2, '14', 'A'), implant(3, '11', 'B')])
  // Teeth 36 and 14 share day and doctor and come out sorted; the other doctor's tooth forms its
  // own group.
  expect(gruplar.map((g) => g.disler)).toEqual([['14', '36'], ['11']])

  const r = (id: number, baslamaTarih: string) => ({ id, baslamaTarih }) as KlinikRandevu
  const sirali = randevulariSirala([
    r(1, '2026-06-10 09:00:00'),
    r(2, '2026-07-01 09:00:00'),
    { ...r(3, ''), baslangic: 'bozuk' },
    { ...r(6, ''), tarih: '2026-06-20T09:00' },
    r(4, '2026-06-15 10:00:00'),
    r(5, '2026-06-14 09:00:00'),
  ])
  // At 10:00 on 15 June, number 4 starts this very minute and counts as coming, followed by 20
  // June and 1 July. Past ones follow from the latest back, 14 then 10 June, and the unreadable
  // date comes last.
  expect(sirali.map((x) => x.id)).toEqual([4, 6, 2, 5, 1, 3])
})

it('offers the channels that somebody reads, and says what is missing', () => {
  const m = { ...bosMuhataplar(), yuklendi: true }
  const keyler = (...a: Parameters<typeof kanallar>) => kanallar(...a).map((k) => k.key)
  expect(keyler(m, false, true)).toEqual(['ISLETME', 'CRM'])
  // A CRM owner who is named but not active opens no channel, and the empty doctor list removes
  // that one.
  expect(keyler({ ...m, adli: true, crmSorumluAd: 'Onur' }, false, true)).toEqual(['ISLETME'])
  expect(keyler({ ...m, labMuhataplar: [{ ad: 'L' }] }, true, false)).not.toContain('lab')
  // Relies on doctor and secretary being the first two channels of the follow-up unit.
  const [hekim, sekreter] = kanallar(m, true, true)
  expect([notKusuru(undefined, m, null), notKusuru(hekim, m, null), notKusuru(sekreter, m, 5)]).toEqual([
    'Lütfen bir birim seçin.',
    'Bu hastanın plan hekimi yok — hekime not gönderilemez.',
    '',
  ])
  expect(hedefMetni(hekim, m)).toBe('⚠ Bu hastanın plan hekimi yok')
})
