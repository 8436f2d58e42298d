/*
 * Shows patients the survey behind their personal link and stores what they send back. Both routes
 * go through `anketBul`, which turns the code and `t` into a page and the last matching message
 * sent. The answer is kept on that message, where the reports and the engine find it, and an
 * unhappy one is reported at once. Without such a message the page is a preview that can't be
 * sent.
 */
import { Hono } from 'hono'
import { html } from 'hono/html'
import {
  ANKET_NEDENLERI,
  ANKET_NIYETLERI,
  BILGI_CEVABI,
  CEVAP_DURUMLARI,
  mesajKatmani,
  type AnketCevapDurumu,
} from '../../src/followup/anket'
import { formOku } from '../girdi'
import { reddet } from '../hata'
import type { Baglam, Ortam } from '../kimlik'
import { duzSayfa } from '../payments/sayfa'
import type { Depo } from '../store'
import { bosCevap, gonderildiMi, type AnketCevapKaydi } from './anketKaydi'
import { kodunHastasi, sayfaBul, type AnketSayfasi } from './anketMetni'
import { sorunlariBildir } from './anketMotoru'

const BASLIKLAR: Record<AnketSayfasi, string> = {
  A: 'İlk izleniminiz nasıl?',
  B: 'Tedaviniz nasıl gidiyor?',
  C: 'Bizi tavsiye eder misiniz?',
  anket: 'Kararınızı ne etkiledi?',
  bilgi: 'Size nasıl yardımcı olalım?',
}
const yaziAlani = (ad: string, etiket: string) =>
  html`<p>
    <label>${etiket}<br /><textarea name="${ad}" maxlength="1000" rows="3" style="width:100%"></textarea></label>
  </p>`
/**
 * Only radio buttons are `required`: on checkboxes it would force the patient to tick every one.
 */
const secenekler = (tur: 'radio' | 'checkbox', ad: string, liste: [deger: string, yazi: string][]) =>
  liste.map(
    ([deger, yazi]) =>
      html`<p>
        <label
          ><input type="${tur}" name="${ad}" value="${deger}" ${tur === 'radio' ? 'required' : ''} /> ${yazi}</label
        >
      </p>`,
  )

/**
 * The field names used here are the ones `cevapOku` reads, so the two must change together.
 */
function sorular(sayfa: AnketSayfasi) {
  if (sayfa === 'A' || sayfa === 'B')
    return html`${secenekler(
      'radio',
      'durum',
      Object.entries(CEVAP_DURUMLARI).map(([kod, { ikon, ad }]) => [kod, `${ikon} ${ad}`]),
    )}
    ${yaziAlani('yorum', 'Eklemek istedikleriniz')}`
  // Offers 10 down to 0. The empty first option together with `required` makes the patient choose,
  // so that no score is preset.
  if (sayfa === 'C')
    return html`<p>
        <label
          >0 (asla) ile 10 (kesinlikle) arasında
          <select name="nps" required>
            <option value="">Puan seçin</option>
            ${Array.from({ length: 11 }, (_, n) => html`<option>${10 - n}</option>`)}
          </select></label
        >
      </p>
      ${yaziAlani('memnun', 'En çok neden memnun kaldınız?')} ${yaziAlani('gelisme', 'Neyi geliştirmeliyiz?')}
      ${yaziAlani('yorum', 'Yorumunuz')}`
  const liste = Object.entries(sayfa === 'bilgi' ? ANKET_NIYETLERI : ANKET_NEDENLERI)
  return html`${secenekler('checkbox', 'secenekler', liste)}
  ${sayfa === 'anket' ? yaziAlani('diger', '"Diğer" ise, nedir?') : ''} ${yaziAlani('genel', 'Yorumunuz')}`
}

type Alanlar = Record<string, string | File | (string | File)[]>
/**
 * Blank text, files and repeated fields become null, and longer text is cut to 1000 characters,
 * whatever the browser let through.
 */
const tek = (deger: Alanlar[string] | undefined) =>
  typeof deger === 'string' ? deger.trim().slice(0, 1000) || null : null
