import { para, paraBinlik, sayi, kurusa } from '../../../shared/bicim'
import { sutunToplamlari, topla } from '../../../shared/liste/liste'
import { gunFarki, gunluTarihGoster, gunMetni, tarihGoster, type Gun } from '../../../shared/tarih'
import { tedaviTipiAd } from '../../odeme/tedaviTipi'
import { alinacak, satirKalani } from '../../taksit/taksit'
import type { PlanlananOdemeDurum, TedaviTipi } from '../../types'
import type { TahsilatTakvimGun, TakvimSatiri, TakvimTahsilat } from '../types'

/** Colours of an instalment's state in the calendar. */
export const TAKVIM_DURUM_ROZETI: Record<PlanlananOdemeDurum, string> = {
  0: 'badge-success',
  1: 'badge-accent',
  2: 'badge-error',
  3: 'badge-warning',
  4: 'badge-error',
  5: 'badge-ghost',
  6: 'badge-info',
  7: 'badge-warning',
  8: 'bg-orange-700 text-white',
}

/** By how many days a payment came after the day it was planned for; below 0 it came early. */
export const gecikme = (t: Pick<TakvimTahsilat, 'linkedDetayId' | 'planTarih' | 'odemeTarihi'>) =>
  (t.linkedDetayId && gunFarki(t.planTarih, t.odemeTarihi)) || 0
export const gecikmeMetni = (gun: number) => `${Math.abs(gun)} gün ${gun < 0 ? 'erken' : 'geç'}`

/** Taken before its day, or marked as received by hand without any payment. */
export const erkenAlindiMi = (s: TakvimSatiri) =>
  s.durum === 0 &&
  !!s.tarih &&
  (!s.odemeler?.length || s.odemeler.some((o) => (gunFarki(o.odemeTarihi, s.tarih) ?? 0) > 0))

/** By how many days a line now lies behind the day it counts for; below 0 it was moved forward. */
export const kayma = (s: TakvimSatiri) => gunFarki(s.ayBasiBaseTarih || s.orijinalTarih || s.tarih, s.tarih) ?? 0
export const kaymaMetni = (gun: number) => `${Math.abs(gun)} gün ${gun < 0 ? 'önce' : 'sonra'}`

/** The part of a line that went on to its new day: what was paid before that day didn't. */
export const kayanTutar = (s: TakvimSatiri) =>
  kurusa(s.miktar - topla(s.odemeler ?? [], (o) => ((gunFarki(o.odemeTarihi, s.tarih) ?? 0) > 0 ? o.miktar : 0)))

/** What has become of an instalment's money; `acikta` is what is still open on the day it is listed under. */
export const akibetler = (s: TakvimSatiri, acikta = alinacak(s)) =>
  [
    { isaret: '✓', ad: 'Tahsil edilen', tutar: s.odenenMiktar },
    { isaret: '↘', ad: 'Aynı aya ertelenen', tutar: s.ertelenenAyni },
    { isaret: '💀', ad: 'Sonraki aya kaçan (FAIL)', tutar: s.ertelenenSonraki },
    { isaret: '⏳', ad: 'Kalan', tutar: acikta },
  ].filter(({ tutar }) => tutar > 0)

export const takvimTedaviTipi: Record<TedaviTipi, string> = { ...tedaviTipiAd, 3: 'Ortodonti' }

/** The lists behind the calendar's figures: instalments or payments. */
export const KATEGORILER = {
  plan: '📋 Plan',
  eklenen: '↗ Bu Güne Ertelenmiş',
  ertelendi: '↘ Ertelendi (Aynı Ay)',
  fail: '💀 Fail (Sonraki Ay)',
  bekleniyor: '⏳ Bekleniyor',
  plandisi: '⭐ Plan Dışı',
  bugunAlinan: '💰 Erken veya Geç Tahsilat',
  romZamanli: '✓ Zamanında Tahsilat',
} as const
export type Kategori = keyof typeof KATEGORILER

/** A line that left its day uncollected, with the money that did. */
export interface GidenSatir extends TakvimSatiri {
  giden: number
}
function gidenler(
  gun: TahsilatTakvimGun,
  satirlar: readonly TakvimSatiri[],
  alan: 'ertelenenAyni' | 'ertelenenSonraki',
) {
  return satirlar.map((s): GidenSatir => {
    // A line that was given a new date has left with all of it; one marked as failed, with what was open.
    const tasindi = gunMetni(s.tarih) !== gunMetni(gun.tarih)
    const acikta = alan === 'ertelenenSonraki' && s.durum === 2 ? Math.max(0, satirKalani(s)) : 0
    return { ...s, giden: tasindi ? s.miktar : kurusa(sayi(s[alan]) + acikta) }
  })
}

const TOPLANAN = [
  'orijinalPlan',
  'ertelenenOut',
  'failOut',
  'bekleniyor',
  'yeniHastaSayi',
  'yeniHastaPlanToplam',
] as const

