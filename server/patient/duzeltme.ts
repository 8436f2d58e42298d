import { Hono } from 'hono'
import type { DuzeltmeTalep } from '../../src/patient/types'
import { htbMi } from '../../src/shared/roller'
import { simdiMetni } from '../../src/shared/tarih'
import { govdeOku, gun, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, subeGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { hastaGerekli } from './hasta'

/** Somebody at a branch asks the centre to correct a record; pending until `duzeltmeTarih` is set. */
export interface DuzeltmeKaydi {
  id: number
  subeId: number
  /** Requests about expenses, materials and the like have no patient. */
  hastaId: number | null
  /** The kind as the asking screen names it. */
  tipV2: string
  duzeltme: string
  /** yyyy-mm-dd HH:mm:ss */
  talepTarih: string
  createdById: number
  duzeltmeTarih: string | null
}

function duzeltmeYaniti(depo: Depo, t: DuzeltmeKaydi): DuzeltmeTalep {
  const { id, talepTarih, hastaId, duzeltme, duzeltmeTarih } = t
  const hasta = depo.hastalar.find((h) => h.id === hastaId)
  const hastaAdSoyad = hasta ? `${hasta.ad} ${hasta.soyad}` : ''
  const createdByAd = kullaniciAdi(depo, t.createdById)
  return { id, talepTarih, hastaId, hastaAdSoyad, createdByAd, duzeltme, duzeltmeTarih }
}

export function duzeltmeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/klinik/hasta/:id/duzeltme-talep', async (c) => {
    rolGerekli(c, (rol) => !htbMi(rol))
    const hasta = hastaGerekli(c, depo)
    const govde = await govdeOku(c)
    const kayit: DuzeltmeKaydi = {
      id: depo.yeniId(),
      subeId: hasta.subeId,
      hastaId: hasta.id,
      tipV2: metin(govde.tipV2, 30) || 'HASTA',
      duzeltme: metin(govde.duzeltme) || reddet(400, 'Düzeltme metni boş olamaz'),
      talepTarih: simdiMetni(),
      createdById: c.get('kullanici').id,
      duzeltmeTarih: null,
    }
    depo.duzeltmeTalepleri.push(kayit)
    return c.json({ id: kayit.id })
  })
  app.post('/api/v2/klinik/duzeltme/list', async (c) => {
    rolGerekli(c, (rol) => !htbMi(rol))
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    const bas = gun(govde.basTar) ?? reddet(400, 'Tarih aralığı seçiniz.')
    const bit = gun(govde.bitTar) ?? reddet(400, 'Tarih aralığı seçiniz.')
    const liste = depo.duzeltmeTalepleri.filter(
      ({ talepTarih, ...t }) =>
        t.subeId === subeId &&
        talepTarih.slice(0, 10) >= bas &&
        talepTarih.slice(0, 10) <= bit &&
        (govde.scope === 'tum' || !t.duzeltmeTarih),
    )
    return c.json(liste.map((t) => duzeltmeYaniti(depo, t)))
  })
  return app
}
