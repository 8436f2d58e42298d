import { Hono } from 'hono'
import { govdeOku, rakam } from '../girdi'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { adayGerekli, adayYaniti } from './aday'

/** One candidate patient: reading and changing the record. */
export function hastaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/crm/hasta/detail', async (c) => {
    const aday = adayGerekli(c, depo, rakam((await govdeOku(c)).id))
    return c.json(adayYaniti(depo, aday))
  })
  return app
}
