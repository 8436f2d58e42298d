import { inject, provide, reactive, type InjectionKey } from 'vue'

/** Lets a tab hold the user on the card. The wrapper makes it, the payments tab sets it. */
export interface HastaNavigationGuard {
  blocked: boolean
  reason: string
}
export const hastaNavigationGuard: InjectionKey<HastaNavigationGuard> = Symbol('hastaNavigationGuard')

export function hastaNavigationGuardSagla(): HastaNavigationGuard {
  const kilit = reactive({ blocked: false, reason: '' })
  provide(hastaNavigationGuard, kilit)
  return kilit
}
export const useHastaNavigationGuard = () => inject(hastaNavigationGuard, null)
export const kilitMesaji = (kilit: HastaNavigationGuard) => kilit.reason || 'Önce eksik planı tamamlayın'
