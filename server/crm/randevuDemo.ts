/*
 * Seeds the store with demo appointments: tomorrow's chosen hours are topped up to a set count,
 * and today gets rows placed relative to the current quarter hour. Call centre rows go through one
 * inner helper, which writes a candidate, a lead arrival, a note and the appointment, tied
 * together by the candidate's id. The store must already hold agents' candidates, ads, doctors and
 * branch 2's clinic appointments and patients, because the rows draw on them.
 */
import { bitisSaati, type GelisDurumu } from '../../src/patient/randevu/randevu'
import { bugun, gunEkle, simdiMetni, type Gun } from '../../src/shared/tarih'
import { rastgele } from '../rastgele'
import type { Depo } from '../store'
import { adayEkle, leadGeldi } from './adayKaydi'

const KISILER =
  'Işılay Sönmez,İhsan Çiftçi,Gülşah Ersoy,Orçun Ilgaz,Şengül Aksu,Ulaş İpekçi,Çiçek Tan,Özlem Uysal,Irmak Duru,Yücel Şanlı'.split(
    ',',
  )

/** Hours that are full, filling up or only look so, and a day of appointments around this very moment. */
export function randevuDemo(depo: Depo) {
  const r = rastgele(88)
  const yarin = gunEkle(bugun(), 1)
  // Candidates without an agent add nothing here. The ids are distinct and ascending, and the
  // helper alternates between the first two.
  const temsilciler = [...new Set(depo.adaylar.flatMap((a) => a.sorumluId ?? []))].sort((a, b) => a - b)
  const hekimler = (subeId: number) => depo.doktorlar.filter((d) => d.subeIdler.includes(subeId))
  let sira = 0

  function randevu(subeId: number, gun: Gun, saat: string, { durum = 'B' as GelisDurumu, hekimsiz = false } = {}) {
    const [ad, soyad] = KISILER[sira % KISILER.length].split(' ')
    const sorumluId = temsilciler[sira % 2]
    const [createDate, verilmeTarih] = [`${gunEkle(bugun(), -4)} 10:05:00`, `${gunEkle(bugun(), -1)} 15:20:00`]
    const { id: adayId } = adayEkle(depo, {
      ad,
      soyad,
      telefon: `0546${7200000 + sira * 3301}`,
      rumuz: `${ad} ${soyad}`,
      durumu: 2,
      createDate,
      updateDate: verilmeTarih,
      sorumluId,
      subeId,
      reklamId: r.sec(depo.reklamlar).id,
    })
    leadGeldi(depo, adayId, sorumluId, 'GELEN_DATA', { an: createDate })
    depo.gorusmeNotlari.push({
      id: depo.yeniId(),
      adayId,
      userId: sorumluId,
      durumu: 10,
      olumsuzKategori: null,
      icerik: 'Randevu için anlaşıldı',
      createDate: verilmeTarih,
    })
    // Status 'B' leaves the result's time and agent null; another status, such as 'R', fills both,
    // with the start time as the result's time.
    depo.crmRandevular.push({
      id: depo.yeniId(),
      adayId,
      subeId,
      doktorId: hekimsiz ? null : r.sec(hekimler(subeId)).id,
      sorumluId,
      randevuTipi: 'MUAYENE',
      baslamaTarih: `${gun} ${saat}:00`,
      bitisTarih: `${gun} ${bitisSaati(saat, 15)}:00`,
      aciklama: 'İlk muayene, ağrısı var',
      verilmeTarih,
      durum,
      durumTarih: durum === 'B' ? null : `${gun} ${saat}:00`,
      sonucSorumluId: durum === 'B' ? null : sorumluId,
      teyitDurum: ([0, 1, 2, 3] as const)[sira % 4],
      teyitTarih: sira % 4 ? verilmeTarih : null,
    })
    // Raised only once all records are pushed, so the name, phone number, agent and confirmation
    // state of one appointment come from the same count.
    sira++
  }

  function saatiDoldur(subeId: number, saat: string, adet: number) {
    // Appointments already in that hour count towards the target, so only the shortfall is added.
    // Quarters wrap: a target of 6 from empty gives 00, 15, 30, 45, 00, 15.
    const dolu = depo.crmRandevular.filter((x) => x.subeId === subeId && x.baslamaTarih.startsWith(`${yarin} ${saat}`))
    for (let i = dolu.length; i < adet; i++) randevu(subeId, yarin, `${saat}:${['00', '15', '30', '45'][i % 4]}`)
  }
  saatiDoldur(1, '11', 6)
  saatiDoldur(1, '12', 4)
  saatiDoldur(2, '10', 3)
  // A clinic's own patients don't count against the call centre's limit.
  const ornek = depo.randevular.find((x) => x.subeId === 2)!
  const hastalar = depo.hastalar.filter((h) => h.subeId === 2)
  const klinikte = depo.randevular.filter((x) => x.subeId === 2 && x.baslamaTarih.startsWith(`${yarin} 10`)).length
  // Tops the hour up to nine, with even counts at 10:00 and odd ones at 10:30. Patients are taken
  // from the end of the branch's list, so it must be long enough for the highest count, 8.
  for (let i = klinikte; i < 9; i++)
    depo.randevular.push({
      ...ornek,
      id: depo.yeniId(),
      hastaId: hastalar[hastalar.length - 1 - i].id,
      doktorId: r.sec(hekimler(2)).id,
      baslamaTarih: `${yarin} 10:${i % 2 ? '30' : '00'}:00`,
      bitisTarih: `${yarin} ${i % 2 ? '11:00' : '10:30'}:00`,
      durum: 'B',
    })

  // Missed and not marked, come, being seen, next without a doctor, and two at one time.
  const [, s, d] = /(\d\d):(\d\d)/.exec(simdiMetni())!
  // Rounds down to the quarter: 14:37 is 877 minutes, which becomes 870, or 14:30.
  const ceyrek = Math.floor((Number(s) * 60 + Number(d)) / 15) * 15
  const bugunku: [fark: number, ayar?: Parameters<typeof randevu>[3]][] = [
    [-120],
    [-60, { durum: 'R' }],
    [0],
    [30, { hekimsiz: true }],
    [45],
    [45],
  ]
  for (const [fark, ayar] of bugunku) {
    const dk = ceyrek + fark
    // Rows outside 08:00 to 23:00 are dropped, which also keeps the offsets within today. At 08:10
    // the quarter is 480, so -120 and -60 give 360 and 420 and are skipped.
    if (dk >= 8 * 60 && dk < 23 * 60) randevu(1, bugun(), bitisSaati('00:00', dk), ayar)
  }
}
