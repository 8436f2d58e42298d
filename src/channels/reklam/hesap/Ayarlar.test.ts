/*
 * Checks the settings page for ad accounts on a simulated server: tokens stay hidden, edits write
 * only what was changed, and lost answers neither double a record nor leave the form open. Each
 * test starts with fresh data and a new login, then acts through the page and compares the
 * server's records. Some tests change those records directly while a form is open, to stand for
 * another user or a request that arrives late.
 */
import { beforeEach, expect, it } from 'vitest'
import { bul, girisYap, istemci, sayfaAc, sayfaMetni, sunucuKur, tikla, yaz, type Sunucu } from '../../../../test/ekran'
import { tokenMaskesi } from './hesap'

let s: Sunucu
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('dijital_manager')
})
const hesap = (ad: string) => s.depo.metaHesaplar.find((h) => h.label === ad)!
/**
 * Clicks without waiting, so several requests can be under way at once. The position in the list
 * of names must match the order of the buttons on the card.
 */
const karttaki = (ad: string, dugme: string) =>
  [...document.querySelectorAll('li')]
    .find((li) => li.textContent!.includes(ad))!
    .querySelectorAll('button')
    [['Test Et', 'Düzenle', 'Sil'].indexOf(dugme)].click()

it('a token is told by its last four characters, a short one not at all, and never leaves the server', async () => {
  // A token of exactly four characters would be shown whole by its last four, so it gets the mask
  // alone; an empty one gets no mask, as there is nothing to hide.
  expect([tokenMaskesi('EAAxyz1234'), tokenMaskesi('abcd'), tokenMaskesi('')]).toEqual(['••••••••1234', '••••••••', ''])
  hesap('Ana Hesap').accessToken = 'EAAGizliAnahtar9876'
  const { data } = await istemci.post('/api/crm/meta-account/list')
  // The server's own answer is searched, before the client masks anything, for a piece from the
  // middle of the token.
  expect(JSON.stringify(data)).not.toContain('Gizli')
  await sayfaAc('/crm/ayarlar')
  expect(sayfaMetni()).toContain('••••9876')
})

it('an edit without a token keeps the stored one; what somebody else changed meanwhile stays', async () => {
  const { accessToken } = hesap('Ana Hesap')
  await sayfaAc('/crm/ayarlar')
  await tikla('Düzenle', 'li:first-child button')
  // Changed while the form is open. Saving must leave this alone, though the form was loaded with
  // the older value.
  hesap('Ana Hesap').durum = 1
  await yaz('Etiket', 'Merkez')
  await tikla('Kaydet')
  expect(s.depo.metaHesaplar[0]).toMatchObject({ label: 'Merkez', accessToken, durum: 1 })

  // A slip that was stored late, its answer lost, can be put back.
  await tikla('Düzenle', 'li:first-child button')
  await yaz('Etiket', 'Mekrez')
  // The save fails, yet the slip turns up in the records afterwards. The label typed next equals
  // the one first loaded, and must be written all the same instead of passing for unchanged.
  s.araya('meta-account/save', { kopuk: true })
  await tikla('Kaydet')
  s.depo.metaHesaplar[0].label = 'Mekrez'
  await yaz('Etiket', 'Merkez')
  await tikla('Kaydet')
  expect(s.depo.metaHesaplar[0].label).toBe('Merkez')
})

it('a new account needs a token, and is stored once when its answer gets lost', async () => {
  await sayfaAc('/crm/ayarlar')
  await tikla('+ Yeni Hesap')
  await yaz('Etiket', 'Ege')
  await yaz('Ad Account ID', '480215739609999')
  expect(bul<HTMLButtonElement>('Test Et').disabled).toBe(true)
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Yeni hesap için token zorunlu')
  await yaz('Access Token', 'EAAyeni12345')
  // The account is stored but the answer is lost. The form must notice this and close, or a second
  // save would create the account twice.
  s.araya('meta-account/save', { kopuk: 'yanit' })
  await tikla('Kaydet')
  expect(s.depo.metaHesaplar.filter((h) => h.label === 'Ege')).toHaveLength(1)
  expect(document.querySelector('[role=dialog]')).toBeNull()
})

it('a test that fails is told at its own account; a list that failed is no empty one', async () => {
  s.araya('meta-account/list', { durum: 500 })
  await sayfaAc('/crm/ayarlar')
  expect(sayfaMetni()).not.toContain('Henüz Meta hesabı tanımlı değil')
  await tikla('Tekrar dene')
  // The first two tests are started without waiting and the third follows at once. One failure and
  // two successes show that each answer lands on its own card.
  karttaki('Eski Ajans', 'Test Et')
  karttaki('Ana Hesap', 'Test Et')
  await tikla('Test Et', 'li:nth-child(2) button')
  expect(sayfaMetni().match(/✗ Reklam hesabının yetkisi sona ermiş/g)).toHaveLength(1)
  expect(sayfaMetni().match(/✓ Bağlantı başarılı/g)).toHaveLength(2)
})
