/*
 * Stores outgoing chat messages, serves a generated tone as a call's audio, and tells whether a
 * dial request would reach the agent's phone. The three routes share only the store and the rule
 * that agents act on their own lines and candidates while managers may do more. Sending writes to
 * the store; the other two only read it.
 */
import { Hono } from 'hono'
import { simdiMetni } from '../../src/shared/tarih'
import { govdeOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { adayGerekli, crmMi, crmYoneticisiMi } from './aday'

const HIZ = 8000
const SANIYE = 3

/** A short tone in place of a conversation: this server records no calls. */
function ornekSes(): Uint8Array<ArrayBuffer> {
  // One byte per sample: 8000 × 3 = 24000 bytes of sound after the 44-byte WAV header.
  const adet = HIZ * SANIYE
  const ses = new DataView(new ArrayBuffer(44 + adet))
  const yaz = (yer: number, metin: string) => [...metin].forEach((k, i) => ses.setUint8(yer + i, k.charCodeAt(0)))
  yaz(0, 'RIFF')
  // The RIFF size leaves out the first eight bytes, so it is 24036 for 24044 in all. The "true"
  // asks for little-endian numbers, which WAV requires.
  ses.setUint32(4, 36 + adet, true)
  yaz(8, 'WAVEfmt ')
  ses.setUint32(16, 16, true)
  // Plain samples, one channel of one byte each.
  ses.setUint16(20, 1, true)
  ses.setUint16(22, 1, true)
  ses.setUint32(24, HIZ, true)
  // Bytes per second equal the sample rate only because a sample is one byte on one channel; more
  // of either must be multiplied in here and in the block size below.
  ses.setUint32(28, HIZ, true)
  ses.setUint16(32, 1, true)
  ses.setUint16(34, 8, true)
  yaz(36, 'data')
  ses.setUint32(40, adet, true)
  // Eight-bit WAV samples are unsigned with silence at 128, so the wave swings between 88 and 168.
  for (let i = 0; i < adet; i++) ses.setUint8(44 + i, 128 + 40 * Math.sin((2 * Math.PI * 330 * i) / HIZ))
  return new Uint8Array(ses.buffer)
}

/** Messages to candidates, recordings of their calls, and the agents' phones. */
export function cagriRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.post('/api/wp/sendChatMessage', async (c) => {
    rolGerekli(c, crmMi)
    const govde = await govdeOku(c)
    const hat = bul(depo.wpHatlar, rakam(govde.from)) ?? reddet(400, 'Telefon hattı bulunamadı')
    const userId = c.get('kullanici').id
    const hepsi = crmYoneticisiMi(c.get('rol'))
    // An agent may write from the own line only, a manager from any.
    if (hat.sorumluId !== userId && !hepsi) reddet(403, 'Bu hattan mesaj gönderemezsiniz')
    const content = metin(govde.message) || reddet(400, 'Mesaj boş olamaz')
    // A candidate with a wpLid is matched by that and not by phone. An empty recipient matches
    // nobody and ends in the 404.
    const alici = metin(govde.to, 100)
    // The number may stand on file more than once; the conversation is the same.
    const adaylar = depo.adaylar.filter(
      (a) => alici && (a.wpLid ?? a.telefon) === alici && (hepsi || a.sorumluId === userId),
    )
    if (!adaylar.length) reddet(404, 'Bu numara size atanmış bir adaya ait değil')
    // Taken once, so that the copies of one message carry the same time.
    const createDate = simdiMetni()
    for (const { id: adayId } of adaylar)
      depo.chatMesajlari.push({
        id: depo.yeniId(),
        adayId,
        mesajType: 1,
        messageFromPhone: hat.telefonNo,
        content,
        createDate,
        userId,
      })
    return c.json({})
  })

  app.get('/api/crm/call-record/:id/audio', (c) => {
    const id = yolId(c)
    const arama = depo.aramaKayitlari.find((a) => a.id === id && a.sesVar) ?? reddet(404, 'Ses kaydı bulunamadı')
    // Whoever made the call may hear it even if the candidate has since passed to another; others
    // need access to the candidate.
    if (arama.sorumluId !== c.get('kullanici').id) adayGerekli(c, depo, arama.adayId)
    c.header('Content-Type', 'audio/wav')
    return c.body(ornekSes())
  })

  app.post('/api/crm/call-logger/dial', async (c) => {
    const govde = await govdeOku(c)
    adayGerekli(c, depo, rakam(govde.hastaId))
    // Spaces, brackets and dashes are dropped for the test: "+90 (544) 310-00-00" counts as twelve
    // digits and passes.
    if (!/^\+?\d{7,15}$/.test(metin(govde.phone, 30).replace(/[\s()-]/g, '')))
      return c.json({ message: 'Telefon numarası geçersiz.' }, 400)
    const { id } = c.get('kullanici')
    const uygulamaVar = depo.wpHatlar.some((h) => h.sorumluId === id) && !depo.aramaKaydiOlmayanlar.includes(id)
    // delivered can only be true together with sent; a sleeping phone gives sent without
    // delivered.
    return c.json({ sent: uygulamaVar, delivered: uygulamaVar && !depo.uyuyanTelefonlar.includes(id) })
  })
  return app
}
