/*
 * Serves the payments for things other than planned treatments: their types, a patient's list with
 * its total, and adding, changing and deleting. Adding and changing share one check of the fields,
 * which finishes before the store is touched. Changing and deleting both fetch the payment through
 * `hariciGerekli`, which also checks the access to its payer.
 */
import { Hono } from 'hono'
import type { OdemeHarici } from '../../src/payments/types'
import { topla } from '../../src/shared/liste/liste'
import { yoneticiMi } from '../../src/shared/oturum/roller'
import { type Govde, govdeOku, gunOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli } from '../patient/hasta'
import { sonOnce } from '../sira'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { odemeTurAdi } from './borc'
import { islemYapar, odeyenGerekli, tutar } from './odeme'
import type { OdemeHariciKaydi } from './tablolar'

/**
 * Used for new and changed payments alike; `eski` passes the stored day on to the check of the
 * date.
 */
function alanlar(depo: Depo, govde: Govde, eski?: OdemeHariciKaydi) {
  const hariciTipId = rakam(govde.hariciTipId)
  const odemeTurId = rakam(govde.odemeTurId)
  if (hariciTipId == null || !depo.odemeHariciTipler.some((t) => t.id === hariciTipId))
    return reddet(400, 'Tip seçiniz')
  if (odemeTurId == null || !depo.odemeTurler.some((t) => t.id === odemeTurId)) return reddet(400, 'Ödeme tür seçiniz')
  const miktar = tutar(govde.miktar)
  // 150 passes, 150,5 is refused.
  if (!Number.isInteger(miktar)) return reddet(400, 'Miktar tam lira olmalı')
  const odemeTarihi = gunOku(govde.odemeTarihi, eski?.odemeTarihi)
  return { odemeTarihi, hariciTipId, odemeTurId, miktar, aciklama: metin(govde.aciklama, 500) }
}
function hariciGerekli(c: Baglam, depo: Depo): OdemeHariciKaydi {
  const odeme = gerekli(depo.odemeHariciler, yolId(c), 'Ödeme bulunamadı')
  odeyenGerekli(c, depo, odeme)
  return odeme
}

/** What a patient pays for other things than planned treatments. */
export function hariciRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/klinik/odeme-harici-tipler', (c) => c.json(depo.odemeHariciTipler))
  app.get('/api/v2/klinik/hasta/:id/odeme-harici-list', (c) => {
    const hasta = hastaGerekli(c, depo)
    // `filter` makes a new array, so sorting it leaves the store's order alone.
    const items = depo.odemeHariciler
      .filter((o) => o.hastaId === hasta.id)
      .sort(sonOnce('odemeTarihi'))
      .map(({ hastaId, alanSubeId, ...o }): OdemeHarici => ({
        ...o,
        hariciTipAd: bul(depo.odemeHariciTipler, o.hariciTipId)?.ad ?? '',
        odemeTurAd: odemeTurAdi(depo, o.odemeTurId),
      }))
    return c.json({ items, toplam: topla(items, (o) => o.miktar) })
  })
  app.post('/api/v2/klinik/hasta/:id/odeme-harici-ekle', async (c) => {
    rolGerekli(c, islemYapar)
    const hasta = hastaGerekli(c, depo)
    // The id is drawn before the fields are checked: a refused request uses up an id but stores
    // nothing.
    depo.odemeHariciler.push({ id: depo.yeniId(), hastaId: hasta.id, ...alanlar(depo, await govdeOku(c)) })
    return c.json({})
  })
  app.post('/api/v2/klinik/odeme-harici/:id/guncelle', async (c) => {
    rolGerekli(c, islemYapar)
    const odeme = hariciGerekli(c, depo)
    const yeni = alanlar(depo, await govdeOku(c), odeme)
    const { odemeTurId, ...digerleri } = yeni
    // Compares with the stored values, so a form may send all fields back. Someone who isn't a
    // manager can switch the payment kind this way, but changing 500 ₺ to 600 ₺ is refused.
    const baskaDegisti = Object.entries(digerleri).some(([ad, deger]) => odeme[ad as keyof typeof digerleri] !== deger)
    if (baskaDegisti && !yoneticiMi(c.get('rol'))) reddet(403, 'Yalnız ödeme türünü değiştirebilirsiniz')
    // Comes after the role check, so a refused change leaves the record as it was. The id and the
    // patient aren't among the fields and stay.
    Object.assign(odeme, yeni)
    return c.json({})
  })
  app.post('/api/v2/klinik/odeme-harici/:id/sil', (c) => {
    // Stricter than adding and changing, which `islemYapar` decides.
    rolGerekli(c, yoneticiMi)
    const odeme = hariciGerekli(c, depo)
    // Needs the very object from the list: for a copy `indexOf` would give -1, and `splice` would
    // remove the last payment.
    depo.odemeHariciler.splice(depo.odemeHariciler.indexOf(odeme), 1)
    return c.json({})
  })
  return app
}
