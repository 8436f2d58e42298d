import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { subeOzetRoutes } from './subeOzet'

export function managementRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  for (const rotalar of [subeOzetRoutes]) app.route('/', rotalar(depo))
  return app
}
