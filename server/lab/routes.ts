import { Hono } from 'hono'
import type { OlcuTakildiOzet } from '../../src/shared/OlcuTakildiRozet.vue'
import { htbMi } from '../../src/shared/roller'
import { govdeOku, idListesi } from '../girdi'
import { rolGerekli, type Ortam } from '../kimlik'
import { hastaGerekli, izinliHastalar } from '../patient/hasta'
import type { Depo } from '../store'
import { labAkisRoutes } from './akis'
import { labCerceveRoutes } from './cerceve'
import { klinikteMi } from '../../src/lab/olcu'
import { listeRoutes } from './liste'
import { kartRoutes } from './kart'
import { islemTipAd } from './olcu'
import { labRaporRoutes } from './rapor'

export function labRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/klinik/laboratuvar/hasta/:id/olculer', (c) => {
    const { id } = hastaGerekli(c, depo)
    return c.json(
      depo.olculer
        .filter((o) => o.hastaId === id)
        .map((o) => ({ id: o.id, islemTipAd: islemTipAd(depo, o), uyeAdet: o.uyeler.length, durum: o.durum })),
    )
  })
  app.post('/api/v2/htb/olcu/takildi-map', async (c) => {
    rolGerekli(c, htbMi)
    const istenen = new Set(izinliHastalar(c, depo, idListesi((await govdeOku(c)).hastaIds)))
    const harita: Record<string, Required<OlcuTakildiOzet>> = {}
    for (const { hastaId, durum, takildiTarih } of depo.olculer) {
      if (!istenen.has(hastaId) || !klinikteMi(durum)) continue
      const ozet = (harita[hastaId] ??= { takilmadiAdet: 0, takiliAdet: 0, sonTakildiTarih: null })
      ozet[takildiTarih ? 'takiliAdet' : 'takilmadiAdet']++
      if (takildiTarih && takildiTarih > (ozet.sonTakildiTarih ?? '')) ozet.sonTakildiTarih = takildiTarih
    }
    return c.json(harita)
  })
  app.route('/', listeRoutes(depo))
  app.route('/', labCerceveRoutes(depo))
  app.route('/', labRaporRoutes(depo))
  app.route('/', labAkisRoutes(depo))
  app.route('/', kartRoutes(depo))
  return app
}
