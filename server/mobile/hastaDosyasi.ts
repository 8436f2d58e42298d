/*
 * Serves a patient's lab orders and survey messages from two in-memory tables, and fills these
 * tables for the demo. Both routes take the patient from hastaGerekli and filter the rows by that
 * id. The demo filler derives its rows from the treatments, so these and their types must be in
 * the store first.
 */
import { Hono } from 'hono'
import type { AnketSatiri, HastaOlcuSatiri } from '../../src/mobile/types'
import { bugun, gunEkle } from '../../src/shared/tarih'
import type { Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'

/** Lab orders and survey messages as the patient's own views list them. */
export function hastaDosyasiTablolari() {
  // hastaId is added to the row types because the routes find a patient's rows by it.
  return {
    hastaOlculeri: [] as (HastaOlcuSatiri & { hastaId: number })[],
    anketSatirlari: [] as (AnketSatiri & { hastaId: number })[],
  }
}

export function hastaDosyasiRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/klinik/laboratuvar/hasta/:id/olculer', (c) => {
    const { id } = hastaGerekli(c, depo)
    return c.json(depo.hastaOlculeri.filter((o) => o.hastaId === id))
  })
  app.get('/api/v2/htb/anket-oto/hasta-surec/:id', (c) => {
    const { id } = hastaGerekli(c, depo)
    return c.json({ satirlar: depo.anketSatirlari.filter((a) => a.hastaId === id) })
  })
  return app
}

/** Patients with prosthetic work have lab orders; every third patient with a treatment gets surveys. */
export function hastaDosyasiDemo(depo: Depo, r: Rastgele) {
  const asamalar = ['A', 'B', 'C', 'FR', 'D', 'KK', 'F', 'G', 'O', 'R1', 'R2']
  const grup = new Map(depo.tedaviTurler.map((t) => [t.id, t]))
  // The Set keeps the order in which patients first appear among the treatments, and the index i
  // below rests on it.
  const hastaIdler = [...new Set(depo.tedaviler.map((t) => t.hastaId))]
  hastaIdler.forEach((hastaId, i) => {
    // Treatments of an unknown type drop out. Three that can go to the lab make one order with
    // uyeAdet 3, named after the first.
    const protezler = depo.tedaviler.filter((t) => t.hastaId === hastaId && grup.get(t.tedaviTurId)?.labaGonderilebilir)
    if (protezler.length)
      depo.hastaOlculeri.push({
        id: depo.yeniId(),
        hastaId,
        islemTipAd: grup.get(protezler[0].tedaviTurId)!.ad,
        uyeAdet: protezler.length,
        durum: r.sec(asamalar),
      })
    // Indexes 0, 3, 6 and so on pass. The lab order comes before this return, so it doesn't depend
    // on the index.
    if (i % 3) return
    const nps = r.arasi(5, 10)
    const satir = { hastaId, nps: null, cevapDurum: null, cevapTarih: null, cevapYorum: null }
    // The third message depends on parity: i = 3 was sent 3 days ago and answered a day later, i =
    // 6 waits for a day 20 days ahead. For even i the spread gets 0 and adds nothing, so the nulls
    // of satir stay.
    depo.anketSatirlari.push(
      {
        ...satir,
        katman: 'A',
        label: 'Hoş geldiniz',
        mesajDurum: 'GONDERILDI',
        tarih: gunEkle(bugun(), -40),
        cevapDurum: r.arasi(1, 3),
        cevapTarih: gunEkle(bugun(), -39),
      },
      {
        ...satir,
        katman: 'B',
        label: 'Tedaviniz nasıl gidiyor?',
        mesajDurum: 'GONDERILDI',
        tarih: gunEkle(bugun(), -12),
      },
      {
        ...satir,
        katman: 'C',
        label: 'Bizi tavsiye eder misiniz?',
        mesajDurum: i % 2 ? 'GONDERILDI' : 'BEKLIYOR',
        tarih: gunEkle(bugun(), i % 2 ? -3 : 20),
        ...(i % 2 && { nps, cevapTarih: gunEkle(bugun(), -2), cevapYorum: 'Ekip çok ilgiliydi.' }),
      },
    )
  })
}
