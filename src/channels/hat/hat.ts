import type { WpHealth } from '../../crm/cerceve/hatSagligi'
import type { WpHat } from '../../crm/types'
import { sayi } from '../../shared/bicim'

/** A line with what the gateway last said of it; nothing when it gave no answer. */
export interface HatSatiri extends WpHat {
  saglik: WpHealth | null
}

/** A line that heard nothing for longer may be connected, but nobody should rely on it. */
const CANLI_SN = 3600
export const onlineMi = (saglik: WpHealth | null): boolean =>
  saglik?.state === 'CONNECTED' && saglik.ackAgeSec != null && saglik.ackAgeSec <= CANLI_SN

interface HatDurumu {
  ad: string
  renk: string
}
const DURUMLAR: Record<string, HatDurumu> = {
  UNPAIRED: { ad: '🔵 QR BEKLİYOR', renk: 'badge-info' },
  CONFLICT: { ad: '🔴 ÇAKIŞMA', renk: 'badge-error' },
  ERROR: { ad: '🔴 ERROR', renk: 'badge-error' },
}
export function hatDurumu(saglik: WpHealth | null): HatDurumu {
  if (!saglik) return { ad: '⚫ INIT YOK', renk: 'badge-neutral' }
  if (saglik.state === 'CONNECTED')
    return onlineMi(saglik) ? { ad: '🟢 ONLINE', renk: 'badge-success' } : { ad: '🟡 PASİF', renk: 'badge-warning' }
  return DURUMLAR[saglik.state ?? ''] ?? { ad: `⚫ ${saglik.state || 'BILINMIYOR'}`, renk: 'badge-neutral' }
}

/** 59 sn, 1 dk 0 sn, 25 sa 1 dk */
export function gecenSure(saniye: unknown): string {
  if (saniye == null) return '-'
  const toplam = Math.floor(sayi(saniye))
  const dakika = Math.floor(toplam / 60)
  if (!dakika) return `${toplam} sn`
  return dakika < 60 ? `${dakika} dk ${toplam % 60} sn` : `${Math.floor(dakika / 60)} sa ${dakika % 60} dk`
}
