/*
 * Maps each treatment group to its names and badge style, and derives from that the choices for
 * forms.
 */
import type { TedaviGrupTipi } from '../../treatment/types'

interface Grup {
  ad: string
  /** On badges in narrow tables. */
  kisa: string
  sinif: string
}
export const tedaviGruplari: Record<TedaviGrupTipi, Grup> = {
  0: { ad: 'Endodonti', kisa: 'Endo', sinif: 'badge-info' },
  1: { ad: 'İmplant', kisa: 'İmplant', sinif: 'badge-warning' },
  2: { ad: 'Ortodonti', kisa: 'Orto', sinif: 'badge-primary' },
  3: { ad: 'Protez', kisa: 'Protez', sinif: 'badge-error' },
}
/**
 * The numbers are written out because an object's keys would come back as strings.
 */
export const grupSecenekleri = ([0, 1, 2, 3] as const).map((tip) => ({ tip, ad: tedaviGruplari[tip].ad }))
