import { chromiumKur, kok, paketleriKur, sunucuBaslat } from './ortak.mjs'

// Two promises to the user: the sign-in page is light, and a long list answers each keystroke at once.
const EN_COK_KB = 150
const EN_COK_MS = 200
const LISTE_PORTU = 8095

paketleriKur()
const { build, preview } = await import('vite')
const { chromium } = await import('playwright-core')
await build({ logLevel: 'warn' })
const ayar = {
  root: 'bench',
  configFile: `${kok}vite.config.ts`,
  logLevel: 'warn',
  build: { outDir: '../node_modules/.bench', emptyOutDir: true },
}
await build(ayar)

const sunucu = await sunucuBaslat(8096)
const onizleme = await preview({ ...ayar, preview: { port: LISTE_PORTU, host: '127.0.0.1', strictPort: true } })
const tarayici = await chromium.launch({ executablePath: chromiumKur() })
try {
  const giris = await tarayici.newPage()
  const cdp = await giris.context().newCDPSession(giris)
  await cdp.send('Network.enable')
  const dosyalar = new Map()
  cdp.on('Network.responseReceived', ({ requestId, response }) => dosyalar.set(requestId, { adres: response.url }))
  cdp.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    const dosya = dosyalar.get(requestId)
    if (dosya) dosya.boy = encodedDataLength
  })
  await giris.goto(`${sunucu.adres}/login`, { waitUntil: 'networkidle' })
  const kod = [...dosyalar.values()].filter((d) => /\.(js|css)$/.test(d.adres))
  const kb = kod.reduce((toplam, d) => toplam + (d.boy ?? 0), 0) / 1000
  console.log(`Giriş sayfası: ${kb.toFixed(1)} kB JS ve CSS, ${kod.length} dosya (en çok ${EN_COK_KB} kB)`)

  const liste = await tarayici.newPage()
  await liste.goto(`http://127.0.0.1:${LISTE_PORTU}/`)
  await (await liste.context().newCDPSession(liste)).send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const sureler = []
  for (const harf of ['i', 's', 'i', 'l', ' ', 'y', 'Backspace', 'Backspace', 'Backspace', 'Backspace', 'Backspace']) {
    await liste.getByLabel('Ara').focus()
    await liste.evaluate(() => {
      window.olcum = new Promise((coz) =>
        document.querySelector('input').addEventListener(
          'input',
          () => {
            const bas = performance.now()
            // The frame after the next one: by then the new rows have been painted.
            requestAnimationFrame(() => requestAnimationFrame(() => coz(performance.now() - bas)))
          },
          { once: true, capture: true },
        ),
      )
    })
    await liste.keyboard.press(harf === ' ' ? 'Space' : harf)
    sureler.push(await liste.evaluate(() => window.olcum))
  }
  const enUzun = Math.max(...sureler)
  console.log(`5.000 satır, dört kat yavaş işlemci: tuş başına en çok ${enUzun.toFixed(0)} ms (en çok ${EN_COK_MS} ms)`)
  process.exitCode = kb <= EN_COK_KB && enUzun <= EN_COK_MS ? 0 : 1
} finally {
  await tarayici.close()
  await onizleme.close()
  sunucu.durdur()
}
