import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import type { Depo } from '../store'

export function labRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/klinik/laboratuvar/hasta/:id/olculer', (c) => {
    const { id } = hastaGerekli(c, depo)
    return c.json(depo.olculer.filter((o) => o.hastaId === id).map(({ hastaId: _, ...olcu }) => olcu))
  })
  return app
}
