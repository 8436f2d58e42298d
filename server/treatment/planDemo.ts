import { format } from 'date-fns'
import { gunFarki } from '../../src/shared/tarih'
import type { IslemDurumu } from '../../src/treatment/types'
import type { HastaKaydi } from '../patient/tablolar'
import { surecKaydet } from '../patient/surec'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { listeFiyati } from './katalog'
import { tedavileriOlustur, yeniPlan } from './planKaydi'
import type { PlanKaydi } from './tablolar'

/** Treatment type and its teeth. */
export type Kalem = [tur: string, disler: string]
interface PlanTarifi {
  kalemler: Kalem[]
  /** Days since the plan was made; its meeting and its approval follow within this time. */
  gun: number
  durum?: '' | 'A' | 'K' | 'O'
  takip?: number | null
  takipNot?: string
  not?: string
  /** The agreed price in percent of the list price. */
  oran?: number
  /** Progress of the treatments in their order; the last one holds for the rest. */
  ilerleme?: string
  /** An older plan, with the single note that was kept then. */
  eskiNot?: string
  doktorId?: number
}

const IMPLANT: Kalem[] = [
  ['İmplant', '46 47'],
  ['İmplant Üstü Kron', '46 47'],
]
const DOLGU: Kalem[] = [
  ['Kompozit Dolgu', '16 26 37'],
  ['Kanal Tedavisi', '36'],
  ['Zirkonyum Kron', '36'],
]
const ZIRKONYUM: Kalem[] = [['Zirkonyum Kron', '13 12 11 21 22 23']]
const PROTEZ: Kalem[] = [
  ['Diş Çekimi', '17 27'],
  ['Total Protez', 'UST ALT'],
]
const BUYUK_IMPLANT: Kalem[] = [
  ['Sinüs Lift', '16'],
  ['İmplant', '14 16 24 26'],
  ['İmplant Üstü Kron', '14 16 24 26'],
]
const PLAK: Kalem[] = [['Şeffaf Plak', 'UST ALT']]
const BRAKET: Kalem[] = [
  ['Metal Braket', 'UST ALT'],
  ['Pekiştirme Plağı', 'ALT'],
]
const ORTO_VE_DOLGU: Kalem[] = [...PLAK, ['Kompozit Dolgu', '15 25'], ['Gömülü Diş Çekimi', '38 48']]

const HAZIR = [IMPLANT, DOLGU, ZIRKONYUM, PROTEZ, BUYUK_IMPLANT]
const ORTO = [PLAK, BRAKET]

