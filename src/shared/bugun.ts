import { createSharedComposable, useEventListener, useIntervalFn } from '@vueuse/core'
import { readonly, ref, watch, type Ref } from 'vue'
import { bugun } from './tarih'

/**
 * Today for screens that stay open overnight: it turns at midnight by itself. Whoever sends something that depends on the
 * day asks `tazele` first, since timers of a sleeping computer are late.
 */
export const useBugun = createSharedComposable(() => {
  const gun = ref(bugun())
  const tazele = () => (gun.value = bugun())
  useIntervalFn(tazele, 60_000)
  useEventListener(window, 'focus', tazele)
  useEventListener(document, 'visibilitychange', tazele)
  return { gun: readonly(gun), tazele }
})

/** A field that holds today goes on with the new day, in time for the very press that finds it out. */
export function useBugunAlani(alan: Ref<string>) {
  const bugunku = useBugun()
  watch(
    bugunku.gun,
    (yeni, eski) => {
      if (alan.value === eski) alan.value = yeni
    },
    { flush: 'sync' },
  )
  return bugunku
}
