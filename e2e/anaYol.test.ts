import { it } from 'vitest'
import { tarayici } from './tarayici'

const { sayfa, girisYap } = tarayici()

it('a patient is registered, planned on the chart, approved, pays, and the plan covers the rest', async () => {
  const sekreter = await sayfa()
  await girisYap(sekreter, 'sekreter')

  await sekreter.goto('/klinik/hasta-ekle')
  await sekreter.getByLabel('Ad *', { exact: true }).fill('ışıl')
  await sekreter.getByLabel('Soyad *', { exact: true }).fill('inci')
  await sekreter.getByLabel('TC Kimlik No').fill('12345678950')
  await sekreter.getByLabel('Telefon *').fill('05321112233')
  await sekreter.getByLabel('Muayene Hekimi').selectOption({ label: 'İpek Işık' })
  await sekreter.getByLabel('Geliş Tipi').selectOption({ index: 3 })
  // Two presses, one patient.
  await sekreter.getByRole('button', { name: 'Kaydet' }).dblclick()
  await sekreter.getByRole('heading', { name: 'IŞIL İNCİ' }).waitFor()
  const kart = sekreter.url()

  const doktor = await sayfa()
  await girisYap(doktor, 'doktor')
  await doktor.goto(kart)
  await doktor.getByRole('tab', { name: 'Plan Ekle' }).click()
  for (const dis of ['11', '21']) await doktor.getByRole('button', { name: new RegExp(`^${dis}\\b`) }).click()
  await doktor.getByRole('tab', { name: 'Protez' }).click()
  await doktor.getByRole('button', { name: /^Zirkonyum Kron/ }).click()
  await doktor.getByLabel('Hekim notu').fill('Ön iki diş kaplanacak')
  await doktor.getByRole('button', { name: 'Tedavi Planı Ekle' }).click()
  await doktor.getByRole('button', { name: 'Evet, oluştur' }).click()
  await doktor.getByText('PLAN-1').first().waitFor()

  await sekreter.getByRole('tab', { name: 'Plan', exact: true }).click()
  await sekreter.getByRole('button', { name: 'Ön Onay' }).click()
  await sekreter.getByRole('dialog').getByRole('textbox').fill('Fiyatı kabul etti')
  await sekreter.getByRole('dialog').getByRole('button', { name: /Onay/ }).click()

  // The card leads on to the payments, and holds the front office until the whole debt has its place in the plan.
  const odeme = sekreter.getByRole('form', { name: 'Ödeme Ekle' })
  await odeme.getByLabel('Hekim').selectOption({ label: 'İpek Işık' })
  await odeme.getByLabel('Tedavi Tipi').selectOption({ label: 'Normal' })
  await odeme.getByRole('combobox', { name: /^Ödeme Türü/ }).selectOption({ label: 'Nakit' })
  await odeme.getByLabel('Miktar').pressSequentially('5.000')
  await odeme.getByRole('button', { name: 'Ekle' }).click()
  const sihirbaz = sekreter.getByRole('dialog', { name: /Otomatik Taksit Planı/ })
  await sihirbaz.waitFor()
  await sekreter.keyboard.press('Escape')
  await sihirbaz.getByLabel('Taksit Sayısı').selectOption({ label: '3 taksit' })
  await sihirbaz.getByRole('button', { name: 'Onayla ve Oluştur' }).click()
  await sekreter.getByRole('alertdialog').getByRole('button', { name: 'Oluştur' }).click()
  await sihirbaz.waitFor({ state: 'detached' })
  await sekreter.getByText(/Plan Kalan: 15\.000 ₺/).waitFor()

  await sekreter.getByRole('tab', { name: 'Bilgiler' }).click()
  await sekreter.getByLabel('TC Kimlik No').waitFor()
})
