import { watch } from 'vue'
import type { Doktor } from './types'
import { useListe } from './yukle'

/** The doctors of a branch, for the choices of a screen's dialogs. Nobody is told when they can't be read. */
export function useSubeDoktorlari(subeId: () => number | null | undefined) {
  const { veri, yukle, sifirla } = useListe<Doktor>((id) => `/api/v2/klinik/doktor/sube/${id}`, { sessiz: true })
  watch(subeId, (id) => void (id ? yukle(id) : sifirla()), { immediate: true })
  return veri
}
