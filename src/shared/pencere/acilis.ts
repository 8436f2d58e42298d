import { effectScope, onScopeDispose, type EffectScope } from 'vue'

/**
 * For a dialog that stays on the page while it is closed. `kur` runs at each opening, as if the dialog had only then been
 * mounted: a form begins empty, or with what a doubtful write has left in it.
 */
export function useAcilis<T>(kur: () => T): () => T {
  let kapsam: EffectScope | undefined
  onScopeDispose(() => kapsam?.stop())
  return () => {
    kapsam?.stop()
    kapsam = effectScope(true)
    return kapsam.run(kur)!
  }
}
