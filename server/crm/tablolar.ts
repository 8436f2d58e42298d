import { bitisSaati } from '../../src/patient/randevu'
import { bugun, gunEkle, haftaBasi } from '../../src/shared/tarih'
import type { Depo } from '../store'
import type { CrmRandevuKaydi } from './randevu'

export function crmTablolari() {
  return { crmRandevular: [] as CrmRandevuKaydi[] }
}

const ADAYLAR = [
  ['Işıl Karaca', 'İmplant fiyatını sordu, fiyat muayenede verilecek'],
  ['Yiğit Şen', 'Ön dişi kırık, acele ediyor'],
  ['İbrahim Güçlü', 'Eşiyle birlikte gelecek'],
  ['Çağla Öz', 'Gülüş tasarımı için görüşecek'],
  ['Ümran Ilıca', ''],
] as const

/** Two examinations a day at each branch of the group, this week and the next. */
export function crmDemo(depo: Depo) {
  const sorumluId = depo.kullanicilar.find((k) => k.kullaniciAdi === 'dijital_user')!.id
  let n = 0
  for (const sube of depo.subeler.filter((s) => s.tip === '1')) {
    const doktorlar = depo.doktorlar.filter((d) => d.subeIdler.includes(sube.id))
    for (let g = 0; g < 13; g++) {
      const gun = gunEkle(haftaBasi(), g)
      for (const saat of ['11:15', '16:30']) {
        const [adayHastaAd, aciklama] = ADAYLAR[++n % ADAYLAR.length]
        depo.crmRandevular.push({
          id: depo.yeniId(),
          subeId: sube.id,
          adayHastaAd,
          adayHastaTelefon: `0544${String(3100000 + n * 4711)}`,
          // Who has no doctor yet is seen by whoever is free.
          doktorId: n % 3 ? doktorlar[n % doktorlar.length].id : null,
          sorumluId: n % 7 ? sorumluId : null,
          randevuTipi: n % 4 ? 'MUAYENE' : null,
          baslamaTarih: `${gun} ${saat}:00`,
          bitisTarih: `${gun} ${bitisSaati(saat, 15)}:00`,
          aciklama,
          durum: gun >= bugun() ? 'B' : n % 3 ? 'R' : 'A',
        })
      }
    }
  }
}
