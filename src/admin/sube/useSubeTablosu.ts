/*
 * Prepares the branch table: its columns, the search, and two rows of filter chips with their
 * counts. The search text, the chosen category and the chosen type are shared state that the
 * caller sets; chips and table are computed from them and from the two loaded lists. The table
 * applies all three filters, whereas each row of chips leaves out its own, so that it shows what
 * another choice would bring.
 */
import { computed, ref } from 'vue'
import { paraUcHane, telefonGoster, cizgili } from '../../shared/bicim'
import type { Cip } from '../../shared/liste/CipCubugu.vue'
import { metinSuz } from '../../shared/liste/liste'
import { useTablo, type Sutun } from '../../shared/liste/tablo'
import { trSirala } from '../../shared/metin'
import type { SubeTipi } from '../../shared/types'
import type { Katalog } from '../katalog'
import type { AdminSubeKaydi, SubeKategori } from './types'

/** Small, so that all columns stand beside the menu. */
const kucuk = 'text-xs 2xl:text-sm'
/**
 * Columns with this class vanish on screens narrower than the md breakpoint.
 */
const genis = `max-md:hidden ${kucuk}`
/** An empty text comes before all others; only a value that was never given comes last. */
const bosBasta =
  (alan: keyof AdminSubeKaydi): NonNullable<Sutun<AdminSubeKaydi>['siraDegeri']> =>
  (s) =>
    s[alan] === '' ? ' ' : s[alan]
const metinSutunu = (alan: keyof AdminSubeKaydi, ad: string): Sutun<AdminSubeKaydi> => ({
  alan,
  ad,
  yaz: cizgili,
  sinif: genis,
  siraDegeri: bosBasta(alan),
})
/**
 * In the telephone column the formatter has to follow the spread, or the general one would win.
 * The discount tests for null and not for falsiness, so 0 is shown as 0% and only a missing value
 * as a dash.
 */
const SUTUNLAR: readonly Sutun<AdminSubeKaydi>[] = [
  { alan: 'ad', ad: 'Şube', kalin: true, uzun: true },
  metinSutunu('rumuz', 'Rumuz'),
  metinSutunu('subeKategori', 'Kategori'),
  metinSutunu('adres', 'Adres'),
  metinSutunu('il', 'İl'),
  { alan: 'tip', ad: 'Tip', sinif: kucuk },
  { alan: 'ortoSube', ad: 'Orto', sinif: kucuk },
  { ...metinSutunu('telefon', 'Telefon'), yaz: (tel) => telefonGoster(tel, '—') },
  { alan: 'indirimOrani', ad: 'İndirim %', tur: 'sayi', sinif: genis, yaz: (d) => (d == null ? '—' : `${d}%`) },
  { alan: 'primAltLimit', ad: 'Prim Limit', tur: 'sayi', sinif: genis, yaz: (d) => paraUcHane(d) },
  { alan: 'ayarlar', ad: 'Ayarlar', siralanmaz: true, sinif: genis },
  { alan: 'kullaniciSayisi', ad: 'Kullanıcı', sinif: kucuk },
]
/**
 * A missing category counts as the empty code, so both fall under Atanmamış.
 */
const kodu = (s: AdminSubeKaydi) => s.subeKategori ?? ''

/** The branches that the search and both rows of chips let through; each row counts what the other leaves. */
export function useSubeTablosu(liste: Katalog<AdminSubeKaydi>, kategoriler: Katalog<SubeKategori>) {
  const aranan = ref('')
  /** Nothing lets every branch through, the empty code those without a category. */
  const kategori = ref<string | null>(null)
  const tip = ref<SubeTipi | null>(null)

  // Codes that branches carry but no category defines, each once. With ist defined and branches at
  // ist, icanadolu and an empty code, the result is icanadolu alone. Until the categories have
  // arrived it stays empty, since every code would look undefined.
  const yetimKodlar = computed(() => {
    if (!kategoriler.geldi.value) return []
    const tanimli = new Set(kategoriler.veri.value.map((k) => k.kod))
    return [...new Set(liste.veri.value.map(kodu))].filter((kod) => kod && !tanimli.has(kod)).sort(trSirala)
  })
  const secilir = computed(() => [null, ...kategoriler.veri.value.map((k) => k.kod), ...yetimKodlar.value, ''])
  // A code that has gone from the chips no longer hides anything.
  const gecerliKategori = computed(() => (secilir.value.includes(kategori.value) ? kategori.value : null))
  // Goes by the checked choice, while kategori itself keeps a vanished code and applies again if
  // that code returns. Null must be told from the empty code, which is a filter of its own.
  const kategoride = (s: AdminSubeKaydi) => gecerliKategori.value === null || kodu(s) === gecerliKategori.value
  const tipte = (s: AdminSubeKaydi) => tip.value === null || s.tip === tip.value
  const ara = (hepsi: readonly AdminSubeKaydi[]) =>
    metinSuz(hepsi, aranan.value, (s) => `${s.ad}\n${s.rumuz}\n${kodu(s)}`)

  const kategoriCipleri = computed<Cip<string | null>[]>(() => {
    // Leaves the category filter out: with it, choosing one chip would send the other categories
    // to 0. If the type leaves one branch, Tümü shows 1.
    const sayilan = ara(liste.veri.value).filter(tipte)
    const cip = (deger: string, ad: string, ipucu: string) => ({
      deger,
      ad,
      ipucu,
      sayi: sayilan.filter((s) => kodu(s) === deger).length,
    })
    return [
      { deger: null, ad: 'Tümü', sayi: sayilan.length },
      ...kategoriler.veri.value.map((k) => cip(k.kod, k.ad, k.kod)),
      ...yetimKodlar.value.map((kod) => cip(kod, `⚠ ${kod}`, 'Kategori tanımı silinmiş veya henüz tanımlanmamış kod')),
      cip('', 'Atanmamış', 'Kategorisi atanmamış şubeler'),
    ]
  })
  const tipCipleri = computed<Cip<SubeTipi | null>[]>(() => {
    // The mirror case: search and category apply here, the type does not.
    const sayilan = ara(liste.veri.value).filter(kategoride)
    const cip = (deger: SubeTipi, ad: string) => ({ deger, ad, sayi: sayilan.filter((s) => s.tip === deger).length })
    return [{ deger: null, ad: 'Tümü', sayi: sayilan.length }, cip('1', 'Velmer Group'), cip('2', 'Dış')]
  })

  const tablo = useTablo<AdminSubeKaydi>(() => liste.veri.value, SUTUNLAR, {
    alan: 'ad',
    yon: 'artan',
    eksik: 'sonda',
    // Search and both chip filters have to agree before a row is shown.
    ekranSuzgeci: (hepsi) => ara(hepsi).filter((s) => kategoride(s) && tipte(s)),
  })
  return { tablo, aranan, kategori, tip, yetimKodlar, kategoriCipleri, tipCipleri }
}
