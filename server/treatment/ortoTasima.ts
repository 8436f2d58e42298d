/*
 * Serves the requests with which a manager hands orthodontic patients from one branch to another:
 * possible targets, candidates, the log, moving, copying and taking back. A role check runs ahead
 * of every route, and the source branch is then checked per request. Moving and copying share one
 * loop that handles patients one by one and collects refusals instead of stopping. The changes to
 * the store are made by the functions of ortoTasimaKaydi; the code here checks input and shapes
 * answers.
 */
import { Hono } from 'hono'
import { grupla, topla } from '../../src/shared/liste/liste'
import { aramaMetni } from '../../src/shared/metin'
import { bugun, simdiMetni, tarihGoster } from '../../src/shared/tarih'
import type { OrtoAdayListesi, OrtoHedefSube, OrtoTasimaAday, OrtoTasimaLog } from '../../src/treatment/types'
import { govdeOku, idListesi, rakam, type Govde } from '../girdi'
import { Red, reddet } from '../hata'
import { rolGerekli, subeGerekli, tamAd, type Baglam, type Ortam } from '../kimlik'
import { hastaDepolari } from '../patient/dizin'
import type { HastaKaydi } from '../patient/tablolar'
import { hastaBorcu } from '../payments/borc'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import {
  acikTaksitler,
  hastaKopyala,
  hastaTasi,
  ortoModu,
  ortoPlanlari,
  tasimaGeriAl,
  type OrtoTasimaKaydi,
} from './ortoTasimaKaydi'
import { planinDurumu } from './planKaydi'

const adSoyad = ({ ad, soyad }: HastaKaydi) => `${ad} ${soyad}`.trim()

/** Signs that money was entered with the wrong kind: more paid than owed, or all of it on the other treatments. */
function yanlisTipte({ tedaviTipKirilim, toplamOdeme }: ReturnType<typeof hastaBorcu>): boolean {
  const orto = tedaviTipKirilim.find((k) => k.tip === 3)
  // With 80000 owed for orthodontics, nothing paid on it and 7000 paid in total, the second test
  // holds. A negative remainder on any kind is enough by itself.
  return tedaviTipKirilim.some((k) => k.kalan < 0) || (!!orto?.borc && !orto.odenen && toplamOdeme > 0)
}

/** By `depo`, the patient's own records. */
function adayYaniti(
  depo: Depo,
  hasta: HastaKaydi,
  planlar: ReturnType<typeof ortoPlanlari>,
  hedeftekiAdaslar: readonly HastaKaydi[],
): OrtoTasimaAday {
  const borc = hastaBorcu(depo, hasta.id)
  const orto = borc.tedaviTipKirilim.find((k) => k.tip === 3)
  // No filter by patient is needed here or for the laboratory orders, because this depo is already
  // narrowed. Given the full store, the counts would cover everybody.
  const randevular = depo.randevular
  const tasimalar = depo.ortoTasimalar.filter((t) => t.hastaId === hasta.id)
  // The patient's own copy there is no second person.
  const kopyalar = tasimalar.map((t) => t.kopyaHastaId)
  // The patient is left out too, which matters when the chosen target is the patient's own branch.
  const ayniAd = hedeftekiAdaslar.find((h) => h !== hasta && !kopyalar.includes(h.id))
  return {
    id: hasta.id,
    adSoyad: adSoyad(hasta),
    telefon: hasta.telefon,
    protokolNo: hasta.protokolNo,
    planlar: planlar.map(({ plan, tip, orto, diger }) => ({
      id: plan.id,
      tip,
      tarih: tarihGoster(plan.tarih),
      onayTarih: tarihGoster(plan.onaylamaTarih) || null,
      durum: planinDurumu(plan),
      tutar: orto + diger,
    })),
    planToplam: topla(planlar, (p) => p.orto + p.diger),
    planDurumlar: planlar.map((p) => planinDurumu(p.plan)).join(''),
    ortoTutar: topla(planlar, (p) => p.orto),
    digerTutar: topla(planlar, (p) => p.diger),
    ortoBorc: orto?.borc ?? 0,
    ortoTahsilat: orto?.odenen ?? 0,
    borc: borc.toplamBorc,
    tahsilat: borc.toplamOdeme,
    randevuSay: randevular.length,
    ortoRandevuSay: randevular.filter((r) => depo.doktorlar.some((d) => d.id === r.doktorId && d.ortoHekim)).length,
    gelecekRandevu: randevular.filter((r) => r.baslamaTarih > simdiMetni()).length,
    labOlcuSay: depo.olculer.length,
    acikRom: acikTaksitler(depo, hasta.id).length,
    karisikPlanSay: planlar.filter((p) => p.tip === 'KARISIK').length,
    tahsilatTutarsiz: yanlisTipte(borc) ? 1 : 0,
    kopyaVar: tasimalar.some((t) => t.kopyaHastaId && !t.geriAlmaTarih) ? 1 : 0,
    dahaOnceTasindi: tasimalar.some((t) => t.geriAlmaTarih) ? 1 : 0,
    hedefCiftKayitId: ayniAd?.id ?? null,
    hedefCiftKayitAd: ayniAd ? adSoyad(ayniAd) : null,
  }
}

