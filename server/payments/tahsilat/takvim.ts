/*
 * Lays the month's instalments and payments out on its days. ayinGunleri first makes an empty day
 * for each date, then goes through the patients and files their rows under the days where money
 * was planned, arrived, left or is still expected, and at the end sums those rows. ayTakvimi joins
 * the days with the totals from ayOzeti, which are calculated separately, so both have to follow
 * the same rules about who counts. How an instalment is split over days is decided in
 * takvimSatiri, not here.
 */
import { plandaMi } from '../../../src/payments/taksit/taksit'
import {
  tahsilatDurumAd,
  type TahsilatTakvim,
  type TahsilatTakvimGun,
  type TakvimSatiri,
  type TakvimTahsilat,
  type YeniHastaSatiri,
} from '../../../src/payments/tahsilat/types'
import { kurusa } from '../../../src/shared/bicim'
import { paraTopla } from '../../../src/shared/liste/liste'
import { aySonu, gunEkle, tarihOku, type Gun } from '../../../src/shared/tarih'
import type { Depo } from '../../store'
import { bul } from '../../tablo'
import { hesapGunu, odemeTurAdi, odenenTutar } from '../borc'
import { odenecek } from '../dagitim'
import type { GorunenTaksit } from '../taksitKaydi'
import { donemBasi, hekimAdetleri, kimlik, listeDisi, type AyHastasi, type AyHesabi } from './ayHesabi'
import { ayOzeti, subeDurumu } from './ozet'
import { aktarilanlar, bekleyenMi, gidenler, odemePaylari, takvimdekiYeri, type OdemePayi } from './takvimSatiri'

/**
 * Builds fresh arrays on each call, since ayinGunleri pushes into them. getDay gives 0 for Sunday,
 * which becomes 7: 2026-06-14 has gun 14 and haftaGun 7.
 */
const bosGun = (tarih: Gun): TahsilatTakvimGun => ({
  gun: Number(tarih.slice(8)),
  tarih,
  haftaGun: tarihOku(tarih)!.getDay() || 7,
  orijinalPlan: 0,
  planToplam: 0,
  odenenToplam: 0,
  romOdenenToplam: 0,
  romDisiOdenenToplam: 0,
  ertelemeIn: 0,
  ertelenenOut: 0,
  failOut: 0,
  bekleniyor: 0,
  yeniHastaPlanToplam: 0,
  satirSayisi: 0,
  ertelenenSatirSayisi: 0,
  yeniHastaSayi: 0,
  planSatirlar: [],
  eklenenSatirlar: [],
  ertelendiSatirlar: [],
  failSatirlar: [],
  bekleniyorSatirlar: [],
  satirlar: [],
  tahsilatlar: [],
})

/**
 * s may be a version of the instalment made for one day, with other amounts than the stored one,
 * so the amounts are read from it. A missing or negative remainder is shown as 0.
 */
const takvimSatiri = (h: AyHastasi, s: GorunenTaksit, paylar: readonly OdemePayi[]): TakvimSatiri => ({
  detayId: s.id,
  tarih: s.tarih,
  orijinalTarih: s.orijinalTarih,
  ayBasiBaseTarih: s.ayBasiBaseTarih,
  miktar: s.miktar,
  odenenMiktar: s.odenenMiktar,
  ertelenenAyni: s.ertelenenAyni,
  ertelenenSonraki: s.ertelenenSonraki,
  kalan: Math.max(0, s.kalan ?? 0),
  durum: s.gercekDurum,
  durumAd: tahsilatDurumAd[s.gercekDurum],
  rolloverSayisi: s.rolloverSayisi,
  odemeTipi: s.odemeTipi,
  odemeler: paylar.map(({ odeme, miktar }) => ({
    odemeId: odeme.id,
    miktar,
    odemeTarihi: odeme.odemeTarihi,
    odemeTurAd: odemeTurAdi(h.depo, odeme.odemeTurId),
  })),
  // Last: an object that begins with a spread is built many times slower.
  ...kimlik(h.hasta),
})

