import { para, sayi } from '../../shared/bicim'
import type { TedaviGrupTipi } from '../../treatment/types'
import type { BorcKirilim, TedaviTipi } from '../types'

/** As payments, debts and messages name the treatment kinds. */
export const tedaviTipiAd: Record<TedaviTipi, string> = { 1: 'İmplant', 2: 'Normal', 3: 'Orto' }
export const tedaviTipiMi = (deger: unknown): deger is TedaviTipi => deger === 1 || deger === 2 || deger === 3

/** The kind of debt that a treatment of this group makes. */
export const grubunTipi = (grup: TedaviGrupTipi | null): TedaviTipi => (grup === 1 ? 1 : grup === 2 ? 3 : 2)

interface Borc {
  kalan: number
  tedaviTipKirilim: readonly BorcKirilim[]
}
/**
 * Why a payment can't go to this kind of debt; empty when it fits. What was paid too much for another kind lowers what
 * is owed in all. A payment that is only corrected has brought `oncekiOdenen` already.
 */
export function tipAsimi(borc: Borc, tip: TedaviTipi, odenen: number, oncekiOdenen = 0): string {
  // Sums of kuruş may be off by a hair.
  const asar = (tutar: number, kalan: number) => tutar - kalan >= 0.005
  const miktar = `ödeme miktarı (${para(odenen)}) bunu aşıyor`
  const kalan = sayi(borc.tedaviTipKirilim.find((k) => k.tip === tip)?.kalan)
  if (asar(odenen, kalan)) return `${tedaviTipiAd[tip]} kalan borcu ${para(kalan)}, ${miktar}`
  const artan = odenen - oncekiOdenen
  return artan > 0 && asar(artan, borc.kalan) ? `Toplam kalan borç ${para(Math.max(0, borc.kalan))}, ${miktar}` : ''
}
