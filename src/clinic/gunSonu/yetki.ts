/*
 * Lets the front office and the manager close a day.
 */
import { onBuroMu } from '../../shared/roller'

export const gunSonuYapar = (rol: string) => onBuroMu(rol) || rol === 'ROLE_MUDUR'
