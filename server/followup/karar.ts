/*
 * Stores the follow-up unit's verdict and note on a plan. The role is checked first, then the plan
 * is looked up, and access is decided through the patient the plan belongs to. Nothing is changed
 * until every check has passed.
 */
import { Hono } from 'hono'
import { HTB_KARARLARI } from '../../src/followup/takip'
import { htbMi } from '../../src/shared/oturum/roller'
import { govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import type { Depo } from '../store'
import { gerekli } from '../tablo'
import { planinDurumu } from '../treatment/planKaydi'

/** The follow-up unit's decision on a plan that is not approved. */
export function kararRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/htb/kesinlesmemis/takip-guncelle', async (c) => {
    rolGerekli(c, htbMi)
    const govde = await govdeOku(c)
    const plan = gerekli(depo.planlar, rakam(govde.planId), 'Plan bulunamadı.')
    hastaGerekli(c, depo, plan.hastaId)
    if (planinDurumu(plan) === 'O') reddet(409, 'Bu plan artık onaylı.')
    const karar = rakam(govde.htbTakipDurumu)
    // A null verdict skips the list check and is stored, which clears an earlier one. The note is
    // overwritten in the same step.
    if (karar != null && !HTB_KARARLARI.some((k) => k.kod === karar)) reddet(400, 'Karar geçersiz')
    Object.assign(plan, { htbTakipDurumu: karar, htbTakipNot: metin(govde.htbTakipNot, 500) || null })
    return c.json({})
  })
  return app
}
