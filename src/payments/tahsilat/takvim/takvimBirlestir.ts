/*
 * Merges the calendars that several branches give for the same month into one of the same shape.
 * Days are grouped by their number; within a group amounts are added and rows joined, each row
 * marked with its branch. Month totals, doctors and instalment maps are combined beside them,
 * while fields that belong to a single branch are emptied.
 */
import { topla } from '../../../shared/liste'
import { hekimleriBirlestir, ozetleriBirlestir } from '../borcluBirlestir'
import type { TahsilatTakvim, TahsilatTakvimGun } from '../types'

/**
 * Added up across branches. A day's field that is in neither this list nor the next keeps the
 * first branch's value, so a new amount must be entered here.
 */
const TUTARLAR = [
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
const LISTELER = [
  'satirlar',
  'planSatirlar',
  'ertelendiSatirlar',
  'failSatirlar',
  'eklenenSatirlar',
  'bekleniyorSatirlar',
] as const

/** One day out of those of several branches; each row says where it comes from. */
function gunleriBirlestir(gunler: readonly { gun: TahsilatTakvimGun; subeAd: string }[]): TahsilatTakvimGun {
  // Rows are copied, so the branches' own calendars stay unchanged. A name already on the row
  // wins; an empty one is replaced.
  const subeli = <S extends { subeAd?: string }>(liste: (gun: TahsilatTakvimGun) => S[]) =>
    gunler.flatMap(({ gun, subeAd }) => liste(gun).map((satir) => ({ ...satir, subeAd: satir.subeAd || subeAd })))
  return {
    ...gunler[0].gun,
    ...Object.fromEntries(TUTARLAR.map((ad) => [ad, topla(gunler, ({ gun }) => gun[ad])])),
    ...Object.fromEntries(LISTELER.map((ad) => [ad, subeli((gun) => gun[ad])])),
    tahsilatlar: subeli((gun) => gun.tahsilatlar),
  }
}

/** One month out of those of several branches, in their order. */
export function takvimleriBirlestir(takvimler: readonly TahsilatTakvim[]): TahsilatTakvim {
  // Branches without a list for the month have no say in the approval: two approved ones and one
  // without a list still give 1.
  const listeli = takvimler.filter((t) => t.snapshotYok !== 1)
  const gunler = new Map<number, { gun: TahsilatTakvimGun; subeAd: string }[]>()
  // A day that only some branches have is kept, with those branches alone.
  for (const { subeAd, gunler: gelenler } of takvimler)
    for (const gun of gelenler) gunler.set(gun.gun, [...(gunler.get(gun.gun) ?? []), { gun, subeAd }])
  // Needs at least one calendar, as the period is read from the first. If two instalment maps
  // share a key, the later branch's entry stays.
  return {
    ...ozetleriBirlestir(takvimler),
    aylikPlanToplam: topla(takvimler, (t) => t.aylikPlanToplam),
    aylikBlokede: topla(takvimler, (t) => t.aylikBlokede),
    aylikErtelemeIn: topla(takvimler, (t) => t.aylikErtelemeIn),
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
    gunler: [...gunler.values()].map(gunleriBirlestir).sort((a, b) => a.gun - b.gun),
  }
}
