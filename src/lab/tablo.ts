import { useTablo, type Sutun } from '../shared/liste/tablo'

/** The laboratory's lists go ascending, descending, then back to the delivered order; what is missing stays last. */
export const useLabTablo = <T extends object>(satirlar: () => readonly T[], sutunlar: readonly Sutun<T>[]) =>
  useTablo(satirlar, sutunlar, { ucDurum: true, eksik: 'sonda' })
