import { Hono } from 'hono'
import type { Bitim } from '../../src/followup/types'
import { kilitYonetirMi } from '../../src/payments/tahsilat/haklar'
import { htbMi } from '../../src/shared/roller'
import { bugun } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { govdeOku, idListesi, rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { hastaGerekli, izinliHastalar } from '../patient/hasta'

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
  app.post('/api/v2/klinik/bitim/map', async (c) => {
    const { subeId, hastaIds } = await govdeOku(c)
    const sube = subeGerekli(c, rakam(subeId))
    const subedekiler = new Set(depo.hastalar.filter((h) => h.subeId === sube).map((h) => h.id))
    return c.json(
      bitimHaritasi(
        depo,
        izinliHastalar(c, depo, idListesi(hastaIds)).filter((id) => subedekiler.has(id)),
      ),
    )
  })
  app.get('/api/v2/klinik/bitim/hasta/:id', (c) => {
    const { id } = hastaGerekli(c, depo)
    return c.json(depo.bitimler.filter((b) => b.hastaId === id).map((b) => bitimYaniti(depo, b)))
  })
  app.post('/api/v2/klinik/bitim/kilit', async (c) => {
    rolGerekli(c, kilitYonetirMi)
    const { subeId, acik } = await govdeOku(c)
    const sube = subeGerekli(c, rakam(subeId))
    if (depo.subeler.find((s) => s.id === sube)!.ayarlar.hekim_bitim_beyani !== 'on')
      return reddet(409, 'Bu şubede bitim planı kullanılmıyor')
    if (typeof acik !== 'boolean') return reddet(400, 'İstek okunamadı')
    depo.bitimKilitliSubeIdler = depo.bitimKilitliSubeIdler.filter((id) => id !== sube)
    if (!acik) depo.bitimKilitliSubeIdler.push(sube)
    return c.json({ bitimGirisAcik: acik ? 1 : 0 })
  })
  return app
}
