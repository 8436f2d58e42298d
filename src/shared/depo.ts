/**
 * What the browser keeps for us. One that keeps nothing (it is forbidden to, or full) still serves for work: the page then
 * remembers by itself, until it is loaded anew.
 */
function depoKur(ad: 'localStorage' | 'sessionStorage') {
  const bellek = new Map<string, string>()
  /** A forbidden store fails as soon as it is asked for. */
  function dene<T>(is: (depo: Storage) => T): T | null {
    try {
      return is(window[ad])
    } catch {
      return null
    }
  }
  const depo = {
    getItem: (anahtar: string): string | null => bellek.get(anahtar) ?? dene((d) => d.getItem(anahtar)),
    setItem(anahtar: string, deger: string) {
      bellek.delete(anahtar)
      const saklandi = dene((d) => {
        d.setItem(anahtar, deger)
        return true
      })
      if (saklandi) return
      // The former value must not come back in the place of this one.
      depo.removeItem(anahtar)
      bellek.set(anahtar, deger)
    },
    removeItem(anahtar: string) {
      bellek.delete(anahtar)
      dene((d) => d.removeItem(anahtar))
    },
    clear() {
      bellek.clear()
      dene((d) => d.clear())
    },
  }
  return depo
}
/** Of all windows. */
export const yerelDepo = depoKur('localStorage')
/** Of this window alone. */
export const sekmeDepo = depoKur('sessionStorage')

/** What was kept as JSON; nothing when there is none, or it can't be read. */
export function jsonCoz(metin: string | null): unknown {
  try {
    return JSON.parse(metin || 'null')
  } catch {
    return null
  }
}
export const jsonOku = (anahtar: string) => jsonCoz(yerelDepo.getItem(anahtar))
