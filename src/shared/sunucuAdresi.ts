import { kabukBul } from './kabuk'
import { useUser } from './oturum/user'

/**
 * The server's public origin. The phone shell serves the screens by itself, so that its page origin leads nowhere: there
 * it is a setting of the build.
 */
export const sunucuAdresi = () =>
  ((kabukBul() && (import.meta.env.VITE_SUNUCU_ADRESI as string | undefined)) || location.origin).replace(/\/+$/, '')

/** What the paths of requests are relative to. */
export const istekKoku = () => (kabukBul() ? sunucuAdresi() : undefined)

const belirtecli = (adres: string, token: string | null) =>
  token ? `${adres}${adres.includes('?') ? '&' : '?'}token=${encodeURIComponent(token)}` : adres

/**
 * The address of a file or page of the server that the browser fetches by itself. The shell sends no cookie along, and
 * opens links in the phone's browser, so that the address has to say who asks.
 */
export const dosyaAdresi = (yol: string) =>
  kabukBul() && /^\/(?!\/)/.test(yol) ? belirtecli(sunucuAdresi() + yol, useUser().dosyaToken) : yol

export const soketAdresi = (yol: string, token: string) =>
  belirtecli(sunucuAdresi().replace(/^http/, 'ws') + yol, token)