/** The chosen days taken together, their rows in the order in which the days were chosen. */
export function secimOzeti(gunler: readonly TahsilatTakvimGun[]) {
  const planSatirlar = gunler.flatMap((g) => g.planSatirlar)
  const eklenenSatirlar = gunler.flatMap((g) => g.eklenenSatirlar)
  const tahsilatlar = gunler.flatMap((g) => g.tahsilatlar)
  const erkenler = planSatirlar.filter(erkenAlindiMi)
  const planDisi = tahsilatlar.filter((t) => t.rom && !t.linkedDetayId)
  const farkliGun = tahsilatlar.filter((t) => gecikme(t) !== 0)
  const tarihler = gunler.map((g) => gunMetni(g.tarih)).sort()
  const plan = topla(planSatirlar, (s) => s.miktar)
  const erken = topla(erkenler, (s) => s.miktar)
  return {
    sayi: gunler.length,
    baslik:
      gunler.length === 1
        ? gunluTarihGoster(tarihler[0])
        : [tarihler[0], tarihler.at(-1)].map((t) => tarihGoster(t)).join(' – '),
    ...sutunToplamlari(gunler, TOPLANAN),
    satirlar: {
      plan: planSatirlar,
      eklenen: eklenenSatirlar,
      ertelendi: gunler.flatMap((g) => gidenler(g, g.ertelendiSatirlar, 'ertelenenAyni')),
      fail: gunler.flatMap((g) => gidenler(g, g.failSatirlar, 'ertelenenSonraki')),
      bekleniyor: gunler.flatMap((g) => g.bekleniyorSatirlar),
    },
    odemeler: {
      plandisi: planDisi,
      bugunAlinan: farkliGun,
      romZamanli: tahsilatlar.filter((t) => t.rom && gecikme(t) === 0),
    },
    erkenSayisi: erkenler.length,
    toplam: {
      plan,
      erken,
      ilkPlan: plan - erken,
      eklenen: topla(eklenenSatirlar, (s) => s.miktar),
      plandisi: topla(planDisi, (t) => t.toplam),
      bugunAlinan: topla(farkliGun, (t) => t.toplam),
    },
  }
}
export type SecimOzeti = ReturnType<typeof secimOzeti>

/** "İlk Plan: 2.000 ₺ + ⚡ Erken Alınan: 500 ₺ = 2.500 ₺" */
export const planBolusu = (ilkPlan: number, erken: number, toplam: number) =>
  `İlk Plan: ${para(ilkPlan)} + ⚡ Erken Alınan: ${para(erken)} = ${para(toplam)}`

interface Figur {
  kategori: Kategori
  metin: string
  ipucu: string
}
/** What a day's cell tells; figures of 0 are left out. */
export function figurler(o: SecimOzeti): Figur[] {
  const zamaninda = topla(o.odemeler.romZamanli, (t) => t.toplam)
  const farkliGun = topla(
    o.odemeler.bugunAlinan.filter((t) => t.rom),
    (t) => t.toplam,
  )
  const { erken } = o.toplam
  const plan =
    erken > 0
      ? planBolusu(Math.max(0, o.orijinalPlan - erken), erken, o.orijinalPlan)
      : `Orijinal Plan: ${para(o.orijinalPlan)}`
  const hepsi: [Kategori, number, string, string][] = [
    ['plan', o.orijinalPlan, '', plan],
    ['romZamanli', zamaninda, '✓ ', `RÖM Tahsilat (zamanında): ${para(zamaninda)}`],
    ['bugunAlinan', farkliGun, '💰 ', `RÖM Tahsilat (plan günü farklı — erken veya geç): ${para(farkliGun)}`],
    ['ertelendi', o.ertelenenOut, '↘ -', `Bu günden ertelenen (aynı ay): ${para(o.ertelenenOut)}`],
    ['fail', o.failOut, '💀 ', `Sonraki aya fail: ${para(o.failOut)}`],
    ['bekleniyor', o.bekleniyor, '⏳ ', `Bekleniyor: ${para(o.bekleniyor)}`],
  ]
  return hepsi
    .filter(([, tutar]) => sayi(tutar) > 0)
    .map(([kategori, tutar, isaret, ipucu]) => ({
      kategori,
      metin: isaret + paraBinlik(tutar),
      ipucu: `${ipucu}\nTıkla: hasta listesi`,
    }))
}

/** Open lines that came over from an earlier month: the month-start correction may take them into the first plan. */
export const kayanSatirSayisi = (gunler: readonly TahsilatTakvimGun[], ayinBiri: Gun) =>
  new Set(
    gunler
      .flatMap((g) => g.eklenenSatirlar)
      .filter((s) => s.orijinalTarih && gunMetni(s.orijinalTarih) < ayinBiri && s.durum !== 0 && sayi(s.kalan) > 0.5)
      .map((s) => s.detayId),
  ).size
