/*
 * Turns the visible ads and their daily figures into an analysis: totals, warnings, worst and best
 * ads, and sums by owner and branch. `reklamAnalizEt` first builds one row of figures per ad, then
 * derives from all rows the averages in `Olcut`, and only then judges each row by them in
 * `degerlendir`. That order matters, as the limits depend on the whole selection: the same ad can
 * be judged differently in another period or filter. The judged rows are then filtered and sorted
 * into the lists without being changed.
 */
import { ondalik, sayi, tamSayi } from '../../../shared/bicim'
import { grupla, sutunToplamlari, topla } from '../../../shared/liste/liste'
import type { Gun } from '../../../shared/tarih'
import type { Reklam } from '../types'
import { cpl, cplMetni, figurTopla, tutar, type Figur, type MetrikDizini } from './figurler'
import { ATANMAMIS, sorumluAdi, type GorunenSet } from './pivot'

interface ReklamFiguru extends Figur {
  reklamId: number
  reklamAd: string
  kisaKod: string
  setAd: string
  sorumluAd: string
  subeAd: string
  siklik: number
  /**
   * Null when there is no price per result, which the rules keep apart from a price of 0.
   */
  cpl: number | null
  gosterimText: string
  erisimText: string
  harcamaText: string
  siklikText: string
  cplText: string
}
/** One ad and what the rules make of it. */
export interface ReklamAnalizSatir extends ReklamFiguru {
  /**
   * The two scores are counted independently of each other, so an ad can have points in both.
   */
  problemSkor: number
  verimSkor: number
  tespit: string
  aksiyon: string
  kisaYorum: string
  basarim: string
  iyiAksiyon: string
}
interface ReklamAnalizOzeti extends Pick<Figur, 'sonuc' | 'harcama' | 'gosterim'> {
  ad: string
  cpl: string
}
export interface ReklamAnalizi {
  ozet: {
    toplamReklam: number
    toplamHarcama: number
    toplamSonuc: number
    toplamErisim: number
    ortalamaCpl: string
    sonucUretenReklam: number
    sonucsuzReklam: number
  }
  uyarilar: string[]
  /**
   * At most 8 rows here and 5 in `enIyi`. An ad can stand in both, for instance one with cheap
   * results that is shown too often.
   */
  enKotu: ReklamAnalizSatir[]
  enIyi: ReklamAnalizSatir[]
  sorumluOzet: ReklamAnalizOzeti[]
  subeOzet: ReklamAnalizOzeti[]
  tumReklamlar: ReklamAnalizSatir[]
}

/** What is found first decides: the finding, what to do about it, and both in short. */
const TESPITLER = {
  sonucsuz: [
    'Harcama var ama sonuç üretmiyor.',
    'Bu reklamı yakın takip et; kreatifi değiştir veya bütçeyi daha verimli reklama kaydır.',
    'Sonuçsuz harcama yapıyor.',
  ],
  pahali: [
    'CPL ortalamanın belirgin üstünde.',
    'Mesajı/kreatifi yenile, aynı sette daha verimli reklama bütçe kaydır.',
    'Sonuç alıyor ama pahalı lead üretiyor.',
  ],
  yorgun: [
    'Frekans yükselmiş, kreatif yorgunluğu başlayabilir.',
    'Yeni varyant aç veya görsel/başlık değiştirerek kreatif tazele.',
    'Aynı kitle reklamı fazla görüyor olabilir.',
  ],
  zayif: [
    'Harcamaya göre sonuç hacmi zayıf.',
    'Hedef kitleyi daraltmayı veya teklif mesajını netleştirmeyi dene.',
    'Verim beklenen seviyede değil.',
  ],
  az: [
    'Hacim düşük, yorum için erken.',
    'Şimdilik bütçeyi koru ve birkaç gün daha veri biriktir.',
    'Henüz yeterli hacim yok.',
  ],
  belirsiz: [
    'Karar vermek için veri az.',
    'Biraz daha veri birikmesini bekle; gerekirse bütçeyi sabit tut.',
    'Veri hacmi düşük, agresif aksiyon için erken.',
  ],
} as const

/**
 * Words for a `verimSkor`: 7 and more is efficient, 4 to 6 above average, anything lower is to be
 * watched.
 */
function verim(skor: number): [basarim: string, iyiAksiyon: string] {
  if (skor >= 7)
    return ['Bu reklam verimli çalışıyor.', 'Benzer mesaj/kreatifi diğer düşük performanslı setlerde test et.']
  if (skor >= 4)
    return ['Ortalamanın üstünde performans veriyor.', 'Bütçe kaydırma düşünülürse ilk adaylardan biri olabilir.']
  return ['İzlemeye devam et.', 'Birkaç gün daha izleyip trendi koruyup korumadığına bak.']
}

/**
 * An empty selection gives 0 instead of dividing by zero.
 */
