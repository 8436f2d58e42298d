import { Hono } from 'hono'
import type { KesinlesmemisTakip } from '../../src/crm/cerceve/takip'
import type { WpHealth } from '../../src/crm/cerceve/hatSagligi'
import { sirala } from '../../src/shared/liste'
import { tamAd } from '../../src/shared/metin'
import { bugun, gunEkle, gunFarki } from '../../src/shared/tarih'
import { yolId } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { crmMi, crmYoneticisiMi, sorumluKapsami } from './aday'
import { kesinlesmemisTakipleri } from './sayim'
import type { WpHatKaydi } from './tablolar'

/** Whatever is overdue for longer is the managers' to decide. */
const ESKI_GUN = 30
/** The messaging service's answer takes a moment. */
const BAGLANMA_MS = 5000

function saglik({ durum, baslatildi }: WpHatKaydi): WpHealth {
  const denendi = baslatildi != null && Date.now() - baslatildi >= BAGLANMA_MS
  if (durum === 'bilinmiyor') return { status: 'ok', stateStatus: 'error' }
  if (durum === 'eslesmemis') return { status: 'ok', state: 'UNPAIRED', isReady: false, qrReady: denendi }
  if (durum === 'kopuk' && !denendi) return { status: 'ok', state: 'DISCONNECTED', isReady: false, ackAgeSec: 5400 }
  const sessiz = durum === 'sessiz'
  return { status: 'ok', state: 'CONNECTED', isReady: true, online: !sessiz, ackAgeSec: sessiz ? 2400 : 12 }
}

/** The frame's indicators: the messaging lines, and the patients to be asked again. */
export function gostergeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  function hatGerekli(c: Baglam): WpHatKaydi {
    rolGerekli(c, crmMi)
    const hat = depo.wpHatlar.find((h) => h.id === yolId(c)) ?? reddet(404, 'Hat bulunamadı')
    const kendi = hat.sorumluId === c.get('kullanici').id
    return kendi || crmYoneticisiMi(c.get('rol')) ? hat : reddet(403, 'Bu hat için yetkiniz yok')
  }
  app.get('/api/wp/health/:id', (c) => c.json(saglik(hatGerekli(c))))
  app.get('/api/wp/start-client/:id', (c) => {
    hatGerekli(c).baslatildi = Date.now()
    return c.json({})
  })
  app.get('/api/wp/manual-reset/:id', (c) => {
    const hat = hatGerekli(c)
    if (hat.durum !== 'eslesmemis') hat.durum = 'kopuk'
    hat.baslatildi = null
    return c.json({})
  })
  app.get('/qr/:id', (c) =>
    c.html(
      '<!doctype html><html lang="tr"><title>QR</title><p>Bu deneme sunucusunda mesajlaşma hizmeti yok.</p></html>',
    ),
  )

  app.post('/api/crm/kesinlesmemis-takip/list', (c) => {
    const gunu = bugun()
    const hepsi = kesinlesmemisTakipleri(depo, sorumluKapsami(c, null)).flatMap(({ hasta, beyan }) => {
      const gecikmeGun = gunFarki(beyan?.sonrakiTarih, gunu) ?? -1
      if (gecikmeGun < 0) return []
      return [
        {
          hastaId: hasta.id,
          adSoyad: tamAd(hasta),
          subeAd: depo.subeler.find((s) => s.id === hasta.subeId)?.ad ?? '',
          gecikmeGun,
          sonrakiTarih: beyan!.sonrakiTarih!,
          sorumluAd: kullaniciAdi(depo, hasta.sorumluId),
        },
      ]
    })
    const satirlar = sirala(
      hepsi.filter((s) => s.gecikmeGun <= ESKI_GUN),
      (s) => s.gecikmeGun,
      'azalan',
    )
    const bugunSayi = satirlar.filter((s) => !s.gecikmeGun).length
    const yanit: KesinlesmemisTakip = { gecmisSayi: satirlar.length - bugunSayi, bugunSayi, satirlar }
    if (crmYoneticisiMi(c.get('rol'))) yanit.otuzGunEskiSayi = hepsi.length - satirlar.length
    return c.json(yanit)
  })
  return app
}

/** Every state that a line can be in, and patients whose follow-up day is today, has passed, or has long been forgotten. */
export function gostergeDemo(depo: Depo) {
  const durumlar = ['hazir', 'sessiz', 'kopuk', 'bilinmiyor', 'eslesmemis'] as const
  for (const [i, hat] of depo.wpHatlar.entries()) {
    hat.durum = durumlar[i % durumlar.length]
    hat.subeId = depo.subeler[i % depo.subeler.length].id
  }
  const sessizler = kesinlesmemisTakipleri(depo, null).filter(({ beyan }) => !beyan)
  for (const [i, { hasta }] of sessizler.filter((_, n) => n % 3 === 0).entries()) {
    const sonrakiTarih = gunEkle(bugun(), [0, -4, -41, 6][i % 4])
    depo.denetimNotlari.push({
      ...{ id: depo.yeniId(), hastaId: hasta.id, noteType: 18, createdBy: hasta.sorumluId!, parentNoteId: null },
      ...{ icerik: 'Karar vermedi, yeniden aranacak.', createDate: `${gunEkle(sonrakiTarih, -7)} 11:30:00` },
      ...{ takipTipi: 'DEVAM', sonrakiTarih },
    })
  }
}
