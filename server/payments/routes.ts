import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { hariciRoutes } from './harici'
import { odemeRoutes } from './odeme'
import { talepRoutes } from './talep'
import { taksitRoutes } from './taksit'

export function paymentsRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.route('/', odemeRoutes(depo))
  app.route('/', talepRoutes(depo))
  app.route('/', hariciRoutes(depo))
  app.route('/', taksitRoutes(depo))
  return app
}
