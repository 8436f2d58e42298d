import { topla } from '../../shared/liste'
import type { Sutun } from './tablo'
import type { StoktakiImplant, YanParcaStok } from './types'

/** How the two stock lists differ. */
export interface StokTuru<T> {
  ikon: string
  aciklama: string
  baslik: string
  bos: { ikon: string; baslik: string; metin: string }
  sutunlar: readonly Sutun<T>[]
  ilkSira: Extract<keyof T, string>
  /** The chips, which fill the filter box of their column. */
  grup: { alan: Extract<keyof T, string>; ad: string; ipucu: string; adet: (satir: T) => number }
  toplamAdet?: boolean
}
/** A column whose missing values read as a dash. */
const cizgili = <T>(alan: Extract<keyof T, string>, ad: string): Sutun<T> => ({
  alan,
  ad,
  suzulur: true,
  goster: (satir) => String(satir[alan] || '—'),
})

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
    { alan: 'createDate', ad: 'Eklenme', tarih: true },
    cizgili('tipAd', 'Tip'),
    cizgili('baglantiAd', 'Bağlantı'),
    cizgili('seviyeAd', 'Seviye'),
    cizgili('markaAd', 'Marka'),
    { alan: 'adet', ad: 'Adet', sayi: true, kalin: true, toplam: (s) => topla(s, (satir) => satir.adet) },
    { alan: 'aciklama', ad: 'Açıklama', suzulur: true, uzun: true },
  ],
  ilkSira: 'createDate',
  grup: { alan: 'tipAd', ad: 'Tip', ipucu: 'Bu tipe filtrele', adet: (s) => s.adet },
  toplamAdet: true,
}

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
    { alan: 'alinmaTarih', ad: 'Stok Tarih', tarih: true },
    { ...cizgili('seriNo', 'Seri No'), kalin: true },
    cizgili('marka', 'Marka'),
    cizgili('model', 'Model'),
    cizgili('boy', 'Boy'),
    cizgili('cap', 'Çap'),
    cizgili('yuzey', 'Yüzey'),
    { alan: 'durumStr', ad: 'Durum', sirasiz: true },
  ],
  ilkSira: 'alinmaTarih',
  grup: { alan: 'marka', ad: 'Marka', ipucu: 'Bu markaya filtrele', adet: () => 1 },
}
