/*
 * Turns stored leads, ad figures and call notes into counts and short Markdown texts. Every
 * handler checks the caller's right before it reads the body, then works on the records of a
 * period. The three analyses return their figures with a text that yazilmis wraps, while the chat
 * picks its reply in cevap by a word in the question. Nothing here writes to the store, so the
 * handlers can be called in any order.
 */
import { Hono } from 'hono'
import type { AiAnalizSonuc } from '../../src/channels/ai/types'
import { KISA_SONUC_ADLARI, LEAD_DURUM_ADLARI } from '../../src/crm/aday'
import { grupla, sirala, topla } from '../../src/shared/liste/liste'
import { icerir } from '../../src/shared/metin'
import { ayBasi, bugun } from '../../src/shared/tarih'
import { reklamYetkisi } from '../channels/reklam'
import { aralikOku, aralikta, govdeOku } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { farkliKisi, gelisler, gorusmeler, havuz, verilenRandevular } from './sayim'

/**
 * Groups the records by name and keeps only the size of each group, so three records named A, A
 * and an empty name give { A: 2, Belirsiz: 1 }.
 */
const say = <T>(kayitlar: readonly T[], adi: (kayit: T) => string): Record<string, number> =>
  Object.fromEntries([...grupla(kayitlar, (k) => adi(k) || 'Belirsiz')].map(([ad, { length }]) => [ad, length]))
/**
 * Works on the counts that say returns: the three largest become list lines, and an empty map
 * gives no lines at all.
 */
const ilkler = (harita: Record<string, number>) =>
  sirala(Object.entries(harita), ([, adet]) => adet, 'azalan')
    .slice(0, 3)
    .map(([ad, adet]) => `- ${ad}: **${adet}**`)
/**
 * The token figures are derived from the text's length, not measured: 10 characters give 410 in
 * and 3 out, as the quarter is rounded up.
 */
const yazilmis = (satirlar: readonly string[]) => {
  const content = satirlar.join('\n')
  return { content, inputTokens: 400 + content.length, outputTokens: Math.ceil(content.length / 4) }
}

