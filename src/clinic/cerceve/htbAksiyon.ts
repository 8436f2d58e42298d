import { gunMetni, type Gun } from '../../shared/tarih'

/** What the follow-up unit asks the clinic to do for a patient. */
export interface HtbAksiyon {
  id: number
  /** Normally a code of `aksiyonTipleri`. */
  tip: string
  sonTarih: string | null
  hastaId: number
  hastaAd: string
  hastaSoyad: string
  aciklama: string
  atayanUserAd?: string
}
const aksiyonTipleri = {
  RV: '📅 Randevu Ver',
  TG: '🦷 Tedavi Plan Güncelle',
  LT: '🧪 Lab Ölçü Takip',
  OR: '💰 Ödeme Plan Revize',
  HB: '📞 Hasta Bilgilendir',
  HG: '👤 Hasta Görüş',
  SC: '🚨 Şikayet Çöz',
  D: 'Diğer',
} as const
export type HtbAksiyonTipi = keyof typeof aksiyonTipleri

export const aksiyonTipAd = (kod: string) =>
  Object.hasOwn(aksiyonTipleri, kod) ? aksiyonTipleri[kod as HtbAksiyonTipi] : kod

/** One that is due today is still in time. */
export const gecikti = (a: Pick<HtbAksiyon, 'sonTarih'>, gun: Gun) => !!a.sonTarih && gunMetni(a.sonTarih) < gun
