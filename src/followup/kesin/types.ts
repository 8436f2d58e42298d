import type { DenetimNot } from '../../patient/types'
import type { NotOzeti } from '../notlar'
import type { PlanTakibi, TedaviGrubu } from '../takip'

/** Whether somebody goes on asking the patient, and when the next time is. */
type Beyan = Pick<DenetimNot, 'takipTipi' | 'sonrakiTarih'>

/** A patient who has been told the price of a plan and has not agreed. */
export interface KesinlesmemisSatir extends PlanTakibi, NotOzeti {
  hastaId: number
  ad: string
  soyad: string
  telefon: string
  /** The plan's doctor. */
  hekimId: number | null
  hekimAd: string
  /** The call centre's agent who owns the patient. */
  sorumluAd: string
  gorusmeTarih: string | null
  /** Days since then. */
  sogumaGun: number | null
  planUcret: number
  /** Of the patient's approved treatments. */
  onaylanmisUcret: number
  tedaviOzet: string
  tedaviGruplar: TedaviGrubu[]
  /** The call centre's latest declaration, and the clinic's. */
  takipTipi: Beyan['takipTipi']
  takipSonrakiTarih: Beyan['sonrakiTarih']
  klinikTakipTipi: Beyan['takipTipi']
  klinikTakipSonrakiTarih: Beyan['sonrakiTarih']
  /** The survey for the undecided has been sent or is planned. */
  anketVar: boolean
  anketGonderildi: boolean
  anketBekliyor: boolean
  anketBekleyenTarih: string | null
  anketCevap: boolean
  acikGorevSayisi: number
  bitenGorevSayisi: number
  enYakinHedef: string | null
}

/** The branch's plans in the period, in lira; the shares in percent. */
export interface KesinlesmemisOzet {
  iceriGirenTedavi: number
  anlasmaTedavi: number
  anlasmaOrani: number | null
  /** Agreed on by patients who have paid next to nothing. */
  griTedaviToplam: number
  anlasmaTahsilatOrani: number | null
  kesinlesmemisTedavi: number
  kesinlesmemisTedaviKalem: number
  kesinlesmemisImplant: number
  kesinlesmemisOrtodonti: number
}
