/*
 * Lets the clinic send a patient's treatments to the laboratory as an order, and shows what has
 * become of them. Sending checks in turn the role, the patient, the doctor, the form and the
 * members, and only then opens the order through olcuAc. The members are checked against the same
 * treatment list that the form gets, so what the browser claims about a tooth isn't taken over.
 * The remaining routes list a patient's orders and sum up, for many patients at once, how much
 * work has been fitted.
 */
import { Hono } from 'hono'
import { bosForm, eksikler, type LabTedavisi, type OlcuFormu } from '../../src/lab/hasta/gonderim'
import {
  ABUTMENT_TIPLERI,
  ALINMA_TIPLERI,
  OKLUZYONLAR,
  OLCU_MALZEMELERI,
  RENKLER,
  type AbutmentTip,
  type AlinmaTipi,
  type Okluzyon,
  type OlcuMalzemesi,
} from '../../src/lab/olcu'
import type { HastaOlcuSatiri } from '../../src/lab/types'
import { grupla, topla } from '../../src/shared/liste/liste'
import type { OlcuTakildiOzet } from '../../src/shared/OlcuTakildiRozet.vue'
import { hekimTarafiMi, htbMi } from '../../src/shared/oturum/roller'
import { doktorAdi } from '../cekirdek'
import { govdeOku, idListesi, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli, izinliHastalar } from '../patient/hasta'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { implantliDisler } from '../treatment/implant'
import { subeDoktoruGerekli } from '../treatment/katalog'
import { olcuAc, takilacakMi, type YeniUye } from './durumMakinesi'
import { kodOku } from './duzeltme'
import { gecenGun, islemKategori, islemTipAd, labMi } from './olcu'
import type { OlcuKaydi } from './tablolar'

/** Doctors and assistants send orders of the doctors they work as or with, everybody else of any doctor of the branch. */
function gonderenHekim(c: Baglam, depo: Depo, subeId: number): number {
  // The doctor must first fit the patient's branch, whoever is asking; only then are doctors and
  // assistants held to their own list.
  const id = subeDoktoruGerekli(depo, subeId, c.req.query('doktorId'))
  const { doktorId, aktifHekimId, hekimIdler } = c.get('kullanici')
  if (hekimTarafiMi(c.get('rol')) && ![doktorId, aktifHekimId, ...hekimIdler].includes(id))
    reddet(403, 'Bu hekim adına ölçü gönderemezsiniz')
  return id
}

/**
 * Reads the form strictly: a missing answer stops it, and only the first one is named. Blank
 * choices are '' here, as the form's own rules expect, and become null when the order is opened.
 */
function formuOku(govde: Govde) {
  // 0 is an answer to the video question, so the two numbers are tested one by one; anything else
  // counts as unanswered.
  const form: OlcuFormu = {
    ...bosForm(govde.videoVar === 1 || govde.videoVar === 0 ? govde.videoVar : null),
    renk: metin(govde.renk),
    alinmaTipi: kodOku<AlinmaTipi>(govde.alinmaTipi, ALINMA_TIPLERI, null) ?? '',
    okluzyon: kodOku<Okluzyon>(govde.okluzyon, OKLUZYONLAR, null) ?? '',
    olcuMalzemesi: kodOku<OlcuMalzemesi>(govde.olcuMalzemesi, OLCU_MALZEMELERI, null) ?? '',
    abutmentTip: kodOku<AbutmentTip>(govde.abutmentTip, ABUTMENT_TIPLERI, null) ?? '',
    aciklama: metin(govde.aciklama),
  }
  const [eksik] = eksikler(form)
  if (eksik) reddet(400, `${eksik} boş bırakılamaz`)
  // The shade was read as free text, unlike the coded fields, so it has to be looked up in the
  // list here.
  if (!RENKLER.includes(form.renk)) reddet(400, `Geçersiz seçim: ${form.renk}`)
  return form
}

/** How much of a patient's work can be fitted, and how much has been; nothing where there is none. */
export function takildiOzeti(olculer: readonly OlcuKaydi[]): Required<OlcuTakildiOzet> | null {
  // An order that has been fitted counts even if takilacakMi no longer holds for it. Two fitted
  // orders and one that waits give takilmadiAdet 3 − 2 = 1 and takiliAdet 2.
  const klinikte = olculer.filter((o) => o.takildiTarih || takilacakMi(o))
  // The empty array makes flatMap drop orders without a date. The sort below compares text, so the
  // last one is the latest only because dates are written year first.
  const takilmalar = klinikte.flatMap((o) => o.takildiTarih ?? [])
  return klinikte.length
    ? {
        takilmadiAdet: klinikte.length - takilmalar.length,
        takiliAdet: takilmalar.length,
        sonTakildiTarih: takilmalar.sort().at(-1) ?? null,
      }
    : null
}

