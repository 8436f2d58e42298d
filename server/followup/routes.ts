/*
 * Assembles one Hono app from the topic modules: each is called with the same store and mounted at
 * the root, so its paths stay as it declares them.
 */
import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { anketRoutes } from './anket'
import { anketListeRoutes } from './anketListe'
import { anketRaporRoutes } from './anketRapor'
import { bitimRoutes } from './bitim'
import { cekilenRoutes } from './cekilen'
import { degerlendirmeRoutes } from './degerlendirme'
import { gorevRoutes } from './gorev'
import { kararRoutes } from './karar'
import { kesinRoutes } from './kesin'
import { notRoutes } from './not'
import { onayliRoutes } from './onayli'

/**
 * Where two modules' paths match the same request, the one that stands earlier here is tried
 * first.
 */
const KONULAR = [
  anketRoutes,
  anketListeRoutes,
  anketRaporRoutes,
  bitimRoutes,
  cekilenRoutes,
  degerlendirmeRoutes,
  gorevRoutes,
  kararRoutes,
  kesinRoutes,
  notRoutes,
  onayliRoutes,
]
export function followupRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  for (const rotalar of KONULAR) app.route('/', rotalar(depo))
  return app
}
