import { expect, it, vi } from 'vitest'
import { alan, girisYap, istemci, sayfaAc, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { topla } from '../../shared/liste/liste'

it('analyses the period that is asked for, whichever date comes first', async () => {
  const { depo } = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/ai-analiz')
  const donem = depo.reklamMetrikleri.filter((m) => m.tarih >= '2026-06-10' && m.tarih <= '2026-06-12')
  await yaz('Reklam Başlangıç', '2026-06-12')
  await yaz('Reklam Bitiş', '2026-06-10')
  await tikla('Reklam Performansı: Analiz Et')
  expect(sayfaMetni()).toContain('Reklam Performansı (2026-06-10 - 2026-06-12)')
  expect(sayfaMetni()).toContain(`${topla(donem, (m) => m.sonuclar)} lead`)
  expect(sayfaMetni()).toContain(`${topla(donem, (m) => m.harcananTutar).toFixed(2)} TL`)

  vi.setSystemTime('2026-06-16T09:00:00')
  await tikla('Bugün')
  expect([alan('Reklam Başlangıç').value, alan('Reklam Bitiş').value]).toEqual(['2026-06-09', '2026-06-16'])
})

it('asks about the analysis on screen, and keeps a question that was not answered', async () => {
  const { araya } = sunucuKur()
  await girisYap('dijital_manager')
  await sayfaAc('/crm/ai-analiz')
  const post = vi.spyOn(istemci, 'post')
  const baglam = () => (post.mock.lastCall![1] as { context: string }).context
  await tikla('Bugünkü Leadler: Analiz Et')
  await yaz('Soru', 'Hangi şube?')
  araya('/ai/chat', { durum: 500 })
  await tikla('Sor')
  expect(baglam()).toMatch(/^Son AI analizi:\n## \d+ lead geldi/)
  expect(sayfaMetni()).toContain('Hata: Soru gönderilemedi')
  expect(alan('Soru').value).toBe('Hangi şube?')

  await tikla('Analizi kapat')
  await tikla('Sor')
  expect(baglam()).toBe('')
  expect(sayfaMetni()).toContain('Bu ayın özeti')
  expect(alan('Soru').value).toBe('')
})
