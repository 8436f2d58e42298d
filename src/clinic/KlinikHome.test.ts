import { expect, it } from 'vitest'
import { bul, girisYap, sayfaAc, sayfaMetni, sunucuKur } from '../../test/ekran'

it.each(['doktor', 'admin'])('shows %s the patients and appointments alone', async (kim) => {
  sunucuKur()
  await girisYap(kim)
  await sayfaAc('/klinik')
  expect(sayfaMetni()).not.toContain('Kabul Oranı')
  expect(sayfaMetni()).not.toMatch(/alınamadı|yetkiniz yok/)
  expect(sayfaMetni()).toContain('Bugünkü Randevular')
})

it('sends the secretary of a partner branch on to the calendar', async () => {
  sunucuKur()
  await girisYap('sekreter_ortak')
  const { router } = await sayfaAc('/klinik')
  expect(router.currentRoute.value.path).toBe('/klinik/randevular')
})

it('never takes a failed load for an empty day', async () => {
  const s = sunucuKur()
  await girisYap('sekreter')
  for (const yol of ['hedef/anlik', 'randevu/liste', 'hatirlatma-ozet'])
    s.araya(yol, { durum: 200, metin: '<html></html>' })
  await sayfaAc('/klinik')
  expect(sayfaMetni()).toContain('— randevu')
  expect(sayfaMetni()).not.toMatch(/0 ₺|Bugüne kayıtlı randevu yok|vade tarihi olan ödeme yok/)
  expect(bul('Tekrar dene')).toBeTruthy()
})
