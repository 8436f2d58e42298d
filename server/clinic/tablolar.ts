/** The clinic workspace's own tables; its screens add theirs here. */
export function clinicTablolari() {
  return {
    /** Branches that have a target for the current month. */
    hedefliSubeIdler: [1, 2],
  }
}
