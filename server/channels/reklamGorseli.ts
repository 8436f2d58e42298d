/*
 * Serves a drawn SVG in place of an ad's picture, looked up by the platform's ad id in the query.
 */
import { Hono } from 'hono'
import { htmlKacis } from '../../src/shared/metin'
import { reddet } from '../hata'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'

export const REKLAM_GORSELI = '/api/crm/reklam-gorsel'

/** The ads' images: a coloured sheet with the ad's name stands for the picture. */
export function reklamGorseliRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get(REKLAM_GORSELI, (c) => {
    const sira = depo.meta.reklamlar.findIndex((r) => r.metaAdId === c.req.query('id'))
    // An unknown id makes sira -1, and reading that index gives undefined, which leads to the 404.
    const reklam = depo.meta.reklamlar[sira] ?? reddet(404, 'Görsel bulunamadı')
    // The hue follows the ad's position and wraps around the colour circle: position 8 gives 376 %
    // 360 = 16.
    const renk = (sira * 47) % 360
    // The name is escaped, as an & or < in it would otherwise break the SVG.
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 600 600" font-family="sans-serif" text-anchor="middle">
<rect width="600" height="600" fill="hsl(${renk} 45% 88%)"/><circle cx="300" cy="230" r="110" fill="hsl(${renk} 50% 45%)"/>
<path d="M245 225a55 55 0 0 0 110 0" fill="none" stroke="#fff" stroke-width="16" stroke-linecap="round"/>
<text x="300" y="430" font-size="38" font-weight="bold" fill="hsl(${renk} 60% 22%)">${htmlKacis(reklam.ad)}</text></svg>`
    return c.body(svg, 200, { 'Content-Type': 'image/svg+xml' })
  })
  return app
}
