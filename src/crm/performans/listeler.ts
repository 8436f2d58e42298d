import { telefonGoster } from '../../shared/bicim'
import type { Sutun } from '../../shared/liste/tablo'
import { kisaTarihSaatGoster } from '../../shared/tarih'
import { KISA_SONUC_ADLARI } from '../aday'
import { sureYaz, tutar } from './performans'
import type { AramaSatiri, BekleyenAday, GorusmeSatiri, PlanHastasi, RandevuSatiri } from './types'

const CAGRILAR: Record<string, string> = {
  OUTGOING: '↑ Giden',
  INCOMING: '↓ Gelen',
  WA_OUTGOING: '💬↑ Giden',
  WA_INCOMING: '💬↓ Gelen',
  WA_MISSED: '💬✕ Cevapsız',
}
const tarih = <T>(alan: string, ad: string): Sutun<T> => ({
  alan,
  ad,
  tur: 'tarih',
  yaz: (deger) => kisaTarihSaatGoster(deger, '—'),
})
const hasta = <T extends { hastaAd: string; hastaSoyad: string }>(ad: string): Sutun<T> => ({
  alan: 'hasta',
  ad,
  deger: (s) =>
    `${s.hastaAd} ${s.hastaSoyad}`.trim() || telefonGoster((s as { phoneNumber?: string }).phoneNumber, '—'),
  kalin: true,
})
const metin = <T>(alan: string, ad: string): Sutun<T> => ({ alan, ad, yaz: (deger) => String(deger || '—') })

type Satir = { id: number }
interface Liste {
  baslik: string
  adres: string
  sutunlar: Sutun<Satir>[]
  /** What a press on a row opens: the candidate, or the patient at the clinic. */
  acilan?: (satir: Satir) => { aday: number } | { hasta: number }
}
const liste = <T extends Satir>(l: {
  baslik: string
  adres: string
  sutunlar: Sutun<T>[]
  acilan?: (satir: T) => { aday: number } | { hasta: number }
}) => l as unknown as Liste

const planlilar = (baslik: string) =>
  liste<PlanHastasi>({
    baslik,
    adres: 'hasta-lista',
    sutunlar: [
      { alan: 'ad', ad: 'Ad Soyad', deger: (s) => `${s.ad} ${s.soyad}`, kalin: true },
      metin('subeAd', 'Şube'),
      { alan: 'planTutar', ad: 'Plan Tutarı', tur: 'sayi', yaz: tutar, kalin: true },
      tarih('planTarih', 'Tarih'),
    ],
    acilan: (s) => ({ hasta: s.hastaId }),
  })

/** The lists behind the figures of an agent's card. */
export const LISTELER = {
  bekleyen: liste<BekleyenAday>({
    baslik: 'Bekleyen Adaylar',
    adres: 'bekleyen-lista',
    sutunlar: [
      { alan: 'ad', ad: 'Ad Soyad', deger: (s) => `${s.ad} ${s.soyad}`, kalin: true },
      metin('telefon', 'Telefon'),
      { alan: 'durumu', ad: 'Durum', yaz: (kod) => (kod === 0 ? 'Aranmayan' : 'Dönülecek') },
      metin('subeAd', 'Şube'),
      tarih('createDate', 'Kayıt Tarihi'),
    ],
    acilan: (s) => ({ aday: s.id }),
  }),
  gorusme: liste<GorusmeSatiri>({
    baslik: 'Görüşme Notları',
    adres: 'gorusme-detail',
    sutunlar: [
      tarih('tarih', 'Tarih'),
      hasta('Hasta'),
      metin('hastaTel', 'Telefon'),
      { alan: 'durumu', ad: 'Sonuç', yaz: (kod) => KISA_SONUC_ADLARI[Number(kod)] ?? String(kod) },
      { alan: 'icerik', ad: 'Not', uzun: true },
    ],
  }),
  arama: liste<AramaSatiri>({
    baslik: 'Aramalar',
    adres: 'arama-detail',
    sutunlar: [
      tarih('callDate', 'Tarih'),
      hasta('Hasta'),
      { alan: 'callType', ad: 'Tür', yaz: (tip) => CAGRILAR[String(tip)] ?? '✕ Cevapsız' },
      { alan: 'duration', ad: 'Süre', tur: 'sayi', yaz: sureYaz },
    ],
  }),
  randevu: liste<RandevuSatiri>({
    baslik: 'Randevular',
    adres: 'randevu-detail',
    sutunlar: [
      hasta('Ad Soyad'),
      metin('hastaTel', 'Telefon'),
      tarih('createDate', 'Verilme Tarihi'),
      tarih('baslamaTarih', 'Randevu Tarihi'),
      metin('doktorAd', 'Hekim'),
      metin('subeAd', 'Şube'),
      { alan: 'durum', ad: 'Durum', yaz: (kod) => (kod === 'R' ? 'Geldi' : kod === 'A' ? 'Gelmedi' : 'Bekliyor') },
    ],
    acilan: (s) => ({ aday: s.hastaId }),
  }),
  anlasma: planlilar('Anlaşma Hastaları'),
  kesinlesmemis: planlilar('Kesinleşmemiş Hastaları'),
} satisfies Record<string, Liste>
export type ListeTuru = keyof typeof LISTELER

/** How a value that says how something stands is drawn. */
export const degerRengi: Record<string, string> = {
  Aranmayan: 'text-error',
  Dönülecek: 'yazi-sari',
  Geldi: 'text-success',
  Gelmedi: 'text-error',
  Bekliyor: 'text-info',
  Randevu: 'text-success',
  'Olumlu Takibe': 'text-info',
  Kararsız: 'yazi-sari',
  Ulaşılmıyor: 'text-error',
  '↑ Giden': 'text-info',
  '↓ Gelen': 'text-success',
  '💬↑ Giden': 'text-success',
  '💬↓ Gelen': 'text-success',
  '✕ Cevapsız': 'text-error',
  '💬✕ Cevapsız': 'text-error',
}
