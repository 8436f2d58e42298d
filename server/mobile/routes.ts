import { Hono } from 'hono'
import type { Kimlik, Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bildirimRoutes } from './bildirim'
import { cagriKayitRoutes } from './cagriKayit'
import { cihazRoutes } from './cihaz'
import { hastaDosyasiRoutes } from './hastaDosyasi'
import { hastaListesiRoutes } from './hastaListesi'
import { konusmaRoutes } from './konusma'

export function mobileRoutes(depo: Depo, kimlik: Kimlik) {
  const app = new Hono<Ortam>()
  app.route('/', cihazRoutes(depo, kimlik))
  app.route('/', bildirimRoutes(depo))
  app.route('/', cagriKayitRoutes())
  app.route('/', hastaListesiRoutes(depo))
  app.route('/', konusmaRoutes(depo))
  app.route('/', hastaDosyasiRoutes(depo))
  return app
}
