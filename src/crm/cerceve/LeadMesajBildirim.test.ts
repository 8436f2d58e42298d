/*
 * Runs the lead message notice over a real WebSocket: messages posted to the app travel through a
 * local HTTP server to the mounted component. The app, the socket and the tokens share one store
 * and one key, so a token made here is accepted by both. The test walks through a refused role, an
 * agent and a manager in turn, and the recorded sounds and opened cards pile up along the way.
 */
import { createServer, type Server } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, expect, it, vi } from 'vitest'
import { WebSocket as Soket } from 'ws'
import { ac, bul, dinlen, girisYap, sayfaMetni, sunucuKur } from '../../../test/ekran'
import { uygulamaKur } from '../../../server/app'
import { mesajSoketiKur } from '../../../server/crm/mesajKanali'
import { kimlikKur } from '../../../server/kimlik'
import LeadMesajBildirim from './LeadMesajBildirim.vue'
import { useLeadBildirim } from './useLeadBildirim'

let http: Server
const { baslat, durdur, baglandi, sonBildirim } = useLeadBildirim()
// Closing the server alone only stops new connections, so the client and the open connections are
// ended first.
afterEach(() => {
  durdur()
  http.closeAllConnections()
  http.close()
})

it("brings an agent the messages of the own candidates, and rings once for a candidate's row of them", async () => {
  const { depo } = sunucuKur()
  const kimlik = kimlikKur(depo, 'gizli')
  const app = uygulamaKur(depo, { jwtAnahtari: 'gizli' })
  const soketAc = mesajSoketiKur(depo, kimlik)
  http = createServer().on('upgrade', (istek, soket, bas) => void soketAc(istek, soket, bas))
  // Port 0 lets the system pick a free one, which is known only once the server listens.
  await new Promise<void>((coz) => http.listen(0, '127.0.0.1', coz))
  const yer = `127.0.0.1:${(http.address() as AddressInfo).port}`
  // The client builds its address with localhost; the stub swaps in the real host and port.
  vi.stubGlobal(
    'WebSocket',
    class extends Soket {
      constructor(adres: string) {
        super(adres.replace('localhost', yer))
      }
    },
  )
  const calinan: string[] = []
  vi.stubGlobal(
    'Audio',
    class {
      constructor(readonly src: string) {}
      play() {
        calinan.push(this.src)
        // The agent's own sound fails on purpose, so that the general alert has to step in.
        return this.src.includes('/lead/') ? Promise.reject(new Error('yok')) : Promise.resolve()
      }
    },
  )

  const user = await girisYap('dijital_user')
  const kayit = user.user!
  const ben = kayit.id
  const tokenVer = (ad: string) => kimlik.belirtecVer(depo.kullanicilar.find((k) => k.kullaniciAdi === ad)!)
  const mudur = await tokenVer('dijital_manager')
  const yaz = async (adayHastaId: number, message: string) => {
    const headers = { Authorization: `Bearer ${mudur}` }
    const body = JSON.stringify({ adayHastaId, message })
    expect((await app.request('/api/crm/deneme/gelen-mesaj', { method: 'POST', headers, body })).status).toBe(200)
    // The message comes over a real connection.
    await new Promise((coz) => setTimeout(coz, 50))
    await dinlen()
  }
  const acilan: number[] = []
  await ac(LeadMesajBildirim, { onOpenAday: (id: number) => acilan.push(id) })

  user.setToken(await tokenVer('sekreter'))
  baslat()
  await new Promise((coz) => setTimeout(coz, 200))
  // A token of another role must not get a connection. After the token is changed, baslat isn't
  // called again, so the connection has to come about without it.
  expect(baglandi.value).toBe(false)
  user.setToken(await tokenVer('dijital_user'))
  user.setUser(kayit)
  await vi.waitFor(() => expect(baglandi.value).toBe(true), 3000)

  const benim = depo.adaylar.filter((a) => a.sorumluId === ben)
  const baskasinin = depo.adaylar.find((a) => a.sorumluId !== ben)!
  await yaz(baskasinin.id, 'Başkasına')
  // Nobody works on it any more: that is the managers' to hear.
  Object.assign(
    depo.kullanicilar.find((k) => k.id === baskasinin.sorumluId)!,
    { silindi: true, rolIdler: [] },
  )
  await yaz(baskasinin.id, 'Kimsesiz')
  expect([sonBildirim.value, calinan]).toEqual([null, []])

  await yaz(benim[0].id, `<b>${'a'.repeat(300)}`)
  // The tag has 3 characters, so 237 letters fill the 240 that are shown before the ellipsis. The
  // tag itself appears as text.
  expect(sayfaMetni()).toContain(`<b>${'a'.repeat(237)}…`)
  await yaz(benim[0].id, '')
  expect(sayfaMetni()).toContain('(medya mesajı)')
  // Two messages of one candidate in a row ring once: the two entries are the failed sound and its
  // replacement. The next candidate adds two more, which makes 4.
  expect(calinan).toEqual([`/audio/lead/${ben}.mp3`, '/audio/alert_1.mp3'])
  await yaz(benim[1].id, 'Merhaba')
  expect(calinan).toHaveLength(4)
  expect(depo.chatMesajlari.filter((m) => m.content === 'Merhaba').map((m) => m.adayId)).toEqual([benim[1].id])

  bul('Karta tıkla → hasta kartını aç').click()
  await dinlen()
  expect(acilan).toEqual([benim[1].id])
  expect(sayfaMetni()).not.toContain('Merhaba')

  durdur()
  user.setToken(mudur)
  baslat()
  await vi.waitFor(() => expect(baglandi.value).toBe(true), 3000)
  // The manager isn't told of a message to an agent's candidate, only of one whose owner is gone.
  await yaz(benim[0].id, 'Temsilcinin')
  expect(sayfaMetni()).not.toContain('Temsilcinin')
  await yaz(baskasinin.id, 'Kimsesiz')
  expect(sayfaMetni()).toContain('Kimsesiz')
})
