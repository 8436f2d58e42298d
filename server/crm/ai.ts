import { Hono } from 'hono'
import { icerir } from '../../src/shared/metin'
import { ayBasi, bugun } from '../../src/shared/tarih'
import { govdeOku } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { farkliKisi, gelisler, havuz, verilenRandevular } from './sayim'

/** The assistant of the digital manager. No model stands behind this server: it answers from the records, always alike. */
export function aiRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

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

  app.post('/api/crm/ai/chat', async (c) => {
    rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER')
    const { messages } = await govdeOku(c)
    const sonuncu = Array.isArray(messages) ? (messages.at(-1) as { content?: unknown } | null) : null
    const soru = typeof sonuncu?.content === 'string' ? sonuncu.content : reddet(400, 'Mesaj boş olamaz')
    // The used-up limit can be tried by naming it.
    if (icerir(soru, 'limit'))
      return c.json({ content: 'Bu ayki kullanım hakkı doldu.', limitAsildi: true, inputTokens: 0, outputTokens: 0 })
    const content = cevap(soru)
    return c.json({
      content,
      limitAsildi: false,
      inputTokens: Math.ceil(JSON.stringify(messages).length / 4),
      outputTokens: Math.ceil(content.length / 4),
    })
  })
  return app
}
