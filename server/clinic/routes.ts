/*
 * Joins the clinic's route groups into one Hono app and adds the list of a branch's doctors. All
 * groups receive the same `depo`, so what one changes the others see at once.
 */
import { Hono } from 'hono'
import { subeDoktorlari } from '../cekirdek'
import { yolId } from '../girdi'
import { doktorYaniti, subeGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { denetimKonusmaRoutes } from './denetim'
import { finansRoutes } from './finans'
import { giderRoutes } from './gider'
import { gunSonuRoutes } from './gunSonu'
import { hakedisRoutes } from './hakedis'
import { hatirlatmaRoutes } from './hatirlatma'
import { hedefRoutes } from './hedef'
import { hekimGiderRoutes } from './hekimGider'
import { htbAksiyonRoutes } from './htbAksiyon'
import { malzemeRoutes } from './malzeme'
import { randevuTakvimiRoutes } from './randevu'
import { raporRoutes } from './rapor'
import { sikayetRoutes } from './sikayet'
import { ucretRoutes } from './ucret'

export function clinicRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/klinik/doktor/sube/:id', (c) => {
    // The branch id from the path goes through `subeGerekli` before any doctor is read.
    const subeId = subeGerekli(c, yolId(c))
    return c.json(subeDoktorlari(depo, subeId).map(doktorYaniti))
  })
  // Mounted at the root, so each group must spell out its full path, as the report does, or set a
  // base path, as the complaints do.
  for (const rotalar of [
    denetimKonusmaRoutes,
    finansRoutes,
    giderRoutes,
    gunSonuRoutes,
    hakedisRoutes,
    hatirlatmaRoutes,
    hedefRoutes,
    hekimGiderRoutes,
    htbAksiyonRoutes,
    malzemeRoutes,
    randevuTakvimiRoutes,
    raporRoutes,
    sikayetRoutes,
    ucretRoutes,
  ])
    app.route('/', rotalar(depo))
  return app
}
