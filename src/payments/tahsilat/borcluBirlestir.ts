/*
 * Adds the results of several branches up into one of the same shape, so that a reader of a single
 * branch's data can take the merged one too. Lists and summaries are merged separately: amounts
 * are summed, patients are strung together, and doctors go through `hekimleriBirlestir`. Approval
 * is a flag and not a sum, so it is 1 only when every branch that counts has it. The inputs stay
 * unchanged.
 */
import { sayi } from '../../shared/bicim'
import { topla } from '../../shared/liste'
import type { HekimAdedi, TahsilatListesi, TahsilatOzet } from './types'

/** A doctor who works in several branches counts once, the busiest comes first. */
export function hekimleriBirlestir(listeler: readonly Pick<TahsilatListesi, 'hekimListesi'>[]): HekimAdedi[] {
  // Doctors without a name share the key ''. Counts of 3 and 2 under one name in two branches
  // become a single 5.
  const hekimler = new Map<string, number>()
  for (const { ad, count } of listeler.flatMap((l) => l.hekimListesi))
    hekimler.set(ad || '', (hekimler.get(ad || '') ?? 0) + sayi(count))
  // The key '' becomes null again here, as the lists had it.
  return [...hekimler].map(([ad, count]) => ({ ad: ad || null, count })).sort((a, b) => b.count - a.count)
}

/** One list out of those of several branches, in their order. A merged list has no locks of its own. */
export function listeleriBirlestir(ay: number, yil: number, listeler: readonly TahsilatListesi[]): TahsilatListesi {
  // Branches without a created list don't hold the approval back, though their sums still count.
  // With none created the flag must be 0, and `every` on an empty list would say true.
  const olan = listeler.filter((l) => l.listeOlusturuldu === 1)
  return {
    subeId: null,
    subeAd: '',
    donemAy: ay,
    donemYil: yil,
    editUnlocked: 0,
    listeOlusturuldu: olan.length ? 1 : 0,
    snapshotKayitSayisi: topla(listeler, (l) => l.snapshotKayitSayisi),
    ayBasiAktifBorc: topla(listeler, (l) => l.ayBasiAktifBorc),
    romHedefToplam: topla(listeler, (l) => l.romHedefToplam),
    romHedefOnayli: olan.length && olan.every((l) => l.romHedefOnayli === 1) ? 1 : 0,
    romHedefTarih: null,
    romHedefByAd: null,
    buAyOdenen: topla(listeler, (l) => l.buAyOdenen),
    buAyBlokede: topla(listeler, (l) => l.buAyBlokede),
    hastalar: listeler.flatMap(({ subeId, subeAd, hastalar }) =>
      hastalar.map((h) => ({ ...h, subeId: subeId ?? h.subeId, subeAd: subeAd || '' })),
    ),
    hekimListesi: hekimleriBirlestir(listeler),
  }
}

/**
 * Only fields that may be added belong here; `as const` keeps their names as types for the cast
 * below.
 */
const TOPLANAN = [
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
  // The `kesinDonen…` figures are not carried over, so `romOzeti` turns them into null for a
  // merged summary.
  return {
    ...(Object.fromEntries(TOPLANAN.map((ad) => [ad, topla(ozetler, (o) => o[ad])])) as Record<
      (typeof TOPLANAN)[number],
      number
    >),
    romHedefOnayli: listeli.length && listeli.every((o) => o.romHedefOnayli === 1) ? 1 : 0,
  }
}
