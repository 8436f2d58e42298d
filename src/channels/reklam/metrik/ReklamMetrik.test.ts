/*
 * Checks the metrics page as a whole against a fake server: that its views agree on the same
 * totals, how it behaves when loading fails, how the period is chosen, and how owners are
 * filtered. Each test sets up its own server and login before opening the page, since failures and
 * the clock have to be arranged first. Expected figures are worked out from the server's store,
 * not written down, except for the days and dates.
 */
import { expect, it, vi } from 'vitest'
import { alan, dinlen, girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla, yaz } from '../../../../test/ekran'
import { tamSayi } from '../../../shared/bicim'

const ekranAc = () => sayfaAc('/crm/reklam-metrik')
const donem = () => [alan('Başlangıç tarihi').value, alan('Bitiş tarihi').value]
/**
 * Takes the value next to the last label of that name, so that a view opened on top wins over one
 * below it.
 */
const kart = (ad: string) =>
  [...document.querySelectorAll('dt')].findLast((dt) => dt.textContent!.trim() === ad)!.nextElementSibling!.textContent!
const gunler = () => document.querySelectorAll('[data-kayit]').length

it('spend, results and their price are the same in the cards, the calendar, the scorecard and the analysis', async () => {
  const { depo } = sunucuKur()
  await girisYap('dijital_manager')
  await ekranAc()
  // Dates written as year-month-day sort as text in the order of the calendar, so plain comparison
  // picks 1 to 15 June.
  const aylik = depo.reklamMetrikleri.filter((m) => m.tarih >= '2026-06-01' && m.tarih <= '2026-06-15')
  const harcama = aylik.reduce((t, m) => t + m.harcananTutar, 0)
  const sonuc = aylik.reduce((t, m) => t + m.sonuclar, 0)
  // Guards against a store so empty that equal zeros would pass for agreement.
  expect(sonuc).toBeGreaterThan(50)
  // The price of a result is total spend by total results, not a mean of the ads' own prices.
  const beklenen = [String(sonuc), `${tamSayi(harcama)}₺`, `${tamSayi(harcama / sonuc)}₺`]
  const sonHucre = () => document.querySelector('tfoot td:last-child')!.textContent!

  expect(['Sonuç', 'Harcama', 'CPL'].map(kart).map((d) => d.trim())).toEqual(beklenen)
  for (const detay of ['🏢 Şube', '📢 Reklam']) {
    await tikla(detay, '[aria-label=Detay] button')
    for (const deger of beklenen) expect(sonHucre()).toContain(deger)
  }
  for (const karne of ['👤 Sorumlu Karnesi', '🏢 Şube Karnesi']) {
    await tikla(karne)
    for (const deger of beklenen) expect(document.querySelector('tfoot')!.textContent).toContain(deger)
  }
  await tikla('Analiz Et')
  expect(['Toplam Sonuç', 'Toplam Harcama', 'Ortalama CPL'].map(kart).map((d) => d.trim())).toEqual(beklenen)
  // The first one also loads the area.
}, 60_000)

it('what could not be loaded is not "no set"; it can be tried again on the spot', async () => {
  const { araya } = sunucuKur()
  await girisYap('dijital_control')
  // Both loads fail. The first retry brings the sets only, so there is no total yet; the second
  // brings the figures.
  araya('reklam-seti/list', { durum: 500 })
  araya('pivot-data', { kopuk: true })
  await ekranAc()
  expect(sayfaMetni()).toContain('Liste yüklenemedi')
  expect(sayfaMetni()).not.toContain('Aktif reklam seti bulunamadı')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).not.toContain('TOPLAM')
  await tikla('Tekrar dene')
  expect(gunler()).toBe(15)

  // A failed reload keeps the 15 days already shown and says that they are not up to date.
  araya('pivot-data', { durum: 500 })
  await tikla('Yükle')
  expect(sayfaMetni()).toContain('Liste güncel değil')
  expect(gunler()).toBe(15)
})

it('the quick periods go by the clock at the press, and days not asked for yet are told', async () => {
  // A Sunday evening; the week begins anew at midnight.
  sunucuKur('2026-06-14T22:00:00')
  await girisYap('dijital_manager')
  await ekranAc()
  expect(donem()).toEqual(['2026-06-01', '2026-06-14'])
  // It is Monday now, so the week holds a single day although the page was opened on Sunday.
  vi.setSystemTime(new Date('2026-06-15T08:00:00'))
  await tikla('Bu Hafta')
  expect(donem()).toEqual(['2026-06-15', '2026-06-15'])
  expect(gunler()).toBe(1)

  // 13 to 15 June are three days, and the totals are called incomplete until they are loaded.
  await yaz('Başlangıç tarihi', '2026-06-13')
  expect(gunler()).toBe(3)
  expect(sayfaMetni()).toContain('toplamlar eksik')
  await tikla('Yükle')
  expect(sayfaMetni()).not.toContain('toplamlar eksik')
  // The end now lies before the start, which is no period.
  await yaz('Bitiş tarihi', '2026-06-12')
  expect(sayfaMetni()).toContain('Tarih aralığı seçin')
})

it('owners are chosen from a panel; the summary goes while some are, and all come back with "Tümü"', async () => {
  const { depo } = sunucuKur()
  await girisYap('dijital_manager')
  await ekranAc()
  // Each owner once; sets without a known owner fall out through the empty list.
  const [ilk, ikinci] = [...new Set(depo.reklamSetleri.map((s) => s.sorumluId))]
    .flatMap((id) => depo.kullanicilar.find((k) => k.id === id) ?? [])
    .map((k) => `${k.name} ${k.lastName}`)
  await tikla('Tüm Sorumlular')
  await tikla(ilk, 'label')
  expect(document.querySelector('[aria-label="Dönem özeti"]')).toBeNull()
  // One group and no more, and it is the chosen owner's.
  expect([...document.querySelectorAll('thead .grup')].map((g) => g.textContent!.includes(ilk))).toEqual([true])
  await tikla(ikinci, 'label')
  expect(sayfaMetni()).toContain('2 sorumlu seçili')
  await tikla('Tümü', 'label')
  await dinlen()
  expect(document.querySelector('[aria-label="Dönem özeti"]')).not.toBeNull()
})
