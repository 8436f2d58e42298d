import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { hariciRoutes } from './harici'
import { odemeRoutes } from './odeme'
import { acikOdemeRoutes, talepRoutes } from './talep'
import { taksitRoutes } from './taksit'

/** What a patient reaches from a payment link, without signing in. */
export const paymentsAcikRoutes = (depo: Depo) => acikOdemeRoutes(depo)

export function paymentsRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.route('/', odemeRoutes(depo))
  app.route('/', talepRoutes(depo))
  app.route('/', hariciRoutes(depo))
  app.route('/', taksitRoutes(depo))
  return app
}
