/*
 * Drives the branch page with its dialogs for categories, settings and prices, and checks the
 * outcome both on the page and in the test server's store. Each test gets a fresh server with an
 * administrator signed in, and opens the page itself, so that it can put delays or lost answers in
 * place beforehand. Rows are found by a text they contain, and their buttons by title. Where the
 * page offers no way to a forbidden request, it is sent directly to see that the server refuses it
 * too.
 */
import { beforeEach, expect, it } from 'vitest'
import {
  ac,
  alan,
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
import AdminSube from './AdminSube.vue'
import type { SubeAyar } from './types'

let s: Sunucu
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('admin')
})
const DIALOG = '[role=dialog] button, [role=alertdialog] button'
const sube = (id: number) => s.depo.subeler.find((x) => x.id === id)!
/**
 * Gives the first row that contains the text, and undefined if there is none in spite of the
 * assertion, which only quiets the type check.
 */
const satir = (ad: string) => [...document.querySelectorAll('tbody tr')].find((tr) => tr.textContent?.includes(ad))!
/** A button of the row with this name. */
async function satirda(ad: string, dugme: string) {
  satir(ad).querySelector<HTMLElement>(`[title="${dugme}"]`)!.click()
  await dinlen()
}
/**
 * Resolves to the bare status, refusals included, so that a 400 or 409 can be compared instead of
 * being thrown.
 */
const gonder = (yol: string, govde?: object) =>
  istemci.post(`/api/v2/admin/${yol}`, govde, { validateStatus: () => true }).then((y) => y.status)

it('filters by category and type, each counting what the other leaves', async () => {
  await ac(AdminSube)
  expect(satir('Velmer Ankara').textContent).toContain('⚠ icanadolu')
  expect(satir('Velmer Bursa').textContent).toContain('— eksik')
  await tikla('Dış')
  expect(sayfaMetni()).toContain('Toplam: 1')
  // With the type set to Dış one branch is left, and it is not in İstanbul, so that chip counts 0
  // although its own filter is not chosen.
  expect(bul('İstanbul').textContent).toContain('0')
  await tikla('Atanmamış')
  expect(sayfaMetni()).toContain('Kayıt bulunamadı')
  // The category Atanmamış is still chosen here; changing only the type brings up the one branch
  // without a category.
  await tikla('Velmer Group')
  expect(document.querySelectorAll('tbody tr')).toHaveLength(1)
  expect(satir('Velmer İzmir')).toBeDefined()
})

it('adds a branch once though the answer gets lost, and deletes it while nothing names it', async () => {
  await ac(AdminSube)
  await tikla('+ Yeni Şube')
  await yaz('Şube Ad', ' ')
  await yaz('Rumuz', 'şşl')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Şube adı ve rumuz zorunlu.')
  await yaz('Şube Ad', 'Velmer Adana')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Bu rumuz başka bir şubenin.')
  await yaz('Rumuz', 'ADN')
  // The branch is stored but the page never hears of it. It must still report success, and a
  // repeated request must not leave a second branch.
  s.araya('sube/ekle', { kopuk: 'yanit' })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Şube eklendi.')
  // Matching against a list of one also checks the length, so a duplicate would fail here.
  expect(s.depo.subeler.filter((x) => x.ad === 'Velmer Adana')).toMatchObject([{ indirimOrani: null, tip: '1' }])

  await satirda('Velmer Adana', 'Sil')
  await tikla('Sil', DIALOG)
  expect(s.depo.subeler).toHaveLength(8)
  await satirda('Velmer Bursa', 'Sil')
  await tikla('Sil', DIALOG)
  expect(sayfaMetni()).toContain('Bu şubede yetkili kullanıcılar var')
  // Even with no user left in branch 5 the server answers 409: users are not the only thing that
  // holds a branch.
  for (const k of s.depo.kullanicilar) k.subeIdler = k.subeIdler.filter((id) => id !== 5)
  expect(await gonder('sube/5/sil')).toBe(409)
})

