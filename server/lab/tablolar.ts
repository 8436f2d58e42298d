import type { HastaOlcuSatiri } from '../../src/lab/types'
import { bugun, gunEkle } from '../../src/shared/tarih'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'

export interface OlcuKaydi extends Pick<HastaOlcuSatiri, 'id' | 'islemTipAd' | 'uyeAdet' | 'durum'> {
  hastaId: number
  /** The day on which the clinic fitted the finished work. */
  takildiTarih: string | null
}

/** The laboratory's work has come back: it is judged, or approved. */
export const KLINIKTE = ['G', 'O']

export function labTablolari() {
  return { olculer: [] as OlcuKaydi[] }
}

/** Patients with prosthetic work have lab orders. */
export function labDemo(depo: Depo, r: Rastgele) {
  const asamalar = ['A', 'B', 'C', 'FR', 'D', 'KK', 'F', 'G', 'O', 'R1', 'R2'] as const
  const turler = new Map(depo.tedaviTurler.filter((t) => t.labaGonderilebilir).map((t) => [t.id, t.ad]))
  const protezler = depo.tedaviler.filter((t) => turler.has(t.tedaviTurId))
  let gelen = 0
  for (const hastaId of new Set(protezler.map((t) => t.hastaId))) {
    const uyeler = protezler.filter((t) => t.hastaId === hastaId)
    const durum = r.sec(asamalar)
    depo.olculer.push({
      id: depo.yeniId(),
      hastaId,
      islemTipAd: turler.get(uyeler[0].tedaviTurId)!,
      uyeAdet: uyeler.length,
      durum,
      // Of what has come back to the clinic every third piece still waits for the patient.
      takildiTarih: KLINIKTE.includes(durum) && ++gelen % 3 ? gunEkle(bugun(), -gelen) : null,
    })
  }
}
