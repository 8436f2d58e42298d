import { odemeSubesi } from '../clinic/kasa'
import { planGunu } from '../crm/sayim'
import { aralikta, type Aralik } from '../girdi'
import { hastaDepolari } from '../patient/dizin'
import type { AlanSube } from '../payments/tablolar'
import type { Depo } from '../store'
import { planKalemleri } from '../treatment/planKaydi'
import type { PlanDetayKaydi } from '../treatment/tablolar'

/**
 * The lines of what the branches' patients agreed to in a period, and of what they have still to decide on. Every sum of
 * agreements is made of these. What was agreed stays the branch's; what is undecided goes along with the patient.
 */
export function donemKalemleri(depo: Depo, subeIdler: readonly number[], aralik: Aralik) {
  const hastalar = new Map(depo.hastalar.filter((h) => !h.silindi).map((h) => [h.id, h]))
  const subesi = odemeSubesi(depo)
  const kendi = hastaDepolari(depo)
  return depo.planlar.flatMap((plan) => {
    const hasta = hastalar.get(plan.hastaId)
    const gun = planGunu(plan)
    if (!hasta || (plan.durum !== 'O' && plan.durum !== 'K') || !aralikta(gun, aralik)) return []
    return planKalemleri(kendi(hasta.id), plan)
      .map(({ tedaviTurId, groupTip, ucret, alanSubeId }: PlanDetayKaydi & AlanSube) => ({
        gun,
        hasta,
        subeId: subesi({ hastaId: hasta.id, alanSubeId }),
        tedaviTurId,
        groupTip,
        ucret,
        doktorId: plan.doktorId,
        onayli: plan.durum === 'O',
        /** The patient has an agent at the call centre. */
        crm: hasta.sorumluId != null,
      }))
      .filter((k) => subeIdler.includes(k.subeId))
  })
}
