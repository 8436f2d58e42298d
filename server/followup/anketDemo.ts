import type { AnketCevapDurumu } from '../../src/followup/anket'
import { katmanNo, mesajKatmani } from '../../src/followup/anket'
import { bugun, gunEkle, gunMetni } from '../../src/shared/tarih'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { anketMesajiYaz, bosCevap } from './anketKaydi'

const YORUMLAR: Record<AnketCevapDurumu, string[]> = {
  1: ['Ekip çok ilgiliydi.', 'Her şey anlatıldığı gibi ilerliyor.', ''],
  2: ['Randevu saatleri biraz sarkıyor.', ''],
  3: ['Geçici kronum iki kez düştü, kimse geri aramadı.', 'Ağrım geçmedi.', 'Fiyat sonradan değişti.'],
}
const METINLER = {
  A: 'Velmer Diş ailesine hoş geldiniz. İlk izleniminizi bizimle paylaşır mısınız:',
  B: 'tedaviniz nasıl gidiyor? Bir dokunuşla bize yazın:',
  C: 'tedaviniz tamamlandı. Bizi tavsiye eder misiniz:',
}

/** Approved patients are greeted, asked every second week, and asked for a score in the end; some never answer. */
export function anketDemo(depo: Depo, r: Rastgele) {
  const planlar = new Map(depo.planlar.filter((p) => p.durum === 'O' && p.onaylamaTarih).map((p) => [p.hastaId, p]))
  let sira = 0
  for (const [hastaId, plan] of planlar) {
    const hasta = depo.hastalar.find((h) => h.id === hastaId)!
    const onay = gunMetni(plan.onaylamaTarih)
    // Those approved before the stream began got none of it.
    if (++sira % 6 === 0) continue
    const numaralar = [1, ...Array.from({ length: 1 + (sira % 4) }, (_, i) => i + 2), katmanNo('C')]
    for (const [i, mesajNo] of numaralar.entries()) {
      const katman = mesajKatmani(mesajNo)!
      const gun = gunEkle(onay, 1 + i * 14)
      const gitti = gun <= bugun()
      const cevapli = gitti && r.olasi(0.45) && gunEkle(gun, 1) <= bugun()
      const durum = r.sec<AnketCevapDurumu>([1, 1, 1, 2, 2, 3])
      const nps = katman === 'C' ? r.sec([10, 9, 9, 10, 8, 7, 6, 3]) : null
      anketMesajiYaz(depo, {
        hastaId,
        segment: 'ONAYLI',
        mesajNo,
        kaynak: 'OTO',
        kanal: sira % 5 ? 'WP' : 'SMS',
        durum: gitti ? 'GONDERILDI' : 'BEKLIYOR',
        anchorTarih: plan.onaylamaTarih,
        planlananTarih: `${gun} 11:00:00`,
        gonderimTarih: gitti ? `${gun} 11:02:00` : null,
        mesajMetni: gitti
          ? `Sayın ${hasta.ad}, ${METINLER[katman]} https://velmer.example/a/${hastaId}-${mesajNo}`
          : null,
        cevap: cevapli
          ? {
              ...bosCevap(),
              tarih: `${gunEkle(gun, 1)} 19:${10 + (sira % 50)}:00`,
              nps,
              durum: nps == null ? durum : null,
              yorum: r.sec(YORUMLAR[nps == null ? durum : nps >= 9 ? 1 : nps >= 7 ? 2 : 3]) || null,
              ...(nps != null && {
                memnun: nps >= 7 ? 'Hekimin ilgisi' : null,
                gelisme: nps < 9 ? 'Bekleme süresi' : null,
              }),
              bildirimYapildi: sira % 3 === 0,
            }
          : null,
      })
    }
  }
}
