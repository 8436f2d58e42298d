import { chromium, type Browser, type Page } from 'playwright-core'
import { afterAll, beforeAll, inject } from 'vitest'
import { chromiumBul } from '../scripts/ortak.mjs'

/** One browser per file; every page has a session of its own. */
export function tarayici() {
  let browser: Browser
  beforeAll(async () => {
    browser = await chromium.launch({
      executablePath: chromiumBul() ?? undefined,
      args: ['--disable-background-networking', '--disable-component-update', '--disable-sync'],
    })
  })
  afterAll(() => browser?.close())

  async function sayfa(genislik = 1366, yukseklik = 768): Promise<Page> {
    const baglam = await browser.newContext({
      baseURL: inject('adres'),
      viewport: { width: genislik, height: yukseklik },
      locale: 'tr-TR',
      timezoneId: 'Europe/Istanbul',
    })
    baglam.setDefaultTimeout(10_000)
    return baglam.newPage()
  }
  return { sayfa, girisYap }
}

export async function girisYap(sayfa: Page, kullanici: string, parola = 'demo') {
  await sayfa.goto('/login')
  await sayfa.getByLabel('Kullanıcı Adı').fill(kullanici)
  await sayfa.getByLabel('Parola', { exact: true }).fill(parola)
  await sayfa.getByRole('button', { name: 'Giriş Yap' }).click()
  await sayfa.waitForURL('**/m/bildirimler')
}
