import type { OlcuDurum } from './olcu'

/** Days that an order may wait for a stage. Where nothing is said, it never waits too long. */
const ALARM_GUNLERI: Partial<Record<OlcuDurum, number>> = {
  B: 1,
  C: 2,
  FR: 2,
  D: 3,
  E: 4,
  PR: 4,
  E1: 5,
  M: 6,
  KK: 6,
  N1: 6,
  N: 7,
  F: 8,
}

/** The order has waited longer than its stage allows. */
export const alarmda = ({ durum, gecenGunSayisi }: { durum: OlcuDurum; gecenGunSayisi: number }) =>
  gecenGunSayisi > (ALARM_GUNLERI[durum] ?? Infinity)
