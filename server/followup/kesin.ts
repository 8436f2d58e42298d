/*
 * Serves two views of a branch over a period: a list of patients with undecided plans, and a
 * summary of what was agreed and what was not. Both requests go through the same check of role,
 * branch and dates before any record is read. The list narrows the shared store to one patient at
 * a time and builds each row from that, while the summary works on the plan items of the whole
 * branch and turns to single patients only for their payments.
 */
import { Hono } from 'hono'
import { bolumdeMi } from '../../src/followup/bolumler'
import type { KesinlesmemisOzet, KesinlesmemisSatir } from '../../src/followup/kesin/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { topla } from '../../src/shared/liste/liste'
import { bugun, gunFarki } from '../../src/shared/tarih'
import { baslayanMi } from '../clinic/rapor'
import { subeOranlari, subeRakamlari } from '../clinic/subeRakamlari'
import { aralikOku, govdeOku, rakam, type Aralik } from '../girdi'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { donemKalemleri } from '../management/anlasma'
import { hastaDepolari } from '../patient/dizin'
import { borcTipi, hastaBorcu } from '../payments/borc'
import type { Depo } from '../store'
import { kararsizPlanlar, planinDurumu, planKalemleri, sonGorusme } from '../treatment/planKaydi'
import { hastaGorevOzeti, hastaKimligi, hastaNotOzeti, kalemOzeti, kesinAnketOzeti, planTakibi } from './ozet'

/**
 * Note types whose declarations count as the call centre's. A declaration on a note of any other
 * type counts as the clinic's.
 */
const CRM_NOTLARI = [13, 18]
/** The latest word of the call centre and of the clinic on whether the patient is still asked. */
function beyanlar({ denetimNotlari }: Depo) {
  // Dates are compared as text, and of two notes with the same createDate the later one in the
  // list wins. Notes without a takipTipi declare nothing and are passed over, so an ordinary note
  // never hides an earlier declaration.
  const sonBeyan = (crm: boolean) =>
    denetimNotlari
      .filter((n) => n.takipTipi && CRM_NOTLARI.includes(n.noteType) === crm)
      .reduce<(typeof denetimNotlari)[number] | null>((a, b) => (a && a.createDate > b.createDate ? a : b), null)
  const [crm, klinik] = [sonBeyan(true), sonBeyan(false)]
  return {
    takipTipi: crm?.takipTipi ?? null,
    takipSonrakiTarih: crm?.sonrakiTarih ?? null,
    klinikTakipTipi: klinik?.takipTipi ?? null,
    klinikTakipSonrakiTarih: klinik?.sonrakiTarih ?? null,
  }
}

const kararsizKalemler = (depo: Depo) =>
  depo.planlar.filter((p) => planinDurumu(p) === 'K').flatMap((p) => planKalemleri(depo, p))

/** The branch's patients whose undecided plan was talked about in the period, each with a store of his own records. */
function kararsizlar(depo: Depo, subeId: number, aralik: Aralik) {
  const kendiDeposu = hastaDepolari(depo)
  return depo.hastalar.flatMap((hasta) => {
    if (hasta.subeId !== subeId || hasta.silindi) return []
    const kendi = kendiDeposu(hasta.id)
    const planlar = kararsizPlanlar(kendi, hasta.id)
    // The date is taken over all undecided plans of the patient, but the row shows only the first
    // of them. A patient without a talk in the period is left out.
    const gorusmeTarih = sonGorusme(planlar, aralik)
    return gorusmeTarih ? [{ hasta, plan: planlar[0], gorusmeTarih, kendi }] : []
  })
}

