import { para, sayi } from '../shared/bicim'
import type { TedaviGrupTipi } from '../treatment/types'
import type { BorcKirilim, TedaviTipi } from './types'

/** As payments, debts and messages name the treatment kinds. */
export const tedaviTipiAd: Record<TedaviTipi, string> = { 1: 'İmplant', 2: 'Normal', 3: 'Orto' }
export const tedaviTipiMi = (deger: unknown): deger is TedaviTipi => deger === 1 || deger === 2 || deger === 3

/** The kind of debt that a treatment of this group makes. */
export const grubunTipi = (grup: TedaviGrupTipi | null): TedaviTipi => (grup === 1 ? 1 : grup === 2 ? 3 : 2)

/** Why a payment can't go to this kind of debt; empty when it fits. Sums of kuruş may be off by a hair. */
export function tipAsimi(kirilim: readonly BorcKirilim[], tip: TedaviTipi, odenen: number): string {
  const kalan = sayi(kirilim.find((k) => k.tip === tip)?.kalan)
  return odenen - kalan < 0.005
    ? ''
    : `${tedaviTipiAd[tip]} kalan borcu ${para(kalan)}, ödeme miktarı (${para(odenen)}) bunu aşıyor`
}
