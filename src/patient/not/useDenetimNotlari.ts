import { inject, provide, watch, type InjectionKey } from 'vue'
import { useUser } from '../../shared/oturum/user'
import { ailedenMi } from '../../shared/oturum/roller'
import { useListe, type YukleyiciSecenek } from '../../shared/yukle'
import type { DenetimNot } from '../types'

export type DenetimNotlari = ReturnType<typeof denetimNotListesi>
const ANAHTAR: InjectionKey<DenetimNotlari> = Symbol('denetimNotlari')

/** A patient's audit notes, loaded when the caller says so. */
export function denetimNotListesi(hastaId: () => number | string, secenek?: YukleyiciSecenek) {
  const liste = useListe<DenetimNot>((id) => `/api/v2/klinik/hasta/${id}/denetim-notlar`, {
    hataMetni: 'Denetim notları yüklenemedi.',
    ...secenek,
  })
  return {
    ...liste,
    /** After a change. The answer to one may come when the card already shows another patient. */
    yenile: async (id: number | string) => id === hastaId() && liste.yukle(id, { sessiz: true }),
  }
}

/**
 * The patient's audit notes, for the roles they are open to. The card's header and what lies in the card share one list,
 * so that a note written in one place counts in the other.
 */
export function useDenetimNotlari(hastaId: () => number | string, secenek?: YukleyiciSecenek): DenetimNotlari {
  const kartinki = inject(ANAHTAR, null)
  if (kartinki) return kartinki
  const user = useUser()
  const notlar = denetimNotListesi(hastaId, secenek)
  provide(ANAHTAR, notlar)
  // The frame may learn who is signed in only after the card has opened.
  watch(
    [hastaId, () => user.user],
    ([id], [onceki]) => {
      if (!id || !ailedenMi(user.rolAd)) notlar.sifirla()
      else if (id !== onceki || !notlar.geldi.value) void notlar.yukle(id)
    },
    { immediate: true },
  )
  return notlar
}