/** The analyses and the assistant of those who run the call centre. No model stands behind this server: it answers from the records, always alike. */
export function aiRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  // The period runs from the first of the month to today, for all agents. A question that mentions
  // neither appointments nor anything else known here still gets an answer, the monthly summary.
  function cevap(soru: string): string {
    const kapsam = { sorumluId: null, aralik: { bas: ayBasi(), bit: bugun() } }
    if (icerir(soru, 'randevu'))
      return `Bu ay **${farkliKisi(verilenRandevular(depo, kapsam))} adaya** randevu verildi.`
    return [
      '## Bu ayın özeti',
      `- Gelen lead: **${gelisler(depo, kapsam).length}**`,
      `- Aranmayan: **${havuz(depo, null, 0).length}**`,
      `- Dönülecek: **${havuz(depo, null, 9).length}**`,
      '',
      '*Önce aranmayanlara bakmanızı öneririm.*',
    ].join('\n')
  }

  // One date serves as both ends, so the range covers a single day and aralik.bas can be returned
  // as that day.
  const gunOku = (tarih: unknown) => aralikOku(tarih, tarih)
  app.post('/api/crm/ai/analiz/leadler', async (c) => {
    reklamYetkisi(c)
    const aralik = gunOku((await govdeOku(c)).tarih)
    const leadler = gelisler(depo, { sorumluId: null, aralik })
    // Indexed once, because the counts below look up the candidate of every lead more than once.
    const adaylar = new Map(depo.adaylar.map((a) => [a.id, a]))
    const aday = (l: (typeof leadler)[number]) => adaylar.get(l.adayId)
    // A lead whose candidate or branch isn't found yields an empty name here, which say counts
    // under Belirsiz, so the counts still add up to toplamLead.
    const subeMap = say(leadler, (l) => bul(depo.subeler, aday(l)?.subeId)?.ad ?? '')
    const yanit: AiAnalizSonuc = {
      tarih: aralik.bas,
      toplamLead: leadler.length,
      durumMap: say(leadler, (l) => LEAD_DURUM_ADLARI[aday(l)?.durumu ?? 0]),
      subeMap,
      sorumluMap: say(leadler, (l) => kullaniciAdi(depo, l.sorumluId)),
      ai: yazilmis([`## ${leadler.length} lead geldi`, ...ilkler(subeMap)]),
    }
    return c.json(yanit)
  })
  app.post('/api/crm/ai/analiz/reklamlar', async (c) => {
    reklamYetkisi(c)
    const { bas, bit } = await govdeOku(c)
    const aralik = aralikOku(bas, bit)
    const satirlar = depo.reklamMetrikleri.filter((m) => aralikta(m.tarih, aralik))
    const setler = grupla(satirlar, (m) => bul(depo.reklamlar, m.reklamId)?.setId)
    const toplamSonuc = topla(satirlar, (m) => m.sonuclar)
    const toplamHarcama = topla(satirlar, (m) => m.harcananTutar)
    // A set without results is left out, since its cost per lead would be a division by zero.
    // Spending 900 for 3 results gives 300.
    const cpl = [...setler].flatMap(([setId, grup]) => {
      const sonuc = topla(grup, (m) => m.sonuclar)
      const ad = bul(depo.reklamSetleri, setId)?.ad ?? ''
      return sonuc ? [{ ad, cpl: topla(grup, (m) => m.harcananTutar) / sonuc }] : []
    })
    // Undefined when no set had a result; the line about the cheapest lead is then dropped from
    // the text.
    const [enIyi] = sirala(cpl, (s) => s.cpl)
    const yanit: AiAnalizSonuc = {
      setiSayisi: setler.size,
      toplamSonuc,
      toplamHarcama,
      ai: yazilmis([
        '## Reklam özeti',
        toplamSonuc ? `- Lead başına: **${Math.round(toplamHarcama / toplamSonuc)} TL**` : '- Bu dönemde lead yok.',
        ...(enIyi ? [`- En ucuz lead: **${enIyi.ad}** (${Math.round(enIyi.cpl)} TL)`] : []),
      ]),
    }
    return c.json(yanit)
  })
  app.post('/api/crm/ai/analiz/gorusme-notlar', async (c) => {
    reklamYetkisi(c)
    const aralik = gunOku((await govdeOku(c)).tarih)
    const notlar = gorusmeler(depo, { sorumluId: null, aralik })
    const sorumluMap = say(notlar, (n) => kullaniciAdi(depo, n.userId))
    const yanit: AiAnalizSonuc = {
      tarih: aralik.bas,
      toplamNot: notlar.length,
      durumMap: say(notlar, (n) => KISA_SONUC_ADLARI[n.durumu] ?? ''),
      sorumluMap,
      ai: yazilmis([`## ${notlar.length} görüşme notu yazıldı`, ...ilkler(sorumluMap)]),
    }
    return c.json(yanit)
  })

  app.post('/api/crm/ai/chat', async (c) => {
    reklamYetkisi(c)
    const { messages, message } = await govdeOku(c)
    // A conversation is answered by its last message only. An empty list gives undefined here and
    // is refused below like a blank text.
    const sonuncu = Array.isArray(messages) ? (messages.at(-1) as { content?: unknown } | null)?.content : message
    const soru = typeof sonuncu === 'string' && sonuncu.trim() ? sonuncu : reddet(400, 'Mesaj boş olamaz')
    // The used-up limit can be tried by naming it.
    if (icerir(soru, 'limit'))
      return c.json({ content: 'Bu ayki kullanım hakkı doldu.', limitAsildi: true, inputTokens: 0, outputTokens: 0 })
    const content = cevap(soru)
    return c.json({
      content,
      limitAsildi: false,
      inputTokens: Math.ceil(JSON.stringify(messages ?? message).length / 4),
      outputTokens: Math.ceil(content.length / 4),
    })
  })
  return app
}
