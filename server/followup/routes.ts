import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { anketRoutes } from './anket'
import { bitimRoutes } from './bitim'
import { gorevRoutes } from './gorev'
import { kararRoutes } from './karar'
import { notRoutes } from './not'

export function followupRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  for (const rotalar of [bitimRoutes, anketRoutes, gorevRoutes, kararRoutes, notRoutes]) app.route('/', rotalar(depo))
  return app
}
