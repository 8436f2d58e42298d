/*
 * Lists what the chosen branches collected in a period and sums it by doctor and payment method.
 * One object per branch joins the cash figures of the period with the payments still blocked, and
 * the answer is derived from these objects. Ordinary payments become rows, and the doctor table is
 * built from those rows, so it can't hold a payment the list doesn't show. `harici` collections
 * and blocked money are listed and totalled apart from that table.
 */
import { Hono } from 'hono'
import type {
  DoktorTahsilati,
  HariciTahsilat,
  TahsilatAnalizi,
  TahsilatAnalizSatiri,
} from '../../src/management/analiz/tahsilat/types'
import { tedaviTipiAd } from '../../src/payments/odeme/tedaviTipi'
import { paraTopla } from '../../src/shared/liste/liste'
import { grupla, sirala } from '../../src/shared/liste/liste'
import { tamAd } from '../../src/shared/metin'
import { tarihGoster } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { blokajdakiler, kasa } from '../clinic/kasa'
import { aralikOku, govdeOku, type Aralik } from '../girdi'
import type { Ortam } from '../kimlik'
import { hesapGunu, odemeTurAdi, odenenTutar } from '../payments/borc'
import type { OdemeKaydi } from '../payments/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { istenenSubeler } from './yetki'

/**
 * These labels are group keys as well as text, so grouping and lookup have to use the same
 * constant.
 */
const BELIRSIZ = '— Belirsiz —'
const HEKIMSIZ = '— Hekim yok —'

/** Payments by method, in the order of `turler`. */
const dagit = (turler: readonly string[], odemeler: readonly TahsilatAnalizSatiri[]) => {
  // A payment without a method name gets the label here just as in `odemeTurler`. If the two
  // differed, it would be in the total but in no column.
  const gruplar = grupla(odemeler, (o) => o.odemeTur || BELIRSIZ)
  // Both lists have one entry per method at the method's own index, so a method without payments
  // still keeps its place and the columns stay aligned.
  return {
    tutarlar: turler.map((tur) => paraTopla(gruplar.get(tur) ?? [], (o) => o.miktar)),
    adetler: turler.map((tur) => gruplar.get(tur)?.length ?? 0),
    toplam: paraTopla(odemeler, (o) => o.miktar),
    adet: odemeler.length,
  }
}

/** What the branches collected in a period, by doctor and by payment method. */
function tahsilatAnalizi(depo: Depo, subeIdler: readonly number[], aralik: Aralik): TahsilatAnalizi {
  // Deleted patients aren't filtered out, so a payment of theirs still finds its name.
  const hastalar = new Map(depo.hastalar.map((h) => [h.id, tamAd(h)]))
  // The cash figures are for the period, while the blocked payments are those held back right now.
  const subeler = subeIdler.map((id) => ({
    ad: bul(depo.subeler, id)!.ad,
    ...kasa(depo, id, aralik.bas, aralik.bit),
    blokaj: blokajdakiler(depo, id),
  }))
  const satirYap = (sube: string, o: OdemeKaydi): TahsilatAnalizSatiri => {
    // The day the money counts for, which can be later than the day it was charged. The row relies
    // on `kasa` handing out payments that have such a day.
    const gun = hesapGunu(o)!
    // `gecGelen` marks money charged before the period but counted in it, such as a charge in May
    // that reached the account in June.
    return {
      id: o.id,
      tarih: tarihGoster(gun),
      tarihIso: gun,
      sube,
      hasta: hastalar.get(o.hastaId)!,
      doktor: doktorAdi(depo, o.doktorId),
      miktar: o.miktar,
      kesinti: o.kesintiMiktar,
      odemeTur: odemeTurAdi(depo, o.odemeTurId),
      tedaviTip: o.tedaviTip === 3 ? 'Ortodonti' : tedaviTipiAd[o.tedaviTip],
      aciklama: o.aciklama,
      gecGelen: o.odemeTarihi < aralik.bas,
    }
  }
  const satirlar = subeler.flatMap((s) => s.odemeler.map((o) => satirYap(s.ad, o)))
  // The branch's name has to go onto each record before the lists are merged and sorted, since
  // afterwards nothing else tells whose it was.
  const hariciler = subeler.flatMap((s) => s.hariciler.map((o) => ({ ...o, sube: s.ad })))
  const hariciSatirlar = sirala(hariciler, (o) => o.odemeTarihi, 'azalan').map((o): HariciTahsilat => ({
    id: o.id,
    tarih: tarihGoster(o.odemeTarihi),
    sube: o.sube,
    hasta: hastalar.get(o.hastaId)!,
    tip: bul(depo.odemeHariciTipler, o.hariciTipId)?.ad ?? '',
    miktar: o.miktar,
    odemeTur: odemeTurAdi(depo, o.odemeTurId),
    aciklama: o.aciklama,
  }))
  const blokajdaki = sirala(
    subeler.flatMap((s) => s.blokaj.odemeler),
    (o) => o.odemeTarihi,
    'azalan',
  )
  // Only methods that occur in the rows become columns, in the order of their table, with the
  // unnamed ones last.
  const odemeTurler = [...depo.odemeTurler.map((t) => t.ad), BELIRSIZ].filter((tur) =>
    satirlar.some((s) => (s.odemeTur || BELIRSIZ) === tur),
  )
  // Payments without a doctor form a line of their own, so the lines add up to the total line.
  const pivot = [...grupla(satirlar, (s) => s.doktor || HEKIMSIZ)].map(([doktor, odemeler]): DoktorTahsilati => ({
    doktor,
    ...dagit(odemeTurler, odemeler),
  }))
  // The headline totals come from `kasa`, the doctor table's total from the rows. With no rows at
  // all `pivotToplam` is null.
  return {
    basTar: tarihGoster(aralik.bas),
    bitTar: tarihGoster(aralik.bit),
    subeSayisi: subeIdler.length,
    satirlar,
    toplamMiktar: paraTopla(subeler, (s) => s.ciro),
    toplamKesinti: paraTopla(subeler, (s) => s.kesinti),
    hariciToplam: paraTopla(subeler, (s) => s.harici),
    blokedeToplam: paraTopla(subeler, (s) => s.blokaj.toplam),
    blokedeAdet: blokajdaki.length,
    blokedeSatirlar: blokajdaki.map((o) => ({
      id: o.id,
      hasta: hastalar.get(o.hastaId)!,
      tarih: tarihGoster(o.odemeTarihi),
      miktar: odenenTutar(o),
    })),
    gecGelenToplam: paraTopla(
      satirlar.filter((s) => s.gecGelen),
      (s) => s.miktar,
    ),
    odemeTurler,
    pivot: pivot.sort((a, b) => b.toplam - a.toplam),
    pivotToplam: satirlar.length ? { doktor: 'TOPLAM', ...dagit(odemeTurler, satirlar) } : null,
    hariciSatirlar,
  }
}

export function analizOdemeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/ceo/odeme/list', async (c) => {
    const govde = await govdeOku(c)
    return c.json(tahsilatAnalizi(depo, istenenSubeler(c, depo, govde), aralikOku(govde.basTar, govde.bitTar)))
  })
  return app
}
