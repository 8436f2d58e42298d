import { createServer, type Server } from 'node:http'
import { connect, type AddressInfo } from 'node:net'
import { serve } from '@hono/node-server'
import { Hono } from 'hono'
import { afterEach, expect, it, vi } from 'vitest'
import { arkaUcKur } from './arkaUc'

const acikSunucular: Server[] = []
afterEach(() => {
  for (const s of acikSunucular.splice(0)) s.close().closeAllConnections()
})
const dinle = (sunucu: Server) =>
  new Promise<number>((coz) => {
    acikSunucular.push(sunucu)
    sunucu.listen(0, '127.0.0.1', () => coz((sunucu.address() as AddressInfo).port))
  })
/** This server in front of a back end. */
async function vekil(adres: string) {
  const { ilet, soketIlet } = arkaUcKur(new URL(adres))
  const onde = serve({ fetch: new Hono().all('*', ilet).fetch, port: 0, hostname: '127.0.0.1' }) as Server
  onde.on('upgrade', soketIlet)
  acikSunucular.push(onde)
  await vi.waitFor(() => expect(onde.address()).toBeTruthy())
  return (onde.address() as AddressInfo).port
}

it('keeps the path of the back end’s address, for calls and sockets', async () => {
  const gelen: string[] = []
  const arka = createServer((istek, yanit) => yanit.end(`${istek.method} ${istek.url}`))
  arka.on('upgrade', (istek, soket) => {
    gelen.push(istek.url!)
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

function soketAc(port: number) {
  const soket = connect(port, '127.0.0.1')
  soket.write('GET /ws/mesaj HTTP/1.1\r\nHost: x\r\nConnection: Upgrade\r\nUpgrade: websocket\r\n\r\n')
  return soket
}

it('closes a socket that the back end never answered when the client leaves', async () => {
  const arkada = vi.fn()
  const arka = createServer().on('upgrade', (_istek, soket) => {
    arkada('açıldı')
    soket.on('end', () => arkada('kapandı')).resume()
  })
  const soket = soketAc(await vekil(`http://127.0.0.1:${await dinle(arka)}`))
  await vi.waitFor(() => expect(arkada).toHaveBeenCalledWith('açıldı'))
  soket.end()
  await vi.waitFor(() => expect(arkada).toHaveBeenCalledWith('kapandı'))
})

it('logs no address of a payment page when the back end can’t be reached', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  const port = await vekil('http://127.0.0.1:1')
  const yanit = await fetch(`http://127.0.0.1:${port}/api/v2/odeme/gizli-belirtec?t=gizli-belirtec`)
  expect([yanit.status, await yanit.text()]).toEqual([502, 'Sunucuya ulaşılamadı'])
  expect(log).toHaveBeenCalledOnce()
  expect(log.mock.calls.flat().map(String).join(' ')).not.toContain('gizli')
  log.mockRestore()
})
