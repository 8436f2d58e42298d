import { watch } from 'vue'
import type { Doktor } from '../types'
import { useListe } from '../yukle'

/** The doctors of a branch, for the choices of a screen's dialogs, which tell when they can't be read. */
export function useSubeDoktorlari(subeId: () => number | null | undefined) {
  const doktorlar = useListe<Doktor>((id) => `/api/v2/klinik/doktor/sube/${id}`, {
    hataMetni: 'Hekimler yüklenemedi',
    sessiz: true,
  })
  watch(subeId, (id) => void (id ? doktorlar.yukle(id) : doktorlar.sifirla()), { immediate: true })
  return doktorlar
}
