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
/** A place that the platform can show ads in; a `subcity` is a district. */
export interface GeoSonuc {
  key: string
  name: string
  region: string
  type: string
}
/** The message that an ad begins a chat with, as it stands on the platform. */
export interface PrefilledMesaj {
  kisaKod: string | null
  duzenlenebilir: boolean
  mesaj: string | null
  /** `autofill` is the message that the patient sends, any other the one that greets. */
  alan: string | null
  /** Why it can't be edited. */
  sebep: string | null
}

/** What taking over the codes that stand on the platform would change, or has changed. */
export interface RefHizalama {
  /** How many ads were looked at. */
  taranan: number
  degisenler?: { reklamAd: string; eskiKod: string; yeniKod: string }[]
  /** Skipped: they have to be put right on the platform. */
  cakisanlar?: { reklamAd: string; not: string }[]
  /** Ads whose message carries no code. */
  refsizler?: unknown[]
  /** Closed ads that lose their code to a running one. */
  devralinanlar?: { reklamAd: string; eskiKod: string }[]
  hizalanan?: number
}
/** What fetching the sets and ads of one or more accounts brought. */
export interface CanliCekSonuc {
  yeniSet: number
  guncellenenSet: number
  yeniAd: number
  basariliHesap: number
  hataliHesap: number
}
/** What fetching one account's daily figures brought; the counts are missing where it failed. */
export interface MetaSyncHesap {
  id: number
  label: string
  ok: boolean
  yeni?: number
  guncellendi?: number
  eslestirilmedi?: number
  mesaj: string
}
export interface MetaSyncToplam {
  /** Days of ads that were new to us. */
  yeni: number
  guncellendi: number
  /** Figures of ads that we don't know. */
  eslestirilmedi: number
  basariliHesap: number
  hataliHesap: number
}
export type MetaSyncSonuc = (MetaSyncToplam & { hesaplar?: MetaSyncHesap[] }) | { hata: string }
