import { computed, reactive } from 'vue'
import { metinSuz, useGorunen, useSiralama } from '../../shared/liste'
import { tarihGoster } from '../../shared/tarih'

export interface Sutun<T> {
  alan: Extract<keyof T, string>
  ad: string
  /** How the cell reads; the value itself without it. */
  goster?: (satir: T) => string | number
  tarih?: boolean
  sirasiz?: boolean
  suzulur?: boolean
  sayi?: boolean
  kalin?: boolean
  /** Long texts are cut; the tooltip holds them whole. */
  uzun?: boolean
  /** The column's cell in the foot, over the rows shown. */
  toplam?: (satirlar: readonly T[]) => string | number
}

/** The rows of one list with its column filters and its sorting; `sutunlar` never change. */
export function useTablo<T extends object>(
  satirlar: () => readonly T[],
  sutunlar: readonly Sutun<T>[],
  ilkAlan: Extract<keyof T, string>,
) {
  type Alan = Extract<keyof T, string>
  const suzulenler = sutunlar.filter((s) => s.suzulur)
  const suzgec = reactive(Object.fromEntries(suzulenler.map((s) => [s.alan, '']))) as Record<string, string>
  const siralama = useSiralama<Alan>({ alan: ilkAlan, yon: 'azalan' })
  const tarihler = new Set(sutunlar.filter((s) => s.tarih).map((s) => s.alan))
  const gorunen = useGorunen(
    satirlar,
    siralama,
    (satir, alan) => satir[alan],
    (alan) => ({ eksik: 'kucuk', tur: tarihler.has(alan) ? 'tarih' : 'deger' }),
    (hepsi) => suzulenler.reduce((kalan, { alan }) => metinSuz(kalan, suzgec[alan], (satir) => satir[alan]), hepsi),
  )
  const hucre = (satir: T, sutun: Sutun<T>) =>
    sutun.goster ? sutun.goster(satir) : sutun.tarih ? tarihGoster(satir[sutun.alan]) : satir[sutun.alan]
  return { sutunlar, suzgec, siralama, gorunen, hucre, toplamli: computed(() => sutunlar.some((s) => s.toplam)) }
}
export type Tablo<T extends object> = ReturnType<typeof useTablo<T>>
