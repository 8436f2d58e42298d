import type { SubeTipi } from '../shared/types'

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
  gelisTipi: string | null
  referansAdSoyad: string
  /** The CRM agent who owns the patient. */
  sorumluId: number | null
  subeId: number
  subeAd: string
  subeAdres: string
  subeTelefon: string
  subeTip: SubeTipi
  /** The patient's plans are all unconfirmed. */
  sadeceKesinlesmemis: boolean
  crmNot: string
  /** 1 finished, 0 going on, anything else not begun. */
  tedaviSureciDurumu: 0 | 1 | null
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
