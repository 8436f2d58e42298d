/*
 * Fills the store with sample work that is dated relative to today. It first adds three notes for
 * the first two agents, then yogunGun fills yesterday with follow-ups, talk notes and calls, and
 * finally a pass over the candidates derives past appointments from their status. The candidates,
 * doctors and agents must already be in the store, because the code looks them up there and
 * creates none itself.
 */
import { bugun, gunEkle, gunFarki, gunMetni } from '../../src/shared/tarih'
import { temsilciler } from '../cekirdek'
import { rastgele } from '../rastgele'
import type { Depo } from '../store'
import type { AdayKaydi } from './tablolar'

/** Notes on yesterday's work, and the appointments of the past months: kept, or missed twice. */
export function karneDemo(depo: Depo) {
  const dun = gunEkle(bugun(), -1)
  // At least two agents must exist: the loop below takes the id out of both, and would throw on a
  // missing one.
  const [ilk, ikinci] = temsilciler(depo)
  for (const [{ id: sorumluId }, kriter, icerik] of [
    [ilk, 'S2', 'Takip aramaları öğleden sonraya kalmış, sabah ilk iş yapılacak.'],
    [ilk, 'GENEL', 'Randevu dili çok iyi, ekiple paylaşalım.'],
    [ikinci, 'S1', 'WhatsApp mesajlarına daha hızlı dönülmeli.'],
  ] as const)
    depo.komutaNotlari.push({
      id: depo.yeniId(),
      tarih: dun,
      sorumluId,
      kriter,
      icerik,
      createDate: `${dun} 18:40:00`,
    })

  const r = rastgele(77)
  yogunGun(depo, dun)
  // Skips a candidate without a branch, a branch without doctors, and a day that isn't over yet,
  // so the outcome 'R' or 'A' is written for past days alone.
  const randevu = (aday: AdayKaydi, verilmeTarih: string, gun: string, durum: 'R' | 'A') => {
    const doktorlar = depo.doktorlar.filter((d) => aday.subeId && d.subeIdler.includes(aday.subeId))
    if (!aday.subeId || !doktorlar.length || gun >= bugun()) return
    const saat = String(r.arasi(10, 17))
    depo.crmRandevular.push({
      id: depo.yeniId(),
      adayId: aday.id,
      subeId: aday.subeId,
      doktorId: r.sec(doktorlar).id,
      sorumluId: aday.sorumluId,
      randevuTipi: 'MUAYENE',
      baslamaTarih: `${gun} ${saat}:30:00`,
      bitisTarih: `${gun} ${saat}:45:00`,
      aciklama: 'Muayene',
      verilmeTarih,
      durum,
      durumTarih: `${gun} ${saat}:30:00`,
      sonucSorumluId: aday.sorumluId,
      teyitDurum: 1,
      teyitTarih: null,
    })
  }
  for (const aday of depo.adaylar) {
    const verildi = depo.gorusmeNotlari.find((n) => n.adayId === aday.id && n.durumu === 10)?.createDate
    if (aday.durumu === 7 && verildi && aday.donusumTarihi) randevu(aday, verildi, gunMetni(aday.donusumTarihi), 'R')
    // Eight days leave room for both appointments below. A candidate created 8 days ago gets one
    // given 7 days ago for 5 days ago, and one given 4 days ago for 2 days ago.
    if (aday.durumu !== 8 || verildi || (gunFarki(aday.createDate, bugun()) ?? 0) < 8) continue
    for (const sonra of [1, 4]) {
      const gun = gunEkle(aday.createDate, sonra)
      randevu(aday, `${gun} 11:30:00`, gunEkle(gun, 2), 'A')
    }
  }
}

/** A full day: one agent after another did less, and left more undone. */
function yogunGun(depo: Depo, gun: string) {
  temsilciler(depo).forEach((kisi, sira) => {
    // A createDate with a time sorts after the bare day, so candidates created on that day itself
    // are left out.
    const kendi = depo.adaylar.filter((a) => a.sorumluId === kisi.id && a.createDate < gun)
    const olumsuz = kendi.filter((a) => a.durumu === 4).slice(0, 5)
    const takipte = kendi.filter((a) => [3, 5, 8].includes(a.durumu)).slice(0, 9)
    // Here dk counts minutes from 11:00: 250 gives hour 11 + 4 and minute 10, so 15:10.
    const ara = (aday: AdayKaydi, dk: number, duration: number) => {
      if (depo.aramaKaydiOlmayanlar.includes(kisi.id)) return
      depo.aramaKayitlari.push({
        id: depo.yeniId(),
        adayId: aday.id,
        sorumluId: kisi.id,
        callType: 'OUTGOING',
        callDate: `${gun} ${11 + Math.floor(dk / 60)}:${String(dk % 60).padStart(2, '0')}:00`,
        duration,
        phoneNumber: aday.telefon,
        responsibleNumber: kisi.phone,
        sesVar: false,
      })
    }
    // The agent's position sets how much is done: the first finishes all nine, the third (sira 2)
    // seven, and the other two keep status 1 and get no call. The hour runs from 10 to 17 and
    // starts again at 10 for the ninth.
    takipte.forEach((aday, i) => {
      depo.followuplar.push({
        id: depo.yeniId(),
        adayId: aday.id,
        planAt: `${gun} 1${i % 8}:00:00`,
        note: 'Karar verdi mi, sorulacak',
        hatirlatmaAktif: 0,
        status: i < 9 - sira ? 2 : 1,
        createdById: kisi.id,
        createDate: aday.updateDate,
      })
      if (i < 9 - sira) ara(aday, 20 * i, 480)
    })
    olumsuz.forEach((aday, i) => {
      const createDate = `${gun} 15:${10 + i * 5}:00`
      const { olumsuzKategori } = aday
      depo.gorusmeNotlari.push({
        id: depo.yeniId(),
        adayId: aday.id,
        userId: kisi.id,
        durumu: 2,
        olumsuzKategori,
        icerik: 'Yeniden arandı, istemiyor',
        createDate,
      })
      // The call falls on the minute of its note, as 250 + i * 5 matches 15:10 plus i * 5. The
      // first sira notes of an agent stay without a call.
      if (i >= sira) ara(aday, 250 + i * 5, 60)
    })
  })
}
