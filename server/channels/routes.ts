import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { reklamGorseliRoutes } from './reklamGorseli'
import { reklamListeRoutes } from './reklamListe'

export function channelsRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  for (const rotalar of [reklamListeRoutes, reklamGorseliRoutes]) app.route('/', rotalar(depo))
  return app
}
