import { paraIkiHane, sayi } from '../../shared/bicim'
import { topla } from '../../shared/liste'
import type { Sutun } from './tablo'
import { IMPLANT_DURUMLARI, MALZEME_DURUMLARI, sarfSilinir, talepDuzeltilir, type DurumTanimi } from './talep'
import type { DepoTalebi, ImplantTalep, MalzemeTalep } from './types'

/** A request of either kind, as far as the shared tab reads it. */
export type Talep = DepoTalebi & { durum: string }

/** How the two kinds of request differ on their tabs. */
export interface TalepTuru<T extends Talep> {
  adres: string
  durumlar: Readonly<Record<string, DurumTanimi>>
  /** The states that have a chip. */
  cipler: readonly T['durum'][]
  sutunlar: readonly Sutun<T>[]
  /** The amount of the summary bar. */
  tutar: { ad: string; deger: (talep: T) => number | null }
  /** Brand and product as the correction names them. */
  urun: (talep: T) => [string, string]
  silinir: typeof talepDuzeltilir
  teslim: { durum: T['durum']; dugme: string; soru: string; evet: string; oldu: string }
  aciklama: { etiket: string; satir: number }
  metin: { baslik: string; bosIkon: string; bosBaslik: string; bos: string; yeni: string; duzelt: string; sil: string }
}

const cizgili = (deger: string) => deger || '—'
const fiyat = (deger: number | null) => (sayi(deger) ? paraIkiHane(deger) : '—')
const adet = {
  alan: 'adet',
  ad: 'Adet',
  sayi: true,
  toplam: (s: readonly DepoTalebi[]) => topla(s, (t) => t.adet),
} as const
const talepTarihi = { alan: 'talepTarihi', ad: 'Talep Tarihi', tarih: true } as const
const no = { alan: 'id', ad: 'No', suzulur: true } as const
const durum = { alan: 'durum', ad: 'Durum' } as const

export const SARF: TalepTuru<MalzemeTalep> = {
  adres: '/api/v2/klinik/malzeme',
  durumlar: MALZEME_DURUMLARI,
  cipler: ['A', 'B', 'C'],
  sutunlar: [
    talepTarihi,
    no,
    durum,
    { alan: 'cinsAd', ad: 'Cinsi', suzulur: true, goster: (t) => cizgili(t.cinsAd) },
    { alan: 'markaAd', ad: 'Marka', suzulur: true, goster: (t) => cizgili(t.markaAd) },
    adet,
    { alan: 'depoFiyat', ad: 'Birim Fiyat', sayi: true, goster: (t) => fiyat(t.depoFiyat) },
    {
      alan: 'toplamFiyat',
      ad: 'Toplam',
      sayi: true,
      kalin: true,
      goster: (t) => fiyat(t.toplamFiyat),
      toplam: (s) => paraIkiHane(topla(s, (t) => t.toplamFiyat)),
    },
    { alan: 'talepAciklama', ad: 'Şube Not', sirasiz: true, suzulur: true, uzun: true },
    { alan: 'tedarikAciklama', ad: 'Depo Not', sirasiz: true, suzulur: true, uzun: true },
    { alan: 'kargoNo', ad: 'Kargo No', sirasiz: true, suzulur: true },
    { alan: 'tedarikTarihi', ad: 'Tedarik', tarih: true },
    { alan: 'onayTarihi', ad: 'Onay', tarih: true },
  ],
  tutar: { ad: 'Toplam Tutar', deger: (t) => t.toplamFiyat },
  urun: (t) => [t.cinsAd, t.markaAd],
  silinir: sarfSilinir,
  teslim: {
    durum: 'B',
    dugme: 'Onayla',
    soru: 'Malzeme temin edilmiştir. Onaylıyor musunuz?',
    evet: 'Evet, Onayla',
    oldu: 'Onaylandı.',
  },
  aciklama: { etiket: 'Açıklama', satir: 2 },
  metin: {
    baslik: 'Sarf Malzeme Talepleri',
    bosIkon: '📦',
    bosBaslik: 'Sarf malzeme talebi yok',
    bos: 'şubesi için sarf malzeme talebi bulunmuyor.',
    yeni: 'Yeni Sarf Talep',
    duzelt: 'Sarf Talebi Güncelle',
    sil: 'Malzeme talebi silinecek. Emin misiniz?',
  },
}

export const IMPLANT: TalepTuru<ImplantTalep> = {
  adres: '/api/v2/klinik/malzeme/implant',
  durumlar: IMPLANT_DURUMLARI,
  cipler: ['A', 'B', 'T', 'O'],
  sutunlar: [
    talepTarihi,
    no,
    durum,
    { alan: 'markaAd', ad: 'Marka', suzulur: true, goster: (t) => cizgili(t.markaAd) },
    { alan: 'tipAd', ad: 'İstenen Ürün', suzulur: true, goster: (t) => cizgili(t.tipAd) },
    adet,
    { alan: 'birimFiyat', ad: 'Birim Fiyat', sayi: true, goster: (t) => fiyat(t.birimFiyat) },
    {
      alan: 'klinikBorc',
      ad: 'Klinik Borç',
      sayi: true,
      kalin: true,
      goster: (t) => fiyat(t.klinikBorc),
      toplam: (s) => paraIkiHane(topla(s, (t) => t.klinikBorc)),
    },
    { alan: 'talepAciklama', ad: 'Boy/Çap/Model', sirasiz: true, suzulur: true, uzun: true },
    { alan: 'tedarikAciklama', ad: 'Kargo Açıklama', sirasiz: true, suzulur: true, uzun: true },
    { alan: 'tedarikTarihi', ad: 'Kargo Tarihi', tarih: true },
    { alan: 'onayTarihi', ad: 'Onay Tarihi', tarih: true },
    { alan: 'pesinOdeme', ad: 'Peşin', sirasiz: true, goster: (t) => (t.pesinOdeme ? '💵 Peşin' : '') },
  ],
  tutar: { ad: 'Klinik Borç', deger: (t) => t.klinikBorc },
  urun: (t) => [t.markaAd, t.tipAd],
  silinir: talepDuzeltilir,
  teslim: {
    durum: 'T',
    dugme: 'Teslim Al',
    soru: 'Ürün teslim alındı. Onaylıyor musunuz?',
    evet: 'Evet, Teslim Al',
    oldu: 'Teslim alındı.',
  },
  aciklama: { etiket: 'Boy / Çap / Model', satir: 4 },
  metin: {
    baslik: 'İmplant / Yan Parça Talepleri',
    bosIkon: '🦷',
    bosBaslik: 'İmplant / yan parça talebi yok',
    bos: 'şubesi için implant ürün/yan parça talebi bulunmuyor.',
    yeni: 'Yeni İmplant Talep',
    duzelt: 'İmplant Talebi Güncelle',
    sil: 'İmplant talebi silinecek. Emin misiniz?',
  },
}