const ortalama = (toplam: number, adet: number) => (adet ? toplam / adet : 0)

function reklamFiguru({ set }: GorunenSet, reklam: Reklam, dizin: MetrikDizini, gunler: readonly Gun[]): ReklamFiguru {
  const figur = figurTopla(dizin, [reklam], gunler)
  // Days without a frequency are left out, not counted as 0: 1.2, nothing and 1.4 give 1.3. If no
  // day has one the mean is 0, shown as a dash.
  const sikliklar = gunler.map((gun) => dizin.get(reklam.id)?.get(gun)?.siklik).filter((s) => s != null)
  const siklik = ortalama(topla(sikliklar, sayi), sikliklar.length)
  return {
    ...figur,
    reklamId: reklam.id,
    reklamAd: reklam.ad,
    kisaKod: reklam.kisaKod ?? '',
    setAd: set.ad ?? '',
    sorumluAd: sorumluAdi(set),
    subeAd: set.sube?.ad || ATANMAMIS,
    siklik,
    cpl: cpl(figur),
    gosterimText: tamSayi(figur.gosterim),
    erisimText: tamSayi(figur.erisim),
    harcamaText: tutar(figur.harcama),
    siklikText: siklik ? ondalik(siklik, 2) : '—',
    cplText: cplMetni(figur),
  }
}

/** What the ads are measured by. */
interface Olcut {
  cpl: number
  siklik: number
  harcama: number
}
/**
 * The price from which an ad is expensive: at an average of 100 it is 135. Null when either the ad
 * or the selection has no price to compare.
 */
const pahaliCpl = (satir: ReklamFiguru, olcut: Olcut) => (satir.cpl !== null && olcut.cpl > 0 ? 1.35 * olcut.cpl : null)
/**
 * At least 1.35, so a low average does not make ordinary ads look worn out: an average of 1.1
 * would give 1.265 and is raised to 1.35, while 1.4 gives 1.61.
 */
const yorgunSiklik = (olcut: Olcut) => Math.max(1.35, 1.15 * olcut.siklik)
const bosaHarcadi = ({ sonuc, harcama }: ReklamFiguru) => !sonuc && harcama > 0

function degerlendir(satir: ReklamFiguru, olcut: Olcut): ReklamAnalizSatir {
  const { sonuc, harcama, gosterim, siklik } = satir
  const pahaliSinir = pahaliCpl(satir, olcut)
  // Cheap enough by a fixed price or by a share of the average, whichever allows more. With 150
  // and 0.8, an average of 100 allows 150 and one of 300 allows 240.
  const cplEnCok = (taban: number, pay: number) => satir.cpl !== null && satir.cpl <= Math.max(taban, pay * olcut.cpl)

  // The limit follows the average spend per ad but never drops below 200: an average of 500 gives
  // 300, one of 100 gives 200.
  const sonucsuz = !sonuc && harcama >= Math.max(200, 0.6 * olcut.harcama)
  // A limit that is not null implies that the ad has a price, which is why `!` holds here.
  const pahali = pahaliSinir !== null && satir.cpl! >= pahaliSinir && harcama >= 200
  const yorgun = siklik >= yorgunSiklik(olcut) && harcama >= 180
  const zayif = sonuc <= 1 && harcama >= 250
  const az = gosterim < 1500 && harcama < 150
  const iyi = sonuc >= 3 && cplEnCok(150, 0.8)

  // The flags add up. An ad with no result, 400 spent at an average of 500, 6000 impressions and a
  // low frequency gets 4 + 2 + 2 = 8.
  const problemSkor =
    (sonucsuz ? 4 : 0) + (pahali ? 3 : 0) + (zayif ? 2 : 0) + (yorgun ? 2 : 0) + (gosterim >= 5000 && !sonuc ? 2 : 0)
  // Six results for 480 cost 80 each; at an average of 100 that gives 4 + 3 + 3 + 2 = 12, and a
  // frequency of 1.1 adds the last point, 13 being the most there is.
  const verimSkor =
    (iyi ? 4 : 0) +
    (sonuc >= 5 ? 3 : 0) +
    (cplEnCok(120, 0.7) ? 3 : 0) +
    (harcama >= 300 && sonuc >= 3 ? 2 : 0) +
    (siklik > 0 && siklik <= 1.2 ? 1 : 0)

  const [basarim, iyiAksiyon] = verim(verimSkor)
  // The gravest finding comes first, because several can hold at once: 400 spent for nothing may
  // be both `sonucsuz` and `zayif`, and is told as the former.
  const sorun = sonucsuz ? 'sonucsuz' : pahali ? 'pahali' : yorgun ? 'yorgun' : zayif ? 'zayif' : az ? 'az' : 'belirsiz'
  // An ad that does well has no want of data.
  const [tespit, aksiyon, kisaYorum] = sorun === 'belirsiz' && iyi ? [basarim, iyiAksiyon, basarim] : TESPITLER[sorun]
  return { ...satir, problemSkor, verimSkor, tespit, aksiyon, kisaYorum, basarim, iyiAksiyon }
}

