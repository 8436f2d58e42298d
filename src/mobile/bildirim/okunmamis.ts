import { createSharedComposable } from '@vueuse/core'
import { api } from '../../shared/api'
import { useYoklama } from '../../shared/yukle'

/** Unread items of the inbox: one count, which the frame shows and the inbox keeps up to date. */
export const useOkunmamis = createSharedComposable(() =>
  useYoklama(
    () => 'sayi',
    async () => {
      const { data } = await api.get<{ okunmamis?: number } | null>('/api/v2/mobil/bildirim/sayi')
      return Number(data?.okunmamis) || 0
    },
    () => 0,
    60000,
  ),
)
