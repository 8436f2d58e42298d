/*
 * Joins the routes of all management topics into one app. Each topic's function gets the same
 * store, so what one changes the others see.
 */
import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { analizGiderRoutes } from './analizGider'
import { analizHekimRoutes } from './analizHekim'
import { analizOdemeRoutes } from './analizOdeme'
import { analizTedaviRoutes } from './analizTedavi'
import { brifingRoutes } from './brifing'
import { gorusRoutes } from './gorus'
import { gunSonuOnayRoutes } from './gunSonuOnay'
import { mutabakatRoutes } from './mutabakat'
import { nabizRoutes } from './nabiz'
import { subelerRoutes } from './subeler'
import { subeOzetRoutes } from './subeOzet'

/**
 * A new topic only has to be added here to be served.
 */
const KONULAR = [
  analizGiderRoutes,
  analizHekimRoutes,
  analizOdemeRoutes,
  analizTedaviRoutes,
  brifingRoutes,
  gunSonuOnayRoutes,
  gorusRoutes,
  mutabakatRoutes,
  nabizRoutes,
  subelerRoutes,
  subeOzetRoutes,
]
export function managementRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // Mounted at the root, so each topic must spell out its full path, as nabizRoutes does with
  // basePath.
  for (const rotalar of KONULAR) app.route('/', rotalar(depo))
  return app
}
