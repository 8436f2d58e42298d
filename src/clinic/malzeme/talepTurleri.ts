/*
 * Sets out what differs between requests for consumables and requests for implants: server
 * address, states, columns, delete rule, the receiving step and texts. `SARF` and `IMPLANT` fill
 * the same `TalepTuru` shape, and the columns both lists share are defined once above them. State
 * names and permission rules come from `talep.ts`; this data only picks which of them applies.
 */
import { paraIkiHane, sayi, tamSayi, cizgili } from '../../shared/bicim'
import { type Sutun } from '../../shared/liste/tablo'
import { IMPLANT_DURUMLARI, MALZEME_DURUMLARI, sarfSilinir, talepDuzeltilir, type DurumTanimi } from './talep'
import type { DepoTalebi, ImplantTalep, MalzemeTalep } from './types'

/** A request of either kind, as far as the shared tab reads it. */
export type Talep = DepoTalebi & { durum: string }

/** How the two kinds of request differ on their tabs. */
export interface TalepTuru<T extends Talep> {
  /**
   * The base of the addresses, without a slash at its end: `useYeniTalep` appends `/list` and
   * `/ekle` to it.
   */
  adres: string
  durumlar: Readonly<Record<string, DurumTanimi>>
  /** The states that have a chip. */
  cipler: readonly T['durum'][]
  sutunlar: readonly Sutun<T>[]
  /** The amount of the summary bar. */
  tutar: { ad: string; deger: (talep: T) => number | null }
  /** Brand and product as the correction names them. */
  urun: (talep: T) => [string, string]
  /**
   * Asked separately from the right to correct, because the two can differ; both rules take the
   * request, the role and a day that defaults to today.
   */
  silinir: typeof talepDuzeltilir
  /**
   * `durum` is the shipped state, and its letter depends on the kind: B for consumables, T for
   * implants, where B still means being procured.
   */
  teslim: { durum: T['durum']; dugme: string; soru: string; evet: string; oldu: string }
  aciklama: { etiket: string; satir: number }
  metin: { baslik: string; bosIkon: string; bosBaslik: string; bos: string; yeni: string; duzelt: string; sil: string }
}

/**
 * Prices can be null in these records; what `sayi` turns down is shown as a dash.
 */
const fiyat = (deger: unknown) => (sayi(deger) ? paraIkiHane(deger) : '—')
/**
 * `as const` keeps the field names literal, so that this and the next three fit the columns of
 * both kinds.
 */
const adet = { alan: 'adet', ad: 'Adet', tur: 'sayi', toplam: tamSayi } as const
const talepTarihi = { alan: 'talepTarihi', ad: 'Talep Tarihi', tur: 'tarih' } as const
const no = { alan: 'id', ad: 'No', suzulur: true } as const
const durum = { alan: 'durum', ad: 'Durum' } as const

/**
 * State F has a name but no chip. Deleting goes further than correcting: a request still in state
 * A from yesterday can be deleted by the secretary, but corrected only by the manager.
 */
export const SARF: TalepTuru<MalzemeTalep> = {
  adres: '/api/v2/klinik/malzeme',
  durumlar: MALZEME_DURUMLARI,
  cipler: ['A', 'B', 'C'],
  sutunlar: [
    talepTarihi,
    no,
    durum,
    { alan: 'cinsAd', ad: 'Cinsi', suzulur: true, yaz: cizgili },
    { alan: 'markaAd', ad: 'Marka', suzulur: true, yaz: cizgili },
    adet,
    { alan: 'depoFiyat', ad: 'Birim Fiyat', tur: 'sayi', yaz: fiyat },
    { alan: 'toplamFiyat', ad: 'Toplam', tur: 'sayi', kalin: true, yaz: fiyat, toplam: paraIkiHane },
    { alan: 'talepAciklama', ad: 'Şube Not', siralanmaz: true, suzulur: true, uzun: true },
    { alan: 'tedarikAciklama', ad: 'Depo Not', siralanmaz: true, suzulur: true, uzun: true },
    { alan: 'kargoNo', ad: 'Kargo No', siralanmaz: true, suzulur: true },
    { alan: 'tedarikTarihi', ad: 'Tedarik', tur: 'tarih' },
    { alan: 'onayTarihi', ad: 'Onay', tur: 'tarih' },
  ],
  tutar: { ad: 'Toplam Tutar', deger: (t) => t.toplamFiyat },
  // The pair is read by position and follows the order of the columns: product first here, brand
  // first for implants.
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

/**
 * All four states have a chip. Deleting follows the same rule as correcting, so from the day after
 * the request only the manager can do either, and only in state A.
 */
export const IMPLANT: TalepTuru<ImplantTalep> = {
  adres: '/api/v2/klinik/malzeme/implant',
  durumlar: IMPLANT_DURUMLARI,
  cipler: ['A', 'B', 'T', 'O'],
  sutunlar: [
    talepTarihi,
    no,
    durum,
    { alan: 'markaAd', ad: 'Marka', suzulur: true, yaz: cizgili },
    { alan: 'tipAd', ad: 'İstenen Ürün', suzulur: true, yaz: cizgili },
    adet,
    { alan: 'birimFiyat', ad: 'Birim Fiyat', tur: 'sayi', yaz: fiyat },
    { alan: 'klinikBorc', ad: 'Klinik Borç', tur: 'sayi', kalin: true, yaz: fiyat, toplam: paraIkiHane },
    { alan: 'talepAciklama', ad: 'Boy/Çap/Model', siralanmaz: true, suzulur: true, uzun: true },
    { alan: 'tedarikAciklama', ad: 'Kargo Açıklama', siralanmaz: true, suzulur: true, uzun: true },
    { alan: 'tedarikTarihi', ad: 'Kargo Tarihi', tur: 'tarih' },
    { alan: 'onayTarihi', ad: 'Onay Tarihi', tur: 'tarih' },
    { alan: 'pesinOdeme', ad: 'Peşin', siralanmaz: true, yaz: (pesin) => (pesin ? '💵 Peşin' : '') },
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
