import { ekranlariOlc } from '../bench/ekranlar.mjs'
import { makineOlcer } from '../bench/makine.mjs'
import { chromiumKur, kapiBosOlmali, kok, paketleriKur, sunucuBaslat } from './ortak.mjs'

// Promises to the user: the sign-in page is light and soon there, a long list answers each keystroke at once and never
// jumps, the slowest screens open quickly with a large chain's records.
const EN_COK_KB = 100
const EN_COK_GIRIS_MS = 1200
const EN_COK_MS = 200
const TEKERLEK_ADIMI = 120
const LISTE_PORTU = 8095
const EKRAN_PORTU = 8094

const ortanca = (sureler) => [...sureler].sort((a, b) => a - b)[sureler.length >> 1]

/** Time until the sign-in page can be filled in, on a slow phone and a line of 1.6 Mbit/s. */
async function girisSuresi(tarayici, adres, makine) {
  const sureler = []
  for (let i = 0; i < 5; i++) {
    const sayfa = await tarayici.newPage()
    const cdp = await sayfa.context().newCDPSession(sayfa)
    const hiz = { latency: 40, downloadThroughput: 200_000, uploadThroughput: 200_000 }
    await cdp.send('Network.emulateNetworkConditions', { offline: false, ...hiz })
    await cdp.send('Emulation.setCPUThrottlingRate', { rate: await makine.kat() })
    await sayfa.goto(`${adres}/login`, { waitUntil: 'commit' })
    await sayfa.getByLabel('Kullanıcı Adı').waitFor()
    sureler.push(await sayfa.evaluate(() => performance.now()))
    await sayfa.close()
  }
  return ortanca(sureler)
}

/** Time from each key in the filter to the painted rows. */
async function tusSureleri(sayfa) {
  const sureler = []
  for (const harf of 'irem i'.split('').concat(Array(6).fill('Backspace'))) {
    await sayfa.getByLabel('Ara').focus()
    await sayfa.evaluate(() => {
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
    await sayfa.keyboard.press(harf === ' ' ? 'Space' : harf)
    sureler.push(await sayfa.evaluate(() => window.olcum))
  }
  return sureler
}
/** The slowest key; each counts by the middle of several tries on a fresh page, for the machine may be busy. */
const enYavas = (denemeler) => Math.max(...denemeler[0].map((_, tus) => ortanca(denemeler.map((d) => d[tus]))))

/** Turns the wheel in the middle of the list, up and then down, and follows a row in view from frame to frame. */
async function tekerlek(sayfa) {
  await sayfa.mouse.move(600, 400)
  await sayfa.evaluate(() => {
    const kutu = document.querySelector('.overflow-auto') ?? document.scrollingElement
    kutu.scrollTop = kutu.scrollHeight / 2
    window.hareketler = []
    let satir, ust
    requestAnimationFrame(function kare() {
      if (satir) window.hareketler.push(satir.isConnected ? satir.getBoundingClientRect().top - ust : NaN)
      satir = document.elementFromPoint(600, 400).closest('tbody > tr:not([aria-hidden])')
      ust = satir?.getBoundingClientRect().top
      requestAnimationFrame(kare)
    })
  })
  let geri = 0
  let eksik = 0
  for (const yon of [1, -1]) {
    await sayfa.waitForTimeout(500)
    await sayfa.evaluate(() => (window.hareketler.length = 0))
    for (let i = 0; i < TEKERLEK_ADIMI; i++) {
      await sayfa.mouse.wheel(0, -100 * yon)
      await sayfa.evaluate(() => new Promise(requestAnimationFrame))
    }
    await sayfa.waitForTimeout(500)
    const hareketler = await sayfa.evaluate(() => window.hareketler)
    geri += hareketler.filter((px) => !(px * yon > -1)).length
    eksik += Math.abs(Math.round(TEKERLEK_ADIMI * 100 - yon * hareketler.reduce((toplam, px) => toplam + px, 0)))
  }
  return { geri, eksik }
}

paketleriKur()
const { build, preview } = await import('vite')
const { chromium } = await import('playwright-core')
const { tsImport } = await import('tsx/esm/api')
await build({ logLevel: 'warn' })
const ayar = {
  root: 'bench',
  configFile: `${kok}vite.config.ts`,
  logLevel: 'warn',
  build: { outDir: '../node_modules/.bench', emptyOutDir: true },
}
await build(ayar)

// The clinics' days are Turkish days, wherever this runs.
process.env.TZ = 'Europe/Istanbul'
const { buyukSunucu } = await tsImport('../bench/sunucu.ts', import.meta.url)
await kapiBosOlmali(EKRAN_PORTU)
const buyuk = buyukSunucu(EKRAN_PORTU)
const sunucu = await sunucuBaslat(8096)
const onizleme = await preview({ ...ayar, preview: { port: LISTE_PORTU, host: '127.0.0.1', strictPort: true } })
const tarayici = await chromium.launch({ executablePath: chromiumKur() })
try {
  const makine = await makineOlcer(tarayici)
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
  const girisMs = await girisSuresi(tarayici, sunucu.adres, makine)
  console.log(
    `Giriş sayfası: ${kb.toFixed(1)} kB JS ve CSS, ${kod.length} dosya (en çok ${EN_COK_KB} kB), ` +
      `yavaş telefonda ${girisMs.toFixed(0)} ms (en çok ${EN_COK_GIRIS_MS} ms)`,
  )

  let tamam = kb <= EN_COK_KB && girisMs <= EN_COK_GIRIS_MS
  for (const [ad, adres] of [
    ['eşit boylu', ''],
    ['düzensiz', '#duzensiz'],
  ]) {
    const sayfa = await tarayici.newPage()
    const islemci = await sayfa.context().newCDPSession(sayfa)
    const denemeler = []
    for (let i = 0; i < 5; i++) {
      await islemci.send('Emulation.setCPUThrottlingRate', { rate: await makine.kat() })
      await sayfa.goto('about:blank')
      await sayfa.goto(`http://127.0.0.1:${LISTE_PORTU}/${adres}`)
      denemeler.push(await tusSureleri(sayfa))
    }
    const ms = enYavas(denemeler)
    const { geri, eksik } = await tekerlek(sayfa)
    console.log(
      `5.000 ${ad} satır, yavaş işlemci: tuş başına en çok ${ms.toFixed(0)} ms (en çok ${EN_COK_MS} ms), ` +
        `${2 * TEKERLEK_ADIMI} tekerlek adımında ${geri} geri sıçrama, ${eksik} px eksik yol`,
    )
    tamam &&= ms <= EN_COK_MS && !geri && !eksik
  }
  const ekranlar = await ekranlariOlc(tarayici, `http://127.0.0.1:${EKRAN_PORTU}`, makine)
  console.log(makine.ozet())
  process.exitCode = tamam && ekranlar ? 0 : 1
} finally {
  await tarayici.close()
  buyuk.close()
  await onizleme.close()
  sunucu.durdur()
}
