/*
 * Collects the patients to think of in the morning into four lists: overdue instalments,
 * instalments due today, plans still undecided, and approved plans with no appointment ahead.
 * sabahListeleri walks the patients once and asks about each through a store of that patient's
 * own, so one patient can land on several lists. The lists fill in patient order and are sorted by
 * amount at the end.
 */
import type { BrifingHasta, BrifingListeAnahtari } from '../../src/management/brifing/types'
import { acikMi, alinacak } from '../../src/payments/taksit/taksit'
import { paraTopla } from '../../src/shared/liste/liste'
import { bugun, gunFarki, simdiMetni, tarihGoster } from '../../src/shared/tarih'
import { planGunu } from '../crm/sayim'
import { hastaDepolari } from '../patient/dizin'
import { tedaviSureci } from '../patient/hasta'
import type { HastaKaydi } from '../patient/tablolar'
import { hastaTaksitleri } from '../payments/taksitKaydi'
import type { Depo } from '../store'
import { onayliPlan, planinDurumu, planKalemleri } from '../treatment/planKaydi'

/** A patient on one of the morning's lists. */
interface ListeHastasi extends BrifingHasta {
  subeId: number
  /**
   * What the amount means depends on the list: open instalments on gecikenler and bugunVadesi,
   * fees of the undecided plans' items on kesinlesmemisler, fees of the treatments on
   * randevusuzlar.
   */
  tutar: number
  /** Since when money is overdue. */
  gun: number
}
export type HastaListeleri = Record<BrifingListeAnahtari, ListeHastasi[]>

function taksitleri(depo: Depo, hasta: HastaKaydi) {
  const acik = hastaTaksitleri(depo, hasta.id).filter((t) => acikMi(t) && alinacak(t) > 0)
  // Days are year-first text, so < compares them in calendar order. An instalment due today is not
  // yet overdue.
  const [geciken, bugunku] = [acik.filter((t) => t.tarih < bugun()), acik.filter((t) => t.tarih === bugun())]
  // The leading 0 covers the case with nothing overdue, where Math.max would give -Infinity.
  // Instalments 3 and 10 days late give 10.
  const gun = Math.max(0, ...geciken.map((t) => gunFarki(t.tarih, bugun())!))
  return { geciken: paraTopla(geciken, alinacak), gun, bugunku: paraTopla(bugunku, alinacak) }
}

/** Whom the branches have to think of this morning, those with most money first. */
export function sabahListeleri(depo: Depo, subeIdler: readonly number[]): HastaListeleri {
  const listeler: HastaListeleri = { gecikenler: [], kesinlesmemisler: [], randevusuzlar: [], bugunVadesi: [] }
  const subeler = new Map(depo.subeler.map((s) => [s.id, s.ad]))
  const kendiDeposu = hastaDepolari(depo)
  const simdi = simdiMetni()
  for (const hasta of depo.hastalar) {
    if (hasta.silindi || !subeIdler.includes(hasta.subeId)) continue
    const kendi = kendiDeposu(hasta.id)
    const ekle = (anahtar: BrifingListeAnahtari, tutar: number, not: string, gun = 0) =>
      listeler[anahtar].push({
        hastaId: hasta.id,
        ad: `${hasta.ad} ${hasta.soyad}`,
        subeId: hasta.subeId,
        subeAd: subeler.get(hasta.subeId)!,
        not,
        tutar,
        gun,
      })
    const { geciken, gun, bugunku } = taksitleri(kendi, hasta)
    if (geciken) ekle('gecikenler', geciken, `${gun} gündür gecikiyor`, gun)
    if (bugunku) ekle('bugunVadesi', bugunku, 'vadesi bugün')
    const kararsiz = kendi.planlar.filter((p) => planinDurumu(p) === 'K')
    if (kararsiz.length) {
      const kalemler = kararsiz.flatMap((p) => planKalemleri(depo, p))
      // sort() without a comparator orders as text, which puts the latest day last.
      const gorusme = kararsiz.map(planGunu).sort().at(-1)
      ekle(
        'kesinlesmemisler',
        paraTopla(kalemler, (k) => k.ucret),
        `son görüşme ${tarihGoster(gorusme)}`,
      )
    }
    const onayli = onayliPlan(kendi, hasta.id)
    // Compared with the present time, not just the day, so an appointment from earlier today no
    // longer counts. Neither does one of type ARAMA.
    const gelecek = kendi.randevular.some((r) => r.randevuTipi !== 'ARAMA' && r.baslamaTarih > simdi)
    if (onayli && !gelecek && tedaviSureci(kendi, hasta.id).tedaviSureciDurumu !== 1)
      ekle(
        'randevusuzlar',
        paraTopla(kendi.tedaviler, (t) => t.ucret),
        `plan onayı ${tarihGoster(onayli.onaylamaTarih)}`,
      )
  }
  for (const liste of Object.values(listeler)) liste.sort((a, b) => b.tutar - a.tutar)
  return listeler
}
