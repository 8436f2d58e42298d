/*
 * Tests the forwarding server against real HTTP servers on the local machine. Each test starts a
 * small back end with dinle or names an address directly, puts vekil in front of it and talks to
 * the port that vekil returns. What the back end saw is checked through its echoed answer or
 * through values the test collects. Servers are gathered in acikSunucular and closed after each
 * test.
 */
import { createServer, type Server } from 'node:http'
import { connect, type AddressInfo } from 'node:net'
import { serve } from '@hono/node-server'
import { Hono } from 'hono'
import { afterEach, expect, it, vi } from 'vitest'
import { arkaUcAdresi, arkaUcKur } from './arkaUc'

const acikSunucular: Server[] = []
// splice empties the list while handing it over, so no server is closed twice. close alone would
// wait for connections that are still open, hence the second call.
afterEach(() => {
  for (const s of acikSunucular.splice(0)) s.close().closeAllConnections()
})
const dinle = (sunucu: Server) =>
  new Promise<number>((coz) => {
    // Noted before listening starts, so the cleanup knows the server even when the test fails
    // early. Port 0 lets the system pick a free one.
    acikSunucular.push(sunucu)
    sunucu.listen(0, '127.0.0.1', () => coz((sunucu.address() as AddressInfo).port))
  })
/** This server in front of a back end. */
async function vekil(adres: string) {
  const { ilet, soketIlet } = arkaUcKur(new URL(adres))
  const onde = serve({ fetch: new Hono().all('*', ilet).fetch, port: 0, hostname: '127.0.0.1' }) as Server
  // Node reports upgrades as an event of their own that doesn't reach fetch, so the socket handler
  // is attached separately.
  onde.on('upgrade', soketIlet)
  acikSunucular.push(onde)
  // serve returns before the port is bound, and address is null until then.
  await vi.waitFor(() => expect(onde.address()).toBeTruthy())
  return (onde.address() as AddressInfo).port
}

// The trailing slash of /velmer/ must not double: /api/v2/x?a=1 has to arrive as
// /velmer/api/v2/x?a=1, with its method and query.
it('keeps the path of the back end’s address, for calls and sockets', async () => {
  const gelen: string[] = []
  const arka = createServer((istek, yanit) => yanit.end(`${istek.method} ${istek.url}`))
  arka.on('upgrade', (istek, soket) => {
    gelen.push(istek.url!)
    // The greeting is written together with the handshake, so it may arrive in the same piece and
    // must not be lost.
    soket.end('HTTP/1.1 101 Switching Protocols\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\nmerhaba')
  })
  const port = await vekil(`http://127.0.0.1:${await dinle(arka)}/velmer/`)
  const yanit = await fetch(`http://127.0.0.1:${port}/api/v2/x?a=1`, { method: 'POST', body: '{}' })
  expect(await yanit.text()).toBe('POST /velmer/api/v2/x?a=1')

  const soket = soketAc(port)
  let okunan = ''
  soket.on('data', (parca) => (okunan += String(parca)))
  await vi.waitFor(() => expect(okunan).toContain('merhaba'))
  expect(gelen).toEqual(['/velmer/ws/mesaj'])
})

it('follows a redirect of the back end on this server', async () => {
  // One target is used up per request, in the order of the expected values. The first two point
  // below /velmer on the back end and lose that prefix. /giris lies outside it and the last is
  // another host, so both stay unchanged. HOST is filled from the Host header, which names the
  // back end itself.
  const hedefler = ['http://HOST/velmer/admin-depo?x=1', '/velmer/admin-depo?x=1', '/giris', 'https://baska.test/a']
  const arka = createServer((istek, yanit) =>
    yanit.writeHead(302, { Location: hedefler.shift()!.replace('HOST', istek.headers.host!) }).end(),
  )
  const port = await vekil(`http://127.0.0.1:${await dinle(arka)}/velmer`)
  for (const beklenen of ['/admin-depo?x=1', '/admin-depo?x=1', '/giris', 'https://baska.test/a']) {
    // With manual the redirect is returned as it is; otherwise fetch would follow it and hide the
    // header.
    const { headers } = await fetch(`http://127.0.0.1:${port}/api/x`, { redirect: 'manual' })
    expect(headers.get('location')).toBe(beklenen)
  }
})

