import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { anketRoutes } from './anket'
import { bitimRoutes } from './bitim'
import { cekilenRoutes } from './cekilen'
import { gorevRoutes } from './gorev'
import { kararRoutes } from './karar'
import { notRoutes } from './not'

const KONULAR = [anketRoutes, bitimRoutes, cekilenRoutes, gorevRoutes, kararRoutes, notRoutes]
export function followupRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  for (const rotalar of KONULAR) app.route('/', rotalar(depo))
  return app
}
