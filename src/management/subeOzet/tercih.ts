import { customRef } from 'vue'

/** A choice that the browser keeps for whatever opens next; what is open already stays as it is. */
export function useTercih<T extends string>(anahtar: string, gecerli: readonly T[], olagan: T) {
  let deger = olagan
  try {
    deger = gecerli.find((d) => d === localStorage.getItem(anahtar)) ?? olagan
  } catch {
    // A browser may forbid it; the choice then lasts as long as the screen.
  }
  return customRef<T>((izle, bildir) => ({
    get() {
      izle()
      return deger
    },
    set(yeni) {
      deger = yeni
      bildir()
      try {
        localStorage.setItem(anahtar, yeni)
      } catch {
        // As above.
      }
    },
  }))
}
