/*
 * Turns the texts typed or chosen in the filter boxes into conditions on orders and keeps the rows
 * that meet them all. Each entry of the table takes the text first and returns a test for one row;
 * suz builds these tests once per call and then runs them over the rows.
 */
import { sayi } from '../../shared/bicim'
import { aramaMetni } from '../../shared/metin'
import type { OlcuListeSatiri } from '../types'
import { eskiOlcuSayisi, onayliUcret, onayliUyeler } from './satir'

type Kosul = (satir: OlcuListeSatiri) => boolean

const metinde =
  (metin: (satir: OlcuListeSatiri) => unknown) =>
  (aranan: string): Kosul => {
    // Prepared once for all rows, and in the same way as the row's text, so that both sides
    // compare alike.
    const parca = aramaMetni(aranan)
    return (satir) => aramaMetni(metin(satir)).includes(parca)
  }
const enAz =
  (deger: (satir: OlcuListeSatiri) => number) =>
  (sinir: string): Kosul =>
  (satir) =>
    deger(satir) >= sayi(sinir)

/** The filters below the column titles; an empty one lets every order through. */
const SUZGECLER = {
  takipNo: metinde((s) => s.id),
  doktor: metinde((s) => s.doktorAdSoyad),
  hasta: metinde((s) => s.hastaAdSoyad),
  islemTip: metinde((s) => s.islemTipAd),
  renk: metinde((s) => s.renk),
  tasarimci: metinde((s) => s.atananTasarimciAdSoyad),
  /** No screws recorded counts as none. */
  vida: (adet) => (s) => sayi(s.multiUnitVidaAdet) === Number(adet),
  uyeDurum: (secim) => (s) => {
    const onayli = onayliUyeler(s).length
    if (secim === 'NONE') return !onayli
    // Any choice but 'NONE' and 'O' means partly approved: with 2 of 3 approved, 'O' fails and the
    // other passes; with 3 of 3 it is the reverse. The check for more than 0 keeps out orders
    // without members, where 0 would equal 0.
    return onayli > 0 && (onayli === s.uyeList.length) === (secim === 'O')
  },
  takildi: (secim) => (s) => !!s.takildi === (secim === '1'),
  /** Without a kind an order is a new one. */
  tip: (tip) => (s) => sayi(s.tip) === Number(tip),
  onayUyeMin: enAz((s) => onayliUyeler(s).length),
  onayUcretMin: enAz(onayliUcret),
  eskiMin: enAz(eskiOlcuSayisi),
} as const satisfies Record<string, (aranan: string) => Kosul>
export type SuzgecAlani = keyof typeof SUZGECLER
export type Suzgec = Record<SuzgecAlani, string>

export const bosSuzgec = () => Object.fromEntries(Object.keys(SUZGECLER).map((alan) => [alan, ''])) as Suzgec

/** Only filters whose box is on the screen act. */
export function suz(satirlar: readonly OlcuListeSatiri[], suzgec: Suzgec, alanlar: readonly SuzgecAlani[]) {
  // Blank texts must be dropped before a test is built: Number('') is 0, so an empty screw filter
  // would keep only orders without screws.
  const kosullar = alanlar.filter((alan) => suzgec[alan].trim()).map((alan) => SUZGECLER[alan](suzgec[alan]))
  return kosullar.length ? satirlar.filter((satir) => kosullar.every((kosul) => kosul(satir))) : satirlar
}
