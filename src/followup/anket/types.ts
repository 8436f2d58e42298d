import type { AnketSegmenti, LinkTipi } from '../anket'

/** How many messages went out, and how many patients can't get one: no mobile number, or another branch. */
export interface AnketGonderimSonucu {
  gonderilen?: number
  atlanan?: number
}
/** A message as a patient would get it. */
export interface AnketOnizleme {
  /** None when the patient has no plan that a survey could be about. */
  segment: AnketSegmenti | null
  segmentAd: string
  telUygun: boolean
  telefon: string
  mesaj: string
  link: string
  /** Of the undecided: the text without the name and the link. */
  mesajGovde?: string
  linkTipi?: LinkTipi
}

/** An approved patient, with what the surveys have come to. */
export interface AktifAnketSatiri {
  hastaId: number
  ad: string
  soyad: string
  telefon: string | null
  hekimId: number | null
  hekimAd: string | null
  /** Below 0 the patient owes money. */
  borc: number | null
  tedaviUcret: number | null
  sonOnayTarih: string | null
  sonAnketTarih: string | null
  sonAnketMesajNo: number | null
  npsGonderimTarih: string | null
  npsGonderimSayisi: number
  npsPuan: number | null
  npsCevapTarih: string | null
}
export interface KesinAnketSatiri {
  hastaId: number
  ad: string
  soyad: string
  telefon: string | null
  hekimId: number | null
  hekimAd: string | null
  planTarih: string | null
  kesinlesmemisUcret: number | null
}

/** Figures of answers to the closing question; only each patient's latest one counts. */
export interface NpsOzeti {
  /** None without an answer. */
  npsSkoru: number | null
  ortalama: number | null
  promoter: number
  pasif: number
  detraktor: number
  toplamCevap: number
}
export interface NpsCevabi {
  tarih: string | null
  subeAd: string
  hastaId: number
  hastaAd: string
  nps: number | null
  grup: string | null
  yorum: string | null
  memnun: string | null
  gelisme: string | null
  /** 0 when the patient has a newer answer. */
  guncelMi: number
}
/** Something that a patient is unhappy with. */
export interface AnketSinyali {
  tarih: string | null
  subeAd: string
  hastaId: number
  hastaAd: string
  kaynak: string
  turNo: number | null
  nps: number | null
  yorum: string | null
  bildirimYapildi: number
  guncelMi: number
}

export interface KomutaSubesi {
  subeId: number
  subeAd: string
  s1Cevap: number
  s1Gond: number
  s1Oran: number
  s2Cevap: number
  s2Gond: number
  s2Oran: number
  npsSkoru: number | null
  npsToplam: number
  sorunAcik: number
}
/** `s1` are the undecided, `s2` the approved patients; a, b and c are the latter's layers. */
export interface KomutaRaporu {
  ozet: Record<
    | ('promoter' | 'pasif' | 'detraktor' | 'npsToplam' | 'sorunAcik' | 'sorunToplam')
    | `s1${'Gonderildi' | 'Cevap' | 'Bekleyen' | 'Oran'}`
    | `s2${'Gonderildi' | 'Bekleyen' | 'Oran'}`
    | 'cevapToplam'
    | `${'a' | 'b' | 'c'}${'Gond' | 'Oran'}`
    | `cevap${'A' | 'B' | 'C'}`,
    number
  > & { npsSkoru: number | null; npsOrtalama: number | null }
  subeler: KomutaSubesi[]
  sorunlar: AnketSinyali[]
  npsSatirlar: NpsCevabi[]
}

interface Gonderim {
  id: number
  hastaId: number
  hastaAd: string
  mesajNo: number | null
  kanal: string | null
  durum: string
  planlananTarih: string | null
  gonderimTarih: string | null
  cevaplandiMi: number
  mesajMetni: string | null
}
/** A message to somebody undecided, with its answer. */
export interface OtomasyonSatiri extends Gonderim {
  kategori: number | null
  mesajTip: string | null
  iptalNedeni: string | null
  anchorTarih: string | null
  /** An appointment taken after the message counts as an answer: `RANDEVU`. */
  cevapTip: string | null
  cevapAnketTip: number | null
  cevapTarih: string | null
  cevapDetay: string | null
  cevapDiger: string | null
  cevapGenel: string | null
}
export interface OtomasyonRaporu {
  ozet: {
    gonderildi: number
    wp: number
    sms: number
    cevapli: number
    cevapOrani: number
    bekleyen: number
    durdu: number
    iptal: number
    kategoriler: { kategori: number | null; gonderim: number; cevap: number; oran: number }[]
    redNedenleri: { secenek: number; adet: number }[]
  }
  satirlar: OtomasyonSatiri[]
}

export type NpsGonderimi = Gonderim
export interface NpsRaporu {
  ozet: NpsOzeti
  gonderimOzet: Record<
    'gonderildi' | 'a' | 'b' | 'c' | 'bekleyen' | 'cevapA' | 'cevapB' | 'cevapC' | 'cevapli' | 'cevapOrani',
    number
  >
  satirlar: NpsCevabi[]
  gonderimSatirlar: NpsGonderimi[]
}

interface SurecSayilari {
  toplam: number
  olumlu: number
  notr: number
  olumsuz: number
  olumluOran: number
}
export interface SurecSubesi extends SurecSayilari {
  subeId: number
  subeAd: string
}
export interface SurecGeriBildirimi {
  id: number
  createDate: string | null
  subeAd: string
  hastaId: number
  hastaAd: string
  tip: string
  tipAd: string
  turNo: number | null
  durum: number
  durumAd: string
  yorum: string | null
  sorunVar: number
}
export interface SurecRaporu {
  ozet: SurecSayilari & { karsilama: number; nabiz: number; sorunAcik: number }
  subeler: SurecSubesi[]
  satirlar: SurecGeriBildirimi[]
}
