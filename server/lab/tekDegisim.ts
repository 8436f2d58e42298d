import { Hono } from 'hono'
import { ALINMA_TIPLERI, RENKLER, type AlinmaTipi, type OlcuTip } from '../../src/lab/olcu'
import { govdeOku, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { modelIste } from './durumMakinesi'
import { kodOku, oncelikOku, tasarimciOku } from './duzeltme'
import { labYoneticisiGerekli, olcuGerekli } from './olcu'
import type { OlcuKaydi } from './tablolar'

export function tipOku(deger: unknown): OlcuTip {
  const tip = rakam(deger)
  return tip !== null && Number.isInteger(tip) && tip >= 0 && tip <= 5
    ? (tip as OlcuTip)
    : reddet(400, 'Ölçü tipi geçersiz')
}
/** The laboratory's own shade besides those of the guide. */
const LAB_RENKLERI = Object.fromEntries([...RENKLER, 'NOR'].map((kod) => [kod, kod]))

/** Attributes that the laboratory's managers change from an order's row, one at a time. */
export function tekDegisimRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  /** The order of a request is changed by one field of it; without that the request would empty what it means to change. */
  function degisim(yol: string, alan: string, yaz: (olcu: OlcuKaydi, govde: Govde) => unknown) {
    app.post(`/api/v2/lab/olcu/${yol}`, async (c) => {
      labYoneticisiGerekli(c)
      const govde = await govdeOku(c)
      if (!(alan in govde)) reddet(400, 'İstek okunamadı')
      const olcu = olcuGerekli(c, depo, rakam(govde.id))
      yaz(olcu, govde)
      // Read where a designer was chosen.
      return c.json({ adSoyad: kullaniciAdi(depo, olcu.atananTasarimciId) || null })
    })
  }
  degisim('alinma-tipi-degistir', 'alinmaTipi', (olcu, { alinmaTipi }) => {
    olcu.alinmaTipi = kodOku<AlinmaTipi>(alinmaTipi, ALINMA_TIPLERI, olcu.alinmaTipi)
  })
  degisim('tip-degistir', 'tip', (olcu, { tip }) => {
    olcu.tip = tipOku(tip)
  })
  degisim('renk-degistir', 'renk', (olcu, { renk }) => {
    olcu.renk = kodOku(renk, LAB_RENKLERI, olcu.renk)
  })
  degisim('takip-tipi-degistir', 'takipTipi', (olcu, { takipTipi }) => {
    olcu.takipTipi = oncelikOku(takipTipi, olcu)
  })
  degisim('tasarimci-degistir', 'tasarimciId', (olcu, { tasarimciId }) => {
    olcu.atananTasarimciId = tasarimciOku(depo, tasarimciId, olcu)
  })
  degisim('model-iste', 'id', (olcu, { aciklama }) => {
    modelIste(depo, olcu, metin(aciklama, 1000))
  })
  return app
}
