/*
 * Turns task rows into what the task lists show: relative day texts, order, counts per day,
 * choices for filters, and two column tables. Nothing here fetches or stores; each function takes
 * rows and returns new values, leaving the given array as it was. The column tables refer to the
 * survey and note helpers, so what a cell is filtered by and what it is sorted by can differ for
 * the same row. Done tasks are told from the rest by the status TAMAM alone.
 */
import { gunFarki, gunMetni, type Gun } from '../../shared/tarih'
import type { Sutun } from '../../shared/liste/tablo'
import { trSirala } from '../../shared/metin'
import { adimTemizle } from '../htbAdimlar'
import { NOT_SUZGECLERI, notSuzgecinden } from '../notlar'
import type { HtbGorevSatir } from './types'

export const bittiMi = (gorev: Pick<HtbGorevSatir, 'durum'>) => gorev.durum === 'TAMAM'

/** How far away a task is: "yarın", "3 gün geç". */
export function kalanMetni(hedefTarih: string, bugun: Gun): string {
  // The order of the arguments sets the sign: a target after today is positive, a past one
  // negative. For the 12th seen on the 15th, gun is -3 and the text "3 gün geç".
  const gun = gunFarki(bugun, hedefTarih)
  if (gun == null) return ''
  if (gun < 0) return `${-gun} gün geç`
  // The array answers for 0 and 1. For 2 the index gives undefined, so the text becomes "2 gün
  // sonra".
  return ['bugün', 'yarın'][gun] ?? `${gun} gün sonra`
}
export function yasMetni(tarih: string, bugun: Gun): string {
  // Here the past date comes first, so age is positive. A missing difference counts as 0, and a
  // date still to come also reads "bugün".
  const gun = gunFarki(tarih, bugun) ?? 0
  return gun > 0 ? `${gun} gün önce` : 'bugün'
}

/** What is done comes last, however the list is sorted. */
export const acikOnce = (gorevler: readonly HtbGorevSatir[]) => [
  ...gorevler.filter((gorev) => !bittiMi(gorev)),
  ...gorevler.filter(bittiMi),
]
/** Open tasks of each day. */
export function gunlukAcikSayilari(gorevler: readonly HtbGorevSatir[]): Map<Gun, number> {
  const sayilar = new Map<Gun, number>()
  for (const gorev of gorevler) {
    const gun = gunMetni(gorev.hedefTarih)
    // A day whose tasks are all done gets no entry, so a reader has to take a missing day as zero.
    if (!bittiMi(gorev)) sayilar.set(gun, (sayilar.get(gun) ?? 0) + 1)
  }
  return sayilar
}

/** Whose tasks, and of which branch; empty means all. */
export interface GorevSecimi {
  sorumluAd: string
  subeAd: string
}
export const secimden = (gorevler: readonly HtbGorevSatir[], { sorumluAd, subeAd }: GorevSecimi) =>
  gorevler.filter((g) => (!sorumluAd || g.sorumluAd === sorumluAd) && (!subeAd || g.subeAd === subeAd))
/** What is chosen stays on offer when its last task has gone. */
export const secenekler = (gorevler: readonly HtbGorevSatir[], secim: GorevSecimi, alan: keyof GorevSecimi) =>
  [...new Set([secim[alan], ...gorevler.map((gorev) => gorev[alan])])].filter(Boolean).sort(trSirala)

/**
 * The values are the words that anketDurumlari puts together, so a change here has to be made
 * there too.
 */
export const ANKET_SUZGECLERI = [
  { deger: '', ad: 'Tümü' },
  { deger: 'gonderildi', ad: 'Gönderildi' },
  { deger: 'sirada', ad: 'Sırada' },
  { deger: 'cevap', ad: 'Cevap var' },
  { deger: 'yok', ad: 'Yok' },
] as const
function anketDurumlari({ anketGonderildi, anketBekliyor, anketCevap }: HtbGorevSatir) {
  // An answer without a sent or waiting survey yields both words, "yok cevap". A survey that was
  // sent and answered yields "gonderildi cevap".
  if (!anketGonderildi && !anketBekliyor) return anketCevap ? 'yok cevap' : 'yok'
  return [anketGonderildi && 'gonderildi', anketBekliyor && 'sirada', anketCevap && 'cevap'].filter(Boolean).join(' ')
}
/**
 * The furthest stage decides: a row both sent and answered ranks 3, whatever is still waiting.
 */
const anketSirasi = (g: HtbGorevSatir) => (g.anketCevap ? 3 : g.anketGonderildi ? 2 : g.anketBekliyor ? 1 : 0)

const KATEGORILER: Sutun<HtbGorevSatir> = { alan: 'htbTakipDurumu', ad: 'Klinik / CRM / HTB' }
const SUBE: Sutun<HtbGorevSatir> = { alan: 'subeAd', ad: 'Şube', suzulur: true, ornek: 'şube…' }

/** Of one day's tasks and those that are late. */
export const GUNLUK_SUTUNLAR: readonly Sutun<HtbGorevSatir>[] = [
  { alan: 'hedefTarih', ad: '📅 Tarih', tur: 'tarih' },
  {
    alan: 'hastaAd',
    ad: 'Hasta / Hekim / Sorumlu',
    deger: ({ hastaAd, hekimAd, sorumluAd }) => [hastaAd, hekimAd, sorumluAd].join(' '),
    // Without this the joined text would also be the sort value; the order is to follow the
    // patient's name.
    siraDegeri: (gorev) => gorev.hastaAd,
    suzulur: true,
    ornek: 'hasta / hekim / sorumlu…',
  },
  { alan: 'tutar', ad: '💰 Tutar', deger: (gorev) => gorev.onayliTutar + gorev.kesinTutar },
  SUBE,
  KATEGORILER,
  {
    alan: 'baslik',
    ad: 'Görev',
    deger: ({ baslik, aciklama }) => `${adimTemizle(baslik)} ${aciklama ?? ''}`,
    siraDegeri: (gorev) => adimTemizle(gorev.baslik),
    suzulur: true,
    ornek: 'görev / açıklama…',
  },
  {
    alan: 'notlar',
    ad: '📝 Notlar',
    // Takes the last filter that accepts the row, so the order of NOT_SUZGECLERI matters. The
    // assertion relies on at least one of them accepting any row.
    deger: (gorev) => NOT_SUZGECLERI.findLast(({ deger }) => notSuzgecinden(gorev, deger))!.deger,
    // A row without notes sorts as -1, below one whose silence is 0 days.
    siraDegeri: (gorev) => (gorev.notSayisi ? (gorev.sessizlikGun ?? 0) : -1),
    suzulur: true,
  },
  { alan: 'anket', ad: '📩 Anket', deger: anketDurumlari, siraDegeri: anketSirasi, suzulur: true },
]

/** Of a longer period. */
export const ARALIK_SUTUNLARI: readonly Sutun<HtbGorevSatir>[] = [
  { alan: 'secim', ad: '', siralanmaz: true, secim: (g) => g.hastaAd },
  { alan: 'hedefTarih', ad: '📅 Hedef Tarih', tur: 'tarih' },
  { alan: 'hastaAd', ad: 'Hasta / Sorumlu', suzulur: true, ornek: 'ara…' },
  { ...SUBE, ornek: 'ara…' },
  KATEGORILER,
  { alan: 'baslik', ad: 'Başlık', suzulur: true, ornek: 'ara…' },
  { alan: 'aciklama', ad: 'Açıklama', siralanmaz: true, suzulur: true, ornek: 'ara…', uzun: true },
  { alan: 'durum', ad: 'Durum' },
]
