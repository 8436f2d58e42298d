import { Hono } from 'hono'
import { html } from 'hono/html'
import { ANKET_NEDENLERI, ANKET_NIYETLERI, type LinkTipi } from '../../src/followup/anket'
import type { Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import { duzSayfa } from '../payments/sayfa'
import type { Depo } from '../store'
import { surecSatiri } from './anketKaydi'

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
    const mesajlar = depo.anketMesajlari.filter((m) => m.hastaId === id && !m.islenmedi)
    return c.json(mesajlar.map(surecSatiri))
  })
  return app
}
