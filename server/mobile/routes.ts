/*
 * Joins the mobile route groups into one app. They are mounted at the root because the handlers
 * declare their full paths, so a prefix here would change these.
 */
import { Hono } from 'hono'
import type { Kimlik, Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bildirimRoutes } from './bildirim'
import { cagriKayitRoutes } from './cagriKayit'
import { cihazRoutes } from './cihaz'
import { konusmaRoutes } from './konusma'

export function mobileRoutes(depo: Depo, kimlik: Kimlik) {
  const app = new Hono<Ortam>()
  app.route('/', cihazRoutes(depo, kimlik))
  app.route('/', bildirimRoutes(depo))
  app.route('/', cagriKayitRoutes())
  app.route('/', konusmaRoutes(depo))
  return app
}
