import { Hono } from 'hono'
import type { Kimlik, Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bildirimRoutes } from './bildirim'
import { cagriKayitRoutes } from './cagriKayit'

export function mobileRoutes(depo: Depo, _kimlik: Kimlik) {
  const app = new Hono<Ortam>()
  app.route('/', bildirimRoutes(depo))
  app.route('/', cagriKayitRoutes())
  return app
}
