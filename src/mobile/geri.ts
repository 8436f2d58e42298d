import { onScopeDispose, watch } from 'vue'

/** Closers of the open layers, the topmost last; each layer has a step of its own in the browser's history. */
const katmanlar: (() => void)[] = []
let kendiAdimi = false
window.addEventListener('popstate', () => {
  if (!kendiAdimi) katmanlar.pop()?.()
  kendiAdimi = false
})

/** On a phone the back gesture closes what lies on top of the page, instead of leaving the page. */
export function useGeriKapatir(acik: () => boolean, kapat: () => void) {
  const birak = () => {
    const yer = katmanlar.indexOf(kapat)
    if (yer >= 0) katmanlar.splice(yer, 1)
    return yer >= 0
  }
  watch(acik, (yeni) => {
    if (yeni) {
      katmanlar.push(kapat)
      history.pushState(history.state, '')
    } else if (birak()) {
      // Closed by its own button: its step goes too.
      kendiAdimi = true
      history.back()
    }
  })
  // When the page itself was left, the step stays behind and leads nowhere.
  onScopeDispose(birak)
}
