import { useTimeoutFn } from '@vueuse/core'
import { computed, ref, watch } from 'vue'
import { api, listeOku } from '../shared/api'
import { useYukleyici } from '../shared/yukle'
import type { HastaAramaSonucu } from './types'

/** Looks for a branch's patients by name, phone or protocol number, at each pause in the typing. */
export function useHastaArama(subeId: () => number | null, gecikme: number) {
  const metin = ref('')
  const aranan = computed(() => metin.value.trim())
  /** There is enough to look for, and a branch to look in. */
  const aranir = computed(() => aranan.value.length >= 2 && subeId() != null)

  const {
    veri: sonuclar,
    yukleniyor,
    hata,
    yukle,
    sifirla,
  } = useYukleyici(
    async (params: { term: string; subeId: number | null }) =>
      listeOku<HastaAramaSonucu>((await api.get('/api/v2/klinik/hasta/ara', { params })).data),
    () => [],
    { sessiz: true },
  )
  const { isPending, start, stop } = useTimeoutFn(() => void yukle({ term: aranan.value, subeId: subeId() }), gecikme, {
    immediate: false,
  })
  watch([metin, subeId], () => {
    stop()
    sifirla()
    if (aranir.value) start()
  })
  return { metin, aranir, sonuclar, hata, araniyor: computed(() => isPending.value || yukleniyor.value) }
}
