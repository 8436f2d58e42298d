let ikinciYari = false

/** Told by who watches mouse and keyboard. It holds for what the press sets off at once. */
export function basisinYarisi(ikinci: boolean) {
  ikinciYari = ikinci
  if (ikinci) setTimeout(() => (ikinciYari = false))
}
/** What runs at this moment comes of the second half of a double click, or of a key held down or pressed twice. */
export const ciftTiktaMi = () => ikinciYari
