/*
 * Checks the rules for choosing, grouping and judging ads by their daily figures. Small builders
 * make sets, ads and rows with defaults that a case overrides where it matters. The rows go
 * through dizinle into an index by ad and day, gorunenSetler picks the sets to show from it, and
 * the grouping, scorecard and analysis work on that choice. Rows and period must overlap, as a row
 * outside the asked days adds nothing to a sum.
 */
import { expect, it } from 'vitest'
import type { Reklam, ReklamMetrikSatir, ReklamSeti } from '../types'
import { reklamAnalizEt } from './analiz'
import { cplMetni, dizinle, gunHucresi, gunListesi, toplamHucresi } from './figurler'
import { cubukBoyu, gunlukSonuc, karneSatirlari, karneSirala } from './karne'
import { cplSirasi, gorunenSetler, pivotSutunlari, sorumluGruplari, subeGruplari, type MetrikSuzgeci } from './pivot'

/**
 * An empty list lets every set pass, so this filter holds nothing back.
 */
const HEPSI: MetrikSuzgeci = { hesaplar: [], kampanyalar: [], sorumlular: [] }
const GUNLER = gunListesi('2026-03-01', '2026-03-03')

/**
 * A durum of 0 is what gorunenSetler takes as running; any other value needs spend in the period
 * to be shown.
 */
const reklam = (id: number, ek: Partial<Reklam> = {}) => ({ id, ad: `R${id}`, kisaKod: '', durum: 0, ...ek }) as Reklam
const set = (id: number, reklamlar: Reklam[], ek: Partial<ReklamSeti> = {}) =>
  ({ id, ad: `S${id}`, durum: 0, sorumlu: null, sube: null, reklamlar, ...ek }) as ReklamSeti
const kisi = (id: number, name = `K${id}`) => ({ id, name, lastName: 'Ak' })
/**
 * The default day is the middle one of GUNLER, so a row counts unless a case moves it or passes
 * other days.
 */
const satir = (reklamId: number, harcananTutar: number, sonuclar = 0, ek: Partial<ReklamMetrikSatir> = {}) => ({
  reklamId,
  tarih: '2026-03-02',
  gosterim: 2000,
  erisim: 1500,
  sonuclar,
  harcananTutar,
  siklik: null,
  ...ek,
})
const gorunen = (setler: ReklamSeti[], satirlar: ReklamMetrikSatir[] = [], suzgec = HEPSI, gunler = GUNLER) =>
  gorunenSetler(setler, suzgec, dizinle(satirlar), gunler)
const kimler = (setler: ReturnType<typeof gorunen>) =>
  setler.map((g) => `${g.set.id}:${g.reklamlar.map(({ id }) => id).join()}`)

it('the days run over the change of the clocks and of the month; a reversed period has none', () => {
  expect(gunListesi('2026-02-27', '2026-03-02')).toEqual(['2026-02-27', '2026-02-28', '2026-03-01', '2026-03-02'])
  // The middle day had 23 hours where European summer time began on it; adding fixed hours instead
  // of a calendar day could lose or repeat a day there.
  expect(gunListesi('2016-03-26', '2016-03-28')).toHaveLength(3)
  expect(gunListesi('2026-03-05', '2026-03-03')).toEqual([])
  expect(gunListesi('', '2026-03-03')).toEqual([])
})

it('what is paused stays only while the period holds spend of it', () => {
  const setler = [
    set(1, [reklam(11, { durum: 1 }), reklam(12)]),
    set(2, [reklam(21, { durum: 1 })]),
    set(3, [reklam(31), reklam(32)], { durum: 1 }),
  ]
  // Set 2 falls out because its one ad is paused, set 3 because it is paused itself, although its
  // ads run.
  expect(kimler(gorunen(setler))).toEqual(['1:12'])
  // Spend by ad 32 alone brings set 3 back, and ad 31 comes with it because its own durum is 0.
  expect(kimler(gorunen(setler, [satir(11, 5), satir(21, 5), satir(32, 5)]))).toEqual(['1:11,12', '2:21', '3:31,32'])
  // Without days nothing is summed, so the spend of ad 21 cannot keep it.
  expect(kimler(gorunen(setler, [satir(21, 5)], HEPSI, []))).toEqual(['1:12'])
  // A day may come with an hour.
  expect(kimler(gorunen(setler, [satir(21, 5, 0, { tarih: '2026-03-02 00:00:00' })]))).toEqual(['1:12', '2:21'])
})

it('filters act together; a campaign may stand in the older field', () => {
  const setler = [
    set(1, [reklam(11)], { metaCampaignName: '', kampanyaAdi: ' Bahar ', sorumlu: kisi(5) }),
    set(2, [reklam(21)], { metaCampaignName: 'Bahar', metaAccount: { id: 9, label: 'A' } }),
  ]
  expect(kimler(gorunen(setler, [], { ...HEPSI, kampanyalar: ['Bahar'] }))).toEqual(['1:11', '2:21'])
  // Set 2 has no owner, and a missing value never passes a filter that has a choice in it.
  expect(kimler(gorunen(setler, [], { ...HEPSI, kampanyalar: ['Bahar'], sorumlular: [5] }))).toEqual(['1:11'])
  expect(kimler(gorunen(setler, [], { ...HEPSI, hesaplar: [9] }))).toEqual(['2:21'])
})

