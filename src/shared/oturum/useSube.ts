import { computed } from 'vue'
import { useUser } from './user'
import type { SubeAyarAdi } from '../types'

export const isDisTip = (tip: unknown) => tip === '2'

/** A branch as the screens name it. */
export const kisaAd = (sube?: { ad: string; rumuz?: string } | null) => sube?.rumuz || sube?.ad || ''

/** Switches of the active branch. */
export function useSubeAyar() {
  const user = useUser()
  const deger = (ad: SubeAyarAdi) => user.user?.aktifSube?.ayarlar?.[ad] ?? null
  const aktif = (ad: SubeAyarAdi) => ['on', '1', 'true'].includes(deger(ad) as string)
  return { deger, aktif }
}

export function useSubeTip() {
  const user = useUser()
  return { isDis: computed(() => isDisTip(user.user?.aktifSube?.tip)) }
}
