/*
 * Serves the requests that list, create, change and delete a patient's treatment plans, working
 * directly on the records in the shared store. A handler typically finds the plan, checks role and
 * state, reads the body and writes last, so that a refusal leaves the plan as it was. State `O` is
 * an approved plan: its lines are closed, and lowering its prices touches the patient's debt.
 * Price changes pass through `fiyatlanacaklar` for permission and `fiyatlariYaz` for writing.
 */
import { Hono } from 'hono'
import { hekimTarafiMi, htbMi, onBuroMu, yoneticiMi } from '../../src/shared/oturum/roller'
import { topla } from '../../src/shared/liste/liste'
import { gunMetni } from '../../src/shared/tarih'
import { disNoUzun } from '../../src/treatment/dis/disNo'
import { fiyatDagit } from '../../src/treatment/plan/fiyat'
import { notYeterli } from '../../src/treatment/plan/plan'
import { alanOku, govdeListesi, govdeOku, gun, gunOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { planHekiminiDegistir } from '../kayitSahibi'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import { borcAzalacak } from '../payments/taksitKaydi'
import type { Depo } from '../store'
import { disGerekli, listeFiyati, subeDoktoruGerekli, turGerekli, ucretGerekli } from './katalog'
import {
  anOku,
  hastaninPlanlari,
  planGerekli,
  planiGunlugeYaz,
  planinDurumu,
  planKalemleri,
  planYaniti,
  subeMi,
  tedavileriKaldir,
  yeniPlan,
} from './planKaydi'
import type { PlanDetayKaydi, PlanKaydi } from './tablolar'

/** The front office approves plans; it builds none. */
const planYazarMi = (rol: string) => !onBuroMu(rol)

/** Managers write plans for any doctor of the branch; the others for those they work as or with. */
function planHekimiGerekli(c: Baglam, depo: Depo, subeId: number, deger: unknown) {
  // The branch check comes first and holds for managers too; the role rule then compares the id it
  // returned with the user's own doctors.
  const id = subeDoktoruGerekli(depo, subeId, deger)
  const { doktorId, aktifHekimId, hekimIdler } = c.get('kullanici')
  rolGerekli(c, (rol) => yoneticiMi(rol) || [doktorId, aktifHekimId, ...hekimIdler].includes(id))
  return id
}

/** The plans of a patient: their lines, prices, doctor and days. */
export function planRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/klinik')

  /** New lines from a request: none twice, neither among themselves nor with the plan's own. */
  function kalemleriOku(subeId: number, liste: unknown, varolan: readonly PlanDetayKaydi[] = []): PlanDetayKaydi[] {
    if (!Array.isArray(liste) || !liste.length) return reddet(400, 'Plana eklenecek tedavi yok.')
    const kalemler: PlanDetayKaydi[] = []
    for (const satir of liste as Record<string, unknown>[]) {
      // `satir?.` lets a null entry reach `disGerekli` as a missing tooth, which is refused there,
      // so the lines below can read `satir` directly.
      const disNo = disGerekli(satir?.disNo)
      const tur = turGerekli(depo, satir.tedaviTurId)
      const ucret = ucretGerekli(satir.ucret)
      // Tooth and type together make a duplicate: the same tooth may carry a filling and a crown.
      // Lines accepted earlier in this request count as well, so 'UST' twice with one type fails
      // at the second.
      if ([...varolan, ...kalemler].some((k) => k.disNo === disNo && k.tedaviTurId === tur.id))
        reddet(409, `${disNoUzun(disNo)} için ${tur.ad} bu planda zaten var.`)
      const listeFiyat = listeFiyati(depo, subeId, tur, ucret)
      // Collected in a local list; callers add it to the plan after the whole request has passed.
      kalemler.push({ id: depo.yeniId(), disNo, tedaviTurId: tur.id, ucret, listeFiyat })
    }
    return kalemler
  }
  /** Prices of an approved plan are the patient's debt: only managers change them. */
  function fiyatlanacaklar(c: Baglam) {
    // The plan is loaded before the role is checked because the front office's right depends on
    // its state.
    const { plan } = planGerekli(c, depo)
    rolGerekli(c, (rol) => yoneticiMi(rol) || (onBuroMu(rol) && plan.durum !== 'O'))
    return { plan, kalemler: planKalemleri(depo, plan) }
  }
  function fiyatlariYaz(plan: PlanKaydi, yeniler: readonly { kalem: { ucret: number }; ucret: number }[]) {
    // The sum of the differences decides, not the single price: 3500 to 3000 and 2000 to 2200
    // gives -300 and counts as a decrease. It has to run before the loop below, which overwrites
    // the old prices it subtracts.
    if (plan.durum === 'O' && topla(yeniler, ({ kalem, ucret }) => ucret - kalem.ucret) < 0)
      borcAzalacak(depo, plan.hastaId)
    for (const { kalem, ucret } of yeniler) kalem.ucret = ucret
  }

  app.get('/hasta/:id/plan-list', (c) => {
    const hasta = hastaGerekli(c, depo)
    const karari = ({ htbTakipDurumu, htbTakipNot }: PlanKaydi) => ({ htbTakipDurumu, htbTakipNot })
    const htb = htbMi(c.get('rol'))
    // The two follow-up fields are added for the `htbMi` role alone; other users get the plain
    // answer.
    return c.json(hastaninPlanlari(depo, hasta.id).map((p) => ({ ...planYaniti(depo, p), ...(htb && karari(p)) })))
  })
  app.post('/hasta/:id/plan/ekle', async (c) => {
    rolGerekli(c, planYazarMi)
    const hasta = hastaGerekli(c, depo)
    const govde = await govdeOku(c)
    const aciklama = metin(govde.aciklama)
    if (!notYeterli(aciklama)) reddet(400, 'Hekim notu zorunlu (en az 5 harf).')
    // Date, doctor and lines are checked while this object is being built, so a refusal in any of
    // them happens before the plan is in the store. `yeniPlan()` is spread first to let the fields
    // below replace its defaults.
    const plan: PlanKaydi = {
      ...yeniPlan(),
      id: depo.yeniId(),
      hastaId: hasta.id,
      tarih: anOku(govde.tarih),
      doktorId: planHekimiGerekli(c, depo, hasta.subeId, govde.doktorId),
      aciklama,
      detayList: kalemleriOku(hasta.subeId, govde.detayList),
    }
    depo.planlar.push(plan)
    planiGunlugeYaz(c, depo, plan, 'PLAN_OLUSTU')
    return c.json({})
  })
  app.post('/plan/:id/aciklama', async (c) => {
    rolGerekli(c, (rol) => yoneticiMi(rol) || hekimTarafiMi(rol))
    const { plan } = planGerekli(c, depo)
    // Allowed in every state, approved plans included, since the text affects neither lines nor
    // prices.
    plan.aciklama = metin(await alanOku(c, 'aciklama'))
    return c.json({})
  })

  app.post('/plan/:id/detay/ekle-liste', async (c) => {
    rolGerekli(c, planYazarMi)
    const { plan, hasta } = planGerekli(c, depo)
    const liste = await govdeListesi(c)
    // Checked after the body has been awaited, so no other request can approve the plan between
    // this check and the push.
    if (plan.durum === 'O') reddet(409, 'Onaylı plana tedavi eklenemez.')
    plan.detayList.push(...kalemleriOku(hasta.subeId, liste, plan.detayList))
    return c.json({})
  })
  app.post('/plan/:id/detay/:detayId/sil', (c) => {
    const { plan } = planGerekli(c, depo)
    // A new plan skips this extra role check. An approved one is refused for everybody on the next
    // line.
    if (plan.durum === 'K') rolGerekli(c, subeMi)
    if (plan.durum === 'O') reddet(409, 'Onaylı plandan tedavi silinemez.')
    const yer = plan.detayList.findIndex((k) => k.id === yolId(c, 'detayId'))
    if (yer < 0) reddet(404, 'Tedavi planda bulunamadı.')
    plan.detayList.splice(yer, 1)
    return c.json({})
  })

  app.post('/plan/:id/fiyat-guncelle', async (c) => {
    const { plan, kalemler } = fiyatlanacaklar(c)
    const { detayList } = await govdeOku(c)
    if (!Array.isArray(detayList) || !detayList.length) return reddet(400, 'Fiyatı değişecek tedavi yok.')
    // All lines are resolved before anything is written; one unknown id or bad price stops the
    // whole change.
    const yeniler = detayList.map((satir: Record<string, unknown>) => {
      const kalem = kalemler.find((k) => k.id === rakam(satir?.id)) ?? reddet(404, 'Tedavi planda bulunamadı.')
      const ucret = ucretGerekli(satir.ucret)
      // Here 0 is refused, whereas `son-fiyat` accepts it: a plan is given away as a whole, not
      // line by line.
      return { kalem, ucret: ucret > 0 ? ucret : reddet(400, 'Tüm dişlere geçerli bir fiyat girin.') }
    })
    fiyatlariYaz(plan, yeniler)
    return c.json({})
  })
  app.post('/plan/:id/son-fiyat', async (c) => {
    const { plan, kalemler } = fiyatlanacaklar(c)
    const sonFiyat = ucretGerekli((await govdeOku(c)).sonFiyat)
    if (!Number.isInteger(sonFiyat)) reddet(400, 'Son fiyat tam lira olmalı.')
    if (!kalemler.length) reddet(409, 'Planda tedavi yok.')
    // A plan that was given away goes back to the proportions of its list prices.
    const olcu = kalemler.some((k) => k.ucret > 0) ? 'ucret' : 'listeFiyat'
    // The prices come back in the order of `kalemler`, and the pairing by index below relies on
    // that.
    const ucretler = fiyatDagit(
      kalemler.map((k) => k[olcu]),
      sonFiyat,
    )
    fiyatlariYaz(
      plan,
      kalemler.map((kalem, i) => ({ kalem, ucret: ucretler[i] })),
    )
    return c.json({})
  })
  app.post('/plan/:id/son-fiyat/sifirla', (c) => {
    // Stricter than `fiyatlanacaklar`, which would also let the front office in while the plan
    // isn't approved.
    rolGerekli(c, yoneticiMi)
    const { plan, kalemler } = fiyatlanacaklar(c)
    fiyatlariYaz(
      plan,
      kalemler.map((kalem) => ({ kalem, ucret: kalem.listeFiyat })),
    )
    return c.json({})
  })

  /** The treatments of an approved plan keep their doctors: those are changed treatment by treatment. */
  app.post('/plan/:id/hekim-guncelle/:doktorId', (c) => {
    const { plan, hasta } = planGerekli(c, depo)
    rolGerekli(c, (rol) => yoneticiMi(rol) || (onBuroMu(rol) && plan.durum !== 'O'))
    planHekiminiDegistir(plan, subeDoktoruGerekli(depo, hasta.subeId, c.req.param('doktorId')))
    return c.json({})
  })
  app.post('/plan/:id/plan-guncelle', async (c) => {
    rolGerekli(c, yoneticiMi)
    const { plan, hasta } = planGerekli(c, depo)
    const govde = await govdeOku(c)
    // A day that was not changed keeps the moment it was recorded with.
    const yeniGun = (deger: unknown, eski: string | null) => {
      const secilen = gun(deger) && gunOku(deger, eski)
      // With 2026-06-15T07:00 stored, choosing 2026-06-15 returns the stored moment; choosing
      // 2026-06-16 returns just the new day. An empty choice is passed on as empty.
      return secilen && secilen === gunMetni(eski) ? eski : secilen
    }
    const doktorId = rakam(govde.doktorId)
    const tarih = yeniGun(govde.tarih, plan.tarih) ?? reddet(400, 'Plan tarihi boş olamaz.')
    // Leaving this day out clears it, which is acceptable as long as the plan isn't approved.
    const onaylamaTarih = yeniGun(govde.onaylamaTarih, plan.onaylamaTarih)
    // No period would count the agreement.
    if (plan.durum === 'O' && !onaylamaTarih) reddet(400, 'Onaylı planın onay tarihi boş olamaz.')
    const onGorusmeTarih = yeniGun(govde.onGorusmeTarih, plan.onGorusmeTarih)
    // An unchanged doctor is not checked against the branch again. For a new one that check can
    // still refuse, so the days are assigned after it.
    if (doktorId !== null && doktorId !== plan.doktorId)
      planHekiminiDegistir(plan, subeDoktoruGerekli(depo, hasta.subeId, doktorId))
    Object.assign(plan, { tarih, onGorusmeTarih, onaylamaTarih })
    return c.json({})
  })
  app.post('/plan/:id/sil', (c) => {
    const { plan } = planGerekli(c, depo)
    // Anyone who may reach the plan can delete it while it is new; later states need a manager.
    if (planinDurumu(plan) !== 'A') rolGerekli(c, yoneticiMi)
    // Must come before the splice: it refuses when work was done or an implant is in place, and
    // the plan then has to remain.
    tedavileriKaldir(depo, plan)
    depo.planlar.splice(depo.planlar.indexOf(plan), 1)
    return c.json({})
  })
  return app
}
