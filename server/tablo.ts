import { reddet } from './hata'

type Kayit = { id: number }

/** Where a table's records stood when they were last looked for. */
const yerler = new WeakMap<readonly Kayit[], Map<number, number>>()
/** Below this many records, searching costs less than remembering. */
const AZ = 50

/** The record with this id. Reports look up tens of thousands, so that a large table isn't searched each time. */
export function bul<T extends Kayit>(tablo: readonly T[], id: number | null | undefined): T | undefined {
  if (id == null) return undefined
  if (tablo.length < AZ) return tablo.find((k) => k.id === id)
  let yeri = yerler.get(tablo)
  if (!yeri) yerler.set(tablo, (yeri = new Map(tablo.map((k, sira) => [k.id, sira]))))
  const bilinen = tablo[yeri.get(id) ?? -1]
  if (bilinen?.id === id) return bilinen
  const sira = tablo.findIndex((k) => k.id === id)
  if (sira >= 0) yeri.set(id, sira)
  return tablo[sira]
}

/** The record that a request is about. */
export const gerekli = <T extends Kayit>(tablo: readonly T[], id: number | null | undefined, yoksa: string): T =>
  bul(tablo, id) ?? reddet(404, yoksa)
