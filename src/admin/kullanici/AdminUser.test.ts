/*
 * Drives the user administration by its visible labels and then checks both the page and the
 * records in s.depo. Before each test a new server is set up, the admin signs in and the screen is
 * opened, in that order, so no test sees another's accounts. Some tests change s.depo directly or
 * use s.araya to disturb a request, which stands for other users and a bad connection.
 */
import { beforeEach, expect, it } from 'vitest'
import {
  ac,
  alan,
  bul,
  dinlen,
  girisYap,
  sayfaMetni,
  sec,
  sunucuKur,
  tikla,
  yaz,
  type Sunucu,
} from '../../../test/ekran'
import AdminUser from './AdminUser.vue'

let s: Sunucu
beforeEach(async () => {
  s = sunucuKur()
  await girisYap('admin')
  await ac(AdminUser)
})
/**
 * Finds by the sign-in name as it is now: once a test has changed the email, the account must be
 * asked for by the new one.
 */
const kayit = (kullaniciAdi: string) => s.depo.kullanicilar.find((k) => k.kullaniciAdi === kullaniciAdi)!
const satirlar = () =>
  [...document.querySelectorAll('tbody[data-kayit] > tr')].map((tr) => tr.textContent!.replace(/\s+/g, ' '))
/** Narrows the list to one user and presses one of the row's buttons. */
async function satirda(email: string, dugme: string) {
  // The search stays filled afterwards, so later clicks on a row button in the same test still
  // meet this user's row.
  await yaz('Kullanıcı ara', email)
  await tikla(dugme, 'tbody button')
}
const kapat = () => tikla('Kapat', 'footer button')

it('chips count what passes the filters, which name only the role in use', async () => {
  // Reads the number at the end of a chip's text. A chip without one gives NaN, which equals no
  // expected count.
  const sayi = (cip: string) => Number(/\d+$/.exec(bul(cip, '[aria-label=Şube] button').textContent!.trim())?.[0])
  const hepsi = s.depo.kullanicilar.length
  expect(sayi('Tümü')).toBe(hepsi)
  await yaz('Kullanıcı ara', 'ılker TUNÇ')
  // The one user found has no branch, so both chips drop to 1: they count after the search.
  expect([sayi('Tümü'), sayi('Şubesiz')]).toEqual([1, 1])
  await yaz('Kullanıcı ara', '')

  await sec('Rol filtresi', 'SEKRETER')
  // cok_rol holds the secretary's role too, as the roles test shows, but is using another one.
  expect(satirlar().join()).not.toContain('cok_rol')
  await tikla('Şubesiz')
  expect(satirlar()).toHaveLength(1)
  expect(satirlar()[0]).toContain('Tarık Bozkurt')
  await tikla('Filtreleri temizle ✕')
  // Clearing the filters leaves the chosen chip in force, so the rows match the count of Şubesiz
  // and not of Tümü.
  expect(satirlar().length).toBe(sayi('Şubesiz'))
})

it('adds a doctor once, though the answer got lost, and asks for a branch', async () => {
  await tikla('+ Yeni Kullanıcı')
  for (const [ad, deger] of [
    ['Ad', ' Işıl '],
    ['Soyad', 'Tan'],
    ['Email', 'Isil@velmer.com'],
    ['Şifre', 'gizli'],
  ])
    await yaz(ad, deger)
  await sec('Rol', 'ROLE_DOKTOR_STAF')
  await yaz('Ciro Yüzdesi', '30')
  // Name, password and role are filled, but a doctor's role also needs a branch before saving is
  // possible.
  expect(bul<HTMLButtonElement>('Kaydet').disabled).toBe(true)
  await sec('Klinik Şubesi', 'Velmer Şişli')
  // The account is stored and only the answer is lost; the form has to find it in the list instead
  // of adding it again.
  s.araya('user/ekle', { kopuk: 'yanit' })
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Kullanıcı eklendi.')
  expect(s.depo.kullanicilar.filter((k) => k.name === 'Işıl' && k.lastName === 'Tan')).toHaveLength(1)
  // The orthodontics field was left alone and arrives as null, not as 0.
  expect(s.depo.hekimAnlasmalari.at(-1)).toMatchObject({ ciroYuzde: 30, ortodontiYuzde: null })
})

