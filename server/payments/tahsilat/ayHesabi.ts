import { acikMi, alinacak, kayanGun } from '../../../src/payments/taksit/taksit'
import {
  HEKIMSIZ,
  tahsilatDurumAd,
  type BorcluHasta,
  type HekimAdedi,
  type TahsilatSatiri,
} from '../../../src/payments/tahsilat/types'
import { takilmazMi } from '../../../src/lab/olcu'
import { grupla, paraTopla } from '../../../src/shared/liste/liste'
import { aySonu, bugun, donemMetni, gunMetni, type Gun } from '../../../src/shared/tarih'
import { takiliMi } from '../../../src/treatment/implant/implant'
import { doktorAdi } from '../../cekirdek'
import { taksitSubesi, yapanSube } from '../../kayitSahibi'
import { kullaniciAdi } from '../../kimlik'
import { hastaDepolari } from '../../patient/dizin'
import { tedaviSureci } from '../../patient/hasta'
import type { HastaKaydi } from '../../patient/tablolar'
import type { Depo } from '../../store'
import { bul } from '../../tablo'
import { onayliPlan } from '../../treatment/planKaydi'
import { blokedeMi, borcTipi, hastaBorcu, hesapGunu, kalanBorc, odenenTutar } from '../borc'
import { kapaliMi } from '../dagitim'
import type { OdemeKaydi } from '../tablolar'
import {
  ayListesi,
  hastaTaksitleri,
  taksitYaniti,
  type Donem,
  type GorunenTaksit,
  type ListedekiHasta,
} from '../taksitKaydi'

export const donemBasi = ({ yil, ay }: Donem): Gun => `${donemMetni(yil, ay)}-01`
export const ayinda = ({ yil, ay }: Donem, gun: Gun | null) => !!gun?.startsWith(donemMetni(yil, ay))

/** How lists name a patient. */
export const kimlik = ({ id, ad, soyad, telefon, protokolNo }: HastaKaydi) => ({
  hastaId: id,
  hastaAd: `${ad} ${soyad}`,
  telefon,
  protokolNo,
})

/**
 * One patient's month at a branch. Every screen of the programme adds up these, so that their figures agree. Of a
 * patient who has left the branch since, or was deleted, what was paid and settled there remains; the debt does not.
 */
export interface AyHastasi {
  hasta: HastaKaydi
  /** The patient is still the branch's. */
  burada: boolean
  /** How the month's list froze the patient; nothing for those outside it. */
  kayit: ListedekiHasta | null
  /** The list's word holds for its month, also when orthodontics are approved later. */
  orto: boolean
  /** The patient counts for the programme. */
  rom: boolean
  /** Who treats the patient now, in past months too; what a doctor has earned is told by the payments. */
  hekimId: number | null
  hekimAd: string
  planOnayTarih: string | null
  toplamTedavi: number
  odenenToplam: number
  kalanBorc: number
  /** Listed with an approved plan that was pulled back during the month. */
  donen: boolean
  odemeler: readonly OdemeKaydi[]
  /** What reached the account this month, and this month's payments that the provider still holds. */
  alinan: number
  blokede: number
  taksitler: readonly GorunenTaksit[]
  /** The patient's own records. */
  depo: Depo
}

const buradaMi = (hasta: HastaKaydi, { subeId }: Donem) => !hasta.silindi && hasta.subeId === subeId

function ayHastasi(depo: Depo, hasta: HastaKaydi, kayit: ListedekiHasta | null, donem: Donem): AyHastasi {
  const onayli = onayliPlan(depo, hasta.id)
  const hekimId = (onayli ?? depo.planlar.at(-1))?.doktorId ?? null
  const borc = hastaBorcu(depo, hasta.id)
  const orto = kayit?.orto ?? depo.tedaviler.some((t) => borcTipi(depo, t) === 3)
  const burada = buradaMi(hasta, donem)
  const odemeler = depo.odemeler.filter((o) => yapanSube(o, hasta.subeId) === donem.subeId)
  const tutari = (uygun: (o: OdemeKaydi) => boolean) => paraTopla(odemeler.filter(uygun), odenenTutar)
  const alinmis = tutari(() => true)
  return {
    hasta,
    burada,
    kayit,
    orto,
    rom: !!kayit && !orto,
    hekimId,
    hekimAd: doktorAdi(depo, hekimId),
    planOnayTarih: onayli?.onaylamaTarih ?? null,
    toplamTedavi: burada ? borc.toplamBorc : alinmis,
    odenenToplam: burada ? borc.toplamOdeme : alinmis,
    kalanBorc: burada ? kalanBorc(borc) : 0,
    donen:
      !!kayit?.onayli &&
      !onayli &&
      depo.surecGunlukleri.some((s) => s.olay === 'PLAN_GERI_CEKILDI' && ayinda(donem, gunMetni(s.tarih))),
    odemeler,
    alinan: tutari((o) => ayinda(donem, hesapGunu(o))),
    blokede: tutari((o) => blokedeMi(o) && ayinda(donem, o.odemeTarihi)),
    taksitler: hastaTaksitleri(depo, hasta.id).filter(
      (s) => taksitSubesi(s, hasta) === donem.subeId && (burada || kapaliMi(s)),
    ),
    depo,
  }
}

