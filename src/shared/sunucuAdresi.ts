import { kabukBul } from './kabuk'

/**
 * The server's public origin, a setting of the build (`VITE_SUNUCU_ADRESI`). The phone shell serves the screens by
 * itself and has no page origin that leads to the server; a browser page has.
 */
export const sunucuAdresi = () =>
  ((import.meta.env.VITE_SUNUCU_ADRESI as string | undefined) || location.origin).replace(/\/+$/, '')

/** What the paths of requests are relative to. */
export const istekKoku = () => (kabukBul() ? sunucuAdresi() : undefined)
