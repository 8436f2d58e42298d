/*
 * Turns the answers of several branches into one answer of the same shape, for the debtor list,
 * the summary and the calendar. Named amount columns are added up, rows are put one after another
 * with their branch's name, and doctors are counted together. The target counts as approved only
 * if each branch that has something to approve has done so. The calendar builds on the summary's
 * merge and then replaces what it decides differently.
 */
import { grupla, sutunToplamlari, topla } from '../../shared/liste/liste'
import type { HekimAdedi, TahsilatListesi, TahsilatOzet, TahsilatTakvim, TahsilatTakvimGun } from './types'

/** A doctor who works in several branches counts once, the busiest comes first. */
const hekimleriBirlestir = (listeler: readonly Pick<TahsilatListesi, 'hekimListesi'>[]): HekimAdedi[] =>
  [
    ...grupla(
      listeler.flatMap((l) => l.hekimListesi),
      (h) => h.ad || null,
    ),
  ]
    .map(([ad, satirlar]) => ({ ad, count: topla(satirlar, (h) => h.count) }))
    .sort((a, b) => b.count - a.count)

const LISTE_TUTARLARI = [
  'snapshotKayitSayisi',
  'ayBasiAktifBorc',
  'romHedefToplam',
  'buAyOdenen',
  'buAyBlokede',
] as const
/** One list out of those of several branches, in their order. A merged list has no locks of its own. */
export function listeleriBirlestir(ay: number, yil: number, listeler: readonly TahsilatListesi[]): TahsilatListesi {
  // Only the two flags look at the lists that exist; sums, patients and doctors are taken from all
  // answers.
  const olan = listeler.filter((l) => l.listeOlusturuldu === 1)
  // The length is tested before `every`, which is true for an empty array and would call a month
  // without lists approved. A patient listed by two branches stays in twice, told apart by
  // `subeId`.
  return {
    subeId: null,
    subeAd: '',
    donemAy: ay,
    donemYil: yil,
    editUnlocked: 0,
    listeOlusturuldu: olan.length ? 1 : 0,
    ...sutunToplamlari(listeler, LISTE_TUTARLARI),
    romHedefOnayli: olan.length && olan.every((l) => l.romHedefOnayli === 1) ? 1 : 0,
    romHedefTarih: null,
    romHedefByAd: null,
    hastalar: listeler.flatMap(({ subeId, subeAd, hastalar }) =>
      hastalar.map((h) => ({ ...h, subeId: subeId ?? h.subeId, subeAd: subeAd || '' })),
    ),
    hekimListesi: hekimleriBirlestir(listeler),
  }
}

/**
 * The calendar's totals are summed by these names as well, since `takvimleriBirlestir` hands its
 * months to `ozetleriBirlestir`.
 */
const OZET_TUTARLARI = [
  'kalanBorcToplam',
  'kalanBorcOrtoHaric',
  'aylikBekleyenPlan',
  'aylikSonrakiPlan',
  'aylikOdenenToplam',
  'aylikErtelenenOut',
  'aylikFailOut',
  'hastaAdet',
  'buAyHastaAdet',
  'ayBasiAktifBorc',
  'ayBasiOrtoBorc',
  'subeAktifBorc',
  'subeAktifBorcOrto',
  'romHedefToplam',
] as const

export function ozetleriBirlestir(ozetler: readonly TahsilatOzet[]): TahsilatOzet {
  // A branch without listed patients has nothing that could be approved.
  const listeli = ozetler.filter((o) => o.hastaAdet > 0)
  // With patient counts 4 and 0 and approvals 1 and 0 the result is 1; with counts 4 and 2 it is
  // 0.
  return {
    ...sutunToplamlari(ozetler, OZET_TUTARLARI),
    romHedefOnayli: listeli.length && listeli.every((o) => o.romHedefOnayli === 1) ? 1 : 0,
  }
}

const GUN_TUTARLARI = [
  'planToplam',
  'orijinalPlan',
  'odenenToplam',
  'romOdenenToplam',
  'romDisiOdenenToplam',
  'ertelemeIn',
  'ertelenenOut',
  'failOut',
  'bekleniyor',
  'satirSayisi',
  'ertelenenSatirSayisi',
  'yeniHastaPlanToplam',
  'yeniHastaSayi',
] as const
const GUN_LISTELERI = [
  'satirlar',
  'planSatirlar',
  'ertelendiSatirlar',
  'failSatirlar',
  'eklenenSatirlar',
  'bekleniyorSatirlar',
  'tahsilatlar',
] as const

/** One day out of those of several branches; each row says where it comes from. */
function gunleriBirlestir(parcalar: readonly { gun: TahsilatTakvimGun; subeAd: string }[]): TahsilatTakvimGun {
  const gunler = parcalar.map(({ gun }) => gun)
  // A row that already names its branch keeps that name; the others get the name of the answer
  // they came in.
  const satirlari = (ad: (typeof GUN_LISTELERI)[number]) =>
    parcalar.flatMap(({ gun, subeAd }) => gun[ad].map((satir) => ({ ...satir, subeAd: satir.subeAd || subeAd })))
  // The order of the spreads matters: the first branch's day supplies the day number and whatever
  // neither constant names, then sums and joined rows replace its own. An amount missing from
  // `GUN_TUTARLARI` would show the first branch's value alone.
  return {
    ...gunler[0],
    ...sutunToplamlari(gunler, GUN_TUTARLARI),
    ...Object.fromEntries(GUN_LISTELERI.map((ad) => [ad, satirlari(ad)])),
  }
}

/** One month out of those of several branches, in their order. */
export function takvimleriBirlestir(takvimler: readonly TahsilatTakvim[]): TahsilatTakvim {
  const listeli = takvimler.filter((t) => t.snapshotYok !== 1)
  // Each day is paired with its branch's name before the grouping, which would otherwise lose
  // where it came from.
  const gunler = takvimler.flatMap(({ subeAd, gunler }) => gunler.map((gun) => ({ gun, subeAd })))
  // At least one month is required, as the period is read from the first. The approval must stand
  // below the summary's spread, because here `snapshotYok` decides which branches count, not the
  // number of patients. Where two branches hold the same key in `hastaTaksitMap`, the later one's
  // entry stays. Days are sorted at the end since a day found only in a later branch is met late:
  // 1, 3 and then 2.
  return {
    ...ozetleriBirlestir(takvimler),
    ...sutunToplamlari(takvimler, ['aylikPlanToplam', 'aylikBlokede', 'aylikErtelemeIn']),
    subeId: null,
    subeAd: '',
    donemAy: takvimler[0].donemAy,
    donemYil: takvimler[0].donemYil,
    editUnlocked: 0,
    romHedefTarih: null,
    romHedefByAd: null,
    snapshotYok: listeli.length ? 0 : 1,
    romHedefOnayli: listeli.length && listeli.every((t) => t.romHedefOnayli === 1) ? 1 : 0,
    hekimListesi: hekimleriBirlestir(takvimler),
    hastaTaksitMap: Object.assign({}, ...takvimler.map((t) => t.hastaTaksitMap)),
    gunler: [...grupla(gunler, ({ gun }) => gun.gun).values()].map(gunleriBirlestir).sort((a, b) => a.gun - b.gun),
  }
}
