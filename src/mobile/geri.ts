import { nextTick, onScopeDispose, watch } from 'vue'

/** Closers of the open layers, the topmost last. Each has a step of its own in the browser's history, marked by its height. */
const katmanlar: (() => void)[] = []
/** How many layers the current step of the history stands for. */
export const katmanAdimi = () => Number((history.state as { katman?: number } | null)?.katman) || 0

let donus: Promise<void> | null = null
/** Takes back the steps whose layers are gone, all at once, when the screen has settled. */
function adimlariGeriAl() {
  donus ??= nextTick()
    .then(() => {
      const fazla = katmanAdimi() - katmanlar.length
      if (fazla <= 0) return
      return new Promise<void>((coz) => {
        window.addEventListener('popstate', () => coz(), { once: true })
        history.go(-fazla)
      })
    })
    .finally(() => (donus = null))
}
/** Whoever closes a layer and then leaves the page waits for this: the browser goes back in its own time. */
export async function katmanKapaninca() {
  await nextTick()
  await donus
}

window.addEventListener('popstate', () => {
  while (katmanlar.length > katmanAdimi()) katmanlar.pop()?.()
  // A layer that was left behind with its page has nothing to show: its step is skipped.
  if (katmanAdimi() > katmanlar.length) adimlariGeriAl()
})

/** On a phone the back key closes what lies on top of the page, instead of leaving the page. */
export function useGeriKapatir(acik: () => boolean, kapat: () => void) {
  function birak() {
    const yer = katmanlar.indexOf(kapat)
    if (yer < 0) return
    katmanlar.splice(yer, 1)
    adimlariGeriAl()
  }
  watch(
    acik,
    (yeni) => {
      if (!yeni) return birak()
      katmanlar.push(kapat)
      history.pushState({ ...history.state, katman: katmanlar.length }, '')
    },
    { immediate: true },
  )
  onScopeDispose(birak)
}
