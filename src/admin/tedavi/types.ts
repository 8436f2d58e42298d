import type { TedaviGrupTipi } from '../../treatment/types'

export interface AdminTedaviTur {
  id: number
  ad: string
  tarife: string | null
  groupTip: TedaviGrupTipi | null
  labaGonderilebilir: 0 | 1
  standartUcret: number
  sira: number | null
  categoryId: number | null
  categoryAd: string
}
/** A branch's own price of a type; both are empty where the standard price holds. */
export interface OzelFiyat {
  tedaviTurSubeId: number | null
  ucret: number | null
}
/** One branch's prices, a row for each treatment type. */
export interface TurFiyati extends OzelFiyat {
  tedaviTurId: number
  tedaviTurAd: string
  groupTip: TedaviGrupTipi | null
  standartUcret: number
}
/** One type's prices, a row for each branch. */
export interface SubeFiyati extends OzelFiyat {
  subeId: number
  subeAd: string
  subeRumuz: string
}
export interface TedaviTurBagi {
  id: number
  tedaviTurAd: string
  doktorIslemTurAd: string
}
