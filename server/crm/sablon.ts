/*
 * Lists, adds and deletes the message and note templates of the signed-in user, all kept in one
 * array in the store. Listing and deleting both answer through the same helper, which narrows that
 * array to one user and one type.
 */
import { Hono } from 'hono'
import type { SablonTipi } from '../../src/crm/aday'
import type { Sablon } from '../../src/crm/types'
import { govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { crmMi } from './aday'

/**
 * Any value but the two known types ends the request with a 400.
 */
function tipOku(deger: unknown): SablonTipi {
  return deger === 'CHAT' || deger === 'GORUSME_NOT' ? deger : reddet(400, 'Şablon tipi geçersiz')
}

/** Texts that users keep for messages and call notes; each sees the own ones only. */
export function sablonRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // The owner's id is stripped from the copies, so it does not go out in the response.
  const kendi = (c: Baglam, tip: SablonTipi): Sablon[] =>
    depo.crmSablonlari
      .filter((s) => s.userId === c.get('kullanici').id && s.tip === tip)
      .map(({ userId: _, ...sablon }) => sablon)

  app.post('/api/crm/template/list', async (c) => {
    rolGerekli(c, crmMi)
    return c.json(kendi(c, tipOku((await govdeOku(c)).tip)))
  })
  app.post('/api/crm/template/ekle', async (c) => {
    rolGerekli(c, crmMi)
    const govde = await govdeOku(c)
    const id = depo.yeniId()
    // The fields are checked while the record is being built, so a refused type, title or text
    // leaves the array unchanged.
    depo.crmSablonlari.push({
      id,
      userId: c.get('kullanici').id,
      tip: tipOku(govde.tip),
      baslik: metin(govde.baslik, 100) || reddet(400, 'Şablon adı zorunludur.'),
      icerik: metin(govde.icerik) || reddet(400, 'Şablon metni zorunludur.'),
    })
    return c.json({ id })
  })
  app.post('/api/crm/template/sil', async (c) => {
    const id = rakam((await govdeOku(c)).id)
    // Another user's template gets the same 404 as an id that does not exist.
    const sablon =
      depo.crmSablonlari.find((s) => s.id === id && s.userId === c.get('kullanici').id) ??
      reddet(404, 'Şablon bulunamadı')
    depo.crmSablonlari.splice(depo.crmSablonlari.indexOf(sablon), 1)
    // Read after the removal, so the answer is what remains of that type.
    return c.json(kendi(c, sablon.tip))
  })
  return app
}
