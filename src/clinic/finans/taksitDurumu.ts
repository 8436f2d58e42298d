import type { PlanlananOdemeDurum } from '../../payments/types'
import { tarihOku } from '../../shared/tarih'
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
export function hastaTaksitleri(taksitler: readonly FinansTaksit[]): Map<number, FinansTaksit[]> {
  const gunu = (t: FinansTaksit) => tarihOku(t.tarih)?.getTime() ?? 0
  const hastalar = new Map<number, FinansTaksit[]>()
  for (const taksit of [...taksitler].sort((a, b) => gunu(a) - gunu(b)))
    if (taksit.hastaId) hastalar.set(taksit.hastaId, [...(hastalar.get(taksit.hastaId) ?? []), taksit])
  return hastalar
}
