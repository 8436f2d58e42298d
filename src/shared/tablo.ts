import { reactive, type ComputedRef } from 'vue'
import {
  metinSuz,
  topla,
  useGorunen,
  useSiralama,
  type Siralama,
  type SiralamaAyari,
  type SiralaSecenek,
} from './liste'
import { tarihGoster } from './tarih'

/** A column of a `SutunluTablo`: the field it shows, sorts by and is searched by. */
export interface Sutun<T> {
  alan: string
  ad: string
  /** A text unless told otherwise. */
  tur?: 'tarih' | 'sayi'
  /** The value, where the row has no field of this name. */
  deger?: (satir: T) => unknown
  /** How a value reads. */
  yaz?: (deger: unknown) => string
  siralanmaz?: boolean
  /** Has a search box below its title. */
  suzulur?: boolean
  /** What the empty search box says. */
  ornek?: string
  /** Classes of the whole column, such as one that hides it on narrow screens. */
  sinif?: string
  kalin?: boolean
  soluk?: boolean
  /** Notes are cut after two lines; the tooltip holds them whole. */
  uzun?: boolean
  /** The foot sums the visible rows, and writes the sum like this. */
  toplam?: (toplam: number) => string
}
export interface Tablo<T> {
  sutunlar: readonly Sutun<T>[]
  siralama: Siralama<string>
  suzgec: Record<string, string>
  gorunen: ComputedRef<readonly T[]>
  hucre: (satir: T, sutun: Sutun<T>) => string
  toplam: (sutun: Sutun<T>) => string
}

/** A missing value reads as a dash. */
export const cizgili = (deger: unknown) => String(deger || '—')

/**
 * The rows of a table with its search boxes and its sorting, at first the newest on top. The screen holds it, so that both
 * outlast a change of period.
 */
export function useTablo<T extends object>(
  satirlar: () => readonly T[],
  sutunlar: readonly Sutun<T>[],
  { eksik = 'kucuk', ucDurum }: Pick<SiralaSecenek, 'eksik'> & Pick<SiralamaAyari<string>, 'ucDurum'> = {},
): Tablo<T> {
  const siralama = useSiralama<string>({ alan: sutunlar.find((s) => s.tur === 'tarih')?.alan, yon: 'azalan', ucDurum })
  const suzulenler = sutunlar.filter((s) => s.suzulur)
  const suzgec = reactive<Record<string, string>>(Object.fromEntries(suzulenler.map((s) => [s.alan, ''])))
  const deger = (satir: T, sutun: Sutun<T>) =>
    sutun.deger ? sutun.deger(satir) : (satir as Record<string, unknown>)[sutun.alan]
  const sutunu = (alan: string) => sutunlar.find((s) => s.alan === alan)!
  const gorunen = useGorunen(
    satirlar,
    siralama,
    (satir, alan) => deger(satir, sutunu(alan)),
    (alan) => ({ eksik, tur: sutunu(alan).tur === 'tarih' ? 'tarih' : 'deger' }),
    (hepsi) =>
      suzulenler.reduce((kalan, sutun) => metinSuz(kalan, suzgec[sutun.alan], (satir) => deger(satir, sutun)), hepsi),
  )
  return {
    sutunlar,
    siralama,
    suzgec,
    gorunen,
    hucre(satir, sutun) {
      const ham = deger(satir, sutun)
      if (sutun.yaz) return sutun.yaz(ham)
      return sutun.tur === 'tarih' ? tarihGoster(ham) : String(ham ?? '')
    },
    toplam: (sutun) => sutun.toplam?.(topla(gorunen.value, (satir) => deger(satir, sutun))) ?? '',
  }
}
