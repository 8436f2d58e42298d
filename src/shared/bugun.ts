import { createSharedComposable, useEventListener, useIntervalFn } from '@vueuse/core'
import { readonly, ref, watch, type Ref } from 'vue'
import { bugun, type Gun } from './tarih'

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

/** A month that is chosen by its number and its year: while it is the current one, it goes on with the new month. */
export function useAySecimi(gecti = () => {}) {
  const { gun } = useBugun()
  const oku = (gun: Gun) => gun.split('-').map(Number)
  const [buYil, buAy] = oku(gun.value)
  const [yil, ay] = [ref(buYil), ref(buAy)]
  watch(gun, (yeni, eski) => {
    const [eskiYil, eskiAy] = oku(eski)
    const [yeniYil, yeniAy] = oku(yeni)
    if (yil.value !== eskiYil || ay.value !== eskiAy || yeniAy === eskiAy) return
    yil.value = yeniYil
    ay.value = yeniAy
    gecti()
  })
  return { gun, yil, ay }
}

/**
 * A field that holds today, or what `gunu` makes of it, goes on with the new day, in time for the very press that finds
 * it out.
 */
export function useBugunAlani(alan: Ref<string>, gunu = (gun: Gun) => gun) {
  const bugunku = useBugun()
  watch(
    bugunku.gun,
    (yeni, eski) => {
      if (alan.value === gunu(eski)) alan.value = gunu(yeni)
    },
    { flush: 'sync' },
  )
  return bugunku
}
