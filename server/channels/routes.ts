/*
 * Gathers the route groups of this area into one Hono app, handing the same store to each, so that
 * what one group changes the others see.
 */
import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { metaHesapRoutes } from './metaHesap'
import { chatRoutes } from './chat'
import { hatRoutes } from './hat'
import { karsilamaRoutes } from './karsilama'
import { reklamEsitleRoutes } from './reklamEsitle'
import { reklamGorseliRoutes } from './reklamGorseli'
import { reklamKomutRoutes } from './reklamKomut'
import { reklamListeRoutes } from './reklamListe'
import { reklamSetiRoutes } from './reklamSeti'

export function channelsRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // Mounting at the root leaves each group's paths as declared. Hono tries handlers in the order
  // of registration.
  for (const rotalar of [
    hatRoutes,
    karsilamaRoutes,
    chatRoutes,
    reklamListeRoutes,
    reklamGorseliRoutes,
    metaHesapRoutes,
    reklamSetiRoutes,
    reklamEsitleRoutes,
    reklamKomutRoutes,
  ])
    app.route('/', rotalar(depo))
  return app
}