/** The first patients of branch 1 cover every state, for whoever tries a screen. */
const BELIRLI: Record<number, PlanTarifi[]> = {
  // No plan at all.
  1001: [],
  // A new plan with a whole-jaw unit, untouched.
  1002: [{ kalemler: [...DOLGU, ['Total Protez', 'UST']], gun: 1 }],
  // Unconfirmed, discounted, asking for prices elsewhere.
  1003: [
    { kalemler: IMPLANT, gun: 12, durum: 'K', takip: 1, oran: 90, takipNot: 'Başka bir klinikten de fiyat aldı.' },
  ],
  // Just approved: nothing begun.
  1004: [{ kalemler: DOLGU, gun: 1, durum: 'O' }],
  // Implants and crowns not begun, in progress and finished; prices lowered.
  1005: [{ kalemler: [...BUYUK_IMPLANT, ...DOLGU], gun: 90, durum: 'O', oran: 92, ilerleme: 'CCCBBAAAACBA' }],
  // Everything finished.
  1006: [{ kalemler: ZIRKONYUM, gun: 150, durum: 'O', ilerleme: 'C' }],
  // Approved, and a new plan that repeats two of its treatments.
  1007: [
    { kalemler: IMPLANT, gun: 60, durum: 'O', ilerleme: 'BBA' },
    {
      kalemler: [
        ['İmplant', '36 46 47'],
        ['Kompozit Dolgu', '15'],
      ],
      gun: 2,
    },
  ],
  // Unconfirmed without automatic messages, beside a new plan that can't become unconfirmed too.
  1008: [
    { kalemler: ZIRKONYUM, gun: 9, durum: 'K', takip: 3, takipNot: 'Maaş gününü bekliyor, ayın 15’inde aranacak.' },
    { kalemler: DOLGU, gun: 3 },
  ],
  // An approval that was pulled back: no category yet.
  1009: [{ kalemler: PROTEZ, gun: 20, durum: 'K', takip: null, not: 'Hasta ikinci bir görüş almak istedi.' }],
  // Orthodontics in progress, and a plan that mixes it with other treatments.
  1010: [
    { kalemler: BRAKET, gun: 120, durum: 'O', ilerleme: 'BBA', doktorId: 32 },
    { kalemler: ORTO_VE_DOLGU, gun: 5, durum: 'K', takip: 4, doktorId: 32 },
  ],
  // Older records: a single meeting note, and a plan without a state.
  1011: [
    {
      kalemler: DOLGU,
      gun: 200,
      durum: 'K',
      takip: 0,
      eskiNot: 'Fiyatı yüksek buldu, eşiyle konuşacak.\nYazın tekrar gelecek.',
    },
    { kalemler: [['Diş Çekimi', '48']], gun: 180, durum: '' },
  ],
  // Whole jaws in progress; a milk tooth.
  1012: [{ kalemler: [...PROTEZ, ['Kompozit Dolgu', '55']], gun: 45, durum: 'O', ilerleme: 'CCBAC' }],
}

const HEKIM_NOTLARI = [
  'Röntgende periapikal lezyon görüldü.',
  'Diş eti çekilmesi var, önce diş taşı temizliği yapılmalı.',
  'Kemik seviyesi yeterli, greft gerekmiyor.',
  'Hasta sedasyon istiyor.',
  'Kapanış yüksekliği kontrol edilmeli.',
]
const ONAY_NOTLARI = [
  'Taksitle ödeyecek, anlaştık.',
  'Fiyatı kabul etti, hemen başlamak istiyor.',
  'Eşiyle birlikte onayladı.',
]
const RET_NOTLARI = [
  'Fiyatı yüksek buldu, düşünecek.',
  'İndirim oranını beğenmedi.',
  'Tatilden sonra karar verecek.',
  'Başka bir klinikle görüşüyor.',
]

/** A plan's lines at the branch's prices, of which `oran` percent were agreed. */
export const demoKalemleri = (depo: Depo, subeId: number, kalemler: readonly Kalem[], oran = 100) =>
  kalemler.flatMap(([turAd, disler]) => {
    const tur = depo.tedaviTurler.find((t) => t.ad === turAd)!
    const listeFiyat = listeFiyati(depo, subeId, tur, 0)
    const ucret = Math.round((listeFiyat * oran) / 100)
    return disler.split(' ').map((disNo) => ({ id: depo.yeniId(), disNo, tedaviTurId: tur.id, ucret, listeFiyat }))
  })

