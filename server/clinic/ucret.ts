/*
 * Lists a branch's treatment fees and lets the branch change those it may set. Both routes answer
 * through the same function, which also decides whether a fee can be edited. A fee's id is
 * computed from branch and type, and the change route takes it apart again.
 */
import { Hono } from 'hono'
import type { TedaviUcret } from '../../src/clinic/ucret/ucret'
import { turUcreti } from '../../src/treatment/plan/fiyat'
import type { TedaviTur } from '../../src/treatment/types'
import { govdeOku, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { subeTuru, ucretGerekli } from '../treatment/katalog'

/** Every type has a fee at every branch, stored or not; its id names both. */
const CARPAN = 1e6
/**
 * Branch 3 and type 42 give 3000042. Type ids have to stay below 1,000,000, or they would run into
 * the next branch's range.
 */
export const ucretId = (subeId: number, turId: number) => subeId * CARPAN + turId

/** From now on the branch asks its own price. */
export function ucretYaz(depo: Depo, subeId: number, tedaviTurId: number, ucret: number) {
  // A branch has one record for a type: an existing one is changed in place, so the find never
  // meets a second.
  const kayit = depo.subeUcretler.find((u) => u.subeId === subeId && u.tedaviTurId === tedaviTurId)
  if (kayit) kayit.ucret = ucret
  else depo.subeUcretler.push({ subeId, tedaviTurId, ucret })
}

const duzenler = (rol: string) => rol === 'ROLE_SEKRETER' || rol === 'ROLE_MUDUR'

/** A branch's fees. Implants and prostheses are priced by the centre, except at branches that do it themselves. */
export function ucretRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/klinik/ucret')
  const yanit = (c: Baglam, subeId: number, tur: TedaviTur): TedaviUcret => {
    const kendisi = bul(depo.subeler, subeId)?.ucretBelirler
    // Groups 0 and 2 are open at any branch, the other groups where the branch sets its own fees.
    // A type without a group stays closed even there.
    const serbest = tur.groupTip === 0 || tur.groupTip === 2 || (tur.groupTip !== null && !!kendisi)
    return {
      id: ucretId(subeId, tur.id),
      groupTip: tur.groupTip,
      tedaviTurAd: tur.ad,
      ucret: turUcreti(subeTuru(depo, subeId, tur)),
      canEdit: serbest && duzenler(c.get('rol')),
    }
  }
  app.get('/list', (c) => {
    const subeId = subeGerekli(c, rakam(c.req.query('subeId')))
    return c.json(depo.tedaviTurler.map((tur) => yanit(c, subeId, tur)))
  })
  app.post('/:id/guncelle', async (c) => {
    rolGerekli(c, duzenler)
    const id = yolId(c)
    // 3000042 divided by a million and rounded down gives branch 3 back.
    const subeId = subeGerekli(c, Math.floor(id / CARPAN))
    const tur = depo.tedaviTurler.find((t) => ucretId(subeId, t.id) === id) ?? reddet(404, 'Tedavi ücreti bulunamadı')
    const ucret = ucretGerekli((await govdeOku(c)).ucret)
    // The check uses the same canEdit that the list sent, so screen and server agree.
    if (!yanit(c, subeId, tur).canEdit) reddet(403, 'Bu grubun ücretleri merkezi olarak yönetiliyor.')
    ucretYaz(depo, subeId, tur.id, ucret)
    return c.json(yanit(c, subeId, tur))
  })
  return app
}
