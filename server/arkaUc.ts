import { request as httpIstek, type IncomingMessage } from 'node:http'
import { request as httpsIstek } from 'node:https'
import { Readable, type Duplex } from 'node:stream'
import type { HttpBindings } from '@hono/node-server'
import type { Context } from 'hono'

/** They are about one connection, not about what it carries. */
const BAGLANTI_BASLIKLARI = ['connection', 'keep-alive', 'proxy-authenticate', 'te', 'trailer', 'transfer-encoding']
/** A body from this size on waits until the back end has agreed to take it, or for so long. */
const BUYUK_GOVDE = 256 * 1024
const ONAY_BEKLEME = 1000

/** The back end of the setting; nothing when the address is none. */
export function arkaUcAdresi(deger: string): URL | null {
  const adres = URL.canParse(deger) ? new URL(deger) : null
  return adres && /^https?:$/.test(adres.protocol) ? adres : null
}

/** Passes API calls, files and the message socket on to a real back end, which may live below a path of its host. */
export function arkaUcKur(adres: URL) {
  const kok = adres.origin + adres.pathname.replace(/\/+$/, '')

  /** The same request to the back end, which learns for whom and over what it came. */
  function uzakIstek(yol: string, { headers, method, socket }: Pick<IncomingMessage, 'headers' | 'method' | 'socket'>) {
    const gelenler = [headers['x-forwarded-for'], socket.remoteAddress].filter(Boolean)
    return (adres.protocol === 'https:' ? httpsIstek : httpIstek)(kok + yol, {
      method,
      headers: {
        'x-forwarded-proto': 'http',
        ...headers,
        'x-forwarded-for': gelenler.join(', '),
        host: adres.host,
      },
    })
  }

  function yanitAl(yol: string, { incoming, outgoing }: HttpBindings): Promise<IncomingMessage> {
    const { connection: _, expect: __, ...headers } = incoming.headers
    const boy = Number(headers['content-length'] ?? (headers['transfer-encoding'] ? Infinity : 0))
    const buyuk = boy >= BUYUK_GOVDE
    if (buyuk) Object.assign(headers, { expect: '100-continue' })
    return new Promise((coz, reddet) => {
      const { method = 'GET', socket } = incoming as IncomingMessage
      const uzak = uzakIstek(yol, { headers, method, socket })
      uzak.on('response', coz).on('error', reddet)
      outgoing.on('close', () => uzak.destroy())
      if (!buyuk) return void incoming.pipe(uzak)
      // A refusal gets lost when the back end closes the connection while the body is still being sent.
      const gonder = () => void (clearTimeout(bekleme), uzak.destroyed || incoming.pipe(uzak))
      const bekleme = setTimeout(gonder, ONAY_BEKLEME)
      uzak.on('continue', gonder).on('close', () => clearTimeout(bekleme))
      uzak.on('response', () => clearTimeout(bekleme)).flushHeaders()
    })
  }

  /** A redirect that names the back end itself would lead people past this server, or nowhere. */
  function buradan(yon: string, yol: string): string {
    const hedef = URL.canParse(yon, kok + yol) ? new URL(yon, kok + yol).href : yon
    return hedef.startsWith(`${kok}/`) ? hedef.slice(kok.length) : yon
  }

  async function ilet(c: Context<{ Bindings: HttpBindings }>): Promise<Response> {
    const { pathname, search } = new URL(c.req.url)
    try {
      const yanit = await yanitAl(pathname + search, c.env)
      const basliklar = new Headers()
      for (const [ad, degerler] of Object.entries(yanit.headersDistinct))
        if (!BAGLANTI_BASLIKLARI.includes(ad))
          degerler?.forEach((deger) => basliklar.append(ad, ad === 'location' ? buradan(deger, pathname) : deger))
      const govdesiz = c.req.method === 'HEAD' || [204, 205, 304].includes(yanit.statusCode!)
      if (govdesiz) yanit.resume()
      const govde = govdesiz ? null : (Readable.toWeb(yanit) as ReadableStream)
      return new Response(govde, { status: yanit.statusCode, headers: basliklar })
    } catch (hata) {
      // The path stays out of the log: a payment page's holds the token that opens it.
      if (!c.env.outgoing.destroyed) console.error('Arka uca ulaşılamadı:', (hata as Error).message)
      return c.text('Sunucuya ulaşılamadı', 502)
    }
  }

  function soketIlet(istek: IncomingMessage, soket: Duplex, bas: Buffer): void {
    const uzak = uzakIstek(istek.url!, istek)
    // The socket is read from the start: else a client that leaves before the back end's answer goes unnoticed.
    soket.on('end', () => soket.destroy()).resume()
    soket.on('close', () => uzak.destroy())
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
  }
  return { kok, ilet, soketIlet }
}
