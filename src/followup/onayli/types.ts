import type { HastaEtiketi } from '../../patient/etiket/htbEtiket'
import type { OlcuTakildiOzet } from '../../shared/OlcuTakildiRozet.vue'
import type { AnketCevapDurumu } from '../anket'
import type { NotOzeti } from '../notlar'
import type { Bitim } from '../types'

/** A patient with an approved plan, with all that the follow-up unit watches. */
export interface OnayliHastaSatir extends NotOzeti {
  hastaId: number
  ad: string
  soyad: string
  telefon: string
  /** The plan's doctor. */
  hekimId: number | null
  hekimAd: string
  /** The call centre's agent who owns the patient. */
  sorumluAd: string
  etiketler: HastaEtiketi[]
  /** The treatment process; whatever is neither of the two has not begun. */
  durumStr: 'Devam' | 'Bitti' | (string & {})
  planOnayTarih: string | null
  planUcret: number
  tedaviOzet: string
  /** Days without any work on the patient. */
  durmusGun: number
  sonOdemeTarih: string | null
  /** The balance: below 0 the patient owes it. */
  borc: number
  borclu: boolean
  odenen: number
  /** What this month's collection programme waits for, since when, and how much of it is late. */
  romBuAyBekleyen: number
  romTarih: string | null
  romGecmis: number
  sonImplantTarih: string | null
  labAktif: boolean
  /** The stage that the order waits for, and the day of its last one. */
  labAsama: string | null
  labSonTarih: string | null
  olcuTakildi: OlcuTakildiOzet | null
  /** yyyy-mm-dd HH:mm */
  gelecekRandevu: string | null
  gelecekRandevuTip: string | null
  sonRandevu: string | null
  randevusuz: boolean
  bitim: Bitim | null
  /** Welcome sent, pulses sent, closing score asked for. */
  anketA: boolean
  anketBTur: number
  anketC: boolean
  anketCevapDurum: AnketCevapDurumu | null
  anketSorun: boolean
  acikGorevSayisi: number
  bitenGorevSayisi: number
  enYakinHedef: string | null
}
