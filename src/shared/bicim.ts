/** Every figure a screen shows is written by one of these functions. */

export const sayi = (deger: unknown): number => {
  const n = typeof deger === 'number' ? deger : deger == null || deger === '' ? 0 : Number(deger)
  return Number.isFinite(n) ? n : 0
}
const bosMu = (deger: unknown) => deger == null || deger === '' || !Number.isFinite(Number(deger))

/**
 * Whole lira; a half goes up, towards plus infinity, also one that a sum's dust of binary fractions left just below. The
 * sum with 0 turns -0 into 0.
 */
export const yuvarla = (deger: unknown) => Math.floor(Number((sayi(deger) + 0.5).toFixed(6))) + 0

/** Sums of lira and kuruş carry no dust of binary fractions on. */
export const kurusa = (tutar: number) => Math.round(tutar * 100) / 100

const bicimler = new Map<string, Intl.NumberFormat>()
function rakamla(deger: number, enAz: number, enCok: number) {
  const anahtar = `${enAz}/${enCok}`
  let bicim = bicimler.get(anahtar)
  if (!bicim) {
    bicim = new Intl.NumberFormat('tr-TR', { minimumFractionDigits: enAz, maximumFractionDigits: enCok })
    bicimler.set(anahtar, bicim)
  }
  return eksiSifirsiz(bicim.format(deger))
}
const eksiSifirsiz = (metin: string) => (/^-[0.,]*$/.test(metin) ? metin.slice(1) : metin)

/** 1.234 */
export const tamSayi = (deger: unknown, bos = '0') => (bosMu(deger) ? bos : rakamla(yuvarla(deger), 0, 0))
/** 1.234 ₺ */
export const para = (deger: unknown, bos = '0 ₺') => (bosMu(deger) ? bos : `${tamSayi(deger)} ₺`)
/** 1.234₺, and a dash for nothing or zero: the pocket app's narrow rows */
export const paraKisa = (deger: unknown) => (sayi(deger) ? `${tamSayi(deger)}₺` : '—')
/** 1.234 TL */
export const paraTl = (deger: unknown, bos = '0 TL') => (bosMu(deger) ? bos : `${tamSayi(deger)} TL`)
/** ₺1.234 */
export const paraOnde = (deger: unknown, bos = '₺0') => (bosMu(deger) ? bos : isaretOnde(tamSayi(deger)))
/** ₺1.234 for whole amounts, ₺1.234,5 otherwise */
export const paraKuruslu = (deger: unknown, bos = '₺0') =>
  bosMu(deger) ? bos : isaretOnde(rakamla(Number(deger), 0, 2))
/** ₺1.234,125: an amount with whatever decimals it carries, up to three */
export const paraOndeUcHane = (deger: unknown, bos = '₺0') =>
  bosMu(deger) ? bos : isaretOnde(rakamla(Number(deger), 0, 3))
/** ₺1.234,50 */
export const paraIkiHane = (deger: unknown, bos = '₺0,00') =>
  bosMu(deger) ? bos : isaretOnde(rakamla(Number(deger), 2, 2))
/** 1.234,50 ₺ */
export const paraKurus = (deger: unknown, bos = '—') => (bosMu(deger) ? bos : `${rakamla(Number(deger), 2, 2)} ₺`)
/** 1.234,125 ₺: prices that carry up to three decimals */
export const paraUcHane = (deger: unknown, bos = '—') => (bosMu(deger) ? bos : `${rakamla(Number(deger), 0, 3)} ₺`)
/** 1.5K, 2K and 750: amounts in chips, badges and calendar cells */
export function paraBinlik(deger: unknown, bos = '—') {
  if (bosMu(deger)) return bos
  const lira = yuvarla(deger)
  return Math.abs(sayi(deger)) < 1000 ? String(lira) : `${noktali(lira / 1000, lira % 1000 ? 1 : 0)}K`
}
/** 1,3M ₺, 46K ₺ and 9.999 ₺: targets */
export const paraHedef = (deger: unknown, bos = '0 ₺') => (bosMu(deger) ? bos : `${kisalt(deger, 'M', 'K', String)} ₺`)
/** 20,9 M, 46 B and 9.999: wide tables of large figures */
export const buyukSayi = (deger: unknown, bos = '0') => (bosMu(deger) ? bos : kisalt(deger, ' M', ' B'))
function kisalt(deger: unknown, milyon: string, bin: string, binlik: (tam: number) => string = tamSayi) {
  const tam = yuvarla(deger)
  if (Math.abs(tam) >= 1_000_000) return rakamla(tam / 1_000_000, 1, 1) + milyon
  return Math.abs(tam) >= 10_000 ? binlik(yuvarla(tam / 1000)) + bin : tamSayi(tam)
}
const isaretOnde = (metin: string) => (metin.startsWith('-') ? `-₺${metin.slice(1)}` : `₺${metin}`)

/** 12,5 */
export const ondalik = (deger: unknown, hane = 1, bos = '0') => (bosMu(deger) ? bos : rakamla(Number(deger), 0, hane))
/** 12,50: lengths of days that are compared below each other */
export const ikiHane = (deger: unknown, bos = '—') => (bosMu(deger) ? bos : rakamla(Number(deger), 2, 2))
/** 12.5 with as many decimals as asked for, behind a point: averages and rates */
export const noktaliSayi = (deger: unknown, hane = 1, bos = '—') => (bosMu(deger) ? bos : noktali(Number(deger), hane))
const noktali = (deger: number, hane: number) => eksiSifirsiz(deger.toFixed(hane))
/** %63 of a share between 0 and 1 */
export const oran = (deger: unknown, bos = '—') => (bosMu(deger) ? bos : `%${yuvarla(Number(deger) * 100)}`)
/** %45 of a share between 0 and 100 */
export const yuzde = (deger: unknown, bos = '—') => (bosMu(deger) ? bos : `%${yuvarla(deger)}`)
/** %45.3 of a share between 0 and 100 */
export const yuzdeOndalik = (deger: unknown, bos = '—') => (bosMu(deger) ? bos : `%${noktaliSayi(deger)}`)
/** 1:05:09 or 5:09 of a length in seconds */
export function sure(saniye: unknown, bos = '—') {
  if (bosMu(saniye)) return bos
  const toplam = Math.max(0, Math.round(Number(saniye)))
  const iki = (n: number) => String(n).padStart(2, '0')
  const saat = Math.floor(toplam / 3600)
  const dakika = Math.floor((toplam % 3600) / 60)
  return saat ? `${saat}:${iki(dakika)}:${iki(toplam % 60)}` : `${dakika}:${iki(toplam % 60)}`
}
/** 05321234567 and 905321234567 → 0532 123 45 67; anything else as it stands */
export const telefonGoster = (deger: unknown, bos = '') => {
  const metin = String(deger ?? '')
  return metin ? metin.replace(/^(?:\+?90|0)(\d{3})(\d{3})(\d{2})(\d{2})$/, '0$1 $2 $3 $4') : bos
}

/** A missing value reads as a dash. */
export const cizgili = (deger: unknown) => String(deger || '—')