export function planDemo(depo: Depo, r: Rastgele) {
  const gunOnce = (gun: number) => {
    const an = new Date()
    an.setDate(an.getDate() - gun)
    an.setHours(r.arasi(9, 17), r.arasi(0, 59), 0, 0)
    // Today's plans were made before this moment.
    return an.getTime() < Date.now() ? an : new Date()
  }
  const kullanici = (ad: string) => depo.kullanicilar.find((k) => k.kullaniciAdi === ad)!
  const mudur = kullanici('mudur')
  const sekreter = kullanici('sekreter')

  function planYap(hasta: HastaKaydi, tarif: PlanTarifi) {
    const durum = tarif.durum ?? 'A'
    const doktorlar = depo.doktorlar.filter(
      (d) => d.subeIdler.includes(hasta.subeId) && (hasta.subeId === 3) === (d.uzmanlik === 'Ortodonti'),
    )
    const yapilis = gunOnce(tarif.gun)
    const plan: PlanKaydi = {
      ...yeniPlan(),
      id: depo.yeniId(),
      hastaId: hasta.id,
      durum: durum === 'O' ? 'A' : durum,
      tarih: yapilis.toISOString(),
      doktorId: tarif.doktorId ?? r.sec(doktorlar).id,
      aciklama: tarif.eskiNot ? '' : r.sec(HEKIM_NOTLARI),
      gorusmeNot: tarif.eskiNot ?? null,
      klinikTakipDurumu: tarif.takip ?? null,
      klinikTakipNot: tarif.takipNot ?? null,
      detayList: demoKalemleri(depo, hasta.subeId, tarif.kalemler, tarif.oran),
    }
    depo.planlar.push(plan)
    const yaz = (olay: 'PLAN_OLUSTU' | 'PLAN_ONAYLANDI' | 'PLAN_KESINLESMEDI', an: Date, aktorId: number) =>
      surecKaydet(depo, {
        hastaId: hasta.id,
        olay,
        tarih: format(an, 'yyyy-MM-dd HH:mm:ss'),
        aktorId,
        doktorId: plan.doktorId,
      })
    yaz('PLAN_OLUSTU', yapilis, kullanici('doktor').id)
    if (durum !== 'K' && durum !== 'O') return

    // Patients decide within the next days, at the latest today.
    const kararAni = gunOnce(Math.max(0, tarif.gun - r.arasi(1, 4)))
    const karar = (kararAni > yapilis ? kararAni : yapilis).toISOString()
    const aktor = hasta.subeId === 1 && r.olasi(0.6) ? sekreter : mudur
    const yazarAd = `${aktor.name} ${aktor.lastName}`
    const notEkle = (not: string, kaynak: string) =>
      plan.gorusmeNotlar.push({ id: depo.yeniId(), not, kaynak, yazarAd, tarih: karar })
    if (durum === 'O') {
      tedavileriOlustur(depo, plan, karar)
      notEkle(tarif.not ?? r.sec(ONAY_NOTLARI), 'ONAY')
      yaz('PLAN_ONAYLANDI', new Date(karar), aktor.id)
      const ilerleme = tarif.ilerleme ?? 'A'
      depo.tedaviler
        .filter((t) => t.planId === plan.id)
        .forEach((t, i) => (t.islemDurum = (ilerleme[i] ?? ilerleme.at(-1)) as IslemDurumu))
    } else {
      plan.onGorusmeTarih = karar
      if (!tarif.eskiNot) notEkle(tarif.not ?? r.sec(RET_NOTLARI), 'KESINLESMEMIS')
      yaz('PLAN_KESINLESMEDI', new Date(karar), aktor.id)
    }
  }

  /** Older approved plans are further on. */
  const ilerlemeSec = (gun: number) => (gun < 10 ? 'A' : gun > 120 ? 'C' : r.sec(['BA', 'CBA', 'CCBBA', 'BBA', 'CB']))
  let takipSira = 0
  function planSec(hasta: HastaKaydi): PlanTarifi[] {
    if (!r.olasi(0.6)) return []
    const kayit = gunFarki(hasta.tarih, new Date()) ?? 0
    const gun = Math.max(0, Math.min(kayit, r.arasi(0, 200)))
    const kalemler = r.sec(hasta.subeId === 3 ? ORTO : r.olasi(0.12) ? [PLAK, ORTO_VE_DOLGU] : HAZIR)
    const oran = r.sec([100, 100, 95, 90, 85])
    const zar = r.sonraki()
    if (zar < 0.15) return [{ kalemler, gun: Math.min(gun, 15), oran }]
    // The categories take turns, so that every one of them occurs.
    if (zar < 0.5) return [{ kalemler, gun: Math.min(gun, 60), oran, durum: 'K', takip: (takipSira++ % 6) + 1 }]
    return [{ kalemler, gun, oran, durum: 'O', ilerleme: ilerlemeSec(gun) }]
  }
  for (const hasta of depo.hastalar) for (const tarif of BELIRLI[hasta.id] ?? planSec(hasta)) planYap(hasta, tarif)
}