function cevapOku(sayfa: AnketSayfasi, alanlar: Alanlar): AnketCevapKaydi {
  const cevap = { ...bosCevap(), yorum: tek(alanlar.yorum) }
  if (sayfa === 'A' || sayfa === 'B') {
    // A missing choice becomes 0, which is not among the known states and is refused.
    const durum = Number(tek(alanlar.durum))
    return durum in CEVAP_DURUMLARI
      ? { ...cevap, durum: durum as AnketCevapDurumu }
      : reddet(400, 'Lütfen bir seçenek işaretleyin.')
  }
  if (sayfa === 'C') {
    const puan = tek(alanlar.nps)
    // Tested as text before the conversion, since a missing value would turn into 0, a real score.
    // '0' and '10' pass, '11' does not.
    if (!puan || !/^(10|\d)$/.test(puan)) return reddet(400, 'Lütfen bir puan seçin.')
    return { ...cevap, nps: Number(puan), memnun: tek(alanlar.memnun), gelisme: tek(alanlar.gelisme) }
  }
  const kodlar = Object.keys(sayfa === 'bilgi' ? ANKET_NIYETLERI : ANKET_NEDENLERI)
  // One ticked box may arrive as a single value and several as a list; wrapping and flattening
  // treats both alike. Unknown codes are dropped, 1 and 6 are stored as '1,6', and no choice at
  // all is accepted as an empty string.
  const secilen = [alanlar.secenekler ?? []].flat().filter((kod) => kodlar.includes(String(kod)))
  return {
    ...cevap,
    tip: sayfa === 'bilgi' ? BILGI_CEVABI : 1,
    secenekler: secilen.join(','),
    diger: tek(alanlar.diger),
    genel: tek(alanlar.genel),
  }
}

/** The pages that the messages lead to, as a patient sees them without signing in. */
export function acikAnketRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const bilgi = (c: Baglam, baslik: string, yazi: string) => c.html(duzSayfa(baslik, html`<p>${yazi}</p>`, 'kart'))

  /** The page of a link, with the last such message that the patient got. */
  function anketBul(c: Baglam) {
    const hastaId = kodunHastasi(c.req.param('kod') ?? '')
    const sayfa = sayfaBul(c.req.query('t'))
    // An invalid code gives null, which matches no patient, so it ends in the same 404 as a
    // deleted patient or an unknown page.
    if (!sayfa || !depo.hastalar.some((h) => h.id === hastaId && !h.silindi)) return reddet(404, 'Anket bulunamadı.')
    // GERI_KAZANIM and BILGI share the `bilgi` page, so whichever of them was sent last takes the
    // answer. The result is undefined if nothing was sent.
    const mesaj = depo.anketMesajlari.findLast(
      (m) =>
        m.hastaId === hastaId &&
        gonderildiMi(m) &&
        (m.segment === 'ONAYLI'
          ? mesajKatmani(m.mesajNo) === sayfa
          : sayfa === (m.mesajTip === 'ANKET' ? 'anket' : 'bilgi')),
    )
    return { sayfa, mesaj }
  }
  app.get('/api/anket/:kod', (c) => {
    const { sayfa, mesaj } = anketBul(c)
    if (mesaj?.cevap) return bilgi(c, 'Teşekkür ederiz', 'Cevabınız bize ulaştı.')
    // The form has no action, so it posts back to the same address including `t`, which the other
    // route needs to find the page.
    return c.html(
      duzSayfa(
        BASLIKLAR[sayfa],
        html`${mesaj ? '' : html`<p class="uyari">Önizleme: bu anket hastaya gönderilmedi, cevap kaydedilmez.</p>`}
          <form method="post">
            ${sorular(sayfa)}
            <button class="ode" ${mesaj ? '' : 'disabled'}>Gönder</button>
          </form>`,
        'kart',
      ),
    )
  })
  app.post('/api/anket/:kod', async (c) => {
    const { sayfa, mesaj } = anketBul(c)
    if (!mesaj) return reddet(409, 'Bu anket gönderilmedi.')
    const alanlar = await formOku(c)
    // A page that is sent twice must not undo what somebody has acted upon.
    mesaj.cevap ??= cevapOku(sayfa, alanlar)
    // Also runs when the page is sent again, but `bildirimYapildi` on the stored answer prevents a
    // second notice.
    sorunlariBildir(depo, [mesaj])
    return bilgi(c, 'Teşekkür ederiz', 'Cevabınız bize ulaştı.')
  })
  return app
}
