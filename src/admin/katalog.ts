import { listeGetir } from '../shared/api'
import { useYukleyici, type Yukleyici, type YukleyiciSecenek } from '../shared/yukle'

/** A whole catalogue of the administration. */
export const useKatalog = <T extends object>(adres: string, secenek?: YukleyiciSecenek) =>
  useYukleyici(
    (_: null) => listeGetir<T>(adres),
    (): T[] => [],
    secenek,
  )
export type Katalog<T> = Yukleyici<null, T[]>
