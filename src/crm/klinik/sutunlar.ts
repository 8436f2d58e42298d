/*
 * Describes how the four patient lists are named, coloured and laid out, both on the screen and in
 * a workbook. The columns are plain data: each one reads its value from an AktifHasta row and may
 * limit the lists it stands in and the people who see it. gorunenler applies these limits to
 * either set of columns, so a limit given to a table column has to be repeated on its workbook
 * counterpart. The small formatters and category lookups above the columns serve both sets, which
 * keeps dates and names worded alike.
 */
import { tamSayi, telefonGoster } from '../../shared/bicim'
import type { KitapSutunu } from '../../shared/cikti/disaAktar'
import { denetimNotAd } from '../../shared/denetimNot'
import type { Sutun } from '../../shared/liste/tablo'
import { tamAd } from '../../shared/metin'
import { ikiHaneYilGoster } from '../../shared/tarih'
import { KISA_CAGRI_ADLARI } from '../aday'
import { cevapEtiketleri, satirCevabi } from './anket'
import type { AktifHasta, AktifHastaTipi, SubeOzetSatir } from './types'

/**
 * The Record type demands an entry for each list letter. ozet must name one of the four counts in
 * a SubeOzetSatir: branch and total are excluded, so the summary figure of a list can be read with
 * row[ozet].
 */
export const LISTELER: Record<
  AktifHastaTipi,
  { ad: string; ozet: Exclude<keyof SubeOzetSatir, 'sube' | 'toplam'>; ozetAd: string; dolu: string; renk: string }
> = {
  O: { ad: 'Onaylanan Hastalar', ozet: 'onaylanan', ozetAd: 'Onaylanan', dolu: 'btn-success', renk: 'text-success' },
  G: { ad: 'Gri Hastalar', ozet: 'gri', ozetAd: 'Gri', dolu: 'btn-neutral', renk: 'text-base-content' },
  K: { ad: 'Kesinleşmemişler', ozet: 'kesinlesmemis', ozetAd: 'Kesinleşmemiş', dolu: 'btn-error', renk: 'text-error' },
  M: { ad: 'Plansız Hastalar', ozet: 'plansiz', ozetAd: 'Plansız', dolu: 'btn-warning', renk: 'yazi-sari' },
}

interface Kategori {
  kod: number
  ad: string
  ton: string
}
const GRI = 'bg-slate-200 text-slate-800'
/** The call centre's own categories of an undecided plan, in the order of choice. */
export const CRM_TAKIPLERI: readonly Kategori[] = [
  { kod: 0, ad: 'Bekliyor', ton: GRI },
  { kod: 1, ad: 'Gelme İhtimali Düşük', ton: 'bg-yellow-100 text-yellow-900' },
  { kod: 4, ad: 'Gelme İhtimali Yüksek', ton: 'bg-blue-100 text-blue-900' },
  { kod: 2, ad: 'Randevu Verildi', ton: 'bg-green-100 text-green-900' },
  { kod: 3, ad: 'Olumsuz', ton: 'bg-red-100 text-red-900' },
]
/** The clinic's, as the call centre reads them. */
export const KLINIK_TAKIPLERI: readonly Kategori[] = [
  { kod: 1, ad: 'Fiyat Araştırıyor', ton: 'bg-yellow-100 text-yellow-900' },
  { kod: 2, ad: 'İndirim Talebi', ton: 'bg-purple-100 text-purple-900' },
  { kod: 6, ad: 'Tedavi/Klinik/Dr Araştırıyor', ton: 'bg-blue-100 text-blue-900' },
  { kod: 3, ad: 'Onaylayacak', ton: 'bg-teal-100 text-teal-900' },
  { kod: 4, ad: 'Randevu Verdi', ton: 'bg-green-100 text-green-900' },
  { kod: 5, ad: 'Olumsuz', ton: 'bg-red-100 text-red-900' },
  { kod: 0, ad: 'Kategorisiz', ton: GRI },
]
/**
 * Builds a lookup for one category list. An unknown, null or undefined code ends at the entry with
 * code 0, so crmTakibi(null) and crmTakibi(7) both give "Bekliyor". The closing "!" relies on each
 * list having an entry 0; without it the callers would read ad or ton of undefined.
 */
const bulan = (liste: readonly Kategori[]) => (kod: number | null | undefined) =>
  liste.find((k) => k.kod === kod) ?? liste.find((k) => k.kod === 0)!
export const crmTakibi = bulan(CRM_TAKIPLERI)
export const klinikTakibi = bulan(KLINIK_TAKIPLERI)

/**
 * A row without a last call, or with a type that has no short name, gives a text and not
 * undefined.
 */
