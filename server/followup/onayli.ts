/*
 * Lists a branch's patients with an approved plan and finishes the treatments of chosen ones in
 * bulk. Each row is put together from a store narrowed to one patient, and the helpers that take
 * only a store count on that: given the shared store they would mix up patients. Finishing reads
 * from the narrowed store too, but hands the shared one to the step that makes the change, and it
 * treats every patient separately so that one refusal doesn't stop the rest.
 */
import { Hono } from 'hono'
import { bolumdeMi } from '../../src/followup/bolumler'
import type { OnayliHastaSatir } from '../../src/followup/onayli/types'
import { sonMu } from '../../src/lab/olcu'
import type { HastaEtiketi } from '../../src/patient/etiket/htbEtiket'
import { acikMi, alinacak } from '../../src/payments/taksit/taksit'
import { doktorMu } from '../../src/shared/oturum/roller'
import { bugun, gunFarki, gunMetni, simdiMetni, type Gun } from '../../src/shared/tarih'
import { takiliMi } from '../../src/treatment/implant/implant'
import { sonGelis } from '../clinic/rapor'
import { gorulduguGibi, govdeOku, idListesi, rakam } from '../girdi'
import { Red } from '../hata'
import { rolGerekli, subeGerekli, type Ortam } from '../kimlik'
import { takildiOzeti } from '../lab/hastaOlcu'
import { hastaDepolari } from '../patient/dizin'
import { hastaEtiketleri } from '../patient/etiket'
import { tedaviSureci } from '../patient/hasta'
import type { HastaKaydi } from '../patient/tablolar'
import { hastaBorcu } from '../payments/borc'
import { planKalanlari } from '../payments/tahsilat/ayHesabi'
import { buAy, hastaTaksitleri } from '../payments/taksitKaydi'
import type { Depo } from '../store'
import { onayliPlan } from '../treatment/planKaydi'
import { hizliBitir } from '../treatment/seans'
import type { PlanKaydi } from '../treatment/tablolar'
import { bitimYaniti, guncelBitim } from './bitimKaydi'
import { hastaGorevOzeti, hastaKimligi, hastaNotOzeti, kalemOzeti, onayliAnketOzeti } from './ozet'

const onayliMi = (rol: string) => bolumdeMi(rol, ['ONAYLI'])

/**
 * Sorts a copy as text and takes the last, or null when there are no dates.
 */
const sonuncu = (gunler: readonly string[]) => gunler.toSorted().at(-1) ?? null
const sonOdemeGunu = ({ odemeler }: Depo): Gun | null => sonuncu(odemeler.map((o) => o.odemeTarihi))

function paraOzeti(depo: Depo, hasta: HastaKaydi) {
  const { kalan, toplamOdeme } = hastaBorcu(depo, hasta.id)
  const taksitler = hastaTaksitleri(depo, hasta.id)
  const { buAyPlanliKalan, gecmisVadeliKalan } = planKalanlari({ taksitler }, buAy(hasta.subeId))
  // The sign is turned round: 300 still owed becomes -300, and 50 paid too much becomes 50.
  // Subtracting from 0 keeps a settled account at 0, where negating would give -0. The instalment
  // date is that of the first open one with something left to collect, and is given only if this
  // month has an amount outstanding.
  return {
    borc: 0 - kalan,
    borclu: kalan > 0,
    odenen: toplamOdeme,
    romBuAyBekleyen: buAyPlanliKalan,
    romTarih: buAyPlanliKalan ? (taksitler.find((t) => acikMi(t) && alinacak(t) > 0)?.tarih ?? null) : null,
    romGecmis: gecmisVadeliKalan,
    sonOdemeTarih: sonOdemeGunu(depo),
  }
}
function labOzeti({ olculer }: Depo) {
  // Takes the last order in the list that is not yet through. Its date is that of the last stage
  // that has one, or else that of the order itself.
  const olcu = olculer.findLast((o) => !sonMu(o.durum))
  return {
    labAktif: !!olcu,
    labAsama: olcu?.durum ?? null,
    labSonTarih: gunMetni(olcu?.asamalar.findLast((a) => a.tarih)?.tarih ?? olcu?.tarih) || null,
    olcuTakildi: takildiOzeti(olculer),
  }
}
/** Calls that were agreed on bring nobody to the clinic. */
function randevuOzeti({ randevular }: Depo) {
  // Read once, so that the next and the last appointment are split at the same moment. One that
  // starts exactly now counts as past.
  const simdi = simdiMetni()
  const sirali = randevular
    .filter((r) => r.randevuTipi !== 'ARAMA')
    .sort((a, b) => a.baslamaTarih.localeCompare(b.baslamaTarih))
  const gelecek = sirali.find((r) => r.baslamaTarih > simdi)
  return {
    gelecekRandevu: gelecek?.baslamaTarih.slice(0, 16) ?? null,
    gelecekRandevuTip: gelecek?.randevuTipi ?? null,
    sonRandevu: sirali.findLast((r) => r.baslamaTarih <= simdi)?.baslamaTarih.slice(0, 16) ?? null,
    randevusuz: !gelecek,
  }
}

