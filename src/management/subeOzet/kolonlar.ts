/*
 * Describes the columns of the branch table as data and derives from it what a view shows and how
 * a cell looks. gorunumKolonlari picks the entries of a view and sets the empty ones apart;
 * hucreMetni and kolonSinifi then take one entry each and give its text and its classes. An
 * entry's kind and emphasis therefore decide alignment, number format and colour together.
 * Filtering keeps the order of KOLONLAR.
 */
import { buyukSayi, sayi, tamSayi, yuzdeOndalik } from '../../shared/bicim'
import type { SubeOzet, SubeOzetSatir } from '../types'

type Gorunum = 'ozet' | 'anlasma' | 'tahsilat' | 'tumu'
/**
 * The 11 in the first hint is plain text. It matches the six entries marked OA and the five marked
 * OT, and has to be changed by hand along with them.
 */
export const GORUNUMLER: readonly { deger: Gorunum; ad: string; ipucu: string }[] = [
  { deger: 'ozet', ad: 'Özet', ipucu: 'Günlük takip için 11 temel kolon' },
  { deger: 'anlasma', ad: 'Anlaşma', ipucu: 'Hasta akışı, plan ve implant kırılımı' },
  { deger: 'tahsilat', ad: 'Tahsilat', ipucu: 'Ciro, gider, borç ve tahsilat oranları' },
  { deger: 'tumu', ad: 'Tümü', ipucu: 'Bütün kolonlar (boşlar dahil)' },
]

/**
 * 'detay' is no field of a row, so code that reads a row by this type has to handle it first, as
 * degeri does.
 */
export type KolonAlani = keyof SubeOzetSatir | 'detay'
export type KolonGrubu = 'Hasta' | 'Anlaşma' | 'Ciro' | 'Sonuç' | 'Borç' | 'İmplant'
export interface Kolon {
  alan: KolonAlani
  ad: string
  grup: KolonGrubu
  /** An amount unless told otherwise. */
  tur?: 'sayi' | 'oran' | 'detay'
  vurgu?: 'kalin' | 'ciro' | 'gider'
  /** What the short title stands for. */
  baslikTam?: string
  /**
   * No entry names 'tumu': that view takes the whole list without looking here.
   */
  gor: readonly Gorunum[]
}

/**
 * The four combinations of views that entries use; those with an O also belong to the summary.
 * Without the const assertion the names would widen to string and no longer fit Gorunum.
 */
const [OA, A, OT, T] = [['ozet', 'anlasma'], ['anlasma'], ['ozet', 'tahsilat'], ['tahsilat']] as const
const kolon = (
  grup: KolonGrubu,
  alan: KolonAlani,
  ad: string,
  gor: readonly Gorunum[],
  ek: Pick<Kolon, 'tur' | 'vurgu' | 'baslikTam'> = {},
): Kolon => ({ alan, ad, grup, gor, ...ek })

/**
 * Entries of one group stand next to each other; keep a new one beside its group.
 */
