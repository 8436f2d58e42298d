import { createEventHook } from '@vueuse/core'
import { rakamlar } from '../../shared/metin'

const degisim = createEventHook()
/** For whoever lists the lines, wherever one was added, changed or taken away. */
export const hatDegisince = degisim.on
export const hatDegisti = () => void degisim.trigger()

/** How a messaging line's link stands, as the service's own server tells it. */
export interface WpHealth {
  status: string
  stateStatus?: string
  state?: string
  lastStateVal?: string
  isReady?: boolean
  online?: boolean
  /** Since the line last heard from the messaging service. */
  ackAgeSec?: number | null
  /** Since somebody last wrote to the line. */
  incomingAgeSec?: number | null
  /** The link can't be restored: the phone has to be paired anew. */
  qrReady?: boolean
}
export type HatDurumu = 'bilinmiyor' | 'kopuk' | 'aktif' | 'sessiz'

const SESSIZ_SN = 1200
const baglanti = (s: WpHealth) => s.state || s.lastStateVal || ''

export function hatDurumu(s: WpHealth | undefined): HatDurumu {
  if (s?.status !== 'ok' || s.stateStatus === 'error') return 'bilinmiyor'
  if (!s.isReady || baglanti(s) !== 'CONNECTED') return 'kopuk'
  return s.online || (s.ackAgeSec != null && s.ackAgeSec <= SESSIZ_SN) ? 'aktif' : 'sessiz'
}
export const durumMetni = (s: WpHealth | undefined) =>
  s ? `${baglanti(s) || '-'} / ${s.isReady ? 'ready' : 'not-ready'}` : '...'

/** A line's number as it may be read over a shoulder. */
export function gizliTelefon(telefon?: string | null): string {
  const rakam = rakamlar(telefon ?? '')
  const yerel = rakam.startsWith('90') && rakam.length >= 12 ? `0${rakam.slice(2)}` : rakam
  return yerel.length < 7 ? yerel : `${yerel.slice(0, 5)}**•${yerel.slice(-4)}`
}
