/*
 * Works out what one doctor has earned at a branch in a period and lists the payments and implant
 * matches behind it. The routes take doctor and period from `hekimDonemi`; `hekimKasasi` and
 * `implantlar` then select the records, and `hakedisHesapla` turns them into one of two results.
 * Method 1 adds up a share per treatment type, method 2 takes a share of the turnover and settles
 * implant fees between doctors. Shares follow the agreement of the day of each payment, so a
 * change within the period touches only the payments it applies to. The records are only read.
 */
import { Hono } from 'hono'
import type { EslesenImplant, Hakedis } from '../../src/clinic/finans/types'
import type { TedaviTipi } from '../../src/payments/types'
import { kurusa } from '../../src/shared/bicim'
import { topla, paraTopla } from '../../src/shared/liste/liste'
import { doktorAdi } from '../cekirdek'
import { aralikta, govdeOku, kayitGunu } from '../girdi'
import { subeninki } from '../kayitSahibi'
import type { Ortam } from '../kimlik'
import { donemKalemleri } from '../management/anlasma'
import { hesapGunu } from '../payments/borc'
import type { OdemeKaydi } from '../payments/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { implantDurumAdlari } from '../treatment/implant'
import type { ImplantEslesmeKaydi } from '../treatment/tablolar'
import { blokedeOdeme, finansOdemesi, sonOdenenBasta, type Donem } from './finans'
import { hakedisYontemi, hekimAnlasmasi, oGunkuAnlasma } from './gider'
import { hekimDonemi } from './hekimGider'
import { kasa } from './kasa'

/** A branch's money of the period, as far as it is credited to one doctor. */
function hekimKasasi(depo: Depo, { subeId, bas, bit }: Donem, doktorId: number) {
  const { odemeler, blokedeler } = kasa(depo, subeId, bas, bit)
  return {
    odemeler: odemeler.filter((o) => o.doktorId === doktorId),
    blokedeler: blokedeler.filter((o) => o.doktorId === doktorId),
  }
}
/**
 * Holds the matches of all doctors, since `hakedisHesapla` needs those where the doctor is
 * `baglayanHekimId` as well as those where the doctor is `doktorId`. Callers narrow it themselves.
 */
function implantlar(depo: Depo, donem: Donem) {
  const kendi = subeninki(depo, donem.subeId)
  return depo.implantEslesmeler.filter((e) => kendi(e) && aralikta(e.tarih, donem))
}