it('writes what was changed in the form, and keeps a category nobody defines', async () => {
  await ac(AdminSube)
  await satirda('Velmer Ankara', 'Düzenle')
  expect(alan<HTMLSelectElement>('Kategori').selectedOptions[0].text).toContain('icanadolu (tanımsız)')
  // Changed behind the open form. Saving must leave this number alone, so the form may not write
  // back fields that nobody touched.
  sube(6).telefon = '03120000000'
  await yaz('İndirim Oranı (%)', '')
  await tikla('Kaydet')
  expect(sube(6)).toMatchObject({ indirimOrani: null, subeKategori: 'icanadolu', telefon: '03120000000' })
  await satirda('Velmer Ankara', 'Düzenle')
  await yaz('İndirim Oranı (%)', '120')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('İndirim oranı 0 ile 100 arasında olmalı.')
})

it('defines the orphan code, and moves branches along with a code that changes', async () => {
  await ac(AdminSube)
  await tikla('📋 Kategoriler')
  expect(sayfaMetni()).toContain('icanadolu (1)')
  await yaz('Kod', 'icanadolu')
  await yaz('Görünen ad', 'İç Anadolu')
  await tikla('+ Ekle')
  expect(sayfaMetni()).not.toContain('Tanımsız kodlar')
  // The next one can be typed at once.
  expect(document.activeElement).toBe(alan('Kod'))
  // The category just added is the last one. Renaming its code must carry branch 6 along, and as
  // that branch still uses it, deleting gives 409.
  const { id } = s.depo.subeKategoriler.at(-1)!
  expect(await gonder(`sube/kategori/${id}/guncelle`, { kod: 'anadolu', ad: 'Anadolu' })).toBe(200)
  expect(sube(6).subeKategori).toBe('anadolu')
  expect(await gonder(`sube/kategori/${id}/sil`)).toBe(409)
  // The management's groups go by these codes.
  expect(await gonder('sube/kategori/1/guncelle', { kod: 'ist', ad: 'İstanbul' })).toBe(400)
})

it('switches settings for the branch of the dialog only, also when an answer comes late', async () => {
  await ac(AdminSube)
  // The promise below runs its callback at once, so this is already the real release function when
  // it is called.
  let birak = () => {}
  // Holds back the settings of branch 1 until its dialog is closed and that of branch 2 is open;
  // the late answer must not take over the second dialog.
  s.araya('sube-ayar/1', { bekle: new Promise<void>((coz) => (birak = coz)) })
  await satirda('Velmer Kadıköy', 'Ayarlar')
  await tikla('Kapat', DIALOG)
  await satirda('Velmer Şişli', 'Ayarlar')
  birak()
  await dinlen()
  await tikla('hekim_bitim_beyani: Aç')
  expect([sube(1), sube(2)].map((x) => x.ayarlar.hekim_bitim_beyani)).toEqual(['on', 'on'])
  await tikla('hekim_bitim_beyani: Kapat')
  // Turning the setting off must reach branch 2 alone; branch 1 keeps its value.
  expect([sube(1), sube(2)].map((x) => x.ayarlar.hekim_bitim_beyani)).toEqual(['on', 'off'])
  expect(satir('Velmer Şişli').textContent).toContain('✗ hekim_bitim_beyani')
  // The user's own record says so from the next sign-in on.
  const { user } = await girisYap('sekreter', 1)
  expect(user!.aktifSube!.ayarlar.hekim_bitim_beyani).toBe('on')
})

it('tells that the settings could not be read, not that there are none', async () => {
  s.araya('ayar/list', { kopuk: true })
  await ac(AdminSube)
  await satirda('Velmer Şişli', 'Ayarlar')
  expect(sayfaMetni()).not.toContain('Henüz ayar tanımı yok')
  // The interruption is over by now, so the retry gets the list and the buttons appear.
  await tikla('Tekrar dene')
  expect(bul('tahsilat_kilit: Kapat')).toBeTruthy()
})

