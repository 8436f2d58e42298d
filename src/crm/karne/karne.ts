/*
 * Turns the days and range maps of the server into one scorecard row per agent, and offers what
 * the tables need on top: sorting, the best of a column, totals and colours. Data runs from
 * listeyiOku, which fills in missing parts, to karneSatirlari, which groups the days by agent,
 * sums them and then lets the range's own figures replace the sums. Rates are worked out last,
 * from the merged figures. Nothing is kept between calls.
 */
import { paraKisa, sayi } from '../../shared/bicim'
import { grupla, sirala, topla, type Yon } from '../../shared/liste/liste'
import type { Ton } from '../../shared/renk'
import type { AralikHaritalari, PerformansGunluk, PerformansGunlukListe } from './types'

/**
 * The empty maps let a lookup by agent give undefined instead of throwing. listeyiOku copies only
 * the top level, so lists with missing parts share these very objects and must not write into
 * them.
 */
export const BOS_LISTE: PerformansGunlukListe = {
  gunler: [],
  randevuVerilen: {},
  randevuSonuc: {},
  aramaHasta: {},
  aramaKonusulan: {},
  gorusmeStats: {},
  onaylananKirilim: {},
  kesinlesmemisKirilim: {},
}
/** A missing part counts as empty. */
export const listeyiOku = (yanit: Partial<PerformansGunlukListe> | null): PerformansGunlukListe => ({
  ...BOS_LISTE,
  ...Object.fromEntries(Object.entries(yanit ?? {}).filter(([, bolum]) => bolum)),
})

/**
 * Decides both what toplamlar adds up and which fields Sayilar has. gorusmeNot, aramaHasta and
 * aramaKonusulan stay out: over a range they come from the maps, for a single day from the day
 * itself.
 */
const TOPLANANLAR = [
  'gelenData',
  'tekrarGelen',
  'sureliMesaj',
  'devralinan',
  'manuelAtama',
  'devirGelen',
  'randevuVerilen',
  'randevuYeni',
  'randevuEski',
  'randevuGeldi',
  'randevuGelmedi',
  'randevuBekleniyor',
  'gorusmeHasta',
  'donusenSayi',
  'aramaSayisi',
  'aramaDk',
  'onaylananSayi',
  'onaylananTl',
  'kesinlesmemisSayi',
  'kesinlesmemisTl',
] as const
type Sayilar = Record<(typeof TOPLANANLAR)[number], number>

/** An agent's figures, of one day or of a range, as the score tables show them. */
export interface KarneSayilari extends Sayilar {
  gelenMeta: number
  gorusmeNot: number
  aramaHasta: number
  aramaKonusulan: number
  /** Patients of new and of old leads; not known to every server. */
  onaylananYeni?: number
  onaylananEski?: number
  kesinlesmemisYeni?: number
  kesinlesmemisEski?: number
}
interface KarneSatir extends KarneSayilari {
  sorumluId: number
  sorumluAdSoyad: string
  subeAd: string
  /**
   * Whole percent of gelenMeta, and 0 where there were no leads.
   */
  randevuOrani: number
  donusumOrani: number
}

type Gelenler = Pick<PerformansGunluk, 'gelenData' | 'devralinan' | 'tekrarGelen' | 'devirGelen'>
/** Leads that came in from ads, wherever "Gelen (Meta)" stands. */
export const gelenMeta = (g: Gelenler) =>
  sayi(g.gelenData) + sayi(g.devralinan) + sayi(g.tekrarGelen) + sayi(g.devirGelen)
/**
 * Adds without sayi, so the three must already be numbers; a single undefined makes the result
 * NaN.
 */
export const gelisToplami = (g: Pick<PerformansGunluk, 'randevuGeldi' | 'randevuGelmedi' | 'randevuBekleniyor'>) =>
  g.randevuGeldi + g.randevuGelmedi + g.randevuBekleniyor

/**
 * gelenMeta is taken from the finished sums, which gives the same as adding it up day by day.
 */
function toplamlar(gunler: readonly PerformansGunluk[]) {
  const toplam = Object.fromEntries(TOPLANANLAR.map((alan) => [alan, topla(gunler, (g) => g[alan])])) as Sayilar
  return { ...toplam, gelenMeta: gelenMeta(toplam) }
}
/** A day by itself: what the range's maps tell of the agent has no part in it. */
export const gununSayilari = (gun: PerformansGunluk): KarneSayilari => ({
  ...gun,
  ...toplamlar([gun]),
  gorusmeNot: sayi(gun.gorusmeNot),
  aramaHasta: sayi(gun.aramaHasta),
  aramaKonusulan: sayi(gun.aramaKonusulan),
})

/**
 * The check of payda keeps a division by zero from showing as NaN or Infinity. 5 of 15 gives 33.
 */
const yuzdesi = (pay: number, payda: number) => (payda ? Math.round((pay / payda) * 100) : 0)