function hakedisHesapla(depo: Depo, donem: Donem, doktorId: number): Hakedis {
  const { odemeler } = hekimKasasi(depo, donem, doktorId)
  type Anlasma = ReturnType<typeof hekimAnlasmasi>
  const ciroPayi = (anlasma: Anlasma) => anlasma?.ciroYuzde ?? 0
  // The `!` relies on `kasa` putting only payments with an account day into `odemeler`; those
  // still held come separately as `blokedeler`.
  const anlasmasi = (o: OdemeKaydi) => oGunkuAnlasma(depo, doktorId, hesapGunu(o)!)
  // The agreement of the last day is added so that a period without payments still shows a
  // percentage. Payments at 30 and 35 leave two values and thus no single percentage; a day
  // without an agreement counts as 0.
  const yuzdeler = new Set([oGunkuAnlasma(depo, doktorId, donem.bit), ...odemeler.map(anlasmasi)].map(ciroPayi))
  /** A period in which it was changed has none. */
  const yuzde = yuzdeler.size > 1 ? undefined : [...yuzdeler][0]
  const ciro = (tip: TedaviTipi) =>
    paraTopla(
      odemeler.filter((o) => o.tedaviTip === tip),
      (o) => o.miktar,
    )
  // Weighs each payment by its own day's rate: 1000 at 30 and 1000 at 40 give 300 + 400 = 700.
  // Applying one rate to the sum would be wrong after a change of agreement.
  const payi = (tipler: readonly TedaviTipi[], orani = ciroPayi) =>
    paraTopla(
      odemeler.filter((o) => tipler.includes(o.tedaviTip)),
      (o) => (o.miktar * orani(anlasmasi(o))) / 100,
    )
  const donemdekiler = implantlar(depo, donem)
  const kendiHastalari = donemdekiler.filter((e) => e.baglayanHekimId === doktorId)
  const ortak = {
    tedaviCiro: ciro(2),
    implantCiro: ciro(1),
    ortodontiCiro: ciro(3),
    implantSay: kendiHastalari.length,
  }

  // The method is read once, as of the last day, and holds for the whole period, unlike the
  // percentages, which are looked up per payment.
  if (hakedisYontemi(depo, doktorId, donem.subeId, donem.bit) === 1) {
    const tedaviHakedis = payi([2])
    const implantHakedis = payi([1])
    // An orthodontic rate of 0 is kept as it is; only a missing one falls back to the general
    // percentage.
    const ortoHakedis = payi([3], (anlasma) => anlasma?.ortodontiYuzde ?? ciroPayi(anlasma))
    return {
      yontem: 1,
      ...ortak,
      tedaviHakedis,
      implantHakedis,
      ortoHakedis,
      ciroYuzde: yuzde,
      toplamHakedis: kurusa(tedaviHakedis + implantHakedis + ortoHakedis),
    }
  }
  // The `doktorId` here is the one on the match and hides the outer one, so the fee comes from
  // that doctor's agreement on the day of the match. What one doctor owes for a match is therefore
  // the same amount that the other gains. Without an agreement or a unit price it is 0.
  const cerrahUcreti = ({ doktorId, tarih }: ImplantEslesmeKaydi) =>
    oGunkuAnlasma(depo, doktorId, kayitGunu(tarih))?.implantBirimFiyat ?? 0
  // A match that names no `doktorId` costs nothing, and neither does one that the doctor did for
  // an own patient.
  const disCerrahinkiler = kendiHastalari.filter((e) => e.doktorId !== null && e.doktorId !== doktorId)
  const taktiklari = donemdekiler.filter((e) => e.doktorId === doktorId)
  const implantCerrahBorcu = topla(disCerrahinkiler, cerrahUcreti)
  // Own patients are left out of the gain, though `implantCerrahSay` below counts them too: with
  // five matches, two of them on own patients, the count is 5 and three are paid.
  const implantCerrahDisKazanimi = topla(
    taktiklari.filter((e) => e.baglayanHekimId !== doktorId),
    cerrahUcreti,
  )
  // With a share of 3000, a gain of 1000 and a debt of 800 the total is 3200. A debt larger than
  // the other two together makes it negative.
  return {
    yontem: 2,
    ...ortak,
    implantCerrahBorcu,
    implantCerrahSay: taktiklari.length,
    implantYapilmayanCerrahSay: disCerrahinkiler.length,
    hakedisHesapYuzdesi: yuzde,
    implantCerrahDisKazanimi,
    hedefAnlasma: hekimAnlasmasi(depo, doktorId)?.hedefAnlasma ?? 0,
    gerceklesenAnlasma: gerceklesenAnlasma(depo, donem, doktorId),
    toplamHakedis: kurusa(payi([1, 2]) + implantCerrahDisKazanimi - implantCerrahBorcu),
  }
}
/** What the doctor's patients approved in the period. */
function gerceklesenAnlasma(depo: Depo, donem: Donem, doktorId: number) {
  // Counts the fees agreed on, whether or not they have been paid; it is shown beside
  // `hedefAnlasma` and doesn't enter the total.
  const onaylanan = donemKalemleri(depo, [donem.subeId], donem).filter((k) => k.onayli && k.doktorId === doktorId)
  return paraTopla(onaylanan, (k) => k.ucret)
}

/** What the signed-in doctor has earned at a branch in a period. */
export function hakedisRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.post('/api/v2/klinik/hekim-hakedis/odeme-list', async (c) => {
    const { doktorId, ...donem } = hekimDonemi(c, depo, await govdeOku(c))
    const { odemeler, blokedeler } = hekimKasasi(depo, donem, doktorId)
    return c.json({
      liste: odemeler.map((o) => finansOdemesi(depo, o)).sort(sonOdenenBasta),
      blokedeListe: blokedeler.map((o) => blokedeOdeme(depo, o)),
      // Doctors count in net amounts throughout.
      blokedeToplam: paraTopla(blokedeler, (o) => o.miktar),
    })
  })
  app.post('/api/v2/klinik/hekim-hakedis/hakedis', async (c) => {
    const { doktorId, ...donem } = hekimDonemi(c, depo, await govdeOku(c))
    return c.json(hakedisHesapla(depo, donem, doktorId))
  })
  app.post('/api/v2/klinik/hekim-hakedis/implant-eslestirme-list', async (c) => {
    const { doktorId, ...donem } = hekimDonemi(c, depo, await govdeOku(c))
    // The same condition as for `implantSay` in `hakedisHesapla`, so the list and that count agree
    // for the same period.
    const eslesmeler = implantlar(depo, donem).filter((e) => e.baglayanHekimId === doktorId)
    return c.json(
      eslesmeler
        .sort((a, b) => b.tarih.localeCompare(a.tarih))
        .map((e): EslesenImplant => {
          // A match needs both its stock item and its patient to be on record; if either were
          // missing, the whole list would fail.
          const { markaAd, modelAd, boy, cap } = bul(depo.implantStok, e.implantId)!
          const hasta = bul(depo.hastalar, e.hastaId)!
          return {
            id: e.id,
            tarih: e.tarih,
            hastaAdSoyad: `${hasta.ad} ${hasta.soyad}`,
            disNo: e.disNo,
            doktorAdSoyad: doktorAdi(depo, e.doktorId),
            markaAd,
            modelAd,
            boy,
            cap,
            durum: e.durum,
            durumAd: implantDurumAdlari[e.durum],
          }
        }),
    )
  })
  return app
}
