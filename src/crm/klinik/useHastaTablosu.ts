import { computed, reactive } from 'vue'
import { useTablo } from '../../shared/liste/tablo'
import { gorunenler, SUTUNLAR, type Gorur } from './sutunlar'
import type { AktifHasta, AktifHastaTipi } from './types'

/**
 * The list's table. One for all four lists, so that what was filtered and sorted by holds when another is chosen; the
 * choices about undecided plans rest meanwhile.
 */
export function useHastaTablosu(satirlar: () => readonly AktifHasta[], tip: () => AktifHastaTipi, gorur: () => Gorur) {
  const tablo = useTablo(satirlar, SUTUNLAR, { alan: null, eksik: 'sifir' })
  const suzgec = reactive({ crm: [] as number[], klinik: null as number | null, anket: '' })
  const ANKET_DURUMLARI: Record<string, (s: AktifHasta) => boolean> = {
    cevapli: (s) => !!s.anketCevapTarih,
    bekleyen: (s) => !!s.anketGonderimTarih && !s.anketCevapTarih,
    gonderilmemis: (s) => !s.anketGonderimTarih,
  }
  const uyar = (s: AktifHasta) =>
    (!suzgec.crm.length || suzgec.crm.includes(s.takipDurumu ?? 0)) &&
    (suzgec.klinik === null || suzgec.klinik === (s.klinikTakipDurumu ?? 0)) &&
    (ANKET_DURUMLARI[suzgec.anket]?.(s) ?? true)
  const gorunen = computed(() => (tip() === 'K' ? tablo.gorunen.value.filter(uyar) : tablo.gorunen.value))
  const gosterilen = computed(() => ({ ...tablo, gorunen, sutunlar: gorunenler(SUTUNLAR, tip(), gorur()) }))
  return { tablo: gosterilen, suzgec, gorunen }
}
export type HastaTablosu = ReturnType<typeof useHastaTablosu>
