import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { gunSonuOnayRoutes } from './gunSonuOnay'
import { nabizRoutes } from './nabiz'
import { subeOzetRoutes } from './subeOzet'

export function managementRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  for (const rotalar of [subeOzetRoutes, gunSonuOnayRoutes, nabizRoutes]) app.route('/', rotalar(depo))
  return app
}
