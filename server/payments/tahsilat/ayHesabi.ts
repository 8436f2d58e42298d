import { acikMi, alinacak, kayanGun, paraTopla } from '../../../src/payments/taksit'
import {
  HEKIMSIZ,
  tahsilatDurumAd,
  type BorcluHasta,
  type HekimAdedi,
  type TahsilatSatiri,
} from '../../../src/payments/tahsilat/types'
import { grupla } from '../../../src/shared/liste'
import { aySonu, bugun, donemMetni, gunMetni, type Gun } from '../../../src/shared/tarih'
import { takiliMi } from '../../../src/treatment/implant'
import { doktorAdi } from '../../cekirdek'
import { kullaniciAdi } from '../../kimlik'
import { hastaDepolari } from '../../patient/dizin'
import { tedaviSureci } from '../../patient/hasta'
import type { HastaKaydi } from '../../patient/tablolar'
import type { Depo } from '../../store'
import { onayliPlan } from '../../treatment/planKaydi'
import { blokedeMi, borcTipi, hastaBorcu, hesapGunu, kalanBorc, odenenTutar } from '../borc'
import type { OdemeKaydi } from '../tablolar'
import { ayListesi, hastaTaksitleri, type Donem, type GorunenTaksit, type ListedekiHasta } from '../taksitKaydi'

export const donemBasi = ({ yil, ay }: Donem): Gun => `${donemMetni(yil, ay)}-01`
export const ayinda = ({ yil, ay }: Donem, gun: Gun | null) => !!gun?.startsWith(donemMetni(yil, ay))

/** How lists name a patient. */
export const kimlik = ({ id, ad, soyad, telefon, protokolNo }: HastaKaydi) => ({
  hastaId: id,
  hastaAd: `${ad} ${soyad}`,
  telefon,
  protokolNo,
})

/** One patient's month. Every screen of the programme adds up these, so that their figures agree. */
export interface AyHastasi {
  hasta: HastaKaydi
  /** How the month's list froze the patient; nothing for those outside it. */
  kayit: ListedekiHasta | null
  /** The list's word holds for its month, also when orthodontics are approved later. */
  orto: boolean
  /** The patient counts for the programme. */
  rom: boolean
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

function ayHastasi(depo: Depo, hasta: HastaKaydi, kayit: ListedekiHasta | null, donem: Donem): AyHastasi {
  const onayli = onayliPlan(depo, hasta.id)
  const hekimId = (onayli ?? depo.planlar.at(-1))?.doktorId ?? null
  const borc = hastaBorcu(depo, hasta.id)
  const orto = kayit?.orto ?? depo.tedaviler.some((t) => borcTipi(depo, t.tedaviTurId) === 3)
  const tutari = (uygun: (o: OdemeKaydi) => boolean) => paraTopla(depo.odemeler.filter(uygun), odenenTutar)
  return {
    hasta,
    kayit,
    orto,
    rom: !!kayit && !orto,
    hekimId,
    hekimAd: doktorAdi(depo, hekimId),
    planOnayTarih: onayli?.onaylamaTarih ?? null,
    toplamTedavi: borc.toplamBorc,
    odenenToplam: borc.toplamOdeme,
    kalanBorc: kalanBorc(borc),
    donen:
      !!kayit?.onayli &&
      !onayli &&
      depo.surecGunlukleri.some((s) => s.olay === 'PLAN_GERI_CEKILDI' && ayinda(donem, gunMetni(s.tarih))),
    odemeler: depo.odemeler,
    alinan: tutari((o) => ayinda(donem, hesapGunu(o))),
    blokede: tutari((o) => blokedeMi(o) && ayinda(donem, o.odemeTarihi)),
    taksitler: hastaTaksitleri(depo, hasta.id),
    depo,
  }
}

/** The branch's patients in a month, or one of them. */
export function ayHesabi(depo: Depo, donem: Donem, hastaId: number | null = null) {
  const liste = ayListesi(depo, donem)
  const kayitlar = new Map(liste?.hastalar.map((h) => [h.hastaId, h]))
  const kendiDeposu = hastaDepolari(depo)
  const hastalar = depo.hastalar
    .filter((h) => h.subeId === donem.subeId && !h.silindi && (hastaId === null || h.id === hastaId))
    .map((h) => ayHastasi(kendiDeposu(h.id), h, kayitlar.get(h.id) ?? null, donem))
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

export const tahsilatSatiri = (hastaId: number, { gercekDurum, ...satir }: GorunenTaksit): TahsilatSatiri => ({
  ...satir,
  hastaId,
  durum: gercekDurum,
  durumAd: tahsilatDurumAd[gercekDurum],
})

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

function implantOzeti({ tedaviler, tedaviTurler, implantEslesmeler }: Depo): string | null {
  const turler = new Set(tedaviTurler.filter((t) => t.groupTip === 1).map((t) => t.id))
  const planli = tedaviler.filter((t) => turler.has(t.tedaviTurId)).length
  const takili = implantEslesmeler.filter(takiliMi).length
  return planli || takili ? `${takili} takılı · ${planli} planlı` : null
}
function labOzeti({ olculer }: Depo): string | null {
  const takili = olculer.filter((o) => o.takildiTarih).length
  return olculer.length ? `${olculer.length} ölçü · ${takili} takıldı` : null
}

export function borcluHasta(h: AyHastasi, donem: Donem): BorcluHasta {
  const { hasta, depo } = h
  return {
    hastaId: hasta.id,
    adSoyad: `${hasta.ad} ${hasta.soyad}`,
    telefon: hasta.telefon,
    hekimAd: h.hekimAd || null,
    sorumluAd: kullaniciAdi(depo, hasta.sorumluId) || null,
    subeId: hasta.subeId,
    subeAd: depo.subeler.find((s) => s.id === hasta.subeId)!.ad,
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