it('groups: one per owner, ownerless sets each for themselves at the end, one of them all in the scorecard', () => {
  const sube = { id: 1, ad: 'Şişli', rumuz: 'SS' }
  const setler = gorunen(
    [
      set(1, [reklam(11)]),
      set(2, [reklam(21)], { sorumlu: kisi(7, 'Şule'), sube }),
      set(3, [reklam(31), reklam(32)], { sorumlu: kisi(8, 'Çağla') }),
      set(4, [reklam(41)], { sorumlu: kisi(7, 'Şule') }),
      set(5, [reklam(51)]),
    ],
    [],
  )
  const ozet = (gruplar: ReturnType<typeof sorumluGruplari>) => gruplar.map((g) => `${g.ad} ${g.setler.length}`)
  const gruplar = sorumluGruplari(setler)
  // sorumluGruplari joins neighbours only, so it relies on gorunenSetler having sorted by owner:
  // sets 2 and 4 of owner 7 arrive side by side.
  expect(ozet(gruplar)).toEqual(['Çağla Ak 1', 'Şule Ak 2', 'Atanmamış 1', 'Atanmamış 1'])
  expect(ozet(subeGruplari(setler))).toEqual(['Şişli 1', 'Atanmamış 4'])
  const sutunlar = (detay: 'sorumlu' | 'set' | 'reklam') => pivotSutunlari(gruplar, detay).map((s) => s.anahtar)
  expect(sutunlar('sorumlu')).toEqual(['g0', 'g1', 'g2', 'g3', 'toplam'])
  // Each group lists its sets and then its own sum, and the sum of everything closes the row.
  expect(sutunlar('set')).toEqual(['s3', 'g0', 's2', 's4', 'g1', 's1', 'g2', 's5', 'g3', 'toplam'])
  expect(sutunlar('reklam').slice(0, 3)).toEqual(['r31', 'r32', 'g0'])

  const dizin = dizinle([11, 21, 31, 51].map((id) => satir(id, 10, 2)))
  const karne = karneSatirlari('sorumlu', setler, dizin, GUNLER)
  // The scorecard goes by owner id, not by name, so 7 stands before 8. The ownerless sets share
  // the key Infinity and come last, with 2 + 2 results.
  expect(karne.map((s) => `${s.ad} ${s.setSayisi}/${s.reklamSayisi} ${s.sonuc}`)).toEqual([
    'Şule Ak 2/2 2',
    'Çağla Ak 1/2 2',
    'Atanmamış 2/2 4',
  ])
  expect(karneSirala(karne, 'sonuc', 'azalan').map((s) => s.ad)).toEqual(['Atanmamış', 'Şule Ak', 'Çağla Ak'])
})

it('a cell tells a day without figures from one without results', () => {
  expect(gunHucresi(undefined)).toBeNull()
  const bosGun = satir(1, 120.4, 0, { erisim: 0 })
  const ortak = { gosterim: '2.000 / —', harcama: '120₺', cpl: '—', dolu: true }
  // A day's cell writes the row's own 0, whereas a sum of 0 below turns into a dash.
  expect(gunHucresi(bosGun)).toMatchObject({ ...ortak, sonuc: '0' })
  const figur = { gosterim: 2000, erisim: 0, sonuc: 0, harcama: 120.4 }
  expect(toplamHucresi(figur)).toMatchObject({ ...ortak, sonuc: '—' })
  expect(gunHucresi(satir(1, 0, 3))).toMatchObject({ sonuc: '3', harcama: '—₺', cpl: '—' })
  // A lead that cost nothing has a price of 0, not null, so the lira sign stays behind the dash;
  // gunHucresi avoids this by checking the spend first.
  expect(cplMetni({ harcama: 0, sonuc: 3 })).toBe('—₺')
})

it('the cheapest and the dearest leads are marked; a single ad is both', () => {
  const reklamlar = [1, 2, 3, 4, 5].map((id) => reklam(id))
  const sira = (adet: number) =>
    cplSirasi(reklamlar, dizinle([50, 10, 40, 20].slice(0, adet).map((tutar, i) => satir(i + 1, tutar, 1))), GUNLER)
  // By price the ads run 2, 4, 3, 1 (10, 20, 40, 50). Ad 5 has no row, hence no price, and is in
  // neither set.
  expect(sira(4)).toEqual({ iyi: new Set([2, 4]), zayif: new Set([3, 1]) })
  expect(sira(1)).toEqual({ iyi: new Set([1]), zayif: new Set([1]) })
})

