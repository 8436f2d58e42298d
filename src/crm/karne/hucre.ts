/*
 * Builds the table cells of the performance scorecard, for one set of figures and for the sums
 * below. Both functions list their cells without headings and then take these from SUTUNLAR by
 * position. A cell separates the text it shows from the category and length of the list it opens,
 * so minutes or money can stand above a list of calls or people. Adding, removing or moving a
 * column therefore means changing SUTUNLAR and both lists together.
 */
import type { KarneSayilari, KarneAlani, karneToplami } from './karne'
import { gelisToplami, tutar } from './karne'
import type { PerformansKategori } from './kategori'

/** A figure that opens the list behind it. */
interface Sayi {
  /**
   * The finished text, with unit or currency. It can differ from the length of the list: the cell
   * for calls shows minutes, but its list has one row per call.
   */
  yazi: string
  /**
   * Left out where there is nothing to open, as in the sums and in the converted patients.
   */
  kategori?: PerformansKategori
  /** How long the list is. */
  adet?: number
}
/** A cell of the performance tables: the figure, and what it is made of below. */
export interface Hucre extends Sayi {
  /**
   * Filled in at the end from SUTUNLAR; the cells are built without it.
   */
  sutun: string
  alt?: string
  altIpucu?: string
  /** Figures of their own on the second line. */
  parcalar?: Sayi[]
  /** Why there is a trophy. */
  kupa?: string
}

/** The columns that the scorecard and an agent's days share, with what the scorecard sorts them by. */
export const SUTUNLAR: readonly { ad: string; alan: KarneAlani }[] = [
  { ad: 'Gelen (Meta)', alan: 'gelenMeta' },
  { ad: 'Tekrar', alan: 'tekrarGelen' },
  { ad: 'Süreli', alan: 'sureliMesaj' },
  { ad: 'Manuel', alan: 'manuelAtama' },
  { ad: 'Verilen Randevu', alan: 'randevuVerilen' },
  { ad: 'Hasta Geldi mi? + Beklenen', alan: 'randevuGeldi' },
  { ad: 'Görüşme', alan: 'gorusmeHasta' },
  { ad: 'Arama', alan: 'aramaDk' },
  { ad: 'Dönüşen', alan: 'donusenSayi' },
  { ad: 'Onaylanan', alan: 'onaylananTl' },
  { ad: 'Kesinleşmemiş', alan: 'kesinlesmemisTl' },
]

/**
 * Zero becomes a dash and loses its mark, so that empty columns stay quiet: 3 with the repeat mark
 * gives "🔄3", 0 gives "–".
 */
const cizgili = (adet: number, isaret = '') => (adet ? `${isaret}${adet}` : '–')
/**
 * Empty when both parts are missing. If one is known the other counts as 0, so undefined and 3
 * give " · 0y/3e"; two real zeros are still written out.
 */
const yeniEski = (yeni: number | undefined, eski: number | undefined) =>
  (yeni ?? eski) == null ? '' : ` · ${yeni ?? 0}y/${eski ?? 0}e`
/**
 * The split is shown once something besides new leads came in. With 5 new, 2 taken over and 1
 * repeat it reads "5y/2d 🔄1"; with 5 new alone there is no second line.
 */
const gelenAyrintisi = ({ gelenData, devralinan, tekrarGelen, devirGelen }: KarneSayilari) =>
  devralinan || tekrarGelen || devirGelen
    ? `${gelenData}y/${devralinan}d${tekrarGelen ? ` 🔄${tekrarGelen}` : ''}${devirGelen ? ` 🔀${devirGelen}` : ''}`
    : undefined

/**
 * Who earns a trophy is decided by the caller, as that takes a comparison between agents and this
 * sees the figures of one.
 */
