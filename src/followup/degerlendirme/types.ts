import type { NotOzeti } from '../notlar'
import type { HtbKarar } from '../takip'

/** A patient whose plan has been drawn up and whose price nobody has talked about yet. */
export interface DegerlendirmeSatir
  extends HtbKarar, Pick<NotOzeti, 'notSayisi' | 'sonNotSnippet' | 'sonNotTarih' | 'sessizlikGun'> {
  hastaId: number
  ad: string
  soyad: string
  telefon: string
  hekimId: number | null
  hekimAd: string
  sorumluAd: string
  /** The newest of the patient's plans in the period. */
  planId: number
  planTarih: string
  beklemeGun: number
  planSayisi: number
  planUcret: number
  tedaviOzet: string
  sonNotKanal: string | null
  acikGorevSayisi: number
  bitenGorevSayisi: number
}
