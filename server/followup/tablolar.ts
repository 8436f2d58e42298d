import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { anketDemo, type AnketKaydi } from './anket'
import type { BitimKaydi } from './bitim'
import { bitimDemo } from './bitimDemo'

export function followupTablolari() {
  return { bitimler: [] as BitimKaydi[], anketler: [] as AnketKaydi[] }
}

export function followupDemo(depo: Depo, r: Rastgele) {
  bitimDemo(depo)
  anketDemo(depo, r)
}
