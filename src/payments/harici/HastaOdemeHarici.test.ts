import { beforeEach, expect, it } from 'vitest'
import { girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla, yaz, type Sunucu } from '../../../test/ekran'

const HASTA = 1001
let s: Sunucu
beforeEach(() => {
  s = sunucuKur()
  s.depo.odemeHariciler = []
})
async function ac(kullanici: string) {
  await girisYap(kullanici, 1)
  await sayfaAc(`/klinik/hasta/${HASTA}`)
  await tikla('Ödeme Har.', '[role=tab]')
}
/**
 * Returns the very object that lies in the store, so a test can read from it what a save has
 * changed.
 */
function odenmis(miktar = 400) {
  const odeme = {
    id: s.depo.yeniId(),
    hastaId: HASTA,
    odemeTarihi: '2026-06-01',
    hariciTipId: 1,
    odemeTurId: 1,
    miktar,
    aciklama: '',
  }
  s.depo.odemeHariciler.push(odeme)
  return odeme
}

// The messages come one by one as the gaps are filled: type, method, then amount, where 0 counts
// as missing.
it('adds a payment once it is complete', async () => {
  await ac('sekreter')
  expect(sayfaMetni()).toContain('Tedavi harici ödeme kaydı yok. Toplam Miktar: 0 ₺')
  await tikla('Ekle')
  expect(sayfaMetni()).toContain('Tip seçiniz')
  await yaz('Tip', '2')
  await tikla('Ekle')
  expect(sayfaMetni()).toContain('Ödeme tür seçiniz')
  await yaz('Tür', '1')
  await yaz('Miktar', '0')
  await tikla('Ekle')
  expect(sayfaMetni()).toContain('Miktar giriniz')
  await yaz('Miktar', '750')
  await tikla('Ekle')
  // No date was typed; the day is the one the new form starts with.
  expect(s.depo.odemeHariciler).toMatchObject([
    { hariciTipId: 2, odemeTurId: 1, miktar: 750, odemeTarihi: '2026-06-15' },
  ])
  expect(sayfaMetni()).toContain('Toplam Miktar: 750 ₺')
})

it('lets the front office correct the method only, and never save an empty amount', async () => {
  const odeme = odenmis()
  const bos = odenmis(0)
  // The older day keeps this row out of first place, where the second edit looks for the payment
  // of 400.
  bos.odemeTarihi = '2026-05-01'
  await ac('sekreter')
  expect(document.querySelector('[title=Sil]')).toBeNull()
  await tikla('Düzenle')
  expect(document.querySelector('tbody input')).toBeNull()
  await yaz('Ödeme Tür', '3')
  await tikla('Kaydet')
  // This role can't edit the amount, yet the stored 0 still stops the save.
  expect(sayfaMetni()).toContain('Miktar giriniz')
  await tikla('İptal')
  await tikla('Düzenle', 'tbody tr:first-child button')
  await yaz('Ödeme Tür', '3')
  await tikla('Kaydet')
  expect([odeme.odemeTurId, bos.odemeTurId]).toEqual([3, 1])
})

it('lets managers edit everything and delete; others only read', async () => {
  const odeme = odenmis()
  await ac('mudur')
  await tikla('Düzenle')
  await yaz('Ödeme Miktarı', '500')
  await yaz('Açıklama', 'Fiş kesildi')
  await tikla('Kaydet')
  expect(odeme).toMatchObject({ miktar: 500, aciklama: 'Fiş kesildi' })

  // Clears the previous user's page, whose buttons and texts the queries would otherwise find.
  document.body.innerHTML = ''
  await ac('doktor')
  expect(sayfaMetni()).toContain('Toplam Miktar: 500 ₺')
  expect(sayfaMetni()).not.toContain('Tedavisi Olmayan Ödeme Ekle')
  expect(document.querySelector('[title=Düzenle]')).toBeNull()

  document.body.innerHTML = ''
  await ac('mudur')
  await tikla('Sil', 'tbody [title=Sil]')
  // Makes the first delete fail; the second attempt goes through and empties the store.
  s.araya('/sil', { durum: 500 })
  await tikla('Sil', 'footer button')
  expect(sayfaMetni()).toContain('Silinemedi')
  await tikla('Sil', 'tbody [title=Sil]')
  await tikla('Sil', 'footer button')
  expect(s.depo.odemeHariciler).toEqual([])
})
