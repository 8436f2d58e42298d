/*
 * Drives the ad set screen at `/crm/reklam` through the rendered page, then compares what it shows
 * with what the test server's store holds. Each test starts with a new server in `s` and a login.
 * From there a test changes `s.depo` directly or has `s.araya` delay or refuse a request, and acts
 * through `kart` and `kartta` where the controls belong to one set's card.
 */
import { beforeEach, expect, it } from 'vitest'
import { dinlen, girisYap, sayfaAc, sayfaMetni, sec, sunucuKur, tikla, yaz, type Sunucu } from '../../../../test/ekran'

let s: Sunucu
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('dijital_control')
})
/**
 * Looks the card up anew on every call, so that a redrawn list is read as it stands now.
 */
const kart = (ad: string) => [...document.querySelectorAll('li')].find((li) => li.textContent!.includes(ad))!
/**
 * `sira` 0 is the branch, 1 the owner. Setting `selectedIndex` fires no event by itself, hence the
 * `change` sent by hand.
 */
async function kartta(ad: string, sira: 0 | 1, secenek: string) {
  const el = kart(ad).querySelectorAll('select')[sira]
  el.selectedIndex = [...el.options].findIndex((o) => o.text.trim() === secenek)
  el.dispatchEvent(new Event('change', { bubbles: true }))
  await dinlen()
}

it('finds names whatever their i; passive sets show when asked for', async () => {
  s.depo.reklamSetleri[0].ad = 'YILDIZ İMPLANT'
  await sayfaAc('/crm/reklam')
  expect(sayfaMetni()).toContain('Reklam Setleri (7)')
  for (const aranan of ['yıldız', 'yildiz', 'implant']) {
    await yaz('Set adı ara...', aranan)
    expect(sayfaMetni()).toContain('YILDIZ İMPLANT')
  }
  await yaz('Set adı ara...', '')
  await sec('Durum', 'Pasif')
  expect(sayfaMetni()).toContain('Diş Beyazlatma Yaz')
  expect(sayfaMetni()).toContain('Reklam Setleri (1)')
})

it('a branch and an owner chosen one after the other are both kept; a refused one is taken back', async () => {
  await sayfaAc('/crm/reklam')
  const set = s.depo.reklamSetleri.find((x) => x.ad === 'Yurt Dışı Hasta')!
  let birak = () => {}
  // Holds the answer back until `birak` is called, so that the card can be looked at while the
  // request is under way.
  s.araya('reklam-seti/ata', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await kartta(set.ad, 0, 'Velmer Kadıköy')
  // The other choice waits: it would be sent with the old branch.
  expect([...kart(set.ad).querySelectorAll('select')].every((el) => el.disabled)).toBe(true)
  birak()
  await dinlen()
  await kartta(set.ad, 1, 'Aslı Güneş')
  expect(set.subeId).toBe(1)
  expect(s.depo.kullanicilar.find((k) => k.id === set.sorumluId)?.name).toBe('Aslı')
  expect(kart(set.ad).textContent).toContain('Kaydedildi')

  s.araya('reklam-seti/ata', { durum: 500 })
  // "Seçin" would clear the branch; after the refusal the select has to show the branch stored
  // before.
  await kartta(set.ad, 0, 'Seçin')
  expect(kart(set.ad).textContent).toContain('Hata!')
  expect(kart(set.ad).querySelector('select')!.selectedOptions[0].text).toBe('Velmer Kadıköy')
})

it('an import tells each account’s outcome and brings the new ad with the code of its message', async () => {
  await sayfaAc('/crm/reklam')
  await tikla('İmplant Kadıköy')
  expect(sayfaMetni()).toContain('İmplant Kadıköy — Reklamlar (4)')
  await tikla('Tüm Hesapları Çek')
  expect(sayfaMetni()).toContain('2 hesap başarılı, 1 hesap hatalı')
  expect(document.querySelector('[role=dialog]')!.textContent).toContain('Reklam hesabının yetkisi sona ermiş')
  expect(sayfaMetni()).toContain('İmplant Kadıköy — Reklamlar (5)')
  expect(s.depo.reklamlar.find((r) => r.ad === 'İmplant Yılbaşı')?.kisaKod).toBe('V119')
})
