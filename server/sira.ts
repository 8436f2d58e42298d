import { sirala } from '../src/shared/liste/liste'

type Gunlu<A extends string> = Record<A, string> & { id: number }

/** By the date in this field, the newest first; of one date, what was recorded last. */
export const sonOnce =
  <A extends string>(alan: A) =>
  (a: Gunlu<A>, b: Gunlu<A>) =>
    a[alan] < b[alan] ? 1 : a[alan] > b[alan] ? -1 : b.id - a.id

export const yeniOnce = sonOnce('tarih')
/** What happened first comes first; on one day, what was recorded first. */
export const eskiOnce: typeof yeniOnce = (a, b) => yeniOnce(b, a)

/** The newest first, by a date that some may lack; of one moment they stay as they are. */
export const yenidenEskiye = <T>(kayitlar: readonly T[], tarih: (k: T) => string | null) =>
  sirala(kayitlar, tarih, 'azalan', { metin: 'duz' })
