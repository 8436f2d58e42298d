/*
 * Tests the opinion helpers on hand-made values, then drives the page at /ceo/hasta-gorusleri
 * through a simulated server and screen. The page test is one chain: each period button loads the
 * list anew, and what was filtered or typed before decides which rows remain.
 */
import { expect, it } from 'vitest'
import { girisYap, sayfaAc, sayfaMetni, sunucuKur, tikla, yaz } from '../../../test/ekran'
import { secenekler, tedaviToplami, MEMNUN_SECENEKLERI } from './gorus'
import type { HastaGorus } from './types'

it('names the options and counts a patient’s treatment once', () => {
  expect(secenekler('hekim, ,ortam,guleryuz', MEMNUN_SECENEKLERI)).toEqual(['Hekim', 'Ortam', 'guleryuz'])
  const gorus = (hastaId: number | null, tedaviUcret: number) => ({ hastaId, tedaviUcret }) as HastaGorus
  // 100 + 50 = 150: the second row of patient 1 is skipped, and the 9 without a patient number is
  // left out.
  expect(tedaviToplami([gorus(1, 100), gorus(1, 100), gorus(2, 50), gorus(null, 9)])).toBe(150)
})

it('filters by branch until the next load; the search stays', async () => {
  const s = sunucuKur()
  await girisYap('ceo')
  await sayfaAc('/ceo/hasta-gorusleri')
  await tikla('3 ay')
  const satirlar = () =>
    [...document.querySelectorAll('section tbody tr')].filter((tr) => tr.textContent?.includes('Velmer Kadıköy'))
  expect(satirlar().length).toBeGreaterThan(1)
  await tikla('Velmer Şişli', '[aria-label=Şube] button')
  expect(satirlar()).toHaveLength(0)
  await yaz('Hasta, telefon veya yorum ara', 'beklettiler')
  s.araya('gorus/list', { durum: 500 })
  await tikla('1 ay')
  expect(sayfaMetni()).toContain('Görüş listesi alınamadı.')
  await tikla('3 ay')
  expect(satirlar().every((tr) => tr.textContent!.includes('beklettiler'))).toBe(true)
  // `every` is true of an empty list, so this proves that rows were there to check.
  expect(satirlar().length).toBeGreaterThan(0)
})
