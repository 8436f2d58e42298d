/*
 * Serves the patient report and closes treatments that were finished in fact but left open. A list
 * request checks role, branches and period, then builds one row per matching patient from a store
 * narrowed to that patient. The predicate chosen by `chip` judges the row together with those
 * records, and only rows that pass get their instalments. The closing route dates the work by the
 * last visit instead of today, using the same `sonGelis` that decides whether a patient belongs on
 * the closing list. Days and times are compared as text throughout, which relies on their
 * year-first form.
 */
import { Hono } from 'hono'
import { disBitirebilirMi } from '../../src/clinic/rapor/rapor'
import type { HastaPlanDurumu, RaporHastaSatir, RaporTaksit, RaporTedaviDurumu } from '../../src/clinic/types'
import type { PlanlananOdemeDurum } from '../../src/payments/types'
import { sirala, topla } from '../../src/shared/liste/liste'
import { icerir } from '../../src/shared/metin'
import { raporOkurMu } from '../../src/shared/oturum/roller'
import { ayEkle, bugun, gunMetni, simdiMetni, type Gun } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { aralikOku, aralikta, govdeOku, idListesi, metin, type Aralik } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, subelerGerekli, type Ortam } from '../kimlik'
import { hastaDepolari } from '../patient/dizin'
import { tedaviSureci } from '../patient/hasta'
import type { HastaKaydi } from '../patient/tablolar'
import { blokedeMi, hastaBorcu, hesapGunu, odenenTutar } from '../payments/borc'
import { hastaTaksitleri } from '../payments/taksitKaydi'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { kararsizPlanlar, planinDurumu, planYaniti, sonGorusme } from '../treatment/planKaydi'
import { hizliBitir } from '../treatment/seans'
import type { TedaviKaydi } from '../treatment/tablolar'
import { tedavilerGerekli } from '../treatment/tedavi'
import { vakaMi } from './gunSonuKontrol'

/**
 * Null, undefined and empty entries drop out, and the text sort leaves the latest at the end. A
 * plain day sorts before a time on that same day, so the two forms may be mixed.
 */
const sonuncu = (anlar: readonly (string | null | undefined)[]) => anlar.filter(Boolean).sort().at(-1) ?? null

/** Of the approved plans' price, in percent: who has paid less is not counted as a patient who has begun. */
const PRIM_ESIGI = 20

/** What the patient paid within the period, by the day it reached the clinic's account. */
function donemOdemeleri({ odemeler }: Depo, donem: Aralik) {
  // Received money is placed by `hesapGunu`, blocked money by `odemeTarihi`. The blocked sum is
  // therefore counted on its own and is no share of `buAyOdenen`.
  const gelen = odemeler.filter((o) => aralikta(hesapGunu(o), donem))
  return {
    buAyOdenen: topla(gelen, (o) => o.miktar),
    buAyKesinti: topla(gelen, (o) => o.kesintiMiktar),
    buAyBlokede: topla(
      odemeler.filter((o) => blokedeMi(o) && aralikta(o.odemeTarihi, donem)),
      odenenTutar,
    ),
  }
}

function disSayilari(tedaviler: readonly TedaviKaydi[]) {
  const disler = (liste: readonly TedaviKaydi[]) => new Set(liste.map((t) => t.disNo)).size
  // One open treatment makes the whole tooth unfinished, so finished teeth are all teeth less the
  // unfinished ones. With tooth 36 holding C and B and tooth 46 holding C, this gives one
  // unfinished, one finished and one in progress.
  const yarim = tedaviler.filter((t) => t.islemDurum !== 'C')
  return {
    yarimDisSayisi: disler(yarim),
    bitenDisSayisi: disler(tedaviler) - disler(yarim),
    devamEdenDisSayisi: disler(tedaviler.filter((t) => t.islemDurum === 'B')),
  }
}

/**
 * Typed as a full Record, so a new instalment status does not compile until it has a label here.
 */
