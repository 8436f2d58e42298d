import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'

export function mobileTablolari() {
  return {}
}

export function mobileDemo(_depo: Depo, _r: Rastgele) {}
