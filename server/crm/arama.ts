/*
 * Searches the candidates for a typed name or part of a phone number. The caller's scope and the
 * minimum length are tested before the match, and the first hits in stored order are returned with
 * four fields only.
 */
import { Hono } from 'hono'
import { icerir, rakamlar } from '../../src/shared/metin'
import { govdeOku, metin } from '../girdi'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { sorumluKapsami } from './aday'

const EN_COK = 20

/** Finds candidates for the top bar's search, by name or phone; an agent finds the own ones. */
export function adayAramaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/crm/hasta/search', async (c) => {
    const kim = sorumluKapsami(c, null)
    const term = metin((await govdeOku(c)).term)
    // Drops the country code and the leading zero, so "+90 (0544) 310" and "0544 310" both search
    // for 544310. Fewer than three remaining digits are not tried, as an empty string would match
    // every phone.
    const rakam = rakamlar(term).replace(/^(90)?0?/, '')
    const uyar = (a: Depo['adaylar'][number]) =>
      icerir(`${a.ad} ${a.soyad}`, term) || (rakam.length > 2 && rakamlar(a.telefon).includes(rakam))
    return c.json(
      depo.adaylar
        .filter((a) => term.length > 1 && (kim == null || a.sorumluId === kim) && uyar(a))
        .slice(0, EN_COK)
        .map(({ id, ad, soyad, telefon }) => ({ id, ad, soyad, telefon })),
    )
  })
  return app
}
