import { Hono } from 'hono'
import type { Odeme, OdemeListesi } from '../../src/payments/types'
import type { Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import type { Depo } from '../store'
import { hastaBorcu } from './borc'
import type { OdemeKaydi } from './tablolar'

function odemeYaniti(depo: Depo, { hastaId, ...odeme }: OdemeKaydi): Odeme {
  return {
    ...odeme,
    doktorAdSoyad: depo.doktorlar.find((d) => d.id === odeme.doktorId)?.adSoyad ?? '',
    odemeTurAd: depo.odemeTurler.find((t) => t.id === odeme.odemeTurId)?.ad ?? '',
  }
}

/** The patient's payments towards the treatment debt. */
export function odemeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/klinik/hasta/:id/odeme-list', (c) => {
    const hasta = hastaGerekli(c, depo)
    const borc = hastaBorcu(depo, hasta.id)
    const yanit: OdemeListesi = {
      ...borc,
      odemeler: depo.odemeler
        .filter((o) => o.hastaId === hasta.id)
        .sort((a, b) => b.odemeTarihi.localeCompare(a.odemeTarihi) || b.id - a.id)
        .map((o) => odemeYaniti(depo, o)),
      // Also a doctor who has left the branch may still be owed for.
      doktorListesi: depo.doktorlar
        .filter((d) => d.subeIdler.includes(hasta.subeId) || borc.hekimKirilim.some((k) => k.doktorId === d.id))
        .map(({ id, adSoyad }) => ({ id, adSoyad })),
    }
    return c.json(yanit)
  })
  app.get('/api/v2/klinik/odeme-turler', (c) => c.json(depo.odemeTurler))
  return app
}
