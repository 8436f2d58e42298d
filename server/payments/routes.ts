/*
 * Joins the payment routes into one app. They are mounted at the root because the handlers carry
 * their full paths.
 */
import { Hono } from 'hono'
import { tahsilatOkurMu } from '../../src/payments/tahsilat/haklar'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { hariciRoutes } from './harici'
import { odemeRoutes } from './odeme'
import { ayBasiRoutes } from './tahsilat/ayBasi'
import { detayRoutes } from './tahsilat/detay'
import { listeRoutes } from './tahsilat/liste'
import { muzakereRoutes } from './tahsilat/muzakere'
import { okumaRoutes } from './tahsilat/okuma'
import { talepRoutes } from './talep'
import { taksitRoutes } from './taksit'

export function paymentsRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.route('/', odemeRoutes(depo))
  app.route('/', talepRoutes(depo))
  app.route('/', hariciRoutes(depo))
  app.route('/', taksitRoutes(depo))
  // Has to be registered before the collection routes below, since Hono runs matching handlers in
  // the order of registration and a later guard wouldn't protect them.
  app.use('/api/v2/klinik/tahsilat/*', async (c, next) => {
    // The patient card postpones instalments at the board's address.
    if (!c.req.path.endsWith('/kismi-ertele')) rolGerekli(c, tahsilatOkurMu)
    await next()
  })
  for (const rotalar of [okumaRoutes, listeRoutes, detayRoutes, muzakereRoutes, ayBasiRoutes])
    app.route('/', rotalar(depo))
  return app
}