export function hastaOlcuRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  /** What the laboratory makes for the patient, as far as it isn't finished. */
  function labTedavileri(hastaId: number): LabTedavisi[] {
    const implantliler = implantliDisler(depo, hastaId)
    // Filters and maps in one go: an empty array drops the treatment. The type is looked up before
    // the patient is compared, so every treatment in the store needs a type that exists.
    return depo.tedaviler.flatMap((t) => {
      const tur = depo.tedaviTurler.find(({ id }) => id === t.tedaviTurId)!
      if (t.hastaId !== hastaId || !tur.labaGonderilebilir || t.islemDurum === 'C') return []
      const { id, disNo } = t
      return { id, disNo, tedaviTurAd: tur.ad, groupTip: tur.groupTip, implantVarmi: implantliler.has(disNo) }
    })
  }
  function uyeleriOku(hastaId: number, liste: unknown): YeniUye[] {
    const tedaviler = labTedavileri(hastaId)
    const uyeler = (Array.isArray(liste) ? (liste as Govde[]) : []).map((ham) => {
      const tedavi = tedaviler.find((t) => t.id === rakam(ham?.tedaviId))
      // The tooth has to match as well as the id, which catches a treatment that was moved to
      // another tooth after the form was opened.
      if (!tedavi || tedavi.disNo !== metin(ham.disNo)) return reddet(400, 'Bu tedavi için ölçü gönderilemez')
      const tip = bul(depo.labIslemTipler, rakam(ham.labIslemTipId))
      if (!tip) return reddet(400, 'İş tipi bulunamadı')
      // The implant rule works one way only: a tooth with an implant needs work made for implants,
      // but such work isn't refused on a tooth without one.
      if (tedavi.implantVarmi && tip.implantUstu !== 1)
        reddet(400, `${tedavi.disNo} numaralı dişte implant var. Lütfen implant üstü bir işlem seçiniz.`)
      return { disNo: tedavi.disNo, tedaviId: tedavi.id, tip }
    })
    if (!uyeler.length) reddet(400, 'Ölçüde en az bir üye olmalı')
    // Two members 11/804 fold into one key, and 1 < 2 refuses the order. Two different works on
    // one tooth pass.
    if (new Set(uyeler.map((u) => `${u.disNo}/${u.tip.id}`)).size < uyeler.length)
      reddet(400, 'Bir dişe aynı iş iki kez istenemez')
    // Comparing with the first member is enough to know that all are of one kind; the check for an
    // empty list above must come first.
    if (uyeler.some((u) => u.tip.tip !== uyeler[0].tip.tip))
      reddet(400, 'Hem plastik hem zirkon aynı ölçüde gönderilemez.')
    return uyeler.map(({ tip, ...uye }) => ({ ...uye, labIslemTipId: tip.id }))
  }

  app.get('/api/v2/klinik/lab-olcu/hasta/:id/tedaviler', (c) => c.json(labTedavileri(hastaGerekli(c, depo).id)))
  app.post('/api/v2/klinik/lab-olcu/hasta/:id/gonder', async (c) => {
    rolGerekli(c, (rol) => !htbMi(rol) && !labMi(rol))
    const { id: hastaId, subeId } = hastaGerekli(c, depo)
    const doktorId = gonderenHekim(c, depo, subeId)
    const govde = await govdeOku(c)
    const { aciklama, ...form } = formuOku(govde)
    // The members are read while the arguments are put together, so a refusal there comes before
    // olcuAc and leaves no order behind. New orders go to the first laboratory branch in the
    // store.
    const olcu = olcuAc(
      depo,
      {
        hastaId,
        doktorId,
        subeId,
        labSubeId: depo.labSubeler[0].id,
        tip: 0,
        takipTipi: null,
        renk: form.renk,
        alinmaTipi: form.alinmaTipi || null,
        okluzyon: form.okluzyon || null,
        olcuMalzemesi: form.olcuMalzemesi || null,
        abutmentTip: form.abutmentTip || null,
        videoVar: form.videoVar,
        eskiOlcuTasarimId: null,
        oncekiOlcuId: null,
        rptTipIdler: [],
      },
      uyeleriOku(hastaId, govde.uyeList),
      aciklama,
      { userId: c.get('kullanici').id },
    )
    return c.json(olcu.id)
  })

  function olcuSatiri(olcu: OlcuKaydi): HastaOlcuSatiri {
    const { id, tip, durum, takildiTarih, renk, alinmaTipi, uyeler, asamalar } = olcu
    // The row's date is that of the latest stage, or its start while the stage is still open. The
    // shipping date comes from the last 'B' stage, so a second shipment replaces the first.
    const son = asamalar.at(-1)
    return {
      id,
      labaGonderimTarih: asamalar.findLast((a) => a.durum === 'B')?.tarih ?? null,
      tarih: son?.tarih ?? son?.baslamaTarih ?? null,
      tip,
      durum,
      takildi: Boolean(takildiTarih),
      takildiTarih,
      uyeList: uyeler.map((uye) => ({ durum: uye.durum })),
      doktorAdSoyad: doktorAdi(depo, olcu.doktorId),
      islemTipAd: islemTipAd(depo, olcu),
      islemTipKategori: islemKategori(depo, olcu),
      uyeAdet: uyeler.length,
      toplamUyeUcret: topla(uyeler, (u) => u.ucret),
      renk,
      alinmaTipi,
      gecenGunSayisi: gecenGun(olcu),
      aciklama: asamalar.find((a) => a.durum === 'A')?.aciklama ?? '',
    }
  }
  app.get('/api/v2/klinik/laboratuvar/hasta/:id/olculer', (c) => {
    const { id } = hastaGerekli(c, depo)
    // Turns the store's order round, so what was added last comes first; map has made a new array,
    // so the store keeps its own order.
    return c.json(
      depo.olculer
        .filter((o) => o.hastaId === id)
        .map(olcuSatiri)
        .reverse(),
    )
  })
  app.post('/api/v2/htb/olcu/takildi-map', async (c) => {
    rolGerekli(c, htbMi)
    // Patients the user may not see drop out here and don't fail the request.
    const istenen = new Set(izinliHastalar(c, depo, idListesi((await govdeOku(c)).hastaIds)))
    const olculer = grupla(
      depo.olculer.filter((o) => istenen.has(o.hastaId)),
      (o) => o.hastaId,
    )
    const ozetler = [...olculer].map(([id, onunkiler]) => [id, takildiOzeti(onunkiler)] as const)
    // The answer is keyed by patient id. Those with no order, or none that can be fitted, have no
    // key at all, so the reader must expect gaps.
    return c.json(Object.fromEntries(ozetler.filter(([, ozet]) => ozet)))
  })
  return app
}
