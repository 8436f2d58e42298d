import { computed, proxyRefs } from 'vue'
import { useIsaretliler } from '../../shared/liste/isaretliler'
import { secimiCevir } from '../../shared/liste/liste'
import type { OlcuListeSatiri } from '../types'

/**
 * The ticked orders of a list, also those that it doesn't show at the moment: whether all come from one branch must be
 * known of them too.
 */
export function useSecim(liste: () => readonly OlcuListeSatiri[], secenek: Parameters<typeof useIsaretliler>[1]) {
  const { idler, gorulenler, isaretliMi, gor, birak } = useIsaretliler(liste, secenek)
  /** As the list shows them by now, else as they were seen. */
  const satirlar = computed(() => {
    if (!gorulenler.value.length) return []
    const simdikiler = new Map(liste().map((satir) => [satir.id, satir]))
    return gorulenler.value.map((satir) => simdikiler.get(satir.id) ?? satir)
  })
  /** The branches of the ticked orders, by id. */
  const subeler = computed(
    () =>
      new Map(
        satirlar.value.flatMap(({ subeId, subeAd, subeRumuz }) =>
          subeId ? [[subeId, subeAd || subeRumuz || `#${subeId}`]] : [],
        ),
      ),
  )
  const cikar = (id: number) => (idler.value = idler.value.filter((secili) => secili !== id))

  return proxyRefs({
    satirlar,
    gorulenler,
    adet: computed(() => gorulenler.value.length),
    subeler,
    /** The one branch that all of them come from. */
    sube: computed(() => {
      const [ilk, ...digerleri] = subeler.value
      return ilk && !digerleri.length ? { id: ilk[0], ad: ilk[1] } : null
    }),
    secili: isaretliMi,
    /** Exactly these. */
    sec: (hepsi: readonly OlcuListeSatiri[]) => (idler.value = hepsi.map(({ id }) => id)),
    bosalt: () => void birak(),
    degistir: ({ id }: OlcuListeSatiri) => (idler.value = secimiCevir(idler.value, [id])),
    cikar,
    gor,
    birak,
  })
}
export type Secim = ReturnType<typeof useSecim>
