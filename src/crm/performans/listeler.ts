/*
 * Describes the lists that open behind the figures of an agent's card: title, address, columns and
 * what a row leads to. Small builders make the recurring columns for states, dates, patients and
 * plain text, and the tables of names and colours feed the state columns. Everything here is data
 * and formatting; the rows are fetched and drawn elsewhere, by the adres and sutunlar given.
 */
import { telefonGoster } from '../../shared/bicim'
import type { Sutun } from '../../shared/liste/tablo'
import { tamAd } from '../../shared/metin'
import { kisaTarihSaatGoster } from '../../shared/tarih'
import { KISA_SONUC_ADLARI } from '../aday'
import { sureYaz, tutar } from './performans'
import type { AramaSatiri, BekleyenAday, GorusmeSatiri, PlanHastasi, RandevuSatiri } from './types'

interface Deger {
  ad: string
  renk: string
}
/**
 * Stands for every call type that CAGRILAR does not name, a missing one included.
 */
const CEVAPSIZ: Deger = { ad: '✕ Cevapsız', renk: 'text-error' }
const CAGRILAR: Record<string, Deger | undefined> = {
  OUTGOING: { ad: '↑ Giden', renk: 'text-info' },
  INCOMING: { ad: '↓ Gelen', renk: 'text-success' },
  WA_OUTGOING: { ad: '💬↑ Giden', renk: 'text-success' },
  WA_INCOMING: { ad: '💬↓ Gelen', renk: 'text-success' },
  WA_MISSED: { ad: '💬✕ Cevapsız', renk: 'text-error' },
}
/**
 * Taken only for the number 0 in durumu; any other code reads as DONULECEK.
 */
const ARANMAYAN: Deger = { ad: 'Aranmayan', renk: 'text-error' }
const DONULECEK: Deger = { ad: 'Dönülecek', renk: 'yazi-sari' }
const GELISLER: Record<string, Deger | undefined> = {
  R: { ad: 'Geldi', renk: 'text-success' },
  A: { ad: 'Gelmedi', renk: 'text-error' },
}
/**
 * Stands for each code other than R and A, for example B.
 */
const BEKLIYOR: Deger = { ad: 'Bekliyor', renk: 'text-info' }
/**
 * Outcomes without an entry get an empty class and so no colour of their own; their names come
 * from KISA_SONUC_ADLARI, or the bare code is shown.
 */
const SONUC_RENKLERI: Record<number, string> = { 1: 'text-error', 3: 'text-info', 10: 'text-success', 13: 'yazi-sari' }

/**
 * Text and colour both come from the same oku, so they cannot disagree about a code. The type
 * parameter keeps the field's name as a literal, so that it can be checked against the row's type;
 * tarih and metin do the same.
 */
const durum = <A extends string>(alan: A, ad: string, oku: (kod: unknown) => Deger) => ({
  alan,
  ad,
  yaz: (kod: unknown) => oku(kod).ad,
  renk: (kod: unknown) => oku(kod).renk,
})
const tarih = <A extends string>(alan: A, ad: string) => ({
  alan,
  ad,
  tur: 'tarih' as const,
  yaz: (deger: unknown) => kisaTarihSaatGoster(deger, '—'),
})
const hasta = <T extends { hastaAd: string; hastaSoyad: string }>(ad: string): Sutun<T> => ({
  alan: 'hasta',
  ad,
  // A call may come from somebody unknown, so an empty name gives way to the number. The cast is
  // needed because T does not declare phoneNumber; rows without one end at the dash.
  deger: (s) =>
    tamAd({ ad: s.hastaAd, soyad: s.hastaSoyad }) || telefonGoster((s as { phoneNumber?: string }).phoneNumber, '—'),
  kalin: true,
})
/**
 * Any falsy value reads as a dash, so a 0 would too.
 */
const metin = <A extends string>(alan: A, ad: string) => ({ alan, ad, yaz: (deger: unknown) => String(deger || '—') })

type Satir = { id: number }
interface Liste {
  baslik: string
  adres: string
  sutunlar: Sutun<Satir>[]
  /** What a press on a row opens: the candidate, or the patient at the clinic. */
  acilan?: (satir: Satir) => { aday: number } | { hasta: number }
}
/**
 * Checks columns and acilan against the list's own row type, then widens them so that all lists
 * fit one record. At run time it returns its argument unchanged. After the cast the compiler no
 * longer knows which rows belong to a list, so each must be given the rows of its own adres.
 */
const liste = <T extends Satir>(l: {
  baslik: string
  adres: string
  sutunlar: Sutun<T>[]
  acilan?: (satir: T) => { aday: number } | { hasta: number }
}) => l as unknown as Liste

/**
 * Both plan lists share one adres, which therefore does not tell them apart; their keys in
 * LISTELER do.
 */
const planlilar = (baslik: string) =>
  liste<PlanHastasi>({
    baslik,
    adres: 'hasta-lista',
    sutunlar: [
      { alan: 'ad', ad: 'Ad Soyad', deger: tamAd, kalin: true },
      metin('subeAd', 'Şube'),
      { alan: 'planTutar', ad: 'Plan Tutarı', tur: 'sayi', yaz: tutar, kalin: true },
      tarih('planTarih', 'Tarih'),
    ],
    // The row's own id is not the patient's, so hastaId is passed on.
    acilan: (s) => ({ hasta: s.hastaId }),
  })

/** The lists behind the figures of an agent's card. */
export const LISTELER = {
  bekleyen: liste<BekleyenAday>({
    baslik: 'Bekleyen Adaylar',
    adres: 'bekleyen-lista',
    sutunlar: [
      { alan: 'ad', ad: 'Ad Soyad', deger: tamAd, kalin: true },
      metin('telefon', 'Telefon'),
      durum('durumu', 'Durum', (kod) => (kod === 0 ? ARANMAYAN : DONULECEK)),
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
      durum('durumu', 'Sonuç', (kod) => ({
        ad: KISA_SONUC_ADLARI[Number(kod)] ?? String(kod),
        renk: SONUC_RENKLERI[Number(kod)] ?? '',
      })),
      { alan: 'icerik', ad: 'Not', uzun: true },
    ],
  }),
  arama: liste<AramaSatiri>({
    baslik: 'Aramalar',
    adres: 'arama-detail',
    sutunlar: [
      tarih('callDate', 'Tarih'),
      hasta('Hasta'),
      durum('callType', 'Tür', (tip) => CAGRILAR[String(tip)] ?? CEVAPSIZ),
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
      durum('durum', 'Durum', (kod) => GELISLER[String(kod)] ?? BEKLIYOR),
    ],
    // Here hastaId goes out as a candidate, unlike in the plan lists, where the same field opens
    // the patient at the clinic.
    acilan: (s) => ({ aday: s.hastaId }),
  }),
  anlasma: planlilar('Anlaşma Hastaları'),
  kesinlesmemis: planlilar('Kesinleşmemiş Hastaları'),
} satisfies Record<string, Liste>
/**
 * The union of the six keys. It stays that narrow because LISTELER is checked with satisfies; a
 * Record annotation would make it plain string.
 */
export type ListeTuru = keyof typeof LISTELER
