import { Hono } from 'hono'
import type { AnketSatiri } from '../../src/followup/types'
import { bugun, gunEkle } from '../../src/shared/tarih'
import type { Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'

/** A survey message that was sent to a patient, or will be. */
export interface AnketKaydi extends AnketSatiri {
  hastaId: number
}

export function anketRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/htb/anket-oto/hasta-surec/:id', (c) => {
    const { id } = hastaGerekli(c, depo)
    return c.json({ satirlar: depo.anketler.filter((a) => a.hastaId === id).map(({ hastaId: _, ...satir }) => satir) })
  })
  return app
}

/** Every third patient with a treatment gets surveys. */
export function anketDemo(depo: Depo, r: Rastgele) {
  const hastaIdler = [...new Set(depo.tedaviler.map((t) => t.hastaId))]
  hastaIdler.forEach((hastaId, i) => {
    if (i % 3) return
    const nps = r.arasi(5, 10)
    const satir = { hastaId, nps: null, cevapDurum: null, cevapTarih: null, cevapYorum: null }
    depo.anketler.push(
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
