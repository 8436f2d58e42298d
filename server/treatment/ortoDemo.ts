/*
 * Fills the store with sample orthodontic cases by giving plans to patients of one branch who had
 * none. Three helpers add a plan with its treatments, instalments with payments, and an
 * appointment. Each returns the patient it was given, so the calls can be nested around one
 * patient. The transfers themselves go through the same hastaTasi, hastaKopyala and tasimaGeriAl
 * that the routes use, which keeps the log records consistent with the data. Only their dates are
 * set back afterwards.
 */
import { bugun, gunEkle, gunMetni } from '../../src/shared/tarih'
import type { IslemDurumu } from '../../src/treatment/types'
import type { HastaKaydi } from '../patient/tablolar'
import { yeniTaksit } from '../payments/taksitKaydi'
import type { Depo } from '../store'
import { hastaKopyala, hastaTasi, tasimaGeriAl } from './ortoTasimaKaydi'
import { demoKalemleri, type Kalem } from './planDemo'
import { tedavileriOlustur, yeniPlan } from './planKaydi'
import type { PlanKaydi } from './tablolar'

const ORTO_HEKIMI = 32
const BASKA_HEKIM = 11
const KAYNAK = 1
const HEDEF = 3

/** Orthodontic patients of branch 1 in every state that moving them knows; made of patients who had no plan yet. */
export function ortoDemo(depo: Depo) {
  const mudurId = depo.kullanicilar.find((k) => k.kullaniciAdi === 'mudur')!.id
  // Worked out once, before any plan is added, so the plans made below don't change who is in the
  // pool.
  const bostakiler = depo.hastalar.filter(
    (h) => h.subeId === KAYNAK && h.id > 1012 && !depo.planlar.some((p) => p.hastaId === h.id),
  )
  // Takes the patient out of the pool, so no two cases share one. The cases below use seven
  // patients, and the pool must hold at least that many.
  const siradaki = () => bostakiler.pop()!

  // Without ilerleme only the plan is stored, with no treatments.
  function planli(hasta: HastaKaydi, kalemler: Kalem[], onayGunu: number, ilerleme = '') {
    const tarih = new Date(Date.now() - onayGunu * 864e5).toISOString()
    const plan: PlanKaydi = {
      ...yeniPlan(),
      id: depo.yeniId(),
      hastaId: hasta.id,
      tarih,
      doktorId: ORTO_HEKIMI,
      aciklama: 'Çapraşıklık ileri derecede, çekimsiz tedavi planlandı.',
      detayList: demoKalemleri(depo, KAYNAK, kalemler),
    }
    depo.planlar.push(plan)
    if (!ilerleme) return hasta
    tedavileriOlustur(depo, plan, tarih)
    depo.tedaviler
      .filter((t) => t.planId === plan.id)
      .forEach((tedavi, i) => {
        // Letter i goes to treatment i, and a treatment beyond the end of the text gets 'A'. With
        // 'BA' the first is 'B' and the second 'A'. Every state but 'A' also gets an operation
        // record linked to the treatment.
        tedavi.islemDurum = (ilerleme[i] ?? 'A') as IslemDurumu
        if (tedavi.islemDurum === 'A') return
        const islemTurId = depo.tedaviTurIslemler.find((b) => b.tedaviTurId === tedavi.tedaviTurId)!.doktorIslemTurId
        const ortak = { id: depo.yeniId(), hastaId: hasta.id, doktorId: tedavi.doktorId, aciklama: '' }
        depo.islemler.push({ ...ortak, tarih: gunMetni(tarih), islemTurId, tedaviIdler: [tedavi.id] })
      })
    return hasta
  }
  /** Monthly instalments from the approval on, of which the first ones are paid. */
  function odeyen(hasta: HastaKaydi, onayGunu: number, taksit: number, odenen: number, tedaviTip: 2 | 3 = 3) {
    const ilk = gunEkle(bugun(), -onayGunu)
    for (let i = 0; i < 5; i++) {
      // All five instalments are made, and only the payment is skipped for the later ones. With
      // onayGunu 75 and odenen 2 they fall due 75, 45 and 15 days ago and in 15 and 45 days; the
      // first two are paid and the third is overdue.
      const satir = yeniTaksit(depo, { hastaId: hasta.id, tarih: gunEkle(ilk, i * 30), miktar: taksit })
      if (i >= odenen) continue
      depo.odemeler.push({
        id: depo.yeniId(),
        hastaId: hasta.id,
        odemeTarihi: satir.tarih,
        doktorId: ORTO_HEKIMI,
        miktar: taksit,
        kesintiMiktar: 0,
        odemeTurId: 1,
        tedaviTip,
        taksitSayisi: null,
        aciklama: '',
        odemePlaniDetayId: satir.id,
        blokajda: false,
        blokeCozulmeTarihi: null,
      })
    }
    return hasta
  }
  function randevulu(hasta: HastaKaydi, gun: number, doktorId = ORTO_HEKIMI) {
    depo.randevular.push({
      id: depo.yeniId(),
      subeId: KAYNAK,
      hastaId: hasta.id,
      doktorId,
      randevuTipi: 'KONTROL',
      baslamaTarih: `${gunEkle(bugun(), gun)} 18:00:00`,
      bitisTarih: `${gunEkle(bugun(), gun)} 18:30:00`,
      aciklama: 'Aylık tel kontrolü',
      durum: gun < 0 ? 'R' : 'B',
      createdBy: mudurId,
    })
    return hasta
  }
  const ORTO: Kalem[] = [['Metal Braket', 'UST ALT']]
  const KARMA: Kalem[] = [...ORTO, ['Kompozit Dolgu', '16 26']]
  const gunOnceki = (gun: number) => `${gunEkle(bugun(), -gun)} 11:20:00`

  // Orthodontics only: with visits to come; a namesake at the target; one who came back.
  randevulu(randevulu(odeyen(planli(siradaki(), ORTO, 75, 'BB'), 75, 16000, 2), -20), 10)
  const adas = depo.hastalar.find((h) => h.subeId === HEDEF)!
  // Takes over the name of a patient at the target branch, so that the candidate list reports a
  // possible double record.
  Object.assign(planli(siradaki(), [['Şeffaf Plak', 'UST ALT']], 20, 'AA'), { ad: adas.ad, soyad: adas.soyad })
  const donen = odeyen(planli(siradaki(), ORTO, 50, 'BA'), 50, 19200, 1)
  hastaTasi(depo, donen, HEDEF, mudurId)
  tasimaGeriAl(depo, depo.ortoTasimalar.at(-1)!, mudurId)
  // Both calls stamp the current time, so the dates are replaced only once the move has been taken
  // back. The newest record is the last one, because records are appended.
  Object.assign(depo.ortoTasimalar.at(-1)!, { tasimaTarih: gunOnceki(12), geriAlmaTarih: gunOnceki(9) })

  // Both kinds: visits to two doctors; money that was all entered for the other treatments.
  randevulu(randevulu(odeyen(planli(siradaki(), KARMA, 60, 'BBC'), 60, 20600, 2), 6), 3, BASKA_HEKIM)
  // The single payment of 7000 is booked under kind 2 while the orthodontic lines are owed, which
  // is the mismatch that yanlisTipte reports.
  odeyen(planli(siradaki(), KARMA, 40, 'BA'), 40, 7000, 1, 2)

  // Moved for good; copied, with a new mixed plan at the first branch since.
  hastaTasi(depo, planli(siradaki(), ORTO, 30, 'AA'), HEDEF, mudurId)
  depo.ortoTasimalar.at(-1)!.tasimaTarih = gunOnceki(5)
  const kopyalanan = randevulu(odeyen(planli(siradaki(), KARMA, 90, 'BBCC'), 90, 20600, 2), 14)
  hastaKopyala(depo, kopyalanan, HEDEF, mudurId)
  depo.ortoTasimalar.at(-1)!.tasimaTarih = gunOnceki(3)
  // Added after the copy, so the transfer record knows nothing of this plan.
  planli(kopyalanan, [['Pekiştirme Plağı', 'ALT']], 1)
}
