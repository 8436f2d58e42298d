import { watch } from 'vue'
import { useUser } from '../../shared/oturum/user'
import type { Bitim } from '../../followup/types'
import { api } from '../../shared/api'
import { useYukleyici } from '../../shared/yukle'
import { useHtbEtiket } from '../etiket/useHtbEtiket'

/** What the follow-up unit sees in the card's header: the patient's tags and the doctor's completion promise. */
export function useHastaTakip(hastaId: () => number | string) {
  const user = useUser()
  const etk = useHtbEtiket()
  const { veri: bitim, yukle } = useYukleyici(
    async (id: number | string) => {
      const { data } = await api.post<Record<string, Bitim>>('/api/v2/htb/bitim/map', { hastaIds: [id] })
      return data?.[String(id)] ?? null
    },
    (): Bitim | null => null,
    { sessiz: true },
  )
  // The frame may learn who is signed in only after the card has opened.
  watch(
    [hastaId, () => user.user],
    ([id], [onceki]) => {
      if (id !== onceki) etk.modal.open = false
      if (!etk.aktif || !id) return
      void etk.loadPool()
      void etk.loadMap([id])
      void yukle(id)
    },
    { immediate: true },
  )
  return { etk, bitim }
}
