import { it } from 'vitest'
import { tarayici } from './tarayici'

const { sayfa, girisYap } = tarayici()

it('an appointment is dragged to another hour, and goes back when the server refuses', async () => {
  const s = await sayfa()
  await girisYap(s, 'sekreter')
  await s.goto('/klinik/randevular')
  await s.getByRole('button', { name: 'Gün', exact: true }).click()
  const ad = await s.locator('.fc-event[title^="09:00"] b').first().innerText()
  // Somebody of the same name may come later that day.
  const olay = (saat: string) => s.locator(`.fc-event[title^="${saat}"]`, { hasText: ad }).first()
  async function birSaatSurukle(saat: string) {
    await olay(saat).scrollIntoViewIfNeeded()
    const saatBoyu = 4 * (await s.locator('.fc-timegrid-slot-lane').first().boundingBox())!.height
    const { x, y } = (await olay(saat).boundingBox())!
    await s.mouse.move(x + 20, y + 5)
    await s.mouse.down()
    await s.mouse.move(x + 20, y + 5 + saatBoyu, { steps: 10 })
    await s.mouse.up()
  }
  await birSaatSurukle('09:00')
  await s.getByText('Randevu güncellendi.').waitFor()
  await s.reload()
  await s.getByRole('button', { name: 'Gün', exact: true }).click()
  await olay('10:00').waitFor()

  await s.route('**/guncelle', (istek) =>
    istek.fulfill({ status: 409, contentType: 'text/plain; charset=utf-8', body: 'Bu saat kapalı' }),
  )
  await birSaatSurukle('10:00')
  await s.getByText('Bu saat kapalı').waitFor()
  await olay('10:00').waitFor()
})
