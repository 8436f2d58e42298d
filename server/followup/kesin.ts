import { Hono } from 'hono'
import { bolumdeMi } from '../../src/followup/bolumler'
import type { KesinlesmemisOzet, KesinlesmemisSatir } from '../../src/followup/kesin/types'
import { paraTopla } from '../../src/payments/taksit'
import { topla } from '../../src/shared/liste'
import { bugun, gunFarki } from '../../src/shared/tarih'
import { baslayanMi } from '../clinic/rapor'
import { subeOranlari, subeRakamlari } from '../clinic/subeRakamlari'
import { aralikOku, aralikta, govdeOku, rakam, type Aralik } from '../girdi'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { donemKalemleri } from '../management/anlasma'
import { hastaDepolari } from '../patient/dizin'
import { borcTipi, hastaBorcu } from '../payments/borc'
import type { Depo } from '../store'
import { kararsizPlanlar, planinDurumu, planKalemleri, sonGorusme } from '../treatment/planKaydi'
import { hastaGorevOzeti, hastaKimligi, hastaNotOzeti, kalemOzeti, kesinAnketOzeti, planTakibi } from './ozet'

const CRM_NOTLARI = [13, 18]
/** The latest word of the call centre and of the clinic on whether the patient is still asked. */
function beyanlar({ denetimNotlari }: Depo) {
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
    const gorusmeTarih = sonGorusme(planlar, aralik)
    return gorusmeTarih ? [{ hasta, plan: planlar[0], gorusmeTarih, kendi }] : []
  })
}

function satirYap({ hasta, plan, gorusmeTarih, kendi }: ReturnType<typeof kararsizlar>[number]): KesinlesmemisSatir {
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

/** What those who agreed in the period owe for it, and how much of that they have paid. */
function anlasanlar(depo: Depo, subeId: number, aralik: Aralik) {
  const subedekiler = new Set(depo.hastalar.filter((h) => h.subeId === subeId && !h.silindi).map((h) => h.id))
  const onaylananlar = depo.planlar.filter((p) => p.durum === 'O' && aralikta(p.onaylamaTarih, aralik))
  const kendiDeposu = hastaDepolari(depo)
  return [...new Set(onaylananlar.map((p) => p.hastaId))]
    .filter((id) => subedekiler.has(id))
    .map((id) => {
      const { toplamBorc, toplamOdeme } = hastaBorcu(kendiDeposu(id), id)
      return { onayliPlanUcret: toplamBorc, odenen: toplamOdeme }
    })
}

function ozetYap(depo: Depo, subeId: number, aralik: Aralik): KesinlesmemisOzet {
  // The same figures as the clinic's own targets and the management show.
  const rakamlar = subeRakamlari(depo, subeId, aralik)
  const anlasan = anlasanlar(depo, subeId, aralik)
  const anlasilan = topla(anlasan, (h) => h.onayliPlanUcret)
  const bekleyenler = donemKalemleri(depo, [subeId], aralik).filter((k) => !k.onayli)
  const [implant, tedavi, ortodonti] = ([1, 2, 3] as const).map((tip) =>
    paraTopla(
      bekleyenler.filter((k) => borcTipi(depo, k) === tip),
      (k) => k.ucret,
    ),
  )
  return {
    iceriGirenTedavi: rakamlar.iceriGirenMiktar,
    anlasmaTedavi: rakamlar.anlasmaMiktar,
    anlasmaOrani: subeOranlari(rakamlar).anlasmaOran,
    griTedaviToplam: topla(
      anlasan.filter((h) => !baslayanMi(h)),
      (h) => h.onayliPlanUcret,
    ),
    anlasmaTahsilatOrani: anlasilan ? (topla(anlasan, (h) => h.odenen) / anlasilan) * 100 : null,
    kesinlesmemisTedavi: rakamlar.kesinlesmemisMiktar,
    kesinlesmemisTedaviKalem: tedavi,
    kesinlesmemisImplant: implant,
    kesinlesmemisOrtodonti: ortodonti,
  }
}

/** Patients who have heard the price and not agreed. */
export function kesinRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/htb/kesinlesmemis')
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
