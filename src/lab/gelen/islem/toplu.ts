/*
 * Describes, as data, the bulk changes that write form values into ticked orders: texts, fields,
 * address and messages. A field's `yazildi` tells whether a row already holds the chosen value,
 * while `hal` or `belirleyen` names the state that the change depends on. Together they allow a
 * write that has arrived to be told from a change by somebody else. Nothing is sent here;
 * `DEGISIMLER` is there to be read by the dialog that does so.
 */
import { gunMetni } from '../../../shared/tarih'
import { BEKLENENLER, isAdi, OLCU_TIPLERI } from '../../olcu'
import type { OlcuHatasi, OlcuListeSatiri } from '../../types'
import { kisaTarih, tipKisa } from '../satir'
import { asamaAd } from '../sekmeler'
import type { TopluIslem } from '../useGelenOlculer'
import { KLINIK_HALI, UYE_HALI, type OlcuHal } from './useTopluIslem'

/**
 * `Extract` keeps just those names that `TopluIslem` knows. Other bulk actions, such as starting
 * or finishing, don't fit the pattern of fields and values.
 */
export type DegisimIslemi = Extract<TopluIslem, 'uyeDurum' | 'duzeltme' | 'geriAl'>
interface Secim {
  alan: string
  ad: string
  /**
   * The text of the empty choice; the day field has no choices and leaves it blank.
   */
  bos: string
  /** What the change of this field rests on, or what decides on it, and how it then shows. */
  hal?: OlcuHal
  belirleyen?: OlcuHal
  /**
   * `deger` comes as text, whatever the type of the row's field, so an implementation has to bring
   * both to one type before comparing.
   */
  yazildi: (satir: OlcuListeSatiri, deger: string) => boolean
  /** Without choices it is a day. */
  secenekler?: readonly (readonly [deger: string, ad: string])[]
}
/**
 * The counts are optional, and the messages read an absent one as 0. `asamaSilinen` matters to
 * `geriAl` alone.
 */
export interface DegisimYaniti {
  hatalar?: OlcuHatasi[] | null
  olcuGuncellenen?: number
  uyeGuncellenen?: number
  asamaSilinen?: number
}
interface Degisim {
  baslik: string
  boy: 'sm' | 'md'
  /** Around the number of orders, and that of their members. */
  metin: readonly [once: string, sonra: string, uyeSonra?: string]
  alanlar: readonly Secim[]
  yol: string
  oldu: (yanit: DegisimYaniti) => string
  olmadi: string
}

/**
 * Counts of 2 and 5 give "2 ölçü, 5 üye güncellendi". Two of the changes share this text, as they
 * share the address.
 */
const uyeGuncellendi = ({ olcuGuncellenen = 0, uyeGuncellenen = 0 }: DegisimYaniti) =>
  `${olcuGuncellenen} ölçü, ${uyeGuncellenen} üye güncellendi`
/**
 * One member with another state is enough for "not written". An order without members counts as
 * written, because `every` is true for an empty list and there is nothing to change in it.
 */
const uyeYazildi: Secim['yazildi'] = ({ uyeList }, deger) => uyeList.every(({ durum }) => durum === deger)
/**
 * The codes are the same for both fields that use this; `adi` decides whether they are named as
 * awaited stages or as pieces of work.
 */
const asamalar = (adi: (kod: string) => string) => BEKLENENLER.map((kod) => [kod, `${kod} — ${adi(kod)}`] as const)

/** Changes that write the chosen values into all ticked orders; an empty field changes nothing. */
export const DEGISIMLER: Record<DegisimIslemi, Degisim> = {
  uyeDurum: {
    baslik: 'Üye Durum Güncelle',
    boy: 'sm',
    metin: ['Seçili', 'ölçüye ait tüm aktif üyelerin durumu aşağıdaki değere çekilecek.'],
    alanlar: [
      {
        alan: 'uyeDurum',
        ad: 'Üye Durumu',
        bos: '— Seçiniz —',
        belirleyen: UYE_HALI,
        yazildi: uyeYazildi,
        secenekler: [
          ['A', 'Beklemede (A)'],
          ['O', 'Onaylı (O)'],
          ['R', 'RPT (R)'],
        ],
      },
    ],
    yol: 'bulk-tip-uye-durum',
    oldu: uyeGuncellendi,
    olmadi: 'Toplu güncelleme başarısız',
  },
  duzeltme: {
    baslik: 'Toplu Düzeltme',
    boy: 'md',
    metin: ['Seçili', 'ölçü ve toplam', 'üye için aşağıdaki alanlar uygulanacak. Boş bırakılan alan değiştirilmez.'],
    alanlar: [
      {
        alan: 'tip',
        ad: 'Ölçü Tipi',
        bos: '— Değiştirme —',
        hal: { Tip: ({ tip }) => tipKisa(tip) },
        // The choices are list positions written as text, so "4" has to become 4 before the strict
        // comparison.
        yazildi: ({ tip }, deger) => tip === Number(deger),
        secenekler: OLCU_TIPLERI.map(({ ad }, tip) => [String(tip), ad] as const),
      },
      {
        alan: 'uyeDurum',
        ad: 'Üye Durumu',
        bos: '— Değiştirme —',
        belirleyen: UYE_HALI,
        yazildi: uyeYazildi,
        secenekler: [
          ['O', 'Onaylı'],
          ['A', 'Onayı Bekliyor'],
          ['R', 'RPT'],
        ],
      },
      {
        alan: 'tarih',
        ad: 'Tarih',
        bos: '',
        hal: { Tarih: ({ tarih }) => kisaTarih(tarih) },
        // Brings the stored date into the form's way of writing a day, as the two texts are
        // compared as they are.
        yazildi: ({ tarih }, deger) => gunMetni(tarih) === deger,
      },
    ],
    yol: 'bulk-tip-uye-durum',
    oldu: uyeGuncellendi,
    olmadi: 'Toplu güncelleme başarısız',
  },
  geriAl: {
    baslik: 'Aşama Geri Al',
    boy: 'md',
    metin: ['Seçili', 'ölçü için aşağıdaki güncelleme yapılacak. Boş bırakılan alan değiştirilmez.'],
    alanlar: [
      {
        alan: 'hedefDurum',
        ad: 'Hedef Durum',
        bos: '— Değiştirme —',
        secenekler: asamalar(asamaAd),
        belirleyen: KLINIK_HALI,
        // Looks at the stage alone; whether a stage row was deleted is the other field's concern.
        yazildi: ({ durum }, deger) => durum === deger,
      },
      // A row is named by the work that it records, not by the stage that the order waits for.
      {
        alan: 'silinecekAsama',
        ad: 'Silinecek Aşama',
        bos: '— Silme —',
        secenekler: asamalar(isAdi),
        belirleyen: KLINIK_HALI,
        // The lists don't tell; to delete it once more does no harm.
        yazildi: () => false,
      },
    ],
    yol: 'bulk-asama-geri-al',
    // The members are mentioned only if some were changed: counts of 2, 1 and 3 give "2 ölçü
    // güncellendi, 1 aşama satırı silindi, 3 üye 'A' yapıldı", and without the 3 the text ends
    // after the second part.
    oldu: ({ olcuGuncellenen = 0, asamaSilinen = 0, uyeGuncellenen = 0 }) =>
      `${olcuGuncellenen} ölçü güncellendi, ${asamaSilinen} aşama satırı silindi` +
      (uyeGuncellenen ? `, ${uyeGuncellenen} üye 'A' yapıldı` : ''),
    olmadi: 'İşlem başarısız',
  },
}
