import { Hono } from 'hono'
import type { HtbGorevSayi } from '../../src/followup/types'
import { htbMi } from '../../src/shared/roller'
import { bugun, gunEkle, type Gun } from '../../src/shared/tarih'
import { govdeOku, idListesi } from '../girdi'
import { rolGerekli, type Ortam } from '../kimlik'
import { izinliHastalar } from '../patient/hasta'
import type { Depo } from '../store'

/** A task that the unit has about a patient. */
export interface GorevKaydi {
  id: number
  hastaId: number
  hedefTarih: Gun
  bitti: boolean
}

export function gorevRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/htb/gorev/sayi-map', async (c) => {
    rolGerekli(c, htbMi)
    const istenen = new Set(izinliHastalar(c, depo, idListesi((await govdeOku(c)).hastaIds)))
    const harita: Record<string, HtbGorevSayi> = {}
    for (const { hastaId, bitti } of depo.htbGorevler)
      if (istenen.has(hastaId)) (harita[hastaId] ??= { acik: 0, biten: 0 })[bitti ? 'biten' : 'acik']++
    return c.json(harita)
  })
  return app
}

/** Every third patient with a treatment has one to three tasks. */
export function gorevDemo(depo: Depo) {
  const hastaIdler = [...new Set(depo.tedaviler.map((t) => t.hastaId))].filter((_, i) => i % 3 === 0)
  hastaIdler.forEach((hastaId, i) => {
    for (let n = 0; n <= i % 3; n++)
      depo.htbGorevler.push({ id: depo.yeniId(), hastaId, hedefTarih: gunEkle(bugun(), n * 4 - 3), bitti: n === 1 })
  })
}
