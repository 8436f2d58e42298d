/*
 * Gives the store its empty notification and device tables, with their row types.
 */
import type { BildirimKaydi } from './bildirim'
import type { CihazKaydi } from './cihaz'

export function mobileTablolari() {
  return { bildirimler: [] as BildirimKaydi[], cihazlar: [] as CihazKaydi[] }
}
