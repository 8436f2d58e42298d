/*
 * Fills the store with demo data for the patients already in it, so patients, doctors and users
 * must be there first. Who gets what follows from the patient's position and id, not from chance,
 * and dates are mostly counted back from today, so the demo looks alike whenever it is started.
 */
import type { HastaNotTipi } from '../../src/patient/types'
import { bugun, gunEkle, simdiMetni } from '../../src/shared/tarih'
import type { Depo } from '../store'
import { demoFilm } from './demoFilm'
import { surecKaydet } from './surec'

const NOTLAR: [tip: HastaNotTipi, gunOnce: number, note: string][] = [
  [1, 2, 'Kan sulandırıcı kullanıyor, cerrahiden önce hekimi aranacak.'],
  [2, 9, 'Üst çene için önce diş eti tedavisi tamamlanacak.'],
  [3, 12, 'Taksitleri her ayın 15’inden sonra ödemek istiyor.'],
  [4, 20, 'Yalnızca öğleden sonra gelebiliyor.'],
  [5, 31, 'Kızı da muayene olmak istiyor.'],
  [6, 34, 'Önce alt çene, yazdan sonra üst çene yapılacak.'],
]

/** What the card's first tab and its photos show: registrations, owners, private notes, films. */
export function kartDemo(depo: Depo) {
  // Null when the demo has no such user.
  const kullaniciId = (ad: string) => depo.kullanicilar.find((k) => k.kullaniciAdi === ad)?.id ?? null
  const mudur = kullaniciId('mudur')
  const sekreter = kullaniciId('sekreter')
  const crm = kullaniciId('dijital_user')

  depo.hastalar.forEach((hasta, i) => {
    const hekimler = depo.doktorlar.filter((d) => d.subeIdler.includes(hasta.subeId))
    // Deals the patients out among the doctors of their branch. Every branch with a patient needs
    // a doctor, or this line fails.
    hasta.muayeneDoktorId = hekimler[i % hekimler.length].id
    if (i % 4 === 1) hasta.sorumluId = crm
    // Patients 2, 7, 12 and so on, counted from 0; the first of them gets 05325550102.
    if (i % 5 === 2) hasta.acilDurumKisiTel = `0532${String(5550100 + i)}`
    // Spreads the times between 09:00 and 17:59. Position 10 gives 10:10:00. The zeros in front
    // matter, because the times are compared as text below.
    const kayitAni = `${hasta.tarih} ${String(9 + (i % 9)).padStart(2, '0')}:${String((i * 7) % 60).padStart(2, '0')}:00`
    surecKaydet(depo, {
      hastaId: hasta.id,
      olay: 'KAYIT',
      // Whoever registered today did so before now.
      tarih: kayitAni < simdiMetni() ? kayitAni : simdiMetni(),
      aktorId: hasta.subeId === 1 ? sekreter : mudur,
      doktorId: hasta.muayeneDoktorId,
    })
    // The third patient of each branch has every kind of note, others one or none.
    const no = hasta.id % 1000
    for (const [tip, gunOnce, note] of no === 3 ? NOTLAR : no % 6 === 0 ? [NOTLAR[no % NOTLAR.length]] : [])
      depo.hastaNotlari.push({ id: depo.yeniId(), hastaId: hasta.id, tip, tarih: gunEkle(bugun(), -gunOnce), note })

    // The third patient gets three films, taken 30, 18 and 6 days ago; every fifth gets one.
    for (let n = 0; n < (no === 3 ? 3 : no % 5 === 0 ? 1 : 0); n++) {
      const id = depo.yeniId()
      const ad = n ? `kontrol ${n}.png` : 'panoramik.png'
      depo.fotolar.push({
        id,
        hastaId: hasta.id,
        path: `${hasta.id}/${id}/${ad}`,
        ad,
        createDate: `${gunEkle(bugun(), -30 + n * 12)} 11:${20 + n}:00`,
        createdById: (hasta.subeId === 1 ? sekreter : mudur) ?? 0,
        tur: 'image/png',
        // Each film is drawn only when opened. `n` belongs to its own round of the loop, so the
        // three films get 3, 7 and 11.
        icerik: () => demoFilm(3 + n * 4),
      })
    }
  })
}
