/*
 * Fills the store with the survey streams of patients who have an approved plan, so patients and
 * plans must be there first. Each schedule is split at the present moment: later messages are
 * stored as waiting or stopped, earlier ones as sent, perhaps with an answer. Most of the variety
 * comes from remainders of a running counter; chance decides only about answers.
 */
import { mesajKatmani } from '../../src/followup/anket'
import { gunEkle, gunMetni, simdiMetni } from '../../src/shared/tarih'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { anketMesajiYaz } from './anketKaydi'
import { DEMO_KOK, katmanMetni } from './anketMetni'
import { olasiCevap, onayliAkisi } from './anketMotoru'

const DURANLAR = [
  { durum: 'DURDU', iptalNedeni: 'CAP' },
  { durum: 'IPTAL', iptalNedeni: 'PLAN_DEGISTI' },
] as const

/**
 * The surveys of approved patients so far. Some never answer, some were asked for a score twice, for some the stream has
 * stopped, and a few of today's messages are not marked yet.
 */
export function anketDemo(depo: Depo, r: Rastgele) {
  // Keyed by patient, so somebody with several approved plans gets one stream, that of the last
  // plan.
  const planlar = new Map(depo.planlar.filter((p) => p.durum === 'O' && p.onaylamaTarih).map((p) => [p.hastaId, p]))
  const simdi = simdiMetni()
  let sira = 0
  for (const [hastaId, plan] of planlar) {
    const hasta = bul(depo.hastalar, hastaId)!
    // Those approved before the stream began got none of it.
    if (++sira % 6 === 0) continue
    const ortak = {
      ...({ hastaId, segment: 'ONAYLI', kaynak: 'OTO', anchorTarih: plan.onaylamaTarih } as const),
      kanal: sira % 5 ? 'WP' : 'SMS',
    } as const
    const akis = onayliAkisi(gunMetni(plan.onaylamaTarih), 1 + (sira % 4))
    const kapanis = akis.at(-1)!
    // The closing message is repeated 25 days later under the same number, unless the counter
    // divides by 3.
    if (sira % 3) akis.push({ ...kapanis, planlananTarih: `${gunEkle(kapanis.planlananTarih, 25)} 11:00:00` })
    for (const { mesajNo, planlananTarih } of akis) {
      const katman = mesajKatmani(mesajNo)!
      if (planlananTarih > simdi) {
        // Remainders 0 and 1 pick a stopped state; 2 to 8 find no entry and leave the message
        // waiting.
        anketMesajiYaz(depo, { ...ortak, mesajNo, planlananTarih, ...(DURANLAR[sira % 9] ?? { durum: 'BEKLIYOR' }) })
        continue
      }
      // Minutes run from 10 to 59, so they always have two digits: counter 7 answers at 19:17.
      const cevapTarih = `${gunEkle(planlananTarih, 1)} 19:${10 + (sira % 50)}:00`
      const cevapli = r.olasi(katman === 'C' ? 0.85 : 0.45) && cevapTarih <= simdi
      anketMesajiYaz(depo, {
        ...ortak,
        mesajNo,
        planlananTarih,
        gonderimTarih: planlananTarih.replace(':00:', ':02:'),
        mesajMetni: katmanMetni(katman, hasta, DEMO_KOK),
        cevap: cevapli
          ? {
              ...olasiCevap({ segment: 'ONAYLI', mesajNo, mesajTip: null }, katman === 'C' ? sira : r.arasi(0, 99)),
              tarih: cevapTarih,
              bildirimYapildi: sira % 3 === 0,
            }
          : null,
      })
    }
    // No sending time is given, so `anketMesajiYaz` puts in the present one, and the message
    // counts as today's.
    if (sira % 8 === 3)
      anketMesajiYaz(depo, {
        hastaId,
        segment: 'ONAYLI',
        mesajNo: 6,
        islenmedi: true,
        mesajMetni: katmanMetni('B', hasta, DEMO_KOK),
      })
  }
}
