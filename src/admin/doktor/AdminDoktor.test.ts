/*
 * Works the doctor administration page as a user would, by its labels and buttons, and checks both
 * the text shown and the records in the store. The server is simulated, and `araya` lets a test
 * put a failing answer in the way of a request.
 */
import { expect, it } from 'vitest'
import { ac, alan, girisYap, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import AdminDoktor from './AdminDoktor.vue'

it('shows what was set and what never was, and keeps a doctor’s terms', async () => {
  const { depo } = sunucuKur()
  const anlasma = depo.hekimAnlasmalari.find((a) => a.doktorId === 11)!
  // Zero and null side by side: a rate set to 0 has to appear as 0, one never set as a dash.
  Object.assign(anlasma, { ciroYuzde: 0, implantBirimFiyat: 0, hedefAltYuzde: null, hedefUstYuzde: 120 })
  await girisYap('admin')
  await ac(AdminDoktor)
  await yaz('Doktor ara', 'ipek IŞIK')
  const satir = () => [...document.querySelectorAll('tbody[data-kayit] td')].map((td) => td.textContent!.trim())
  expect(satir().slice(3, 8)).toEqual(['0', '0 ₺', '—', '—', '– / 120'])

  await tikla('Düzenle')
  await yaz('Ortodonti %', '12.5')
  // An emptied field must be stored as null, not as 0.
  await yaz('Hedef Üst %', '')
  alan('Bu hekim ortodonti hekimidir').click()
  // A blank is no name. The form stays open after the refusal and keeps the other entries, which
  // the second save then stores.
  await yaz('Ad', ' ')
  await tikla('Kaydet')
  expect(sayfaMetni()).toContain('Ad ve soyad zorunlu.')
  await yaz('Ad', 'Pelin')
  await tikla('Kaydet')
  expect(anlasma).toMatchObject({ ciroYuzde: 0, ortodontiYuzde: 12.5, hedefUstYuzde: null })
  expect(depo.doktorlar[0]).toMatchObject({ adSoyad: 'Pelin Işık', ortoHekim: true })
})

it.each(['Pelin', 'İpek'])(
  'corrects to %s what the same person sent before, stored after its answer was given up',
  async (duzeltilen) => {
    const { depo, araya } = sunucuKur()
    await girisYap('admin')
    await ac(AdminDoktor)
    await yaz('Doktor ara', 'ipek IŞIK')
    await tikla('Düzenle')
    await yaz('Ad', 'Pelni')
    araya('guncelle', { durum: 504 })
    await tikla('Kaydet')
    // The request ended in a 504, so the test itself stores the name, as if the server had
    // finished after the client gave up. The next save meets a record that the form hasn't seen,
    // and with `İpek` it even returns to the name first loaded.
    depo.doktorlar[0].ad = 'Pelni'
    await yaz('Ad', duzeltilen)
    await tikla('Kaydet')
    expect(depo.doktorlar[0].ad).toBe(duzeltilen)
  },
)

it('a passive doctor is counted only when passive ones are shown', async () => {
  const { depo } = sunucuKur()
  await girisYap('admin')
  await ac(AdminDoktor)
  await yaz('Doktor ara', 'Suat')
  expect(sayfaMetni()).toContain('⚠ Bağlı değil')
  await tikla('Pasif yap')
  // The second click confirms in the dialog, whose button differs from the one in the row by a
  // capital letter.
  await tikla('Pasif Yap', '[role=alertdialog] button, [role=dialog] button')
  expect(sayfaMetni()).toContain('Toplam: 0')
  await tikla('Pasif olanları da göster', 'input, label')
  await tikla('Aktif yap')
  expect(depo.doktorlar.find((d) => d.ad === 'Suat')?.aktif).toBe(true)
})
