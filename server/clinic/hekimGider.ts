import { Hono } from 'hono'
import type { HekimGider } from '../../src/clinic/finans/types'
import { kurusa } from '../../src/shared/bicim'
import { doktorMu } from '../../src/shared/oturum/roller'
import { aralikOku, govdeOku, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { odemeTurAdi } from '../payments/borc'
import { yeniOnce } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'
import type { Donem } from './finans'
import { giderTuru, type GiderKaydi } from './gider'
import { kasa } from './kasa'

/** The signed-in doctor's own record. */
function hekimGerekli(c: Baglam): number {
  rolGerekli(c, doktorMu)
  return c.get('kullanici').doktorId ?? reddet(409, 'Kullanıcınıza tanımlı hekim kaydı yok')
}

/** The period and branch of which a doctor reads the own record: also one that the doctor has left since. */
export function hekimDonemi(c: Baglam, depo: Depo, govde: Govde): Donem & { doktorId: number } {
  const doktorId = hekimGerekli(c)
  const subeId = rakam(govde.subeId)
  const eski = bul(depo.doktorlar, doktorId)?.eskiSubeIdler?.find((id) => id === subeId)
  return { doktorId, subeId: eski ?? subeGerekli(c, subeId), ...aralikOku(govde.basTar, govde.bitTar) }
}

/** What an expense costs a doctor: all of what was paid to the doctor, or the doctor's part of a refund. */
function hekimPayi(depo: Depo, g: GiderKaydi, doktorId: number): number | null {
  const tur = giderTuru(depo, g.giderTurId)
  if (tur?.doktorId === doktorId) return g.miktar
  const paylasir = tur?.iade && giderTuru(depo, g.iadeTurId)?.doktorId === doktorId
  return paylasir ? kurusa((g.miktar * (g.iadeYuzde ?? 0)) / 100) : null
}

/** Follows from the branch's expenses, so that a corrected or deleted one is corrected here too. */
export function hekimGiderRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/klinik/hekim-gider/list', async (c) => {
    const { doktorId, subeId, bas, bit } = hekimDonemi(c, depo, await govdeOku(c))
    const satirlar = kasa(depo, subeId, bas, bit).giderler.flatMap((g): HekimGider[] => {
      const miktar = hekimPayi(depo, g, doktorId)
      if (miktar === null) return []
      const { id, tarih, aciklama } = g
      const giderTurAd = giderTuru(depo, g.giderTurId)!.ad
      return [{ id, tarih, miktar, aciklama, giderTurAd, odemeTurAd: odemeTurAdi(depo, g.odemeTurId) }]
    })
    return c.json(satirlar.sort(yeniOnce))
  })
  return app
}
