/*
 * Describes the two stock lists, side parts and implants in stock, as plain data: texts, columns,
 * and the grouping behind the chips. Both constants fill the same `StokTuru` shape, so one view
 * can show either without knowing which it has. The row type ties the column and chip fields to
 * real keys of the row.
 */
import { tamSayi, cizgili } from '../../shared/bicim'
import { type Sutun } from '../../shared/liste/tablo'
import type { StoktakiImplant, YanParcaStok } from './types'

/** How the two stock lists differ. */
export interface StokTuru<T> {
  ikon: string
  aciklama: string
  baslik: string
  bos: { ikon: string; baslik: string; metin: string }
  sutunlar: readonly Sutun<T>[]
  /** The chips, which fill the filter box of their column. */
  grup: { alan: Extract<keyof T, string>; ad: string; ipucu: string; adet: (satir: T) => number }
  /**
   * Set where one row can stand for several pieces, so the number of rows is not the number of
   * pieces.
   */
  toplamAdet?: boolean
}
/**
 * The type parameter keeps `alan` a literal such as 'marka'; widened to string it would no longer
 * fit the keys of a row.
 */
const metin = <A extends string>(alan: A, ad: string) => ({ alan, ad, suzulur: true, yaz: cizgili })

export const YAN_PARCA: StokTuru<YanParcaStok> = {
  ikon: '🧩',
  aciklama: 'şubesindeki yan parça envanteri.',
  baslik: 'Yan Parça Stok Envanteri',
  bos: {
    ikon: '📋',
    baslik: 'Yan parça kaydı yok',
    metin: 'şubesi için kayıtlı yan parça envanteri bulunmuyor.',
  },
  sutunlar: [
    { alan: 'createDate', ad: 'Eklenme', tur: 'tarih' },
    metin('tipAd', 'Tip'),
    metin('baglantiAd', 'Bağlantı'),
    metin('seviyeAd', 'Seviye'),
    metin('markaAd', 'Marka'),
    { alan: 'adet', ad: 'Adet', tur: 'sayi', kalin: true, toplam: tamSayi },
    { alan: 'aciklama', ad: 'Açıklama', suzulur: true, uzun: true },
  ],
  grup: { alan: 'tipAd', ad: 'Tip', ipucu: 'Bu tipe filtrele', adet: (s) => s.adet },
  toplamAdet: true,
}

/**
 * One row is one implant, so each counts as 1 and there is no amount column.
 */
export const STOKTAKI_IMPLANT: StokTuru<StoktakiImplant> = {
  ikon: '🦷',
  aciklama: 'şubesindeki stoktaki implantlar.',
  baslik: 'İmplant Stok Envanteri (durum: STOKTA)',
  bos: {
    ikon: '🦷',
    baslik: 'Stokta implant yok',
    metin: 'şubesinde stoktaki (kullanılmamış) implant bulunmuyor.',
  },
  sutunlar: [
    { alan: 'alinmaTarih', ad: 'Stok Tarih', tur: 'tarih' },
    { ...metin('seriNo', 'Seri No'), kalin: true },
    metin('marka', 'Marka'),
    metin('model', 'Model'),
    metin('boy', 'Boy'),
    metin('cap', 'Çap'),
    metin('yuzey', 'Yüzey'),
    { alan: 'durumStr', ad: 'Durum', siralanmaz: true },
  ],
  grup: { alan: 'marka', ad: 'Marka', ipucu: 'Bu markaya filtrele', adet: () => 1 },
}
