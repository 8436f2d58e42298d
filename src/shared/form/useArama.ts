import { useTimeoutFn } from '@vueuse/core'
import { computed, ref, watch } from 'vue'
import { useYukleyici } from '../yukle'

export interface AramaAyari {
  /** Fewer letters are not looked for. */
  enAz?: number
  /** The pause in the typing, in ms, that starts the search. */
  gecikme?: number
  /** What the hits belong to besides the text, such as the branch. While it gives null, there is nothing to look in. */
  kaynak?: () => string | number | null
}

/** Looks for what is being typed at each pause. Hits belong to the text they were found for and go when it changes. */
export function useArama<T>(ara: (term: string) => Promise<readonly T[]>, ayar: AramaAyari = {}) {
  const { enAz = 2, gecikme = 250, kaynak = () => '' } = ayar
  const metin = ref('')
  const aranan = computed(() => metin.value.trim())
  /** The text of a hit that was chosen; it is no question any more. */
  const secilen = ref<string | null>(null)
  /** There is enough to look for, and something to look in. */
  const aranir = computed(() => aranan.value.length >= enAz && aranan.value !== secilen.value && kaynak() != null)

  const yukleyici = useYukleyici(
    ({ term }: { term: string; kaynak: string | number | null }) => ara(term),
    (): readonly T[] => [],
    { sessiz: true },
  )
  const simdiAra = () => {
    stop()
    return yukleyici.yukle({ term: aranan.value, kaynak: kaynak() })
  }
  const { isPending, start, stop } = useTimeoutFn(simdiAra, gecikme, { immediate: false })

  watch([aranan, kaynak], () => {
    if (aranan.value !== secilen.value) secilen.value = null
    stop()
    yukleyici.sifirla()
    if (aranir.value) start()
  })
  return {
    metin,
    aranan,
    aranir,
    sonuclar: yukleyici.veri,
    hata: yukleyici.hata,
    tekrar: yukleyici.tekrar,
    araniyor: computed(() => isPending.value || yukleyici.yukleniyor.value),
    secildi: (yeniMetin: string) => void (metin.value = secilen.value = yeniMetin.trim()),
    /** Where nothing needs to be typed, the box opens with what there is. */
    acilinca: () => {
      if (aranir.value && !yukleyici.geldi.value && !yukleyici.yukleniyor.value) void simdiAra()
    },
    /** Doesn't wait for the pause. */
    hemenAra: () => void (isPending.value && simdiAra()),
  }
}