function logYaniti(depo: Depo, tasima: OrtoTasimaKaydi): OrtoTasimaLog {
  // The traces, split plans and deleted instalments serve only the take-back and hold whole
  // records, so they are kept out of the answer. The ids taken out here are replaced by names
  // below.
  const { izler, bolunenler, silinenTaksitler, kaynakSubeId, hedefSubeId, tasiyanId, geriAlanId, ...alanlar } = tasima
  const subeAd = (id: number) => bul(depo.subeler, id)?.ad ?? ''
  const kisi = (id: number | null) => bul(depo.kullanicilar, id)
  // A deleted patient is still named in the log, but hastaId is sent as null so that nothing links
  // to the closed record.
  const hasta = bul(depo.hastalar, tasima.hastaId)!
  const geriAlan = kisi(geriAlanId)
  return {
    ...alanlar,
    hastaId: hasta.silindi ? null : hasta.id,
    hastaAdSoyad: adSoyad(hasta),
    tip: tasima.kopyaHastaId ? 2 : 1,
    kaynakSubeAd: subeAd(kaynakSubeId),
    hedefSubeAd: subeAd(hedefSubeId),
    tasiyanAdSoyad: tamAd(kisi(tasiyanId)!),
    durum: tasima.geriAlmaTarih ? 2 : 1,
    geriAlanAdSoyad: geriAlan ? tamAd(geriAlan) : null,
  }
}

