import type { RolTanimi } from './types'

/**
 * A role's name as it is stored. The server knows roles by the prefix only; capitals are the plain ones, since a name is
 * a code and no Turkish word.
 */
export function rolAdiYap(yazilan: string): string {
  const ad = yazilan.trim()
  return !ad || ad.startsWith('ROLE_') ? ad : `ROLE_${ad.toUpperCase()}`
}

/** A role as choices offer it. */
export const rolSecenegi = ({ ad, rolStr }: Pick<RolTanimi, 'ad' | 'rolStr'>) => (rolStr ? `${ad} — ${rolStr}` : ad)
