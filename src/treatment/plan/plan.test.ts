/*
 * Checks the rules by which a plan is read, drafted and printed. Plans, lines and a small
 * catalogue are built by hand and passed to plain functions; only the demo catalogue and the
 * printout need the test server. The drafting functions work in sequence: a chosen type is turned
 * into an entry, then put on teeth, each call starting from the lines the last one returned.
 */
import { expect, it } from 'vitest'
import { ac, bul, girisYap, sayfaMetni, sunucuKur } from '../../../test/ekran'
import { api } from '../../shared/api'
import type { SubeTedaviTur, TedaviPlan } from '../types'
import {
  gorusmeNotlari,
  klinikTakipEtiketi,
  listeFiyatGoster,
  notYeterli,
  planDurumu,
  planTarihi,
  tedaviSatirlari,
} from './plan'
import { SABLONLAR, sablondanTaslak, tedaviEkle, turSatirlari, turSec } from './planTaslagi'
import TedaviPlanCikti from './TedaviPlanCikti.vue'

/**
 * The cast lets a test pass a missing price, which the type itself doesn't allow.
 */
const detay = (id: number, disNo: string, tedaviTurId: number, ucret: number | null) => ({
  id,
  disNo,
  tedaviTurId,
  tedaviTurAd: `Tür ${tedaviTurId}`,
  groupTip: null,
  ucret: ucret as number,
  listeFiyat: 0,
})
/**
 * A new plan without lines; `ek` overrides whatever a test is about.
 */
const plan = (ek: Partial<TedaviPlan> = {}): TedaviPlan => ({
  id: 1,
  durum: 'A',
  tarih: '2026-05-01',
  onGorusmeTarih: null,
  onaylamaTarih: null,
  doktorId: 11,
  doktorAdSoyad: 'İpek Işık',
  aciklama: '',
  toplamMiktar: 0,
  listeFiyat: null,
  indirimOran: null,
  hekimIndirimi: null,
  gorusmeNotlar: [],
  klinikTakipDurumu: null,
  klinikTakipNot: null,
  detayList: [],
  ...ek,
})

it('reads states, dates, categories and notes of a plan', () => {
  expect(['', null, 'A', 'K', 'O'].map((d) => planDurumu(d).label)).toEqual([
    'Yeni',
    'Yeni',
    'Yeni',
    'Kesinleşmemiş',
    'Onaylı',
  ])
  const tarihler = { onGorusmeTarih: '2026-05-02', onaylamaTarih: '2026-05-03' }
  // Each state shows the date on which it was reached.
  expect((['A', 'K', 'O'] as const).map((durum) => planTarihi(plan({ durum, ...tarihler })))).toEqual([
    '2026-05-01',
    '2026-05-02',
    '2026-05-03',
  ])
  // An approved plan without an approval date falls back to the plan's own date, not to that of
  // the unconfirmed step.
  expect(planTarihi(plan({ durum: 'O', onGorusmeTarih: '2026-05-02' }))).toBe('2026-05-01')
  // 0 and null both mean no category yet, while an unknown number such as 9 gets a dash.
  expect([0, null, 6, 9].map(klinikTakipEtiketi)).toEqual([
    'Kategorilendirilmemiş',
    'Kategorilendirilmemiş',
    'Tedavi/Klinik/Doktor Araştırıyor',
    '—',
  ])
  // A single note in the old field is read as a list of one, without an id.
  expect(gorusmeNotlari(plan({ gorusmeNot: 'Eski' }))).toMatchObject([{ id: null, not: 'Eski', kaynak: 'ESKI' }])
  expect(gorusmeNotlari(plan())).toEqual([])
  // Letters are counted, not characters: the first has four, the second five Turkish ones, the
  // third five spread over spaces.
  expect(['abcd 12345 !!', 'ışğüö', 'ab cd e'].map(notYeterli)).toEqual([false, true, true])
  expect(listeFiyatGoster({ listeFiyat: 900, toplamMiktar: 900 })).toBe(false)
  expect(listeFiyatGoster({ listeFiyat: 1000, toplamMiktar: 900 })).toBe(true)
})

it('groups lines by treatment; a missing price counts as nothing', () => {
  // The missing price adds 0 but its tooth still counts: 300 over 2 teeth gives 150. Rows keep the
  // order in which their treatments first appear.
  const satirlar = tedaviSatirlari([detay(1, '16', 7, 300), detay(2, 'UST', 5, 100), detay(3, '17', 7, null)])
  expect(satirlar.map((s) => [s.tedaviTurId, s.detaylar.map((d) => d.disNo), s.adet, s.toplam, s.ortalama])).toEqual([
    [7, ['16', '17'], 2, 300, 150],
    [5, ['UST'], 1, 100, 100],
  ])
})

