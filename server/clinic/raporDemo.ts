/*
 * Fills the store with demo data for the patient report: patients in chosen stages of treatment,
 * follow-up of unconfirmed plans and conversations with the audit team. Patients are made first,
 * since conversations are handed out by the last three digits of their ids. Nearly all dates are
 * counted back from today, so the patients keep their place in the report's lists whenever the
 * demo is loaded. The store must already hold users, and for branches 1 and 2 at least one patient
 * and one doctor each.
 */
import { format, subHours } from 'date-fns'
import type { GelisDurumu } from '../../src/patient/randevu/randevu'
import { bugun, gunEkle, gunMetni, simdiMetni } from '../../src/shared/tarih'
import type { IslemDurumu } from '../../src/treatment/types'
import { denetimNotYaz } from '../patient/denetim'
import { yeniProtokolNo } from '../patient/kayit'
import type { HastaKaydi } from '../patient/tablolar'
import { hastaBorcu } from '../payments/borc'
import type { Depo } from '../store'
import { demoKalemleri } from '../treatment/planDemo'
import { tedavileriOlustur, yeniPlan } from '../treatment/planKaydi'
import { hizliBitir } from '../treatment/seans'

/**
 * Recipe for one demo patient. Each letter of `ilerleme` is the status of the treatment at the
 * same position, so it needs as many letters as the plan yields treatments.
 */
interface HastaTarifi {
  ad: string
  soyad: string
  /** Days since the registration and the approval; without `ilerleme` there is no plan. */
  gun: number
  /** Progress of two implants and their crowns. */
  ilerleme?: string
  /** Owes nothing any more. */
  odedi?: boolean
  /**
   * The day also dates the treatments already finished; without an appointment they are dated
   * today.
   */
  randevu?: [gunOnce: number, durum: GelisDurumu]
  /** The doctor has left the clinic. */
  hekimsiz?: boolean
}
/**
 * The position in this list becomes part of the patient's id and so decides which conversation the
 * patient gets. Inserting a row in the middle shifts those after it.
 */
const HASTALAR: HastaTarifi[] = [
  { ad: 'NERMİN', soyad: 'IŞIKTEKİN', gun: 200, ilerleme: 'CCCB', odedi: true, randevu: [110, 'R'] },
  { ad: 'HASAN', soyad: 'ÇOBANOĞLU', gun: 170, ilerleme: 'CCCA', odedi: true, randevu: [95, 'R'] },
  { ad: 'SEVİM', soyad: 'ÜSTÜN', gun: 150, ilerleme: 'CAAA', odedi: true, randevu: [140, 'R'] },
  { ad: 'RAMAZAN', soyad: 'GÖK', gun: 130, ilerleme: 'AAAA', odedi: true, randevu: [120, 'A'] },
  { ad: 'DURSUN', soyad: 'İNCİ', gun: 0, ilerleme: 'AAAA', hekimsiz: true },
  { ad: 'GÜLİZAR', soyad: 'TUNÇ', gun: 0 },
  // Stood still for just under and for three months.
  { ad: 'ZELİHA', soyad: 'IRMAK', gun: 100, ilerleme: 'CCAA', odedi: true, randevu: [89, 'R'] },
  { ad: 'NURİ', soyad: 'ÇINAR', gun: 101, ilerleme: 'CCAA', odedi: true, randevu: [90, 'R'] },
]

