/*
 * Gives the demo store a past of about a year: patients with plans, treatments and payments, and
 * older expenses. gecmisDemo makes four patients per branch for each month in AYLAR, three who
 * agreed and one who did not. For those who agreed the order is fixed: tedavileriOlustur creates
 * the treatments, bitir finds them by plan and finishes them, and ode then pays off the debt. The
 * random choices all come from the r passed in, so an added or moved draw changes the ones after
 * it.
 */
import { kesintiOrani, kesintiTutari, odemeYolu } from '../../src/payments/odeme/komisyon'
import { kurusa } from '../../src/shared/bicim'
import { ayBasi, ayEkle, bugun, gunEkle, type Gun } from '../../src/shared/tarih'
import { yeniProtokolNo } from '../patient/kayit'
import type { HastaKaydi } from '../patient/tablolar'
import { hastaBorcu } from '../payments/borc'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { demoKalemleri, type Kalem } from '../treatment/planDemo'
import { tedavileriOlustur, yeniPlan } from '../treatment/planKaydi'

/** The other demo data begin in the last quarter. */
const AYLAR = [12, 11, 10, 9, 8, 7, 6, 5, 4, 3]
/** Since when the clinic's own demo data hold expenses. */
const GIDER_GUNU = 75

/**
 * Each inner list is one patient's whole plan, and each pair in it names a treatment and the
 * places it is for, separated by spaces.
 */
const TEDAVILER: Kalem[][] = [
  [
    ['İmplant', '36 46'],
    ['İmplant Üstü Kron', '36 46'],
  ],
  [
    ['Kanal Tedavisi', '26'],
    ['Zirkonyum Kron', '26 27'],
  ],
  [['Kompozit Dolgu', '15 16 25']],
  [
    ['Diş Çekimi', '18 28'],
    ['Total Protez', 'UST'],
  ],
]
const ORTO: Kalem[][] = [[['Şeffaf Plak', 'UST ALT']], [['Metal Braket', 'UST ALT']]]