export function karneHucreleri(s: KarneSayilari, kupalar: { randevu?: boolean; arama?: boolean } = {}): Hucre[] {
  // The count doubles as the text unless a third argument gives another, as for dashes, minutes
  // and money. The count itself stays a number for the list.
  const sayi = (adet: number, kategori: PerformansKategori, yazi = String(adet)) => ({ adet, kategori, yazi })
  // The order must be that of SUTUNLAR, as the headings are matched by index and the type checker
  // would not notice two cells swapped.
  const hucreler: Omit<Hucre, 'sutun'>[] = [
    { ...sayi(s.gelenMeta, 'GELEN_META'), alt: gelenAyrintisi(s) },
    sayi(s.tekrarGelen, 'TEKRAR_TIKLAMA', cizgili(s.tekrarGelen, '🔄')),
    sayi(s.sureliMesaj, 'SURELI_MESAJ', cizgili(s.sureliMesaj)),
    sayi(s.manuelAtama, 'MANUEL_ATAMA', cizgili(s.manuelAtama)),
    {
      ...sayi(s.randevuVerilen, 'RANDEVU_VERILEN'),
      alt: `${s.randevuYeni}y/${s.randevuEski}e`,
      kupa: kupalar.randevu ? '🏆 En çok randevu veren' : undefined,
    },
    {
      ...sayi(gelisToplami(s), 'RANDEVU_SONUC'),
      parcalar: [
        sayi(s.randevuGeldi, 'RANDEVU_GELDI'),
        sayi(s.randevuGelmedi, 'RANDEVU_GELMEDI'),
        sayi(s.randevuBekleniyor, 'RANDEVU_BEKLENIYOR'),
      ],
    },
    { ...sayi(s.gorusmeHasta, 'GORUSME'), alt: `${s.gorusmeNot} not` },
    {
      ...sayi(s.aramaSayisi, 'ARAMA', `${s.aramaDk} dk`),
      alt: `${s.aramaSayisi} çağrı · ${s.aramaHasta} hasta · 🗣${s.aramaKonusulan}`,
      altIpucu: 'Gerçekten konuşulan hasta (≥4 sn; 1-3 sn cevapsız sayılır)',
      kupa: kupalar.arama ? '🏆 En uzun arama süresi' : undefined,
    },
    { yazi: String(s.donusenSayi) },
    {
      ...sayi(s.onaylananSayi, 'ONAYLANAN', tutar(s.onaylananTl)),
      alt: `${s.onaylananSayi} kişi${yeniEski(s.onaylananYeni, s.onaylananEski)}`,
    },
    {
      ...sayi(s.kesinlesmemisSayi, 'KESINLESMEMIS', tutar(s.kesinlesmemisTl)),
      alt: `${s.kesinlesmemisSayi} kişi${yeniEski(s.kesinlesmemisYeni, s.kesinlesmemisEski)}`,
    },
  ]
  // A cell without a column at its index would throw here, so this list must not grow longer than
  // SUTUNLAR.
  return hucreler.map((h, i) => ({ sutun: SUTUNLAR[i].ad, ...h }))
}

/** The sums below the scorecard, of which none opens a list. */
export function toplamHucreleri(t: ReturnType<typeof karneToplami>): Hucre[] {
  // Same order as in karneHucreleri. The arrivals are joined into one text here, since separate
  // parts are meant for figures that open lists of their own.
  const hucreler: Omit<Hucre, 'sutun'>[] = [
    { yazi: String(t.gelenMeta) },
    { yazi: cizgili(t.tekrarGelen, '🔄') },
    { yazi: cizgili(t.sureliMesaj) },
    { yazi: cizgili(t.manuelAtama) },
    { yazi: String(t.randevuVerilen) },
    {
      yazi: String(gelisToplami(t)),
      alt: `${t.randevuGeldi} / ${t.randevuGelmedi} / ${t.randevuBekleniyor}`,
    },
    { yazi: String(t.gorusmeHasta), alt: `${t.gorusmeNot} not` },
    { yazi: `${t.aramaDk} dk` },
    { yazi: String(t.donusenSayi) },
    { yazi: tutar(t.onaylananTl) },
    { yazi: tutar(t.kesinlesmemisTl) },
  ]
  // Takes the headings by position as above, so the sums stay under the right columns.
  return hucreler.map((h, i) => ({ sutun: SUTUNLAR[i].ad, ...h }))
}
