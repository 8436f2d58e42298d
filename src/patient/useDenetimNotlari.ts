import { watch } from 'vue'
import { useUser } from '../app/user'
import { ailedenMi } from '../shared/roller'
import { useListe, type YukleyiciSecenek } from '../shared/yukle'
import type { DenetimNot } from './types'

/** The patient's audit notes, for the roles they are open to. */
export function useDenetimNotlari(hastaId: () => number | string, secenek?: YukleyiciSecenek) {
  const user = useUser()
  const notlar = useListe<DenetimNot>((id) => `/api/v2/klinik/hasta/${id}/denetim-notlar`, {
    hataMetni: 'Denetim notları yüklenemedi.',
    ...secenek,
  })
  // The frame may learn who is signed in only after the card has opened.
  watch(
    [hastaId, () => user.user],
    ([id], [onceki]) => {
      if (!id || !ailedenMi(user.rolAd)) notlar.sifirla()
      else if (id !== onceki || !notlar.veri.value.length) void notlar.yukle(id)
    },
    { immediate: true },
  )
  return notlar
}
