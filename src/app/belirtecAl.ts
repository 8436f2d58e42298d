import type { Router } from 'vue-router'
import { ayniKisininMi, belirtecOku } from '../shared/oturum/belirtec'
import { useUser } from '../shared/oturum/user'

const GIRIS_YOLLARI: Record<string, string> = { '/crm': '/crm/dashboard' }

/**
 * A link into any area may carry the sign-in token. It is stored before the first navigation is judged, and taken out of
 * the address and its history.
 */
export function belirtecAl(router: Router): void {
  const adres = new URL(location.href)
  const token = adres.searchParams.get('token')
  if (!token) return
  const user = useUser()
  // An old link of the same person must not put an expired token in the place of one that holds.
  const eski = ayniKisininMi(token, user.token) && (belirtecOku(token).iat ?? 0) < (belirtecOku(user.token).iat ?? 0)
  if (!eski) user.setToken(token)
  // A link put together from parts may double a slash; at the beginning it would name another server.
  const pathname = adres.pathname.replace(/\/{2,}/g, '/')
  history.replaceState(history.state, '', pathname)
  const yol = pathname.replace(/^(\/(crm|klinik|lab|htb))\/$/, '$1')
  void router.replace(GIRIS_YOLLARI[yol] ?? yol)
}
