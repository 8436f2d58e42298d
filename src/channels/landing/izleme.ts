import type { LandingInit } from './types'

export type OlayAlanlari = Record<string, string | number>

const ADRES = '/api/mobile/landing/track'

/**
 * Tells the server what happened during a visit. It goes out by ways that outlive the page, since the most telling events
 * happen as the visitor leaves; whatever becomes of it, the visitor notices nothing.
 */
export function olayGonder(sessionId: LandingInit['sessionId'], alanlar: OlayAlanlari): void {
  if (!sessionId) return
  const govde = JSON.stringify({ sessionId, ...alanlar })
  const headers = { 'Content-Type': 'application/json' }
  try {
    if (typeof navigator.sendBeacon === 'function')
      navigator.sendBeacon(ADRES, new Blob([govde], { type: headers['Content-Type'] }))
    else void fetch(ADRES, { method: 'POST', headers, body: govde, keepalive: true }).catch(() => {})
  } catch {
    // A blocker may have taken the facility's place.
  }
}