/** An earlier patient: one who was treated and has paid everything, or one who never decided. */
function hastaYap(depo: Depo, r: Rastgele, subeId: number, sira: number, ay: number, onayli: boolean) {
  const subedekiler = depo.hastalar.filter((h) => h.subeId === subeId)
  // Branch 3 takes orthodontists, the others take doctors who are not. At least one must match,
  // because one is drawn from the result.
  const hekimler = depo.doktorlar.filter((d) => d.subeIdler.includes(subeId) && d.ortoHekim === (subeId === 3))
  // At most 27 days after the first, so the day stays inside its month even in February.
  const gun = gunEkle(ayEkle(ayBasi(), -ay), r.arasi(0, 27))
  const doktorId = r.sec(hekimler).id
  // A copy of a random patient of the branch with another one's surname; fields not listed here
  // stay as copied. The first one at branch 3 gets id 3501. sira must stay below 100, or the
  // identity and phone numbers run into those of the next branch number.
  const hasta: HastaKaydi = {
    ...r.sec(subedekiler),
    id: subeId * 1000 + 501 + sira,
    protokolNo: yeniProtokolNo(depo, subeId),
    soyad: r.sec(subedekiler).soyad,
    tckimlik: String(40000000146 + (subeId % 1000) * 100 + sira),
    telefon: `0536${String(2000000 + (subeId % 1000) * 100 + sira)}`,
    tarih: gun,
    muayeneDoktorId: doktorId,
    crmNot: '',
  }
  // The branch's newest patient stays the last one.
  depo.hastalar.splice(depo.hastalar.indexOf(subedekiler.at(-1)!), 0, hasta)

  const kalemler = subeId === 3 ? ORTO : TEDAVILER
  // With sira 0 and ay 12 the index is 12 % 4 = 0, the implant plan, and the price figure is 96 -
  // 6 = 90 before the bargain of 0, 3 or 12.
  const plan = {
    ...yeniPlan(),
    id: depo.yeniId(),
    hastaId: hasta.id,
    tarih: gun,
    doktorId,
    aciklama: '',
    // Prices rise through the year, and some patients bargain.
    detayList: demoKalemleri(
      depo,
      subeId,
      kalemler[(sira + ay) % kalemler.length],
      Math.round(96 - ay / 2) - r.sec([0, 0, 3, 12]),
    ),
  }
  depo.planlar.push(plan)
  // An undecided patient ends here, without treatments or payments.
  if (!onayli) return Object.assign(plan, { durum: 'K', onGorusmeTarih: gun, klinikTakipDurumu: 1 })
  tedavileriOlustur(depo, plan, `${gun} 12:00:00`)
  // Even the latest start, 27 days into the month three months back, plus 40 days falls before the
  // current month.
  bitir(depo, plan.id, gunEkle(gun, r.arasi(5, 40)))
  ode(depo, r, hasta, doktorId, gun)
}
function bitir(depo: Depo, planId: number, bitisTarihi: Gun) {
  for (const tedavi of depo.tedaviler.filter((t) => t.planId === planId)) {
    Object.assign(tedavi, { islemDurum: 'C', bitisTarihi })
    const { hastaId, doktorId } = tedavi
    const islemTurId = depo.tedaviTurIslemler.findLast((b) => b.tedaviTurId === tedavi.tedaviTurId)!.doktorIslemTurId
    const ortak = { id: depo.yeniId(), hastaId, doktorId, aciklama: '', tedaviIdler: [tedavi.id] }
    depo.islemler.push({ ...ortak, tarih: bitisTarihi, islemTurId })
  }
}
/** Half at once, the rest in the two months after. */
function ode(depo: Depo, r: Rastgele, hasta: HastaKaydi, doktorId: number, gun: Gun) {
  const sube = { subeId: hasta.subeId, subeTip: bul(depo.subeler, hasta.subeId)!.tip }
  // The debt is worked out once, before the first payment is stored, so kalan stays the full
  // amount for all three shares. A debt of 10000 is paid as 5000, 2500 and 2500.
  for (const { tip, kalan } of hastaBorcu(depo, hasta.id).tedaviTipKirilim)
    for (const [ay, pay] of [0.5, 0.25, 0.25].entries()) {
      const odenen = kurusa(kalan * pay)
      const tur = r.sec(depo.odemeTurler.slice(0, 4))
      const yol = odemeYolu(tur.ad, sube)
      const taksitSayisi = yol === 'taksitli' ? 3 : null
      const kesintiMiktar = kesintiTutari(odenen, kesintiOrani(yol, taksitSayisi))
      // miktar is what remains after the deduction; together with kesintiMiktar it makes up what
      // the patient paid.
      depo.odemeler.push({
        id: depo.yeniId(),
        hastaId: hasta.id,
        odemeTarihi: ayEkle(gun, ay),
        doktorId,
        miktar: kurusa(odenen - kesintiMiktar),
        kesintiMiktar,
        odemeTurId: tur.id,
        tedaviTip: tip!,
        taksitSayisi,
        aciklama: '',
        odemePlaniDetayId: null,
        blokajda: false,
        blokeCozulmeTarihi: null,
      })
    }
}

/** The branches have spent in the months before what they spent last month, at the prices of then. */
function giderler(depo: Depo) {
  const ilk = ayEkle(ayBasi(), -1)
  const gecenAy = depo.giderler.filter((g) => g.tarih >= ilk && g.tarih < ayBasi())
  for (let ay = 1; ay < 12; ay++)
    for (const gider of gecenAy) {
      const tarih = ayEkle(gider.tarih, -ay)
      // Newer days already have expenses of their own, so copies there would count twice. An
      // expense of 1000 copied five months back becomes 900.
      if (tarih < gunEkle(bugun(), -GIDER_GUNU))
        depo.giderler.push({ ...gider, id: depo.yeniId(), tarih, miktar: kurusa(gider.miktar * (1 - ay * 0.02)) })
    }
}

/** What reports of longer periods and comparisons with last year stand on. */
export function gecmisDemo(depo: Depo, r: Rastgele) {
  for (const { id } of depo.subeler) {
    // Runs on across the months, from 0 to 39 in each branch, because the patient ids are built
    // from it.
    let sira = 0
    for (const ay of AYLAR) for (let n = 0; n < 4; n++) hastaYap(depo, r, id, sira++, ay, n < 3)
  }
  giderler(depo)
}