const TAKSIT_DURUMLARI: Record<PlanlananOdemeDurum, string> = {
  0: 'Alındı',
  1: 'Bekleniyor',
  2: 'Fail',
  3: 'Gecikmiş',
  4: 'Aksiyon Gerekli',
  5: 'Devredildi',
  6: 'Taslak',
  7: 'Ertelendi',
  8: 'Kısmen',
}
const taksitler = (depo: Depo, hastaId: number): RaporTaksit[] =>
  hastaTaksitleri(depo, hastaId).map(({ id, tarih, miktar, gercekDurum, kalan }) => ({
    detayId: id,
    tarih,
    miktar,
    durum: gercekDurum,
    durumAd: TAKSIT_DURUMLARI[gercekDurum],
    kalan,
    blokedeMiktar: topla(
      depo.odemeler.filter((o) => blokedeMi(o) && o.odemePlaniDetayId === id),
      odenenTutar,
    ),
  }))

/** The last time the patient was at the clinic, by the appointments and by what was done. */
export const sonGelis = ({ randevular, islemler }: Depo): Gun | null =>
  sonuncu([
    ...randevular.filter((r) => r.durum === 'R').map((r) => gunMetni(r.baslamaTarih)),
    ...islemler.map((i) => i.tarih),
  ])

function sonRandevu({ randevular }: Depo) {
  const simdi = simdiMetni()
  // Calls are left out, as are appointments still to come. The latest of the rest is returned
  // whatever its status, but only if at least one of them is R; otherwise all three fields are
  // null. That condition also means `reduce` never meets an empty list, on which it would throw.
  const gecenler = randevular.filter((r) => r.baslamaTarih <= simdi && r.randevuTipi !== 'ARAMA')
  const son = gecenler.some((r) => r.durum === 'R')
    ? gecenler.reduce((a, b) => (b.baslamaTarih > a.baslamaTarih ? b : a))
    : undefined
  return {
    sonRandevuTarih: son?.baslamaTarih ?? null,
    sonRandevuDurum: son?.durum ?? null,
    sonRandevuAciklama: son?.aciklama ?? null,
  }
}

const tedaviDurumu = (durum: 0 | 1 | null): RaporTedaviDurumu =>
  durum === 1 ? 'BITTI' : durum === 0 ? 'BASLADI' : 'BASLAMADI'

type Satir = Omit<RaporHastaSatir, 'taksitler'>
/** `depo` holds the records of this patient alone. The instalments, which cost most, are only worked out for those listed. */
function satirYap(depo: Depo, hasta: HastaKaydi, donem: Aralik): Satir {
  const planlar = depo.planlar.map((p) => planYaniti(depo, p))
  const onayli = planlar.filter((p) => p.durum === 'O')
  const kararsizlar = kararsizPlanlar(depo, hasta.id)
  const kesinlesmemis = kararsizlar.at(0)
  // The order decides: one approved plan outweighs any number of unsettled ones, and PLANSIZ is
  // left for patients without a single plan.
  const planDurum: HastaPlanDurumu = onayli.length
    ? 'ONAYLI'
    : kesinlesmemis
      ? 'KESINLESMEMIS'
      : planlar.length
        ? 'DEGERLENDIRILMEMIS'
        : 'PLANSIZ'
  const borc = hastaBorcu(depo, hasta.id)
  // The doctor comes from the last approved plan, else the first unsettled one, else the last plan
  // of any status, else the examination. Only null and undefined pass on to the next source, so a
  // plan with `doktorId` 0 keeps 0.
  const hekimId = (onayli.at(-1) ?? kesinlesmemis ?? planlar.at(-1))?.doktorId ?? hasta.muayeneDoktorId
  return {
    id: hasta.id,
    ad: hasta.ad,
    soyad: hasta.soyad,
    protokolNo: hasta.protokolNo,
    telefon: hasta.telefon,
    hekimAd: doktorAdi(depo, hekimId),
    sorumluAd: kullaniciAdi(depo, hasta.sorumluId),
    subeAd: bul(depo.subeler, hasta.subeId)!.ad,
    kayitTarihi: hasta.tarih,
    planDurum,
    tedaviDurum: tedaviDurumu(tedaviSureci(depo, hasta.id).tedaviSureciDurumu),
    onayliPlanUcret: topla(onayli, (p) => p.toplamMiktar),
    kesinlesmemisPlanUcret: topla(
      planlar.filter((p) => p.durum === 'K'),
      (p) => p.toplamMiktar,
    ),
    tedaviUcret: borc.toplamBorc,
    odenen: borc.toplamOdeme,
    ...donemOdemeleri(depo, donem),
    kalanBorc: borc.kalan,
    ...sonRandevu(depo),
    ...disSayilari(depo.tedaviler),
    kesinlesmemisPlanId: kesinlesmemis?.id ?? null,
    klinikTakipDurumu: kesinlesmemis?.klinikTakipDurumu ?? null,
    klinikTakipNot: kesinlesmemis?.klinikTakipNot ?? null,
    crmTakipDurumu: kesinlesmemis?.crmTakipDurumu ?? null,
    crmTakipNot: kesinlesmemis?.crmTakipNot ?? null,
    denetimNotSayisi: depo.denetimNotlari.length,
    sonOnGorusmeTarihi: sonGorusme(kararsizlar),
    sonOnayTarihi: sonuncu(onayli.map((p) => p.onaylamaTarih)),
  }
}

