/*
 * Fills the store with candidates and everything that hangs on them. It runs in four passes:
 * appointments in the clinic's calendar, leads in each state, clinic patients who came through the
 * call centre, and repeated lead events. Each pass creates its candidates through adayYap and adds
 * history with the small helpers, apart from the last, which picks from those that exist. Users,
 * branches, doctors, ads, patients and plans must be there beforehand. The helpers share one
 * random generator and the counter sira, so the order of calls shapes the result.
 */
import type { AdayHastaDurumu, CallType, OlumsuzKategori } from '../../src/crm/aday'
import { bitisSaati } from '../../src/patient/randevu/randevu'
import { bugun, gunEkle, haftaBasi, simdiMetni } from '../../src/shared/tarih'
import { hatlariKur } from '../channels/hat'
import { rastgele } from '../rastgele'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { SONUC_DURUMU } from './aday'
import { adayEkle, leadGeldi } from './adayKaydi'
import type { AdayKaydi } from './tablolar'

const ADLAR =
  'Işıl Yiğit İbrahim Çağla Ümran Serkan Gül Ömer Zehra İlker Burcu Şahin Ece Uğur Nilgün Tarık Pelin Ilgaz'.split(' ')
const SOYADLAR = 'Karaca Şen Güçlü Öz Ilıca Demirtaş Yıldız İnan Çakır Ünal Bozkurt Sağlam Işık Toprak Erdoğan'.split(
  ' ',
)
const ISTEKLER = [
  'İmplant fiyatını sordu, fiyat muayenede verilecek',
  'Ön dişi kırık, acele ediyor',
  'Eşiyle birlikte gelecek',
  'Gülüş tasarımı için görüşecek',
  'Hafta sonu uygun',
]
const SORULAR = [
  'Merhaba, implant fiyatı ne kadar?',
  'Bugün randevu var mı?',
  'Taksit yapıyor musunuz?',
  'Adresiniz nerede?',
]
const OLUMSUZLAR: OlumsuzKategori[] = [
  'BASKA_YERDE',
  'FIYAT_PAHALI',
  'KARARSIZ',
  'YANLIS_NUMARA',
  'TEL_ACMIYOR',
  'KONUM_UZAK',
]
/** How the leads of the last four months stand; what isn't worked yet is recent. */
const DURUMLAR: [durum: AdayHastaDurumu, adet: number][] = [
  [0, 38], [9, 24], [5, 34], [8, 22], [3, 26], [4, 44], [6, 14], [1, 4], [10, 6],
] // prettier-ignore
const SONUCLAR = Object.entries(SONUC_DURUMU).map(([sonuc, durum]) => [durum, Number(sonuc)] as const)

