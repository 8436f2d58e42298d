import { Hono } from 'hono'
import { doktorMu, panelYolu } from '../../src/shared/roller'
import { govdeOku, gun, rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import { randevuEkle, randevuYaniti } from '../patient/randevu'
import type { Depo } from '../store'

interface Randevu {
  subeId: number
  doktorId: number | null
  baslamaTarih: string
}

/** Which appointments a request for a branch's calendar is about: those that start on its days, a doctor's own only. */
export function takvimSuzgeci(c: Baglam): (randevu: Randevu) => boolean {
  rolGerekli(c, (rol) => panelYolu(rol) === '/klinik')
  const subeId = subeGerekli(c, rakam(c.req.query('subeId')))
  const [bas, bit] = [gun(c.req.query('bas')), gun(c.req.query('bit'))]
  if (!bas || !bit) return reddet(400, 'Tarih aralığı okunamadı')
  const hekimId = doktorMu(c.get('rol')) ? c.get('kullanici').aktifHekimId : null
  return (r) => {
    const baslama = r.baslamaTarih.slice(0, 10)
    return r.subeId === subeId && baslama >= bas && baslama <= bit && (!hekimId || r.doktorId === hekimId)
  }
}

/** A branch's appointment calendar, on the same records as the patient card's. */
export function randevuTakvimiRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/klinik/randevu/liste', (c) => {
    const hastalar = new Map(depo.hastalar.map((h) => [h.id, h]))
    const randevular = depo.randevular.filter(takvimSuzgeci(c)).flatMap((randevu) => {
      const hasta = hastalar.get(randevu.hastaId)
      if (!hasta || hasta.silindi) return []
      return {
        ...randevuYaniti(depo, randevu),
        hastaAd: hasta.ad,
        hastaSoyad: hasta.soyad,
        hastaTelefon: hasta.telefon,
        hastaProtokolNo: hasta.protokolNo,
      }
    })
    return c.json(randevular.sort((a, b) => (a.baslamaTarih < b.baslamaTarih ? -1 : 1)))
  })
  app.post('/api/v2/klinik/randevu/mevcut-hasta', async (c) => {
    const hasta = hastaGerekli(c, depo, rakam(c.req.query('hastaId')) ?? 0)
    return c.json(randevuYaniti(depo, randevuEkle(c, depo, hasta, await govdeOku(c))))
  })
  return app
}
