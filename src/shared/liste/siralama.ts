import { computed, reactive, type ComputedRef } from 'vue'
import { sirala, type SiralaSecenek, type Yon } from './liste'

export interface SiralamaAyari<A extends string> {
  alan?: A | null
  yon?: Yon
  /** Where the first click on a column starts; one answer for all columns or one per column. */
  ilkTik?: Yon | ((alan: A) => Yon)
  /** A third click on the column goes back to the delivered order. */
  ucDurum?: boolean
  /** Marks of the ascending, the descending and any other sortable column. */
  isaretler?: readonly [string, string, string]
}

/** Which column a list is sorted by, and what its headers show. */
export function useSiralama<A extends string>(ayar: SiralamaAyari<A> = {}) {
  const isaretler = ayar.isaretler ?? ['▲', '▼', '']
  const ilkYon = (alan: A): Yon => (typeof ayar.ilkTik === 'function' ? ayar.ilkTik(alan) : (ayar.ilkTik ?? 'artan'))
  const durum = reactive({ alan: ayar.alan ?? null, yon: ayar.yon ?? 'artan' }) as { alan: A | null; yon: Yon }

  function tikla(alan: A) {
    if (durum.alan !== alan) {
      durum.alan = alan
      durum.yon = ilkYon(alan)
    } else if (ayar.ucDurum && durum.yon !== ilkYon(alan)) {
      durum.alan = null
      durum.yon = 'artan'
    } else {
      durum.yon = durum.yon === 'artan' ? 'azalan' : 'artan'
    }
  }
  const isaret = (alan: A) => (durum.alan !== alan ? isaretler[2] : isaretler[durum.yon === 'artan' ? 0 : 1])
  function sifirla() {
    durum.alan = ayar.alan ?? null
    durum.yon = ayar.yon ?? 'artan'
  }
  return { durum, tikla, isaret, sifirla }
}
export type Siralama<A extends string> = ReturnType<typeof useSiralama<A>>

interface Gorunen<T, A extends string> {
  satirlar: () => readonly T[]
  siralama: Siralama<A>
  /** What a column sorts by. */
  deger: (satir: T, alan: A) => unknown
  secenek?: SiralaSecenek | ((alan: A) => SiralaSecenek)
  suz?: (satirlar: readonly T[]) => readonly T[]
}

/**
 * The rows a list shows. They are sorted first and filtered then: typing into a filter of a long list must not sort it
 * anew with every letter.
 */
export function useGorunen<T, A extends string>({
  satirlar,
  siralama,
  deger,
  secenek = {},
  suz = (hepsi) => hepsi,
}: Gorunen<T, A>): ComputedRef<readonly T[]> {
  const sirali = computed(() => {
    const { alan, yon } = siralama.durum
    if (!alan) return satirlar()
    return sirala(satirlar(), (s) => deger(s, alan), yon, typeof secenek === 'function' ? secenek(alan) : secenek)
  })
  return computed(() => suz(sirali.value))
}
