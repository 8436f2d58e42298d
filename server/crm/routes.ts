/*
 * Assembles the call centre's API into one Hono app, passing the same store to each route group so
 * that they all work on shared data. A middleware step on the common path prefix runs ahead of the
 * groups' handlers.
 */
import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { gecenAramalar } from './aday'
import { aiRoutes } from './ai'
import { aktifHastaRoutes } from './aktifHasta'
import { adayAramaRoutes } from './arama'
import { detayRoutes } from './detay'
import { gostergeRoutes } from './gostergeler'
import { karneRoutes } from './karne'
import { adayNotRoutes } from './adayNot'
import { cagriRoutes } from './cagri'
import { crmGunSonuRoutes } from './gunSonu'
import { hastaRoutes } from './hasta'
import { gelenMesajRoutes } from './mesajKanali'
import { sablonRoutes } from './sablon'
import { katalogRoutes } from './katalog'
import { klinikHastaRoutes } from './klinikHasta'
import { panelRoutes } from './panel'
import { gorusmeRoutes } from './gorusme'
import { performansRoutes } from './performans'
import { primRoutes } from './prim'
import { crmRandevuRoutes } from './randevu'
import { birlestirRoutes } from './birlestir'
import { leadRoutes } from './lead'
import { oncelikRoutes } from './oncelik'
import { tempoRoutes } from './tempo'

export function crmRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // Has to be registered before the groups: Hono runs matching handlers in registration order, so
  // a route added earlier could answer without this step. If the call throws, the route's handler
  // is not reached.
  app.use('/api/crm/*', async (_c, next) => {
    gecenAramalar(depo)
    await next()
  })
  // Mounted at the root, so each group spells out its full path. Where two groups match the same
  // path and method, the one listed first answers.
  for (const rotalar of [
    adayAramaRoutes,
    birlestirRoutes,
    leadRoutes,
    oncelikRoutes,
    crmRandevuRoutes,
    adayNotRoutes,
    aktifHastaRoutes,
    cagriRoutes,
    hastaRoutes,
    sablonRoutes,
    katalogRoutes,
    klinikHastaRoutes,
    detayRoutes,
    karneRoutes,
    panelRoutes,
    gorusmeRoutes,
    crmGunSonuRoutes,
    performansRoutes,
    primRoutes,
    tempoRoutes,
    gelenMesajRoutes,
    aiRoutes,
    gostergeRoutes,
  ])
    app.route('/', rotalar(depo))
  return app
}
