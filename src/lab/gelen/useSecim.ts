import { computed, proxyRefs, shallowRef } from 'vue'
import type { OlcuListeSatiri } from '../types'

/**
 * The ticked orders of a list. They are remembered as they were last seen: whether all come from one branch must also be
 * known of those that the list doesn't show at the moment.
 */
export function useSecim() {
  const secilen = shallowRef<ReadonlyMap<number, OlcuListeSatiri>>(new Map())
  const satirlar = computed(() => [...secilen.value.values()])
  /** The branches of the ticked orders, by id. */
  const subeler = computed(
    () =>
      new Map(
        satirlar.value.flatMap(({ subeId, subeAd, subeRumuz }) =>
          subeId ? [[subeId, subeAd || subeRumuz || `#${subeId}`]] : [],
        ),
      ),
  )
  const sec = (hepsi: readonly OlcuListeSatiri[]) => (secilen.value = new Map(hepsi.map((satir) => [satir.id, satir])))

  return proxyRefs({
    satirlar,
    idler: computed(() => [...secilen.value.keys()]),
    adet: computed(() => secilen.value.size),
    subeler,
    /** The one branch that all of them come from. */
    sube: computed(() => {
      const [ilk, ...digerleri] = subeler.value
      return ilk && !digerleri.length ? { id: ilk[0], ad: ilk[1] } : null
    }),
    secili: (id: number) => secilen.value.has(id),
    /** Exactly these. */
    sec,
    bosalt: () => sec([]),
    degistir: (satir: OlcuListeSatiri) =>
      sec(
        secilen.value.has(satir.id) ? satirlar.value.filter(({ id }) => id !== satir.id) : [...satirlar.value, satir],
      ),
    cikar: (id: number) => secilen.value.has(id) && sec(satirlar.value.filter((satir) => satir.id !== id)),
    /** The list has been read anew; those that it lacks stay ticked, or not. */
    tazele(liste: readonly OlcuListeSatiri[], eksikler: 'kalir' | 'cikar') {
      if (!secilen.value.size) return
      const yeniler = new Map(liste.map((satir) => [satir.id, satir]))
      sec(
        satirlar.value.flatMap((satir) => {
          const yeni = yeniler.get(satir.id)
          return yeni ? [yeni] : eksikler === 'kalir' ? [satir] : []
        }),
      )
    },
  })
}
export type Secim = ReturnType<typeof useSecim>
