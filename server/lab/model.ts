/*
 * Keeps the requests for models: lists them, takes them from waiting (0) through started (1) to
 * finished (2), stores a note and deletes them. A request points to its order by olcuId, and the
 * list takes the laboratory from that order. Deleting also has to keep the order's modelExist in
 * step. modelDemo works on the store directly, without these routes.
 */
import { Hono } from 'hono'
import { MODEL_DURUMLARI } from '../../src/lab/isletme/model'
import type { ModelTalep } from '../../src/lab/isletme/types'
import { gunEkle, gunMetni, simdiMetni } from '../../src/shared/tarih'
import { alanOku, aralikOku, aralikta, govdeOku, metin } from '../girdi'
import { reddet } from '../hata'
import type { Baglam, Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { ekGerekli } from './ek'
import { labCalisaniGerekli } from './labKaydi'
import { isteyenKunyesi, labYoneticisiGerekli, olcuGerekli, olcuKunyesi } from './olcu'
import { labSubeleri } from './rakamlar'

/** The laboratory's model desk. Requests come of the orders. */
export function modelRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const talepGerekli = (c: Baglam) => ekGerekli(c, depo, depo.modelTalepler)

  app.post('/api/v2/lab/model/list', async (c) => {
    labCalisaniGerekli(c)
    const govde = await govdeOku(c)
    // The period applies to the day of the request, not to when work began or ended.
    const aralik = aralikOku(govde.basTarih, govde.bitTarih)
    const lablar = labSubeleri(c, govde)
    return c.json(
      depo.modelTalepler
        .filter((m) => aralikta(m.modelTalepTarihi, aralik))
        .flatMap((talep): ModelTalep[] => {
          // A request whose order is gone or belongs to another laboratory yields an empty array,
          // which flatMap drops.
          const olcu = bul(depo.olculer, talep.olcuId)
          if (!olcu || !lablar.includes(olcu.labSubeId)) return []
          // Spread last below, so a field of kunye would replace one of the same name in the
          // request.
          const kunye = talep.durum === 2 ? isteyenKunyesi(depo, olcu) : olcuKunyesi(depo, olcu)
          return [{ ...talep, durumAd: MODEL_DURUMLARI[talep.durum].ad, ...kunye }]
        }),
    )
  })
  app.post('/api/v2/lab/model/:id{[0-9]+}/basla', (c) => {
    labCalisaniGerekli(c)
    const talep = talepGerekli(c)
    // Without this, a second start would overwrite the start time or reopen a finished model.
    if (talep.durum !== 0) reddet(409, 'Bu modele zaten başlanmış')
    Object.assign(talep, { durum: 1, modelBaslamaTarihi: simdiMetni() })
    return c.json({})
  })
  app.post('/api/v2/lab/model/:id{[0-9]+}/bitir', (c) => {
    labCalisaniGerekli(c)
    const talep = talepGerekli(c)
    // State 1 is excluded here, so a nonzero state means finished and 0 means not yet started.
    if (talep.durum !== 1) reddet(409, talep.durum ? 'Bu model zaten bitirilmiş' : 'Bu modele henüz başlanmamış')
    Object.assign(talep, { durum: 2, modelBitimTarihi: simdiMetni() })
    return c.json({})
  })
  app.post('/api/v2/lab/model/:id{[0-9]+}/not-ekle', async (c) => {
    labCalisaniGerekli(c)
    // The body is awaited before the request is looked up. The other way round, the request could
    // be deleted during the wait and the note would go to a removed record.
    const aciklama = metin(await alanOku(c, 'aciklama'))
    talepGerekli(c).aciklama = aciklama
    return c.json({})
  })
  app.post('/api/v2/lab/model/:id{[0-9]+}/sil', (c) => {
    labYoneticisiGerekli(c)
    const talep = talepGerekli(c)
    // Removed first, so that the check below meets only the remaining requests. With two for one
    // order, the first deletion leaves modelExist alone and the second sets it to 0.
    depo.modelTalepler.splice(depo.modelTalepler.indexOf(talep), 1)
    // The order would go on showing a model that nobody makes, and could not ask for another.
    if (!depo.modelTalepler.some((m) => m.olcuId === talep.olcuId)) olcuGerekli(c, depo, talep.olcuId).modelExist = 0
    return c.json({})
  })
  return app
}

/** The requests of the demo orders, most of them worked off by now. */
export function modelDemo(depo: Depo) {
  depo.modelTalepler.forEach((talep, i) => {
    const gun = gunMetni(talep.modelTalepTarihi)
    const [bas, bit] = [`${gunEkle(gun, 1)} 10:20:00`, `${gunEkle(gun, 2)} 15:40:00`]
    // Every fourth request stays waiting, as do those whose start would lie in the future. The
    // times are compared as text.
    if (i % 4 === 0 || bas > simdiMetni()) return
    // Remainder 1 stays started for good. Remainders 2 and 3 are finished once their end has
    // passed: one requested on Monday ends on Wednesday at 15:40 and is still at 1 that noon.
    const bitti = i % 4 !== 1 && bit < simdiMetni()
    Object.assign(talep, {
      durum: bitti ? 2 : 1,
      modelBaslamaTarihi: bas,
      modelBitimTarihi: bitti ? bit : null,
    })
  })
}