/** The agents' leads with their calls, notes, messages and appointments. */
export function adayDemo(depo: Depo) {
  // All draws come from this one generator; an added or removed draw shifts the values of those
  // after it.
  const r = rastgele(66)
  const temsilciler = depo.kullanicilar.filter((k) => k.kullaniciAdi.startsWith('dijital_user')).map((k) => k.id)
  // Agents and branches are picked by remainder, so neither list may be empty.
  const subeler = depo.subeler.filter((s) => s.tip === '1')
  const simdi = simdiMetni()
  const iki = (n: number) => String(n).padStart(2, '0')
  // A negative gunOnce gives a day ahead. The hour and minute are drawn anew at each call unless
  // given, so a time of today may still lie in the future; gecmis caps it where that matters.
  const an = (gunOnce: number, saat = r.arasi(9, 17), dk = r.arasi(0, 59)) =>
    `${gunEkle(bugun(), -gunOnce)} ${iki(saat)}:${iki(dk)}:00`
  /** What is told of today has happened by now. */
  const gecmis = (zaman: string) => (zaman > simdi ? simdi : zaman)
  // The number of candidates made so far. Its remainders decide names, agents, branches and gaps,
  // and adayYap raises it, so code after that call sees the next number.
  let sira = 0

  depo.wpHatlar = hatlariKur(depo, temsilciler.slice(0, 5))
  // The last agent has no call recording, and arama therefore writes no calls for that one.
  depo.aramaKaydiOlmayanlar = temsilciler.slice(-1)

  // Creates a candidate and its first lead event with the same date. Fields in ek win over the
  // generated ones.
  function adayYap(durumu: AdayHastaDurumu, createDate: string, ek: Partial<AdayKaydi> = {}): AdayKaydi {
    const sorumluId = temsilciler[sira % temsilciler.length]
    const ad = ADLAR[sira % ADLAR.length]
    // The step of 7 shares no factor with the 15 surnames, so all get their turn: number 1 takes
    // surname 7. One in 41 gets only a dot, as for people who gave no surname.
    const soyad = sira % 41 === 40 ? '.' : SOYADLAR[(sira * 7) % SOYADLAR.length]
    // Gaps are put in on purpose: every 17th has no branch, every 13th no ad but a campaign name.
    // The phone keeps its eleven digits, as number 2 gives 05443109422.
    const aday = adayEkle(depo, {
      ad,
      soyad,
      telefon: `0544${3100000 + sira * 4711}`,
      rumuz: sira % 3 ? `${ad} ${soyad}`.toLocaleLowerCase('tr') : `${ad} 🦷`,
      aciklama: sira % 9 ? '' : 'Öğleden sonra aranmak istiyor',
      durumu,
      createDate,
      sorumluId,
      subeId: sira % 17 ? subeler[sira % subeler.length].id : null,
      reklamId: sira % 13 ? depo.reklamlar[sira % depo.reklamlar.length].id : null,
      kampanyaAd: sira % 13 ? '' : 'WhatsApp',
      ...ek,
    })
    sira++
    if (aday.sorumluId) leadGeldi(depo, aday.id, aday.sorumluId, 'GELEN_DATA', { an: createDate })
    return aday
  }
  function arama(aday: AdayKaydi, callDate: string, callType: CallType, duration: number) {
    const sorumluId = aday.sorumluId!
    // A WhatsApp call shows the agent's line. Other calls, and agents without a line, fall back to
    // the user's own phone.
    const hat = callType.startsWith('WA_') && depo.wpHatlar.find((h) => h.sorumluId === sorumluId)
    if (depo.aramaKaydiOlmayanlar.includes(sorumluId)) return
    depo.aramaKayitlari.push({
      id: depo.yeniId(),
      adayId: aday.id,
      sorumluId,
      callType,
      callDate,
      duration,
      phoneNumber: aday.telefon,
      responsibleNumber: hat ? hat.telefonNo : bul(depo.kullanicilar, sorumluId)!.phone,
      sesVar: duration > 20 && r.olasi(0.6),
    })
  }
  function gorusme(aday: AdayKaydi, durumu: number, createDate: string, kategori: OlumsuzKategori | null = null) {
    // Result 1 stands for nobody reached: the call is then MISSED with length 0 and the note has
    // no text.
    const ulasildi = durumu !== 1
    if (r.olasi(0.85))
      arama(
        aday,
        createDate,
        ulasildi ? r.sec(['OUTGOING', 'INCOMING', 'WA_OUTGOING'] as const) : 'MISSED',
        ulasildi ? r.arasi(3, 420) : 0,
      )
    depo.gorusmeNotlari.push({
      id: depo.yeniId(),
      adayId: aday.id,
      userId: aday.sorumluId!,
      durumu,
      olumsuzKategori: kategori,
      icerik: ulasildi ? r.sec(ISTEKLER) : '',
      createDate,
    })
    // Overwritten by each note, so the notes of a candidate must be added from old to new.
    aday.updateDate = createDate
  }
  // Dates the plan by updateDate, so it must follow the gorusme in which the call was agreed.
  const planla = (aday: AdayKaydi, planAt: string, status: 0 | 1 = 0) =>
    depo.followuplar.push({
      id: depo.yeniId(),
      adayId: aday.id,
      planAt,
      note: r.sec(ISTEKLER),
      hatirlatmaAktif: r.olasi(0.5) ? 1 : 0,
      status,
      createdById: aday.sorumluId!,
      createDate: aday.updateDate,
    })
  // The question comes at minute 2 and the reply between 5 and 55 of the same hour, so the order
  // holds. What would lie in the future is left out.
  function mesajlas(aday: AdayKaydi, gunOnce: number, cevapli: boolean) {
    const saat = r.arasi(9, 16)
    const ekle = (mesajType: 0 | 1, content: string, dk: number) => {
      const createDate = an(gunOnce, saat, dk)
      if (createDate > simdi) return
      // An agent without a line writes from the first one, so at least one line must exist.
      const hat = depo.wpHatlar.find((h) => h.sorumluId === aday.sorumluId) ?? depo.wpHatlar[0]
      depo.chatMesajlari.push({
        id: depo.yeniId(),
        adayId: aday.id,
        mesajType,
        messageFromPhone: mesajType ? hat.telefonNo : aday.telefon,
        content,
        createDate,
        userId: mesajType ? aday.sorumluId : null,
      })
    }
    ekle(0, r.sec(SORULAR), 2)
    if (cevapli) ekle(1, 'Merhaba, hemen yardımcı olalım. Size ne zaman ulaşabiliriz?', r.arasi(5, 55))
  }

  // The clinic's calendar shows two examinations a day at each branch of the group, this week and the next.
  for (const sube of subeler) {
    const doktorlar = depo.doktorlar.filter((d) => d.subeIdler.includes(sube.id))
    // Thirteen days from the start of the week: all of this week and the next without its last
    // day.
    for (let g = 0; g < 13; g++) {
      const gun = gunEkle(haftaBasi(), g)
      for (const saat of ['11:15', '16:30']) {
        const gecti = gun < bugun()
        const verildi = r.arasi(1, 9)
        // Read before adayYap raises the counter, so every third candidate number stays away from
        // a past appointment.
        const geldi = gecti && sira % 3 !== 0
        // A past day of this week is at most six days back, so 8 to 16 days ago is before the
        // appointment. For the others it is 0 to 8 days ago, capped at now.
        const verilmeTarih = gecmis(an(gecti ? 7 + verildi : verildi - 1))
        // Made at least 8 days before verildi, which is still a day earlier than the 7 + verildi
        // used for past appointments.
        const aday = adayYap(geldi || !gecti ? 2 : 8, an(verildi + r.arasi(8, 20)), { subeId: sube.id })
        gorusme(aday, 10, verilmeTarih)
        // A branch needs at least one doctor here, as the doctor is picked by remainder from its
        // list.
        depo.crmRandevular.push({
          id: depo.yeniId(),
          adayId: aday.id,
          subeId: sube.id,
          // Who has no doctor yet is seen by whoever is free.
          doktorId: sira % 3 ? doktorlar[sira % doktorlar.length].id : null,
          sorumluId: aday.sorumluId,
          randevuTipi: sira % 4 ? 'MUAYENE' : null,
          baslamaTarih: `${gun} ${saat}:00`,
          bitisTarih: `${gun} ${bitisSaati(saat, 15)}:00`,
          aciklama: ISTEKLER[sira % ISTEKLER.length],
          verilmeTarih,
          durum: gecti ? (geldi ? 'R' : 'A') : 'B',
          durumTarih: gecti ? `${gun} ${saat}:00` : null,
          sonucSorumluId: gecti ? aday.sorumluId : null,
          teyitDurum: gecti || g % 3 === 0 ? 1 : 0,
          teyitTarih: null,
        })
      }
    }
  }

  for (const [durum, adet] of DURUMLAR)
    for (let i = 0; i < adet; i++) {
      // Every sixth of those who still wait has waited for long.
      const gunOnce = durum === 0 || durum === 9 ? (i % 6 ? r.arasi(0, 4) : r.arasi(35, 90)) : r.arasi(1, 118)
      // Who is due to be called back was spoken to some days before, and came in before that.
      const aday = adayYap(durum, gecmis(an(durum === 9 ? gunOnce + 3 : gunOnce)))
      // The last contact falls at most 12 days after the lead came and not after today: 30 days
      // ago gives 18 to 30, 5 days ago gives 0 to 5.
      const sonGun = Math.max(0, gunOnce - r.arasi(0, Math.min(gunOnce, 12)))
      // The table is searched backwards, from state to result. If several results lead to one
      // state, the lowest number is found first; a state without any stays undefined and gets no
      // note here.
      const sonuc = SONUCLAR.find(([d]) => d === durum)?.[1]
      if (r.olasi(0.4)) mesajlas(aday, sonGun, i % 3 !== 0)
      if (sonuc) {
        const kategori = sonuc === 2 ? OLUMSUZLAR[i % OLUMSUZLAR.length] : null
        aday.olumsuzKategori = kategori
        // Every fourth has an unanswered try on the day after arrival.
        if (i % 4 === 0 && gunOnce > 2) gorusme(aday, 1, gecmis(an(gunOnce - 1)))
        // With sonGun equal to gunOnce the drawn hour may fall before the arrival, so the later of
        // the two is taken; sorting works because both are texts from year to second.
        const [, sonra] = [aday.createDate, gecmis(an(sonGun))].sort()
        gorusme(aday, sonuc, sonra, kategori)
        // Some were left without a next call.
        if ([3, 13, 1].includes(sonuc) && i % 5) planla(aday, an(-r.arasi(1, 12)))
      }
      if (durum === 9) {
        aday.donulecekSayisi = 1 + (i % 5)
        // Spoken to a day after arrival and due two days later: with gunOnce 2 the lead came 5
        // days ago, was called 4 days ago and was due 2 days ago.
        gorusme(aday, i % 2 ? 1 : 13, an(gunOnce + 2))
        planla(aday, gecmis(an(gunOnce)), 1)
      }
    }

  // Patients of the clinic whom the call centre brought in.
  const planlilar = new Set(depo.planlar.filter((p) => p.durum !== 'A').map((p) => p.hastaId))
  // Takes patients who already have an agent, and of those with a plan in a state other than A the
  // ones with an even id.
  const getirdigi = depo.hastalar.filter((h) => !h.silindi && (h.sorumluId || (planlilar.has(h.id) && h.id % 2 === 0)))
  for (const [i, hasta] of getirdigi.entries()) {
    // Two of three are dealt out in turn; the third keeps its agent, or gets the first if it has
    // none.
    const sorumluId = i % 3 ? temsilciler[i % temsilciler.length] : (hasta.sorumluId ?? temsilciler[0])
    hasta.sorumluId = sorumluId
    // The approval must name the same agent as the patient, or the two would credit different
    // people.
    for (const plan of depo.planlar) if (plan.hastaId === hasta.id && plan.onay) plan.onay.sorumluId = sorumluId
    const { ad, soyad, telefon, subeId, id: hastaId } = hasta
    const donusumTarihi = gecmis(`${hasta.tarih} 12:00:00`)
    // At least two days before registration, so the call on the day before it still comes after
    // the lead.
    const createDate = `${gunEkle(hasta.tarih, -r.arasi(2, 15))} 10:20:00`
    // The clinic's own data replaces the generated name, phone and branch, and hastaId ties the
    // candidate to the patient.
    const aday = adayYap(7, createDate, {
      ad,
      soyad,
      telefon,
      subeId,
      sorumluId,
      donusumTarihi,
      donusumSorumluId: sorumluId,
      donusumSubeId: subeId,
      hastaId,
    })
    gorusme(aday, 10, `${gunEkle(hasta.tarih, -1)} 15:10:00`)
  }

  // Leads also come back: they click again, or another agent takes them over.
  for (const [i, aday] of depo.adaylar.filter((_, n) => n % 11 === 0).entries()) {
    // Takes every eleventh candidate of the whole table and deals out the five kinds in turn, so
    // the sixth one taken gets the first kind again.
    const tur = (['TEKRAR_TIKLAMA', 'DEVRALINAN', 'DEVIR_GELEN', 'SURELI_MESAJ', 'MANUEL_ATAMA'] as const)[i % 5]
    leadGeldi(depo, aday.id, aday.sorumluId!, tur, {
      bumpKaynak:
        tur === 'DEVRALINAN' ? 'WP' : tur === 'DEVIR_GELEN' ? 'EDIT' : tur === 'MANUEL_ATAMA' ? 'TOPLU' : null,
      an: gecmis(an(r.arasi(0, 20))),
    })
  }
}
