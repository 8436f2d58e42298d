/*
 * Merges two sets of tables; on a shared key snapshotTablolari wins.
 */
import { giderTurTablolari } from './giderTur'
import { snapshotTablolari } from './snapshot'

export const adminTablolari = () => ({ ...giderTurTablolari(), ...snapshotTablolari() })