const tur = (id: number, ad: string, subeUcret: number | null = null): SubeTedaviTur => ({
  id,
  ad,
  groupTip: null,
  standartUcret: 1000,
  subeUcret,
  categoryId: 1,
  labaGonderilebilir: false,
})
const KATALOG = [
  { id: 1, ad: 'Cerrahi', turler: [tur(1, 'Diş Çekimi'), tur(2, 'IŞIN', 0)] },
  { id: 2, ad: 'İmplant', turler: [tur(3, ' implant ithal ')] },
]

it('puts a treatment on a tooth once, at the price of the branch even when that is 0', () => {
  // The standard price here is 1000, so a 0 shows that the branch's price was taken.
  const ilk = tedaviEkle([], turSec(KATALOG[0].turler[1]), ['16', '17'])
  expect(ilk.satirlar).toMatchObject([
    { disNo: '16', ucret: 0, listeFiyat: 0 },
    { disNo: '17', ucret: 0 },
  ])
  // 17 has this treatment already and is skipped, 18 is added. A different treatment may still go
  // on 17, as the last line shows.
  const ikinci = tedaviEkle(ilk.satirlar, turSec(KATALOG[0].turler[1]), ['17', '18'])
  expect([ikinci.eklenen, ikinci.atlanan, ikinci.satirlar.length]).toEqual([1, 1, 3])
  expect(tedaviEkle(ikinci.satirlar, turSec(KATALOG[0].turler[0]), ['17']).eklenen).toBe(1)
})

it('fills a template from what the branch offers and names the rest', () => {
  const { satirlar, bulunamayan } = sablondanTaslak(SABLONLAR[0], KATALOG)
  expect(satirlar.map((s) => s.disNo).join(' ')).toBe('12 15 22 25 32 35 42 45')
  // A type that the catalogue lacks is named once, not for each tooth it was meant for.
  expect(bulunamayan).toEqual(['Monolitik Zirkonyum İmplant Üstü Oklüzalden Vidalı'])
})

// Case, Turkish letters and outer spaces make no difference. A search also leaves category 1, as
// "i" finds the implant of category 2.
it.each([
  ['', ['Diş Çekimi']],
  ['cekim', ['Diş Çekimi']],
  [' işin ', ['IŞIN']],
  ['isin', ['IŞIN']],
  ['i', ['Diş Çekimi', 'IŞIN', ' implant ithal ']],
  ['yok', []],
])('finds treatment types by "%s"', (aranan, beklenen) => {
  const bulunan = turSatirlari(KATALOG, 1, aranan).map((s) => s.tur.ad)
  // Without a search text more rows may come back, so only the first is compared.
  expect(aranan ? bulunan : bulunan.slice(0, 1)).toEqual(beklenen)
})

it('offers every template completely from the catalogue of the demo data', async () => {
  sunucuKur()
  await girisYap('doktor')
  const { data: katalog } = await api.get<typeof KATALOG>('/api/v2/klinik/tedavi-tur/sube/1')
  // A template whose type names didn't match the catalogue would come out with fewer lines than
  // given here.
  expect(SABLONLAR.map((s) => sablondanTaslak(s, katalog).satirlar.length)).toEqual([32, 40, 36, 14, 14])
})

it('prints the plan that the patient signs', async () => {
  sunucuKur()
  let kapandi = 0
  // A patient without a name is printed as a dash.
  const hasta = { ad: '', soyad: '', protokolNo: 12 }
  const detayList = [detay(1, '16', 7, 1000), detay(2, 'UST', 7, 234.5)]
  const props = { hasta, onClose: () => kapandi++ }
  const dolu = await ac(TedaviPlanCikti, {
    ...props,
    plan: plan({ durum: 'K', onGorusmeTarih: '2026-05-02', detayList }),
  })
  expect(sayfaMetni()).toContain('Hasta:—Protokol No:12Hekim:İpek IşıkPlan Tarihi:02.05.2026Plan Durumu:Kesinleşmemiş')
  expect(sayfaMetni()).toContain('Düzenleme Tarihi:15 Haziran 2026')
  // The cells run together: row 1, "Tür 7", teeth "16, ÜST", 2 pieces, then the total of 2.
  expect(sayfaMetni()).toContain('1Tür 716, ÜST2TOPLAM2')
  // 1000 + 234.5 is printed rounded to whole lira.
  expect(sayfaMetni()).toContain('Toplam Tedavi Ücreti: 1.235 ₺')
  // A click on the sheet must not close it; one on the dialog around it does.
  document.querySelector<HTMLElement>('.yaprak table')?.click()
  expect(kapandi).toBe(0)
  bul('TEDAVİ PLANI', '[role=dialog]').click()
  expect(kapandi).toBe(1)
  // Removed first, or the next checks would still find this printout's total on the page.
  dolu.w.unmount()

  await ac(TedaviPlanCikti, { ...props, plan: plan() })
  expect(sayfaMetni()).toContain('Plan detayı bulunmuyor.')
  expect(sayfaMetni()).toContain('listelenen 0 adet')
  expect(sayfaMetni()).not.toMatch(/TOPLAM|Toplam Tedavi Ücreti/)
})
