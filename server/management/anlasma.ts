import { planGunu } from '../crm/sayim'
import { aralikta, type Aralik } from '../girdi'
import { planSahibi } from '../kayitSahibi'
import { hastaDepolari } from '../patient/dizin'
import type { Depo } from '../store'
import { planKalemleri } from '../treatment/planKaydi'

/**
 * The lines of what the branches' patients agreed to in a period, and of what they have still to decide on. Every sum of
 * agreements is made of these. What was agreed stays the branch's; what is undecided goes along with the patient.
 */
export function donemKalemleri(depo: Depo, subeIdler: readonly number[], aralik: Aralik) {
  const hastalar = new Map(depo.hastalar.filter((h) => !h.silindi).map((h) => [h.id, h]))
  const kendi = hastaDepolari(depo)
  return depo.planlar.flatMap((plan) => {
    const hasta = hastalar.get(plan.hastaId)
    const gun = planGunu(plan)
    if (!hasta || (plan.durum !== 'O' && plan.durum !== 'K') || !aralikta(gun, aralik)) return []
    const { subeId, doktorId, sorumluId } = planSahibi(depo, plan)
    if (!subeIdler.includes(subeId)) return []
    return planKalemleri(kendi(hasta.id), plan).map(({ tedaviTurId, groupTip, ucret }) => ({
      gun,
      hasta,
      subeId,
      tedaviTurId,
      groupTip,
      ucret,
      doktorId,
      onayli: plan.durum === 'O',
      /** An agent of the call centre had brought the patient. */
      crm: sorumluId != null,
    }))
  })
}