const tahsilatlari = (h: AyHastasi): [Gun | null, TakvimTahsilat][] =>
  h.odemeler.map((o) => {
    // Searches all instalments in the store. If the payment names none, or one that is gone, the
    // linked fields become null and the payment itself still counts.
    const satir = h.depo.planlananOdemeler.find((s) => s.id === o.odemePlaniDetayId)
    const { protokolNo, ...kim } = kimlik(h.hasta)
    return [
      hesapGunu(o),
      {
        ...kim,
        odemeId: o.id,
        toplam: odenenTutar(o),
        odemeTurAd: odemeTurAdi(h.depo, o.odemeTurId),
        tedaviTip: o.tedaviTip,
        rom: h.rom,
        linkedDetayId: satir?.id ?? null,
        planTarih: satir?.tarih ?? null,
        odemeTarihi: o.odemeTarihi,
      },
    ]
  })

/** What a patient outside the month's list is to pay: the part of each line that was not moved on. */
const yeniHastaSatirlari = (h: AyHastasi): [Gun, YeniHastaSatiri][] =>
  h.taksitler
    .filter((s) => plandaMi(s) && odenecek(s) > 0)
    .map((s) => {
      const { telefon, ...kim } = kimlik(h.hasta)
      return [
        s.tarih,
        {
          ...kim,
          detayId: s.id,
          miktar: odenecek(s),
          odenenMiktar: s.odenenMiktar,
          odemeTipi: s.odemeTipi,
          durum: s.gercekDurum,
          durumAd: tahsilatDurumAd[s.gercekDurum],
        },
      ]
    })
/**
 * Uses the same rows as the month view, so a day opened on its own lists what that view sums up.
 */
export const gununYenileri = (hesap: AyHesabi, gun: Gun): YeniHastaSatiri[] =>
  listeDisi(hesap)
    .flatMap(yeniHastaSatirlari)
    .flatMap(([tarih, satir]) => (tarih === gun ? [satir] : []))

/**
 * The fields that hold TakvimSatiri rows. tahsilatlar does not match, so yaz cannot push a plan
 * row among the payments.
 */
