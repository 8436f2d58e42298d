/*
 * Fills the store with made-up visits for treatments that are past 'A', so it has to run after the
 * treatments exist. Treatments of the same plan, type and state share their visits.
 */
import { grupla } from '../../src/shared/liste/liste'
import { bugun, gunEkle, gunMetni } from '../../src/shared/tarih'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'

const ACIKLAMALAR = [
  'Hasta hassasiyet bildirdi, 1 hafta sonra kontrol.',
  'Anestezi: 1 ampul artikain.',
  'Renk A2 seçildi.',
  'Gece plağı önerildi.',
]

/** Visits for every treatment that has begun: the finished ones had all their operations, the others only the first. */
export function seansDemo(depo: Depo, r: Rastgele) {
  const baslayanlar = depo.tedaviler.filter((t) => t.islemDurum !== 'A')
  for (const tedaviler of grupla(baslayanlar, (t) => `${t.planId}/${t.tedaviTurId}/${t.islemDurum}`).values()) {
    const [ilk] = tedaviler
    const bitti = ilk.islemDurum === 'C'
    const islemler = depo.tedaviTurIslemler.filter((i) => i.tedaviTurId === ilk.tedaviTurId)
    let tarih = gunMetni(ilk.createDate)
    for (const { doktorIslemTurId } of bitti ? islemler : islemler.slice(0, 1)) {
      // Each visit falls 1 to 12 days after the last, but not beyond today: a step that would pass
      // today keeps the previous date, so several operations can share a day.
      const sonraki = gunEkle(tarih, r.arasi(1, 12))
      if (sonraki <= bugun()) tarih = sonraki
      depo.islemler.push({
        id: depo.yeniId(),
        hastaId: ilk.hastaId,
        tarih,
        islemTurId: doktorIslemTurId,
        doktorId: ilk.doktorId,
        aciklama: r.olasi(0.2) ? r.sec(ACIKLAMALAR) : '',
        tedaviIdler: tedaviler.map((t) => t.id),
      })
    }
    // By now tarih is the day of the last visit.
    if (bitti) for (const tedavi of tedaviler) tedavi.bitisTarihi = tarih
  }
}
