/*
 * Serves the landing page behind an ad. The init route turns the ad's short code into a chat link
 * on a working line and records the visit; the track route stores what the page reports
 * afterwards. The session id that init hands out is what ties an event to its visit.
 */
import { randomUUID } from 'node:crypto'
import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { refMetni } from '../../src/channels/reklam/ref'
import { sohbetAnahtari, type LandingInit } from '../../src/channels/landing/types'
import { sohbetAdresi } from '../../src/shared/metin'
import { simdiMetni } from '../../src/shared/tarih'
import { govdeOku, metin, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { hatCalisir } from './hat'

/** A visitor whom an ad brought. */
export interface LandingZiyareti {
  sessionId: string
  reklamId: number
  an: string
}
/** What happened during a visit, as the page told it. */
export interface LandingOlayi {
  sessionId: string
  an: string
  /**
   * The rest of the request body, once sessionId has been taken out.
   */
  alanlar: Govde
}

/**
 * Bodies over 4096 bytes get a 413 before the track handler runs, which limits how much one event
 * can add to the store.
 */
const buyukOlay = bodyLimit({ maxSize: 4096, onError: (c) => c.text('İstek çok uzun', 413) })

/** The landing page's addresses: its visitors have no account. */
export function acikLandingRoutes(depo: Depo) {
  const app = new Hono()
  app.get('/api/mobile/landing/init', (c) => {
    // Both sides are compared in capitals, so the case in the link does not matter. An empty code
    // matches no ad.
    const kod = metin(c.req.query('ad'), 100).toUpperCase()
    const reklam =
      depo.reklamlar.find((r) => kod && r.durum === 0 && r.kisaKod?.toUpperCase() === kod) ??
      reddet(404, 'Bu bağlantı artık aktif değil')
    const hatlar = depo.wpHatlar.filter((hat) => hat.tip === 'GORUSME' && hatCalisir(hat))
    const sorumluId = bul(depo.reklamSetleri, reklam.setId)?.sorumluId
    // Prefers the line of the agent who owns the ad set, then the first working one. With no
    // working line, adres stays undefined and waUrls is empty, but the visit is still recorded.
    const hat = hatlar.find((h) => h.sorumluId === sorumluId) ?? hatlar[0]
    const mesaj = `Merhaba, Alman Tüm Ağız paketi hakkında bilgi almak istiyorum. ${refMetni(reklam.kisaKod)}`
    const adres = hat && `${sohbetAdresi(hat.telefonNo)}?text=${encodeURIComponent(mesaj)}`
    const yanit: LandingInit = {
      sessionId: randomUUID(),
      waUrls: adres ? { [sohbetAnahtari('ANADOLU', 'DETAY')]: adres } : {},
    }
    depo.landingZiyaretleri.push({ sessionId: yanit.sessionId!, reklamId: reklam.id, an: simdiMetni() })
    return c.json(yanit)
  })
  app.post('/api/mobile/landing/track', buyukOlay, async (c) => {
    const { sessionId, ...alanlar } = await govdeOku(c)
    const kimin = metin(sessionId, 100) || reddet(400, 'Ziyaret belirtilmedi')
    depo.landingOlaylari.push({ sessionId: kimin, an: simdiMetni(), alanlar })
    return c.json({})
  })
  return app
}
