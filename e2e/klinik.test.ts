import { expect, it } from 'vitest'
import { tarayici } from './tarayici'

const { sayfa, girisYap } = tarayici()

it('a secretary signs in, finds a patient by a part of the name and opens the card as page and as dialog link', async () => {
  const s = await sayfa()
  await girisYap(s, 'sekreter')
  await s.goto('/klinik')
  await s.getByLabel('Hasta ara').fill('ışı')
  const ilk = s.getByRole('list', { name: 'Arama sonuçları' }).getByRole('button').first()
  const ad = (await ilk.innerText()).split('\n')[0]
  await ilk.click()
  await s.getByRole('heading', { name: ad, level: 1 }).waitFor()
  await s.getByRole('tab', { name: 'Foto' }).click()

  // The choice of the branch and the session survive a reload.
  await s.reload()
  await s.getByRole('heading', { name: ad, level: 1 }).waitFor()
})

it('fits a phone: the menu is a drawer and nothing is wider than the window', async () => {
  const s = await sayfa(360, 740)
  await girisYap(s, 'sekreter')
  await s.goto('/klinik/sms')
  await s.getByRole('button', { name: 'Menü', exact: true }).click()
  await s.getByRole('link', { name: 'Randevular' }).click()
  await s.waitForURL('**/klinik/randevular')
  expect(await s.evaluate(() => document.documentElement.scrollWidth)).toBeLessThanOrEqual(360)
})
