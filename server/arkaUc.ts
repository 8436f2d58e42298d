import { request as httpIstek, type IncomingMessage } from 'node:http'
import { request as httpsIstek } from 'node:https'
import type { Duplex } from 'node:stream'
import type { Context } from 'hono'
import { proxy } from 'hono/proxy'

/** Passes API calls, files and the message socket on to a real back end, which may live below a path of its host. */
export function arkaUcKur(adres: URL) {
  const kok = adres.origin + adres.pathname.replace(/\/+$/, '')

  async function ilet(c: Context): Promise<Response> {
    const { pathname, search } = new URL(c.req.url)
    try {
      return await proxy(kok + pathname + search, {
        ...c.req,
        headers: { ...c.req.header(), host: adres.host },
        // Where a redirect leads, and the cookies it sets, are the browser's business.
        redirect: 'manual',
      })
    } catch (hata) {
      // The path stays out of the log: a payment page's holds the token that opens it.
      if (!c.req.raw.signal.aborted) console.error('Arka uca ulaşılamadı:', nedeni(hata))
      return c.text('Sunucuya ulaşılamadı', 502)
    }
  }

  function soketIlet(istek: IncomingMessage, soket: Duplex, bas: Buffer): void {
    const uzak = (adres.protocol === 'https:' ? httpsIstek : httpIstek)(kok + istek.url, {
      headers: { ...istek.headers, host: adres.host },
    })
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

const nedeni = (hata: unknown) => {
  const { cause, message } = hata as Error
  return cause instanceof Error ? cause.message : message
}
