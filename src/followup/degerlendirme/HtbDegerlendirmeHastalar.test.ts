/*
 * Tests the list of patients who wait for a price: its filters, a decision entered in a row, a
 * late answer after a change of branch, and the refusal of a role from another part. Each test
 * begins with `kur`, which sets the date to 20 June 2026 and signs in to branch 1.
 */
import { expect, it } from 'vitest'
import { ac, girisYap, sayfaMetni, sec, subeyeGec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import HtbDegerlendirmeHastalar from './HtbDegerlendirmeHastalar.vue'

async function kur(rol = 'htb_degerlendirme') {
  const sunucu = sunucuKur('2026-06-20T10:00:00')
  await girisYap(rol, 1)
  return sunucu
}

it('tells who waits for a price, and keeps a decision in its row', async () => {
  const { depo } = await kur()
  const subedekiler = new Set(depo.hastalar.filter((h) => h.subeId === 1).map((h) => h.id))
  // Drawn up on 6 June, this plan has waited 14 days on the test's date.
  const plan = depo.planlar.find(
    (p) => subedekiler.has(p.hastaId) && p.durum === 'A' && p.tarih.startsWith('2026-06-06'),
  )!
  await ac(HtbDegerlendirmeHastalar)
  expect(sayfaMetni()).toMatch(/6 gün.*7 gün.*13 gün.*14 gün/)
  expect(document.querySelectorAll('[title^="Aralıkta 3 plan"]')).toHaveLength(1)

  await yaz('Hasta / telefon ara', depo.hastalar.find((h) => h.id === plan.hastaId)!.telefon)
  expect(sayfaMetni()).toMatch(/Hastalar 1 \/ \d+ hasta/)
  await tikla('+ karar')
  await tikla('Beklet / İzle')
  await yaz('Gerekçe', 'Maaş günü')
  await tikla('Kaydet')
  expect(plan).toMatchObject({ htbTakipDurumu: 3, htbTakipNot: 'Maaş günü' })
  // The search for the phone number still applies, so each filter is tried on this one patient.
  await sec('HTB Kararı filtresi', 'Kategorisiz')
  expect(sayfaMetni()).toContain('Filtreyle eşleşen hasta yok.')
  await sec('HTB Kararı filtresi', 'Beklet')
  expect(sayfaMetni()).toMatch(/Hastalar 1 \/ \d+ hasta/)
})

it('never shows one branch under the name of another', async () => {
  const { araya } = await kur('htb_manager')
  // The promise's executor runs at once, so `birak` is the real release by the time the page is
  // opened.
  let birak = () => {}
  araya('degerlendirme/list', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await ac(HtbDegerlendirmeHastalar)
  await subeyeGec(380185)
  const gorulen = sayfaMetni()
  // The answer held back since the first load arrives only now, and must not replace the rows of
  // the branch chosen since.
  birak()
  await subeyeGec(380185)
  expect(gorulen).toContain('Hastalar 2 / 2')
  expect(sayfaMetni()).toBe(gorulen)
})

it('is closed to the other parts of the unit', async () => {
  await kur('htb_kesin')
  await ac(HtbDegerlendirmeHastalar)
  expect(sayfaMetni()).toContain('Bu bölüm rolünüzde yok.')
  expect(sayfaMetni()).not.toContain('Bu aralıkta değerlendirilmemiş hasta yok.')
})
