import { BEKLENENLER, isAdi, OLCU_TIPLERI } from '../../olcu'
import { asamaAd } from '../sekmeler'
import type { GelenOlculer, TopluIslem } from '../useGelenOlculer'

/** After a change of all ticked orders: the dialog and the ticks go, the list shows what has become of them. */
export function topluBitti(gelen: GelenOlculer): Promise<boolean> {
  gelen.topluAc(null)
  gelen.secim.bosalt()
  void gelen.sayilariYukle()
  return gelen.yukle()
}

/** What a bulk change answers; the orders that were refused come with the reason. */
export interface TopluYanit {
  basarili?: unknown[]
  hatalar?: { id: number; hastaAd?: string; msg: string }[]
}

export type DegisimIslemi = Extract<TopluIslem, 'uyeDurum' | 'duzeltme' | 'geriAl'>
interface Secim {
  alan: string
  ad: string
  bos: string
  /** Without choices it is a day. */
  secenekler?: readonly (readonly [deger: string, ad: string])[]
}
export interface DegisimYaniti {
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

const uyeGuncellendi = ({ olcuGuncellenen = 0, uyeGuncellenen = 0 }: DegisimYaniti) =>
  `${olcuGuncellenen} ölçü, ${uyeGuncellenen} üye güncellendi`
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
        secenekler: OLCU_TIPLERI.map(({ ad }, tip) => [String(tip), ad] as const),
      },
      {
        alan: 'uyeDurum',
        ad: 'Üye Durumu',
        bos: '— Değiştirme —',
        secenekler: [
          ['O', 'Onaylı'],
          ['A', 'Onayı Bekliyor'],
          ['R', 'RPT'],
        ],
      },
      { alan: 'tarih', ad: 'Tarih', bos: '' },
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
      { alan: 'hedefDurum', ad: 'Hedef Durum', bos: '— Değiştirme —', secenekler: asamalar(asamaAd) },
      // A row is named by the work that it records, not by the stage that the order waits for.
      { alan: 'silinecekAsama', ad: 'Silinecek Aşama', bos: '— Silme —', secenekler: asamalar(isAdi) },
    ],
    yol: 'bulk-asama-geri-al',
    oldu: ({ olcuGuncellenen = 0, asamaSilinen = 0, uyeGuncellenen = 0 }) =>
      `${olcuGuncellenen} ölçü güncellendi, ${asamaSilinen} aşama satırı silindi` +
      (uyeGuncellenen ? `, ${uyeGuncellenen} üye 'A' yapıldı` : ''),
    olmadi: 'İşlem başarısız',
  },
}
