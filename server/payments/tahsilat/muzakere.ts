/*
 * Keeps the notes on what was agreed with a patient about paying: one route reads them, the other
 * adds one and returns it in the same form.
 */
import { Hono } from 'hono'
import { muzakereYazarMi } from '../../../src/payments/tahsilat/haklar'
import type { MuzakereNot } from '../../../src/payments/tahsilat/types'
import { simdiMetni } from '../../../src/shared/tarih'
import { govdeOku, metin } from '../../girdi'
import { reddet } from '../../hata'
import { kullaniciAdi, rolGerekli, type Ortam } from '../../kimlik'
import { hastaGerekli } from '../../patient/hasta'
import type { Depo } from '../../store'

/** What was agreed with a patient about paying. */
export interface MuzakereNotKaydi extends Omit<MuzakereNot, 'createdByAd'> {
  hastaId: number
  createdBy: number
}

export function muzakereRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // The store holds only the author's id; the name is looked up for each answer.
  const yanit = ({ id, icerik, createdBy, createDate }: MuzakereNotKaydi): MuzakereNot => ({
    id,
    icerik,
    createdByAd: kullaniciAdi(depo, createdBy),
    createDate,
  })

  app.get('/api/v2/klinik/tahsilat/hasta/:id/muzakere-notlar', (c) => {
    const { id } = hastaGerekli(c, depo)
    // Notes come in the order they were stored, with no sorting.
    return c.json(depo.muzakereNotlari.filter((n) => n.hastaId === id).map(yanit))
  })
  app.post('/api/v2/klinik/tahsilat/hasta/:id/muzakere-not/ekle', async (c) => {
    // Writing needs a role of its own, while the reading route checks only access to the patient
    // through hastaGerekli.
    rolGerekli(c, muzakereYazarMi)
    const hasta = hastaGerekli(c, depo)
    const icerik = metin((await govdeOku(c)).icerik)
    // Two characters are refused, three are enough.
    if (icerik.length < 3) reddet(400, 'Not içeriği en az 3 karakter olmalı.')
    const not = {
      id: depo.yeniId(),
      hastaId: hasta.id,
      icerik,
      createdBy: c.get('kullanici').id,
      createDate: simdiMetni(),
    }
    depo.muzakereNotlari.push(not)
    return c.json(yanit(not))
  })
  return app
}
