/*
 * Answers one request with what a set of branches spent in a period. The handler settles which
 * branches and dates are meant, and from then on the figures come from one `kasa` result per
 * branch: total spending, earnings and the expense records themselves. The records become rows
 * with a category and a colour, and the categories are summed from those rows, so list and
 * categories rest on the same records.
 */
import { Hono } from 'hono'
import { GIDER_KAPSAMLARI } from '../../src/admin/gider/kapsam'
import type { GiderAnalizi, GiderAnalizSatiri } from '../../src/management/analiz/gider/types'
import { kurusa } from '../../src/shared/bicim'
import { grupla, paraTopla } from '../../src/shared/liste/liste'
import { tarihGoster } from '../../src/shared/tarih'
import { giderTuru } from '../clinic/gider'
import { kasa } from '../clinic/kasa'
import { yuzde } from '../clinic/subeRakamlari'
import { aralikOku, govdeOku, type Aralik } from '../girdi'
import type { Ortam } from '../kimlik'
import { odemeTurAdi } from '../payments/borc'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { istenenSubeler } from './yetki'

/** One for each kind of expense type, in the order of their codes. All can be read on a light ground. */
const RENKLER = [
  ...['#1d5fa8', '#7a4fb5', '#9a4a00', '#0f6b6b', '#4d6b1f', '#a8326e', '#5b5fc7'],
  ...['#6b4f3a', '#197a45', '#8a6100', '#9c3d54', '#35607a', '#b3421c'],
]
const IADE = { kategori: 'HASTA İADE', renk: '#b92c2c' }
const TURSUZ = { kategori: 'DİĞER', renk: '#5a6772' }

/** Money given back to patients is no running cost, whatever its type is filed under. */
function kategorisi(tur: ReturnType<typeof giderTuru>) {
  if (tur?.iade) return IADE
  // Codes start at 1 and the list at 0, so code 1 reads entry 0. A missing type, or a code without
  // an entry, gives nothing here and ends in `TURSUZ`.
  const kategori = tur && GIDER_KAPSAMLARI.sube.tipler[tur.tip - 1]
  // The colour is picked by the same index, so a kind added to the list needs a colour at the same
  // place in `RENKLER`.
  return kategori ? { kategori, renk: RENKLER[tur.tip - 1] } : TURSUZ
}

/** What the branches spent in a period, on what, and how that compares with what they earned. */
function giderAnalizi(depo: Depo, subeIdler: readonly number[], aralik: Aralik): GiderAnalizi {
  const kasalar = subeIdler.map((id) => kasa(depo, id, aralik.bas, aralik.bit))
  const toplamGider = paraTopla(kasalar, (k) => k.gider)
  // Earnings are `ciro` and `harici` together; the collections tab shows the two apart.
  const ciro = paraTopla(kasalar, (k) => kurusa(k.ciro + k.harici))
  const satirlar = kasalar
    .flatMap((k) => k.giderler)
    .map((g): GiderAnalizSatiri => {
      const tur = giderTuru(depo, g.giderTurId)
      return {
        id: g.id,
        tarih: tarihGoster(g.tarih),
        tarihIso: g.tarih,
        ...kategorisi(tur),
        giderTur: tur?.ad ?? '',
        sube: bul(depo.subeler, g.subeId)!.ad,
        odemeTur: odemeTurAdi(depo, g.odemeTurId),
        aciklama: g.aciklama,
        miktar: g.miktar,
      }
    })
  const kategoriler = [...grupla(satirlar, (s) => s.kategori)].map(([ad, giderler]) => {
    const tutar = paraTopla(giderler, (s) => s.miktar)
    // A group exists only through its rows, so there is a first one to take the colour from.
    return {
      ad,
      renk: giderler[0].renk,
      adet: giderler.length,
      tutar,
      giderPayi: yuzde(tutar, toplamGider),
      ciroPayi: yuzde(tutar, ciro),
    }
  })
  // Categories go out with the largest first, rows in the order of the branches asked for.
  return {
    basTar: tarihGoster(aralik.bas),
    bitTar: tarihGoster(aralik.bit),
    subeSayisi: subeIdler.length,
    kayitSayisi: satirlar.length,
    toplamGider,
    ciro,
    giderCiroOran: yuzde(toplamGider, ciro),
    kategoriler: kategoriler.sort((a, b) => b.tutar - a.tutar),
    satirlar,
  }
}

export function analizGiderRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/ceo/gider/list', async (c) => {
    const govde = await govdeOku(c)
    return c.json(giderAnalizi(depo, istenenSubeler(c, depo, govde), aralikOku(govde.basTar, govde.bitTar)))
  })
  return app
}
