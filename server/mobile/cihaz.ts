import { Hono } from 'hono'
import { govdeOku, metin } from '../girdi'
import { reddet } from '../hata'
import type { Kimlik, Ortam } from '../kimlik'
import type { Depo } from '../store'

export interface CihazKaydi {
  token: string
  platform: string
  kullaniciId: number
}

/** The phone's session and its address for push messages. */
export function cihazRoutes(depo: Depo, kimlik: Kimlik) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/mobil/auth/yenile', async (c) => c.json(await kimlik.oturumAc(c, c.get('kullanici'))))
  app.post('/api/v2/mobil/push/kayit', async (c) => {
    const govde = await govdeOku(c)
    const token = metin(govde.token) || reddet(400, 'Cihaz belirteci yok')
    const kayit = { token, platform: metin(govde.platform, 20), kullaniciId: c.get('kullanici').id }
    // A phone belongs to whoever signed in on it last.
    depo.cihazlar = [...depo.cihazlar.filter((cihaz) => cihaz.token !== token), kayit]
    return c.json({})
  })
  return app
}
