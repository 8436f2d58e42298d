import { acikAsama } from '../../src/lab/asama'
import { gunEkle, simdiMetni } from '../../src/shared/tarih'
import type { Depo } from '../store'

/** The reports have something of today to tell, and an order that nobody has touched for a week. */
export function labRaporDemo(depo: Depo) {
  for (const { durum, asamalar } of depo.olculer) {
    const son = asamalar.at(-1)
    if (durum === 'E' && son?.durum === 'E' && !acikAsama(asamalar)) son.tarih = simdiMetni()
  }
  const geri = (an: string) => gunEkle(an, -6) + an.slice(10)
  for (const olcu of depo.olculer.filter((o) => o.durum === 'C1')) {
    olcu.tarih = geri(olcu.tarih)
    for (const asama of olcu.asamalar) {
      asama.baslamaTarih &&= geri(asama.baslamaTarih)
      asama.tarih &&= geri(asama.tarih)
    }
  }
}