function satirYap({ hasta, plan, gorusmeTarih, kendi }: ReturnType<typeof kararsizlar>[number]): KesinlesmemisSatir {
  // The price and the groups cover the items of every plan in state K, not just those of the plan
  // shown in the row.
  const { tutar, tedaviOzet, gruplar } = kalemOzeti(kendi, kararsizKalemler(kendi))
  return {
    gorusmeTarih,
    ...hastaKimligi(kendi, hasta, plan),
    ...planTakibi(plan),
    sogumaGun: gunFarki(gorusmeTarih, bugun()),
    planUcret: tutar,
    onaylanmisUcret: topla(kendi.tedaviler, (t) => t.ucret),
    tedaviOzet,
    tedaviGruplar: gruplar,
    ...beyanlar(kendi),
    ...kesinAnketOzeti(kendi, hasta.id),
    ...hastaNotOzeti(kendi, hasta.id),
    ...hastaGorevOzeti(kendi, hasta.id),
  }
}

function ozetYap(depo: Depo, subeId: number, aralik: Aralik): KesinlesmemisOzet {
  // The same figures as the clinic's own targets and the management show.
  const rakamlar = subeRakamlari(depo, subeId, aralik)
  // The type is worked out once per item here, because the filters below ask for it repeatedly.
  const kalemler = donemKalemleri(depo, [subeId], aralik).map((k) => ({ ...k, tip: borcTipi(depo, k) }))
  const tutar = (uygun: (k: (typeof kalemler)[number]) => boolean) => paraTopla(kalemler.filter(uygun), (k) => k.ucret)
  const kendiDeposu = hastaDepolari(depo)
  // A patient with three approved items in the period must count once, or his debt and payments
  // would be added three times. His totals are asked for without the period, so they are not
  // limited to it.
  const anlasanlar = [...new Set(kalemler.flatMap((k) => (k.onayli ? k.hasta.id : [])))].map((id) => {
    const { toplamBorc, toplamOdeme } = hastaBorcu(kendiDeposu(id), id)
    return { id, onayliPlanUcret: toplamBorc, odenen: toplamOdeme }
  })
  const anlasilan = paraTopla(anlasanlar, (h) => h.onayliPlanUcret)
  const azOdeyenler = new Set(anlasanlar.flatMap((h) => (baslayanMi(h) ? [] : h.id)))
  // The collection rate is null when nothing was agreed, which avoids dividing by zero; 2,500 paid
  // of 10,000 agreed gives 25. Items not approved are split by type: 2 for treatments, 1 for
  // implants, 3 for orthodontics.
  return {
    iceriGirenTedavi: rakamlar.iceriGirenMiktar,
    anlasmaTedavi: rakamlar.anlasmaMiktar,
    anlasmaOrani: subeOranlari(rakamlar).anlasmaOran,
    // A part of the agreement beside it, which leaves orthodontics out.
    griTedaviToplam: tutar((k) => k.onayli && k.tip !== 3 && azOdeyenler.has(k.hasta.id)),
    anlasmaTahsilatOrani: anlasilan ? (paraTopla(anlasanlar, (h) => h.odenen) / anlasilan) * 100 : null,
    kesinlesmemisTedavi: rakamlar.kesinlesmemisMiktar,
    kesinlesmemisTedaviKalem: tutar((k) => !k.onayli && k.tip === 2),
    kesinlesmemisImplant: tutar((k) => !k.onayli && k.tip === 1),
    kesinlesmemisOrtodonti: tutar((k) => !k.onayli && k.tip === 3),
  }
}

/** Patients who have heard the price and not agreed. */
export function kesinRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/htb/kesinlesmemis')
  // The role is checked before the body is read, and the branch before the dates. Both routes need
  // this result, so neither can reach the records unchecked.
  async function donemOku(c: Baglam) {
    rolGerekli(c, (rol) => bolumdeMi(rol, ['KESIN']))
    const { subeId, basTar, bitTar } = await govdeOku(c)
    return { subeId: subeGerekli(c, rakam(subeId)), aralik: aralikOku(basTar, bitTar) }
  }
  app.post('/list', async (c) => {
    const { subeId, aralik } = await donemOku(c)
    return c.json(kararsizlar(depo, subeId, aralik).map(satirYap))
  })
  app.post('/ozet', async (c) => {
    const { subeId, aralik } = await donemOku(c)
    return c.json(ozetYap(depo, subeId, aralik))
  })
  return app
}
