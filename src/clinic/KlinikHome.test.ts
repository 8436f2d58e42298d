/*
 * Opens the clinic's home page under several roles and checks what each gets to see, where a
 * partner branch's secretary is led, and that failed or outdated answers never pass for figures.
 */
import { expect, it } from 'vitest'
import { bul, dinlen, girisYap, sayfaAc, sayfaMetni, subeyeGec, sunucuKur } from '../../test/ekran'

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
  // These answers come with status 200 but carry HTML, so the status alone doesn't give the
  // failure away.
  for (const yol of ['hedef/anlik', 'randevu/liste', 'hatirlatma-ozet'])
    s.araya(yol, { durum: 200, metin: '<html></html>' })
  await sayfaAc('/klinik')
  expect(sayfaMetni()).toContain('— randevu')
  expect(sayfaMetni()).not.toMatch(/0 ₺|Bugüne kayıtlı randevu yok|vade tarihi olan ödeme yok/)
  expect(bul('Tekrar dene')).toBeTruthy()
})

it('shows nobody the former branch’s debtors when the branch is changed while they load', async () => {
  const s = sunucuKur()
  // With two branches of their own the doctor can change from 1 to 2 below.
  s.depo.kullanicilar.find((k) => k.kullaniciAdi === 'doktor')!.subeIdler = [1, 2]
  await girisYap('doktor', 1)
  let birak = () => {}
  const bekle = new Promise<void>((coz) => (birak = coz))
  // Branch 1's answer, with 7 due today, is held until branch 2 is active. Were it still taken
  // over, the page would tell 7 instead of 0.
  s.araya('hatirlatma-ozet?subeId=1', { durum: 200, metin: '{"bugunSayi":7,"bugunHastalar":[]}', bekle })
  await sayfaAc('/klinik')
  await subeyeGec(2)
  birak()
  await dinlen()
  expect(sayfaMetni()).toMatch(/Bugün\S+ ₺0 ödeme/)
})
