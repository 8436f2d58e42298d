/*
 * Judges branch figures in two independent ways. farklar sets one period against another, measure
 * by measure, and yields ready texts; notu grades a single rate of one row against two thresholds.
 * Both are driven by tables whose entries name the row field to read, so a measure is added there
 * and not in the functions.
 */
import { sayi, yuvarla } from '../../shared/bicim'
import type { Ton } from '../../shared/renk'
import type { SubeOzetSatir } from '../types'

/**
 * artisKotu turns the verdict round: a rise in debt is bad, a rise in the others good.
 */
const OLCUTLER: readonly { alan: keyof SubeOzetSatir; ad: string; artisKotu?: true }[] = [
  { alan: 'ciroMiktar', ad: 'Ciro' },
  { alan: 'anlasmaMiktar', ad: 'Anlaşma' },
  { alan: 'kar', ad: 'Kar' },
  { alan: 'subeHastaToplamBorc', ad: 'Borç', artisKotu: true },
]
interface Fark {
  ad: string
  metin: string
  iyiMi?: boolean
}

/** How far the main period lies above or below another. What was nothing in both is left out. */
export function farklar(ana: SubeOzetSatir, kiyas: SubeOzetSatir): Fark[] {
  return OLCUTLER.flatMap(({ alan, ad, artisKotu }) => {
    // A period without a figure counts as zero here. With nothing to divide by, a percentage
    // cannot be given, hence the dash below.
    const [m, k] = [sayi(ana[alan]), sayi(kiyas[alan])]
    if (!m && !k) return []
    if (!k) return [{ ad, metin: '%—' }]
    // The absolute divisor keeps the sign right for a negative base: 50 against -100 gives 150 /
    // 100, a rise of 150 %, where dividing by -100 would show a fall.
    const fark = ((m - k) / Math.abs(k)) * 100
    const buyukluk = `%${yuvarla(Math.abs(fark))}`
    if (Math.abs(fark) < 0.5) return [{ ad, metin: `= ${buyukluk}` }]
    return [{ ad, metin: `${fark > 0 ? '▲' : '▼'} ${buyukluk}`, iyiMi: fark > 0 !== !!artisKotu }]
  })
}

interface Olcut {
  ad: string
  alan: keyof SubeOzetSatir
  /** The value is a share of 1. */
  kat?: boolean
  yuksek: number
  ideal: number
}
/**
 * Targets share the thresholds 100 and 90. kat is switched off for a rate that already arrives in
 * percent, which would otherwise be multiplied twice.
 */
const hedefli = (ad: string, alan: keyof SubeOzetSatir, kat = true): Olcut => ({
  ad,
  alan,
  kat,
  yuksek: 100,
  ideal: 90,
})
export const ANALIZ_OLCUTLERI: readonly Olcut[] = [
  hedefli('İçeri Giren', 'iceriGirenOran'),
  hedefli('Anlaşma Miktarı', 'beklenenAnlasmaOran'),
  { ad: 'Kabul Oranı', alan: 'anlasmaOran', yuksek: 60, ideal: 40 },
  hedefli('Ciro', 'ciroOran'),
  hedefli('Aktif Borç', 'aktifBorcOran'),
  hedefli('Anlaşma Ciro', 'beklenenAnlasmaCiroOran', false),
  hedefli('RÖM Ciro', 'romCiroOran'),
  { ad: 'Eski Tahsilat Oran', alan: 'eskiTahsilatOran', yuksek: 40, ideal: 30 },
  { ad: 'Yeni Tahsilat Oran', alan: 'yeniTahsilatOran', yuksek: 40, ideal: 30 },
]
export const esikMetni = ({ yuksek, ideal }: Olcut) => `Yüksek >${yuksek} · İdeal >${ideal} · Düşük <${ideal}`

export function notu(
  satir: SubeOzetSatir,
  { alan, kat, yuksek, ideal }: Olcut,
): { ad: string; ton?: Ton; yuzde: string } {
  const ham = satir[alan]
  if (typeof ham !== 'number' || !Number.isFinite(ham)) return { ad: 'Veri yok', yuzde: '—' }
  // The grade is taken from the unrounded value: with an ideal of 30, 29.9 is shown as 30 and
  // still graded low.
  const deger = kat ? ham * 100 : ham
  const yuzde = String(yuvarla(deger))
  if (deger >= yuksek) return { ad: 'Yüksek', ton: 'success', yuzde }
  return deger >= ideal ? { ad: 'İdeal', ton: 'info', yuzde } : { ad: 'Düşük', ton: 'error', yuzde }
}
