/*
 * Joins the treatment route groups into one Hono app over a single depo, so treatments created by
 * an approval are there for the visit routes. The groups are mounted at '/' because
 * planKarariRoutes and seansRoutes set their own base path.
 */
import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { implantRoutes } from './implant'
import { katalogRoutes } from './katalog'
import { ortoTasimaRoutes } from './ortoTasima'
import { planRoutes } from './plan'
import { planKarariRoutes } from './planKarari'
import { seansRoutes } from './seans'
import { tedaviRoutes } from './tedavi'

export function treatmentRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.route('/', katalogRoutes(depo))
  app.route('/', planRoutes(depo))
  app.route('/', planKarariRoutes(depo))
  app.route('/', implantRoutes(depo))
  app.route('/', tedaviRoutes(depo))
  app.route('/', seansRoutes(depo))
  app.route('/', ortoTasimaRoutes(depo))
  return app
}
