/*
 * Keeps the bonus ladders of agents, one for each branch and month, and works out the bonus from
 * the agreements approved in that month. primSkalasi does the calculation for both the single view
 * and the list of all agents, so the two agree. The other routes save, delete or copy steps, or
 * list the patients behind the amounts. Bonuses are not stored: a changed step or plan shows at
 * the next request, also for past months.
 */
import { Hono } from 'hono'
import type { PrimBasamak, PrimHastaGrubu, PrimListeSatir, PrimSkala, PrimSkalaSube } from '../../src/crm/prim/prim'
import { grupla, topla } from '../../src/shared/liste/liste'
import { aySonu, donemMetni, ayEkle, ayBasi } from '../../src/shared/tarih'
import { tumTemsilciler } from '../cekirdek'
import { govdeOku, rakam, type Aralik, type Govde } from '../girdi'
import { reddet } from '../hata'
import { planSahibi } from '../kayitSahibi'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { crmYoneticisiMi, planTutarlari, sorumluKapsami } from './aday'
import { temsilciYaniti } from './katalog'
import { calisanlar, donemTemsilcileri, planlar } from './sayim'

/** A step of an agent's bonus ladder at one branch in one month; without an upper limit it has no end. */
export interface PrimBasamakKaydi extends Omit<PrimBasamak, 'aktif'> {
  /**
   * Agent, branch, month and year together name the ladder; steps that share all four belong to
   * one ladder and must not overlap. The month runs from 1 to 12.
   */
  sorumluId: number
  subeId: number
  ay: number
  yil: number
}
type Ay = Pick<PrimBasamakKaydi, 'ay' | 'yil'>

/**
 * Accepts whole months from 1 to 12 and years from 2001 to the next one, so that a ladder can be
 * set up ahead. A missing value and 0 already fail at the first two tests.
 */
function ayOku({ ay, yil }: Govde): Ay {
  const [a, y] = [rakam(ay), rakam(yil)]
  return a &&
    y &&
    Number.isInteger(a) &&
    a >= 1 &&
    a <= 12 &&
    Number.isInteger(y) &&
    y > 2000 &&
    y <= new Date().getFullYear() + 1
    ? { ay: a, yil: y }
    : reddet(400, 'Ay seçiniz.')
}
/**
 * Both ends are included: month 2 of 2024 gives 2024-02-01 to 2024-02-29.
 */
const ayAraligi = ({ ay, yil }: Ay): Aralik => {
  const bas = `${donemMetni(yil, ay)}-01`
  return { bas, bit: aySonu(bas) }
}
/**
 * Rounds to two decimals: 12.3456 becomes 12.35.
 */
const kurusa = (tutar: number) => Math.round(tutar * 100) / 100

/** An agent's ladder and bonus of a month. The highest step that the branch's agreements have reached counts. */
export function primSkalasi(depo: Depo, sorumluId: number, donem: Ay): PrimSkala {
  const tutar = planTutarlari(depo)
  const onaylilar = planlar(depo, { sorumluId, aralik: ayAraligi(donem) }, 'O')
  // Grouped by the branch that planSahibi names for the plan, which need not be one of the agent's
  // own.
  const subedeki = grupla(onaylilar, (p) => planSahibi(depo, p).subeId)
  const kendiSubeleri = bul(depo.kullanicilar, sorumluId)?.subeIdler ?? []
  const subeler = depo.subeler
    // What was agreed at a partner's branch counts too.
    .filter((s) => subedeki.has(s.id) || (kendiSubeleri.includes(s.id) && s.tip === '1'))
    .map((sube): PrimSkalaSube => {
      // A branch of the agent without agreements stays in the list with 0, so that its ladder and
      // the way to the first step are visible.
      const toplam = topla(subedeki.get(sube.id) ?? [], tutar)
      // The filter makes a new array, so sorting leaves the store's order alone. The two searches
      // that follow need the steps in rising order.
      const basamaklar = depo.primBasamaklari
        .filter((b) => b.sorumluId === sorumluId && b.subeId === sube.id && b.ay === donem.ay && b.yil === donem.yil)
        .sort((a, b) => a.altLimit - b.altLimit)
      // Only the lower limit decides. With steps from 0, 50,000 and 150,000 at 0.5, 1 and 1.5
      // percent, a total of 60,000 reaches the second: the rate applies to the whole amount and
      // gives 600, and 90,000 are left to the next step. Below the first step the rate is 0.
      const aktif = basamaklar.findLast((b) => b.altLimit <= toplam)
      const sonraki = basamaklar.find((b) => b.altLimit > toplam)
      return {
        sube: { id: sube.id, ad: sube.ad, rumuz: sube.rumuz },
        toplam,
        oran: aktif?.oran ?? 0,
        prim: kurusa((toplam * (aktif?.oran ?? 0)) / 100),
        sonrakiOran: sonraki?.oran ?? null,
        sonrakiKalan: sonraki ? kurusa(sonraki.altLimit - toplam) : null,
        sonrakiAltLimit: sonraki?.altLimit ?? null,
        skalaList: basamaklar.map(({ id, altLimit, ustLimit, oran }) => ({
          id,
          altLimit,
          ustLimit,
          oran,
          aktif: id === aktif?.id,
        })),
      }
    })
  // The total bonus adds up the rounded branch bonuses, so it matches the figures shown.
  return { subeler, genelToplam: topla(subeler, (s) => s.toplam), genelPrim: topla(subeler, (s) => s.prim) }
}