function hastaYap(depo: Depo, subeId: number, tarif: HastaTarifi, sira: number) {
  const subedekiler = depo.hastalar.filter((h) => h.subeId === subeId)
  const tarih = gunEkle(bugun(), -tarif.gun)
  // Fields not named here are taken over from the branch's first patient, so the record is
  // complete without listing them. The ids start at 901 within the branch's thousand: branch 2,
  // third recipe, gives 2903.
  const hasta: HastaKaydi = {
    ...subedekiler[0],
    id: subeId * 1000 + 901 + sira,
    protokolNo: yeniProtokolNo(depo, subeId),
    ad: tarif.ad,
    soyad: tarif.soyad,
    tckimlik: String(20000000146 + subeId * 100 + sira),
    telefon: `0534555${subeId}${String(100 + sira)}`,
    tarih,
  }
  // The branch's newest patient stays the last one.
  depo.hastalar.splice(depo.hastalar.indexOf(subedekiler.at(-1)!), 0, hasta)
  // Leaves a patient without plan, payment or appointment, whatever else the recipe says.
  if (!tarif.ilerleme) return

  // 0 stands for the doctor who has left, and goes into the plan, the payments and the appointment
  // alike.
  const doktorId = tarif.hekimsiz ? 0 : depo.doktorlar.find((d) => d.subeIdler.includes(subeId))!.id
  const plan = {
    ...yeniPlan(),
    id: depo.yeniId(),
    hastaId: hasta.id,
    tarih,
    doktorId,
    aciklama: 'Kemik seviyesi yeterli, greft gerekmiyor.',
    detayList: demoKalemleri(depo, subeId, [
      ['İmplant', '36 46'],
      ['İmplant Üstü Kron', '36 46'],
    ]),
  }
  depo.planlar.push(plan)
  tedavileriOlustur(depo, plan, tarih)
  // Read back from the store by plan, because the statuses have to be set on the stored treatments
  // themselves. Two items on two teeth each make the four that the letters are meant for.
  const tedaviler = depo.tedaviler.filter((t) => t.planId === plan.id)
  tedaviler.forEach((t, i) => (t.islemDurum = tarif.ilerleme![i] as IslemDurumu))
  const gelis = gunEkle(bugun(), -(tarif.randevu?.[0] ?? 0))
  hizliBitir(
    depo,
    tedaviler.filter((t) => t.islemDurum === 'C'),
    gelis,
  )
  // One payment for each kind of treatment, over exactly what is still owed on it. The debt is
  // worked out once before the loop, so the payments being added do not alter the amounts.
  for (const { tip, kalan } of tarif.odedi ? hastaBorcu(depo, hasta.id).tedaviTipKirilim : [])
    depo.odemeler.push({
      id: depo.yeniId(),
      hastaId: hasta.id,
      odemeTarihi: tarih,
      doktorId,
      miktar: kalan,
      kesintiMiktar: 0,
      odemeTurId: 1,
      tedaviTip: tip!,
      taksitSayisi: null,
      aciklama: 'Peşin ödedi',
      odemePlaniDetayId: null,
      blokajda: false,
      blokeCozulmeTarihi: null,
    })
  if (tarif.randevu)
    depo.randevular.push({
      id: depo.yeniId(),
      subeId,
      hastaId: hasta.id,
      doktorId,
      randevuTipi: 'KONTROL',
      baslamaTarih: `${gelis} 11:00:00`,
      bitisTarih: `${gelis} 11:30:00`,
      aciklama: 'Cerrahi sonrası kontrol',
      durum: tarif.randevu[1],
      createdBy: depo.kullanicilar.find((k) => k.kullaniciAdi === 'mudur')!.id,
    })
}