/**
 * Treated in fact, but never closed: nothing owed, nothing planned, not seen for two months, and a tooth still open. Whoever
 * has just agreed and paid is only about to begin.
 */
function kapatilabilir(depo: Depo, { kalanBorc, yarimDisSayisi, sonOnayTarihi }: Satir) {
  // All four conditions must hold. A patient with neither a visit nor an approval yields the empty
  // string, which sorts before any day and so counts as long unseen. On 15 June the limit is 15
  // April: last seen on 14 April qualifies, on 15 April does not.
  const simdi = simdiMetni()
  return (
    Number(kalanBorc) <= 0 &&
    Number(yarimDisSayisi) > 0 &&
    !depo.randevular.some((r) => r.baslamaTarih > simdi) &&
    (sonuncu([sonGelis(depo), sonOnayTarihi]) ?? '') < ayEkle(bugun(), -2)
  )
}

type Secim = (satir: Satir, donem: Aralik, depo: Depo) => boolean
/**
 * Looks through the plans rather than at `sonOnayTarihi`, which keeps only the latest approval.
 * Somebody who approved in March and again in May is thus still found when March is asked for.
 */
const onaylandi: Secim = (_, donem, depo) =>
  depo.planlar.some((p) => planinDurumu(p) === 'O' && aralikta(p.onaylamaTarih, donem))
const kayitli: Secim = (s, donem) => aralikta(s.kayitTarihi, donem)
/**
 * The period plays no part here: these lists show where treatment stands now, whenever the plan
 * was approved.
 */
const tedavide =
  (durum: RaporTedaviDurumu): Secim =>
  (s) =>
    s.planDurum === 'ONAYLI' && s.tedaviDurum === durum

/** Which patients each list holds. */
const SECIMLER: Record<string, Secim> = {
  '': kayitli,
  YENI: kayitli,
  PLANSIZ: (s, donem, depo) => s.planDurum === 'PLANSIZ' && kayitli(s, donem, depo),
  ONAYLI: onaylandi,
  // Asks for a consultation within the period, whereas the row's `sonOnGorusmeTarihi` is worked
  // out without one.
  KESINLESMEMIS: (s, donem, depo) => !!sonGorusme(kararsizPlanlar(depo, s.id), donem),
  BORCLU: (s) => Number(s.kalanBorc) > 0,
  TEDAVI_BASLAMAMIS: tedavide('BASLAMADI'),
  TEDAVI_DEVAM: tedavide('BASLADI'),
  TEDAVI_BITEN: tedavide('BITTI'),
  BASLAYAN_BASLAMAYAN: onaylandi,
  SUREC_KAPATMA: (s, _, depo) => kapatilabilir(depo, s),
  // This list and the next take their rule from the end-of-day control's `vakaMi`, so a change
  // there changes them too.
  PLANSIZ_BORC: (s, _, depo) => vakaMi(depo, 'PLANSIZ_BORC', s),
  IMPLANT_ESLESMEDI: (s, _, depo) => vakaMi(depo, 'IMPLANT_ESLESMEDI', s),
}
/** Who has paid too little of the agreement is "grey" to the call centre as well. */
export const baslayanMi = (s: Pick<Satir, 'odenen' | 'onayliPlanUcret'>) =>
  Number(s.odenen) * 100 >= Number(s.onayliPlanUcret) * PRIM_ESIGI

