/*
 * Answers the quick search for orders and two summaries of designers: the work waiting with them
 * and what they finished today. It only reads the store. Each route checks the role, narrows to
 * the laboratories that labSubeleri gives, and then groups or sorts; both summaries share the same
 * totals and the same order, most members first.
 */
import { Hono } from 'hono'
import { icerir } from '../../src/shared/metin'
import { bugun } from '../../src/shared/tarih'
import { metin } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import {
  hastaAdi,
  islemKategori,
  islemTipAd,
  labGerekli,
  labYoneticisiGerekli,
  olcuKunyesi,
  tasarimcilar,
} from './olcu'
import { bitenIsler, labSubeleri, ozetle, type Adetler } from './rakamlar'

/** With all their orders: a cut list would tell a wrong number of them. */
const EN_COK_HASTA = 25

const toplamlar = (satirlar: readonly Adetler[]) => ({
  olcu: satirlar.reduce((toplam, s) => toplam + s.olcuSayisi, 0),
  uye: satirlar.reduce((toplam, s) => toplam + s.uyeSayisi, 0),
})
const cokUyeliOnce = (a: Adetler, b: Adetler) => b.uyeSayisi - a.uyeSayisi

/** What the laboratory's frame asks for: the quick search, and how the designers stand. */
export function labCerceveRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/lab/olcu/hasta-ara', (c) => {
    labGerekli(c)
    const term = metin(c.req.query('term'), 100)
    if (term.length < 2) reddet(400, 'En az 2 karakter yazın')
    const subeler = labSubeleri(c, c.req.query())
    // The term has at least two characters and loses one # at most, so takipNo is never empty; an
    // empty one would match every order.
    const takipNo = term.replace('#', '')
    // A number, so that the sort can subtract: for 12, order 12 comes before 512 and 120, which
    // follow by falling id.
    const tamMi = ({ id }: { id: number }) => Number(String(id) === takipNo)
    const bulunan = depo.olculer
      .filter((o) => subeler.includes(o.labSubeId))
      .filter((o) => String(o.id).includes(takipNo) || icerir(hastaAdi(depo, o.hastaId), term))
      .sort((a, b) => tamMi(b) - tamMi(a) || b.id - a.id)
    // A Set keeps the order of first appearance, so the limit keeps the patients with the best
    // matches.
    const hastalar = [...new Set(bulunan.map((o) => o.hastaId))].slice(0, EN_COK_HASTA)
    return c.json(
      bulunan
        .filter((o) => hastalar.includes(o.hastaId))
        .map((o) => ({
          id: o.id,
          durum: o.durum,
          tarih: o.tarih,
          uyeAdet: o.uyeler.length,
          islemTipAd: islemTipAd(depo, o),
          islemTipKategori: islemKategori(depo, o),
          ...olcuKunyesi(depo, o),
        })),
    )
  })

  app.get('/api/v2/lab/olcu/tasarimci-yuk', (c) => {
    labYoneticisiGerekli(c)
    const subeler = labSubeleri(c, c.req.query())
    // Whoever has nothing to do can be given something, also what somebody has left behind.
    const idler = tasarimcilar(depo, subeler).map((k) => k.id)
    // An order whose designer is not in idler falls under null too, and so counts as unassigned.
    const yukler = ozetle(
      depo.olculer.filter((o) => o.durum === 'D' && subeler.includes(o.labSubeId)),
      (o) => ({ tasarimciId: idler.find((id) => id === o.atananTasarimciId) ?? null }),
      (o) => o.uyeler.length,
    )
    // The zeros stand for designers without a summary and are overwritten where there is one. The
    // null group gets no row, so the rows can add up to less than toplam; atanmamis is the
    // difference.
    return c.json({
      items: idler
        .map((tasarimciId) => ({
          olcuSayisi: 0,
          uyeSayisi: 0,
          ...yukler.find((y) => y.tasarimciId === tasarimciId),
          tasarimciId,
          tasarimciAd: kullaniciAdi(depo, tasarimciId),
        }))
        .sort(cokUyeliOnce),
      toplam: { ...toplamlar(yukler), atanmamis: toplamlar(yukler.filter((y) => y.tasarimciId === null)) },
    })
  })
  app.get('/api/v2/lab/olcu/tasarimci-bugun', (c) => {
    labYoneticisiGerekli(c)
    // Work is credited to the user of the finished stage, not to the designer the order is
    // assigned to.
    const items = ozetle(
      bitenIsler(depo, labSubeleri(c, c.req.query()), { bas: bugun(), bit: bugun() }).filter(
        ({ asama }) => asama.durum === 'E',
      ),
      ({ asama }) => ({ tasarimciId: asama.userId, tasarimciAd: kullaniciAdi(depo, asama.userId) }),
      ({ uyeAdet }) => uyeAdet,
    )
    return c.json({ items: items.sort(cokUyeliOnce), toplam: toplamlar(items) })
  })
  return app
}
