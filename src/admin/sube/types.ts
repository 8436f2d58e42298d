import type { SubeTipi } from '../../shared/types'

interface SubeKullanicisi {
  id: number
  ad: string
  soyad: string
  rol: string
  blocked: 0 | 1
}
/** A branch as the administration keeps it. */
export interface AdminSubeKaydi {
  id: number
  ad: string
  rumuz: string
  adres: string
  il: string
  /** The category's `kod`; one that no category has any more is an orphan. */
  subeKategori: string
  telefon: string
  mudurTelefon: string
  tip: SubeTipi
  indirimOrani: number | null
  primAltLimit: number | null
  ortoSube: 0 | 1
  ayarlar: Record<string, string> | null
  kullaniciSayisi: number
  kullanicilar: SubeKullanicisi[]
}
export interface SubeKategori {
  id: number
  kod: string
  ad: string
  sira: number | null
}
export interface AyarTanim {
  id: number
  ad: string
}
/** A branch's value of one setting. */
export interface SubeAyar {
  id: number
  ayarAd: string
  deger: string
}
