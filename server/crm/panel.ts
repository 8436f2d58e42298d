/*
 * Answers one request with the count and the amount of two kinds of records in a calendar month.
 * Each kind is split in two by yeniLeadMi, and since the second part is the exact opposite of the
 * first, both add up to the total.
 */
import { Hono } from 'hono'
import type { AdetTutar, PrimOzet } from '../../src/crm/panel/types'
import { topla } from '../../src/shared/liste/liste'
import { ayBasi, aySonu, bugun } from '../../src/shared/tarih'
import { govdeOku, gun, rakam } from '../girdi'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { sorumluKapsami } from './aday'
import { isler, kisiBasi, type Ardindaki } from './detay'
import { yeniLeadMi } from './sayim'

const ozetle = (kayitlar: readonly Ardindaki[]): AdetTutar => ({
  adet: kayitlar.length,
  tl: topla(kayitlar, (k) => k.ek.tutar),
})

export function panelRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/crm/performans/prim-ozet', async (c) => {
    const govde = await govdeOku(c)
    // Any day stands for its whole month: 2024-02-10 covers 2024-02-01 to 2024-02-29. Without a
    // day it is the current month.
    const donem = gun(govde.donem) ?? bugun()
    const kapsam = {
      sorumluId: sorumluKapsami(c, rakam(govde.sorumluId)),
      aralik: { bas: ayBasi(donem), bit: aySonu(donem) },
    }
    // The key type admits null so that a record without a candidate can be looked up too; it finds
    // undefined.
    const adaylar = new Map(depo.adaylar.map((a) => [a.id as number | null, a]))
    const bolum = (tur: 'onayli' | 'kesinlesmemis') => {
      const hepsi = kisiBasi(isler[tur](depo, kapsam))
      const yeniMi = (k: Ardindaki) => yeniLeadMi(adaylar.get(k.adayId), k.an)
      return {
        buAy: ozetle(hepsi.filter(yeniMi)),
        gecmis: ozetle(hepsi.filter((k) => !yeniMi(k))),
        toplam: ozetle(hepsi),
      }
    }
    return c.json<PrimOzet>({ onaylanan: bolum('onayli'), kesinlesmemis: bolum('kesinlesmemis') })
  })
  return app
}
