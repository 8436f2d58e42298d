import type { AdayHastaDurumu } from '../aday'

/** What the server decides about candidates who share a phone number. */
export const KARARLAR = {
  EN_YENI: { ad: 'En yeni kalır', renk: 'badge-info', birlesir: true },
  KLINIK: { ad: 'Kliniğe girmiş kalır', renk: 'badge-success', birlesir: true },
  ATLANDI_IKI_KLINIK: { ad: 'Atlanacak', renk: 'badge-warning', birlesir: false },
  HATA: { ad: 'Hata', renk: 'badge-error', birlesir: false },
} as const
export type BirlestirmeKarari = keyof typeof KARARLAR

/** The statuses in the short words of the merge's lines. */
export const KISA_DURUMLAR: Record<AdayHastaDurumu, string> = {
  0: 'Aranmayan',
  1: 'Anlaşıldı',
  2: 'Randevu',
  3: 'Takipte',
  4: 'Olumsuz',
  5: 'Ulaşılamadı',
  6: 'Kapsam Dışı',
  7: 'Aktif Hasta',
  8: 'Tekrar Aranacak',
  9: 'Dönülecek',
  10: 'Süreli Mesaj',
}

export interface BirlestirmeKaydi {
  id: number
  adSoyad: string
  klinik: boolean
  /** It is the record that stays. */
  kazanan: boolean
  durumu: AdayHastaDurumu
  subeAd: string
  sorumluAd: string
  createDate: string
}
/** How many records went over to the one that stays. */
export interface Tasinan {
  chat: number
  gorusme: number
  randevu: number
  randevuTekrarSilinen: number
  call: number
  followup: number
}
export interface BirlestirmeGrubu extends Partial<Tasinan> {
  /** The number without its leading 0 */
  telefonAnahtar: string
  karar: BirlestirmeKarari
  aciklama?: string
  kayitlar: BirlestirmeKaydi[]
  loserIds: number[]
}
export interface BirlestirmeSonucu {
  dryRun: boolean
  grupSayisi: number
  hatali: number
  birlestirilen: number
  satirlar: BirlestirmeGrubu[]
}

export const birlesirMi = ({ karar }: BirlestirmeGrubu) => KARARLAR[karar]?.birlesir ?? false
