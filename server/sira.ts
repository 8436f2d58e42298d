import { sirala } from '../src/shared/liste/liste'

interface Tarihli {
  tarih: string
  id: number
}
/** What happened first comes first; on one day, what was recorded first. */
export const eskiOnce = (a: Tarihli, b: Tarihli) => (a.tarih < b.tarih ? -1 : a.tarih > b.tarih ? 1 : a.id - b.id)
export const yeniOnce = (a: Tarihli, b: Tarihli) => eskiOnce(b, a)

/** The same for records that name their day otherwise, as `createDate`. */
export const sonOnce =
  <A extends string>(alan: A) =>
  (a: Record<A, string> & { id: number }, b: Record<A, string> & { id: number }) =>
    b[alan].localeCompare(a[alan]) || b.id - a.id

/** The newest first, by a date that some may lack; of one moment they stay as they are. */
export const yenidenEskiye = <T>(kayitlar: readonly T[], tarih: (k: T) => string | null) =>
  sirala(kayitlar, tarih, 'azalan', { metin: 'duz' })