/** Among equally good ads the cheapest leads come first, then spend without a lead's price, then ads without a lead. */
const cplYeri = ({ cpl }: ReklamAnalizSatir) => (cpl === null ? Infinity : cpl || Number.MAX_SAFE_INTEGER)
/**
 * Compares instead of subtracting, since two ads without a price are both Infinity, and Infinity
 * minus Infinity is NaN, which is no valid order.
 */
const karsilastir = (a: number, b: number) => (a === b ? 0 : a < b ? -1 : 1)

const ozetle = (satirlar: readonly ReklamAnalizSatir[], ad: (satir: ReklamAnalizSatir) => string) =>
  [...grupla(satirlar, ad)]
    .map(([grup, gruptakiler]) => {
      // Sums the group first and takes the price from the sums. Ads of 300 for 3 results and 100
      // for 2 cost 80 per result together, not 75, the mean of 100 and 50.
      const figur = sutunToplamlari(gruptakiler, ['sonuc', 'harcama', 'gosterim'])
      return { ad: grup, ...figur, cpl: cplMetni(figur) }
    })
    .sort((a, b) => b.sonuc - a.sonuc)

/** Judges every visible ad by the same few rules. */
export function reklamAnalizEt(
  setler: readonly GorunenSet[],
  dizin: MetrikDizini,
  gunler: readonly Gun[],
): ReklamAnalizi {
  const figurler = setler.flatMap((gorunen) =>
    gorunen.reklamlar.map((reklam) => reklamFiguru(gorunen, reklam, dizin, gunler)),
  )
  const toplam = sutunToplamlari(figurler, ['harcama', 'sonuc', 'erisim'])
  // The price comes from the totals, so ads that spend more weigh more. Frequency and spend are
  // means per ad, and ads with none count as 0 in them. A selection without a price gets 0, which
  // switches off the comparison of prices in `pahaliCpl`.
  const olcut: Olcut = {
    cpl: cpl(toplam) ?? 0,
    siklik: ortalama(
      topla(figurler, (f) => f.siklik),
      figurler.length,
    ),
    harcama: ortalama(toplam.harcama, figurler.length),
  }
  const satirlar = figurler.map((figur) => degerlendir(figur, olcut))

  // Wider than the `sonucsuz` finding, which needs at least 200: here an ad that spent 50 without
  // a result counts too.
  const sonucsuzReklam = satirlar.filter(bosaHarcadi).length
  const uyarilar = [
    { adet: sonucsuzReklam, metin: 'reklam harcama yaptığı halde sonuç üretmemiş görünüyor.' },
    {
      adet: satirlar.filter((s) => s.cpl !== null && olcut.cpl > 0 && s.cpl > 1.35 * olcut.cpl).length,
      metin: 'reklamın CPL değeri genel ortalamanın belirgin üstünde.',
    },
    {
      adet: satirlar.filter((s) => s.siklik >= yorgunSiklik(olcut)).length,
      metin: 'reklamda kreatif yorgunluğu riski olabilecek frekans yükselişi var.',
    },
  ]
    .filter(({ adet }) => adet)
    .map(({ adet, metin }) => `${adet} ${metin}`)

  // The sorts run on filtered or copied arrays, so the order of `satirlar` stays. Equal problem
  // scores are ordered by spend, highest first. The worst list also takes ads with a score of 0
  // that spent without a result, which keeps small waste visible when there is room.
  return {
    ozet: {
      toplamReklam: satirlar.length,
      toplamHarcama: toplam.harcama,
      toplamSonuc: toplam.sonuc,
      toplamErisim: toplam.erisim,
      ortalamaCpl: cplMetni(toplam),
      sonucUretenReklam: satirlar.filter((s) => s.sonuc > 0).length,
      sonucsuzReklam,
    },
    uyarilar: uyarilar.length
      ? uyarilar
      : [
          'Seçili aralıkta belirgin alarm veren bir dağılım görünmüyor; iyi reklamları örnek alarak optimizasyon yapılabilir.',
        ],
    enKotu: satirlar
      .filter((s) => s.problemSkor > 0 || bosaHarcadi(s))
      .sort((a, b) => b.problemSkor - a.problemSkor || b.harcama - a.harcama)
      .slice(0, 8),
    enIyi: satirlar
      .filter((s) => s.verimSkor > 0)
      .sort((a, b) => b.verimSkor - a.verimSkor || karsilastir(cplYeri(a), cplYeri(b)))
      .slice(0, 5),
    sorumluOzet: ozetle(satirlar, (s) => s.sorumluAd),
    subeOzet: ozetle(satirlar, (s) => s.subeAd),
    tumReklamlar: [...satirlar].sort((a, b) => b.harcama - a.harcama),
  }
}
