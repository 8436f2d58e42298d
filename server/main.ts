import { readFile } from 'node:fs/promises'
import { request as httpIstek } from 'node:http'
import { request as httpsIstek } from 'node:https'
import { serve } from '@hono/node-server'
import { serveStatic } from '@hono/node-server/serve-static'
import { Hono } from 'hono'
import { compress } from 'hono/compress'
import { deleteCookie } from 'hono/cookie'
import { proxy } from 'hono/proxy'
import { uygulamaKur } from './app'
import { DOSYA_CEREZI } from './kimlik'
import { depoKur } from './store'

// The clinics' days are Turkish days, wherever the server runs.
process.env.TZ ||= 'Europe/Istanbul'

const port = Number(process.env.PORT || 8080)
const host = process.env.HOST || '127.0.0.1'
const demoParola = process.env.DEMO_PAROLA || 'demo'
const arkaUc = process.env.BACKEND_URL ? new URL(process.env.BACKEND_URL) : null
const yalnizApi = process.env.YALNIZ_API === '1'

const yerel = ['127.0.0.1', 'localhost', '::1'].includes(host)
if (!arkaUc && !yerel && demoParola === 'demo') {
  console.error(`HOST=${host} başka makinelere açık: önce DEMO_PAROLA ile başka bir demo parolası verin.`)
  process.exit(1)
}

const app = new Hono()
app.use(compress())

/** Paths that belong to the back end; everything else is the client's. */
const SUNUCU_YOLLARI = ['/api/*', '/sendSms', '/mesafeli-satis-sozlesmesi', '/iptal-iade-kosullari']
if (arkaUc) {
  for (const yol of SUNUCU_YOLLARI)
    app.all(yol, async (c) => {
      const { pathname, search } = new URL(c.req.url)
      try {
        return await proxy(new URL(pathname + search, arkaUc), {
          ...c.req,
          headers: { ...c.req.header(), host: arkaUc.host },
          // Where a redirect leads, and the cookies it sets, are the browser's business.
          redirect: 'manual',
        })
      } catch (hata) {
        if (!c.req.raw.signal.aborted) console.error(`${c.req.method} ${pathname}: arka uca ulaşılamadı`, hata)
        return c.text('Sunucuya ulaşılamadı', 502)
      }
    })
} else {
  const api = uygulamaKur(depoKur({ demoParola }), { jwtAnahtari: process.env.JWT_ANAHTARI || undefined })
  for (const yol of SUNUCU_YOLLARI) app.all(yol, (c) => api.fetch(c.req.raw))
}

if (!yalnizApi) {
  const birYil = 'public, max-age=31536000, immutable'
  app.use('/assets/*', serveStatic({ root: 'dist', onFound: (_yol, c) => c.header('Cache-Control', birYil) }))
  // A file of an older release is gone, and must not be answered with the page: the client reloads on the failure.
  app.get('/assets/*', (c) => c.text('Dosya yok', 404))
  app.use('/*', async (c, next) => (c.req.path === '/' ? next() : serveStatic({ root: 'dist' })(c, next)))
  const sayfa = await readFile('dist/index.html', 'utf8')
  app.get('*', (c) => {
    if (/^\/(login|logout)\/?$/.test(c.req.path)) deleteCookie(c, DOSYA_CEREZI, { path: '/api' })
    c.header('Cache-Control', 'no-cache')
    return c.html(sayfa)
  })
}

const sunucu = serve({ fetch: app.fetch, port, hostname: host }, () => {
  if (yalnizApi) return
  console.log(`Velmer hazır: http://${host.includes(':') ? `[${host}]` : host}:${port}`)
  if (arkaUc) console.log(`Arka uç: ${arkaUc.origin}`)
  else
    console.log(
      `Demo kullanıcıları: mudur, sekreter, doktor, asistan, htb_manager, admin, cok_rol … (parola: ${process.env.DEMO_PAROLA ? 'DEMO_PAROLA' : 'demo'})`,
    )
})
sunucu.on('error', (hata: NodeJS.ErrnoException) => {
  console.error(hata.code === 'EADDRINUSE' ? `${port} kapısı dolu: PORT ile başka bir kapı verin.` : hata)
  process.exit(1)
})

// The lead-message socket; the stand-in has none.
sunucu.on('upgrade', (istek: import('node:http').IncomingMessage, soket: import('node:net').Socket, bas: Buffer) => {
  soket.on('error', () => soket.destroy())
  if (!arkaUc || !istek.url?.startsWith('/ws/'))
    return void soket.end('HTTP/1.1 404 Not Found\r\nConnection: close\r\n\r\n')
  const uzak = (arkaUc.protocol === 'https:' ? httpsIstek : httpIstek)(new URL(istek.url, arkaUc), {
    headers: { ...istek.headers, host: arkaUc.host },
  })
  uzak.on('upgrade', (yanit, uzakSoket, uzakBas) => {
    const basliklar = Object.entries(yanit.headers).map(([ad, deger]) => `${ad}: ${String(deger)}`)
    soket.write(['HTTP/1.1 101 Switching Protocols', ...basliklar, '', ''].join('\r\n'))
    if (uzakBas.length) soket.write(uzakBas)
    if (bas.length) uzakSoket.write(bas)
    uzakSoket.on('error', () => soket.destroy())
    soket.on('close', () => uzakSoket.destroy())
    uzakSoket.pipe(soket).pipe(uzakSoket)
  })
  uzak.on('response', (yanit) => soket.end(`HTTP/1.1 ${yanit.statusCode} Refused\r\nConnection: close\r\n\r\n`))
  uzak.on('error', () => soket.destroy())
  uzak.end()
})
for (const isaret of ['SIGINT', 'SIGTERM'] as const) process.on(isaret, () => process.exit(0))