export const KOLONLAR: readonly Kolon[] = [
  kolon('Hasta', 'iceriGirenHasta', 'Hasta', OA, { tur: 'sayi' }),
  kolon('Hasta', 'muayeneEdilenHasta', 'Muayene', OA, { tur: 'sayi' }),
  kolon('Anlaşma', 'iceriGirenMiktar', 'İçeri Giren', OA),
  kolon('Anlaşma', 'anlasmaMiktar', 'Anlaşma', OA, { vurgu: 'kalin' }),
  kolon('Anlaşma', 'beklenenAnlasmaHedef', 'Bek. Anl.', A, { baslikTam: 'Beklenen Anlaşma (hedef)' }),
  kolon('Anlaşma', 'anlasmaOran', 'Kabul %', OA, { tur: 'oran', baslikTam: 'Kabul Oranı' }),
  kolon('Anlaşma', 'dijitalOnaylananPlanMiktar', 'CRM Anl.', A, {
    baslikTam: 'CRM sorumlulu hastaların anlaşması',
  }),
  kolon('Anlaşma', 'kesinlesmemisMiktar', 'Kesinleşmemiş', OA),
  kolon('Anlaşma', 'dijitalKesinlesmemisPlanMiktar', 'CRM Kes.', A, { baslikTam: 'CRM sorumlulu kesinleşmemiş' }),
  kolon('Anlaşma', 'anlasmaMiktarOrto', 'Anl. Orto', A, { baslikTam: 'Anlaşma — Ortodonti' }),
  kolon('Anlaşma', 'tedaviBaslmayanHastaTedaviMiktar', 'Gri Miktar', A, {
    baslikTam: 'Tedaviye başlamamış hastaların tutarı',
  }),
  kolon('Anlaşma', 'netAnlasma', 'Net Anlaşma', A),
  kolon('Anlaşma', 'detay', 'Detay', A, { tur: 'detay', baslikTam: 'Anlaşma kırılımı' }),
  kolon('Ciro', 'ciroMiktar', 'Ciro', OT, { vurgu: 'ciro' }),
  kolon('Ciro', 'blokedeMiktar', 'Blokede', OT, { baslikTam: "iyzico'da bekleyen — ciroya DAHİL DEĞİL" }),
  kolon('Ciro', 'beklenenCiroHedef', 'Bek. Ciro', T, { baslikTam: 'Beklenen Ciro (hedef)' }),
  kolon('Ciro', 'yeniAnlasilanCiroMiktar', 'Anl. Ciro', T, { baslikTam: 'Bu dönem anlaşılanlardan tahsilat' }),
  kolon('Ciro', 'beklenenAnlasmaOranli', 'Bek. Anl. Ciro', T),
  kolon('Ciro', 'eskiAnlasmaCiro', 'Eski Ciro', T, { baslikTam: 'Önceki dönem anlaşmalarından tahsilat' }),
  kolon('Ciro', 'beklenenRomTahsilat', 'Bek. Eski Ciro', T),
  kolon('Sonuç', 'giderMiktar', 'Gider', OT, { vurgu: 'gider' }),
  kolon('Sonuç', 'kar', 'Kar', OT, { vurgu: 'kalin' }),
  kolon('Borç', 'subeHastaToplamBorc', 'Aktif Borç', OT),
  kolon('Borç', 'subeHastaToplamBorcOrto', 'Aktif Borç Orto', T),
  kolon('Borç', 'eskiAktifBorc', 'Eski Aktif Borç', T),
  kolon('Borç', 'eskiTahsilatOran', 'Eski Tahs. %', T, { tur: 'oran' }),
  kolon('Borç', 'romOran', 'RÖM %', T, {
    tur: 'oran',
    baslikTam: 'RÖM Tahsilat / Ay Başı Borç (orto hariç) — Tahsilat Takip ekranıyla aynı oran',
  }),
  kolon('Borç', 'yeniTahsilatOran', 'Yeni Tahs. %', T, { tur: 'oran' }),
  kolon('İmplant', 'takilanImplantAdet', 'Takılan', A, { tur: 'sayi', baslikTam: 'Takılan implant adedi' }),
  kolon('İmplant', 'implantBaglamaAdet', 'Bağlanan', A, { tur: 'sayi', baslikTam: 'Bağlanan implant adedi' }),
]

/**
 * Gives null both for the breakdown column and for a field the row lacks, so callers have a single
 * empty case besides zero.
 */
const degeri = (satir: SubeOzetSatir, { alan }: Pick<Kolon, 'alan'>) =>
  alan === 'detay' ? null : (satir[alan] ?? null)

const VURGULAR = { kalin: 'font-bold', ciro: 'font-bold text-success', gider: 'text-error' }
/**
 * Left out, tur means an amount, which goes to the right so that digits line up; counts and rates
 * are centred.
 */
export const hiza = ({ tur }: Kolon) => (tur === 'detay' ? 'text-left' : tur ? 'text-center' : 'text-right')
export const kolonSinifi = (kolon: Kolon) => [hiza(kolon), kolon.vurgu && VURGULAR[kolon.vurgu]]

/** The columns of a view, and those of them that would be empty in every line. */
export function gorunumKolonlari(gorunum: Gorunum, { satirlar, toplam }: Pick<SubeOzet, 'satirlar' | 'toplam'>) {
  // The full view hides nothing, so its list of empty columns stays empty. In the others a column
  // is empty when each row, and the total if there is one, holds zero or nothing. The breakdown is
  // exempt, since degeri gives null for it every time. The check for at least one row matters
  // because every() is true of an empty list: without it, a result with neither rows nor total
  // would lose its other columns.
  if (gorunum === 'tumu') return { gorunen: KOLONLAR, bos: [] }
  const satirlari = toplam ? [...satirlar, toplam] : satirlar
  const bosMu = (k: Kolon) => k.tur !== 'detay' && satirlar.length > 0 && satirlari.every((s) => !degeri(s, k))
  const kolonlar = KOLONLAR.filter((k) => k.gor.includes(gorunum))
  return { gorunen: kolonlar.filter((k) => !bosMu(k)), bos: kolonlar.filter(bosMu) }
}

/** An amount that is nothing reads as a dash, a count as it came. */
export function hucreMetni(satir: SubeOzetSatir, kolon: Kolon, kisa: boolean): string {
  // The kind is settled before the amount rule applies, so a count of 0 stays "0" while an amount
  // of 0 becomes a dash. In short form 20,900,000 reads "20,9 M", but 9999 is still written out as
  // "9.999".
  const deger = degeri(satir, kolon)
  if (kolon.tur === 'oran') return yuzdeOndalik(deger)
  if (kolon.tur === 'sayi') return String(deger ?? '')
  return sayi(deger) ? (kisa ? buyukSayi(deger) : tamSayi(deger)) : '—'
}
/**
 * Pairs of label and row field. The const assertion keeps the field names literal, so they can
 * index a row with type checking.
 */
export const KIRILIM = [
  ['Tedavi', 'onayTedaviMiktar'],
  ['İmplant', 'onayImplantMiktar'],
  ['Orto', 'onayOrtoMiktar'],
] as const