/** Hands a branch's orthodontic patients over to a branch that does orthodontics. */
export function ortoTasimaRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/klinik/orto-tasima')
  // Hono runs handlers in the order they are registered, so this must stay above the routes it
  // protects.
  app.use(async (c, next) => {
    rolGerekli(c, (rol) => rol === 'ROLE_MUDUR')
    await next()
  })
  // Checks the user's access to the branch first, then that the branch is of type '1'. Every route
  // that takes subeId from the body goes through here.
  function kaynakSube(c: Baglam, govde: Govde): number {
    const id = subeGerekli(c, rakam(govde.subeId))
    return bul(depo.subeler, id)?.tip === '1' ? id : reddet(403, 'Ortak şubeden hasta taşınamaz.')
  }
  const hastalari = (subeId: number) => depo.hastalar.filter((h) => h.subeId === subeId && !h.silindi)

  app.get('/hedef-subeler', (c) =>
    c.json(
      depo.subeler
        .filter((s) => s.ortoSube)
        .map(({ id, ad, adres }): OrtoHedefSube => {
          // Takes the part after the first slash, so 'a / b' gives 'b'. An address without a slash
          // gives null.
          const il = adres.split('/')[1]?.trim() ?? null
          return { id, ad, il, hastaSay: hastalari(id).length }
        }),
    ),
  )
  app.post('/aday-liste', async (c) => {
    const govde = await govdeOku(c)
    const kendiDeposu = hastaDepolari(depo)
    // Plans and mode are worked out for all patients of the branch, not just the requested mode,
    // because the answer carries the counts of both.
    const adaylar = hastalari(kaynakSube(c, govde)).map((hasta) => {
      const planlar = ortoPlanlari(kendiDeposu(hasta.id), hasta.id)
      return { hasta, planlar, mod: ortoModu(planlar) }
    })
    const aranan = (hasta: HastaKaydi) => aramaMetni(adSoyad(hasta))
    const hedefSubeId = rakam(govde.hedefSubeId)
    // Names at the target are grouped under the same normalised text that is used for the lookup,
    // so both sides must go through aranan. Without a chosen target the groups are empty and no
    // namesake is reported.
    const hedeftekiler = grupla(hedefSubeId ? hastalari(hedefSubeId) : [], aranan)
    const [donemYil, donemAy] = bugun().split('-').map(Number)
    const yanit: OrtoAdayListesi = {
      liste: adaylar
        .filter((a) => a.mod === govde.mod)
        .map((a) => adayYaniti(kendiDeposu(a.hasta.id), a.hasta, a.planlar, hedeftekiler.get(aranan(a.hasta)) ?? [])),
      safSay: adaylar.filter((a) => a.mod === 'saf').length,
      karmaSay: adaylar.filter((a) => a.mod === 'karma').length,
      donemAy,
      donemYil,
    }
    return c.json(yanit)
  })
  app.post('/log', async (c) => {
    const subeId = kaynakSube(c, await govdeOku(c))
    const liste = depo.ortoTasimalar.filter((t) => t.kaynakSubeId === subeId)
    // Records are appended as they happen, so reversing puts the newest first.
    return c.json(liste.toReversed().map((t) => logYaniti(depo, t)))
  })

  /** Does what can be done; a patient who can't go is named with the reason. */
  async function uygula(c: Baglam, islem: typeof hastaTasi) {
    const govde = await govdeOku(c)
    const subeId = kaynakSube(c, govde)
    const hedef = depo.subeler.find((s) => s.id === rakam(govde.hedefSubeId) && s.ortoSube)
    if (!hedef) return reddet(400, 'Hedef ortodonti şubesi seçiniz.')
    if (hedef.id === subeId) reddet(409, 'Hastalar zaten bu şubede.')
    const idler = idListesi(govde.hastaIds)
    if (!idler.length) reddet(400, 'Hasta seçiniz.')
    const atlanan: string[] = []
    for (const id of idler) {
      // Looked up anew for each id, because a patient moved earlier in the loop has left the
      // branch. Should the same id come twice, the second one lands in atlanan.
      const hasta = hastalari(subeId).find((h) => h.id === id)
      try {
        if (hasta) islem(depo, hasta, hedef.id, c.get('kullanici').id)
        else atlanan.push(`#${id}: bu şubede değil`)
      } catch (e) {
        // Only a refusal counts as a skipped patient; any other error ends the request. Patients
        // handled before that stay transferred, as there is no rollback across the loop.
        if (!(e instanceof Red)) throw e
        atlanan.push(`${adSoyad(hasta!)}: ${e.message}`)
      }
    }
    // Each id adds at most one entry to atlanan, so three ids with two refusals give one done.
    return { yapilan: idler.length - atlanan.length, atlanan }
  }
  app.post('/tasi', async (c) => {
    const { yapilan, atlanan } = await uygula(c, hastaTasi)
    return c.json({ tasinan: yapilan, atlanan })
  })
  app.post('/kopyala', async (c) => {
    const { yapilan, atlanan } = await uygula(c, hastaKopyala)
    return c.json({ kopyalanan: yapilan, atlanan })
  })
  app.post('/geri-al', async (c) => {
    const tasima = gerekli(depo.ortoTasimalar, rakam((await govdeOku(c)).id), 'Taşıma kaydı bulunamadı.')
    // Access is checked against the source branch stored in the record, since the request names
    // only the transfer.
    subeGerekli(c, tasima.kaynakSubeId)
    // Refuses by itself when the transfer was already taken back, the patient is deleted or the
    // record has left the target branch. Nothing catches that here, so the refusal becomes the
    // answer.
    tasimaGeriAl(depo, tasima, c.get('kullanici').id)
    return c.json({})
  })
  return app
}
