import { createSharedComposable, useEventListener, useIntervalFn } from '@vueuse/core'
import { onScopeDispose, readonly, ref, watch, type Ref } from 'vue'
import { pencereAcikMi } from './pencere/yigin'
import { bugun, type Gun } from './tarih'

const yarimlar = new Set<() => boolean>()
/** For what is typed on a screen itself: until it is done, screens that follow midnight stay on their day. */
export function gunuTut(yarimMi: () => boolean) {
  yarimlar.add(yarimMi)
  onScopeDispose(() => yarimlar.delete(yarimMi))
}
const birSeyYarim = () => pencereAcikMi() || [...yarimlar].some((yarimMi) => yarimMi())

/**
 * Today for screens that stay open overnight: it turns at midnight by itself. Whoever sends something that depends on the
 * day asks `tazele` first, since timers of a sleeping computer are late. `ekranGunu` is the day that screens show: it
 * waits for open dialogs and what is half-typed, which a new day's load would take away.
 */
export const useBugun = createSharedComposable(() => {
  const gun = ref(bugun())
  const ekranGunu = ref(gun.value)
  function tazele() {
    gun.value = bugun()
    if (ekranGunu.value !== gun.value && !birSeyYarim()) ekranGunu.value = gun.value
    return gun.value
  }
  useIntervalFn(tazele, 60_000)
  useEventListener(window, 'focus', tazele)
  useEventListener(document, 'visibilitychange', tazele)
  return { gun: readonly(gun), ekranGunu: readonly(ekranGunu), tazele }
})

/** A month that is chosen by its number and its year: while it is the current one, it goes on with the new month. */
export function useAySecimi(gecti = () => {}) {
  const { gun, ekranGunu } = useBugun()
  const oku = (gun: Gun) => gun.split('-').map(Number)
  const [buYil, buAy] = oku(gun.value)
  const [yil, ay] = [ref(buYil), ref(buAy)]
  watch(ekranGunu, (yeni, eski) => {
    const [eskiYil, eskiAy] = oku(eski)
    const [yeniYil, yeniAy] = oku(yeni)
    if (yil.value !== eskiYil || ay.value !== eskiAy || yeniAy === eskiAy) return
    yil.value = yeniYil
    ay.value = yeniAy
    gecti()
  })
  return { gun, yil, ay }
}

type GunCevirisi = (gun: Gun) => string
function izle(alan: Ref<string>, gun: Readonly<Ref<Gun>>, gunu: GunCevirisi = (gun) => gun) {
  watch(
    gun,
    (yeni, eski) => {
      if (alan.value === gunu(eski)) alan.value = gunu(yeni)
    },
    { flush: 'sync' },
  )
}
/**
 * A form's field that holds today, or what `gunu` makes of it, goes on with the new day, in time for the very press that
 * finds it out.
 */
export function useBugunAlani(alan: Ref<string>, gunu?: GunCevirisi) {
  const bugunku = useBugun()
  izle(alan, bugunku.gun, gunu)
  return bugunku
}
/** The same for the day that a screen shows. */
export function useEkranGunu(alan: Ref<string>, gunu?: GunCevirisi) {
  const bugunku = useBugun()
  izle(alan, bugunku.ekranGunu, gunu)
  return bugunku
}
