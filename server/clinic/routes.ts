import { Hono } from 'hono'
import { rakam, yolId } from '../girdi'
import { doktorYaniti, subeGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { finansRoutes } from './finans'
import { giderRoutes } from './gider'
import { gunSonuRoutes } from './gunSonu'
import { hakedisRoutes } from './hakedis'
import { hastaListesiRoutes } from './hastaListesi'
import { hekimGiderRoutes } from './hekimGider'
import { malzemeRoutes } from './malzeme'
import { randevuTakvimiRoutes } from './randevu'

export function clinicRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/klinik/doktor/sube/:id', (c) => {
    const subeId = subeGerekli(c, yolId(c))
    return c.json(depo.doktorlar.filter((d) => d.subeIdler.includes(subeId)).map(doktorYaniti))
  })
  app.get('/api/v2/klinik/hedef/var-mi', (c) =>
    c.json(depo.hedefliSubeIdler.includes(subeGerekli(c, rakam(c.req.query('subeId'))))),
  )
  app.route('/', hastaListesiRoutes(depo))
  app.route('/', malzemeRoutes(depo))
  app.route('/', randevuTakvimiRoutes(depo))
  for (const rotalar of [finansRoutes, giderRoutes, hekimGiderRoutes, hakedisRoutes, gunSonuRoutes])
    app.route('/', rotalar(depo))
  return app
}
