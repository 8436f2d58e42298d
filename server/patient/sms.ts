import { Hono } from 'hono'
import { raporOkurMu } from '../../src/shared/oturum/roller'
import { simdiMetni } from '../../src/shared/tarih'
import { govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'

export interface SmsKaydi {
  id: number
  telefon: string
  mesaj: string
  tip: number
  tarih: string
  gonderenId: number
}
/** The length of one text message in the Turkish alphabet's coding. */
const EN_UZUN = 155

/** Nothing leaves this server; what a gateway would send is kept in the store. */
export const smsGonder = (depo: Depo, sms: Omit<SmsKaydi, 'id' | 'tarih'>) =>
  depo.smsler.push({ id: depo.yeniId(), tarih: simdiMetni(), ...sms })

export function smsRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/sendSms', async (c) => {
    // Codes are sent from the patient card, which the small front office opens without that box.
    rolGerekli(c, (rol) => raporOkurMu(rol) && rol !== 'ROLE_BASIC')
    const govde = await govdeOku(c)
    const mesaj = metin(govde.mesaj) || reddet(400, 'Mesaj boş olamaz')
    if (mesaj.length > EN_UZUN) reddet(400, 'Mesaj tek SMS için çok uzun')
    const telefon = metin(govde.telefon, 30)
    if (!/^\d{1,15}$/.test(telefon)) reddet(400, 'Telefon numarası geçersiz')
    smsGonder(depo, { telefon, mesaj, tip: rakam(govde.tip) ?? 1, gonderenId: c.get('kullanici').id })
    return c.json({})
  })
  return app
}
