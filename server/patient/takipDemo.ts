/*
 * Fills the store with demo notes, tags and appointments for patients, users, branches and doctors
 * that must be there already. Everything is handed out by counters and remainders instead of
 * chance, so the same store gets the same distribution. Dates are reckoned from the current day,
 * which keeps some of the records in the past and some ahead whenever the demo starts.
 */
import { format, subMinutes } from 'date-fns'
import { etiketRenkleri } from '../../src/patient/etiket/htbEtiket'
import { ARAMA_SURESI, bitisSaati, randevuTipleri, type GelisDurumu } from '../../src/patient/randevu/randevu'
import { bugun, gunEkle, haftaBasi, simdiMetni } from '../../src/shared/tarih'
import type { Depo } from '../store'
import { denetimNotYaz } from './denetim'
import { hastaYaniti } from './hasta'

/**
 * Gives the same text form as the stored times, which sorts correctly as plain text.
 */
const dakikaOnce = (dk: number) => format(subMinutes(new Date(), dk), 'yyyy-MM-dd HH:mm:ss')

/**
 * Colours are given by position, so the palette needs at least as many entries as there are tags
 * here.
 */
const ETIKETLER = ['VIP', 'Fiyat bekliyor', 'Yurt dışından', 'Akşam aranacak', 'Memnuniyetsiz', 'Referans getirdi']

/** Kind, writer, hours ago, text, and the answer where there is one. */
const NOTLAR: [tip: number, yazan: string, saat: number, icerik: string, cevap?: [tip: number, yazan: string]][] = [
  [2, 'htb_manager', 3, 'Hasta ağrısının geçmediğini söylüyor, kontrole çağıralım mı?'],
  [4, 'htb_user', 26, 'Hasta randevusunu öne almak istiyor, arar mısınız?', [5, 'sekreter']],
  [1, 'mudur', 50, 'Ödeme planı konuşulurken babası da yanında olacak.'],
  [4, 'mudur', 5, 'Panoramik film eksik, gelince çekilsin.'],
  [2, 'mudur', 30, 'Hasta plaktaki çatlağı bildirdi, yenilenecek mi?', [3, 'doktor']],
  [5, 'sekreter', 74, 'Arandı, cuma günü gelecek.'],
  [11, 'htb_user', 8, 'Hasta reklamdaki fiyatı soruyor, bilgi verir misiniz?'],
  [15, 'htb_manager', 12, 'Hasta bekleme süresinden şikâyetçi, görüşür müsünüz?'],
]

function notDemo(depo: Depo) {
  // The names in `NOTLAR` have to exist as user names; an unknown one throws here.
  const kullaniciId = (ad: string) => depo.kullanicilar.find((k) => k.kullaniciAdi === ad)!.id
  // Runs on across the branches, so that the single notes go through all kinds in turn instead of
  // starting over at each branch.
  let sira = 0
  for (const hasta of depo.hastalar) {
    // The patient's number within the branch: 380185014 gives 14.
    const no = hasta.id % 1000
    // The third patient of a branch has them all, every fourth one or two.
    const notlar = no === 3 ? NOTLAR : no % 4 === 2 ? [NOTLAR[sira++ % NOTLAR.length]] : []
    // Only these patients' notes carry a follow-up state. For the others the spread below adds
    // nothing.
    const beyanli = notlar.length > 0 && hastaYaniti(depo, hasta).sadeceKesinlesmemis
    notlar.forEach(([noteType, yazan, saat, icerik, cevap], i) => {
      // Every third note ends the follow-up and has no next date. The rest continue, with dates
      // further and further ahead: the first in 2 days, the eighth in 9.
      const devam = i % 3 !== 2
      const { id } = denetimNotYaz(
        depo,
        {
          hastaId: hasta.id,
          noteType,
          icerik,
          ...(beyanli && {
            takipTipi: devam ? 'DEVAM' : 'BIRAKILDI',
            sonrakiTarih: devam ? gunEkle(bugun(), 2 + i) : null,
          }),
          createdBy: kullaniciId(yazan),
          createDate: dakikaOnce(saat * 60 + no),
        },
        [],
      )
      // The answer comes 45 minutes after its question and points to it. For patient 3, a question
      // from 26 hours back is 1563 minutes old and its answer 1518.
      if (cevap)
        denetimNotYaz(
          depo,
          {
            hastaId: hasta.id,
            noteType: cevap[0],
            icerik: 'Tamamdır, hastayla görüşüldü.',
            createdBy: kullaniciId(cevap[1]),
            createDate: dakikaOnce(saat * 60 + no - 45),
            parentNoteId: id,
          },
          [],
        )
    })
  }
}

