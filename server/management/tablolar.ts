import type { Depo } from '../store'
import { gorusDemo, type GorusKaydi } from './gorus'
import { kapanisDemo } from './kapanisDemo'

export function managementTablolari() {
  return {
    hastaGorusleri: [] as GorusKaydi[],
  }
}

export function managementDemo(depo: Depo) {
  gorusDemo(depo)
  // A closing holds the figures of all that was entered before.
  kapanisDemo(depo)
}
