/*
 * Lists a supervisor's branches and sums up their figures over a date range. Both routes go
 * through the same role check and branch filter, so the body of a request can choose the dates but
 * never the branches.
 */
import { Hono } from 'hono'
import { sorumluMu } from '../../src/shared/oturum/roller'
import { aralikOku, govdeOku } from '../girdi'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { subeOzeti } from './subeOzet'

/** The branches that a supervisor watches over. */
export function sorumluSubeleri(c: Baglam, depo: Depo) {
  rolGerekli(c, sorumluMu)
  const subeIdler = c.get('subeIdler')
  return depo.subeler.filter((s) => !s.deleted && subeIdler.includes(s.id))
}

export function nabizRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/klinikSorumlu/nabiz')
  app.post('/subeler', (c) => c.json(sorumluSubeleri(c, depo).map(({ id, ad }) => ({ id, ad }))))
  app.post('/aylik', async (c) => {
    // Comes before the body is read, so the role is checked first.
    const idler = sorumluSubeleri(c, depo).map((s) => s.id)
    const { basTar, bitTar } = await govdeOku(c)
    return c.json(subeOzeti(depo, idler, aralikOku(basTar, bitTar)))
  })
  return app
}