it('keeps the settings that the server relies on; others can be renamed without losing their values', async () => {
  await ac(AdminSube)
  await tikla('⚙ Ayar Tanımları')
  const duzenle = (ad: string) => satirda(ad, 'Düzenle')
  // The lock badge finds the first row of a system setting, whichever it is.
  await duzenle('🔒 sistem')
  await yaz('Ayar adı', 'baska_ad')
  await tikla('Güncelle')
  expect(sayfaMetni()).toContain('adı değiştirilemez.')
  await tikla('Vazgeç')
  const id = (ad: string) => s.depo.ayarTanimlari.find((t) => t.ad === ad)!.id
  // The server must refuse as well, both the new name for one system setting and the deletion of
  // the other.
  expect(await gonder(`ayar/${id('tahsilat_kilit')}/guncelle`, { ad: 'baska' })).toBe(400)
  expect(await gonder(`ayar/${id('randevu_sms_gonder')}/sil`)).toBe(400)

  const degeri = async (ad: string) => {
    const { data } = await istemci.get<SubeAyar[]>('/api/v2/admin/ayar/sube-ayar/2')
    return data.find((d) => d.ayarAd === ad)
  }
  const eski = await degeri('lab_total_goster')
  await gonder(`ayar/${id('lab_total_goster')}/guncelle`, { ad: 'lab_toplam' })
  // The whole record is compared: identity and value stay as they were, only the name differs.
  expect(await degeri('lab_toplam')).toEqual({ ...eski, ayarAd: 'lab_toplam' })
})

it('sets a branch price when its box is left, and takes it away again', async () => {
  await ac(AdminSube)
  await satirda('Velmer Şişli', 'Tedavi Fiyatları')
  // Looked up on each use, so the check never reads a box that the page has since replaced.
  const kutu = () => alan('Kanal Tedavisi fiyatı')
  // Typing alone is not enough; the price is sent when the box loses focus, which the event stands
  // for.
  const birak = async (deger: string) => {
    await yaz('Kanal Tedavisi fiyatı', deger)
    kutu().dispatchEvent(new FocusEvent('blur'))
    await dinlen()
  }
  const ucreti = () => s.depo.subeUcretler.find((u) => u.subeId === 2 && u.tedaviTurId === 504)?.ucret
  // Counts the price requests sent so far, to show that leaving an empty box sent none.
  const gidenler = () => s.istekler.filter((i) => i.endsWith('sube-fiyat')).length

  // Emptied, a type that the branch has no price for keeps the standard one.
  await birak('')
  expect([ucreti(), kutu().value, gidenler()]).toEqual([undefined, '6500', 0])
  await birak('-50')
  expect([ucreti(), kutu().value]).toEqual([undefined, '6500'])
  expect(sayfaMetni()).toContain('Geçerli bir fiyat giriniz.')
  // Typing the standard price still stores it as the branch's own.
  await birak('6500')
  expect(ucreti()).toBe(6500)
  // Once the branch has its own price, an emptied box means 0 and not a return to the standard
  // price; for that the row has to be deleted.
  await birak('')
  expect(ucreti()).toBe(0)

  // What is typed and left while another price is on its way is saved too.
  let gelsin = () => {}
  // The request for 7000 waits while 7100 is typed and left. Both store and box must end at 7100,
  // so the second value may be neither dropped nor overwritten by the first.
  s.araya('sube-fiyat', { bekle: new Promise<void>((coz) => (gelsin = coz)) })
  await birak('7000')
  await birak('7100')
  gelsin()
  await dinlen()
  expect([ucreti(), kutu().value]).toEqual([7100, '7100'])

  // With only own prices listed, the row must drop out of the list as soon as its price is
  // deleted.
  await sec('Durum', 'Sadece Kayıtlı')
  await tikla('Bu fiyatı sil')
  await tikla('Sil', DIALOG)
  expect(ucreti()).toBeUndefined()
  expect(sayfaMetni()).toContain('Filtreye uygun kayıt yok')
})