it('somebody else of the same name is not taken for the account whose answer got lost', async () => {
  await tikla('+ Yeni Kullanıcı')
  for (const [ad, deger] of [
    ['Ad', 'İrem'],
    ['Soyad', 'Yılmaz'],
    ['Email', 'irem2@velmer.com'],
    ['Şifre', 'gizli'],
  ])
    await yaz(ad, deger)
  await sec('Rol', 'ROLE_SEKRETER')
  s.araya('user/ekle', { kopuk: true })
  await tikla('Kaydet')
  // The copy keeps the secretary's name and differs only in id and sign-in name. Recognising a
  // stored account by name alone would take it for the new one, and the second press would add
  // nothing.
  s.depo.kullanicilar.push({ ...kayit('sekreter'), id: s.depo.yeniId(), kullaniciAdi: 'irem3@velmer.com' })
  await tikla('Kaydet')
  expect(kayit('irem2@velmer.com')).toMatchObject({ name: 'İrem', lastName: 'Yılmaz' })
})

it('saves what was changed onto the account as it is now', async () => {
  await satirda('mudur_sube', 'Düzenle')
  // Changed behind the open dialog. Saving must carry over only the edited email, or the dialog's
  // older region would overwrite this one.
  kayit('mudur_sube').bolge = 'Marmara'
  await yaz('Email', 'hakan@velmer.com ')
  await tikla('Kaydet')
  expect(kayit('hakan@velmer.com')).toMatchObject({ name: 'Hakan', bolge: 'Marmara' })
})

it('gives and takes roles in the open dialog', async () => {
  await satirda('cok_rol', 'Rolleri yönet')
  expect(bul<HTMLButtonElement>('Aktif Rolü Güncelle').disabled).toBe(true)
  await sec('Rol ekle', 'ROLE_CEO')
  await tikla('Ekle')
  await tikla('HTB Yönetici: bu rolü geri al')
  await tikla('Tamam')
  await sec('Aktif Rol', 'ROLE_CEO')
  await tikla('Aktif Rolü Güncelle')
  const adi = (id: number) => s.depo.roller.find((r) => r.id === id)!.ad
  expect(adi(kayit('cok_rol').aktifRolId)).toBe('ROLE_CEO')
  expect(kayit('cok_rol').rolIdler.map(adi)).toEqual(['ROLE_MUDUR', 'ROLE_SEKRETER', 'ROLE_CEO'])
  expect([...alan<HTMLSelectElement>('Rol ekle').options].map((o) => o.text).join()).not.toContain('ROLE_CEO')
})

it('doctors that arrive late never stand in another user’s dialog', async () => {
  let birak = () => {}
  // Holds back the assistant's doctors until birak is called, which happens when the other user's
  // dialog is already open.
  s.araya(`${kayit('asistan').id}/hekimler`, { bekle: new Promise<void>((coz) => (birak = coz)) })
  await satirda('asistan', 'Sorumlu Hekimler')
  await kapat()
  await satirda('yardimci', 'Sorumlu Hekimler')
  birak()
  await dinlen()
  // One doctor is yardimci's own list; the late answer would have shown the assistant's two.
  expect(sayfaMetni()).toContain('Atanmış Hekimler (1)')
  await sec('Yeni Hekim Ata', 'İpek Işık')
  await tikla('Ekle')
  expect(sayfaMetni()).toContain('Atanmış Hekimler (2)')
  expect(kayit('yardimci').hekimIdler).toEqual([13, 11])
  expect(kayit('asistan').hekimIdler).toEqual([11, 12])
})

it('a branch that is taken away no longer opens first', async () => {
  await satirda('cok_rol', 'Şubeler')
  alan('Velmer Şişli aktif şube').click()
  await tikla('Şubeleri Kaydet')
  // Velmer Şişli is branch 2, now the one that opens first.
  expect(kayit('cok_rol').aktifSubeId).toBe(2)
  await tikla('Şubeler', 'tbody button')
  alan('Velmer Şişli').click()
  await tikla('Şubeleri Kaydet')
  // Removing branch 2 also clears the choice, so it never points to a branch the user no longer
  // has.
  expect(kayit('cok_rol')).toMatchObject({ subeIdler: [1, 380185], aktifSubeId: null })
})

it('blocks with a message, unblocks at once, and deletes after a question', async () => {
  await satirda('yardimci', 'Blokla')
  // Spaces alone count as no message, and the default text is stored.
  await yaz('Blok Mesajı', '   ')
  await tikla('Blokla', 'footer button')
  expect(kayit('yardimci')).toMatchObject({ blocked: true, blockMessage: 'Yönetici tarafından bloklandı.' })
  await tikla('Bloku kaldır')
  expect(kayit('yardimci').blocked).toBe(false)
  await tikla('Sil', 'tbody button')
  await tikla('Vazgeç')
  expect(kayit('yardimci').silindi).toBe(false)
  await tikla('Sil', 'tbody button')
  await tikla('Sil', '[role=alertdialog] button, [role=dialog] button')
  expect(sayfaMetni()).toContain('Kullanıcı silindi.')
  // The search still names yardimci, so no rows means that the deleted user has left the list.
  expect(satirlar()).toHaveLength(0)
})
