/*
 * Builds a branch's list of patients who have plans that were not yet discussed, one row per
 * patient, and seeds such plans for the demo. A patient's plans are first narrowed to the chosen
 * period; the first one left supplies the row, and the others show only in the count. Notes, tasks
 * and follow-up state come from the shared summary helpers, and the route writes nothing. The demo
 * picks patients without any plan, so it depends on the other plans being in the store already.
 */
import { Hono } from 'hono'
import { bolumdeMi } from '../../src/followup/bolumler'
import type { DegerlendirmeSatir } from '../../src/followup/degerlendirme/types'
import { bugun, gunEkle, gunFarki } from '../../src/shared/tarih'
import { aralikOku, aralikta, govdeOku, rakam } from '../girdi'
import { rolGerekli, subeGerekli, type Ortam } from '../kimlik'
import { hastaDepolari } from '../patient/dizin'
import type { Depo } from '../store'
import { demoKalemleri, type Kalem } from '../treatment/planDemo'
import { gorusulmemisPlanlar, yeniPlan } from '../treatment/planKaydi'
import { hastaGorevOzeti, hastaKimligi, hastaNotOzeti, planOzeti, planTakibi } from './ozet'

/** Patients whose plan has been drawn up and whose price nobody has talked about yet. */
export function degerlendirmeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/htb/degerlendirme/list', async (c) => {
    rolGerekli(c, (rol) => bolumdeMi(rol, ['DEGERLENDIRME']))
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    const aralik = aralikOku(govde.basTar, govde.bitTar)
    const kendiDeposu = hastaDepolari(depo)
    return c.json(
      depo.hastalar.flatMap((hasta): DegerlendirmeSatir[] => {
        if (hasta.subeId !== subeId || hasta.silindi) return []
        // The summary helpers take a Depo, so they are handed the one made for this patient;
        // hastaKimligi alone gets the whole store.
        const kendi = kendiDeposu(hasta.id)
        // Filtering comes before the choice, so planSayisi counts only plans within the period. Of
        // plans drawn up 4, 3 and 1 days ago, a period covering the last three days leaves two.
        const planlar = gorusulmemisPlanlar(kendi, hasta.id).filter((p) => aralikta(p.tarih, aralik))
        const plan = planlar.at(0)
        if (!plan) return []
        const { tutar, tedaviOzet } = planOzeti(kendi, plan)
        const { notlar, notSayisi, sonNotSnippet, sonNotTarih, sessizlikGun } = hastaNotOzeti(kendi, hasta.id)
        const { acikGorevSayisi, bitenGorevSayisi } = hastaGorevOzeti(kendi, hasta.id)
        const { htbTakipDurumu, htbTakipNot } = planTakibi(plan)
        // A wait that can't be worked out is shown as 0 days, and a patient without notes gets
        // null as the channel.
        return [
          {
            ...hastaKimligi(depo, hasta, plan),
            planId: plan.id,
            planTarih: plan.tarih,
            beklemeGun: gunFarki(plan.tarih, bugun()) ?? 0,
            planSayisi: planlar.length,
            planUcret: tutar,
            tedaviOzet,
            notSayisi,
            sonNotSnippet,
            sonNotKanal: notlar.at(0)?.kanal ?? null,
            sonNotTarih,
            sessizlikGun,
            htbTakipDurumu,
            htbTakipNot,
            acikGorevSayisi,
            bitenGorevSayisi,
          },
        ]
      }),
    )
  })
  return app
}

/** Days that a plan has waited, around each border at which the list marks it; the last patient was offered three ways. */
const BEKLEMELER = [[6], [7], [13], [14], [4, 3, 1]]
/**
 * Each entry is the content of one plan: pairs of a treatment name and the numbers it applies to,
 * separated by spaces.
 */
const SECENEKLER: Kalem[][] = [
  [
    ['İmplant', '36 46'],
    ['İmplant Üstü Kron', '36 46'],
  ],
  [['Zirkonyum Kron', '35 36 37']],
  [
    ['Kanal Tedavisi', '36'],
    ['Kompozit Dolgu', '15 25'],
  ],
]
export function degerlendirmeDemo(depo: Depo) {
  // Collected once, before the loop adds plans of its own.
  const planlilar = new Set(depo.planlar.map((p) => p.hastaId))
  for (const { id: subeId } of depo.subeler) {
    // Every branch needs at least one doctor, since the result is used without a check.
    const doktor = depo.doktorlar.find((d) => d.subeIdler.includes(subeId))!
    // The first patients of a branch keep the state that they are known for.
    const plansizlar = depo.hastalar.filter((h) => h.subeId === subeId && !planlilar.has(h.id)).slice(3)
    // Cutting the waits to the number of patients keeps plansizlar[i] defined; a branch with two
    // such patients gets only the waits of 6 and 7 days. The content rotates with i + n, so the
    // fifth patient (i = 4) gets entries 1, 2 and 0, three different offers.
    BEKLEMELER.slice(0, plansizlar.length).forEach((gunler, i) =>
      gunler.forEach((gun, n) =>
        depo.planlar.push({
          ...yeniPlan(),
          id: depo.yeniId(),
          hastaId: plansizlar[i].id,
          tarih: `${gunEkle(bugun(), -gun)}T09:30:00.000Z`,
          doktorId: doktor.id,
          aciklama: '',
          gorusmeNot: null,
          detayList: demoKalemleri(depo, subeId, SECENEKLER[(i + n) % SECENEKLER.length]),
        }),
      ),
    )
  }
}
