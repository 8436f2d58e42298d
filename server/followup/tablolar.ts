import type { HtbGorev } from '../../src/followup/types'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { anketDemo, type AnketKaydi, type PlanAnketKaydi } from './anket'
import type { BitimKaydi } from './bitim'
import { bitimDemo } from './bitimDemo'
import { gorevDemo } from './gorev'

export function followupTablolari() {
  return {
    bitimler: [] as BitimKaydi[],
    /** Branches whose doctors can neither give nor move promises. */
    bitimKilitliSubeIdler: [] as number[],
    anketler: [] as AnketKaydi[],
    planAnketleri: [] as PlanAnketKaydi[],
    htbGorevler: [] as HtbGorev[],
  }
}

export function followupDemo(depo: Depo, r: Rastgele) {
  bitimDemo(depo)
  anketDemo(depo, r)
  gorevDemo(depo)
}
