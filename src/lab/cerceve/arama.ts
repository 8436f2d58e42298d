/*
 * Groups order search hits by patient and derives the clinic name shown for a hit. The grouping
 * key is the trimmed, lower-cased name, or '#' and the order's id where there is none; the first
 * row of a group supplies its heading.
 */
import { grupla } from '../../shared/liste/liste'
import { kucukHarf } from '../../shared/metin'
import { kisaAd } from '../../shared/oturum/useSube'
import type { OlcuDurum } from '../olcu'

export interface OlcuAramaSatiri {
  id: number
  hastaAdSoyad: string | null
  islemTipAd: string | null
  islemTipKategori: string | null
  subeRumuz: string | null
  subeAd: string | null
  doktorAdSoyad: string | null
  durum: OlcuDurum
  tarih: string
  uyeAdet: number | null
  uyeList?: readonly unknown[] | null
}
export interface HastaGrubu {
  /**
   * Tells groups apart where ad cannot: two nameless orders both show '—' but have '#2' and '#4'
   * here.
   */
  anahtar: string
  ad: string
  olculer: OlcuAramaSatiri[]
}

/** Orders by patient. Those without a name are nobody's, and stay by themselves. */
export const hastayaGore = (satirlar: readonly OlcuAramaSatiri[]): HastaGrubu[] =>
  [...grupla(satirlar, ({ id, hastaAdSoyad }) => kucukHarf(hastaAdSoyad?.trim() ?? '') || `#${id}`)].map(
    ([anahtar, olculer]) => ({ anahtar, ad: olculer[0].hastaAdSoyad?.trim() || '—', olculer }),
  )

export const klinikAdi = ({ subeRumuz, subeAd }: OlcuAramaSatiri) =>
  kisaAd({ ad: subeAd ?? '', rumuz: subeRumuz ?? '' })
