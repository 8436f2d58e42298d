/*
 * Builds the patient card's HTTP interface on one Hono app. Search, newest patient, single card,
 * deletion and process log are answered here; the rest comes from the route modules mounted at the
 * end, which all get the same store. Handlers that concern one patient go through `hastaGerekli`
 * before they read or change the record.
 */
import { Hono } from 'hono'
import { aramaMetni, rakamlar } from '../../src/shared/metin'
import { yoneticiMi } from '../../src/shared/oturum/roller'
import { rakam } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { denetimRoutes } from './denetim'
import { duzeltmeRoutes } from './duzeltme'
import { etiketRoutes } from './etiket'
import { fotoRoutes } from './foto'
import { hastaGerekli, hastaYaniti } from './hasta'
import { hastaNotRoutes } from './hastaNot'
import { kayitRoutes } from './kayit'
import { randevuRoutes } from './randevu'
import { smsRoutes } from './sms'
import { surecOku } from './surec'

const EN_COK_SONUC = 30

export function patientRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/klinik/hasta/ara', (c) => {
    const subeId = subeGerekli(c, rakam(c.req.query('subeId')))
    const aranan = aramaMetni(c.req.query('term'))
    if (aranan.length < 2) return c.json([])
    // First name and surname come in either order; numbers as they are written down, with the country's code or without.
    const parcalar = aranan.split(/\s+/)
    // Empty unless the whole term looks like a number, so a name never reaches the number checks
    // below. An input that comes down to 905321234567 is searched as 05321234567, the form in
    // which the demo data keeps phones.
    const no = /^[\d\s#()+./-]+$/.test(aranan) ? rakamlar(aranan).replace(/^90(?=5\d{9}$)/, '0') : ''
    const sonuc = depo.hastalar
      .filter((h) => h.subeId === subeId && !h.silindi)
      .flatMap((h) => {
        const satir = { id: h.id, ad: h.ad, soyad: h.soyad, telefon: h.telefon, protokolNo: h.protokolNo }
        const adSoyad = aramaMetni(`${h.ad} ${h.soyad}`)
        if (parcalar.every((p) => adSoyad.includes(p))) return [satir]
        if (!no) return []
        // A protocol number must match in full, while any run of digits within a phone will do.
        // Thus 12 finds protocol 12 but not 112, unless that patient's phone contains 12.
        if (String(h.protokolNo) === no) return [{ ...satir, matchKaynak: 'PROTOKOL' }]
        return h.telefon.includes(no) ? [{ ...satir, matchKaynak: 'TELEFON' }] : []
      })
    return c.json(sonuc.slice(0, EN_COK_SONUC))
  })
  app.get('/api/v2/klinik/hasta/son-hasta', (c) => {
    const subeId = subeGerekli(c, rakam(c.req.query('subeId')))
    // Newest means last in the array, not latest by date, so new patients must be appended.
    const son = depo.hastalar.filter((h) => h.subeId === subeId && !h.silindi).at(-1)
    return son ? c.json({ id: son.id }) : reddet(404, 'Bu şubede henüz kayıtlı hasta yok')
  })
  app.get('/api/v2/klinik/hasta/:id{[0-9]+}', (c) => c.json(hastaYaniti(depo, hastaGerekli(c, depo))))
  app.post('/api/v2/klinik/hasta/:id/sil', (c) => {
    rolGerekli(c, yoneticiMi)
    // Only a mark: the record stays in the table, and queries have to leave it out themselves.
    hastaGerekli(c, depo).silindi = true
    return c.json({})
  })
  app.get('/api/v2/klinik/hasta/:id/surec-gunluk', (c) => c.json(surecOku(depo, hastaGerekli(c, depo).id)))
  for (const rotalar of [kayitRoutes, hastaNotRoutes, duzeltmeRoutes, fotoRoutes, smsRoutes])
    app.route('/', rotalar(depo))
  for (const rotalar of [denetimRoutes, etiketRoutes, randevuRoutes]) app.route('/', rotalar(depo))
  return app
}
