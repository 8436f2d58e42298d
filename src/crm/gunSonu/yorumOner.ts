/*
 * Turns a day's figures into a bulleted comment of four sentences, along with a proposed rating
 * and a focus for tomorrow. The figures are first made into plain numbers, which the sentence
 * builders and the focus share; approvals, bonus and rating also read the raw summary. Wordings
 * are drawn at random, so two calls on the same day can differ in text but not in rating or focus.
 * Nothing is stored between calls.
 */
import { paraOnde, sayi, yuvarla } from '../../shared/bicim'
import { verdictBul, type Odak, type Performans } from './gunSonu'
import type { CrmGunSonu, YoneticiDegerlendirme } from './types'

/** Several wordings of one thing, so that a team doesn't read the same comment every evening. */
const UYARILAR = ['. Bu orana dikkat edelim', '. Bu oranı birlikte toparlamamız lazım', '. Buna dikkat etmemiz lazım']
/**
 * These begin with the full stop of the sentence before them and have none at their end, because
 * gelisCumlesi adds the last one.
 */
const OVGULER = ['. Bu oran iyi', '. Bu tarafı iyi götürmüşsün']
/**
 * telefonCumlesi compares with this constant to decide whether advice follows, so the verdict can
 * be reworded here alone.
 */
const VERIMSIZ = 'verimsiz'
const VERIMSIZ_EKLERI = [' · yarın telefonda daha uzun kalman lazım', ' · yarın aramaya biraz daha yüklenmeliyiz']
/**
 * Whole sentences with a leading space, since they are put after a finished sentence.
 */
const TAVSIYELER = [
  ' Yarın onlardan birkaçını tekrar ararsan iyi olur.',
  ' Yarın kesinleşmemiş listesini bir elden geçirmende fayda var.',
]
/**
 * Math.random stays below 1, so the index never reaches the length. An empty list would give
 * undefined.
 */
const birini = (ifadeler: readonly string[]) => ifadeler[Math.floor(Math.random() * ifadeler.length)]

/**
 * Null stands for "no rate" when there is nothing to divide by, so a caller can tell it from a
 * real 0.
 */
const yuzdesi = (pay: number, payda: number) => (payda ? yuvarla((pay / payda) * 100) : null)
/**
 * Puts the decimal comma into rates and multiples, 2.5 becoming 2,5. It groups no thousands; sums
 * of money go through paraOnde instead.
 */
const virgullu = (deger: number) => String(deger).replace('.', ',')

/**
 * Tested from the highest limit down, so 90 must come before 70 and 70 before 50.
 */
const sureHukmu = (dk: number) =>
  dk >= 90 ? 'gayet güzel' : dk >= 70 ? 'güzel' : dk >= 50 ? 'tempo yerinde' : VERIMSIZ

type Sayilar = Record<
  'taze' | 'verilen' | 'tazeden' | 'eskiden' | 'gelen' | 'gelmeyen' | 'bekleyen' | 'kisi' | 'dk' | 'kesinlesmemis',
  number
>

function randevuCumlesi({ taze, verilen, tazeden, eskiden }: Sayilar): string {
  // Without a total the split into fresh and old is not looked at; only the number of fresh leads
  // decides the wording.
  if (!verilen)
    return taze > 0
      ? `Randevu çıkmamış — ${taze} taze lead düştü, hiçbirine randevu verilmemiş.`
      : 'Randevu çıkmamış — bugün taze lead de düşmemiş.'
  // A rate of fewer leads says nothing.
  const orani = taze >= 5 ? ` · %${yuzdesi(tazeden, taze)} randevu verme oranı` : ''
  // The rate hangs on the fresh part, so it disappears when no fresh lead got an appointment: 5
  // leads with 2 appointments read "2 · %40", with none just the words.
  const yeni = tazeden > 0 ? `yeni leadlerden ${tazeden}${orani}` : 'yeni leadlerden randevu çıkmamış'
  const eski = eskiden > 0 ? `eski leadlerden ${eskiden}` : 'eski leadlerden randevu çıkmamış'
  return `Toplam ${verilen} randevu (${yeni}), ${eski}.`
}

