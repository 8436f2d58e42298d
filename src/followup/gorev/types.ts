import type { NotOzeti } from '../notlar'
import type { PlanTakibi, TedaviGrubu } from '../takip'
import type { HtbGorev } from '../types'

/** An open task whose day has come. */
export interface BekleyenGorev extends HtbGorev {
  hastaAd: string
  subeId: number
}

/** A task with what its worker needs to know of the patient. */
export interface HtbGorevSatir extends BekleyenGorev, PlanTakibi, NotOzeti {
  subeAd: string
  hekimAd: string
  /** Empty when nobody at the call centre owns the patient. */
  sorumluAd: string
  planTarih: string | null
  /** All approved treatments of the patient, and all that are not confirmed. */
  onayliTutar: number
  kesinTutar: number
  gruplar: TedaviGrubu[]
  anketGonderildi: boolean
  anketBekliyor: boolean
  anketCevap: boolean
}
