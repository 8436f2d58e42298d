/*
 * Builds a cross table of amounts from flat records. They are grouped once by column name for the
 * headings and column sums, once by row name, and each row's records again by column name for its
 * cells. All sums are taken from the records themselves, not from other sums.
 */
import { paraTopla } from '../../shared/liste/liste'
import { grupla } from '../../shared/liste/liste'
import { trSirala } from '../../shared/metin'

interface Hucre {
  tutar: number
  adet: number
}
interface OzetSatiri {
  ad: string
  /** One per column; nothing where no record falls. */
  hucreler: (Hucre | null)[]
  toplam: number
}
export interface OzetTablosu {
  sutunlar: string[]
  satirlar: OzetSatiri[]
  sutunToplamlari: number[]
  toplam: number
}

type Ad<T> = (kayit: T) => string | null | undefined

/**
 * `||` rather than `??`, so that an empty name joins the missing ones under the dash.
 */
const adiyla = <T>(kayitlar: readonly T[], ad: Ad<T>) => grupla(kayitlar, (kayit) => ad(kayit) || '—')

/** Sums records by two of their texts: columns by the alphabet, the row with the most money first. */
export function ozetTablosu<T>(
  kayitlar: readonly T[],
  satirAdi: Ad<T>,
  sutunAdi: Ad<T>,
  tutar: (kayit: T) => unknown,
): OzetTablosu {
  const toplami = (liste: readonly T[]) => paraTopla(liste, tutar)
  const sutunGruplari = adiyla(kayitlar, sutunAdi)
  const sutunlar = [...sutunGruplari.keys()].sort(trSirala)
  const satirlar = [...adiyla(kayitlar, satirAdi)].map(([ad, satirdakiler]): OzetSatiri => {
    const hucreler = adiyla(satirdakiler, sutunAdi)
    return {
      ad,
      hucreler: sutunlar.map((sutun) => {
        // No group means no record and gives `null`; records that add up to zero still give a cell
        // with their count.
        const hucre = hucreler.get(sutun)
        return hucre ? { tutar: toplami(hucre), adet: hucre.length } : null
      }),
      toplam: toplami(satirdakiler),
    }
  })
  // Each column name is a key of `sutunGruplari`, so the lookup for its sum can't miss.
  return {
    sutunlar,
    satirlar: satirlar.sort((a, b) => b.toplam - a.toplam),
    sutunToplamlari: sutunlar.map((sutun) => toplami(sutunGruplari.get(sutun)!)),
    toplam: toplami(kayitlar),
  }
}
