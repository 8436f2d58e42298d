/*
 * Builds a table of doctors with agreements, collections, finished treatments, implants and debts
 * side by side. Each source is first broken into credits of one shape: which figure, which doctor,
 * which patient, how much. The credits are then filtered by doctor and summed into a row, and the
 * total row is made by the same function from all credits. A new figure therefore needs a new kind
 * of credit and a line that sums it. Remarks come last, as they read the finished row.
 */
import { Hono } from 'hono'
import type { HekimAnalizi, HekimAnalizSatiri } from '../../src/management/analiz/hekim/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { kurusa } from '../../src/shared/bicim'
import { tarihGoster } from '../../src/shared/tarih'
import { takiliMi } from '../../src/treatment/implant/implant'
import { doktorAdi } from '../cekirdek'
import { blokajdakiler, kasa } from '../clinic/kasa'
import { yuzde } from '../clinic/subeRakamlari'
import { aralikOku, aralikta, govdeOku, type Aralik } from '../girdi'
import { bitisSubesi, kayitSubesi } from '../kayitSahibi'
import type { Ortam } from '../kimlik'
import { hastaDepolari } from '../patient/dizin'
import { borcTipi, hastaBorcu, odenenTutar } from '../payments/borc'
import type { Depo } from '../store'
import { hekimYorumlari } from './analizYorum'
import { donemKalemleri } from './anlasma'
import { istenenSubeler } from './yetki'

/**
 * The four names on agreements are put together from parts in `paylar` and matched by their
 * endings in `satirYap`, so renaming one touches both.
 */
type Kalem =
  | 'crmOnay'
  | 'direktOnay'
  | 'crmKesinlesmemis'
  | 'direktKesinlesmemis'
  | 'ciro'
  | 'blokede'
  | 'donemBorc'
  | 'baglananImplant'
  | 'takilanImplant'
  | 'bakiye'
/** An amount or a number that is credited to a doctor. */
interface Pay {
  kalem: Kalem
  /**
   * Null where no doctor is recorded.
   */
  hekimId: number | null
  /**
   * Lets patients be counted once, however many credits they have.
   */
  hastaId: number
  /**
   * Money, except for the two implant kinds, where each record counts as 1.
   */
  miktar: number
}

/**
 * Brings records of different tables to one shape. A missing doctor and a null one both become
 * null, so they share a row.
 */
const pay = (kalem: Kalem, kayit: { hastaId: number; doktorId?: number | null }, miktar: number): Pay => ({
  kalem,
  hekimId: kayit.doktorId ?? null,
  hastaId: kayit.hastaId,
  miktar,
})

/**
 * Collects the credits of all sources. Each source has its own filter, because the branch a record
 * belongs to and the date it counts by differ from one table to the next.
 */
function paylar(depo: Depo, subeIdler: readonly number[], aralik: Aralik): Pay[] {
  const kendi = hastaDepolari(depo)
  // Needed for the open balances alone, which follow the patient's branch.
  const hastalar = new Set(depo.hastalar.filter((h) => subeIdler.includes(h.subeId) && !h.silindi).map((h) => h.id))
  const subesi = kayitSubesi(depo)
  const bittigiSube = bitisSubesi(depo)
  const buradaMi = (kayit: Parameters<typeof subesi>[0]) => subeIdler.includes(subesi(kayit))
  const anlasma = donemKalemleri(depo, subeIdler, aralik).map((k) => ({ ...k, hastaId: k.hasta.id }))
  // The kind of an agreement is composed of two flags: `crm` true and `onayli` false give
  // `crmKesinlesmemis`. An approved line with debt type 1 is credited a second time, as one
  // implant. Blocked money and balances take no period; they tell how things stand at the time of
  // the request.
  return [
    ...anlasma.map((k) => pay(`${k.crm ? 'crm' : 'direkt'}${k.onayli ? 'Onay' : 'Kesinlesmemis'}`, k, k.ucret)),
    ...anlasma.filter((k) => k.onayli && borcTipi(depo, k) === 1).map((k) => pay('baglananImplant', k, 1)),
    ...depo.implantEslesmeler
      .filter((e) => buradaMi(e) && takiliMi(e) && aralikta(e.tarih, aralik))
      .map((e) => pay('takilanImplant', { ...e, doktorId: e.baglayanHekimId }, 1)),
    ...subeIdler.flatMap((id) => kasa(depo, id, aralik.bas, aralik.bit).odemeler).map((o) => pay('ciro', o, o.miktar)),
    ...subeIdler.flatMap((id) => blokajdakiler(depo, id).odemeler).map((o) => pay('blokede', o, odenenTutar(o))),
    ...depo.tedaviler
      .filter((t) => t.islemDurum === 'C' && aralikta(t.bitisTarihi, aralik) && subeIdler.includes(bittigiSube(t)))
      .map((t) => pay('donemBorc', t, t.ucret)),
    ...[...hastalar].flatMap((hastaId) =>
      hastaBorcu(kendi(hastaId), hastaId).hekimKirilim.map((k) => pay('bakiye', { ...k, hastaId }, k.kalan)),
    ),
  ]
}

