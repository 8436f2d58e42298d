/*
 * Books, changes and lists the examinations that the call centre arranges for candidates, and
 * lists the calls still planned. Booking and editing share the checks of time, doctor and text,
 * which all run before the first write, so a refused request leaves the store as it was. An
 * appointment starts as 'B' and gets its result through sonucYaz, which also fixes whose result it
 * is. The lists depend on that: an expected appointment goes by the candidate's present agent, a
 * finished one by the owner of the result.
 */
import { Hono } from 'hono'
import type { CrmRandevu } from '../../src/clinic/randevu/types'
import { SAATLIK_RANDEVU, type TeyitDurumu } from '../../src/crm/aday'
import type { AramaSatiri, MonitorSatiri, RandevuSatiri } from '../../src/crm/randevu/types'
import type { KlinikTakvimSatir } from '../../src/crm/types'
import { bitisSaati, gelisDurumlari, randevuZamaniHatasi, type GelisDurumu } from '../../src/patient/randevu/randevu'
import { grupla, sirala } from '../../src/shared/liste/liste'
import { tamAd } from '../../src/shared/metin'
import { bugun, gunMetni, simdiMetni } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { takvimSuzgeci } from '../clinic/randevu'
import { aralikOku, aralikta, govdeOku, gun, kayitGunu, metin, rakam, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import { randevuSahibi, temsilcininLeadi } from '../kayitSahibi'
import { kullaniciAdi, rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { anOku, calisiyorMu } from '../patient/randevu'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { adayGerekli, crmMi, crmYoneticisiMi, planinAramasi, planYaniti, randevuYaniti, sorumluKapsami } from './aday'
import { temsilciYaniti } from './katalog'
import { klinikHastasiniGorur } from './klinikHasta'
import { aramaPlanlari, dusenRandevular } from './sayim'
import type { CrmRandevuKaydi } from './tablolar'

/**
 * The length of an appointment in minutes: one that starts at 09:45 ends at 10:00.
 */
const SURE_DK = 15
/**
 * Cuts the seconds off: "2024-05-01 10:15:00" becomes "2024-05-01 10:15". Both the date and the
 * time have a fixed width.
 */
const dakikasiz = (an: string) => an.slice(0, 16)

/** What every booking keeps to: bookable times, the doctor's branch, and the number that a branch takes in an hour. */
function zamanOku(depo: Depo, govde: Govde, subeId: number, eski?: CrmRandevuKaydi) {
  // The rules on time apply only to a new or changed start. An appointment that keeps its start
  // can still get another doctor or text when that time could no longer be booked.
  const baslamaTarih = anOku(govde.baslamaTarih)
  // Hours and minutes with leading zeros, so comparing them as text is comparing times: "07:45" is
  // below "08:00".
  const saat = baslamaTarih.slice(11, 16)
  // The first 13 characters hold the date and the hour, so 10:00 and 10:45 of one day are the same
  // hour.
  const ayniSaat = (an: string) => an.slice(0, 13) === baslamaTarih.slice(0, 13)
  if (baslamaTarih !== eski?.baslamaTarih && (saat < '08:00' || saat > '22:45' || Number(saat.slice(3)) % 15))
    reddet(400, 'Randevu 08:00 ile 22:45 arasında, çeyrek saatlerde başlar.')
  const zamanHatasi = baslamaTarih !== eski?.baslamaTarih && randevuZamaniHatasi(kayitGunu(baslamaTarih), saat)
  if (zamanHatasi) reddet(400, zamanHatasi)
  // Appointments count whatever their status, also those given up. The one being edited does not
  // count, and it may move within its own hour even if that hour is full.
  const dolu = depo.crmRandevular.filter((r) => r.subeId === subeId && r !== eski && ayniSaat(r.baslamaTarih))
  if (dolu.length >= SAATLIK_RANDEVU && !(eski && ayniSaat(eski.baslamaTarih)))
    reddet(409, `Saat ${saat.slice(0, 2)}:00 dolu: bir saatte en çok ${SAATLIK_RANDEVU} CRM randevusu verilebilir.`)
  return { baslamaTarih, bitisTarih: `${baslamaTarih.slice(0, 10)} ${bitisSaati(saat, SURE_DK)}:00` }
}
/** A doctor of the branch, or the one whom the record already names: he may have left since. */
function doktorOku(depo: Depo, deger: unknown, subeId: number, kayitli?: number | null): number | null {
  // Null means that no doctor was named, and the callers treat it differently: a new booking is
  // refused, an edit keeps the doctor it had.
  const id = rakam(deger)
  return id == null || id === kayitli || calisiyorMu(depo, id, subeId)
    ? id
    : reddet(400, 'Seçilen hekim adayın kayıtlı şubesinde çalışmıyor.')
}
const aciklamaOku = (deger: unknown) => metin(deger, 500) || reddet(400, 'Randevu açıklaması zorunlu.')

/** Books an examination for a candidate at its saved branch. */
function randevuVer(c: Baglam, depo: Depo, govde: Govde): CrmRandevuKaydi {
  // The order matters: everything that can be refused is read and checked first, because the old
  // appointments and planned calls are given up further down and nothing would bring them back.
  const aday = adayGerekli(c, depo, rakam((govde.adayHasta as { id?: unknown } | undefined)?.id))
  const aciklama = aciklamaOku(govde.aciklama)
  // The note must be of today and carry result 10; yesterday's does not open a second booking.
  const notVar = depo.gorusmeNotlari.some(
    (n) => n.adayId === aday.id && n.durumu === 10 && gunMetni(n.createDate) === bugun(),
  )
  if (!notVar) reddet(400, 'Önce randevu verildiğine dair görüşme notu girin.')
  // The branch is taken from the candidate's record and not from the request; the doctor and the
  // hourly limit are then checked against it.
  const subeId = aday.subeId ?? reddet(400, 'Önce adayın şubesini kaydedin.')
  const doktorId =
    doktorOku(depo, (govde.doktor as { id?: unknown } | undefined)?.id, subeId) ?? reddet(400, 'Hekim seçiniz.')
  // Checked while the candidate's earlier appointment still stands, so that one also takes up a
  // place if it is in the same hour.
  const zaman = zamanOku(depo, govde, subeId)

  // A candidate comes once: whatever was still expected is given up for the new appointment.
  for (const eski of depo.crmRandevular) if (eski.adayId === aday.id && eski.durum === 'B') sonucYaz(depo, eski, 'A')
  // Calls still planned are closed with 2, the status that acikAramalar leaves out, so nobody is
  // told to call about an appointment already made.
  for (const plan of depo.followuplar) if (plan.adayId === aday.id && plan.status === 0) plan.status = 2
  // Statuses 1, 2 and 7 stay as they are; any other becomes 2.
  if (![1, 2, 7].includes(aday.durumu)) aday.durumu = 2
  aday.updateDate = simdiMetni()
  // The agent of the candidate gets the appointment, even if somebody else books it; the user who
  // books is entered only where the candidate has no agent.
  const randevu: CrmRandevuKaydi = {
    id: depo.yeniId(),
    adayId: aday.id,
    subeId,
    doktorId,
    sorumluId: aday.sorumluId ?? c.get('kullanici').id,
    randevuTipi: 'MUAYENE',
    ...zaman,
    aciklama,
    verilmeTarih: simdiMetni(),
    durum: 'B',
    durumTarih: null,
    sonucSorumluId: null,
    teyitDurum: 0,
    teyitTarih: null,
  }
  depo.crmRandevular.push(randevu)
  return randevu
}

/** A result stays with whoever had the candidate when it came, also when it is corrected later. */
function sonucYaz(depo: Depo, randevu: CrmRandevuKaydi, durum: GelisDurumu) {
  // The owner is worked out before the new status is written, since it is asked of the record as
  // it stood. Going back to 'B' clears it, so the appointment follows the candidate's agent again.
  const sonucSorumluId = durum === 'B' ? null : randevuSahibi(depo)(randevu) || null
  Object.assign(randevu, { durum, sonucSorumluId })
}
/**
 * Marks an arrival by hand and notes the time. When randevuVer gives up an older appointment it
 * calls sonucYaz directly, and durumTarih stays untouched.
 */
function gelisIsaretle(depo: Depo, randevu: CrmRandevuKaydi, deger: unknown) {
  const durum = metin(deger, 10)
  // Looks only at the table's own keys, so a name that every object inherits, such as toString, is
  // refused too.
  if (!Object.hasOwn(gelisDurumlari, durum)) reddet(400, 'Geliş durumu geçersiz')
  sonucYaz(depo, randevu, durum as GelisDurumu)
  randevu.durumTarih = simdiMetni()
}

/** The next call that somebody still owes each candidate: the planned one, or a passed one that nobody has made. */
function acikAramalar(depo: Depo) {
  // Both groupings are made once and then serve every row of a list. They show the store at that
  // moment, so the function is made anew for a request.
  const notlar = grupla(depo.gorusmeNotlari, (n) => n.adayId)
  const planlar = grupla(
    depo.followuplar.filter((f) => f.status < 2),
    (f) => f.adayId,
  )
  return (adayId: number): string | null => {
    // Latest first, so the search finds the latest call with status 0, and without one the latest
    // of the passed calls. Plans with status 2 or more were already left out.
    const kendi = sirala(planlar.get(adayId) ?? [], (f) => f.planAt, 'azalan', { metin: 'duz' })
    const acik = kendi.find((f) => f.status === 0) ?? kendi[0]
    // Only a passed call needs this test: if one of the candidate's notes counts as its call,
    // nothing is owed and the result is null.
    const arandi = acik?.status === 1 && notlar.get(adayId)?.some((n) => planinAramasi(acik, n.createDate))
    return acik && !arandi ? dakikasiz(acik.planAt) : null
  }
}

/** Examinations that the call centre books for candidates; the clinic's calendar shows them and marks the arrival. */
export function crmRandevuRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const subeBul = (id: number | null) => {
    const sube = bul(depo.subeler, id)
    return sube ? { id: sube.id, ad: sube.ad, rumuz: sube.rumuz } : null
  }
  const sorumluBul = (id: number | null) => {
    const kullanici = bul(depo.kullanicilar, id)
    return kullanici ? temsilciYaniti(kullanici) : null
  }
  // The dates are compared as plain text, which puts them in order of time because the year comes
  // first and every part has a fixed width.
  const zamanSirali = <T extends { baslamaTarih: string }>(kayitlar: readonly T[]) =>
    sirala(kayitlar, (r) => r.baslamaTarih, 'artan', { metin: 'duz' })
  // A function and not a map, so that each request sees the candidates of that moment.
  const adaylar = () => new Map(depo.adaylar.map((a) => [a.id, a]))

  app.get('/api/v2/klinik/randevu-crm/liste', (c) => {
    const randevular = depo.crmRandevular.filter(takvimSuzgeci(c))
    // Prepared once for the whole list and then asked for each row.
    const sahibi = randevuSahibi(depo)
    return c.json(
      randevular.map((r): CrmRandevu => {
        const aday = bul(depo.adaylar, r.adayId)
        return {
          id: r.id,
          adayHastaAd: aday ? `${aday.ad} ${aday.soyad}` : '',
          adayHastaTelefon: aday?.telefon ?? '',
          doktorId: r.doktorId,
          doktorAdSoyad: doktorAdi(depo, r.doktorId),
          sorumluAd: kullaniciAdi(depo, sahibi(r)),
          randevuTipi: r.randevuTipi,
          baslamaTarih: r.baslamaTarih,
          bitisTarih: r.bitisTarih,
          aciklama: r.aciklama,
          durum: r.durum,
        }
      }),
    )
  })
  app.post('/api/v2/klinik/randevu-crm/:id/durum', async (c) => {
    const randevu = gerekli(depo.crmRandevular, yolId(c), 'Randevu bulunamadı')
    // The clinic's side is bound to the branch of the appointment, not to a call centre role or to
    // the candidate's agent.
    subeGerekli(c, randevu.subeId)
    gelisIsaretle(depo, randevu, (await govdeOku(c)).durum)
    return c.json({})
  })

  /** The appointment of a request: of one's own candidates, or one that the user has given. */
  function randevuGerekli(c: Baglam, { id }: Govde): CrmRandevuKaydi {
    rolGerekli(c, crmMi)
    const randevu = gerekli(depo.crmRandevular, rakam(id), 'Randevu bulunamadı')
    // The candidate is checked only if the appointment is not in the user's own name. An agent
    // thus keeps access to what he has given, also after the candidate went to somebody else.
    if (randevu.sorumluId !== c.get('kullanici').id) adayGerekli(c, depo, randevu.adayId)
    return randevu
  }
  app.post('/api/crm/hasta/randevu', async (c) => c.json(randevuYaniti(depo, randevuVer(c, depo, await govdeOku(c)))))
  app.post('/api/crm/hasta/randevu/guncelle', async (c) => {
    const govde = await govdeOku(c)
    const randevu = randevuGerekli(c, govde)
    // All three readers finish before the record is touched, so a refused time does not leave a
    // new text behind. The present record goes along to let an unchanged time and the saved doctor
    // pass.
    const yeni = {
      aciklama: aciklamaOku(govde.aciklama),
      doktorId: doktorOku(depo, govde.doktorId, randevu.subeId, randevu.doktorId) ?? randevu.doktorId,
      ...zamanOku(depo, govde, randevu.subeId, randevu),
    }
    Object.assign(randevu, yeni)
    return c.json({})
  })
  app.post('/api/crm/hasta/randevu/sil', async (c) => {
    rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER')
    // The role alone is not enough: the appointment must also pass the general check of access.
    const randevu = randevuGerekli(c, await govdeOku(c))
    depo.crmRandevular.splice(depo.crmRandevular.indexOf(randevu), 1)
    return c.json({})
  })
  app.post('/api/crm/hasta/randevu/durum', async (c) => {
    const govde = await govdeOku(c)
    gelisIsaretle(depo, randevuGerekli(c, govde), govde.durum)
    return c.json({})
  })
  app.post('/api/crm/hasta/randevu/teyit', async (c) => {
    const govde = await govdeOku(c)
    const randevu = randevuGerekli(c, govde)
    const kod = rakam(govde.teyitDurum)
    // 0 is a valid code, so the test is for null and not for any falsy value.
    if (kod == null || ![0, 1, 2, 3].includes(kod)) return reddet(400, 'Teyit durumu geçersiz')
    // Code 0 takes the confirmation back and clears its time as well.
    Object.assign(randevu, { teyitDurum: kod as TeyitDurumu, teyitTarih: kod ? simdiMetni() : null })
    return c.json({})
  })

  // Without a branch there is no day to show: the sum of all of them would look like one crowded clinic.
  app.post('/api/crm/randevu/klinik-list', async (c) => {
    const govde = await govdeOku(c)
    // Null here stands for a user who is not tied to one agent and may open every card.
    const kim = sorumluKapsami(c, null)
    const aralik = aralikOku(govde.startDate, govde.endDate)
    const subeId = rakam(govde.subeId)
    if (!subeId) return c.json([])
    const sube = gerekli(depo.subeler, subeId, 'Şube bulunamadı')
    // The fields that both kinds of appointment share, so that the two calendars look alike in one
    // list.
    const ortak = (r: { baslamaTarih: string; bitisTarih: string; doktorId: number | null }) => ({
      baslamaTarih: dakikasiz(r.baslamaTarih),
      bitisTarih: dakikasiz(r.bitisTarih),
      doktor: r.doktorId ? { id: r.doktorId, adSoyad: doktorAdi(depo, r.doktorId) } : null,
      subeRumuz: sube.rumuz,
    })
    // Fits both stores, because it asks only for the branch and the start.
    const uygun = (r: { subeId: number; baslamaTarih: string }) =>
      r.subeId === subeId && aralikta(r.baslamaTarih, aralik)
    const adayBul = adaylar()
    const hastalar = new Map(depo.hastalar.map((h) => [h.id, h]))
    const crm = depo.crmRandevular.filter(uygun).map((r): KlinikTakvimSatir => {
      const aday = adayBul.get(r.adayId)
      return {
        id: r.id,
        kaynak: 'CRM',
        ...ortak(r),
        hastaAdSoyad: aday ? tamAd(aday) : '',
        // An agent sees that the hour is taken; the card of somebody else's candidate stays closed.
        ...(aday && (!kim || aday.sorumluId === kim) && { adayHastaId: aday.id }),
      }
    })
    // flatMap can return nothing for a row: appointments of deleted or unknown patients disappear,
    // while the others stay visible even if the patient's details are withheld.
    const klinik = depo.randevular.filter(uygun).flatMap((r): KlinikTakvimSatir[] => {
      const hasta = hastalar.get(r.hastaId)
      if (!hasta || hasta.silindi) return []
      return [
        {
          id: r.id,
          kaynak: 'KLINIK',
          ...ortak(r),
          hastaAdSoyad: tamAd(hasta),
          ...(klinikHastasiniGorur(c, hasta) && {
            hastaId: hasta.id,
            hastaTel: hasta.telefon,
            hastaProtokolNo: String(hasta.protokolNo),
          }),
        },
      ]
    })
    // Both sources are sorted together. A row is told apart by kaynak and id, since the ids come
    // from two different lists.
    return c.json(zamanSirali([...crm, ...klinik]))
  })

  app.post('/api/crm/randevu/list', async (c) => {
    const govde = await govdeOku(c)
    const sorumluId = sorumluKapsami(c, rakam(govde.sorumluId))
    const aralik = aralikOku(govde.startDate, govde.endDate)
    const adayBul = adaylar()
    const acikArama = acikAramalar(depo)
    const sahibi = randevuSahibi(depo)
    const leadi = temsilcininLeadi(depo, sorumluId)
    // While an appointment is expected it belongs to whoever has the candidate now; once it has a
    // result, to the owner of that result. If a candidate moves from agent 5 to agent 8, the open
    // appointment moves to 8 and a finished one recorded for 5 stays with 5.
    const kendi = (r: CrmRandevuKaydi) =>
      sorumluId === null || (r.durum === 'B' ? leadi(adayBul.get(r.adayId)!) : sahibi(r) === sorumluId)
    // The appointments are fetched for all agents on purpose: the choice by agent is left to
    // kendi, which tells open and finished ones apart.
    return c.json(
      zamanSirali(dusenRandevular(depo, { sorumluId: null, aralik }).filter(kendi)).map((r): RandevuSatiri => {
        const aday = adayBul.get(r.adayId)
        return {
          id: r.id,
          adayHastaId: aday?.id ?? null,
          hasta: {
            ad: aday?.ad ?? '',
            soyad: aday?.soyad ?? '',
            telefon: aday?.telefon ?? '',
            durumu: aday?.durumu ?? null,
          },
          sube: subeBul(r.subeId),
          sorumlu: sorumluBul(sahibi(r)),
          doktor: r.doktorId ? { id: r.doktorId, adSoyad: doktorAdi(depo, r.doktorId) } : null,
          baslamaTarih: dakikasiz(r.baslamaTarih),
          bitisTarih: dakikasiz(r.bitisTarih),
          kayitTarih: aday?.createDate ?? '',
          aciklama: r.aciklama,
          durum: r.durum,
          durumTarih: r.durumTarih && dakikasiz(r.durumTarih),
          teyitDurum: r.teyitDurum,
          teyitTarih: r.teyitTarih && dakikasiz(r.teyitTarih),
          sonrakiArama: acikArama(r.adayId),
        }
      }),
    )
  })
  app.post('/api/crm/randevu/monitor', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const tarih = gun((await govdeOku(c)).tarih) ?? reddet(400, 'Tarih seçiniz.')
    const adayBul = adaylar()
    const sahibi = randevuSahibi(depo)
    // One day is a range with the same start and end. No agent is set, so the day is shown for
    // everybody.
    return c.json(
      zamanSirali(dusenRandevular(depo, { sorumluId: null, aralik: { bas: tarih, bit: tarih } })).map(
        (r): MonitorSatiri => {
          const aday = adayBul.get(r.adayId)
          return {
            id: r.id,
            hastaId: aday?.id ?? null,
            baslamaTarih: dakikasiz(r.baslamaTarih),
            bitisTarih: dakikasiz(r.bitisTarih),
            sube: subeBul(r.subeId)?.ad ?? '',
            sorumlu: kullaniciAdi(depo, sahibi(r)),
            hasta: aday ? tamAd(aday) : '',
            telefon: aday?.telefon ?? '',
            doktor: doktorAdi(depo, r.doktorId),
            aciklama: r.aciklama,
            durum: r.durum,
          }
        },
      ),
    )
  })

  app.post('/api/crm/followup/list', async (c) => {
    const govde = await govdeOku(c)
    const sorumluId = sorumluKapsami(c, rakam(govde.sorumluId))
    // Without a status the calls of every status are listed; 0 is a status of its own, which is
    // why the filter asks for null.
    const status = rakam(govde.status)
    const planlar = aramaPlanlari(depo, { sorumluId, aralik: aralikOku(govde.startDate, govde.endDate) })
    const adayBul = adaylar()
    return c.json(
      sirala(
        planlar.filter((f) => status == null || f.status === status),
        (f) => f.planAt,
        'artan',
        { metin: 'duz' },
      ).map((f): AramaSatiri => {
        // The agent shown is the one who has the candidate now, and the branch is the candidate's
        // as well.
        const { ad, soyad, telefon, durumu, donulecekSayisi, subeId, sorumluId: kim } = adayBul.get(f.adayId)!
        return {
          ...planYaniti(depo, f),
          hasta: { ad, soyad, telefon, durumu, donulecekSayisi },
          sube: subeBul(subeId),
          sorumlu: sorumluBul(kim),
        }
      }),
    )
  })
  return app
}
