/**
 * Open dialogs from the lowest to the topmost. Keys belong to the topmost one only, and focus stays inside it.
 */
export interface Pencere {
  /** Had the focus before, and gets it back; if it is gone by then, the next that is still there takes its place. */
  donus: readonly HTMLElement[]
  /** What the browser's "back" does to it: answers false when it can only be left together with the page. */
  geri: () => boolean
}
export const yigin: Pencere[] = []
export const pencereAcikMi = () => yigin.length > 0
/** On a list below an open dialog, "back" means the dialog. Answers whether the page is to stay. */
export const geriKapatirMi = () => [...yigin].reverse().some((pencere) => pencere.geri())
