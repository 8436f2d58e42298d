import type { OlcuDurum, OlcuTip } from '../olcu'
import type { OlcuUye } from '../types'

/** Members that went through a stage on a day; `MODEL` stands for finished stone models. */
export interface HaftalikOzetSatiri {
  durum: OlcuDurum | 'MODEL'
  gun: string
  uyeSayisi: number
}
export interface AsamaKullaniciOzetSatiri {
  gun: string
  userId: number | null
  adSoyad: string
  uyeSayisi: number
}
/** One finished piece of work on an order. */
export interface OlcuPerformansSatiri {
  id: number
  olcuId: number
  durum: OlcuDurum
  durumAd: string
  tarih: string
  userAdSoyad: string
  subeAd: string
  subeRumuz: string
  doktorAdSoyad: string
  hastaAdSoyad: string
  islemTipAd: string
  islemTipKategori: OlcuUye['islemTipKategori']
  olcuTip: OlcuTip
  olcuTipStr: string
  uyeAdet: number
}

/** Average days and the orders behind them, by the kind of work. */
export interface AkisGunleri {
  plastikGun: number | null
  plastikAdet: number
  bitimGun: number | null
  bitimAdet: number
  pmmaGun: number | null
  pmmaAdet: number
}
/** One leg of the way from the clinic to the laboratory and back. */
export interface AkisBlokSatiri extends AkisGunleri {
  kod: 'KARGO_GIDIS' | 'LAB_URETIM' | 'KARGO_DONUS'
  ad: string
}
export interface AkisAsamaSatiri extends AkisGunleri {
  kod: OlcuDurum
  ad: string
  /** The kind of work that alone passes the stage. */
  yol: 'BITIM' | 'PLASTIK' | 'ORTAK'
}
export type AkisKategori = 'PLASTIK' | 'BITIM' | 'PMMA' | 'KARISIK'
export interface AkisOlcuSatiri {
  id: number
  hastaAdSoyad: string
  subeAd: string
  doktorAdSoyad: string
  kategori: AkisKategori
  uyeAdet: number
}
export interface AkisBekleyenSatiri extends AkisOlcuSatiri {
  asamaAd: string
  beklemeGun: number
}
export interface AkisUzunSatiri extends AkisOlcuSatiri {
  enUzunAsamaAd: string
  enUzunAsamaGun: number | null
  labGun: number
}
export interface AkisOzet {
  kohortOlcu: number
  plastikOlcu: number
  bitimOlcu: number
  pmmaOlcu: number
  karisikOlcu: number
  dijitalOlcu: number
  analogOlcu: number
  bloklar: AkisBlokSatiri[]
  asamalar: AkisAsamaSatiri[]
  enUzunOlculer: AkisUzunSatiri[]
}
