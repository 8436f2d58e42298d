import { Hono } from 'hono'
import { html } from 'hono/html'
import { ANKET_NEDENLERI, ANKET_NIYETLERI } from '../../src/crm/klinik/anket'
import type { AnketGonderimi, LinkTipi } from '../../src/crm/klinik/types'
import type { AnketSatiri } from '../../src/followup/types'
import { bugun, gunEkle } from '../../src/shared/tarih'
import type { Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import { duzSayfa } from '../payments/sayfa'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'

/** A survey message that was sent to a patient, or will be. */
export interface AnketKaydi extends AnketSatiri {
  hastaId: number
}

/** A message to a patient who has not decided on a plan yet, with the answer. */
export interface PlanAnketKaydi extends AnketGonderimi {
  id: number
  hastaId: number
}

const SORULAR: Record<LinkTipi, { sms: string; baslik: string; secenekler: Record<number, string> }> = {
  anket: {
    sms: 'tedavi planınıza karar verirken sizi düşündüren neydi? Bir dakikanızı ayırıp bize yazar mısınız:',
    baslik: 'Kararınızı ne etkiledi?',
    secenekler: ANKET_NEDENLERI,
  },
  bilgi: {
    sms: 'tedavi planınızla ilgili bilgi almak, sizi aramamızı ya da randevu istemek için:',
    baslik: 'Size nasıl yardımcı olalım?',
    secenekler: ANKET_NIYETLERI,
  },
}
/** The whole text of the message; `kok` is where its page is found. */
export const planAnketMetni = (tip: LinkTipi, ad: string, kok: string) =>
  `Sayın ${ad}, ${SORULAR[tip].sms} ${kok}/api/anket/${tip}`

/** The pages that the messages lead to, as a patient sees them without signing in. */
export function acikAnketRoutes() {
  const app = new Hono<Ortam>()
  for (const tip of ['anket', 'bilgi'] as const) {
    const { baslik, secenekler } = SORULAR[tip]
    app.get(`/api/anket/${tip}`, (c) =>
      c.html(
        duzSayfa(
          baslik,
          html`<p class="uyari">Deneme sayfası: cevaplar kaydedilmez.</p>
            ${Object.values(secenekler).map(
              (ad) =>
                html`<p>
                  <label><input type="checkbox" /> ${ad}</label>
                </p>`,
            )}`,
          'kart',
        ),
      ),
    )
  }
  return app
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
