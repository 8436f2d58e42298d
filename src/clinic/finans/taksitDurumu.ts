import type { PlanlananOdemeDurum } from '../../payments/types'
import { grupla, sirala } from '../../shared/liste/liste'
import type { FinansTaksit } from './types'

interface Durum {
  ad: string
  rozet: string
  satir: string
}
/** How the finance list words and tints an instalment's state; the others show their number. */
export const TAKSIT_DURUMLARI: Partial<Record<PlanlananOdemeDurum, Durum>> = {
  0: { ad: 'Alındı', rozet: 'badge-success', satir: 'bg-success/10' },
  1: { ad: 'Beklemede', rozet: 'badge-warning', satir: 'bg-warning/15' },
  2: { ad: 'Fail', rozet: 'badge-error', satir: 'bg-error/10' },
  5: { ad: 'Devredildi', rozet: 'badge-accent', satir: 'bg-accent/10' },
  6: { ad: 'Draft', rozet: '', satir: '' },
}

/** Each patient's instalments, the earliest first; one without a day counts as the earliest. */
export const hastaTaksitleri = (taksitler: readonly FinansTaksit[]) =>
  grupla(
    sirala(taksitler, (t) => t.tarih, 'artan', { tur: 'tarih', eksik: 'kucuk' }),
    (t) => t.hastaId,
  )