/** `depo` holds the records of this patient alone. */
function satirYap(depo: Depo, hasta: HastaKaydi, plan: PlanKaydi, etiketler: HastaEtiketi[]): OnayliHastaSatir {
  const { tutar, tedaviOzet } = kalemOzeti(depo, depo.tedaviler)
  // 1 means finished and 0 under way; any other value is shown as not started. A finished patient
  // has no idle days. For the others they run from the last visit, or from the approval of the
  // plan if there was none.
  const { tedaviSureciDurumu: surec } = tedaviSureci(depo, hasta.id)
  const soz = guncelBitim(depo, hasta.id)
  return {
    etiketler,
    ...hastaKimligi(depo, hasta, plan),
    durumStr: surec === 1 ? 'Bitti' : surec === 0 ? 'Devam' : 'Başlamadı',
    planOnayTarih: plan.onaylamaTarih,
    // As the debt, the price is that of all approved treatments.
    planUcret: tutar,
    tedaviOzet,
    durmusGun: surec === 1 ? 0 : (gunFarki(sonGelis(depo) ?? plan.onaylamaTarih, bugun()) ?? 0),
    ...paraOzeti(depo, hasta),
    sonImplantTarih: sonuncu(depo.implantEslesmeler.filter(takiliMi).map((e) => e.tarih)),
    ...labOzeti(depo),
    ...randevuOzeti(depo),
    bitim: soz ? bitimYaniti(depo, soz) : null,
    ...hastaNotOzeti(depo, hasta.id),
    ...onayliAnketOzeti(depo, hasta.id),
    ...hastaGorevOzeti(depo, hasta.id),
  }
}

/** The patients of a branch whose treatment plan is approved. */
export function onayliRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/htb/onayli/list', async (c) => {
    rolGerekli(c, (rol) => onayliMi(rol) || doktorMu(rol))
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    // Doctors plan for their own patients.
    const hekimId = doktorMu(c.get('rol')) ? c.get('kullanici').doktorId : null
    const kendiDeposu = hastaDepolari(depo)
    const hastalar = depo.hastalar.filter((h) => h.subeId === subeId && !h.silindi)
    // Labels are fetched for the whole branch in one call rather than patient by patient.
    const etiketler = hastaEtiketleri(
      depo,
      hastalar.map((h) => h.id),
    )
    return c.json(
      hastalar.flatMap((hasta) => {
        const kendi = kendiDeposu(hasta.id)
        const plan = onayliPlan(kendi, hasta.id)
        return plan && (hekimId === null || plan.doktorId === hekimId)
          ? satirYap(kendi, hasta, plan, etiketler[hasta.id] ?? [])
          : []
      }),
    )
  })

  app.post('/api/v2/htb/onayli/tedaviyi-bitir', async (c) => {
    rolGerekli(c, onayliMi)
    const govde = await govdeOku(c)
    const subeId = subeGerekli(c, rakam(govde.subeId))
    // A set, so an id sent twice counts once in the number of those skipped.
    const istenen = new Set(idListesi(govde.hastaIds))
    // Built from the request and later given each patient's present treatment summary and last
    // payment date. Where it says no, the patient is skipped instead of being finished on outdated
    // figures.
    const ayni = gorulduguGibi(govde)
    const kendiDeposu = hastaDepolari(depo)
    let basarili = 0
    for (const { id } of depo.hastalar.filter((h) => istenen.has(h.id) && h.subeId === subeId && !h.silindi)) {
      const kendi = kendiDeposu(id)
      const sonOdeme = sonOdemeGunu(kendi)
      // The last payment's day is handed on as the finishing date, so a patient without any
      // payment can't be finished.
      if (!sonOdeme || !kendi.tedaviler.length) continue
      if (!ayni({ id, tedaviOzet: kalemOzeti(depo, kendi.tedaviler).tedaviOzet, sonOdemeTarih: sonOdeme })) continue
      const kalanlar = kendi.tedaviler.filter((t) => t.islemDurum !== 'C')
      try {
        hizliBitir(depo, kalanlar, sonOdeme)
      } catch (hata) {
        // One who can't be finished must not hide that those before him were.
        if (hata instanceof Red) continue
        throw hata
      }
      basarili++
    }
    // Skipped covers every reason alike. Of five ids, one from another branch, one without a
    // payment and one refused by hizliBitir give basarili 2 and atlanan 3.
    return c.json({ basarili, atlanan: istenen.size - basarili })
  })
  return app
}
