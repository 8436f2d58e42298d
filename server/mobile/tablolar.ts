import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import type { BildirimKaydi } from './bildirim'
import { bildirimDemo } from './bildirimDemo'
import type { CihazKaydi } from './cihaz'
import { hastaDosyasiDemo, hastaDosyasiTablolari } from './hastaDosyasi'

export function mobileTablolari() {
  return { bildirimler: [] as BildirimKaydi[], cihazlar: [] as CihazKaydi[], ...hastaDosyasiTablolari() }
}

export function mobileDemo(depo: Depo, r: Rastgele) {
  bildirimDemo(depo)
  hastaDosyasiDemo(depo, r)
}
