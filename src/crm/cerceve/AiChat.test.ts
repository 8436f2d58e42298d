/*
 * Checks the AI chat in two layers: the function that turns an answer's markup into HTML, and the
 * mounted chat window. The window test is one running conversation, so each question builds on the
 * state the earlier ones left.
 */
import { expect, it } from 'vitest'
import { ac, alan, bul, girisYap, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import AiChat from './AiChat.vue'
import { aiYanitHtml } from '../../channels/ai/aiYanit'

// Tags come out escaped while the markup becomes HTML. The last case shows that bold doesn't reach
// across a line break and that a surplus backtick stays as text.
it.each([
  ['<b onclick="x">&', '&lt;b onclick=&quot;x&quot;&gt;&amp;'],
  [
    '## Özet\n1. **İki** *üç* `dört`',
    '<strong style="font-size:1.1em">Özet</strong><br>• <strong>İki</strong> <em>üç</em> <code>dört</code>',
  ],
  ['- bir\n\niki', '• bir<br><br>iki'],
  ['**a\nb** ``c`', '**a<br>b** `<code>c</code>'],
])('formats %j', (metin, html) => expect(aiYanitHtml(metin)).toBe(html))

it('sends the whole conversation, counts tokens and keeps the warning of a used-up limit', async () => {
  const sunucu = sunucuKur()
  await girisYap('dijital_manager')
  await ac(AiChat, { systemPrompt: 'Kısa yaz' })
  await tikla('AI Asistan')
  const sor = async (metin: string) => {
    await yaz('Mesajınız', metin)
    await tikla('Gönder')
  }
  await yaz('Mesajınız', '  ')
  expect(bul<HTMLButtonElement>('Gönder').disabled).toBe(true)

  sunucu.araya('ai/chat', { durum: 500, metin: '{"hata":1}' })
  await sor('<b>Özet</b> ver')
  expect(sayfaMetni()).toContain('<b>Özet</b> ver')
  // The failed answer carries no readable text, so the lookahead makes sure that no raw object is
  // printed as the error.
  expect(sayfaMetni()).toMatch(/Hata: (?!\[object)/)
  await sor('Randevular?')
  expect(sayfaMetni()).toMatch(/Bu ay \d+ adaya randevu verildi.*/)
  expect(sayfaMetni()).toMatch(/[1-9]\d* token/)
  await sor('Limit ne oldu?')
  await sor('Özet')
  expect(sayfaMetni()).toContain('Aylık AI kullanım limiti aşıldı.')
  expect(alan('Mesajınız').value).toBe('')
})