export function primRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // A null id matches no agent and is refused, which is why the result can be taken as a number.
  const temsilciGerekli = (id: number | null) =>
    tumTemsilciler(depo).some((k) => k.id === id) ? id! : reddet(400, 'Önce sorumlu seçiniz.')

  app.post('/api/crm/prim/skala', async (c) => {
    const govde = await govdeOku(c)
    // Whoever has no agent selected gets the own ladder.
    const sorumluId = sorumluKapsami(c, rakam(govde.sorumluId)) ?? c.get('kullanici').id
    return c.json(primSkalasi(depo, sorumluId, ayOku(govde)))
  })

  app.post('/api/crm/prim/skala/kaydet', async (c) => {
    rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER')
    const govde = await govdeOku(c)
    const sorumluId = temsilciGerekli(rakam(govde.sorumluId))
    const subeId = rakam(govde.subeId)
    // Only the upper limit may be missing, which means that the step has no end.
    const [altLimit, ustLimit, oran] = [govde.altLimit, govde.ustLimit, govde.oran].map(rakam)
    const donem = ayOku(govde)
    if (!depo.subeler.some((s) => s.id === subeId)) return reddet(400, 'Şube bulunamadı')
    if (altLimit == null || oran == null || altLimit < 0 || oran < 0 || oran > 100) return reddet(400, 'Geçersiz değer')
    if (ustLimit != null && ustLimit <= altLimit) return reddet(400, 'Üst limit alt limitten büyük olmalı.')
    const id = rakam(govde.id)
    // Without an id, or with 0, a new step is made; an id that is not found is an error and never
    // creates one.
    const eski = id ? gerekli(depo.primBasamaklari, id, 'Basamak bulunamadı') : null
    const yeni = { sorumluId, subeId: subeId!, ...donem, altLimit, ustLimit, oran }
    // Two ranges clash when each begins before the other ends. The upper limit itself is outside:
    // 0 to 50,000 and 50,000 to 150,000 may stand side by side. A missing limit counts as
    // infinite, and a step being edited is not compared with itself.
    const cakisan = depo.primBasamaklari.some(
      (b) =>
        b !== eski &&
        b.sorumluId === sorumluId &&
        b.subeId === subeId &&
        b.ay === donem.ay &&
        b.yil === donem.yil &&
        b.altLimit < (ustLimit ?? Infinity) &&
        altLimit < (b.ustLimit ?? Infinity),
    )
    if (cakisan) return reddet(400, 'Bu aralık başka bir basamakla çakışıyor.')
    // The step keeps its id and its place in the list; agent, branch and month are overwritten
    // along with the limits.
    if (eski) Object.assign(eski, yeni)
    else depo.primBasamaklari.push({ id: depo.yeniId(), ...yeni })
    return c.json({})
  })

  app.post('/api/crm/prim/skala/sil', async (c) => {
    rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER')
    const id = rakam((await govdeOku(c)).id)
    const sira = depo.primBasamaklari.findIndex((b) => b.id === id)
    if (sira < 0) return reddet(404, 'Basamak bulunamadı')
    depo.primBasamaklari.splice(sira, 1)
    return c.json({})
  })

  /** Takes over the whole ladder of the month before. */
  app.post('/api/crm/prim/skala/kopyala', async (c) => {
    rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER')
    const govde = await govdeOku(c)
    const sorumluId = temsilciGerekli(rakam(govde.sorumluId))
    const hedef = ayOku(govde)
    // Going back from the first of the month also crosses the year: for January 2025 it gives year
    // 2024 and month 12.
    const [kaynakYil, kaynakAy] = ayEkle(ayAraligi(hedef).bas, -1).split('-').map(Number)
    const basamaklar = ({ ay, yil }: Ay) =>
      depo.primBasamaklari.filter((b) => b.sorumluId === sorumluId && b.ay === ay && b.yil === yil)
    const kaynak = basamaklar({ ay: kaynakAy, yil: kaynakYil })
    const mevcut = basamaklar(hedef)
    const sonuc = { kaynakAy, kaynakYil, adet: kaynak.length, mevcutAdet: mevcut.length }
    // Asked before anything is removed, so an empty source cannot wipe out the target month. Both
    // early answers are normal results with the counts, not errors, so the caller can ask the user
    // and send the request again with ustuneYaz.
    if (!kaynak.length) return c.json({ durum: 'KAYNAK_YOK', ...sonuc })
    if (mevcut.length && govde.ustuneYaz !== true) return c.json({ durum: 'MEVCUT_VAR', ...sonuc })
    // Replaces the agent's target month at all branches, including those for which the source has
    // no steps. In the copies the target month must come after the old fields to override them,
    // and each gets an id of its own; the source stays as it is.
    depo.primBasamaklari = [
      ...depo.primBasamaklari.filter((b) => !mevcut.includes(b)),
      ...kaynak.map((b) => ({ ...b, ...hedef, id: depo.yeniId() })),
    ]
    return c.json({ durum: 'KOPYALANDI', ...sonuc })
  })

  app.post('/api/crm/prim/skala/tum-liste', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const donem = ayOku(await govdeOku(c))
    const aralik = ayAraligi(donem)
    // An agent without agreements is listed only if he is in this team; one with agreements is
    // listed in any case.
    const ekip = donemTemsilcileri(depo, aralik)
    return c.json(
      calisanlar(depo, aralik)
        .map((k): PrimListeSatir => ({ sorumlu: temsilciYaniti(k), ...primSkalasi(depo, k.id, donem) }))
        .filter((satir) => satir.genelToplam || ekip.some((k) => k.id === satir.sorumlu.id)),
    )
  })

  app.post('/api/crm/prim/hasta-liste', async (c) => {
    rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER')
    const aralik = ayAraligi(ayOku(await govdeOku(c)))
    const tutar = planTutarlari(depo)
    const gruplar = calisanlar(depo, aralik).map((k): PrimHastaGrubu => {
      // One row for each patient: the amount covers all plans approved in the month, the branch
      // and the approval date are those of the last plan in the group.
      const hastalar = [...grupla(planlar(depo, { sorumluId: k.id, aralik }, 'O'), (p) => p.hastaId)].map(
        ([id, onaylananlar]) => {
          const hasta = bul(depo.hastalar, id)!
          return {
            id,
            ad: hasta.ad,
            soyad: hasta.soyad,
            tel: hasta.telefon,
            sube: bul(depo.subeler, planSahibi(depo, onaylananlar.at(-1)!).subeId)!.ad,
            onayTarihi: onaylananlar.at(-1)!.onaylamaTarih,
            anlasmaToplam: topla(onaylananlar, tutar),
          }
        },
      )
      return { sorumlu: temsilciYaniti(k), hastalar, toplamAnlasma: topla(hastalar, (h) => h.anlasmaToplam) }
    })
    // Agents without an approved plan are left out.
    return c.json(gruplar.filter((g) => g.hastalar.length))
  })
  return app
}

