import { rastgele } from '../rastgele'
import type { Depo } from '../store'
import { malzemeTablolari } from './malzeme'
import { malzemeDemo } from './malzemeDemo'

/** The clinic workspace's own tables; its screens add theirs here. */
export function clinicTablolari() {
  return {
    /** Branches that have a target for the current month. */
    hedefliSubeIdler: [1, 2],
    ...malzemeTablolari(),
  }
}

/** Runs last, each screen's with its own row of numbers. */
export function clinicDemo(depo: Depo) {
  malzemeDemo(depo, rastgele(501))
}