/** The patients of one or several branches, for the clinic's report, the pocket app and the management. */
export function raporRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/klinik/rapor/hasta-listesi', async (c) => {
    rolGerekli(c, raporOkurMu)
    const govde = await govdeOku(c)
    const subeler = subelerGerekli(c, govde)
    const donem = aralikOku(govde.basTar, govde.bitTar)
    const chip = metin(govde.chip, 30)
    // `hasOwn` keeps inherited names such as "constructor" from passing as a list. The empty
    // string is a key of its own, so a request without a choice gets the registrations.
    const uygun = Object.hasOwn(SECIMLER, chip) ? SECIMLER[chip] : reddet(400, 'Liste türü geçersiz')
    const aranan = metin(govde.ad, 200)

    const kendiDeposu = hastaDepolari(depo)
    const satirlar = depo.hastalar.flatMap((hasta): RaporHastaSatir[] => {
      // These cheap tests come first because `satirYap` goes through all of a patient's plans,
      // payments and appointments.
      if (hasta.silindi || !subeler.includes(hasta.subeId) || !icerir(`${hasta.ad} ${hasta.soyad}`, aranan)) return []
      const kendi = kendiDeposu(hasta.id)
      const satir = satirYap(kendi, hasta, donem)
      if (!uygun(satir, donem, kendi)) return []
      // Null tells the reader that the question was not asked; only this one list sorts its
      // patients into begun and not begun.
      const baslayan = chip === 'BASLAYAN_BASLAMAYAN' ? baslayanMi(satir) : null
      return [{ ...satir, taksitler: taksitler(kendi, hasta.id), baslayan }]
    })
    const son = (s: RaporHastaSatir) => (chip === 'KESINLESMEMIS' ? s.sonOnGorusmeTarihi : s.sonOnayTarihi)
    return c.json(sirala(satirlar, son, 'azalan', { metin: 'duz' }))
  })

  app.post('/api/v2/klinik/rapor/surec-kapatma/bitir', async (c) => {
    rolGerekli(c, disBitirebilirMi)
    const govde = await govdeOku(c)
    const [hasta, tedaviler] = tedavilerGerekli(c, depo, idListesi(govde.tedaviIds))
    // The treatments determine the patient; the id sent along must agree, or nothing is closed.
    if (hasta.id !== Number(govde.hastaId)) reddet(400, 'Tedaviler bu hastanın değil.')
    // The work was done by the last visit: booked on today, it would count for this month's doctors.
    const gelis = sonGelis(hastaDepolari(depo)(hasta.id))
    // The later of the last visit and the newest treatment's creation day, so no work is dated
    // before it was entered. A visit on 2 March and a treatment created on 10 March give 10 March.
    const islemTarih = sonuncu([gelis, ...tedaviler.map((t) => gunMetni(t.createDate))]) ?? bugun()
    hizliBitir(depo, tedaviler, islemTarih)
    // Read again after closing: `kapandi` stays false if the patient's treatment as a whole has
    // not reached status 1, even though the chosen treatments were handled.
    return c.json({ kapandi: tedaviSureci(depo, hasta.id).tedaviSureciDurumu === 1, islemTarih })
  })
  return app
}
