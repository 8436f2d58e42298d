/*
 * Finds repeated orders and sums approved work by branch, in both cases by grouping the rows first
 * and then working on each group.
 */
import { sayi } from '../../../shared/bicim'
import { grupla, sirala, topla } from '../../../shared/liste/liste'
import { gunMetni } from '../../../shared/tarih'
import type { OlcuListeSatiri } from '../../types'
import { onayliUyeler, subeEtiketi, uyeSayisi } from '../satir'

/** Orders that were sent more than once: of those that are alike, all but the latest. */
export function mukerrerler(satirlar: readonly OlcuListeSatiri[]): OlcuListeSatiri[] {
  // A JSON array keeps the fields apart, so that two neighbouring names can't run together into
  // the same key.
  const gruplar = grupla(satirlar, (s) =>
    JSON.stringify([s.doktorAdSoyad || '', s.hastaAdSoyad || '', s.islemTipAd || '', s.durum, uyeSayisi(s)]),
  )
  return [...gruplar.values()].flatMap((grup) => {
    // Sorted by number first and by day second: orders of one day keep the higher number in front,
    // which needs a stable sort. A group of one yields nothing.
    const yeniler = sirala(grup, (s) => s.id, 'azalan')
    return sirala(yeniler, (s) => gunMetni(s.tarih), 'azalan').slice(1)
  })
}

export interface SubeOzetSatiri {
  id: number
  sube: string
  provaAdet: number
  provaUcret: number
  bitimAdet: number
  bitimUcret: number
  toplam: number
}
/** What each branch has approved: try-ins, and all the rest as final work. */
export const subeOzeti = (satirlar: readonly OlcuListeSatiri[]): SubeOzetSatiri[] =>
  [...grupla(satirlar, subeEtiketi)].map(([sube, olculer], id) => {
    const uyeler = olculer.flatMap(onayliUyeler)
    const provalar = uyeler.filter((uye) => uye.islemTip === 1)
    // Final work is the total less the try-ins, 1750 − 350 = 1400, so the parts add up.
    const toplam = topla(uyeler, (uye) => sayi(uye.ucret))
    const provaUcret = topla(provalar, (uye) => sayi(uye.ucret))
    return {
      id,
      sube,
      provaAdet: provalar.length,
      provaUcret,
      bitimAdet: uyeler.length - provalar.length,
      bitimUcret: toplam - provaUcret,
      toplam,
    }
  })
