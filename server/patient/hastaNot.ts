/*
 * Lists and adds the private notes on a patient's card. Both routes take the patient from the path
 * through `hastaGerekli`, so the branch limits access while the role doesn't. A new note is
 * checked field by field and stored only when all of it is valid.
 */
import { Hono } from 'hono'
import { notTarihiHatasi } from '../../src/patient/kart/hastaKaydi'
import { hastaNotTipleri, type HastaNot, type HastaNotTipi } from '../../src/patient/types'
import { govdeOku, gun, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import type { Ortam } from '../kimlik'
import { yeniOnce } from '../sira'
import type { Depo } from '../store'
import { hastaGerekli } from './hasta'

/**
 * The answers leave `hastaId` out, since the path already names the patient.
 */
export interface HastaNotKaydi extends HastaNot {
  hastaId: number
}

/** The patient's private notes, which every role reads and writes. */
export function hastaNotRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/klinik/hasta/:id/notlar', (c) => {
    const hasta = hastaGerekli(c, depo)
    const notlar = depo.hastaNotlari.filter((n) => n.hastaId === hasta.id).sort(yeniOnce)
    return c.json(notlar.map(({ id, tip, tarih, note }): HastaNot => ({ id, tip, tarih, note })))
  })
  app.post('/api/v2/klinik/hasta/:id/not/ekle', async (c) => {
    const hasta = hastaGerekli(c, depo)
    const govde = await govdeOku(c)
    const kod = rakam(govde.tip)
    // Only the keys of `hastaNotTipleri` are kinds, and the cast below relies on this check. The
    // `return` lets TypeScript see that `kod` isn't null from here on.
    if (kod === null || !Object.hasOwn(hastaNotTipleri, kod)) return reddet(400, 'Not tipi geçersiz')
    const tip = kod as HastaNotTipi
    // A missing date is refused here; `notTarihiHatasi` then judges the date itself and gives the
    // text of the refusal, if there is one.
    const tarih = gun(govde.tarih) ?? reddet(400, 'Tarih seçiniz')
    const tarihHatasi = notTarihiHatasi(tarih)
    if (tarihHatasi) reddet(400, tarihHatasi)
    const note = metin(govde.note) || reddet(400, 'Not boş olamaz')
    const kayit: HastaNotKaydi = { id: depo.yeniId(), hastaId: hasta.id, tip, tarih, note }
    depo.hastaNotlari.push(kayit)
    return c.json({ id: kayit.id, tip, tarih, note } satisfies HastaNot)
  })
  return app
}
