import { Hono } from 'hono'
import type { CrmRandevu } from '../../src/clinic/randevu/types'
import { gelisDurumlari, type GelisDurumu } from '../../src/patient/randevu'
import { simdiMetni } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { takvimSuzgeci } from '../clinic/randevu'
import { govdeOku, metin, yolId } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, subeGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'

export function crmRandevuRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/klinik/randevu-crm/liste', (c) => {
    const randevular = depo.crmRandevular.filter(takvimSuzgeci(c))
    return c.json(
      randevular.map((r): CrmRandevu => {
        const aday = depo.adaylar.find((a) => a.id === r.adayId)
        return {
          id: r.id,
          adayHastaAd: aday ? `${aday.ad} ${aday.soyad}` : '',
          adayHastaTelefon: aday?.telefon ?? '',
          doktorId: r.doktorId,
          doktorAdSoyad: doktorAdi(depo, r.doktorId),
          sorumluAd: kullaniciAdi(depo, r.sorumluId),
          randevuTipi: r.randevuTipi,
          baslamaTarih: r.baslamaTarih,
          bitisTarih: r.bitisTarih,
          aciklama: r.aciklama,
          durum: r.durum,
        }
      }),
    )
  })
  app.post('/api/v2/klinik/randevu-crm/:id/durum', async (c) => {
    const id = yolId(c)
    const randevu = depo.crmRandevular.find((r) => r.id === id) ?? reddet(404, 'Randevu bulunamadı')
    subeGerekli(c, randevu.subeId)
    const durum = metin((await govdeOku(c)).durum, 10)
    if (!Object.hasOwn(gelisDurumlari, durum)) reddet(400, 'Geliş durumu geçersiz')
    Object.assign(randevu, { durum: durum as GelisDurumu, durumTarih: simdiMetni() })
    return c.json({})
  })
  return app
}
