import type { CrmKullanici, CrmSube, Reklam as AdayReklami } from '../../crm/types'

/** 0 runs on the advertising platform, 1 is paused there; an account that is 1 is not in use. */
export type YayinDurumu = 0 | 1

/** An ad account, which the server reads and steers with a token of its own. */
export interface MetaAccount {
  id: number
  label: string
  /** The account's number on the platform. */
  adAccountId: string
  /** Masked but for its last four characters: the token itself never leaves the server. */
  accessToken: string
  durum: YayinDurumu
  updateDate: string | null
}

/** An ad of a set; candidates name the one that they came from. */
export interface Reklam extends AdayReklami {
  durum: YayinDurumu
  /** Without it no command reaches the platform. */
  metaAdId: string | null
  icerikBasligi: string | null
  /** Whether the platform's message carried the ad's code at the last check; absent until there was one. */
  refVar?: boolean
  mevcutRef?: string | null
}
export interface ReklamSeti {
  id: number
  ad: string
  durum: YayinDurumu
  /** Without it no command reaches the platform. */
  metaAdSetId: string | null
  metaAccount: Pick<MetaAccount, 'id' | 'label'> | null
  metaCampaignName: string | null
  /** The campaign's name in older records. */
  kampanyaAdi: string | null
  gunlukButce: number | null
  baslangicTarih: string | null
  hedefLokasyon: string | null
  yasMin: number | null
  yasMax: number | null
  cinsiyet: string | null
  sube: CrmSube | null
  sorumlu: CrmKullanici | null
  reklamlar: Reklam[]
}
/** One ad's figures of one day; spend in lira. */
export interface ReklamMetrikSatir {
  reklamId: number
  tarih: string
  gosterim: number
  erisim: number
  sonuclar: number
  harcananTutar: number
  siklik: number | null
}

/** What the import of one account brought; the counts are missing where it failed. */
export interface MetaImportHesap {
  id: number
  label: string
  ok: boolean
  yeniSet?: number
  guncellenenSet?: number
  silinenSet?: number
  yeniAd?: number
  guncellenenAd?: number
  mesaj: string
}
export interface MetaImportSonuc {
  basariliHesap: number
  hataliHesap: number
  yeniSet: number
  guncellenenSet: number
  silinenSet: number
  yeniAd: number
  guncellenenAd: number
  hesaplar: MetaImportHesap[]
}

/** An ad's message as it stands on the platform, and as it should read to carry the ad's code. */
export interface PrefilledSatir {
  metaAdId: string
  reklamAd: string
  reklamSeti: string
  /** "Aktif" when running. */
  setiDurum: string
  durum: string
  kisaKod: string
  mevcutMesaj: string
  yeniMesaj: string
}
export interface RefDenetim {
  reklamId: number
  refVar: boolean
  mevcutRef: string | null
}

export type Cinsiyet = 'Hepsi' | 'Erkek' | 'Kadın'
/** Whom a set's ads are shown to. */
export interface ReklamHedefleme {
  ageMin: number
  ageMax: number
  cinsiyet: Cinsiyet
  /** Circles, which a write names by their place in the list; radii in km. */
  locations: { idx: number; latitude: number; longitude: number; radius: number }[]
  cities: { key: string; name: string; region: string; radius: number }[]
  regions: { key: string; name: string }[]
  neighborhoods: { key: string; name: string; region: string }[]
  /** Further areas that stay as they are. */
  korunanGeo: string[]
}
