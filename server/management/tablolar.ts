import type { Depo } from '../store'
import { brifingDemo, type BrifingKaydi } from './brifing'
import { gorusDemo, type GorusKaydi } from './gorus'
import { kapanisDemo } from './kapanisDemo'

export function managementTablolari() {
  return {
    brifingler: [] as BrifingKaydi[],
    hastaGorusleri: [] as GorusKaydi[],
  }
}

export function managementDemo(depo: Depo) {
  brifingDemo(depo)
  gorusDemo(depo)
  // A closing holds the figures of all that was entered before.
  kapanisDemo(depo)
}
