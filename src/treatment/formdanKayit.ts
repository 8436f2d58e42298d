import { useTekKayit } from '../shared/tekKayit'

/**
 * `useTekKayit` for a record whose form is a component of its own: that one calls `formuTut` while it is being made, so
 * that what was typed in it outlives it until the write is known. `ek` tells one form of the same screen from another.
 * `bulundu` closes the form when the list shows the record without a further press.
 */
export function useFormdanKayit<T extends { id: number }>(
  liste: () => readonly T[],
  yenile: () => Promise<boolean>,
  anahtar: () => string,
  bulundu: () => void,
) {
  let tekKayit = useTekKayit(liste, yenile)
  return {
    tekKayit: <Y>(gonder: () => Promise<Y>, icerik: Partial<T>) => tekKayit(gonder, icerik),
    formuTut(form: object, ek: number | string = '') {
      tekKayit = useTekKayit(liste, yenile, { anahtar: `${anahtar()}/${ek}`, form, bulundu })
    },
  }
}
export type FormuTut = ReturnType<typeof useFormdanKayit>['formuTut']
