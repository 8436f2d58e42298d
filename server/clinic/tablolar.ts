import { rastgele } from '../rastgele'
import type { Depo } from '../store'
import { giderTablolari } from './gider'
import { gunSonuTablolari } from './gunSonu'
import { malzemeTablolari } from './malzeme'
import { malzemeDemo } from './malzemeDemo'
import { paraDemo } from './paraDemo'
import { aramaDemo } from './randevuDemo'

/** The clinic workspace's own tables; its screens add theirs here. */
export function clinicTablolari() {
  return {
    /** Branches that have a target for the current month. */
    hedefliSubeIdler: [1, 2],
    ...malzemeTablolari(),
    ...giderTablolari(),
    ...gunSonuTablolari(),
  }
}

/** Runs last, each screen's with its own row of numbers. */
export function clinicDemo(depo: Depo) {
  malzemeDemo(depo, rastgele(501))
  paraDemo(depo, rastgele(502))
  aramaDemo(depo)
}
