import { computed, ref } from 'vue'

/** Stands for all groups together. */
export const HEPSI = ''

/**
 * Groups of which any number may be chosen by chips; none chosen means all. A group that a new answer no longer holds has
 * no chip to leave it by, so it doesn't act until it is back.
 */
export function useCipSecimi(gruplar: () => readonly string[], degisti: (secilen: string) => void) {
  const basilan = ref<readonly string[]>([])
  const secilenler = computed(() => basilan.value.filter((ad) => gruplar().includes(ad)))
  function cevir(ad: string) {
    const eski = secilenler.value
    basilan.value = ad === HEPSI ? [] : eski.includes(ad) ? eski.filter((s) => s !== ad) : [...eski, ad]
    degisti(ad)
  }
  /** What the chip bar shows as pressed; the chip whose state a press has changed is the one that was meant. */
  const cipler = computed({
    get: () => (secilenler.value.length ? secilenler.value : [HEPSI]),
    set: (yeni: readonly string[]) => {
      const eski = cipler.value
      cevir(yeni.find((ad) => !eski.includes(ad)) ?? eski.find((ad) => !yeni.includes(ad))!)
    },
  })
  return {
    secilenler,
    cipler,
    cevir,
    suz<T>(satirlar: readonly T[], grubu: (satir: T) => string): readonly T[] {
      const adlar = secilenler.value
      return adlar.length ? satirlar.filter((satir) => adlar.includes(grubu(satir))) : satirlar
    },
    bosalt: () => (basilan.value = []),
  }
}