function satirYap(doktorId: number | null, hekim: string, paylari: readonly Pay[]): HekimAnalizSatiri {
  const tutar = (kalem: Kalem) =>
    paraTopla(
      paylari.filter((p) => p.kalem === kalem),
      (p) => p.miktar,
    )
  // Counts patients, not credits: three approved lines of one patient count once. The pattern is
  // tested on the kind's name, so /Onay$/ takes in both `crmOnay` and `direktOnay`.
  const hastaSayisi = (kalemi: RegExp) =>
    new Set(paylari.filter((p) => kalemi.test(p.kalem)).map((p) => p.hastaId)).size
  const [crmOnay, direktOnay, crmKalan, direktKalan] = [
    tutar('crmOnay'),
    tutar('direktOnay'),
    tutar('crmKesinlesmemis'),
    tutar('direktKesinlesmemis'),
  ]
  const onay = kurusa(crmOnay + direktOnay)
  const kesinlesmemis = kurusa(crmKalan + direktKalan)
  // The average is spread over patients who approved something, not over everyone seen. Approvals
  // of 90,000 by 3 patients give 30,000; with no such patient the result is null instead of a
  // division by zero.
  const onaylayan = hastaSayisi(/Onay$/)
  const [ciro, donemBorc] = [tutar('ciro'), tutar('donemBorc')]
  return {
    doktorId,
    hekim,
    gorusulenHasta: hastaSayisi(/Onay$|Kesinlesmemis$/),
    onay,
    kesinlesmemis,
    kabulOran: yuzde(onay, onay + kesinlesmemis),
    hastaBasi: onaylayan ? kurusa(onay / onaylayan) : null,
    crmOnay,
    crmPayi: yuzde(crmOnay, onay),
    crmKabulOran: yuzde(crmOnay, crmOnay + crmKalan),
    direktKabulOran: yuzde(direktOnay, direktOnay + direktKalan),
    ciro,
    blokede: tutar('blokede'),
    donemBorc,
    ciroUretimOran: yuzde(ciro, donemBorc),
    baglananImplant: tutar('baglananImplant'),
    takilanImplant: tutar('takilanImplant'),
    bakiye: tutar('bakiye'),
    yorumlar: [],
  }
}

/** The branches' figures by doctor: those who work there, and whoever else something is credited to. */
function hekimAnalizi(depo: Depo, subeIdler: readonly number[], aralik: Aralik): HekimAnalizi {
  // Credits to a doctor who isn't in the table join those without a doctor. Otherwise each unknown
  // id would get a nameless row of its own.
  const hepsi = paylar(depo, subeIdler, aralik).map((p) => ({
    ...p,
    hekimId: depo.doktorlar.some((d) => d.id === p.hekimId) ? p.hekimId : null,
  }))
  const calisanlar = depo.doktorlar.filter((d) => d.aktif && d.subeIdler.some((id) => subeIdler.includes(id)))
  // Active doctors of the branches get a row even with nothing to their name. Anyone else,
  // including null for no doctor, needs a credit other than zero.
  const hekimler = new Set([...calisanlar.map((d) => d.id), ...hepsi.filter((p) => p.miktar).map((p) => p.hekimId)])
  // The total is made from the credits and not from the rows, so a patient seen by two doctors
  // counts once in it, although both rows count that patient.
  return {
    basTar: tarihGoster(aralik.bas),
    bitTar: tarihGoster(aralik.bit),
    subeSayisi: subeIdler.length,
    satirlar: [...hekimler].map((id) => {
      const satir = satirYap(
        id,
        doktorAdi(depo, id) || 'Hekim belirtilmemiş',
        hepsi.filter((p) => p.hekimId === id),
      )
      return { ...satir, yorumlar: hekimYorumlari(satir) }
    }),
    toplam: satirYap(null, 'TOPLAM', hepsi),
  }
}

export function analizHekimRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/ceo/hekim/analiz', async (c) => {
    const govde = await govdeOku(c)
    return c.json(hekimAnalizi(depo, istenenSubeler(c, depo, govde), aralikOku(govde.basTar, govde.bitTar)))
  })
  return app
}
