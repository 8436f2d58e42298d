import { Hono } from 'hono'
import type { Bitim } from '../../src/followup/types'
import { htbMi } from '../../src/shared/roller'
import { bugun } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { govdeOku, idListesi } from '../girdi'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { izinliHastalar } from '../patient/hasta'

/** What follows from the postponements and from today's date is computed when a promise is read. */
export type BitimKaydi = Omit<Bitim, 'doktorAd' | 'ilkBitimTarih' | 'ertelemeSayisi' | 'vadesiGecti'>

const bitimYaniti = (depo: Depo, kayit: BitimKaydi): Bitim => ({
  ...kayit,
  doktorAd: doktorAdi(depo, kayit.doktorId),
  ilkBitimTarih: kayit.ertelemeler[0]?.eskiTarih ?? kayit.bitimTarih,
  ertelemeSayisi: kayit.ertelemeler.length,
  vadesiGecti: kayit.durum === 'ACIK' && kayit.bitimTarih < bugun(),
})

/** The one promise in force of each patient; a cancelled one is none. */
function bitimHaritasi(depo: Depo, hastaIdler: readonly number[]): Record<string, Bitim> {
  const istenen = new Set(hastaIdler)
  const gecerli = depo.bitimler.filter((b) => istenen.has(b.hastaId) && b.durum !== 'IPTAL')
  return Object.fromEntries(gecerli.map((b) => [b.hastaId, bitimYaniti(depo, b)]))
}

export function bitimRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/htb/bitim/map', async (c) => {
    rolGerekli(c, htbMi)
    return c.json(bitimHaritasi(depo, izinliHastalar(c, depo, idListesi((await govdeOku(c)).hastaIds))))
  })
  return app
}