function etiketDemo(depo: Depo) {
  depo.htbEtiketler = ETIKETLER.map((ad, i) => ({ id: depo.yeniId(), ad, renk: etiketRenkleri[i][0] }))
  depo.hastalar.forEach(({ id: hastaId }, i) => {
    // The third patient gets three different tags, every fifth one a single tag. The index below
    // wraps at five, so the sixth tag is in the list but on no patient: position 5 gets the second
    // tag, position 25 the first again.
    const adet = i === 2 ? 3 : i % 5 === 0 ? 1 : 0
    for (let n = 0; n < adet; n++)
      depo.hastaEtiketleri.push({
        hastaId,
        etiketId: depo.htbEtiketler[(Math.floor(i / 5) + n) % (ETIKETLER.length - 1)].id,
      })
  })
}

const RANDEVU_NOTLARI: Record<keyof typeof randevuTipleri, string> = {
  MUAYENE: 'İlk muayene',
  KONTROL: 'Cerrahi sonrası kontrol',
  IMPLANT: 'İmplant cerrahisi, alt çene',
  PROVA: 'Kron provası',
  BITIM: 'Daimi yapıştırma',
  DIGER_TEDAVI: 'Dolgu ve temizlik',
  ARAMA: 'Tedavi kararı için aranacak',
}

/** Eight appointments a day at each branch: last week, this one and the next, Sundays off. */
function randevuDemo(depo: Depo) {
  // The order of the notes above decides which type falls on which hour. With seven types and
  // eight slots, the last slot of a day repeats the first type.
  const tipler = Object.keys(RANDEVU_NOTLARI) as (keyof typeof RANDEVU_NOTLARI)[]
  const simdi = simdiMetni()
  const sekreter = depo.kullanicilar.find((k) => k.kullaniciAdi === 'sekreter')!.id
  const mudur = depo.kullanicilar.find((k) => k.kullaniciAdi === 'mudur')!.id
  for (const sube of depo.subeler) {
    const hastalar = depo.hastalar.filter((h) => h.subeId === sube.id)
    const doktorlar = depo.doktorlar.filter((d) => d.subeIdler.includes(sube.id))
    // Counts on over the days, unlike `i`, so patients, lengths and outcomes shift from one day to
    // the next.
    let n = 0
    for (let g = -7; g < 14; g++) {
      const gun = gunEkle(haftaBasi(), g)
      // A Sunday is kept if it is today, otherwise the demo would open on an empty day.
      if ((g + 7) % 7 === 6 && gun !== bugun()) continue
      for (let i = 0; i < 8; i++, n++) {
        const tip = tipler[i % tipler.length]
        // Slots start at 09:00, 10:30, 11:00, 12:30 and so on up to 16:30.
        const baslama = `${String(9 + i).padStart(2, '0')}:${i % 2 ? '30' : '00'}`
        const baslamaTarih = `${gun} ${baslama}:00`
        const gelis: GelisDurumu = n % 5 === 3 ? 'A' : 'R'
        // Every third appointment goes to one of the branch's first seven patients, so a branch
        // needs at least seven: n = 21 comes back to the first. Records are pushed directly, past
        // the checks for a booking and without a text message.
        depo.randevular.push({
          id: depo.yeniId(),
          subeId: sube.id,
          // The first patients come more than once, so that their cards show a history.
          hastaId: (n % 3 === 0 ? hastalar[(n / 3) % 7] : hastalar[n % hastalar.length]).id,
          doktorId: doktorlar[i % doktorlar.length].id,
          randevuTipi: tip,
          baslamaTarih,
          bitisTarih: `${gun} ${bitisSaati(baslama, tip === 'ARAMA' ? ARAMA_SURESI : [30, 45, 60][n % 3])}:00`,
          aciklama: RANDEVU_NOTLARI[tip],
          // Not every visitor of this morning has been marked yet.
          durum: baslamaTarih > simdi || (gun === bugun() && i % 4 === 2) ? 'B' : gelis,
          createdBy: sube.id === 1 && n % 2 ? sekreter : mudur,
        })
      }
    }
    // A record from before the types were renamed.
    const eski = gunEkle(bugun(), -200)
    // `PROTEZ` is not among the current types. An update accepts it only because the record
    // already has it; a new booking with it is refused.
    depo.randevular.push({
      id: depo.yeniId(),
      subeId: sube.id,
      hastaId: hastalar[2].id,
      doktorId: doktorlar[0].id,
      randevuTipi: 'PROTEZ',
      baslamaTarih: `${eski} 10:00:00`,
      bitisTarih: `${eski} 10:20:00`,
      aciklama: 'Prova',
      durum: null,
      createdBy: mudur,
    })
  }
}

/** Notes, tags and appointments; they go by the patients' plans and are made after them. */
export function takipDemo(depo: Depo) {
  notDemo(depo)
  etiketDemo(depo)
  randevuDemo(depo)
}