function gelisCumlesi({ gelen, gelmeyen, bekleyen }: Sayilar): string {
  const toplam = gelen + gelmeyen + bekleyen
  if (!toplam) return 'Bugüne düşen randevu yokmuş.'
  // Those still unmarked are left out here, as their outcome would distort the rate. With 3 came,
  // 2 not and 4 unmarked the total is 9, but the rate is 2 of 5, %40.
  const sonuclu = gelen + gelmeyen
  const oran = yuzdesi(gelmeyen, sonuclu) ?? 0
  // Below three outcomes neither the rate nor a judgement is given, as one person would swing it
  // too far.
  const olculur = sonuclu >= 3
  const bas = `Bugüne ${toplam} randevu bekleniyordu`
  let cumle = `${bas} — ${gelen} geldi, ${gelmeyen} gelmedi${olculur ? ` (%${oran} gelmeme)` : ''}`
  // The two extremes replace the plain count. The first needs at least one outcome, or a day of
  // unmarked patients would read as if all had come; the second waits for three.
  if (sonuclu && !gelmeyen) cumle = `${bas}, hepsi gelmiş`
  else if (!gelen && olculur) cumle = `${bas}, hiçbiri gelmemiş (%100 gelmeme)`
  if (bekleyen > 0) cumle += ` · ${bekleyen} tanesi hâlâ işaretlenmemiş`
  return `${cumle}${olculur ? birini(oran >= 40 ? UYARILAR : OVGULER) : ''}.`
}

function telefonCumlesi({ kisi, dk }: Sayilar): string {
  // Either figure alone is enough to get past this, so a call of 0 minutes with someone reached
  // still gets the normal sentence.
  if (!kisi && !dk) return 'Bugün hiç arama kaydı görünmüyor, buna bakmamız lazım.'
  const hukum = sureHukmu(dk)
  const ek = hukum === VERIMSIZ ? birini(VERIMSIZ_EKLERI) : ''
  return `${kisi} hasta ile toplam ${dk} dk konuşulmuş — ${hukum}${ek}.`
}

function primEki(ozet: CrmGunSonu): string {
  // The loose comparison catches undefined as well as null; a rate of 0 is a real step and still
  // gets its text.
  if (ozet.primOran == null) return ''
  const dilim = ` — ${ozet.primSubeAd || 'şube'} merdiveninde ${paraOnde(ozet.primSubeCiro)} ile %${virgullu(ozet.primOran)} dilimindesin`
  return ozet.primSonrakiOran == null
    ? `${dilim}, son basamaktasın`
    : `${dilim}, %${virgullu(ozet.primSonrakiOran)} dilimine ${paraOnde(ozet.primSonrakiKalanTl)} kaldı`
}

function kesinlesmemisCumlesi(adet: number, tutar: number, onaylanan: number): string {
  if (!adet) return 'Kesinleşmemişte bekleyen hasta yok.'
  const tl = paraOnde(tutar)
  // Up to twice the approved sum counts as balanced: 200 against 100 is, 201 is not.
  if (tutar <= 2 * onaylanan)
    return birini([
      `Kesinleşmemişte ${adet} hasta var (${tl}), onaylananla arası dengeli — bu tempoyu koru.`,
      `Kesinleşmemişte ${adet} hasta duruyor (${tl}); oran iyi görünüyor, böyle devam.`,
    ])
  // Rounded to one decimal, 250 against 100 being 2.5. The limit of 20 below is checked on the
  // rounded value, so 2004 against 100 still reads as 20 times. Null when nothing is approved
  // keeps the division by zero out.
  const kat = onaylanan ? yuvarla((tutar / onaylanan) * 10) / 10 : null
  const agir =
    kat != null && kat <= 20
      ? [
          `Kesinleşmemişte ${adet} hasta duruyor (${tl}); onaylananın ${virgullu(kat)} katı — asıl para orada.`,
          `${adet} hasta kesinleşmemişte kalmış (${tl}), onayladığının ${virgullu(kat)} katı.`,
        ]
      : [
          `Kesinleşmemişte ${adet} hasta duruyor (${tl}) — asıl para orada bekliyor.`,
          `${adet} hasta kesinleşmemişte bekliyor (${tl}), buraya yüklenmemiz lazım.`,
        ]
  return birini(agir) + birini(TAVSIYELER)
}

