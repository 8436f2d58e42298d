import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { Hono } from 'hono'
import { WebSocketServer } from 'ws'
import type { LeadBildirim } from '../../src/crm/cerceve/useLeadBildirim'
import { tamAd } from '../../src/shared/metin'
import { simdiMetni } from '../../src/shared/tarih'
import { karsila } from '../channels/karsilama'
import { govdeOku, metin, rakam } from '../girdi'
import type { Kimlik, Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { adayGerekli, crmMi } from './aday'
import type { AdayKaydi } from './tablolar'

/** A candidate writes: the message is kept, and told to the agent. */
function mesajGeldi(depo: Depo, aday: AdayKaydi, message: string) {
  const time = simdiMetni()
  depo.chatMesajlari.push({
    id: depo.yeniId(),
    adayId: aday.id,
    mesajType: 0,
    messageFromPhone: aday.telefon,
    content: message,
    createDate: time,
    userId: null,
  })
  const bildirim: LeadBildirim = {
    sorumluId: aday.sorumluId ?? undefined,
    mesajType: 0,
    adayHastaId: aday.id,
    adayHastaAdSoyad: tamAd(aday),
    rumuz: aday.rumuz,
    adayHastaTelefon: aday.telefon,
    message,
    subeAd: bul(depo.subeler, aday.subeId)?.ad ?? '',
    time,
  }
  for (const duyur of depo.leadDinleyicileri) duyur(bildirim)
  karsila(depo, aday)
}

/** No messaging service reaches this server: whoever develops or tries the screens lets a candidate write. */
export function gelenMesajRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/crm/deneme/gelen-mesaj', async (c) => {
    const govde = await govdeOku(c)
    mesajGeldi(depo, adayGerekli(c, depo, rakam(govde.adayHastaId)), metin(govde.message))
    return c.json({})
  })
  return app
}

/** The socket over which the call centre hears of messages: each agent of the own candidates' only. */
export function mesajSoketiKur(depo: Depo, { kullaniciBul }: Pick<Kimlik, 'kullaniciBul'>) {
  const sunucu = new WebSocketServer({ noServer: true, maxPayload: 1024 })

  return async (istek: IncomingMessage, soket: Duplex, bas: Buffer): Promise<void> => {
    const { searchParams } = new URL(istek.url ?? '', 'http://localhost')
    async function calisanBul() {
      const k = await kullaniciBul(searchParams.get('token') ?? undefined)
      return k && crmMi(bul(depo.roller, k.aktifRolId)!.ad) ? k : undefined
    }
    const kullanici = await calisanBul()
    if (!kullanici) {
      soket.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n')
      return
    }
    sunucu.handleUpgrade(istek, soket, bas, (ws) => {
      const duyur = async (bildirim: LeadBildirim) => {
        if ((bildirim.sorumluId ?? kullanici.id) !== kullanici.id) return
        // The role may have been switched since, the account blocked or its password changed.
        if (await calisanBul()) ws.send(JSON.stringify(bildirim))
      }
      depo.leadDinleyicileri.add(duyur)
      ws.on('message', (veri) => String(veri) === 'ping' && ws.send('pong'))
      ws.on('error', () => ws.terminate())
      ws.on('close', () => depo.leadDinleyicileri.delete(duyur))
    })
  }
}
