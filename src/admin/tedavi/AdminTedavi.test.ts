/*
 * Exercises the pages for treatment types and for their links with operations, checking messages
 * on the page against the test server's store. Each test starts with a fresh server and an
 * administrator signed in; the last one signs in as somebody else to see the addresses refused.
 * Some steps change the store behind the page's back, to show that it asks again before it acts.
 */
import { beforeEach, expect, it } from 'vitest'
import {
  ac,
  bul,
  dinlen,
  girisYap,
  istemci,
  sayfaMetni,
  sec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import type { SubeTedaviKategori } from '../../treatment/types'
import AdminTedaviTur from './AdminTedaviTur.vue'
import AdminTedaviTurIslem from './AdminTedaviTurIslem.vue'

let s: Sunucu
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('admin')
})
const DIALOG = '[role=dialog] button, [role=alertdialog] button'

it('a new type can be planned at once, and is deleted only while no plan names it', async () => {
  await ac(AdminTedaviTur)
  await tikla('+ Yeni Tedavi Türü')
  await yaz('Tedavi Adı', 'Lamina Veneer')
  await yaz('Standart Ücret', '15000')
  await sec('Grup Tip', 'Protez')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Tedavi türü eklendi.')
  // The clinic's own list must offer the new type at once. No category was chosen, so it stands
  // under Diğer, the last group.
  const { data } = await istemci.get<SubeTedaviKategori[]>('/api/v2/klinik/tedavi-tur/sube/1')
  expect(data.at(-1)).toMatchObject({ ad: 'Diğer', turler: [{ ad: 'Lamina Veneer', standartUcret: 15000 }] })

  await yaz('Tedavi adı ara', 'lamina')
  await tikla('Sil', 'tbody button')
  await tikla('Sil', DIALOG)
  expect(sayfaMetni()).toContain('Kayıt bulunamadı')
  await yaz('Tedavi adı ara', 'kanal')
  await tikla('Sil', 'tbody button')
  await tikla('Sil', DIALOG)
  expect(sayfaMetni()).toContain('tedavi planlarında kullanılıyor')
})

it("draws every branch's own price back to the standard one, asked with the price as it is by then", async () => {
  await ac(AdminTedaviTur)
  await yaz('Tedavi adı ara', 'Sinüs Lift')
  await tikla('Şube Fiyatları')
  await yaz('Velmer Şişli fiyatı', '20000')
  document.querySelector('[aria-label="Velmer Şişli fiyatı"]')!.dispatchEvent(new FocusEvent('blur'))
  await dinlen()
  const fiyat = () => s.depo.subeUcretler.find((u) => u.tedaviTurId === 509)
  expect(fiyat()).toMatchObject({ subeId: 2, ucret: 20000 })
  await tikla('Kapat', DIALOG)
  // The standard price changes after the page has loaded it. The question must name 19.000 ₺, and
  // the branch's own 20000 must become that amount.
  s.depo.tedaviTurler.find((t) => t.id === 509)!.standartUcret = 19000
  await tikla('Şube fiyatlarını standarta çek')
  expect(sayfaMetni()).toContain('standartUcret (19.000 ₺)')
  await tikla('Evet, Yenile')
  expect(fiyat()!.ucret).toBe(19000)
})

it('links every chosen type with every chosen operation, skipping what is there', async () => {
  await ac(AdminTedaviTurIslem)
  // Compares the whole label, because Çekim is also contained in Diş Çekimi.
  const isaretle = async (ad: string) => {
    const kutu = [...document.querySelectorAll('fieldset label')].find((l) => l.textContent?.trim() === ad)!
    kutu.querySelector('input')!.click()
    await dinlen()
  }
  await tikla('+ Toplu Bağlantı Ekle')
  expect(bul<HTMLButtonElement>('0 Bağlantı Ekle').disabled).toBe(true)
  // Two types and two operations make four pairs. One of them exists already, so three links are
  // added and the fourth is named as skipped.
  for (const ad of ['Muayene', 'Diş Çekimi', 'Çekim', 'Kontrol']) await isaretle(ad)
  // Neither a search that matches none of the ticked types nor closing the dialog may lose the
  // ticks: on reopening, the button still offers four.
  await yaz('Tedavi Türleri: ara', 'implant')
  await tikla('Vazgeç')
  await tikla('+ Toplu Bağlantı Ekle')
  await tikla('4 Bağlantı Ekle')
  // The extraction was linked with its operation before.
  expect(sayfaMetni()).toContain('3 bağlantı eklendi. Zaten bağlıydı: Diş Çekimi – Çekim.')
  // The two words are found in different columns, one in the type and one in the operation.
  await yaz('Tedavi türü / işlem türü ara', 'muayene kontrol')
  expect(sayfaMetni()).toContain('Toplam: 1')
  await tikla('Sil', 'tbody button')
  await tikla('Sil', DIALOG)
  expect(sayfaMetni()).toContain('Kayıt bulunamadı')
})

it('is for administrators only', async () => {
  // Gives the status even of a refusal; compared together with the address, it shows in a failure
  // which list was open.
  const durum = (yol: string) =>
    istemci.get(`/api/v2/admin/${yol}`, { validateStatus: () => true }).then((y) => y.status)
  await girisYap('ceo')
  for (const yol of ['sube/list', 'ayar/list', 'tedavi-tur/list', 'tedavi-tur-islem/list'])
    expect([yol, await durum(yol)]).toEqual([yol, 403])
})