/** The branch's patients in a month, or one of them. */
export function ayHesabi(depo: Depo, donem: Donem, hastaId: number | null = null) {
  const liste = ayListesi(depo, donem)
  const kayitlar = new Map(liste?.hastalar.map((h) => [h.hastaId, h]))
  const kendiDeposu = hastaDepolari(depo)
  const odeyenler = new Set(depo.odemeler.flatMap((o) => (o.alanSubeId === donem.subeId ? o.hastaId : [])))
  const hastalar = depo.hastalar
    .filter((h) => hastaId === null || h.id === hastaId)
    .filter((h) => h.subeId === donem.subeId || odeyenler.has(h.id) || kayitlar.has(h.id))
    .map((h) => ayHastasi(kendiDeposu(h.id), h, kayitlar.get(h.id) ?? null, donem))
    .filter((h) => h.burada || h.kayit || h.alinan > 0 || h.blokede > 0)
  return { donem, liste, hastalar }
}
export type AyHesabi = ReturnType<typeof ayHesabi>

/** Those whom the month's list doesn't hold. Without a list nobody is outside it. */
export const listeDisi = ({ liste, hastalar }: AyHesabi) => (liste ? hastalar.filter((h) => !h.kayit) : [])

/** Narrows the month to one doctor's patients, or to those without a doctor. */
export const hekiminki = (hesap: AyHesabi, hekimAd: string): AyHesabi =>
  hekimAd
    ? { ...hesap, hastalar: hesap.hastalar.filter((h) => h.hekimAd === (hekimAd === HEKIMSIZ ? '' : hekimAd)) }
    : hesap

export const hekimAdetleri = (hastalar: readonly AyHastasi[]): HekimAdedi[] =>
  [...grupla(hastalar, (h) => h.hekimAd)]
    .map(([ad, onunkiler]) => ({ ad: ad || null, count: onunkiler.length }))
    .sort((a, b) => b.count - a.count)

export function tahsilatSatiri(hastaId: number, taksit: GorunenTaksit): TahsilatSatiri {
  const { gercekDurum, ...satir } = taksitYaniti(taksit)
  return { ...satir, hastaId, durum: gercekDurum, durumAd: tahsilatDurumAd[gercekDurum] }
}

/** What is still to be collected, by when it is due. */
export function planKalanlari({ taksitler }: Pick<AyHastasi, 'taksitler'>, donem: Donem) {
  const son = aySonu(donemBasi(donem))
  const buGun = bugun()
  const toplam = (uygun: (gun: Gun) => boolean) =>
    paraTopla(
      taksitler.filter((s) => acikMi(s) && uygun(s.tarih)),
      alinacak,
    )
  return {
    buAyPlanliKalan: toplam((gun) => gun <= son),
    sonrakiPlanliKalan: toplam((gun) => gun > son),
    gecmisVadeliKalan: toplam((gun) => gun < buGun),
    tumPlanlanmisKalan: toplam(() => true),
  }
}

/** How far the open money has been put off, also where it was added to another instalment on its way. */
function kroniklik(taksitler: readonly GorunenTaksit[]) {
  const paylar = taksitler
    .filter((s) => acikMi(s) && alinacak(s) > 0)
    .flatMap((s) => [s, ...s.birlesenler.map((b) => ({ ...b, tarih: s.tarih }))])
  return {
    kronikRollover: Math.max(0, ...paylar.map((p) => p.rolloverSayisi)),
    kronikSurukleneGun: Math.max(0, ...paylar.map(kayanGun)),
  }
}

function implantOzeti({ tedaviler, implantEslesmeler }: Depo): string | null {
  const planli = tedaviler.filter((t) => t.groupTip === 1).length
  const takili = implantEslesmeler.filter(takiliMi).length
  return planli || takili ? `${takili} takılı · ${planli} planlı` : null
}
function labOzeti({ olculer }: Depo): string | null {
  const takili = olculer.filter((o) => o.takildiTarih).length
  const adet = olculer.filter((o) => o.takildiTarih || !takilmazMi({ ...o, uyeList: o.uyeler })).length
  return adet ? `${adet} ölçü · ${takili} takıldı` : null
}

export function borcluHasta(h: AyHastasi, donem: Donem): BorcluHasta {
  const { hasta, depo } = h
  return {
    hastaId: hasta.id,
    adSoyad: `${hasta.ad} ${hasta.soyad}`,
    telefon: hasta.telefon,
    hekimAd: h.hekimAd || null,
    sorumluAd: kullaniciAdi(depo, hasta.sorumluId) || null,
    subeId: donem.subeId,
    subeAd: bul(depo.subeler, donem.subeId)!.ad,
    ortodontiVarMi: h.orto,
    toplamTedavi: h.toplamTedavi,
    odenenToplam: h.odenenToplam,
    kalanBorc: h.kalanBorc,
    planOnayTarih: h.planOnayTarih,
    buAyTahsilat: h.alinan,
    buAyBlokede: h.blokede,
    romHedef: h.kayit?.hedef ?? null,
    ...planKalanlari(h, donem),
    buAySatirlar: h.taksitler.filter((s) => ayinda(donem, s.tarih)).map((s) => tahsilatSatiri(hasta.id, s)),
    ...kroniklik(h.taksitler),
    tedaviSureciDurumu: tedaviSureci(depo, hasta.id).tedaviSureciDurumu,
    implantOzet: implantOzeti(depo),
    labOzet: labOzeti(depo),
  }
}
