/*
 * Finds instalments whose open money slipped into the chosen month from an earlier one, and lets a
 * manager take them into that month's first plan. Preview and approval both start from adaylar, so
 * an approval reaches no line that a fresh preview wouldn't show. The decision is kept in
 * ayBasiBaseTarih alone: approving sets it to the line's day, cancelling clears it.
 */
import { Hono } from 'hono'
import { paraTopla } from '../../../src/shared/liste/liste'
import { tahsilatDurumAd, type AyBasiOnizleme } from '../../../src/payments/tahsilat/types'
import { yoneticiMi } from '../../../src/shared/oturum/roller'
import { govdeOku, idListesi, yolId } from '../../girdi'
import { reddet } from '../../hata'
import { rolGerekli, type Ortam } from '../../kimlik'
import { hastaGerekli } from '../../patient/hasta'
import type { Depo } from '../../store'
import { gerekli } from '../../tablo'
import type { Donem } from '../taksitKaydi'
import { ayHesabi, ayinda, donemBasi } from './ayHesabi'
import { donemOku } from './okuma'
import { bekleyenMi, takvimdekiYeri } from './takvimSatiri'

/** Lines whose open money was first planned for an earlier month than the one it now stands in. */
function adaylar(depo: Depo, donem: Donem) {
  return ayHesabi(depo, donem).hastalar.flatMap(({ hasta, rom, taksitler }) =>
    taksitler.flatMap((satir) => {
      // Worked out on a copy without the approval, so that a line already approved is still found
      // and the preview can show it with onayliMi 1.
      const [gun, pay] = takvimdekiYeri({ ...satir, ayBasiBaseTarih: null }).eklenen ?? []
      // For June, money first planned for 2026-05-20 and now due on 2026-06-10 qualifies, as May
      // 20 lies before the start of the month. Without an original day the present one is
      // compared, which lies in the month and so doesn't qualify.
      const kaymis = rom && pay && ayinda(donem, gun!) && (pay.orijinalTarih ?? gun!) < donemBasi(donem)
      if (!kaymis || !bekleyenMi(satir) || (pay.kalan ?? 0) <= 0.5) return []
      return [{ hasta, satir, pay }]
    }),
  )
}

/** The month's correction: money that came over from earlier months is taken into this month's first plan. */
export function ayBasiRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/klinik/tahsilat/ay-basi-duzeltme/preview', (c) => {
    rolGerekli(c, yoneticiMi)
    const { subeId, donemAy, donemYil } = c.req.query()
    const bulunan = adaylar(depo, donemOku(c, { subeId, ay: donemAy, yil: donemYil }))
    const yanit: AyBasiOnizleme = {
      satirlar: bulunan.map(({ hasta, satir, pay }) => ({
        detayId: satir.id,
        hastaAd: `${hasta.ad} ${hasta.soyad}`,
        telefon: hasta.telefon,
        orijinalTarih: pay.orijinalTarih,
        tarih: satir.tarih,
        miktar: pay.miktar,
        kalan: pay.kalan ?? 0,
        durum: satir.gercekDurum,
        durumAd: tahsilatDurumAd[satir.gercekDurum],
        rolloverSayisi: pay.rolloverSayisi,
        onayliMi: satir.ayBasiBaseTarih ? 1 : 0,
      })),
      toplamHastaSayisi: new Set(bulunan.map((a) => a.hasta.id)).size,
      toplamKalanBorc: paraTopla(bulunan, (a) => a.pay.kalan),
    }
    return c.json(yanit)
  })

  app.post('/api/v2/klinik/tahsilat/ay-basi-duzeltme/onayla', async (c) => {
    rolGerekli(c, yoneticiMi)
    const { subeId, donemAy, donemYil, detayIds } = await govdeOku(c)
    const secilen = new Set(idListesi(detayIds))
    // Chosen lines that were paid or moved since the preview drop out here. With three chosen and
    // one paid meanwhile, two are approved and the answer is 2; the request is refused when none
    // is left.
    const onaylanan = new Set(
      adaylar(depo, donemOku(c, { subeId, ay: donemAy, yil: donemYil }))
        .map((a) => a.satir.id)
        .filter((id) => secilen.has(id)),
    )
    if (!onaylanan.size) reddet(409, 'Seçilen satırlar bu arada değişti, önizlemeyi yenileyin')
    for (const satir of depo.planlananOdemeler) if (onaylanan.has(satir.id)) satir.ayBasiBaseTarih = satir.tarih
    return c.json(onaylanan.size)
  })

  app.post('/api/v2/klinik/tahsilat/detay/:id/ay-basi-iptal', (c) => {
    rolGerekli(c, yoneticiMi)
    const satir = gerekli(depo.planlananOdemeler, yolId(c), 'Plan satırı bulunamadı')
    hastaGerekli(c, depo, satir.hastaId)
    // Clearing a line that was never approved changes nothing, so repeating the call does no harm.
    satir.ayBasiBaseTarih = null
    return c.json({})
  })
  return app
}
