import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { Hono } from 'hono'
import { WebSocketServer } from 'ws'
import type { LeadBildirim } from '../../src/crm/cerceve/useLeadBildirim'
import { tamAd } from '../../src/shared/metin'
import { simdiMetni } from '../../src/shared/tarih'
import { girebilir } from '../cekirdek'
import { karsila } from '../channels/karsilama'
import { govdeOku, metin, rakam } from '../girdi'
import { leadSahibi } from '../kayitSahibi'
import type { Kimlik, Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { adayGerekli, crmMi, crmYoneticisiMi } from './aday'
import type { AdayKaydi } from './tablolar'

/** A candidate writes: the message is kept, and told to the agent; to the managers where no agent would hear of it. */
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
  const sorumlu = bul(depo.kullanicilar, leadSahibi(depo)(aday))
  const bildirim: LeadBildirim = {
    sorumluId: sorumlu && girebilir(sorumlu) ? sorumlu.id : undefined,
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

/** The socket over which the call centre hears of messages: agents of the own candidates', managers of nobody's. */
export function mesajSoketiKur(depo: Depo, { kullaniciBul }: Pick<Kimlik, 'kullaniciBul'>) {
  const sunucu = new WebSocketServer({ noServer: true, maxPayload: 1024 })

  return async (istek: IncomingMessage, soket: Duplex, bas: Buffer): Promise<void> => {
    const { searchParams } = new URL(istek.url ?? '', 'http://localhost')
    async function rolBul() {
      const k = await kullaniciBul(searchParams.get('token') ?? undefined)
      const rol = bul(depo.roller, k?.aktifRolId)?.ad
      return k && rol && crmMi(rol) ? { id: k.id, yonetici: crmYoneticisiMi(rol) } : undefined
    }
    if (!(await rolBul())) {
      soket.end('HTTP/1.1 401 Unauthorized\r\nConnection: close\r\n\r\n')
      return
    }
    sunucu.handleUpgrade(istek, soket, bas, (ws) => {
      const duyur = async (bildirim: LeadBildirim) => {
        // The role may have been switched since, the account blocked or its password changed.
        const kim = await rolBul()
        const onun = bildirim.sorumluId ? kim?.id === bildirim.sorumluId : kim?.yonetici
        if (onun) ws.send(JSON.stringify(bildirim))
      }
      depo.leadDinleyicileri.add(duyur)
      ws.on('message', (veri) => String(veri) === 'ping' && ws.send('pong'))
      ws.on('error', () => ws.terminate())
      ws.on('close', () => depo.leadDinleyicileri.delete(duyur))
    })
  }
}
