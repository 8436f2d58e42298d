import type { Page } from 'playwright-core'
import { expect, it } from 'vitest'
import { tarayici } from './tarayici'

const { sayfa, girisYap } = tarayici()

it('a secretary signs in, finds a patient by a part of the name and opens the card as page and as dialog link', async () => {
  const s = await sayfa()
  await girisYap(s, 'sekreter')
  await s.goto('/klinik')
  await s.getByLabel('Hasta ara').fill('ışı')
  const ilk = s.getByRole('listbox', { name: 'Arama sonuçları' }).getByRole('option').first()
  const ad = (await ilk.innerText()).split('\n')[0]
  // A slow hand.
  await ilk.click({ delay: 800 })
  await s.getByRole('heading', { name: ad, level: 1 }).waitFor()
  await s.getByRole('tab', { name: 'Foto' }).click()

  // The choice of the branch and the session survive a reload.
  await s.reload()
  await s.getByRole('heading', { name: ad, level: 1 }).waitFor()
})

it('opens a tab with the branch of its window, and keeps a form when another window signs in anew', async () => {
  const s = await sayfa()
  const sube = (pencere: Page) => pencere.getByRole('combobox', { name: 'Şube', exact: true })
  await girisYap(s, 'mudur_sube')
  await s.goto('/klinik/hasta-ekle')
  await s
    .getByRole('dialog')
    .getByRole('button', { name: /Kadıköy/ })
    .click()
  await s.getByLabel('Ad *', { exact: true }).fill('ışıl')

  const oteki = await s.context().newPage()
  await oteki.goto('/klinik')
  await sube(oteki).selectOption({ label: 'ŞŞL' })
  const [acilan] = await Promise.all([
    s.context().waitForEvent('page'),
    s.getByRole('link', { name: 'Finans' }).click({ modifiers: ['ControlOrMeta'] }),
  ])
  expect(await sube(acilan).locator('option:checked').innerText()).toBe('KDK')

  const giris = await s.request.post('/api/auth/signin', { data: { username: 'mudur_sube', password: 'demo' } })
  const { token } = await giris.json()
  const belirtec = () => s.evaluate(() => localStorage.getItem('velmer_token'))
  expect(await belirtec()).not.toBe(token)
  await oteki.goto(`/klinik?token=${token}`)
  await expect.poll(belirtec).toBe(token)
  await s.waitForTimeout(500)
  expect(await s.getByLabel('Ad *', { exact: true }).inputValue()).toBe('ışıl')
})

it('scrolls the page with the wheel and leaves the amount that is being typed', async () => {
  const s = await sayfa(1366, 500)
  await girisYap(s, 'sekreter')
  await s.goto('/klinik/hasta/1005')
  await s.getByRole('tab', { name: 'Ödeme', exact: true }).click()
  const miktar = s.getByRole('spinbutton', { name: /^Miktar/ }).first()
  await miktar.fill('1500')
  await miktar.hover()
  const kaydirma = () => s.evaluate(() => scrollY)
  const once = await kaydirma()
  await s.mouse.wheel(0, 60)
  await expect.poll(kaydirma).toBeGreaterThan(once)
  expect(await miktar.inputValue()).toBe('1500')
})

