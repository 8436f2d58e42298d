import { expect, it } from 'vitest'
import { girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla } from '../../../test/ekran'
import { donemAdi } from './performans'

it.each([
  ['gunluk', '2026-03-05', '5 Mart 2026 Per'],
  ['haftalik', '2026-01-04', '29 Aralık – 4 Ocak 2026'],
  ['haftalik', '2026-01-05', '5 Ocak – 11 Ocak 2026'],
  ['aylik', '2026-02-28', 'Şubat 2026'],
] as const)('%s %s reads %s', (mod, donem, ad) => {
  expect(donemAdi(mod, donem)).toBe(ad)
})

it('a manager asks for the figures; the list behind one has as many rows as it says', async () => {
  sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/performans')
  expect(document.querySelector('article')).toBeNull()
  await tikla('Aylık')
  await tikla('Yükle')
  const kart = [...document.querySelectorAll('article')].find((k) => k.querySelector('[aria-label^="Anlaşma"]'))!
  for (const ad of ['G.Notu', 'Arama Sayısı', 'Randevu']) {
    const dugme = kart.querySelector<HTMLElement>(`[aria-label^="${ad}:"]`)!
    const adet = dugme.textContent!.trim()
    await tikla(
      dugme.getAttribute('aria-label')!,
      `article:nth-of-type(${[...document.querySelectorAll('article')].indexOf(kart) + 1}) button`,
    )
    expect(sayfaMetni()).toContain(`${adet} kayıt`)
    await tikla('Kapat')
  }
})

it('an agent sees the own figures at once, and no list of patients behind the amounts', async () => {
  sunucuKur()
  await girisYap('dijital_user')
  await sayfaAc('/crm/performans')
  expect(document.querySelectorAll('article')).toHaveLength(1)
  await tikla('Aylık')
  expect(sayfaMetni()).toContain('Haziran 2026')
  expect(document.querySelector('article [aria-label^="Anlaşma"]')).toBeNull()
})