export const aramaTuru = ({ sonAramaTip }: AktifHasta) => KISA_CAGRI_ADLARI[sonAramaTip ?? ''] ?? ''

export const gun = (tarih: unknown) => ikiHaneYilGoster(tarih, '-')
const tutar = (deger: unknown) => tamSayi(deger, '-')
/**
 * An empty text counts as missing here, as null does, because of "||"; the creation date then
 * stands in. Table and workbook both go through this, so they show the same day.
 */
const kayitTarihi = (s: AktifHasta) => s.kayitTarihi || s.createDate

/** In which lists a column stands, and before whom. */
interface Yer {
  /**
   * The list letters written together, 'OGK' for three of them. Left out, the column stands in all
   * lists.
   */
  listeler?: string
  /** `mudur` runs the call centre; `yonetici` is also whoever controls it. */
  kime?: 'mudur' | 'yonetici'
}
export type Gorur = Record<'mudur' | 'yonetici', boolean>
/**
 * Both limits must hold. The paid sum, with 'OG' and 'mudur', is absent from list K even for a
 * manager, and absent from list O for somebody whose gorur.mudur is false. The letter test is a
 * substring search, which is exact because a list type is a single letter. The order of the
 * columns is kept, and S keeps their full type for table and workbook alike.
 */
export const gorunenler = <S extends Yer>(sutunlar: readonly S[], tip: AktifHastaTipi, gorur: Gorur): S[] =>
  sutunlar.filter((s) => (!s.listeler || s.listeler.includes(tip)) && (!s.kime || gorur[s.kime]))

/**
 * Spread into columns before their own properties, so that a column can override a part:
 * kesinlesmisUcret takes the number format from here but replaces 'OG' with 'K'. Written before
 * the spread, its own listeler would be lost.
 */
const para = { tur: 'sayi', yaz: tutar, listeler: 'OG' } as const
const tarih = { tur: 'tarih', yaz: gun } as const
export const SUTUNLAR: readonly (Sutun<AktifHasta> & Yer)[] = [
  { alan: 'sorumlu', ad: 'Sorumlu', sinif: 'whitespace-normal max-md:hidden' },
  { alan: 'sube', ad: 'Şube', suzulur: 'secim' },
  {
    alan: 'ad',
    ad: 'Hasta',
    // The phone number belongs to the value because the filter's placeholder offers a search by
    // it; the name alone would not contain what is typed.
    deger: (s) => `${tamAd(s)} ${s.tel}`,
    suzulur: true,
    ornek: 'Ad, soyad, tel...',
    // Whose row it is stays in sight at the far end of the table.
    sinif: 'whitespace-normal sticky left-0 z-1 bg-base-100 [thead_&]:bg-base-200 [tr:hover_&]:bg-base-200',
  },
  { alan: 'tel', ad: 'Telefon', yaz: (tel) => telefonGoster(tel), sinif: 'min-w-17 whitespace-normal' },
  { alan: 'reklam', ad: 'Reklam', sinif: 'whitespace-normal max-md:hidden' },
  { alan: 'kayitTarihi', ad: 'Kayıt Tar.', ...tarih, deger: kayitTarihi, sinif: 'max-md:hidden' },
  { alan: 'sonPlanOnaylamaTarihi', ad: 'Onay Tar.', ...tarih, listeler: 'OG' },
  { alan: 'buAykiTedaviUcret', ad: 'Bu Ay Anlaşma ₺', ...para },
  { alan: 'toplamTedaviUcret', ad: 'Toplam Anlaşma ₺', ...para, kime: 'mudur' },
  { alan: 'odenen', ad: 'Ödenen ₺', ...para, kime: 'mudur' },
  { alan: 'borc', ad: 'Kalan ₺', ...para, kime: 'mudur' },
  { alan: 'kesinlesmisUcret', ad: 'Kesinleş\u00adme\u00admiş ₺', ...para, listeler: 'K' },
  { alan: 'takipDurumu', ad: 'CRM Takip', deger: (s) => s.takipDurumu ?? 0, listeler: 'K' },
  { alan: 'klinikTakipDurumu', ad: 'Klinik Takip', deger: (s) => s.klinikTakipDurumu ?? 0, listeler: 'K' },
  { alan: 'anketGonderimTarih', ad: 'Anket', ...tarih, listeler: 'K', sinif: 'whitespace-normal' },
  { alan: 'anketCevapTarih', ad: 'Anket Cevabı', ...tarih, listeler: 'K', sinif: 'whitespace-normal' },
  { alan: 'managerNot', ad: 'Manager Notu', siralanmaz: true, listeler: 'K', kime: 'yonetici' },
  { alan: 'denetimNotSayisi', ad: 'Denetim Not', listeler: 'OGK' },
  { alan: 'sonAramaTarihi', ad: 'Son Arama', ...tarih, sinif: 'whitespace-normal' },
  { alan: 'toplamAramaDk', ad: 'Toplam Süre', tur: 'sayi', yaz: (dk) => (dk ? `${tamSayi(dk)} dk` : '—') },
  { alan: 'takipSonrakiTarih', ad: 'Takip', ...tarih, listeler: 'K', sinif: 'whitespace-normal' },
  { alan: 'sonrakiArama', ad: 'Sonraki Arama', ...tarih, listeler: 'OGM' },
]