it('tells the back end for whom and over what a request came', async () => {
  const arka = createServer(({ headers: h }, yanit) =>
    yanit.end(`${h.host} ${h['x-forwarded-for']} ${h['x-forwarded-proto']}`),
  )
  const arkaPort = await dinle(arka)
  const port = await vekil(`http://127.0.0.1:${arkaPort}`)
  const sor = async (headers?: Record<string, string>) =>
    (await fetch(`http://127.0.0.1:${port}/api/x`, { headers })).text()
  // Without headers from the client, the address of the connection and http are filled in.
  expect(await sor()).toBe(`127.0.0.1:${arkaPort} 127.0.0.1 http`)
  // An existing chain is kept and the connection's address is added at its end, while the client's
  // https takes precedence over the default.
  expect(await sor({ 'X-Forwarded-For': '10.1.2.3', 'X-Forwarded-Proto': 'https' })).toBe(
    `127.0.0.1:${arkaPort} 10.1.2.3, 127.0.0.1 https`,
  )
})

it('brings large uploads over whole, and the refusal of one that the back end doesn’t wait for', async () => {
  const arka = createServer((istek, yanit) => {
    // The first path counts the bytes that arrive. The other answers 413 without reading the body
    // and then cuts the connection.
    if (istek.url === '/api/al') {
      let boy = 0
      istek.on('data', (parca: Buffer) => (boy += parca.length)).on('end', () => yanit.end(String(boy)))
    } else yanit.writeHead(413, { Connection: 'close' }).end('Çok büyük', () => istek.socket.destroy())
  })
  const port = await vekil(`http://127.0.0.1:${await dinle(arka)}`)
  const gonder = async (yol: string) => {
    // 20 << 20 is 20,971,520 bytes, far above the 256 KiB from which the body waits for the back
    // end's consent.
    const yanit = await fetch(`http://127.0.0.1:${port}${yol}`, { method: 'POST', body: new Uint8Array(20 << 20) })
    return [yanit.status, await yanit.text()]
  }
  expect(await gonder('/api/al')).toEqual([200, String(20 << 20)])
  expect(await gonder('/api/red')).toEqual([413, 'Çok büyük'])
})

// The second address is no URL without a scheme. The third does parse, but with localhost: as its
// scheme, so the check for http or https refuses it.
it.each([
  ['https://sunucu.ornek.com/panel', true],
  ['sunucu.ornek.com', false],
  ['localhost:9000', false],
])('the address %s serves as a back end: %s', (adres, olur) => expect(!!arkaUcAdresi(adres)).toBe(olur))

/**
 * Writes the upgrade request by hand over plain TCP, so the test sees the raw bytes and can leave
 * at any moment.
 */
function soketAc(port: number) {
  const soket = connect(port, '127.0.0.1')
  soket.write('GET /ws/mesaj HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n')
  return soket
}

it('closes a socket that the back end never answered when the client leaves', async () => {
  const arkada = vi.fn()
  const arka = createServer().on('upgrade', (_istek, soket) => {
    arkada('açıldı')
    // A socket reports its end only while it is being read, so resume is needed to notice the
    // departure.
    soket.on('end', () => arkada('kapandı')).resume()
  })
  const soket = soketAc(await vekil(`http://127.0.0.1:${await dinle(arka)}`))
  // The client may leave only once the upgrade has reached the back end; otherwise there would be
  // no waiting connection to close.
  await vi.waitFor(() => expect(arkada).toHaveBeenCalledWith('açıldı'))
  soket.end()
  await vi.waitFor(() => expect(arkada).toHaveBeenCalledWith('kapandı'))
})

it('logs no address of a payment page when the back end can’t be reached', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  // Nothing is expected to listen on port 1, so the connection fails and the client gets a 502.
  const port = await vekil('http://127.0.0.1:1')
  const yanit = await fetch(`http://127.0.0.1:${port}/api/v2/odeme/gizli-belirtec?t=gizli-belirtec`)
  expect([yanit.status, await yanit.text()]).toEqual([502, 'Sunucuya ulaşılamadı'])
  // The failure must still be logged once; only the path and query have to stay out of the
  // message.
  expect(log).toHaveBeenCalledOnce()
  expect(log.mock.calls.flat().map(String).join(' ')).not.toContain('gizli')
  log.mockRestore()
})
