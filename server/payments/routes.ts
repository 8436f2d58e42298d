import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { odemeRoutes } from './odeme'

/** What a patient reaches from a payment link, without signing in. */
export function paymentsAcikRoutes(_depo: Depo) {
  const app = new Hono<Ortam>()
  return app
}

export function paymentsRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.route('/', odemeRoutes(depo))
  return app
}