/** This month's and last month's ladders; one agent has none at the first branch, and some have an end. */
export function primDemo(depo: Depo) {
  for (const [i, kim] of tumTemsilciler(depo).entries())
    for (const [j, sube] of depo.subeler.filter((s) => s.tip === '1').entries())
      for (const geri of [0, -1]) {
        // The first agent at the first branch is skipped in both months, which leaves a case
        // without a ladder to show.
        if (!i && !j) continue
        const [yil, ay] = ayEkle(ayBasi(), geri).split('-').map(Number)
        // Every second agent has a fourth step.
        const sinirlar = [0, 50_000, 150_000, ...(i % 2 ? [400_000] : [])]
        // Each step ends where the next begins. The last one ends at 1,000,000 for every third
        // agent, counted from the first, and has no end for the others: the first agent's ladder
        // is 0 to 50,000, to 150,000, to 1,000,000.
        sinirlar.forEach((altLimit, n) =>
          depo.primBasamaklari.push({
            id: depo.yeniId(),
            sorumluId: kim.id,
            subeId: sube.id,
            ay,
            yil,
            altLimit,
            ustLimit: sinirlar[n + 1] ?? (i % 3 ? null : 1_000_000),
            oran: [0.5, 1, 1.5, 2][n],
          }),
        )
      }
}
