import { Hono } from 'hono'
import { kesinlesmemisAdimlar, onayliAdimlar } from '../../src/followup/htbAdimlar'
import type { HtbGorev, HtbGorevSayi } from '../../src/followup/types'
import { htbMi } from '../../src/shared/roller'
import { bugun, gunEkle, simdiMetni } from '../../src/shared/tarih'
import { govdeOku, gun, idListesi, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli, izinliHastalar } from '../patient/hasta'
import type { Depo } from '../store'

export function gorevRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  function acikGorev(c: Baglam): HtbGorev {
    rolGerekli(c, htbMi)
    const id = yolId(c)
    const gorev = depo.htbGorevler.find((g) => g.id === id) ?? reddet(404, 'Görev bulunamadı')
    hastaGerekli(c, depo, gorev.hastaId)
    return gorev.durum === 'ACIK' ? gorev : reddet(409, 'Bu görev zaten tamamlanmış')
  }

  app.get('/api/v2/htb/gorev/hasta/:id', (c) => {
    rolGerekli(c, htbMi)
    const hasta = hastaGerekli(c, depo)
    return c.json(depo.htbGorevler.filter((g) => g.hastaId === hasta.id))
  })
  app.post('/api/v2/htb/gorev/ekle', async (c) => {
    rolGerekli(c, htbMi)
    const govde = await govdeOku(c)
    const hasta = hastaGerekli(c, depo, rakam(govde.hastaId) ?? 0)
    const { bolge } = govde
    if (bolge !== 'ONAYLI' && bolge !== 'KESINLESMEMIS') return reddet(400, 'Bölge seçiniz')
    const gorev: HtbGorev = {
      id: depo.yeniId(),
      hastaId: hasta.id,
      bolge,
      baslik: metin(govde.baslik, 200) || reddet(400, 'Başlık giriniz'),
      aciklama: metin(govde.aciklama, 500) || null,
      hedefTarih: gun(govde.hedefTarih) ?? reddet(400, 'Hedef tarih zorunlu.'),
      durum: 'ACIK',
      tamamlanmaTarih: null,
      sonucNotu: null,
    }
    depo.htbGorevler.push(gorev)
    return c.json(gorev)
  })
  app.post('/api/v2/htb/gorev/:id/tamamla', async (c) => {
    const gorev = acikGorev(c)
    const sonucNotu = metin((await govdeOku(c)).sonucNotu) || null
    return c.json(Object.assign(gorev, { durum: 'TAMAM', tamamlanmaTarih: simdiMetni(), sonucNotu }))
  })
  app.post('/api/v2/htb/gorev/:id/ertele', async (c) => {
    const gorev = acikGorev(c)
    const yeni = gun((await govdeOku(c)).yeniHedefTarih) ?? reddet(400, 'Yeni hedef tarih giriniz')
    if (yeni < bugun()) return reddet(400, 'Görev geçmiş bir güne ertelenemez')
    gorev.hedefTarih = yeni
    return c.json(gorev)
  })
  app.post('/api/v2/htb/gorev/:id/sil', (c) => {
    const gorev = acikGorev(c)
    depo.htbGorevler = depo.htbGorevler.filter((g) => g !== gorev)
    return c.json({})
  })
  app.post('/api/v2/htb/gorev/bekleyen', async (c) => {
    rolGerekli(c, htbMi)
    const subeId = subeGerekli(c, rakam((await govdeOku(c)).subeId))
    const subedekiler = new Map(depo.hastalar.filter((h) => h.subeId === subeId && !h.silindi).map((h) => [h.id, h]))
    return c.json(
      depo.htbGorevler.flatMap((g) => {
        const hasta = subedekiler.get(g.hastaId)
        return hasta && g.durum === 'ACIK' && g.hedefTarih <= bugun()
          ? [{ ...g, hastaAd: `${hasta.ad} ${hasta.soyad}`, subeId }]
          : []
      }),
    )
  })
  app.post('/api/v2/htb/gorev/sayi-map', async (c) => {
    rolGerekli(c, htbMi)
    const istenen = new Set(izinliHastalar(c, depo, idListesi((await govdeOku(c)).hastaIds)))
    const harita: Record<string, HtbGorevSayi> = {}
    for (const { hastaId, durum } of depo.htbGorevler)
      if (istenen.has(hastaId)) (harita[hastaId] ??= { acik: 0, biten: 0 })[durum === 'ACIK' ? 'acik' : 'biten']++
    return c.json(harita)
  })
  return app
}

/** Every third patient with a treatment has one to three tasks. */
export function gorevDemo(depo: Depo) {
  const hastaIdler = [...new Set(depo.tedaviler.map((t) => t.hastaId))].filter((_, i) => i % 3 === 0)
  hastaIdler.forEach((hastaId, i) => {
    for (let n = 0; n <= i % 3; n++) {
      const onayli = (i + n) % 4 !== 3
      const adimlar = onayli ? onayliAdimlar : kesinlesmemisAdimlar
      const bitti = n === 1
      depo.htbGorevler.push({
        id: depo.yeniId(),
        hastaId,
        bolge: onayli ? 'ONAYLI' : 'KESINLESMEMIS',
        baslik: adimlar[(i + n) % adimlar.length],
        aciklama: n === 2 ? 'Öğleden sonra aranmak istiyor' : null,
        hedefTarih: gunEkle(bugun(), n * 4 - 3),
        durum: bitti ? 'TAMAM' : 'ACIK',
        tamamlanmaTarih: bitti ? `${gunEkle(bugun(), -1)} 16:20:00` : null,
        sonucNotu: bitti ? 'Görüşüldü' : null,
      })
    }
  })
}
