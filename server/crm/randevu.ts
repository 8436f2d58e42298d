import { Hono } from 'hono'
import type { CrmRandevu } from '../../src/clinic/randevu/types'
import { gelisDurumlari, type GelisDurumu } from '../../src/patient/randevu'
import { doktorAdi } from '../cekirdek'
import { takvimSuzgeci } from '../clinic/randevu'
import { govdeOku, metin, yolId } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, subeGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'

/** An examination booked for a candidate patient; the clinic reads it and marks the arrival. */
export interface CrmRandevuKaydi extends Omit<CrmRandevu, 'doktorAdSoyad' | 'sorumluAd'> {
  subeId: number
  sorumluId: number | null
}

export function crmRandevuRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/klinik/randevu-crm/liste', (c) => {
    const randevular = depo.crmRandevular.filter(takvimSuzgeci(c))
    return c.json(
      randevular.map(({ subeId, sorumluId, ...randevu }): CrmRandevu => ({
        ...randevu,
        doktorAdSoyad: doktorAdi(depo, randevu.doktorId),
        sorumluAd: kullaniciAdi(depo, sorumluId),
      })),
    )
  })
  app.post('/api/v2/klinik/randevu-crm/:id/durum', async (c) => {
    const id = yolId(c)
    const randevu = depo.crmRandevular.find((r) => r.id === id) ?? reddet(404, 'Randevu bulunamadı')
    subeGerekli(c, randevu.subeId)
    const durum = metin((await govdeOku(c)).durum, 10)
    if (!Object.hasOwn(gelisDurumlari, durum)) reddet(400, 'Geliş durumu geçersiz')
    randevu.durum = durum as GelisDurumu
    return c.json({})
  })
  return app
}
