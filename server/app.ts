/*
 * Assembles the whole server from the route groups of each area, all working on the same depo. A
 * request passes the response header step and the body limit first, then the routes open to
 * everybody, then the sign-in check, and last the routes that need a user. Hono runs handlers in
 * the order of registration, so the order of the calls in uygulamaKur decides what is reachable
 * without signing in.
 */
import { Hono } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { adminRoutes } from './admin/routes'
import { REKLAM_GORSELI } from './channels/reklamGorseli'
import { HAT_ESLEME } from './channels/hat'
import { acikLandingRoutes } from './channels/landing'
import { channelsRoutes } from './channels/routes'
import { clinicRoutes } from './clinic/routes'
import { CRM_FOTO_DOSYASI } from './crm/klinikHasta'
import { crmRoutes } from './crm/routes'
import { acikAnketRoutes } from './followup/anketSayfasi'
import { followupRoutes } from './followup/routes'
import { Red } from './hata'
import { dosyaAdresi, kimlikKur, type Ortam } from './kimlik'
import { OLCU_DOSYALARI, STL_YUKLEME } from './lab/dosya'
import { labRoutes } from './lab/routes'
import { CAGRI_KAYIT_DOSYASI } from './mobile/cagriKayit'
import { acikBrifingRoutes } from './management/brifing'
import { managementRoutes } from './management/routes'
import { mobileRoutes } from './mobile/routes'
import { oturumRoutes } from './oturum'
import { FOTO_DOSYASI } from './patient/foto'
import { patientRoutes } from './patient/routes'
import { paymentsRoutes } from './payments/routes'
import { acikOdemeRoutes } from './payments/talep'
import type { Depo } from './store'
import { treatmentRoutes } from './treatment/routes'

/** Files that are opened by a link or shown as an image; each area names its own beside the route. */
const DOSYA_ADRESLERI = [
  HAT_ESLEME,
  FOTO_DOSYASI,
  CRM_FOTO_DOSYASI,
  REKLAM_GORSELI,
  CAGRI_KAYIT_DOSYASI,
  ...OLCU_DOSYALARI,
]

/**
 * Takes megabytes and counts in bytes: 60 becomes 62,914,560. A larger body is answered with 413.
 */
const govdeSiniri = (mb: number) =>
  bodyLimit({ maxSize: mb * 1024 * 1024, onError: (c) => c.text('Gönderilen dosya çok büyük', 413) })
const [olaganSinir, stlSiniri] = [govdeSiniri(60), govdeSiniri(STL_YUKLEME.enCokMb)]

/** The stand-in back end over one store. */
export function uygulamaKur(depo: Depo, { jwtAnahtari }: { jwtAnahtari?: string } = {}) {
  // One instance serves the sign-in routes, the check below and the mobile routes, so they agree
  // on the same key.
  const kimlik = kimlikKur(depo, jwtAnahtari)
  const app = new Hono<Ortam>()

  // A Red carries its own status and a text meant for the user. Anything else is logged, and the
  // client learns only that something went wrong.
  app.onError((hata, c) => {
    if (hata instanceof Red) return c.text(hata.message, hata.durum)
    console.error(hata)
    return c.text('Sunucuda beklenmeyen bir hata oluştu', 500)
  })
  app.notFound((c) => c.text('Böyle bir adres yok', 404))
  // Set after next, so the headers also reach error answers, and no-store replaces a Cache-Control
  // that a route has set.
  app.use(async (c, next) => {
    await next()
    c.header('X-Content-Type-Options', 'nosniff')
    c.header('Cache-Control', 'no-store', { append: false })
  })
  // Stands before the routes, so the limit is in place when they read the body.
  app.use((c, next) => (STL_YUKLEME.adres.test(c.req.path) ? stlSiniri : olaganSinir)(c, next))

  const { acik, oturumlu } = oturumRoutes(depo, kimlik)
  app.route('/', acik)
  app.route('/', acikOdemeRoutes(depo))
  app.route('/', acikLandingRoutes(depo))
  app.route('/', acikAnketRoutes(depo))
  app.route('/', acikBrifingRoutes(depo))

  for (const adres of DOSYA_ADRESLERI) app.get(adres, dosyaAdresi)
  // Routes that need a user must be mounted below this line; a route above it answers before the
  // check is reached.
  app.use('/api/*', kimlik.girisGerekli)
  // Lies outside /api, so the pattern above doesn't cover it.
  app.use('/sendSms', kimlik.girisGerekli)
  for (const rotalar of [
    oturumlu,
    clinicRoutes(depo),
    crmRoutes(depo),
    channelsRoutes(depo),
    patientRoutes(depo),
    treatmentRoutes(depo),
    paymentsRoutes(depo),
    labRoutes(depo),
    followupRoutes(depo),
    managementRoutes(depo),
    mobileRoutes(depo, kimlik),
    adminRoutes(depo),
  ])
    app.route('/', rotalar)
  return app
}
