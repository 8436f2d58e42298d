import type {
  MetaAccount,
  Reklam,
  ReklamHedefleme,
  ReklamMetrikSatir,
  YayinDurumu,
} from '../../src/channels/reklam/types'
import type { KarsilamaKaydi } from './karsilama'
import type { LandingOlayi, LandingZiyareti } from './landing'
import type { WpHatKaydi } from './hat'

/** An ad account with its token, which no reply carries. */
export type MetaHesapKaydi = MetaAccount
export interface ReklamSetiKaydi {
  id: number
  ad: string
  durum: YayinDurumu
  metaAdSetId: string | null
  metaAccountId: number | null
  metaCampaignName: string | null
  gunlukButce: number | null
  baslangicTarih: string | null
  hedefLokasyon: string | null
  yasMin: number | null
  yasMax: number | null
  cinsiyet: string | null
  subeId: number | null
  sorumluId: number | null
}
export interface ReklamKaydi extends Omit<Reklam, 'refVar' | 'mevcutRef'> {
  setId: number
}

/** A set as the advertising platform holds it; ours is a copy that a command or an import renews. */
export interface MetaSetKaydi {
  metaAdSetId: string
  adAccountId: string
  ad: string
  kampanya: string
  durum: YayinDurumu
  gunlukButce: number
  baslangicTarih: string
  hedefleme: ReklamHedefleme
}
export interface MetaReklamKaydi {
  metaAdId: string
  metaAdSetId: string
  ad: string
  durum: YayinDurumu
  icerikBasligi: string
  goruntuUrl: string | null
  /** `autofill` is the message that the patient sends, `greeting` the one that greets. */
  alan: 'autofill' | 'greeting'
  mesaj: string
  /** Why its message can't be changed; empty when it can. */
  kilitSebebi: string
}
type MetaMetrikKaydi = Omit<ReklamMetrikSatir, 'reklamId'> & { metaAdId: string }

export function channelsTablolari() {
  return {
    wpHatlar: [] as WpHatKaydi[],
    karsilamalar: [] as KarsilamaKaydi[],
    landingZiyaretleri: [] as LandingZiyareti[],
    landingOlaylari: [] as LandingOlayi[],
    metaHesaplar: [] as MetaHesapKaydi[],
    reklamSetleri: [] as ReklamSetiKaydi[],
    /** All ads; a candidate names the one that it came from. */
    reklamlar: [] as ReklamKaydi[],
    reklamMetrikleri: [] as ReklamMetrikSatir[],
    /** The advertising platform's own records. */
    meta: {
      setler: [] as MetaSetKaydi[],
      reklamlar: [] as MetaReklamKaydi[],
      metrikler: [] as MetaMetrikKaydi[],
      /** Accounts that the platform no longer lets us into, whatever the token. */
      kapaliHesaplar: [] as string[],
    },
  }
}
