/*
 * Creates the empty tables for briefings and patient reviews, and fills the store with demo data.
 * The demo steps all write to the one store, so their order matters.
 */
import { rastgele } from '../rastgele'
import type { Depo } from '../store'
import { brifingDemo, type BrifingKaydi } from './brifing'
import { gecmisDemo } from './gecmisDemo'
import { gorusDemo, type GorusKaydi } from './gorus'
import { kapanisDemo } from './kapanisDemo'

export function managementTablolari() {
  return {
    brifingler: [] as BrifingKaydi[],
    hastaGorusleri: [] as GorusKaydi[],
  }
}

export function managementDemo(depo: Depo) {
  gecmisDemo(depo, rastgele(1201))
  brifingDemo(depo)
  gorusDemo(depo)
  // A closing holds the figures of all that was entered before.
  kapanisDemo(depo)
}
