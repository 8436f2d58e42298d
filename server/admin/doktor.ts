/*
 * Serves the admin's list of doctors and the changes to them. The doctor's record holds the
 * person, while the pay terms lie in an agreement found by the doctor's id; yanit joins both with
 * the account that points at the doctor. An update reads and checks the whole form before it
 * writes, so a refused one leaves record and agreement as they were.
 */
import { Hono } from 'hono'
import type { DoktorTanimi } from '../../src/admin/doktor/types'
import { tamAd as adSoyadi } from '../../src/shared/metin'
import type { DoktorKaydi } from '../cekirdek'
import { eskisiniSakla, hekimAnlasmasi, yeniAnlasma } from '../clinic/gider'
import { govdeOku, metin, rakam, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import { tamAd, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { gerekli } from '../tablo'

/** A number that isn't below zero and, where there is a limit, not above it. */
export function olcu(deger: unknown, ad: string, enCok = Infinity): number | null {
  // Null passes through as not given. With a limit of 100, both 0 and 100 are accepted, while -1
  // and 101 are refused with 400.
  const n = rakam(deger)
  return n === null || (n >= 0 && n <= enCok)
    ? n
    : reddet(400, enCok === Infinity ? `${ad} eksi olamaz.` : `${ad} 0 ile ${enCok} arasında olmalı.`)
}
/** How a doctor is paid, as both the doctor's and the new account's form send it. */
export const ucretAlanlari = ({ ciroYuzde, implantBirimFiyat, ortodontiYuzde }: Govde) => ({
  ciroYuzde: olcu(ciroYuzde, 'Ciro yüzdesi', 100),
  implantBirimFiyat: olcu(implantBirimFiyat, 'İmplant birim fiyatı'),
  ortodontiYuzde: olcu(ortodontiYuzde, 'Ortodonti yüzdesi', 100),
})

export function doktorRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  function doktorGerekli(c: Baglam): DoktorKaydi {
    return gerekli(depo.doktorlar, yolId(c), 'Doktor bulunamadı')
  }
  // Stores a new agreement when the doctor has none, so that an update has a record to write into.
  function anlasmasi({ id }: DoktorKaydi) {
    const varolan = hekimAnlasmasi(depo, id)
    if (varolan) return varolan
    const yeni = yeniAnlasma(id)
    depo.hekimAnlasmalari.push(yeni)
    return yeni
  }
  function yanit({ id, ad, soyad, uzmanlik, ortoHekim, aktif }: DoktorKaydi): DoktorTanimi {
    // A doctor without an agreement is shown with the values of a new one that isn't stored, so
    // reading the list changes nothing. The doctor's id is taken out because the answer carries it
    // as id.
    const { hedefAnlasma: _, doktorId: __, ...ucret } = hekimAnlasmasi(depo, id) ?? yeniAnlasma(id)
    const hesap = depo.kullanicilar.find((k) => k.doktorId === id)
    return {
      id,
      ad,
      soyad,
      uzmanlik,
      aktif,
      ortoHekim: ortoHekim ? 1 : 0,
      ...ucret,
      userId: hesap?.id ?? null,
      userAdSoyad: hesap ? tamAd(hesap) : null,
      userEmail: hesap?.kullaniciAdi ?? null,
      userBlocked: hesap?.blocked ? 1 : 0,
    }
  }

  app.get('/api/v2/admin/doktor/list', (c) => c.json(depo.doktorlar.map(yanit)))
  app.post('/api/v2/admin/doktor/:id/guncelle', async (c) => {
    const doktor = doktorGerekli(c)
    const govde = await govdeOku(c)
    const [ad, soyad] = [metin(govde.ad, 64), metin(govde.soyad, 64)]
    if (!ad || !soyad) reddet(400, 'Ad ve soyad zorunlu.')
    const kisi = { ad, soyad, adSoyad: adSoyadi({ ad, soyad }), uzmanlik: metin(govde.uzmanlik, 100) }
    const ucret = {
      ...ucretAlanlari(govde),
      hedefAltYuzde: olcu(govde.hedefAltYuzde, 'Hedef alt yüzdesi'),
      hedefUstYuzde: olcu(govde.hedefUstYuzde, 'Hedef üst yüzdesi'),
      indirimOrani: olcu(govde.indirimOrani, 'İndirim oranı', 100),
      hesapNo: metin(govde.hesapNo, 50),
      hesapAd: metin(govde.hesapAd, 100),
    }
    Object.assign(doktor, kisi, { ortoHekim: rakam(govde.ortoHekim) === 1 })
    const anlasma = anlasmasi(doktor)
    // What is only now put down was agreed before.
    if (anlasma.ciroYuzde !== null || anlasma.implantBirimFiyat !== null) eskisiniSakla(depo, anlasma)
    // This overwrites the terms in place, so eskisiniSakla has to get the agreement before it.
    Object.assign(anlasma, ucret)
    return c.json({})
  })
  // Both words share one handler: 'aktif' writes true, 'pasif' false.
  for (const durum of ['aktif', 'pasif'])
    app.post(`/api/v2/admin/doktor/:id/${durum}`, (c) => {
      doktorGerekli(c).aktif = durum === 'aktif'
      return c.json({})
    })
  return app
}
