import { computed, reactive, type ComputedRef } from 'vue'
import { kurusa } from '../../payments/taksit'
import { metinSuz, topla, useGorunen, useSiralama, type Siralama } from '../../shared/liste'

/** A column of a money list: the field it shows, sorts by and is searched by. */
export interface ParaSutunu<T> {
  alan: string
  ad: string
  /** How the field is written; a text unless told otherwise. */
  tur?: 'tarih' | 'tutar'
  deger?: (satir: T) => unknown
  siralanmaz?: boolean
  /** Has a search box below its title. */
  suzulur?: boolean
  soluk?: boolean
  kalin?: boolean
}
export interface ParaListesi<T> {
  sutunlar: readonly ParaSutunu<T>[]
  siralama: Siralama<string>
  suzgec: Readonly<Record<string, string>>
  suz: (alan: string, aranan: string) => void
  /** The rows of the period. */
  hepsi: ComputedRef<readonly T[]>
  gorunen: ComputedRef<readonly T[]>
  deger: (satir: T, sutun: ParaSutunu<T>) => unknown
  toplam: (sutun: ParaSutunu<T>) => number
}

/** What a money list is sorted and searched by; the screen holds it, so that it outlasts a change of period. */
export function useParaListesi<T extends object>(
  satirlar: () => readonly T[],
  sutunlar: readonly ParaSutunu<T>[],
): ParaListesi<T> {
  const tarih = sutunlar.find((s) => s.tur === 'tarih')
  const siralama = useSiralama<string>({ alan: tarih?.alan, yon: 'azalan' })
  const suzgec = reactive(Object.fromEntries(sutunlar.filter((s) => s.suzulur).map((s) => [s.alan, ''])))
  const deger = (satir: T, sutun: ParaSutunu<T>) =>
    sutun.deger ? sutun.deger(satir) : (satir as Record<string, unknown>)[sutun.alan]
  const sutunu = (alan: string) => sutunlar.find((s) => s.alan === alan)!
  const gorunen = useGorunen(
    satirlar,
    siralama,
    (satir, alan) => deger(satir, sutunu(alan)),
    (alan) => ({ eksik: 'kucuk', tur: sutunu(alan).tur === 'tarih' ? 'tarih' : 'deger' }),
    (hepsi) =>
      Object.entries(suzgec).reduce((kalan, [alan, aranan]) => {
        const sutun = sutunu(alan)
        return metinSuz(kalan, aranan, (satir) => deger(satir, sutun))
      }, hepsi),
  )
  return {
    sutunlar,
    siralama,
    suzgec,
    suz: (alan, aranan) => void (suzgec[alan] = aranan),
    hepsi: computed(satirlar),
    gorunen,
    deger,
    toplam: (sutun) => kurusa(topla(gorunen.value, (satir) => deger(satir, sutun))),
  }
}
