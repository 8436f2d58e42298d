import { paraTl, sayi } from '../../shared/bicim'
import { grupla, metinSuz, sutunToplamlari, topla } from '../../shared/liste/liste'
import { tamAd, trSirala } from '../../shared/metin'
import { hekimTarafiMi } from '../../shared/oturum/roller'
import { tarihGoster, tarihSaatGoster } from '../../shared/tarih'
import type { RaporHastaSatir } from '../types'

/** A row, and when it was read or last written to, by the server's clock. */
export type RaporSatiri = RaporHastaSatir & { okundu: Date }

/** Who may mark treatments as finished while closing a process; the small front office is not among them. */
export const disBitirebilirMi = (rol: string) => rol === 'ROLE_MUDUR' || rol === 'ROLE_SEKRETER' || hekimTarafiMi(rol)

const kurus = (tutar: number) => Math.round(tutar * 100)
/** Holds the payment plan against the debt: it asks for more than is owed, or covers less. */
export function planSapmasi({
  taksitler,
  kalanBorc,
}: Pick<RaporHastaSatir, 'taksitler' | 'kalanBorc'>): { tip: 'EKSIK' | 'FAZLA'; miktar: number } | null {
  if (!taksitler?.length) return null
  const acik = taksitler.filter((t) => t.durum !== 2 && t.durum !== 5)
  const fark = kurus(topla(acik, (t) => Math.max(0, sayi(t.kalan)))) - kurus(sayi(kalanBorc))
  return fark ? { tip: fark > 0 ? 'FAZLA' : 'EKSIK', miktar: Math.abs(fark) / 100 } : null
}

const TOPLANANLAR = [
  'onayliPlanUcret',
  'kesinlesmemisPlanUcret',
  'odenen',
  'buAyOdenen',
  'buAyKesinti',
  'buAyBlokede',
  'kalanBorc',
  'yarimDisSayisi',
  'bitenDisSayisi',
  'denetimNotSayisi',
] as const
export type RaporToplami = Record<(typeof TOPLANANLAR)[number], number>
export const raporToplami = (satirlar: readonly RaporHastaSatir[]): RaporToplami =>
  sutunToplamlari(satirlar, TOPLANANLAR)

/** The filter value for patients without a doctor. */
export const HEKIMSIZ = '-'
export interface RaporFiltresi {
  ad: string
  hekim: string
  sorumlu: string
  taksit: '' | 'VAR'
}
/** A filter whose control the view doesn't show must not shorten the list unseen. */
export function raporSuz<T extends RaporHastaSatir>(
  satirlar: readonly T[],
  { ad, hekim, sorumlu, taksit }: RaporFiltresi,
  gorunen: Record<'hekim' | 'sorumlu' | 'taksit', boolean>,
): readonly T[] {
  const kalan = satirlar.filter(
    (s) =>
      (!gorunen.hekim || !hekim || (hekim === HEKIMSIZ ? !s.hekimAd : s.hekimAd === hekim)) &&
      (!gorunen.sorumlu || !sorumlu || s.sorumluAd === sorumlu) &&
      (!gorunen.taksit || !taksit || !!s.taksitler?.some((t) => t.durum === 8)),
  )
  return metinSuz(kalan, ad, tamAd)
}

/** Doctors by the number of their patients; those without one come last. */
export function hekimGruplari(satirlar: readonly RaporHastaSatir[]): { ad: string; adet: number }[] {
  return [...grupla(satirlar, (s) => s.hekimAd || '')]
    .map(([ad, hastalar]) => ({ ad, adet: hastalar.length }))
    .sort((a, b) => Number(!a.ad) - Number(!b.ad) || b.adet - a.adet || trSirala(a.ad, b.ad))
}

/** Amounts of nothing are left out of the rows. */
export const varsaTl = (tutar: unknown) => (sayi(tutar) > 0 ? paraTl(tutar) : '—')

/** A moment with its time where it has one; what is no date stays as it came. */
export const anGoster = (an: string) => (an.length > 10 ? tarihSaatGoster(an, an) : tarihGoster(an, an))

/** The share of the approved plans that is paid, in whole percent. */
export const odemeOrani = ({ onayliPlanUcret, odenen }: RaporHastaSatir) =>
  sayi(onayliPlanUcret) > 0 ? Math.round((sayi(odenen) / sayi(onayliPlanUcret)) * 100) : 0

export const BASLAYAN_GRUPLARI = [
  { baslayan: true, ad: 'Başlayan', ikon: '🟢', baslik: 'Tedaviye Başlanan / Ödeme Yapmış' },
  { baslayan: false, ad: 'Gri', ikon: '🔘', baslik: 'Gelmeme İhtimali Olan (Gri)' },
] as const
/** The two groups, one after the other; a patient whom the server put into neither is in none. */
export const baslayanlaraAyir = (satirlar: readonly RaporHastaSatir[]) =>
  BASLAYAN_GRUPLARI.map((grup) => ({ ...grup, satirlar: satirlar.filter((s) => s.baslayan === grup.baslayan) }))

/** Of what each row may carry, the part that a treatment's end changes. */
type DisSayilari = Pick<RaporHastaSatir, 'yarimDisSayisi' | 'bitenDisSayisi'>
/** A tooth is finished with its last unfinished treatment. */
export function bitenDislerle<S extends DisSayilari>(
  satir: S,
  yarimTedaviler: readonly { id: number; disNo: string }[],
  bitenIdler: readonly number[],
): S {
  const disler = (liste: typeof yarimTedaviler) => new Set(liste.map((t) => t.disNo)).size
  const biten = disler(yarimTedaviler) - disler(yarimTedaviler.filter((t) => !bitenIdler.includes(t.id)))
  return {
    ...satir,
    yarimDisSayisi: Math.max(0, sayi(satir.yarimDisSayisi) - biten),
    bitenDisSayisi: sayi(satir.bitenDisSayisi) + biten,
  }
}
