import { computed, reactive, type ComputedRef } from 'vue'
import { cizgili, sayi } from '../bicim'
import { trSirala } from '../metin'
import { tarihGoster } from '../tarih'
import { metinSuz, topla, type SiralaSecenek } from './liste'
import { useGorunen, useSiralama, type Siralama, type SiralamaAyari } from './siralama'

/**
 * A column of a `SutunluTablo`: the field it shows, sorts by and is searched by. Only a column that computes its value, holds
 * the rows' boxes or is drawn by the screen alone has a name of its own: any other must name a field of the record.
 */
export type Sutun<T> = SutunAyari<T> &
  (
    | { alan: keyof T & string }
    | { alan: string; deger: (satir: T) => unknown }
    | { alan: string; secim: (satir: T) => string }
    | { alan: string; cizilen: true }
  )
interface SutunAyari<T> {
  ad: string
  /** A text unless told otherwise. */
  tur?: 'tarih' | 'sayi'
  /** The value, where it isn't the field's. */
  deger?: (satir: T) => unknown
  /** How a value reads. */
  yaz?: (deger: unknown) => string
  /** Classes that colour a value. */
  renk?: (deger: unknown) => string | undefined
  siralanmaz?: boolean
  /** The screen's slot draws it all: there is nothing to read, sort or search by. */
  cizilen?: true
  /** Boxes that choose rows, and what a row is called. */
  secim?: (satir: T) => string
  /** What it sorts by, where that isn't what it shows. */
  siraDegeri?: (satir: T) => unknown
  /** Has a search box below its title, a choice among the values that it shows, or a number that none may fall short of. */
  suzulur?: boolean | 'secim' | 'enAz'
  /** What can be chosen, where that isn't every value by its alphabet. */
  secenekler?: () => readonly string[]
  /** What the empty search box says. */
  ornek?: string
  /** Classes of the whole column, such as one that hides it on narrow screens. */
  sinif?: string
  kalin?: boolean
  soluk?: boolean
  /** Notes are cut after three lines; the tooltip holds them whole. */
  uzun?: boolean
  /** The foot sums the visible rows, and writes the sum like this. */
  toplam?: (toplam: number) => string
}
export interface Tablo<T> {
  sutunlar: readonly Sutun<T>[]
  siralama: Siralama<string>
  suzgec: Record<string, string>
  suzuluyor: ComputedRef<boolean>
  suzgeciBosalt: () => void
  gorunen: ComputedRef<readonly T[]>
  /** What a column's rows can be chosen by. */
  secenekler: (sutun: Sutun<T>) => readonly string[]
  hucre: (satir: T, sutun: Sutun<T>) => string
  renk: (satir: T, sutun: Sutun<T>) => string | undefined
  toplam: (sutun: Sutun<T>) => string
}

/** Texts share the table's width by wrapping; a date, a figure or a phone number is read at one glance. */
export const tekSatir = <T>({ tur, yaz }: Sutun<T>) => !!tur || (!!yaz && yaz !== cizgili)

/**
 * The rows of a table with its search boxes and its sorting, at first the newest on top. The screen holds it, so that both
 * outlast a change of period.
 */
export function useTablo<T extends object>(
  satirlar: () => readonly T[],
  sutunlar: readonly Sutun<T>[],
  {
    eksik = 'kucuk',
    ucDurum,
    alan = sutunlar.find((s) => s.tur === 'tarih')?.alan,
    yon = 'azalan',
    ilkTik,
    isaretler,
    ekranSuzgeci = (hepsi) => hepsi,
  }: Pick<SiralaSecenek, 'eksik'> &
    SiralamaAyari<string> & {
      /** What the screen itself lets through, by choices outside the columns. */
      ekranSuzgeci?: (hepsi: readonly T[]) => readonly T[]
    } = {},
): Tablo<T> {
  const siralama = useSiralama<string>({ alan, yon, ilkTik, ucDurum, isaretler })
  const suzulenler = sutunlar.filter((s) => s.suzulur)
  const suzgec = reactive<Record<string, string>>(Object.fromEntries(suzulenler.map((s) => [s.alan, ''])))
  const deger = (satir: T, sutun: Sutun<T>) => (sutun.deger ? sutun.deger(satir) : satir[sutun.alan as keyof T])
  function hucre(satir: T, sutun: Sutun<T>) {
    const ham = deger(satir, sutun)
    if (sutun.yaz) return sutun.yaz(ham)
    return sutun.tur === 'tarih' ? tarihGoster(ham) : String(ham ?? '')
  }
  function suz(kalan: readonly T[], sutun: Sutun<T>) {
    const aranan = suzgec[sutun.alan]
    if (sutun.suzulur === 'enAz')
      return aranan ? kalan.filter((satir) => sayi(deger(satir, sutun)) >= Number(aranan)) : kalan
    // A day is typed as it is read.
    const okunan = sutun.tur === 'tarih' ? hucre : deger
    if (sutun.suzulur !== 'secim') return metinSuz(kalan, aranan, (satir) => okunan(satir, sutun))
    return aranan ? kalan.filter((satir) => hucre(satir, sutun) === aranan) : kalan
  }
  const secenekler = computed(() => {
    const secimliler = suzulenler.filter((s) => s.suzulur === 'secim')
    // What is chosen stays on offer when its last row has gone.
    const sunulan = (sutun: Sutun<T>) => {
      const degerler =
        sutun.secenekler?.() ?? [...new Set(satirlar().map((satir) => hucre(satir, sutun)))].sort(trSirala)
      return [...new Set([...degerler, suzgec[sutun.alan]])].filter(Boolean)
    }
    return new Map(secimliler.map((s) => [s.alan, sunulan(s)]))
  })
  const sutunu = (alan: string) => sutunlar.find((s) => s.alan === alan)!
  const gorunen = useGorunen({
    satirlar,
    siralama,
    deger: (satir, alan) => {
      const sutun = sutunu(alan)
      return sutun.siraDegeri ? sutun.siraDegeri(satir) : deger(satir, sutun)
    },
    secenek: (alan) => ({ eksik, tur: sutunu(alan).tur === 'tarih' ? 'tarih' : 'deger' }),
    suz: (hepsi) => suzulenler.reduce(suz, ekranSuzgeci(hepsi)),
  })
  return {
    sutunlar,
    siralama,
    suzgec,
    suzuluyor: computed(() => Object.values(suzgec).some(Boolean)),
    suzgeciBosalt: () => Object.keys(suzgec).forEach((alan) => (suzgec[alan] = '')),
    gorunen,
    secenekler: ({ alan }) => secenekler.value.get(alan) ?? [],
    hucre,
    renk: (satir, sutun) => sutun.renk?.(deger(satir, sutun)),
    toplam: (sutun) => sutun.toplam?.(topla(gorunen.value, (satir) => deger(satir, sutun))) ?? '',
  }
}
