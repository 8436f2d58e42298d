import { strToU8, zipSync } from 'fflate'
import { Hono } from 'hono'
import type { Ortam } from '../kimlik'

export const CAGRI_KAYIT_DOSYASI = '/api/wp/call-logger-ota/indir'
const ACIKLAMA = 'Bu, gösterim sunucusunun örnek dosyasıdır; kurulabilir bir uygulama içermez.\n'

/** The release of the app that records calls on the agents' phones. This server has only a sample to hand out. */
export function cagriKayitRoutes() {
  const app = new Hono<Ortam>()
  app.get('/api/wp/call-logger-ota/check', (c) =>
    c.json({ url: CAGRI_KAYIT_DOSYASI, versionCode: 27, versionName: '2.7.0' }),
  )
  app.get(CAGRI_KAYIT_DOSYASI, (c) => {
    c.header('Content-Type', 'application/vnd.android.package-archive')
    c.header('Content-Disposition', 'attachment; filename="cagri-kayit-ornek.apk"')
    return c.body(new Uint8Array(zipSync({ 'BENIOKU.txt': strToU8(ACIKLAMA) })))
  })
  return app
}
