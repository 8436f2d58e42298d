import { aralikta, type Aralik } from '../girdi'
import { planGunu } from '../crm/sayim'
import { hastaDepolari } from '../patient/dizin'
import type { Depo } from '../store'
import { planKalemleri } from '../treatment/planKaydi'

/**
 * The lines of what the branches' patients agreed to in a period, and of what they have still to decide on. Every sum of
 * agreements is made of these.
 */
export function donemKalemleri(depo: Depo, subeIdler: readonly number[], aralik: Aralik) {
  const hastalar = new Map(
    depo.hastalar.filter((h) => subeIdler.includes(h.subeId) && !h.silindi).map((h) => [h.id, h]),
  )
  const kendi = hastaDepolari(depo)
  return depo.planlar.flatMap((plan) => {
    const hasta = hastalar.get(plan.hastaId)
    const gun = planGunu(plan)
    if (!hasta || (plan.durum !== 'O' && plan.durum !== 'K') || !aralikta(gun, aralik)) return []
    return planKalemleri(kendi(hasta.id), plan).map(({ tedaviTurId, ucret }) => ({
      gun,
      hasta,
      tedaviTurId,
      ucret,
      doktorId: plan.doktorId,
      onayli: plan.durum === 'O',
      /** The patient has an agent at the call centre. */
      crm: hasta.sorumluId != null,
    }))
  })
}
