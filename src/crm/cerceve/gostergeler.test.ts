/*
 * Tests the figures that show agents their pace and managers the team's open work. The functions
 * for working hours, comparison and ranking are checked with plain numbers. The workload list and
 * the pulse chip are mounted on a test server, with the clock set to a Monday afternoon where the
 * day's figures matter. Failing answers are put in place just before the request they are meant
 * for.
 */
import { expect, it } from 'vitest'
import { ac, bul, dinlen, girisYap, sayfaMetni, sec, sunucuKur, tikla, yaz } from '../../../test/ekran'
import AdayHastaKart from '../kart/AdayHastaKart.vue'
import type { TempoSatir, TempoYaniti } from '../tempo/tempo'
import IsYukuIkon from './IsYukuIkon.vue'
import { kiyasBoyu, kiyasla, mesaideMi, nabizKiyasi, siralamaSozu } from './nabiz'
import NabizCipi from './NabizCipi.vue'

it('knows the working hours', () => {
  // A Monday at 09:00, 08:59 and 19:00, then a Saturday and a Sunday: the opening hour counts, the
  // closing hour doesn't.
  const anlar = ['2026-06-15T09:00', '2026-06-15T08:59', '2026-06-15T19:00', '2026-06-20T18:59', '2026-06-21T12:00']
  expect(anlar.map((an) => mesaideMi(new Date(an)))).toEqual([true, false, false, true, false])
})

it('compares a figure with the average', () => {
  // The limit is 80 percent of the average and belongs to the better side: 80 is near, 79 is low.
  // An average of 0 gives null.
  expect([100, 80, 79, 0].map((d) => kiyasla(d, 100))).toEqual(['iyi', 'yakin', 'az', 'yok'])
  expect(kiyasla(5, 0)).toBeNull()
  // Being level with the average fills 50 percent, and 500 against 50 is cut from 500 to 100.
  expect([kiyasBoyu(50, 50), kiyasBoyu(500, 50), kiyasBoyu(3, 0), kiyasBoyu(0, 0)]).toEqual([50, 100, 50, 0])
})

// With callLoggerYok left out, minutes are compared. 45 passes the limit of 40 (50 * 0.8), while
// 30 falls short and is told the 20 that are missing.
it.each([
  [45, 50, 'yaklaştın'],
  [30, 50, '20 dk kaldı'],
  [50, 50, 'ortalamadasın'],
  [62, 50, '+12 dk öndesin'],
  [10, 0, 'ekip henüz başlamadı'],
])('%i minutes beside %i: %s', (dkToplam, oncuOrtDk, mesaj) =>
  expect(nabizKiyasi({ dkToplam } as TempoSatir, { oncuOrtDk } as TempoYaniti).mesaj).toBe(mesaj),
)

// With 9 in the team the front group ends at place 3 and the middle one at 6, so only place 7 gets
// the remaining minutes.
it.each([
  [1, '1. sıradasın'],
  [3, 'ön grupta'],
  [6, 'ortalama bandındasın'],
  [7, 'ekip ortalamasına 4 dk kaldı'],
])('place %i of 9: %s', (sira, soz) => expect(siralamaSozu({ sira, ekipSayisi: 9 }, '4 dk kaldı')?.soz).toContain(soz))

it("shows the manager the team's open work, the busiest first, and leads to an agent's day", async () => {
  const { depo } = sunucuKur('2026-06-15T16:00:00')
  await girisYap('dijital_manager')
  const onur = depo.kullanicilar.find((k) => k.kullaniciAdi === 'dijital_user')!
  const acikIs = (durum: number) => depo.adaylar.filter((a) => a.sorumluId === onur.id && a.durumu === durum)
  // Ninety uncalled candidates make this agent the busiest, so he leads the list until a click on
  // the column turns the order.
  for (const aday of depo.adaylar.slice(0, 90)) Object.assign(aday, { sorumluId: onur.id, durumu: 0 })
  const { router } = await ac(IsYukuIkon)
  await tikla('Ekip iş yükü — aranmayan / dönülecek / bugünkü randevular')
  const ilkSatir = () => document.querySelector('tbody tr')!.textContent
  expect(ilkSatir()).toContain('Onur Kurt')
  expect(ilkSatir()).toContain(String(acikIs(0).length))
  await tikla('İş')
  expect(ilkSatir()).not.toContain('Onur Kurt')

  await tikla('Onur Kurt')
  expect(sayfaMetni()).toMatch(/bugünkü tempo 16:00.*Ekipte \d\/9/)
  bul('Leads', 'footer button').click()
  await dinlen()
  expect(router.currentRoute.value.fullPath).toBe(`/crm/leads?sorumluId=${onur.id}`)
})

it('tells an answer without the team’s figures as a failure', async () => {
  const { araya } = sunucuKur()
  await girisYap('dijital_manager')
  // The status is a success but the body lacks the rows, so the shape has to be checked as well.
  araya('is-yuku', { durum: 200, metin: '{}' })
  await ac(IsYukuIkon)
  await tikla('Ekip iş yükü — aranmayan / dönülecek / bugünkü randevular')
  expect(sayfaMetni()).toContain('Yüklenemedi.')
})

it('keeps the last known tempo when a later poll fails', async () => {
  const sunucu = sunucuKur('2026-06-15T16:00:00')
  await girisYap('dijital_user')
  await ac(NabizCipi)
  const ipucu = () => document.querySelector('button')!.title
  const onceki = ipucu()
  expect(onceki).toMatch(/^Aranmayan \d+ · Dönülecek \d+/)
  // Set only after the first load, so that there is a known figure to keep when the click asks
  // again.
  sunucu.araya('tempo-panosu/benim', { durum: 500 })
  document.querySelector('button')!.click()
  await dinlen()
  expect(ipucu()).toBe(onceki)
  expect(sayfaMetni()).toContain('Şimdi yapılacak')
})

it('counts the open work anew as soon as a candidate has been called', async () => {
  const { depo } = sunucuKur('2026-06-15T16:00:00')
  const { user } = await girisYap('dijital_user')
  await ac(NabizCipi)
  const aranmayan = () => Number(/Aranmayan (\d+)/.exec(document.querySelector('button')!.title)![1])
  const once = aranmayan()
  await ac(AdayHastaKart, { hastaId: depo.adaylar.find((a) => a.sorumluId === user!.id && a.durumu === 0)!.id })
  // This result needs no date for a next call, but it does need a note of at least five
  // characters.
  await sec('Görüşme sonucu', 'KAPSAM')
  await yaz('Görüşme notu', 'başka şehirde')
  document.querySelector<HTMLElement>('[aria-labelledby=gorusme-sonucu] [type=submit]')!.click()
  await dinlen()
  expect(aranmayan()).toBe(once - 1)
})
