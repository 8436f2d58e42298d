import { Hono } from 'hono'
import { doktorMu, panelYolu } from '../../src/shared/oturum/roller'
import { aralikOku, aralikta, govdeOku, rakam } from '../girdi'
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
  // The administration's own button leads to the clinic's start page, which shows the day's appointments.
  rolGerekli(c, (rol) => rol === 'ROLE_ADMIN' || panelYolu(rol) === '/klinik')
  const subeId = subeGerekli(c, rakam(c.req.query('subeId')))
  const aralik = aralikOku(c.req.query('bas'), c.req.query('bit'))
  const hekimId = doktorMu(c.get('rol')) ? c.get('kullanici').aktifHekimId : null
  return (r) => r.subeId === subeId && (!hekimId || r.doktorId === hekimId) && aralikta(r.baslamaTarih, aralik)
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
