/*
 * Answers two read-only requests with survey candidates of one branch: patients with an approved
 * plan, and patients still undecided whose last talk falls in a given period. Both handlers check
 * the role and the branch first, then walk all patients and let `flatMap` drop those that return
 * an empty array. Orthodontic patients are left out of both, though each list finds them in its
 * own way.
 */
import { Hono } from 'hono'
import { mesajKatmani } from '../../src/followup/anket'
import type { AktifAnketSatiri, KesinAnketSatiri } from '../../src/followup/anket/types'
import { htbMi } from '../../src/shared/oturum/roller'
import { aralikOku, govdeOku, rakam } from '../girdi'
import { rolGerekli, subeGerekli, type Ortam } from '../kimlik'
import { hastaDepolari } from '../patient/dizin'
import { hastaBorcu } from '../payments/borc'
import { yenidenEskiye } from '../sira'
import type { Depo } from '../store'
import { kararsizPlanlar, sonGorusme } from '../treatment/planKaydi'
import { gonderildiMi } from './anketKaydi'
import { hastaKimligi, planOzeti } from './ozet'

/** Whom the follow-up unit can send a survey, with what they got before. */
export function anketListeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  /** Orthodontic patients have a stream of their own elsewhere. */
  const ortoTurler = () => new Set(depo.tedaviTurler.filter((t) => t.groupTip === 2).map((t) => t.id))
  app.post('/api/v2/htb/anket/aktif-list', async (c) => {
    rolGerekli(c, htbMi)
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    const kendi = hastaDepolari(depo)
    const orto = ortoTurler()
    return c.json(
      depo.hastalar.flatMap((hasta): AktifAnketSatiri[] => {
        if (hasta.subeId !== subeId || hasta.silindi) return []
        const kayitlar = kendi(hasta.id)
        // Newest approval first, so `onayli[0]` below supplies `sonOnayTarih`.
        const onayli = yenidenEskiye(
          kayitlar.planlar.filter((p) => p.durum === 'O'),
          (p) => p.onaylamaTarih,
        )
        if (!onayli.length || kayitlar.tedaviler.some((t) => orto.has(t.tedaviTurId))) return []
        // Taken from the plans of every status, so it can be another plan than the approved one
        // behind `sonOnayTarih`.
        const sonPlan = yenidenEskiye(kayitlar.planlar, (p) => p.tarih)[0]
        const { hastaId, ad, soyad, telefon, hekimId, hekimAd } = hastaKimligi(depo, hasta, sonPlan)
        const { toplamBorc, kalan } = hastaBorcu(kayitlar, hasta.id)
        const gidenler = yenidenEskiye(
          kayitlar.anketMesajlari.filter((m) => m.segment === 'ONAYLI' && gonderildiMi(m)),
          (m) => m.gonderimTarih,
        )
        // Filtering keeps the order of `gidenler`, so the first entry is the closing message sent
        // last.
        const kapanislar = gidenler.filter((m) => mesajKatmani(m.mesajNo) === 'C')
        // Sorted by the day of the answer, not of the sending: with two closing messages,
        // `npsPuan` may belong to the older one while `npsGonderimTarih` shows the newer.
        const cevap = yenidenEskiye(
          kapanislar.flatMap((m) => m.cevap ?? []),
          (k) => k.tarih,
        ).at(0)
        // `borc` turns the sign round: a `kalan` of 500 goes out as -500. For 0 the negation gives
        // minus zero, which `|| 0` makes a plain 0.
        return [
          {
            hastaId,
            ad,
            soyad,
            telefon,
            hekimId,
            hekimAd,
            borc: -kalan || 0,
            tedaviUcret: toplamBorc,
            sonOnayTarih: onayli[0].onaylamaTarih,
            sonAnketTarih: gidenler.at(0)?.gonderimTarih ?? null,
            sonAnketMesajNo: gidenler.at(0)?.mesajNo ?? null,
            npsGonderimTarih: kapanislar.at(0)?.gonderimTarih ?? null,
            npsGonderimSayisi: kapanislar.length,
            npsPuan: cevap?.nps ?? null,
            npsCevapTarih: cevap?.tarih ?? null,
          },
        ]
      }),
    )
  })
  app.post('/api/v2/htb/anket/kesinlesmemis-list', async (c) => {
    rolGerekli(c, htbMi)
    const { subeId: istenen, basTar, bitTar } = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(istenen))
    const donem = aralikOku(basTar, bitTar)
    const kendi = hastaDepolari(depo)
    const orto = ortoTurler()
    return c.json(
      depo.hastalar.flatMap((hasta): KesinAnketSatiri[] => {
        if (hasta.subeId !== subeId || hasta.silindi) return []
        const kayitlar = kendi(hasta.id)
        const planlar = kararsizPlanlar(kayitlar, hasta.id)
        const planTarih = sonGorusme(planlar, donem)
        // The date is tested first, so the plan is looked into only once a talk was found. Here
        // the lines of the first undecided plan decide about orthodontics, not the patient's
        // treatments as in the list above.
        if (!planTarih || planlar[0].detayList.some((k) => orto.has(k.tedaviTurId))) return []
        const { hastaId, ad, soyad, telefon, hekimId, hekimAd } = hastaKimligi(depo, hasta, planlar[0])
        return [
          {
            hastaId,
            ad,
            soyad,
            telefon,
            hekimId,
            hekimAd,
            planTarih,
            kesinlesmemisUcret: planOzeti(depo, planlar[0]).tutar,
          },
        ]
      }),
    )
  })
  return app
}