/** What became of the unconfirmed plans: the clinic's categories as they changed, and the CRM's own. */
function takipDemo(depo: Depo) {
  const crmNotlari = [null, 'Ulaşılamadı, akşam tekrar aranacak.', 'Hafta sonu gelebileceğini söyledi.']
  depo.planlar
    .filter((p) => p.durum === 'K')
    .forEach((plan, i) => {
      // Cycles of five and three run against each other, so status and note repeat as a pair only
      // after fifteen plans. Plans without a clinic status get these as well, since the return
      // comes later.
      Object.assign(plan, { crmTakipDurumu: i % 5, crmTakipNot: crmNotlari[i % 3] })
      const { id: planId, klinikTakipDurumu: son, klinikTakipNot: takipNot } = plan
      if (!son) return
      const gun = gunMetni(plan.onGorusmeTarih ?? plan.tarih)
      // Early in the day a demo must not hold what happens in the evening.
      const simdi = simdiMetni()
      // Takes the earlier of the intended time and now. Loaded at 09:30 on the day of the
      // consultation, the entry for 17:40 is dated 09:30.
      const yaz = (saat: string, oncekiDurum: number | null, yeniDurum: number, not: string | null) =>
        depo.klinikTakipLoglari.push({
          id: depo.yeniId(),
          planId,
          degisimTarih: [`${gun} ${saat}:00`, simdi].sort()[0],
          oncekiDurum,
          yeniDurum,
          takipNot: not,
        })
      // Every second plan gets an earlier category, so that both a first entry and a change can be
      // seen. It differs from the final one: 3 comes from 4, and 6 from 1.
      const ilk = i % 2 ? (son % 6) + 1 : null
      if (ilk) yaz('17:40', null, ilk, null)
      yaz('18:10', ilk, son, takipNot)
    })
}

type Mesaj = [tip: number, yazan: string, saatOnce: number, icerik: string]
/**
 * Messages stand oldest first, because the first one written becomes the root of its conversation.
 */
const KONUSMALAR: { mesajlar: Mesaj[]; kapali?: true }[] = [
  { mesajlar: [[6, 'denetim', 20, 'Hasta eğitim vakası olarak takip ediliyor, filmler tam mı?']] },
  {
    mesajlar: [
      [7, 'denetim', 30, 'Reklamdaki kampanyadan geldi. Ücret farkı anlatıldı mı?'],
      [5, 'sekreter', 28, 'Anlatıldı, hasta kabul etti.'],
      [7, 'denetim', 4, 'Teşekkürler.\nKampanya kodu dosyaya yazılsın.'],
    ],
  },
  {
    mesajlar: [
      [4, 'denetim', 70, 'Onam formu eksik görünüyor.'],
      [5, 'sekreter', 50, 'Form imzalatıldı, dosyaya eklendi.'],
    ],
    kapali: true,
  },
]

/** Conversations with the audit team: new, answered, closed. */
function konusmaDemo(depo: Depo) {
  const kullaniciId = (ad: string) => depo.kullanicilar.find((k) => k.kullaniciAdi === ad)!.id
  const saatOnce = (saat: number) => format(subHours(new Date(), saat), 'yyyy-MM-dd HH:mm:ss')
  for (const hasta of depo.hastalar) {
    const no = hasta.id % 1000
    // Patient 903 of a branch gets all three conversations, the others from 901 up one each by
    // remainder: 904 leaves 1 and gets the answered one, 906 leaves 0 and gets the new one.
    const konusmalar = no === 903 ? KONUSMALAR : no > 900 ? [KONUSMALAR[no % 3]] : []
    for (const { mesajlar, kapali } of konusmalar) {
      let kokId: number | null = null
      mesajlar.forEach(([noteType, yazan, saat, icerik], i) => {
        // Only the first message carries the closing mark. It lies 45 hours back, after the last
        // answer at 50.
        const { id } = denetimNotYaz(
          depo,
          {
            hastaId: hasta.id,
            noteType,
            icerik,
            createdBy: kullaniciId(yazan),
            createDate: saatOnce(saat),
            parentNoteId: kokId,
            ...(kapali && !i && { kapatma: { tarih: saatOnce(45), kullaniciId: kullaniciId('mudur') } }),
          },
          [],
        )
        // Set once and then kept, so every answer hangs on the first message and not on the one
        // before it.
        kokId ??= id
      })
    }
  }
}

/** Patients for the report's rarer lists, and what was written on them. */
export function raporDemo(depo: Depo) {
  for (const subeId of [1, 2]) HASTALAR.forEach((tarif, sira) => hastaYap(depo, subeId, tarif, sira))
  takipDemo(depo)
  konusmaDemo(depo)
}
