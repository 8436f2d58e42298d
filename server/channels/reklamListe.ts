/*
 * Answers the three list requests of the advertising screens from the in-memory store. Every
 * handler runs reklamYetkisi before it reads a table. Accounts pass through hesapYaniti, so their
 * tokens go out masked, while metric rows go out unchanged once filtered by period.
 */
import { Hono } from 'hono'
import type { MetaAccount } from '../../src/channels/reklam/types'
import { aralikOku, aralikta, govdeOku } from '../girdi'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { reklamYetkisi, setYaniti } from './reklam'
import type { MetaHesapKaydi } from './tablolar'

/** A token is told by its last four characters; a shorter one not at all. */
const maskeli = (token: string) => (token ? '•'.repeat(8) + (token.length > 4 ? token.slice(-4) : '') : '')
/**
 * Spreading makes a new object, so the stored record keeps its full token. A token ending in 7890
 * becomes eight dots and 7890; an empty one stays empty.
 */
export const hesapYaniti = (hesap: MetaHesapKaydi): MetaAccount => ({
  ...hesap,
  accessToken: maskeli(hesap.accessToken),
})

/** The lists that all advertising screens start from. */
export function reklamListeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.post('/api/crm/meta-account/list', (c) => {
    reklamYetkisi(c)
    return c.json(depo.metaHesaplar.map(hesapYaniti))
  })
  app.post('/api/crm/reklam-seti/list', (c) => {
    reklamYetkisi(c)
    return c.json(depo.reklamSetleri.map((s) => setYaniti(depo, s)))
  })
  app.post('/api/crm/reklam-metrik/pivot-data', async (c) => {
    reklamYetkisi(c)
    const { bas, bit } = await govdeOku(c)
    const aralik = aralikOku(bas, bit)
    return c.json(depo.reklamMetrikleri.filter((m) => aralikta(m.tarih, aralik)))
  })
  return app
}
