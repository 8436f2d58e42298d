import { expect, it } from 'vitest'
import { tarayici } from './tarayici'

const { sayfa, girisYap } = tarayici()

it('an appointment is dragged to another hour, and goes back when the server refuses', async () => {
  const s = await sayfa()
  await girisYap(s, 'sekreter')
  await s.goto('/klinik/randevular')
  await s.getByRole('button', { name: 'Gün', exact: true }).click()
  const ad = await s.locator('.fc-event[title^="09:00"] b').first().innerText()
  const olay = s.locator('.fc-event', { hasText: ad }).first()
  const saat = async () => (await olay.getAttribute('title'))?.slice(0, 5)
  async function birSaatSurukle() {
    await olay.scrollIntoViewIfNeeded()
    const saatBoyu = 4 * (await s.locator('.fc-timegrid-slot-lane').first().boundingBox())!.height
    const { x, y } = (await olay.boundingBox())!
    await s.mouse.move(x + 20, y + 5)
    await s.mouse.down()
    await s.mouse.move(x + 20, y + 5 + saatBoyu, { steps: 10 })
    await s.mouse.up()
  }
  await birSaatSurukle()
  await s.getByText('Randevu güncellendi.').waitFor()
  await s.reload()
  await s.getByRole('button', { name: 'Gün', exact: true }).click()
  await expect.poll(saat).toBe('10:00')

  await s.route('**/guncelle', (istek) =>
    istek.fulfill({ status: 409, contentType: 'text/plain; charset=utf-8', body: 'Bu saat kapalı' }),
  )
  await birSaatSurukle()
  await s.getByText('Bu saat kapalı').waitFor()
  await expect.poll(saat).toBe('10:00')
})