it('scrolls a long list with the page, between its head below the bar and its sums at the foot', async () => {
  const s = await sayfa()
  await girisYap(s, 'sekreter')
  await s.goto('/klinik/tahsilat-takip')
  await s
    .getByRole('table')
    .getByText(/Toplam \(/)
    .hover()
  await s.mouse.wheel(0, 600)
  const yerler = () =>
    s.evaluate(() => {
      const yeri = (secici: string) => document.querySelector(secici)!.getBoundingClientRect()
      return [yeri('main thead').top - yeri('header').bottom, yeri('main tfoot').bottom - innerHeight].map((px) =>
        Math.abs(Math.round(px)),
      )
    })
  await expect.poll(yerler).toEqual([0, 0])
})

it('leaves rows under the pointer that ticks them, though the first brings a bar above the list', async () => {
  const s = await sayfa(1366, 640)
  await girisYap(s, 'labestetik')
  await s.goto('/lab')
  await s.getByRole('tab', { name: 'Fırın' }).click()
  const kutular = s.locator('tbody input[type=checkbox]')
  await kutular.nth(1).waitFor()
  const yerler = [await kutular.nth(0).boundingBox(), await kutular.nth(1).boundingBox()]
  for (const yer of yerler) await s.mouse.click(yer!.x + 6, yer!.y + 6)
  await s.getByText('2 ölçü seçildi').waitFor()
  expect([await kutular.nth(0).isChecked(), await kutular.nth(1).isChecked()]).toEqual([true, true])
  await s.getByRole('button', { name: 'Temizle' }).click()
  await expect.poll(() => kutular.nth(0).boundingBox()).toEqual(yerler[0])
})

it('shows the records of a long list when a scrolled tablet is turned', async () => {
  const s = await sayfa()
  await girisYap(s, 'labmanager')
  await s.goto('/lab/blok')
  await s
    .getByRole('dialog')
    .getByRole('button', { name: /Merkez/ })
    .click()
  const ilk = s.locator('[data-kayit]').first()
  await ilk.waitFor()
  await s.evaluate(() => scrollTo(0, document.body.scrollHeight))
  await expect.poll(() => s.evaluate(() => scrollY)).toBeGreaterThan(900)
  await s.setViewportSize({ width: 390, height: 844 })
  await s.getByLabel('Lot No filtresi').waitFor({ state: 'detached' })
  await s.evaluate(() => scrollTo(0, 0))
  await expect.poll(async () => (await ilk.boundingBox())!.y).toBeLessThan(844)
})

it('takes the keyboard on to the next approval, scrolled into view', async () => {
  const s = await sayfa(1366, 600)
  await girisYap(s, 'ceo')
  await s.goto('/ceo/gunsonu-onay')
  const onaylar = s.getByRole('table').first().getByRole('button', { name: 'Onayla' })
  await onaylar.first().waitFor()
  const kalan = (await onaylar.count()) - 1
  await onaylar.first().press('Enter')
  await s.getByRole('alertdialog').waitFor()
  // A key pressed twice would answer nothing.
  await s.waitForTimeout(600)
  await s.keyboard.press('Enter')
  await expect.poll(() => onaylar.count()).toBe(kalan)
  const odak = () =>
    s.evaluate(() => {
      const { top, left } = document.activeElement!.getBoundingClientRect()
      return (
        document.activeElement === document.elementFromPoint(left + 20, top + 15) &&
        document.activeElement!.textContent!.trim()
      )
    })
  await expect.poll(odak).toBe('Onayla')
})

it('fits a phone: the menu is a drawer and nothing is wider than the window', async () => {
  const s = await sayfa(360, 740)
  await girisYap(s, 'doktor')
  await s.goto('/klinik/sms')
  await s.getByRole('button', { name: 'Menü', exact: true }).click()
  await s.getByRole('link', { name: 'Randevular' }).click()
  await s.waitForURL('**/klinik/randevular')
  const genislik = () => s.evaluate(() => document.documentElement.scrollWidth)
  expect(await genislik()).toBeLessThanOrEqual(360)

  await s.goto('/klinik/hasta/1005')
  await s.getByRole('tab', { name: 'Plan Ekle' }).click()
  await s.getByRole('button', { name: /Düzenle/ }).click()
  await s.getByRole('dialog').getByRole('textbox').fill('uzunkelime'.repeat(20))
  await s.getByRole('dialog').getByRole('button', { name: 'Kaydet' }).click()
  await s.getByRole('dialog').waitFor({ state: 'detached' })
  await s.getByText('uzunkelime').waitFor()
  expect(await genislik()).toBeLessThanOrEqual(360)
  for (const sekme of ['Onaylı Ted.', 'Seanslar', 'Ödeme', 'Randevu', 'İmplant']) {
    await s.getByRole('tab', { name: sekme, exact: true }).click()
    await s.getByRole('table').or(s.getByRole('article')).first().waitFor()
    expect(await genislik(), sekme).toBeLessThanOrEqual(360)
  }
})

it.each(['kesinlesmemis', 'tahsilat-takip'])('has the first rows of /htb/%s in view in a low window', async (yol) => {
  const s = await sayfa(1366, 640)
  await girisYap(s, 'htb_manager')
  await s.goto(`/htb/${yol}`)
  const dorduncu = s.locator('main tbody tr:has(td:nth-child(5))').nth(3)
  await dorduncu.waitFor()
  const ortulu = () =>
    dorduncu.evaluate((satir) => {
      const { bottom, left } = satir.getBoundingClientRect()
      return !satir.contains(document.elementFromPoint(left + 40, bottom - 3))
    })
  await expect.poll(ortulu).toBe(false)
})

it('turns the column pale that the buttons of the rows cut on a phone', async () => {
  const s = await sayfa(390, 844)
  await girisYap(s, 'sekreter')
  await s.goto('/klinik/rapor')
  await s.getByRole('tab', { name: /^Onaylı/ }).click()
  const kutu = s.locator('main .tablo-kutusu.genis')
  await kutu.waitFor()
  const kesikVeSoluk = () =>
    kutu.evaluate((el) => {
      const sinir = el.querySelector('tbody .islemler')!.getBoundingClientRect().left
      const kesilen = [...el.querySelectorAll('thead tr:first-child th')]
        .map((th) => th.getBoundingClientRect())
        .find(({ left, right }) => left < sinir - 4 && right > sinir + 4)
      const soluk = parseFloat(getComputedStyle(el).getPropertyValue('--sag-kesik'))
      return [kesilen ? Math.round(sinir - kesilen.left) : 0, Math.round(soluk)]
    })
  await expect.poll(async () => new Set(await kesikVeSoluk()).size).toBe(1)
  expect((await kesikVeSoluk())[0]).toBeGreaterThan(0)
  await kutu.evaluate((el) => (el.scrollLeft = el.scrollWidth))
  await expect.poll(kesikVeSoluk).toEqual([0, 0])
})

it('leaves the days of the ad calendar as they are while what passes under them turns pale', async () => {
  const s = await sayfa(1366, 640)
  await girisYap(s, 'dijital_manager')
  await s.goto('/crm/reklam-metrik')
  await s.getByRole('tab', { name: 'Set' }).click()
  const kutu = s.locator('main .tablo-kutusu.genis')
  await kutu.evaluate((el) => (el.scrollLeft = 100))
  const duranlar = () =>
    kutu.evaluate((el) => [
      Math.round(parseFloat(getComputedStyle(el).getPropertyValue('--sol'))),
      Math.round(el.querySelector('tbody th')!.getBoundingClientRect().width),
    ])
  await expect.poll(async () => new Set(await duranlar()).size).toBe(1)
})

it('follow-up unit on a phone: the user menu stays in reach after another branch was tapped', async () => {
  const s = await sayfa(390, 844)
  await girisYap(s, 'htb_manager')
  await s.goto('/htb')
  await s.getByRole('group', { name: 'Şubeler' }).getByRole('button').nth(2).click()
  await s.getByRole('banner').getByRole('button').last().click()
  await s.getByRole('link', { name: 'Bilgilerim' }).waitFor()
})
