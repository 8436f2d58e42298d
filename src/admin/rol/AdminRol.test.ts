/*
 * Checks how a typed role name becomes the stored one, then takes the role page through adding,
 * searching, deleting and editing against the test server's store. The steps of the page test
 * build on each other: the role added first is the one deleted, and the search text decides which
 * row the next button belongs to.
 */
import { expect, it } from 'vitest'
import { ac, alan, bul, girisYap, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import AdminRol from './AdminRol.vue'
import { rolAdiYap } from './rol'

// Both i and ı become a plain I, so two spellings end as one name; the prefix counts in capitals
// only, so role_doktor gets a second one.
it.each([
  ['  depo sorumlusu ', 'ROLE_DEPO SORUMLUSU'],
  ['isil', 'ROLE_ISIL'],
  ['ısıl', 'ROLE_ISIL'],
  ['role_doktor', 'ROLE_ROLE_DOKTOR'],
  ['ROLE_Doktor', 'ROLE_Doktor'],
  ['   ', ''],
])('%j is stored as %j', (yazilan, ad) => expect(rolAdiYap(yazilan)).toBe(ad))

it('adds, describes and deletes roles; one that people hold keeps its name', async () => {
  const { depo, istekler } = sunucuKur()
  await girisYap('admin')
  await ac(AdminRol)
  await tikla('+ Yeni Rol')
  await yaz('Rol Adı', '  ')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Rol adı zorunlu.')
  expect(istekler.join()).not.toContain('ekle')
  await yaz('Rol Adı', 'depo')
  await tikla('Kaydet')
  expect(depo.roller.at(-1)).toMatchObject({ ad: 'ROLE_DEPO', etiket: '' })

  await yaz('Rol adı ara', 'ROLE_DEPO')
  await tikla('Sil', 'tbody button')
  await tikla('Sil', '[role=alertdialog] button, [role=dialog] button')
  expect(sayfaMetni()).toContain('Kayıt bulunamadı')

  await yaz('Rol adı ara', 'ROLE_MUDUR')
  expect(bul<HTMLButtonElement>('Bu role atanmış kullanıcı var').disabled).toBe(true)
  await tikla('Düzenle')
  expect(alan('Rol Adı').disabled).toBe(true)
  await yaz('Açıklama', 'Şube Müdürü')
  await tikla('Kaydet')
  expect(depo.roller.find((r) => r.ad === 'ROLE_MUDUR')?.etiket).toBe('Şube Müdürü')
})