/**
 * Only a continued follow-up carries a date. No declaration, or one of another kind, gives an
 * empty cell.
 */
const takipMetni = ({ takipTipi, takipSonrakiTarih }: AktifHasta) =>
  takipTipi === 'DEVAM' ? `Devam · ${gun(takipSonrakiTarih)}` : takipTipi === 'BIRAKILDI' ? 'Bırakıldı' : ''
/**
 * Makes a workbook column for a sum that belongs to lists O and G. Without kime the column is open
 * to everybody, as the undefined value passes the test in gorunenler.
 */
const miktar = (baslik: string, deger: (s: AktifHasta) => number | undefined, kime?: Yer['kime']) => ({
  baslik,
  // A figure that the list did not fill becomes the number 0, so the column holds numbers
  // throughout.
  deger: (s: AktifHasta) => deger(s) ?? 0,
  listeler: 'OG',
  kime,
})
/** The workbook shows nobody more than the table does. */
export const KITAP_SUTUNLARI: readonly (KitapSutunu<AktifHasta> & Yer)[] = [
  { baslik: '#', deger: (_, i) => i + 1, genislik: 5 },
  { baslik: 'Sorumlu', deger: (s) => s.sorumlu },
  { baslik: 'Şube', deger: (s) => s.sube },
  { baslik: 'Ad Soyad', deger: tamAd, genislik: 26 },
  { baslik: 'Telefon', deger: (s) => s.tel },
  { baslik: 'Reklam', deger: (s) => s.reklam },
  { baslik: 'Kayıt Tar.', deger: (s) => gun(kayitTarihi(s)) },
  { baslik: 'Onay Tar.', deger: (s) => gun(s.sonPlanOnaylamaTarihi), listeler: 'OG' },
  miktar('Bu Ay Anlaşma ₺', (s) => s.buAykiTedaviUcret),
  miktar('Toplam Anlaşma ₺', (s) => s.toplamTedaviUcret, 'mudur'),
  miktar('Ödenen ₺', (s) => s.odenen, 'mudur'),
  miktar('Kalan ₺', (s) => s.borc, 'mudur'),
  { baslik: 'Denetim Not', deger: (s) => s.denetimNotSayisi ?? 0, listeler: 'OGK' },
  { baslik: 'Son Not Tar.', deger: (s) => gun(s.sonDenetimNotTarihi), listeler: 'OGK' },
  { baslik: 'Son Not', deger: (s) => s.sonDenetimNotIcerik, listeler: 'OGK', genislik: 40 },
  { baslik: 'Takip', deger: takipMetni, listeler: 'K' },
  { baslik: 'Klinik Takip', deger: (s) => klinikTakibi(s.klinikTakipDurumu).ad, listeler: 'K' },
  { baslik: 'Anket Gönderim', deger: (s) => gun(s.anketGonderimTarih), listeler: 'K' },
  { baslik: 'Anket Cevap', deger: (s) => gun(s.anketCevapTarih), listeler: 'K' },
  { baslik: 'Cevap Detay', deger: (s) => cevapEtiketleri(satirCevabi(s)).join(', '), listeler: 'K', genislik: 30 },
  { baslik: 'Manager Notu', deger: (s) => s.managerNot, listeler: 'K', kime: 'yonetici', genislik: 40 },
  { baslik: 'Son Arama', deger: (s) => gun(s.sonAramaTarihi) },
  { baslik: 'Son Arama Tipi', deger: aramaTuru },
  { baslik: 'Toplam Görüşme (dk)', deger: (s) => s.toplamAramaDk },
  { baslik: 'Sonraki Arama', deger: (s) => gun(s.sonrakiArama) },
]

/**
 * A row that came without its notes gives an empty array, so callers can loop over the result
 * without a check.
 */
export const notSatirlari = (satir: AktifHasta) =>
  (satir.denetimNotlarJson ?? []).map((n) => ({ tarih: gun(n.tarih), tur: denetimNotAd(n.noteType), icerik: n.icerik }))
