/*
 * Lists candidates who have a conversation in a period, one row each with the last message, the
 * open plan and the call totals, and fills a store with demo conversations. The route only reads
 * the store. chatDemo needs candidates, earlier messages and lines to be there already: a first
 * pass adds incoming messages (mesajType 0), a second adds answers (mesajType 1) to older ones
 * that mesajCevaplari reports.
 */
import { Hono } from 'hono'
import type { ChatSatir } from '../../src/channels/chat/types'
import { grupla, topla } from '../../src/shared/liste/liste'
import { buyukHarf } from '../../src/shared/metin'
import { bugun, gunEkle, simdiMetni } from '../../src/shared/tarih'
import { elleYazilanlar, sorumluKapsami } from '../crm/aday'
import { mesajCevaplari } from '../crm/sayim'
import { aralikOku, aralikta, govdeOku, rakam } from '../girdi'
import { kullaniciAdi, type Ortam } from '../kimlik'
import { rastgele } from '../rastgele'
import type { Depo } from '../store'
import { bul } from '../tablo'

/** Conversations with candidates, by the days on which somebody wrote. */
export function chatRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/crm/chat/list', async (c) => {
    const govde = await govdeOku(c)
    // The body may ask for an agent, but the result of sorumluKapsami is what filters the rows. An
    // empty result means no filter by agent.
    const kimin = sorumluKapsami(c, rakam(govde.sorumluId))
    const aralik = aralikOku(govde.startDate, govde.endDate)
    const mesajlar = grupla(elleYazilanlar(depo.chatMesajlari), (m) => m.adayId)
    const aramalar = grupla(depo.aramaKayitlari, (a) => a.adayId)
    // Only plans with status 0 count. If a candidate has several, the Map keeps the last one in
    // store order, whatever its planAt.
    const planlar = new Map(depo.followuplar.filter((p) => p.status === 0).map((p) => [p.adayId, p]))
    const subeler = new Map(depo.subeler.map((s) => [s.id, s.ad]))
    return c.json(
      depo.adaylar.flatMap((aday): ChatSatir[] => {
        const konusma = mesajlar.get(aday.id)
        if (!konusma || (kimin && aday.sorumluId !== kimin)) return []
        // One message inside the period is enough to list the conversation. The row is then built
        // from all of it, so the last message shown and the call totals may lie outside the
        // period.
        if (!konusma.some((m) => aralikta(m.createDate, aralik))) return []
        // Timestamps are year-first texts, so comparing them as text compares times; on a tie the
        // later entry wins. reduce has no start value and would throw on an empty list, but the
        // check above has just found a message.
        const son = konusma.reduce((a, b) => (b.createDate >= a.createDate ? b : a))
        const plan = planlar.get(aday.id)
        const aramasi = aramalar.get(aday.id) ?? []
        return [
          {
            adayHastaId: aday.id,
            ad: aday.ad,
            soyad: aday.soyad,
            telefon: aday.telefon,
            subeAd: subeler.get(aday.subeId ?? 0) ?? '',
            sorumluAdSoyad: kullaniciAdi(depo, aday.sorumluId),
            durumu: aday.durumu,
            content: son.content,
            chatTarihi: son.createDate,
            adayHastaCreateDate: aday.createDate,
            lastPlanAt: plan?.planAt ?? null,
            lastPlanNote: plan?.note || null,
            callCount: aramasi.length,
            totalCallDuration: topla(aramasi, (a) => a.duration),
          },
        ]
      }),
    )
  })
  return app
}

const MESAJLAR = [
  'İmplant için bilgi almak istiyorum, taksit imkânınız var mı?',
  'Yarın öğleden sonra gelebilir miyim?',
  'Teşekkür ederim,\nkonumu da gönderirseniz sevinirim 🙏',
  'Annem için soruyorum, 68 yaşında. Alt çenesinde hiç dişi yok, tam protez yerine implant üstü bir çözüm düşünüyoruz.',
  'Ağrım çok fazla, bugün boş yeriniz var mı?',
]
const CEVAPLAR = [
  'Merhaba, tabii yardımcı olalım. Muayene ücretsiz, size uygun gün hangisi?',
  'Konumu gönderiyorum, yarın görüşmek üzere.',
  'Merhaba, sizi birazdan arıyorum.',
]

/** Candidates who have been writing since, with names as the messaging service's import keeps them: in capitals. */
export function chatDemo(depo: Depo) {
  const r = rastgele(131)
  const yazanlar = new Set(depo.chatMesajlari.map((m) => m.adayId))
  const simdi = simdiMetni()
  // Takes candidates without a patient record or messages whose name has one of the letters that
  // Turkish capitals treat differently: i becomes İ and ı becomes I.
  const adaylar = depo.adaylar.filter(
    (a) => !a.hastaId && a.durumu === 5 && !yazanlar.has(a.id) && /[ıiIİ]/.test(a.ad + a.soyad),
  )
  for (const [i, aday] of adaylar.slice(0, 30).entries()) {
    aday.ad = buyukHarf(aday.ad)
    aday.soyad = buyukHarf(aday.soyad)
    // i % 12 spreads the messages over today and the eleven days before: 0 and 12 fall on today,
    // 11 on the earliest day. Both draws start at 10, so hour and minute need no padding.
    const an = `${gunEkle(bugun(), -(i % 12))} ${r.arasi(10, 19)}:${r.arasi(10, 59)}:00`
    // Keeps the message out of the future and not before the candidate existed: an is capped at
    // now, then the later of two sorted texts is taken. Created at 14:00 with 11:20 drawn for the
    // same day gives 14:00.
    const createDate = [aday.createDate, an > simdi ? simdi : an].sort()[1]
    depo.chatMesajlari.push({
      id: depo.yeniId(),
      adayId: aday.id,
      mesajType: 0,
      messageFromPhone: aday.telefon,
      content: r.sec(MESAJLAR),
      createDate,
      userId: null,
    })
  }
  // Who is left without an answer keeps the agent's day open, so nobody has waited for long.
  const dun = gunEkle(bugun(), -1)
  for (const { adayId, mesajSaat } of mesajCevaplari(depo, { sorumluId: null, aralik: { bas: dun, bit: dun } })) {
    const aday = bul(depo.adaylar, adayId)!
    // dun is a bare date, so a timestamp from any hour of that day compares as greater. Messages
    // from yesterday on stay open; only older ones are answered here.
    if (mesajSaat >= dun) continue
    // slice(0, 14) keeps the date and hour, so a message of 11:20:00 is answered at 11:59:30. An
    // agent without a line answers from the store's first one, so depo.wpHatlar must not be empty.
    depo.chatMesajlari.push({
      id: depo.yeniId(),
      adayId,
      mesajType: 1,
      content: r.sec(CEVAPLAR),
      userId: aday.sorumluId,
      messageFromPhone: (depo.wpHatlar.find((h) => h.sorumluId === aday.sorumluId) ?? depo.wpHatlar[0]).telefonNo,
      createDate: `${mesajSaat.slice(0, 14)}59:30`,
    })
  }
}
