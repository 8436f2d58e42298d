/*
 * Serves the note types, an order's notes, and the adding and deleting of a note, each under a
 * laboratory address and a clinic address that share one handler. Listing and adding go through
 * olcuGerekli, which refuses an order that the user may not open. Adding also needs a role that
 * ekYazar accepts, while deletion is left to the handler that ekSil builds.
 */
import { Hono } from 'hono'
import { ekYazar, notSiler } from '../../src/lab/kart/yetki'
import { simdiMetni } from '../../src/shared/tarih'
import { govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { ekSil } from './ek'
import { notYaniti, olcuGerekli, olcuNotlari } from './olcu'

/** An order's notes, by the laboratory's addresses and by the clinic's. */
export function olcuNotRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const lab = '/api/v2/lab/olcu'
  const klinik = '/api/v2/klinik/lab-olcu'

  app.on('GET', [`${lab}/note-tipler`, `${klinik}/not-tipler`], (c) => c.json(depo.olcuNotTipler))
  app.on('GET', [`${lab}/:id/notlar`, `${klinik}/:id/not-list`], (c) =>
    c.json(olcuNotlari(depo, olcuGerekli(c, depo).id).map((n) => notYaniti(depo, n))),
  )
  app.on('POST', [`${lab}/:id/not/ekle`, `${klinik}/:id/not`], async (c) => {
    rolGerekli(c, ekYazar)
    const olcu = olcuGerekli(c, depo)
    const govde = await govdeOku(c)
    const noteTypeId = rakam(govde.noteTypeId)
    const tip = bul(depo.olcuNotTipler, noteTypeId) ?? reddet(400, 'Lütfen not tipi seçin')
    // Empty text is refused while the object is still being built, so a refused note never reaches
    // depo.
    const not = {
      id: depo.yeniId(),
      olcuId: olcu.id,
      noteTypeId: tip.id,
      icerik: metin(govde.icerik) || reddet(400, 'Not içeriği boş olamaz'),
      createDate: simdiMetni(),
      createdById: c.get('kullanici').id,
    }
    depo.olcuNotlari.push(not)
    return c.json(notYaniti(depo, not))
  })
  const sil = ekSil(depo, () => depo.olcuNotlari, notSiler)
  app.post(`${lab}/not/:id/sil`, sil)
  app.delete(`${klinik}/not/:id`, sil)
  return app
}
