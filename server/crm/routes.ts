import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { gecenAramalar } from './aday'
import { adayAramaRoutes } from './arama'
import { adayNotRoutes } from './adayNot'
import { cagriRoutes } from './cagri'
import { hastaRoutes } from './hasta'
import { sablonRoutes } from './sablon'
import { katalogRoutes } from './katalog'
import { crmRandevuRoutes } from './randevu'
import { birlestirRoutes } from './birlestir'
import { leadRoutes } from './lead'
import { oncelikRoutes } from './oncelik'
import { tempoRoutes } from './tempo'

export function crmRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.use('/api/crm/*', async (_c, next) => {
    gecenAramalar(depo)
    await next()
  })
  for (const rotalar of [
    adayAramaRoutes,
    birlestirRoutes,
    leadRoutes,
    oncelikRoutes,
    crmRandevuRoutes,
    adayNotRoutes,
    cagriRoutes,
    hastaRoutes,
    sablonRoutes,
    katalogRoutes,
    tempoRoutes,
  ])
    app.route('/', rotalar(depo))
  return app
}
