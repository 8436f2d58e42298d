/*
 * Answers a report of the patients whose latest step falls within a period, for one or several
 * branches. `chip` decides which step counts: the last approval, or the last preliminary talk of
 * patients who have approved nothing yet. Role, branches, period and `chip` are checked before any
 * patient is looked at; one pass then turns each patient into a row or into nothing, and the rows
 * are sorted by that same step.
 */
import { Hono } from 'hono'
import type { HastaListeSatiri } from '../../src/clinic/types'
import { topla } from '../../src/shared/liste'
import { ailedenMi } from '../../src/shared/roller'
import { gunMetni } from '../../src/shared/tarih'
import { govdeOku, gun, metin } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subelerGerekli, type Ortam } from '../kimlik'
import { hastaBorcu } from '../payments/borc'
import type { Depo } from '../store'
import { planYaniti } from '../treatment/planKaydi'

const OKUYAN = ['ROLE_ADMIN', 'ROLE_CEO', 'ROLE_KLINIK_SORUMLU']
/**
 * The pattern is open at its end, so a role that merely begins with one of the two names may read
 * as well.
 */
const okuyabilir = (rol: string) => ailedenMi(rol) || OKUYAN.includes(rol) || /^ROLE_(YONETIM|DENETIM)/.test(rol)

/** The patients of one or several branches by the state of their plans and the day of the last step. */
export function hastaListesiRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/klinik/rapor/hasta-listesi', async (c) => {
    rolGerekli(c, okuyabilir)
    const govde = await govdeOku(c)
    const subeler = subelerGerekli(c, govde)
    const [bas, bit] = [gun(govde.basTar), gun(govde.bitTar)]
    if (!bas || !bit) return reddet(400, 'Dönem okunamadı')
    const chip = metin(govde.chip, 30)
    if (chip !== 'ONAYLI' && chip !== 'KESINLESMEMIS') return reddet(400, 'Liste türü geçersiz')

    const satirlar = depo.hastalar.flatMap((hasta): HastaListeSatiri[] => {
      if (!subeler.includes(hasta.subeId) || hasta.silindi) return []
      const planlar = depo.planlar.filter((p) => p.hastaId === hasta.id).map((p) => planYaniti(depo, p))
      const durumdakiler = (durum: string) => planlar.filter((p) => p.durum === durum)
      // Empty dates are dropped first, then the largest text wins, which works because the dates
      // sort as text. Without a date the result is null.
      const sonuncu = (gunler: (string | null)[]) => gunler.filter(Boolean).sort().at(-1) ?? null
      const onayli = durumdakiler('O')
      const kesinlesmemis = durumdakiler('K')
      const sonOnayTarihi = sonuncu(onayli.map((p) => p.onaylamaTarih))
      const sonOnGorusmeTarihi = sonuncu(kesinlesmemis.map((p) => p.onGorusmeTarih ?? p.tarih))
      // Brought down to the day because both ends of the period are days and count in full: a step
      // at 14:00 on the last day still belongs to it.
      const adim = gunMetni(chip === 'ONAYLI' ? sonOnayTarihi : sonOnGorusmeTarihi)
      // A patient who approved any plan is no longer waited for.
      const uygun = chip === 'ONAYLI' ? onayli.length > 0 : kesinlesmemis.length > 0 && !onayli.length
      if (!uygun || !adim || adim < bas || adim > bit) return []
      // Both sums and both dates are filled in whatever `chip` is. The `!` on `at(-1)` holds
      // because `uygun` required at least one plan of that kind; the doctor is that of the last
      // plan in stored order, not by date.
      return [
        {
          id: hasta.id,
          ad: hasta.ad,
          soyad: hasta.soyad,
          kesinlesmemisPlanUcret: topla(kesinlesmemis, (p) => p.toplamMiktar),
          onayliPlanUcret: topla(onayli, (p) => p.toplamMiktar),
          sonOnGorusmeTarihi,
          sonOnayTarihi,
          hekimAd: (chip === 'ONAYLI' ? onayli : kesinlesmemis).at(-1)!.doktorAdSoyad,
          denetimNotSayisi: depo.denetimNotlari.filter((n) => n.hastaId === hasta.id).length,
          kalanBorc: hastaBorcu(depo, hasta.id).kalan,
        },
      ]
    })
    const son = (s: HastaListeSatiri) => (chip === 'ONAYLI' ? s.sonOnayTarihi : s.sonOnGorusmeTarihi) ?? ''
    return c.json(satirlar.sort((a, b) => (son(a) < son(b) ? 1 : -1)))
  })
  return app
}
