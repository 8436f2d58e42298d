import { Hono } from 'hono'
import { renderSVG } from 'uqr'
import type { WpHealth } from '../../src/crm/cerceve/hatSagligi'
import type { HatTipi, WpHat } from '../../src/crm/types'
import { rakamlar } from '../../src/shared/metin'
import { temsilciler } from '../cekirdek'
import { crmMi, crmYoneticisiMi } from '../crm/aday'
import { subeYaniti, temsilciYaniti } from '../crm/katalog'
import { govdeOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'

export interface WpHatKaydi {
  id: number
  telefonNo: string
  tip: HatTipi
  active: boolean
  sorumluId: number
  subeId: number
  /** Paired with a phone; without that a start only brings up the code to pair it with. */
  eslesti: boolean
  /** How the messaging service's gateway holds the line as long as nobody starts it anew. */
  baglanti: 'hazir' | 'sessiz' | 'cakisma' | 'kopuk' | 'ulasilmaz'
  baslatildi: number | null
}

/** The gateway takes a moment to restore a connection. */
const BAGLANMA_MS = 3000
const denendi = ({ baslatildi }: WpHatKaydi) => baslatildi != null && Date.now() - baslatildi >= BAGLANMA_MS

function saglik(hat: WpHatKaydi): WpHealth {
  const baglanti = denendi(hat) ? 'hazir' : hat.baglanti
  if (baglanti === 'ulasilmaz') return reddet(502, 'Mesajlaşma hizmeti bu hat için yanıt vermiyor')
  const kapali = { status: 'ok', isReady: false, qrReady: false }
  if (!hat.eslesti) return { ...kapali, state: 'UNPAIRED', qrReady: denendi(hat) }
  if (baglanti === 'cakisma') return { ...kapali, state: 'CONFLICT', ackAgeSec: 900, incomingAgeSec: 1260 }
  if (baglanti === 'kopuk') return { ...kapali, state: 'DISCONNECTED' }
  const yaslar =
    baglanti === 'sessiz' ? { ackAgeSec: 5400, incomingAgeSec: 90_060 } : { ackAgeSec: 12, incomingAgeSec: 340 }
  return { status: 'ok', state: 'CONNECTED', isReady: true, qrReady: false, online: baglanti === 'hazir', ...yaslar }
}
/** Messages can be sent from the line. */
export const hatCalisir = (hat: WpHatKaydi) =>
  hat.active && hat.eslesti && (denendi(hat) || ['hazir', 'sessiz'].includes(hat.baglanti))

/** One number, however it was typed. */
const abone = (telefon: string) => rakamlar(telefon).slice(-10) || telefon

/** The pairing page is opened by a link, which brings no token along. */
export const HAT_ESLEME = '/api/wp/qr/:id'
const sayfa = (govde: string) =>
  `<!doctype html><html lang="tr"><meta name="viewport" content="width=device-width"><title>Hat eşleştirme</title>
<style>body{font:16px system-ui;max-width:26rem;margin:2rem auto;padding:0 1rem;text-align:center}svg{width:16rem}
button{font:inherit;padding:.6rem 1rem}</style>${govde}</html>`

/** The messaging lines, and a stand-in for the gateway that holds their connections. */
export function hatRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const hatYaniti = ({ id, telefonNo, tip, active, sorumluId, subeId }: WpHatKaydi): WpHat => {
    const sube = bul(depo.subeler, subeId)
    return {
      id,
      telefonNo,
      tip,
      active,
      sube: sube ? subeYaniti(sube) : null,
      sorumlu: temsilciYaniti(bul(depo.kullanicilar, sorumluId)!),
    }
  }
  const hatBul = (id: number | null) => gerekli(depo.wpHatlar, id, 'Hat bulunamadı')

  app.post('/api/crm/hat/list', async (c) => {
    rolGerekli(c, crmMi)
    const { id } = c.get('kullanici')
    const secilen = crmYoneticisiMi(c.get('rol')) ? rakam((await govdeOku(c)).sorumluId) : id
    return c.json(depo.wpHatlar.filter((h) => !secilen || h.sorumluId === secilen).map(hatYaniti))
  })
  app.post('/api/crm/hat/tum-liste', (c) => {
    rolGerekli(c, crmYoneticisiMi)
    return c.json(depo.wpHatlar.map(hatYaniti))
  })
  app.post('/api/crm/hat/kaydet', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const govde = await govdeOku(c)
    const id = rakam(govde.id)
    const eski = id ? hatBul(id) : undefined
    const telefonNo = metin(govde.telefonNo, 30) || reddet(400, 'Telefon zorunlu')
    const sorumluId = rakam(govde.sorumluId)
    const subeId = rakam(govde.subeId)
    // An owner who has left the call centre since may stay until the line is handed over.
    const sorumlu =
      depo.kullanicilar.find(
        (k) => k.id === sorumluId && (k.id === eski?.sorumluId || temsilciler(depo).includes(k)),
      ) ?? reddet(400, 'Sorumlu zorunlu')
    const sube = bul(depo.subeler, subeId) ?? reddet(400, 'Şube zorunlu')
    if (depo.wpHatlar.some((h) => h.id !== id && abone(h.telefonNo) === abone(telefonNo)))
      reddet(409, 'Bu telefon numarası zaten kayıtlı')
    const tip: HatTipi = govde.tip === 'SISTEM' ? 'SISTEM' : 'GORUSME'
    const alanlar = { telefonNo, tip, sorumluId: sorumlu.id, subeId: sube.id }
    // Whether the line is in service is changed by its own request alone.
    if (eski) return c.json(hatYaniti(Object.assign(eski, alanlar)))
    const durum = { active: true, eslesti: false, baglanti: 'kopuk' as const, baslatildi: null }
    const yeni: WpHatKaydi = { id: depo.yeniId(), ...alanlar, ...durum }
    depo.wpHatlar.push(yeni)
    return c.json(hatYaniti(yeni))
  })
  app.post('/api/crm/hat/aktifles', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const { id, active } = await govdeOku(c)
    if (typeof active !== 'boolean') return reddet(400, 'İstek okunamadı')
    const hat = hatBul(rakam(id))
    hat.active = active
    return c.json(hatYaniti(hat))
  })
  app.post('/api/crm/hat/sil', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const hat = hatBul(rakam((await govdeOku(c)).id))
    depo.wpHatlar = depo.wpHatlar.filter((h) => h !== hat)
    depo.karsilamalar = depo.karsilamalar.filter((k) => k.hatId !== hat.id)
    return c.json({})
  })

  function hatGerekli(c: Baglam): WpHatKaydi {
    rolGerekli(c, crmMi)
    const hat = hatBul(yolId(c))
    const kendi = hat.sorumluId === c.get('kullanici').id
    return kendi || crmYoneticisiMi(c.get('rol')) ? hat : reddet(403, 'Bu hat için yetkiniz yok')
  }
  app.get('/api/wp/health/:id', (c) => c.json(saglik(hatGerekli(c))))
  app.get('/api/wp/start-client/:id', (c) => {
    const hat = hatGerekli(c)
    if (!denendi(hat)) hat.baslatildi = Date.now()
    return c.json({})
  })
  app.get('/api/wp/manual-reset/:id', (c) => {
    Object.assign(hatGerekli(c), { baglanti: 'kopuk', baslatildi: null })
    return c.json({})
  })
  app.get('/api/wp/hard-reset-client/:id', (c) => {
    rolGerekli(c, crmYoneticisiMi)
    Object.assign(hatGerekli(c), { eslesti: false, baglanti: 'kopuk', baslatildi: null })
    return c.json({})
  })

  // Whoever sees the code can take the line over with a phone: the page needs the signed-in user, as files do.
  app.get('/qr/:id', (c) => c.redirect(HAT_ESLEME.replace(':id', String(yolId(c))) + new URL(c.req.url).search))
  app.get(HAT_ESLEME, (c) => {
    const hat = hatGerekli(c)
    if (c.req.query('okundu') === undefined)
      return c.html(
        sayfa(
          `<h1>Hattı eşleştir</h1>${renderSVG(`deneme-hat-${hat.id}`)}<p>Bu deneme sunucusuna gerçek telefon bağlanmaz.</p><form><button name="okundu" value="1">Kodu telefonla okuttum</button></form>`,
        ),
      )
    Object.assign(hat, { eslesti: true, baglanti: 'hazir', baslatildi: null })
    return c.html(sayfa('<h1>Hat eşleşti</h1><p>Bu pencereyi kapatabilirsiniz.</p>'))
  })
  return app
}

/** A line for each of the agents; between them they show every state that a line can be in. */
export function hatlariKur(depo: Depo, sorumlular: readonly number[]): WpHatKaydi[] {
  const baglantilar = ['hazir', 'sessiz', 'kopuk', 'cakisma', 'ulasilmaz'] as const
  return sorumlular.map((sorumluId, i) => ({
    id: depo.yeniId(),
    telefonNo: `90850${3330100 + i}`,
    tip: i === 3 ? 'SISTEM' : 'GORUSME',
    active: i !== 4,
    sorumluId,
    subeId: depo.subeler[i % depo.subeler.length].id,
    eslesti: baglantilar[i] !== 'kopuk',
    baglanti: baglantilar[i],
    baslatildi: null,
  }))
}
