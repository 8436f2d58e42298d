import { computed, ref } from 'vue'
import { api, listeOku } from '../../../shared/api'
import { ayBasi, bugun } from '../../../shared/tarih'
import { useYukleyici } from '../../../shared/yukle'
import { setleriOku } from '../reklam'
import type { Reklam, ReklamMetrikSatir, ReklamSeti } from '../types'
import { dizinle, gunListesi } from './figurler'

/**
 * What the last check of the ads' codes found is known here alone; it holds for as long as the ad keeps its code. The
 * server may leave out an empty one.
 */
function denetimiKoru(yeniler: readonly Reklam[], eskiler: readonly Reklam[]): Reklam[] {
  const bilinen = new Map(eskiler.map((reklam) => [reklam.id, reklam]))
  return yeniler.map((reklam) => {
    const eski = bilinen.get(reklam.id)
    if (!eski || (eski.kisaKod || '') !== (reklam.kisaKod || '')) return reklam
    return { refVar: eski.refVar, mevcutRef: eski.mevcutRef, ...reklam }
  })
}

/** The sets with their ads, and the ads' daily figures of the period that was last asked for. */
export function useReklamVerisi() {
  const bas = ref(ayBasi())
  const bit = ref(bugun())

  const setler = useYukleyici(
    async (_: null): Promise<ReklamSeti[]> => {
      const yeniler = await setleriOku()
      const eskiler = setler.veri.value.flatMap((set) => set.reklamlar)
      return yeniler.map((set) => ({ ...set, reklamlar: denetimiKoru(set.reklamlar, eskiler) }))
    },
    (): ReklamSeti[] => [],
  )
  // Figures carry their day, so that those already here stay true under another period.
  const metrikler = useYukleyici(
    async (_: null) => {
      const donem = { bas: bas.value, bit: bit.value }
      const { data } = await api.post('/api/crm/reklam-metrik/pivot-data', donem)
      return { ...donem, satirlar: listeOku<ReklamMetrikSatir>(data) }
    },
    () => ({ bas: '', bit: '', satirlar: [] as ReklamMetrikSatir[] }),
  )
  const dizin = computed(() => dizinle(metrikler.veri.value.satirlar))
  const gunler = computed(() => gunListesi(bas.value, bit.value))
  /** Days are shown whose figures nobody has asked for yet. */
  const eksik = computed(() => {
    const { bas: ilk, bit: son } = metrikler.veri.value
    return !!gunler.value.length && (bas.value < ilk || bit.value > son)
  })

  /** A set without its ads in the reply keeps those it has. */
  const setDegisti = (id: number, { reklamlar, ...yeni }: Partial<ReklamSeti>) =>
    setler.degistir((eskiler) =>
      eskiler.map((set) =>
        set.id === id
          ? { ...set, ...yeni, reklamlar: reklamlar ? denetimiKoru(reklamlar, set.reklamlar) : set.reklamlar }
          : set,
      ),
    )
  const reklamlarDegisti = (yeniler: ReadonlyMap<number, Partial<Reklam>>) =>
    setler.degistir((eskiler) =>
      eskiler.map((set) => ({
        ...set,
        reklamlar: set.reklamlar.map((reklam) => ({ ...reklam, ...yeniler.get(reklam.id) })),
      })),
    )
  return {
    bas,
    bit,
    setler,
    metrikler,
    dizin,
    gunler,
    eksik,
    setleriYukle: () => setler.yukle(null),
    metrikleriYukle: () => metrikler.yukle(null),
    setDegisti,
    reklamlarDegisti,
  }
}
export type ReklamVerisi = ReturnType<typeof useReklamVerisi>