it('figures per day, the order by price of a lead, and bars', () => {
  // 7 / 3 is 2.33 and keeps one decimal, 31 / 3 is 10.33 and is written whole.
  expect([7, 31, 0].map((sonuc) => gunlukSonuc(sonuc, 3))).toEqual(['2.3', '10', '0.0'])
  expect([gunlukSonuc(7, 0), gunlukSonuc(7, 0, '0')]).toEqual(['—', '0'])
  // 1 of 40 would be 2.5 percent and is raised to 8, while 0 stays without a bar.
  expect([1, 0, 40].map((sonuc) => cubukBoyu(sonuc, 40))).toEqual([8, 0, 100])
  const setler = gorunen([1, 2, 3].map((id) => set(id, [reklam(id)], { sorumlu: kisi(id) })))
  const karne = karneSatirlari('sorumlu', setler, dizinle([satir(1, 90, 1), satir(2, 50), satir(3, 20, 1)]), GUNLER)
  // K2 spent 50 without a result; its missing price sorts as the largest number, so it is last
  // here and first when descending.
  expect(karneSirala(karne, 'cpl', 'artan').map((s) => s.ad)).toEqual(['K3 Ak', 'K1 Ak', 'K2 Ak'])
  expect(karneSirala(karne, 'cpl', 'azalan').map((s) => s.ad)).toEqual(['K2 Ak', 'K1 Ak', 'K3 Ak'])
})

/**
 * Puts one running ad per row into a single ownerless set, so each row needs an ad id of its own.
 */
const analiz = (...satirlar: ReklamMetrikSatir[]) =>
  reklamAnalizEt(
    gorunen(
      [
        set(
          1,
          satirlar.map((s) => reklam(s.reklamId)),
        ),
      ],
      satirlar,
    ),
    dizinle(satirlar),
    GUNLER,
  )
const bulunan = (sonuc: ReturnType<typeof analiz>, id: number) => sonuc.tumReklamlar.find((s) => s.reklamId === id)!

it('the analysis finds the first fault that holds', () => {
  const sonuc = analiz(
    satir(1, 1000, 10),
    satir(2, 700),
    satir(3, 600, 2),
    satir(4, 190, 1, { siklik: 2 }),
    satir(5, 60, 0, { gosterim: 1000 }),
  )
  expect([1, 2, 3, 4, 5].map((id) => bulunan(sonuc, id).problemSkor)).toEqual([0, 6, 3, 2, 0])
  expect([2, 3, 4, 5].map((id) => bulunan(sonuc, id).kisaYorum)).toEqual([
    'Sonuçsuz harcama yapıyor.',
    'Sonuç alıyor ama pahalı lead üretiyor.',
    'Aynı kitle reklamı fazla görüyor olabilir.',
    'Henüz yeterli hacim yok.',
  ])
  // A score of 0 does not by itself keep an ad off this list: ad 5 is on it, ad 1 is not.
  expect(sonuc.enKotu.map((s) => s.reklamId)).toEqual([2, 3, 4, 5])
  // Reads just the first character of each warning, its count, which works while counts stay below
  // ten.
  expect(sonuc.uyarilar.map((u) => u[0])).toEqual(['2', '1', '1'])
  // The average is 2550 / 13, about 196.2.
  expect(sonuc.ozet).toMatchObject({ toplamReklam: 5, toplamHarcama: 2550, toplamSonuc: 13, ortalamaCpl: '196₺' })
})

it('an ad that does well is told so', () => {
  const sonuc = analiz(satir(1, 600, 6), satir(2, 900, 4))
  const iyi = bulunan(sonuc, 1)
  expect(iyi.verimSkor).toBe(12)
  expect(iyi.kisaYorum).toBe('Bu reklam verimli çalışıyor.')
  // 900 / 4 is 225, which cplSinifi would still put in the middle band; the analysis calls it dear
  // beside an ad at 100.
  expect(bulunan(sonuc, 2).kisaYorum).toBe('Sonuç alıyor ama pahalı lead üretiyor.')
})

it('equally good ads stand by the price of a lead, those without one last', () => {
  const sik = { siklik: 1.1, gosterim: 2000 }
  const sonuc = analiz(satir(1, 160, 0, sik), satir(2, 0, 1, sik), satir(3, 180, 1, sik), satir(4, 170, 1, sik))
  // Ad 2 leads by score. The other three tie at 1 and follow by price: 170, 180, then ad 1, which
  // has none.
  expect(sonuc.enIyi.map((s) => [s.reklamId, s.verimSkor])).toEqual([
    [2, 4],
    [4, 1],
    [3, 1],
    [1, 1],
  ])
})

it('without any result nothing is dear, and without a fault the list says so', () => {
  expect(analiz(satir(1, 300)).ozet.ortalamaCpl).toBe('—')
  expect(analiz(satir(1, 300)).uyarilar).toEqual(['1 reklam harcama yaptığı halde sonuç üretmemiş görünüyor.'])
  expect(analiz(satir(1, 300, 3)).uyarilar[0]).toContain('belirgin alarm veren bir dağılım görünmüyor')
})