type SatirListesi = Extract<keyof TahsilatTakvimGun, `${string}Satirlar` | 'satirlar'>
function ayinGunleri(hesap: AyHesabi): TahsilatTakvimGun[] {
  // Holds the days of this month alone. Lookups with another date find nothing, and the optional
  // calls below then skip the row; this is how money that goes to July stays out of June.
  const gunler = new Map<Gun, TahsilatTakvimGun>()
  const ilk = donemBasi(hesap.donem)
  for (let gun = ilk; gun <= aySonu(ilk); gun = gunEkle(gun, 1)) gunler.set(gun, bosGun(gun))

  // Kept apart from the days because the result carries just the sum and the number of patients,
  // not the rows.
  const yeniler = new Map([...gunler.keys()].map((gun) => [gun, [] as YeniHastaSatiri[]]))
  for (const h of hesap.hastalar) {
    if (!h.kayit) for (const [gun, satir] of yeniHastaSatirlari(h)) yeniler.get(gun)?.push(satir)
    // A payment without an accounting day is looked up under '', which is no day of the month, and
    // is left out.
    for (const [gun, tahsilat] of tahsilatlari(h)) gunler.get(gun ?? '')?.tahsilatlar.push(tahsilat)
    // Comes after the payments on purpose: money from patients without rom belongs in odenenToplam
    // and romDisiOdenenToplam, but their instalments do not belong in the plan.
    if (!h.rom) continue
    const paylar = odemePaylari(h.taksitler, h.odemeler)
    for (const s of h.taksitler) {
      // Drafts have state 6 and must not show up in any list or sum of the calendar.
      if (s.gercekDurum === 6) continue
      // The payment shares are looked up by the id of s even when another version of the line is
      // written, so odemePaylari has to return an entry for each instalment of the patient.
      const yaz = (gun: Gun, liste: SatirListesi, satir = s) =>
        gunler.get(gun)?.[liste].push(takvimSatiri(h, satir, paylar.get(s.id)!))
      // The first plan stays on its first day and moved money is added where it went. 5.000
      // postponed from the 15th to the 20th stands in planSatirlar on the 15th and in
      // eklenenSatirlar on the 20th, so the plan counts it once.
      const { plan, eklenen } = takvimdekiYeri(s)
      if (plan) yaz(plan[0], 'planSatirlar', plan[1])
      if (eklenen) yaz(eklenen[0], 'eklenenSatirlar', eklenen[1])
      for (const { gun, gelen } of aktarilanlar(s)) yaz(gun, 'eklenenSatirlar', gelen)
      yaz(s.tarih, 'satirlar')
      if (bekleyenMi(s)) yaz(s.tarih, 'bekleniyorSatirlar')
      // One departure can have both parts, and is then written to both lists, each amount in its
      // own sum.
      for (const { gun, satir, ayni, sonraki } of gidenler(s)) {
        const gunu = gunler.get(gun)
        if (!gunu) continue
        gunu.ertelenenOut = kurusa(gunu.ertelenenOut + ayni)
        gunu.failOut = kurusa(gunu.failOut + sonraki)
        if (ayni > 0) yaz(gun, 'ertelendiSatirlar', satir)
        if (sonraki > 0) yaz(gun, 'failSatirlar', satir)
      }
    }
  }
  // The spread comes first so that the sums replace the zeros of bosGun. ertelenenOut and failOut
  // are not set again here, because the loop above has already added them up.
  return [...gunler.values()].map((gun) => {
    const romOdenen = paraTopla(
      gun.tahsilatlar.filter((t) => t.rom),
      (t) => t.toplam,
    )
    const odenenToplam = paraTopla(gun.tahsilatlar, (t) => t.toplam)
    // A patient can have several lines on one day, so the number of new patients is taken from a
    // set of ids.
    const yeni = yeniler.get(gun.tarih)!
    return {
      ...gun,
      orijinalPlan: paraTopla(gun.planSatirlar, (s) => s.miktar),
      planToplam: paraTopla(gun.satirlar, (s) => s.miktar),
      odenenToplam,
      romOdenenToplam: romOdenen,
      romDisiOdenenToplam: kurusa(odenenToplam - romOdenen),
      ertelemeIn: paraTopla(gun.eklenenSatirlar, (s) => s.miktar),
      bekleniyor: paraTopla(gun.bekleniyorSatirlar, (s) => s.kalan),
      yeniHastaPlanToplam: paraTopla(yeni, (s) => s.miktar),
      yeniHastaSayi: new Set(yeni.map((s) => s.hastaId)).size,
      satirSayisi: gun.satirlar.length,
      ertelenenSatirSayisi: gun.ertelendiSatirlar.length,
    }
  })
}

/** The month day by day, with the same figures as its summary. */
export function ayTakvimi(depo: Depo, hesap: AyHesabi, tumu: AyHesabi): TahsilatTakvim {
  const { donem, liste } = hesap
  // Without a list there are no days and the plan totals are 0; the summary is still calculated,
  // as the active debt does not need a list.
  const gunler = liste ? ayinGunleri(hesap) : []
  return {
    ...subeDurumu(depo, hesap),
    ...ayOzeti(hesap),
    subeId: donem.subeId,
    subeAd: bul(depo.subeler, donem.subeId)!.ad,
    donemAy: donem.ay,
    donemYil: donem.yil,
    snapshotYok: liste ? 0 : 1,
    aylikPlanToplam: paraTopla(gunler, (g) => g.orijinalPlan),
    aylikErtelemeIn: paraTopla(gunler, (g) => g.ertelemeIn),
    gunler,
    hekimListesi: hekimAdetleri(tumu.hastalar.filter((h) => h.kayit)),
    hastaTaksitMap: Object.fromEntries(
      hesap.hastalar
        .filter((h) => h.kayit || h.alinan > 0)
        .map((h) => [
          h.hasta.id,
          {
            sonPlanOnayTarih: h.planOnayTarih,
            taksitler: h.taksitler
              .filter((s) => s.gercekDurum !== 6)
              .map(({ tarih, miktar, gercekDurum }) => ({
                tarih,
                miktar,
                durum: gercekDurum,
                durumAd: tahsilatDurumAd[gercekDurum],
              })),
          },
        ]),
    ),
  }
}
