/*
 * Lists a branch's plans whose approval was withdrawn within a chosen period, and marks some plans
 * that way for the demo data. Both halves meet in the plan's geriCekme field, which holds when the
 * approval was undone, by whom, and when it had been given. The route only reads, joining plan,
 * patient and user details for each row. The demo alters plans already in the store, so plans,
 * patients, branches and the user 'mudur' have to exist before it runs.
 */
import { Hono } from 'hono'
import { bolumdeMi } from '../../src/followup/bolumler'
import type { CekilenPlanSatir } from '../../src/followup/cekilen/types'
import { sirala } from '../../src/shared/liste/liste'
import { tamAd } from '../../src/shared/metin'
import { gunEkle, gunMetni } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { aralikOku, aralikta, govdeOku, rakam } from '../girdi'
import { planGunu } from '../crm/sayim'
import { kullaniciAdi, rolGerekli, subeGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { planOzeti } from './ozet'

/** Plans that were approved once and have been made unconfirmed again. */
export function cekilenRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/klinik/kesinlesmemise-cekilenler', async (c) => {
    rolGerekli(c, (rol) => bolumdeMi(rol, ['ONAYLI', 'KESIN']))
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    const aralik = aralikOku(govde.basTar, govde.bitTar)
    // The map doubles as the filter: a plan whose patient is deleted or belongs to another branch
    // finds nothing here and is skipped below.
    const hastalar = new Map(depo.hastalar.filter((h) => h.subeId === subeId && !h.silindi).map((h) => [h.id, h]))
    return c.json(
      depo.planlar.flatMap((plan): CekilenPlanSatir[] => {
        const hasta = hastalar.get(plan.hastaId)
        // The period is measured against the day of the withdrawal, not the plan's own date. A
        // plan whose durum has since moved on from 'K' is left out even if it still carries
        // geriCekme.
        if (!hasta || plan.durum !== 'K' || !plan.geriCekme || !aralikta(plan.geriCekme.tarih, aralik)) return []
        return [
          {
            planId: plan.id,
            hastaId: hasta.id,
            hastaAd: tamAd(hasta),
            telefon: hasta.telefon,
            hekimAd: doktorAdi(depo, plan.doktorId),
            planTutar: planOzeti(depo, plan).tutar,
            kesinlesmemisTarih: plan.geriCekme.tarih,
            kesinlesmemisByAd: kullaniciAdi(depo, plan.geriCekme.kullaniciId),
            eskiOnaylamaTarih: plan.geriCekme.eskiOnaylamaTarih,
            onGorusmeTarih: plan.onGorusmeTarih,
            klinikTakipDurumu: plan.klinikTakipDurumu,
            gorusmeNot: plan.gorusmeNotlar.at(-1)?.not ?? null,
          },
        ]
      }),
    )
  })
  return app
}

/** Some of each branch's unconfirmed plans had been approved before; two still lack a category. */
export function cekilenDemo(depo: Depo) {
  const muduru = depo.kullanicilar.find((k) => k.kullaniciAdi === 'mudur')!.id
  for (const { id: subeId } of depo.subeler) {
    const subedekiler = new Set(depo.hastalar.filter((h) => h.subeId === subeId).map((h) => h.id))
    // Newest first, so the slices below pick the latest plans of the branch.
    const planlar = sirala(
      depo.planlar.filter((p) => p.durum === 'K' && subedekiler.has(p.hastaId)),
      (p) => planGunu(p),
      'azalan',
      { metin: 'duz' },
    )
    const kategorisizler = planlar.filter((p) => !p.klinikTakipDurumu).slice(0, 2)
    // Zero is falsy, so these plans still count as lacking a category and the next filter passes
    // over them. No plan can end up in both groups.
    for (const plan of kategorisizler) plan.klinikTakipDurumu = 0
    const kategorililer = planlar.filter((p) => p.klinikTakipDurumu).slice(0, 3)
    // At most five plans, with i running from 0 to 4 across both groups.
    for (const [i, plan] of [...kategorisizler, ...kategorililer].entries()) {
      // The talk that undid the approval is the one that the plan carries.
      const gun = gunMetni(planGunu(plan))
      // The index keeps the entries apart: for i = 3 the time is 00:13:00 and the former approval
      // lies 9 days before the withdrawal. Beyond 9 the minutes would no longer be two digits.
      plan.geriCekme = { tarih: `${gun} 00:1${i}:00`, kullaniciId: muduru, eskiOnaylamaTarih: gunEkle(gun, -6 - i) }
    }
  }
}
