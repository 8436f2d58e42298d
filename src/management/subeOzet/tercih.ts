import { customRef } from 'vue'
import { yerelDepo } from '../../shared/depo'

/** A choice that the browser keeps for whatever opens next; what is open already stays as it is. */
export function useTercih<T extends string>(anahtar: string, gecerli: readonly T[], olagan: T) {
  let deger = gecerli.find((d) => d === yerelDepo.getItem(anahtar)) ?? olagan
  return customRef<T>((izle, bildir) => ({
    get() {
      izle()
      return deger
    },
    set(yeni) {
      deger = yeni
      bildir()
      yerelDepo.setItem(anahtar, yeni)
    },
  }))
}
