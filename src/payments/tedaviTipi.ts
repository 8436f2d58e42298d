import type { TedaviGrupTipi } from '../treatment/types'
import type { TedaviTipi } from './types'

/** As payments, debts and messages name the treatment kinds. */
export const tedaviTipiAd: Record<TedaviTipi, string> = { 1: 'İmplant', 2: 'Normal', 3: 'Orto' }

/** The kind of debt that a treatment of this group makes. */
export const grubunTipi = (grup: TedaviGrupTipi | null): TedaviTipi => (grup === 1 ? 1 : grup === 2 ? 3 : 2)
