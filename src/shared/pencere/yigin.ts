/**
 * Open dialogs from the lowest to the topmost. Keys belong to the topmost one only, and focus stays inside it.
 */
export interface Pencere {
  /** Had the focus before, and gets it back; if it is gone by then, the next that is still there takes its place. */
  donus: readonly HTMLElement[]
}
export const yigin: Pencere[] = []
export const pencereAcikMi = () => yigin.length > 0
