/** A number field in use takes each turn of the wheel for a step; from now on the wheel only scrolls the page. */
export function tekerlekKoru() {
  document.addEventListener(
    'wheel',
    () => {
      const alan = document.activeElement
      if (!(alan instanceof HTMLInputElement) || alan.type !== 'number' || alan.readOnly) return
      // Only the browser's own handling of this very event must find the field locked.
      alan.readOnly = true
      setTimeout(() => (alan.readOnly = false))
    },
    { capture: true, passive: true },
  )
}
