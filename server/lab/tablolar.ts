import type { HastaOlcuSatiri } from '../../src/lab/types'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'

export interface OlcuKaydi extends HastaOlcuSatiri {
  hastaId: number
}

export function labTablolari() {
  return { olculer: [] as OlcuKaydi[] }
}

/** Patients with prosthetic work have lab orders. */
export function labDemo(depo: Depo, r: Rastgele) {
  const asamalar = ['A', 'B', 'C', 'FR', 'D', 'KK', 'F', 'G', 'O', 'R1', 'R2']
  const turler = new Map(depo.tedaviTurler.filter((t) => t.labaGonderilebilir).map((t) => [t.id, t.ad]))
  const protezler = depo.tedaviler.filter((t) => turler.has(t.tedaviTurId))
  for (const hastaId of new Set(protezler.map((t) => t.hastaId))) {
    const uyeler = protezler.filter((t) => t.hastaId === hastaId)
    depo.olculer.push({
      id: depo.yeniId(),
      hastaId,
      islemTipAd: turler.get(uyeler[0].tedaviTurId)!,
      uyeAdet: uyeler.length,
      durum: r.sec(asamalar),
    })
  }
}
