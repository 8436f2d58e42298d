/*
 * Runs the pages for appointments, the day monitor and the next calls as a signed-in user sees
 * them, against a simulated server. The tests read rows by their data-kayit attribute and compare
 * them with the stored records. Answers can be lost, refused or held back through araya, which
 * shows what a page keeps, takes back or ignores. The later tests follow filters, sorting and the
 * calendar's week through a change of period or view.
 */
import { expect, it } from 'vitest'
import { alan, bul, dinlen, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'

/**
 * Reads the rows anew at each call, since a list that has been loaded or filtered again may have
 * other elements.
 */
const satirlar = () => [...document.querySelectorAll<HTMLElement>('[data-kayit]')]

it('a mark shows at once, counts, and is taken back when it is refused', async () => {
  const { depo, araya } = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/randevu')
  const id = Number(satirlar()[0].dataset.kayit)
  const kayit = depo.crmRandevular.find((r) => r.id === id)!
  const secim = () => satirlar()[0].querySelector<HTMLSelectElement>('[aria-label="Geliş durumu"]')!
  const isaretle = async (durum: string) => {
    // Setting the value from code raises no event, so the change event has to be sent by hand for
    // the page to notice.
    secim().value = durum
    secim().dispatchEvent(new Event('change', { bubbles: true }))
    await dinlen()
  }
  const geldi = () => Number(/(\d+) Geldi/.exec(sayfaMetni())![1])
  const once = geldi()
  expect(kayit.durum).toBe('B')
  araya('randevu/durum', { kopuk: 'yanit' })
  await isaretle('R')
  expect(kayit.durum).toBe('R')
  expect(geldi()).toBe(once + 1)
  // The answer was lost but the mark had been stored, so it stays, counts as one more arrival and
  // gives no error.
  expect(sayfaMetni()).not.toContain('güncellenemedi')

  araya('randevu/durum', { durum: 500 })
  await isaretle('A')
  expect(sayfaMetni()).toContain('Geliş durumu güncellenemedi.')
  // The refused A gives way to R, the mark before it, and not to the B that the row began with.
  expect(secim().value).toBe('R')
  expect(kayit.durum).toBe('R')

  satirlar()[0].querySelector('button')!.click()
  await dinlen()
  await tikla('Gelmedi')
  expect(kayit.durum).toBe('A')
  expect(secim().value).toBe('A')
  expect(satirlar()[0].textContent).toContain(depo.doktorlar.find((d) => d.id === kayit.doktorId)!.adSoyad)
})

it('filters act together, and an earlier period’s late answer never stands under the newer one', async () => {
  const { araya } = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/randevu')
  // The promise runs its function at once, so birak is the real release before the first click.
  // The test thereby decides when the held answer arrives.
  let birak = () => {}
  araya('/api/crm/randevu/list', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await tikla('Bu Ay')
  await tikla('Yarın')
  // Taken while the answer for Bu Ay is still held; after its release the rows must be the same
  // ones.
  const yarin = satirlar().map((s) => s.dataset.kayit)
  birak()
  await dinlen()
  expect(satirlar().map((s) => s.dataset.kayit)).toEqual(yarin)

  await yaz('Hasta filtresi', 'ışıl')
  await sec('Durum filtresi', 'Bekleniyor')
  // Needed before the check below, because every is true for an empty list.
  expect(satirlar().length).toBeGreaterThan(0)
  expect(satirlar().every((s) => /ışıl|işil/i.test(s.textContent!.toLocaleLowerCase('tr')))).toBe(true)
})

it('an agent begins with the own month; the agenda names who comes next', async () => {
  const { depo, istekler } = sunucuKur()
  const user = await girisYap('dijital_user')
  await sayfaAc('/crm/randevu')
  const adaylari = new Set(depo.adaylar.filter((a) => a.sorumluId === user.user!.id).map((a) => a.id))
  // The expected number is worked out from the stored records: appointments in June 2026 of
  // candidates who belong to this agent.
  const kendi = depo.crmRandevular.filter((r) => adaylari.has(r.adayId) && r.baslamaTarih.startsWith('2026-06'))
  expect(sayfaMetni()).toContain(`${kendi.length} randevu`)
  expect(istekler).not.toContain('POST /api/crm/user/list')
  await tikla('📆 Günüm')
  expect(sayfaMetni()).toContain('SIRADAKİ')
})

it('what could not be loaded is no empty day', async () => {
  const { araya } = sunucuKur()
  await girisYap('dijital_manager')
  araya('randevu/monitor', { durum: 500 })
  await sayfaAc('/crm/randevu-monitor')
  expect(sayfaMetni()).not.toContain('Bu tarihte randevu bulunmuyor.')
  // A dash and not 0, since a total of 0 would claim that the day had been read.
  expect(sayfaMetni()).toContain('Toplam: —')
  await tikla('Tekrar dene')
  expect(sayfaMetni()).toMatch(/Toplam: \d/)

  await sayfaAc('/crm/sonraki-arama')
  await sec('Arama durumu', 'Geçti')
  expect(alan<HTMLSelectElement>('Arama durumu').value).toBe('1')
  // The counts follow the filter: with Geçti chosen, no planned call is left to count.
  expect(sayfaMetni()).toContain('⏰ 0 Planlandı')
})

it.each([
  ['/crm/randevu', 'Hasta filtresi', 'Hasta'],
  ['/crm/sonraki-arama', 'Ad filtrele', 'Ad Soyad'],
])('%s is filtered and sorted as before after the next load', async (yol, suzgec, sutun) => {
  sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc(yol)
  await yaz(suzgec, 'ışıl')
  await tikla(sutun, 'th button')
  await tikla('Bu Ay')
  expect(alan(suzgec).value).toBe('ışıl')
  expect(bul(sutun, 'th').textContent).toContain('↑')
  expect(satirlar().length).toBeGreaterThan(0)
  expect(satirlar().every((s) => /ışıl/.test(s.textContent!.toLocaleLowerCase('tr')))).toBe(true)
})

it("sorts an agent's appointments by date again when the view changes, not when the month does", async () => {
  sunucuKur()
  await girisYap('dijital_user')
  await sayfaAc('/crm/randevu')
  await tikla('Şube', 'th button')
  await tikla('Önceki ay')
  // The month has changed but the view has not, so the chosen column stays. Going to the agenda
  // and back to the table brings the date order again.
  expect(bul('Şube', 'th').textContent).toContain('↑')
  await tikla('Günüm')
  await tikla('Tablo')
  expect(bul('Tarih', 'th').textContent).toContain('↑')
})

it("the calendar of next calls stays on its week, and goes along to today's", async () => {
  sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/sonraki-arama')
  await tikla('Takvim')
  await tikla('Sonraki hafta')
  await tikla('Sonraki 7')
  // Loading another period leaves the calendar on the week that was paged to, one after that of 15
  // June.
  expect(sayfaMetni()).toContain('22 Haz – 28 Haz')
  await tikla('Bugün', 'form button')
  expect(sayfaMetni()).toContain('15 Haz – 21 Haz')
})
