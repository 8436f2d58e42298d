/*
 * Answers with the branches and categories for the manager's branch picker, after yonetimSubeleri
 * has checked the role and narrowed the branches.
 */
import { Hono } from 'hono'
import type { YonetimSubeleri } from '../../src/management/types'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { yonetimSubeleri } from './yetki'

/** The branches that a manager can choose from, with the categories that hold some of them. */
export function subelerRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/ceo/sube-list', (c) => {
    const subeler = yonetimSubeleri(c, depo)
    // A category in which the manager has no branch stays listed with adet 0, and a branch of
    // unknown category gets an empty name. An account without branches of its own counts as one
    // for all.
    const yanit: YonetimSubeleri = {
      subeler: subeler.map(({ id, ad, rumuz, subeKategori }) => ({
        id,
        ad,
        rumuz,
        kategori: subeKategori,
        kategoriAd: depo.subeKategoriler.find((k) => k.kod === subeKategori)?.ad ?? '',
      })),
      kategoriler: depo.subeKategoriler.map(({ kod, ad }) => ({
        kod,
        ad,
        adet: subeler.filter((s) => s.subeKategori === kod).length,
      })),
      tumSubeler: !c.get('kullanici').subeIdler.length,
    }
    return c.json(yanit)
  })
  return app
}
