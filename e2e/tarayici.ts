import { chromium, type Browser, type Page } from 'playwright-core'
import { afterAll, afterEach, beforeAll, expect, inject } from 'vitest'
import { chromiumBul } from '../scripts/ortak.mjs'

/**
 * One browser per file and language; every page has a session of its own. A script error on any of them fails the test.
 */
export function tarayici(dil = 'en') {
  let browser: Browser
  beforeAll(async () => {
    browser = await chromium.launch({
      executablePath: chromiumBul() ?? undefined,
      args: ['--disable-background-networking', '--disable-component-update', '--disable-sync'],
      env: { ...process.env, LANGUAGE: dil },
    })
  })
  afterAll(() => browser?.close())

  let hatalar: string[] = []
  afterEach(() => {
    const olanlar = hatalar
    hatalar = []
    expect(olanlar).toEqual([])
  })

  async function sayfa(genislik = 1366, yukseklik = 768): Promise<Page> {
    const baglam = await browser.newContext({
      baseURL: inject('adres'),
      viewport: { width: genislik, height: yukseklik },
      locale: 'tr-TR',
      timezoneId: 'Europe/Istanbul',
    })
    baglam.setDefaultTimeout(10_000)
    const acilan = await baglam.newPage()
    acilan.on('pageerror', (hata) => hatalar.push(hata.message))
    return acilan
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
