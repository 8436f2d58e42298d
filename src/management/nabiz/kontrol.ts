import type { GunSonuKontrol } from '../../clinic/gunSonu/types'
import { sayi } from '../../shared/bicim'

/** Without a case even a blocking point is clean; with one, any other is a warning, whatever its level says. */
export const kontrolDurumu = ({ severity, count }: Pick<GunSonuKontrol, 'severity' | 'count'>) =>
  !(sayi(count) > 0) ? 'temiz' : severity === 'BLOCKER' ? 'blocker' : 'uyari'

export const acikBlockerler = (kontroller: readonly GunSonuKontrol[]) =>
  kontroller.filter((k) => kontrolDurumu(k) === 'blocker').length
