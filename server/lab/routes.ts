/*
 * Joins the laboratory's groups of routes into one Hono app, all working on the same depo. Hono
 * tries handlers in the order of registration, so where patterns of two groups fit the same
 * request, the group mounted earlier comes first. Keep that in mind when adding or moving a group.
 */
import { Hono } from 'hono'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { labAkisRoutes } from './akis'
import { arsivRoutes } from './arsivListe'
import { blokRoutes } from './blok'
import { labCerceveRoutes } from './cerceve'
import { olcuDosyaRoutes } from './dosya'
import { labHastaRoutes } from './hasta'
import { eslesmeRoutes } from './eslesme'
import { hastaOlcuRoutes } from './hastaOlcu'
import { kartRoutes } from './kart'
import { klinikOlcuRoutes } from './klinik'
import { labDepoRoutes } from './depo'
import { listeRoutes } from './liste'
import { modelRoutes } from './model'
import { muhasebeRoutes } from './muhasebe'
import { olcuNotRoutes } from './not'
import { labRaporRoutes } from './rapor'
import { subeKargoRoutes } from './subeKargo'
import { tekDegisimRoutes } from './tekDegisim'
import { topluRoutes } from './toplu'

export function labRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // Mounting at '/' adds no prefix, so each group has to declare its full addresses: the notes,
  // for example, answer at /api/v2/lab/olcu/:id/notlar just as olcuNotRoutes spells it.
  app.route('/', hastaOlcuRoutes(depo))
  app.route('/', kartRoutes(depo))
  app.route('/', labHastaRoutes(depo))
  app.route('/', olcuDosyaRoutes(depo))
  app.route('/', olcuNotRoutes(depo))
  app.route('/', eslesmeRoutes(depo))
  app.route('/', klinikOlcuRoutes(depo))
  app.route('/', listeRoutes(depo))
  app.route('/', arsivRoutes(depo))
  app.route('/', topluRoutes(depo))
  app.route('/', tekDegisimRoutes(depo))
  app.route('/', blokRoutes(depo))
  app.route('/', modelRoutes(depo))
  app.route('/', labDepoRoutes(depo))
  app.route('/', muhasebeRoutes(depo))
  app.route('/', subeKargoRoutes(depo))
  app.route('/', labCerceveRoutes(depo))
  app.route('/', labRaporRoutes(depo))
  app.route('/', labAkisRoutes(depo))
  return app
}