/** People count once in a range, so the range's own figures stand in the place of the sums of its days. */
function haritadan(id: string, h: AralikHaritalari) {
  // An agent missing from a map yields undefined for each of its figures, and these are filtered
  // out below.
  const [randevuVerilen, randevuYeni, randevuEski] = h.randevuVerilen[id] ?? []
  // The fourth number of randevuSonuc, the new leads, is not used here.
  const [randevuGeldi, randevuGelmedi, randevuBekleniyor] = h.randevuSonuc[id] ?? []
  const [gorusmeHasta, gorusmeNot] = h.gorusmeStats[id] ?? []
  const [onaylananSayi, onaylananYeni, onaylananEski] = h.onaylananKirilim[id] ?? []
  const [kesinlesmemisSayi, kesinlesmemisYeni, kesinlesmemisEski] = h.kesinlesmemisKirilim[id] ?? []
  const bilinen = {
    randevuVerilen,
    randevuYeni,
    randevuEski,
    randevuGeldi,
    randevuGelmedi,
    randevuBekleniyor,
    gorusmeHasta,
    gorusmeNot,
    onaylananSayi,
    onaylananYeni,
    onaylananEski,
    kesinlesmemisSayi,
    kesinlesmemisYeni,
    kesinlesmemisEski,
  }
  // An undefined left in would overwrite the sum of the days when this is spread over it. A 0 does
  // pass, since it is a real figure of the range.
  return Object.fromEntries(
    Object.entries(bilinen).filter(([, deger]) => deger !== undefined),
  ) as Partial<KarneSayilari>
}

/**
 * Rows come from the days alone: an agent who stands in a map but has no day in gunler gets no
 * row. Name and branch are those of the agent's first day in the list.
 */
export function karneSatirlari({ gunler, ...haritalar }: PerformansGunlukListe): KarneSatir[] {
  const gruplar = sirala([...grupla(gunler, (g) => g.sorumluId)], ([id]) => id)
  return gruplar.map(([sorumluId, kendi]) => {
    // The order matters, as later parts win: first the sums, then the defaults, then whatever the
    // range knows better. gorusmeNot starts at 0 because the sums don't have it.
    const sayilar = {
      ...toplamlar(kendi),
      gorusmeNot: 0,
      aramaHasta: sayi(haritalar.aramaHasta[sorumluId]),
      aramaKonusulan: sayi(haritalar.aramaKonusulan[sorumluId]),
      ...haritadan(String(sorumluId), haritalar),
    }
    return {
      sorumluId,
      sorumluAdSoyad: kendi[0].sorumluAdSoyad,
      subeAd: kendi[0].subeAd,
      ...sayilar,
      randevuOrani: yuzdesi(sayilar.randevuVerilen, sayilar.gelenMeta),
      donusumOrani: yuzdesi(sayilar.donusenSayi, sayilar.gelenMeta),
    }
  })
}

/** Agents with nothing but timed messages or call minutes have no place in the scorecard. */
export const calismisMi = (s: KarneSatir) =>
  s.gelenMeta +
    s.manuelAtama +
    s.randevuVerilen +
    gelisToplami(s) +
    s.gorusmeHasta +
    s.aramaSayisi +
    s.donusenSayi +
    s.onaylananSayi +
    s.kesinlesmemisSayi >
  0

/**
 * Takes in the texts too, so the table can also be sorted by name or branch.
 */
export type KarneAlani = keyof KarneSatir
export const karneSirala = (satirlar: readonly KarneSatir[], alan: KarneAlani, yon: Yon) =>
  sirala(satirlar, (s) => s[alan], yon, { eksik: 'sifir' })

/** The best of a column; on a tie whoever stands higher. */
export function enIyi(satirlar: readonly KarneSatir[], alan: 'randevuVerilen' | 'aramaDk'): number | null {
  // The leading 0 gives an empty list a maximum of 0 instead of -Infinity, and 0 means no winner.
  // Since find takes the first match, the rows must come in the order they are shown.
  const enCok = Math.max(0, ...satirlar.map((s) => s[alan]))
  return enCok ? satirlar.find((s) => s[alan] === enCok)!.sorumluId : null
}

/**
 * Adds up the agents' rows, so a person who counts for two agents counts twice here. Rates are not
 * included because they can't be added; a rate for the team has to be worked out from these sums.
 */
export const karneToplami = (satirlar: readonly KarneSatir[]) => {
  const t = (alan: keyof KarneSayilari) => topla(satirlar, (s) => s[alan])
  return {
    gelenMeta: t('gelenMeta'),
    tekrarGelen: t('tekrarGelen'),
    sureliMesaj: t('sureliMesaj'),
    manuelAtama: t('manuelAtama'),
    randevuVerilen: t('randevuVerilen'),
    randevuGeldi: t('randevuGeldi'),
    randevuGelmedi: t('randevuGelmedi'),
    randevuBekleniyor: t('randevuBekleniyor'),
    gorusmeHasta: t('gorusmeHasta'),
    gorusmeNot: t('gorusmeNot'),
    aramaDk: t('aramaDk'),
    donusenSayi: t('donusenSayi'),
    onaylananTl: t('onaylananTl'),
    kesinlesmemisTl: t('kesinlesmemisTl'),
  }
}

/**
 * Both limits belong to the better colour. The rates are already rounded, so 8 of 27, or 29.6
 * percent, arrives as 30 and is a success.
 */
export const oranTonu = (oran: number): Ton => (oran >= 30 ? 'success' : oran >= 15 ? 'warning' : 'error')
/** 1.234₺, and a bare 0 */
export const tutar = (deger: unknown) => (sayi(deger) ? paraKisa(deger) : '0')
