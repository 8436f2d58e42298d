import type { SubeTipi } from '../shared/types'
import type { GelisDurumu } from './randevu/randevu'

/** How a patient came to the clinic; each screen words the codes its own way. */
export type GelisTipi = '1' | '2' | '3' | '4' | '5' | '6'

/** 1 finished, 0 going on, anything else not begun. */
type TedaviSureciDurumu = 0 | 1 | null

/** The clinic's patient. */
export interface KlinikHasta {
  id: number
  protokolNo: number
  /** First name and surname, in Turkish capitals. */
  ad: string
  soyad: string
  adSoyad?: string
  tckimlik: string
  uyruk: string
  /** 11 digits beginning 05. */
  telefon: string
  cinsiyet: '' | 'Erkek' | 'Kadın'
  dogumTarihi: string | null
  /** Day of registration. */
  tarih: string | null
  acilDurumKisiTel: string
  adres: string
  /** The patient note. */
  aciklama: string
  gelisTipi: GelisTipi | null
  referansAdSoyad: string
  /** The CRM agent who owns the patient. */
  sorumluId: number | null
  /** Not every server names the agent. */
  sorumluAd?: string
  subeId: number
  /** Some replies name the branch this way instead. */
  sube?: { id: number }
  subeAd: string
  subeAdres: string
  subeTelefon: string
  subeTip: SubeTipi
  /** The patient's plans are all unconfirmed. */
  sadeceKesinlesmemis: boolean
  crmNot: string
  tedaviSureciDurumu: TedaviSureciDurumu
  tedaviSureciBaslamaTarihi: string | null
  tedaviSureciBitisTarihi: string | null
}

/** A hit of the patient search. */
export interface HastaAramaSonucu extends Pick<KlinikHasta, 'id' | 'ad' | 'soyad' | 'telefon' | 'protokolNo'> {
  matchKaynak?: 'PROTOKOL' | 'TELEFON'
}

export type SurecOlayi = 'KAYIT' | 'PLAN_OLUSTU' | 'PLAN_ONAYLANDI' | 'PLAN_KESINLESMEDI' | 'PLAN_GERI_CEKILDI'

/** One event of the patient's process log, which only the server writes. */
export interface SurecGunluk {
  id: number
  olay: SurecOlayi
  olayAd: string
  tarih: string
  aktorAd: string
  doktorAd: string
  aciklama: string
}

/** What the writer of a note says about the patient's follow-up: it goes on until the next call, or is dropped. */
export type TakipBeyani = 'DEVAM' | 'BIRAKILDI'

/** A note that the staff write to one another on a patient. */
export interface DenetimNot {
  id: number
  noteType: number
  noteTypeAd: string
  icerik: string
  takipTipi: TakipBeyani | null
  /** Day of the next call. */
  sonrakiTarih: string | null
  createdBy: number
  createdByAd: string
  createDate: string
  /** Empty on a root note; a reply names the note it belongs to. */
  parentNoteId: number | null
}

/** Kinds of private note and the tone each is drawn in. */
export const hastaNotTipleri = {
  1: { ad: 'Önemli', renk: 'border-red-600 bg-red-50 text-red-800' },
  2: { ad: 'Tedavi', renk: 'border-blue-600 bg-blue-50 text-blue-800' },
  3: { ad: 'Ödeme', renk: 'border-amber-500 bg-amber-50 text-amber-900' },
  4: { ad: 'Randevu', renk: 'border-violet-600 bg-violet-50 text-violet-800' },
  5: { ad: 'Genel', renk: 'border-green-600 bg-green-50 text-green-800' },
  6: { ad: 'Plan', renk: 'border-indigo-600 bg-indigo-50 text-indigo-800' },
} as const

export type HastaNotTipi = keyof typeof hastaNotTipleri

/** A private note of the patient. */
export interface HastaNot {
  id: number
  tip: HastaNotTipi
  tarih: string
  note: string
}

/** Somebody at a branch asks the centre to correct a record. */
export interface DuzeltmeTalep {
  id: number
  talepTarih: string
  tipAd: string
  /** Requests about expenses, materials and the like have no patient. */
  hastaId: number | null
  hastaAdSoyad: string
  createdByAd: string
  duzeltme: string
  /** Empty while the request is pending. */
  duzeltmeTarih: string | null
  durum: string
  /** The signed-in user may mark it corrected, may delete it. */
  canDuzeltildi: boolean
  canSil: boolean
}

/** A stored photo or panoramic film. */
export interface KlinikHastaFoto {
  id: number
  /** The server's key of the file; only passed back to fetch it. */
  path: string
  ad: string
  createDate: string
  createdByAd: string
}

export interface SmsIstek {
  mesaj: string
  /** Digits only. */
  telefon: string
  tip: 1
}

/** A clinic appointment of a patient. */
export interface KlinikRandevu {
  id: number
  hastaId: number
  /** Lists of a whole branch also say who the patient is. */
  hastaAd?: string
  hastaSoyad?: string
  hastaTelefon?: string
  hastaProtokolNo?: number
  doktorId: number | null
  doktorAdSoyad: string
  /** Normally a code of `randevuTipleri`. */
  randevuTipi: string
  /** Local yyyy-mm-dd HH:MM:SS; start and end fall on one day. */
  baslamaTarih: string
  bitisTarih: string
  aciklama: string
  durum: GelisDurumu | null
  createdByAd: string
}
