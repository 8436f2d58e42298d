/*
 * Joins the administration's route groups into one app behind a common role check. Each group
 * receives the same store, so a change made in one is seen by the others.
 */
import { Hono } from 'hono'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { doktorRoutes } from './doktor'
import { giderTurRoutes } from './giderTur'
import { kullaniciRoutes } from './kullanici'
import { laboratuvarRoutes } from './laboratuvar'
import { rolRoutes } from './rol'
import { snapshotRoutes } from './snapshot'
import { subeRoutes } from './sube'
import { tedaviTurRoutes } from './tedaviTur'

/** What every area stands on; only administrators change it. */
export function adminRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // Registered before the groups are mounted, because Hono runs matching handlers in the order of
  // registration; placed after them, the check would come too late for their requests.
  app.use('/api/v2/admin/*', async (c, next) => {
    // The management settles online payments as well.
    const mutabakat = c.req.path.startsWith('/api/v2/admin/odeme-mutabakat/')
    rolGerekli(c, (rol) => rol === 'ROLE_ADMIN' || (mutabakat && rol === 'ROLE_CEO'))
    await next()
  })
  for (const rotalar of [doktorRoutes, kullaniciRoutes, rolRoutes, subeRoutes, tedaviTurRoutes])
    app.route('/', rotalar(depo))
  for (const rotalar of [laboratuvarRoutes, giderTurRoutes, snapshotRoutes]) app.route('/', rotalar(depo))
  return app
}
