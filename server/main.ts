import { randomBytes } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import type { Duplex } from 'node:stream'
import { serve, type HttpBindings } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { uygulamaKur } from './app'
import { arkaUcAdresi, arkaUcKur } from './arkaUc'
import { mesajSoketiKur } from './crm/mesajKanali'
import { cerezSil, kimlikKur } from './kimlik'
import { depoKur } from './store'

// The clinics' days are Turkish days, wherever the server runs; many machines and containers are set to UTC.
process.env.TZ = 'Europe/Istanbul'

function dur(neden: string): never {
  console.error(neden)
  process.exit(1)
}
const port = Number(process.env.PORT || 8080)
if (!Number.isInteger(port) || port < 1 || port > 65535)
  dur(`PORT=${process.env.PORT} bir kapı numarası değil: 1 ile 65535 arasında bir sayı verin.`)
const host = process.env.HOST || '127.0.0.1'
const demoParola = process.env.DEMO_PAROLA || 'demo'
const { BACKEND_URL } = process.env
const arkaUc =
  BACKEND_URL &&
  arkaUcKur(
    arkaUcAdresi(BACKEND_URL) ??
      dur(
        `BACKEND_URL=${BACKEND_URL} bir adres değil: https://sunucu.ornek.com gibi, http:// ya da https:// ile yazın.`,
      ),
  )
const yalnizApi = process.env.YALNIZ_API === '1'

const yerel = ['127.0.0.1', 'localhost', '::1'].includes(host)
if (!arkaUc && !yerel && demoParola === 'demo')
  dur(`HOST=${host} başka makinelere açık: önce DEMO_PAROLA ile başka bir demo parolası verin.`)

const app = new Hono<{ Bindings: HttpBindings }>()
app.use(compress())

/** Paths that belong to the back end; everything else is the client's. */
const SUNUCU_YOLLARI = [
  ...['/api/*', '/sendSms', '/qr/*', '/mesafeli-satis-sozlesmesi', '/iptal-iade-kosullari'],
  // The old panel's pages.
  '/:eski{admin-.+}',
]
let soketAc: (istek: IncomingMessage, soket: Duplex, bas: Buffer) => unknown
if (arkaUc) {
  for (const yol of SUNUCU_YOLLARI) app.all(yol, arkaUc.ilet)
  soketAc = arkaUc.soketIlet
} else {
  const jwtAnahtari = process.env.JWT_ANAHTARI || randomBytes(32).toString('hex')
  const depo = depoKur({ demoParola, gizli: jwtAnahtari })
  const api = uygulamaKur(depo, { jwtAnahtari })
  soketAc = mesajSoketiKur(depo, kimlikKur(depo, jwtAnahtari))
  for (const yol of SUNUCU_YOLLARI) app.all(yol, (c) => api.fetch(c.req.raw))
}

if (!yalnizApi) {
  const birYil = 'public, max-age=31536000, immutable'
  app.use('/assets/*', serveStatic({ root: 'dist', onFound: (_yol, c) => c.header('Cache-Control', birYil) }))
  // A file of an older release is gone, and must not be answered with the page: the client reloads on the failure.
  app.get('/assets/*', (c) => c.text('Dosya yok', 404))
  app.use('/*', async (c, next) => (c.req.path === '/' ? next() : serveStatic({ root: 'dist' })(c, next)))
  const sayfa = await readFile('dist/index.html', 'utf8')
  // Neither a file of ours nor a page that is opened: the old panel's pages bring styles, scripts and forms with them.
  if (arkaUc)
    app.use(async (c, next) => {
      const sayfaAcar =
        ['GET', 'HEAD'].includes(c.req.method) && /^(document)?$/.test(c.req.header('Sec-Fetch-Dest') ?? '')
      return sayfaAcar ? next() : arkaUc.ilet(c)
    })
  app.get('*', (c) => {
    if (/^\/(login|logout)\/?$/.test(c.req.path)) cerezSil(c)
    c.header('Cache-Control', 'no-cache')
    return c.html(sayfa)
  })
}

const sunucu = serve({ fetch: app.fetch, port, hostname: host }, () => {
  if (yalnizApi) return
  console.log(`Velmer hazır: http://${host.includes(':') ? `[${host}]` : host}:${port}`)
  if (arkaUc) console.log(`Arka uç: ${arkaUc.kok}`)
  else
    console.log(
      `Demo kullanıcıları: mudur, sekreter, doktor, asistan, htb_manager, admin, cok_rol … (parola: ${process.env.DEMO_PAROLA ? 'DEMO_PAROLA' : 'demo'})`,
    )
})
// A large scan may take a clinic's line half an hour.
if ('requestTimeout' in sunucu) sunucu.requestTimeout = 30 * 60_000
sunucu.on('error', (hata: NodeJS.ErrnoException) => {
  dur(hata.code === 'EADDRINUSE' ? `${port} kapısı dolu: PORT ile başka bir kapı verin.` : String(hata))
})

// Messages of candidates, for the call centre.
sunucu.on('upgrade', (istek: IncomingMessage, soket: Duplex, bas: Buffer) => {
  soket.on('error', () => soket.destroy())
  if (istek.url?.startsWith('/ws/')) void soketAc(istek, soket, bas)
  else soket.end('HTTP/1.1 404 Not Found\r\nConnection: close\r\n\r\n')
})

// A restart cuts nobody's upload: what has begun is finished first, within this time.
const EN_COK_BEKLEME = 10_000
let suren = 0
let duruyor = false
const bittiyseKapan = () => void (duruyor && !suren && process.exit(0))
sunucu.on('request', (_istek: IncomingMessage, yanit: ServerResponse) => {
  suren++
  yanit.on('close', () => (suren--, bittiyseKapan()))
})
for (const isaret of ['SIGINT', 'SIGTERM'] as const)
  process.on(isaret, () => {
    duruyor = true
    sunucu.close()
    setTimeout(() => process.exit(0), EN_COK_BEKLEME)
    bittiyseKapan()
  })
