/*
 * Adds many unanswered leads, odd names, doubled candidates and shared or useless phone numbers to
 * a store that already holds candidates. New records go through ekle, which creates the candidate
 * and then its arrival record; ulasilamadi adds the failed call and the next try. The store must
 * already contain agents, branches, ads, an appointment with durum 'B' and at least two clinic
 * patients, since the code copies from them.
 */
import { tamAd } from '../../src/shared/metin'
import { bugun, gunEkle, simdiMetni } from '../../src/shared/tarih'
import { rastgele } from '../rastgele'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { adayEkle, leadGeldi } from './adayKaydi'
import type { AdayKaydi } from './tablolar'

const ADLAR = 'Aslı Berk Cemre Deniz Emre Fulya Gizem Hakan Irmak İdil Kaan Levent Melis Nazlı Okan Pınar'.split(' ')
const SOYADLAR = 'Aksoy Bulut Candan Duran Eren Fidan Gündüz Halıcı Işıldak İpek Kaplan'.split(' ')

/** What the lead list and the merge of doubled candidates have to cope with. */
export function leadDemo(depo: Depo) {
  const r = rastgele(77)
  const simdi = simdiMetni()
  // For today the drawn time may still lie ahead, so it is cut back to now.
  const an = (gunOnce: number) => {
    const zaman = `${gunEkle(bugun(), -gunOnce)} ${r.arasi(10, 17)}:${r.arasi(10, 59)}:00`
    return zaman > simdi ? simdi : zaman
  }
  // Takes agents from the candidates, once each and without the unassigned ones, so new leads go
  // to people who already have some.
  const temsilciler = [...new Set(depo.adaylar.flatMap((a) => a.sorumluId ?? []))]
  const subeler = [...new Set(depo.adaylar.flatMap((a) => a.subeId ?? []))]

  // Fields in ek replace the defaults because they are spread last. The phone number grows with
  // the count of candidates: position 100 adds 391700 to the base. It keeps its length up to
  // position 2016.
  function ekle(createDate: string, ek: Partial<AdayKaydi>): AdayKaydi {
    const sira = depo.adaylar.length
    const [ad, soyad] = [r.sec(ADLAR), r.sec(SOYADLAR)]
    const aday = adayEkle(depo, {
      ad,
      soyad,
      telefon: `0546${2100000 + sira * 3917}`,
      durumu: 5,
      createDate,
      sorumluId: temsilciler[sira % temsilciler.length],
      subeId: r.sec(subeler),
      reklamId: r.sec(depo.reklamlar).id,
      ...ek,
    })
    // Keeps a nickname that was passed in and fills the full name only where there is none.
    aday.rumuz ||= tamAd(aday)
    if (aday.sorumluId) leadGeldi(depo, aday.id, aday.sorumluId, 'GELEN_DATA', { an: createDate })
    return aday
  }
  /** The agent rang in vain, and planned another try. */
  function ulasilamadi(aday: AdayKaydi, createDate: string) {
    // Callers must pass a candidate with an agent, who becomes the author of the note, the call
    // and the follow-up.
    const userId = aday.sorumluId!
    const not = { id: depo.yeniId(), adayId: aday.id, userId, durumu: 1, olumsuzKategori: null, icerik: '', createDate }
    depo.gorusmeNotlari.push(not)
    // Agents without call records still get the note and the follow-up, so for them a talk can
    // exist without a call.
    if (!depo.aramaKaydiOlmayanlar.includes(userId))
      depo.aramaKayitlari.push({
        id: depo.yeniId(),
        adayId: aday.id,
        sorumluId: userId,
        callType: 'MISSED',
        callDate: createDate,
        duration: 0,
        phoneNumber: aday.telefon,
        responsibleNumber: bul(depo.kullanicilar, userId)!.phone,
        sesVar: false,
      })
    depo.followuplar.push({
      id: depo.yeniId(),
      adayId: aday.id,
      planAt: `${gunEkle(bugun(), r.arasi(1, 6))} ${r.arasi(10, 17)}:30:00`,
      note: 'Ulaşılamadı, yeniden denenecek',
      hatirlatmaAktif: 0,
      status: 0,
      createdById: userId,
      createDate,
    })
  }

  // A campaign brought more people in these days than answer their phones.
  for (let i = 0; i < 145; i++) {
    // Spreads 145 leads over today and the eight days before: today gets 17, each other day 16.
    // The same moment serves the lead and its failed call.
    const createDate = an(i % 9)
    ulasilamadi(ekle(createDate, {}), createDate)
  }
  // Names come from outside, as people typed them.
  ekle(an(0), { durumu: 0, ad: '<b>Kalın</b>', soyad: 'Yazar' })
  ekle(an(0), { durumu: 0, ad: '=1+1', soyad: 'Hesap', rumuz: '=HYPERLINK("http://ornek.test")' })

  // People who were recorded twice: two ads, two spellings, two agents.
  const acik = depo.adaylar.filter((a) => !a.hastaId && a.durumu === 3).slice(0, 3)
  for (const aday of acik) {
    const { ad, telefon, subeId } = aday
    // The second record shares first name, phone and branch but not the surname, so phone and name
    // give different signs of a match.
    const yeni = ekle(an(1), { ad, soyad: 'Kaya', telefon, subeId, aciklama: 'Kan sulandırıcı kullanıyor' })
    ulasilamadi(yeni, yeni.createDate)
  }
  // Collected before the copies are made, and used again at the end for the shared family number.
  const klinikte = depo.adaylar.filter((a) => a.hastaId)
  for (const { ad, soyad, telefon, subeId } of klinikte.slice(0, 2)) {
    const yeni = ekle(an(2), { ad, soyad, telefon, subeId })
    ulasilamadi(yeni, yeni.createDate)
  }
  // The same examination was entered for both records.
  const randevulu = depo.crmRandevular.find((x) => x.durum === 'B')!
  const { ad, soyad, telefon, subeId } = bul(depo.adaylar, randevulu.adayId)!
  const kopya = ekle(an(1), { durumu: 2, ad, soyad, telefon, subeId })
  // The copy differs only in its own id and its candidate, so both records hold the same time,
  // doctor and outcome.
  depo.crmRandevular.push({ ...randevulu, id: depo.yeniId(), adayId: kopya.id })
  // A family shares a number; two people gave none that could be right.
  klinikte.at(-1)!.telefon = klinikte.at(-2)!.telefon
  // These two share a number without being the same person, so an equal phone alone doesn't prove
  // a double.
  ekle(an(3), { telefon: '00000000000' })
  ekle(an(4), { telefon: '00000000000' })
}