/**
 * Today, the month and the bonus step run together as one sentence, and the unconfirmed patients
 * follow as the next. That is why the parts carry their own separators and primEki may be empty.
 */
function onayCumlesi(ozet: CrmGunSonu, { kesinlesmemis }: Sayilar): string {
  const bugun =
    sayi(ozet.onaylananBugunCount) > 0
      ? `Bugün ${ozet.onaylananBugunCount} onay alınmış (${paraOnde(ozet.onaylananBugunTl)})`
      : 'Bugün onaya dönen olmamış'
  const ay =
    sayi(ozet.onaylananAyCount) > 0
      ? `; bu ay ${ozet.onaylananAyCount} onaylanan var (${paraOnde(ozet.onaylananAyTl)})`
      : '; bu ay henüz onaylanan yok'
  const bekleyen = kesinlesmemisCumlesi(kesinlesmemis, sayi(ozet.kesinlesmemisAyTl), sayi(ozet.onaylananAyTl))
  return `${bugun}${ay}${primEki(ozet)}. ${bekleyen}`
}

function performansi({ verdict, surecMetrikler }: CrmGunSonu): Performans {
  // The metrics may be missing altogether, which counts as no red one.
  const kirmizi = (surecMetrikler ?? []).filter((m) => m.renk === 'kirmizi').length
  // A verdict that verdictBul recognises decides by itself. Otherwise two red metrics give
  // 'zayif', one 'normal' and none 'iyi'.
  return verdictBul(verdict)?.performans ?? (kirmizi >= 2 ? 'zayif' : kirmizi ? 'normal' : 'iyi')
}
function yarininOdagi(s: Sayilar): Odak {
  // Time on the phone comes first: below 50 minutes the other figures are not weighed.
  if (s.dk < 50) return 'kalite'
  // Unlike the sentence on arrivals, this asks for no minimum of outcomes: a single patient who
  // didn't come is already 100 percent. Fresh leads without one appointment lead to the same
  // focus.
  if ((yuzdesi(s.gelmeyen, s.gelen + s.gelmeyen) ?? 0) >= 40 || (s.taze > 0 && !s.tazeden)) return 'randevu'
  return s.kesinlesmemis >= 2 ? 'takip' : 'kalite'
}

/** Writes the manager's comment on an agent's day from its figures, and proposes how to rate it. */
export function yorumOner(ozet: CrmGunSonu | null, ad: string): YoneticiDegerlendirme | null {
  if (!ozet) return null
  const s: Sayilar = {
    taze: sayi(ozet.toplamBugunAday),
    verilen: sayi(ozet.sonucRandevu),
    tazeden: sayi(ozet.sonucRandevuYeni),
    eskiden: sayi(ozet.sonucRandevuEski),
    gelen: sayi(ozet.sonucGeldi),
    gelmeyen: sayi(ozet.sonucGelmedi),
    bekleyen: sayi(ozet.sonucBekleyen),
    kisi: sayi(ozet.konusulanHasta),
    dk: sayi(ozet.konusmaDk),
    kesinlesmemis: sayi(ozet.kesinlesmemisAyCount),
  }
  // The order is what the reader sees, and the tests pick sentences by it. A blank name adds no
  // line of its own, so the first bullet then opens the text.
  const cumleler = [randevuCumlesi(s), gelisCumlesi(s), telefonCumlesi(s), onayCumlesi(ozet, s)]
  return {
    yorum: [...(ad.trim() ? [ad.trim()] : []), ...cumleler.map((c) => `· ${c}`)].join('\n'),
    performans: performansi(ozet),
    yarinOdak: yarininOdagi(s),
  }
}
