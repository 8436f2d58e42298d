import { watch } from 'vue'
import { api, listeOku } from './api'
import type { Doktor } from './types'
import { useYukleyici } from './yukle'

/** The doctors of a branch, for the choices of a screen's dialogs. Nobody is told when they can't be read. */
export function useSubeDoktorlari(subeId: () => number | null | undefined) {
  const { veri, yukle, sifirla } = useYukleyici(
    async (id: number) => listeOku<Doktor>((await api.get(`/api/v2/klinik/doktor/sube/${id}`)).data),
    (): Doktor[] => [],
    { sessiz: true },
  )
  watch(subeId, (id) => void (id ? yukle(id) : sifirla()), { immediate: true })
  return veri
}
