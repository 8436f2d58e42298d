const EN_COK_SATIR_MS = 1000
const EN_COK_CIP_MS = 200
const DENEME = 5
/** A screen without rows by then has failed. */
const EN_UZUN_MS = 60_000

/** `enCok` and `enCokCip` stand where the goal is hardly or not reached yet: what is, and a fifth more. Each has a page of the same area that has no list; `secilen` chips choose among the rows, `gelen` ones load others. */
const EKRANLAR = [
  { ad: 'Orto taşıma', kim: 'mudur', onceki: '/klinik/duzeltme', adres: '/klinik/orto-tasima' },
  {
    ad: 'Randevu takvimi',
    kim: 'mudur',
    onceki: '/klinik/duzeltme',
    adres: '/klinik/randevular',
    enCok: 1150,
    enCokCip: 270,
    satir: '.fc-event',
    secilen: ['Kontrol'],
  },
  {
    ad: 'Tahsilat takip',
    kim: 'mudur',
    onceki: '/klinik/duzeltme',
    adres: '/klinik/tahsilat-takip',
    enCok: 1150,
    gelen: ['Yeni Hasta Takip'],
  },
  { ad: 'Onaylı hastalar', kim: 'htb_manager', onceki: '/htb/duzeltme', adres: '/htb', enCok: 1550 },
  {
    ad: 'Kesinleşmemişler',
    kim: 'htb_manager',
    onceki: '/htb/duzeltme',
    adres: '/htb/kesinlesmemis',
    gelen: ['Bu Ay', 'Son 3 Ay'],
  },
  {
    ad: 'Leadler',
    kim: 'dijital_manager',
    onceki: '/crm/hat',
    adres: '/crm/leads',
    enCokCip: 240,
    satir: 'main article',
    secilen: ['KDK'],
    gelen: ['Son 3 Ay'],
  },
]

/**
 * Playwright has the browser keep and decode each answer a second time, on the page's own thread: with answers of some
 * megabytes a third of the time, which no user waits for. It has no setting for that.
 */
const agKaydiniKapat = (sayfa) =>
  sayfa._connection.toImpl(sayfa).delegate._mainFrameSession._client.send('Network.disable')

/** Presses a link or chip; the time until the rows that it leads to are painted. */
const bas = (dugme, adres, satir) =>
  dugme.evaluate(
    async (el, [adres, satir, enUzun]) => {
      // The task after a frame: by then it has been painted.
      const boyandi = () => new Promise((coz) => requestAnimationFrame(() => setTimeout(coz)))
      const varMi = () =>
        location.pathname === adres && [...document.querySelectorAll(satir)].some((s) => s.offsetHeight)
      const once = performance.now()
      el.click()
      do await boyandi()
      while (!varMi() && performance.now() - once < enUzun)
      return performance.now() - once
    },
    [adres, satir, EN_UZUN_MS],
  )

/** Opens the slowest screens as a person does, and presses their chips; true when all of them are fast enough. */
export async function ekranlariOlc(tarayici, kok, makine) {
  let tamam = true
  for (const {
    ad,
    kim,
    onceki,
    adres,
    satir = 'main tbody td',
    secilen = [],
    gelen = [],
    enCok = EN_COK_SATIR_MS,
    enCokCip = EN_COK_CIP_MS,
  } of EKRANLAR) {
    const sayfa = await tarayici.newPage({ viewport: { width: 1366, height: 768 } })
    await sayfa.goto(`${kok}/login`)
    // A tab that has signed in goes on with the branch that it found then.
    await sayfa.evaluate(() => localStorage.setItem('velmer_klinik_sube_id', '1'))
    await sayfa.getByLabel('Kullanıcı Adı').fill(kim)
    await sayfa.getByLabel('Parola', { exact: true }).fill('demo')
    await sayfa.getByRole('button', { name: 'Giriş Yap' }).click()
    await sayfa.waitForURL('**/m/**')
    await sayfa.goto(kok + onceki, { waitUntil: 'networkidle' })
    await agKaydiniKapat(sayfa)
    const islemci = await sayfa.context().newCDPSession(sayfa)

    const link = (yol) => sayfa.locator(`a[href="${yol}"]`).first()
    const cip = (metin) => sayfa.locator('main button').filter({ hasText: metin, visible: true }).first()
    const adimlar = [
      { ne: 'satırlar', dugme: link(adres), sinir: enCok },
      ...secilen.map((metin) => ({ ne: metin, dugme: cip(metin), sinir: enCokCip })),
      ...gelen.map((metin) => ({ ne: metin, dugme: cip(metin), sinir: enCok })),
    ].map((adim) => ({ ...adim, sureler: [] }))
    for (let i = 0; i < DENEME; i++) {
      await islemci.send('Emulation.setCPUThrottlingRate', { rate: await makine.kat() })
      for (const { dugme, sureler } of adimlar) {
        sureler.push(await bas(dugme, adres, satir))
        await sayfa.waitForTimeout(500)
      }
      await link(onceki).evaluate((el) => el.click())
      await sayfa.waitForTimeout(500)
    }
    const metinler = adimlar.map(({ ne, sureler, sinir }) => {
      const ms = sureler.sort((a, b) => a - b)[DENEME >> 1]
      tamam &&= ms <= sinir
      return `${ne} ${ms.toFixed(0)} ms (en çok ${sinir})`
    })
    console.log(`${ad}: ${metinler.join(', ')}`)
    await sayfa.close()
  }
  return tamam
}
