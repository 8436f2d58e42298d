import type { Renk } from '../shared/renk'
import { oncelikKodu, type OlcuOncelik } from './olcu'

const RENKLER: Record<OlcuOncelik, Renk> = {
  AC: 'warning',
  CAC: 'error',
  R: '#be3f7c',
  BE: '#4f46a5',
  DB: 'success',
}
const NORMAL: Renk = '#dbe2e8'

/** Priorities have one colour wherever an order is shown. */
export const oncelikRenk = (takipTipi: string | null | undefined): Renk =>
  (RENKLER as Record<string, Renk | undefined>)[oncelikKodu(takipTipi) ?? ''] ?? NORMAL
