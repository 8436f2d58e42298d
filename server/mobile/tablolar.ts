import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import type { BildirimKaydi } from './bildirim'
import { bildirimDemo } from './bildirimDemo'

export function mobileTablolari() {
  return { bildirimler: [] as BildirimKaydi[] }
}

export function mobileDemo(depo: Depo, _r: Rastgele) {
  bildirimDemo(depo)
}
