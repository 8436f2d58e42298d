/*
 * Follows the average price of each treatment over the last 6 or 12 months. The handler checks the
 * settings, then the plan lines of the whole span are fetched once, filtered and grouped by
 * treatment. Each group becomes a row with figures by month, by branch and over all. The months
 * are worked out once and shared by the rows, so the same position means the same month in each of
 * them.
 */
import { Hono } from 'hono'
import type {
  TedaviFiyatAnalizi,
  TedaviFiyatAyari,
  TedaviFiyatSatiri,
} from '../../src/management/analiz/tedaviFiyat/types'
import { kurusa } from '../../src/shared/bicim'
import { grupla, paraTopla } from '../../src/shared/liste/liste'
import { ayBasi, ayEkle, aySonu, tarihGoster, type Gun } from '../../src/shared/tarih'
import { aralikOku, govdeOku, kayitGunu } from '../girdi'
import { reddet } from '../hata'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { donemKalemleri } from './anlasma'
import { istenenSubeler } from './yetki'

type Kalem = ReturnType<typeof donemKalemleri>[number]
const toplami = (kalemler: readonly Kalem[]) => paraTopla(kalemler, (k) => k.ucret)
/**
 * No lines give null, so that an empty month isn't taken for a price of zero.
 */
const ortalamasi = (kalemler: readonly Kalem[]) =>
  kalemler.length ? kurusa(toplami(kalemler) / kalemler.length) : null

function satirYap(depo: Depo, tedaviTurId: number, kalemler: readonly Kalem[], aylar: readonly string[]) {
  const tur = bul(depo.tedaviTurler, tedaviTurId)
  // A month is text such as '2026-06', so a line belongs to it when its day starts that way. Empty
  // months keep their place as empty lists.
  const aylik = aylar.map((ay) => kalemler.filter((k) => kayitGunu(k.gun).startsWith(ay)))
  const ortalamalar = aylik.map(ortalamasi)
  // The change runs from the first month with a price to the last: averages of 1,000, none and
  // 1,250 give (1,250 / 1,000 - 1) * 100 = 25. A single priced month has nothing to compare with
  // and gives null.
  const dolu = ortalamalar.filter((o) => o !== null)
  const satir: TedaviFiyatSatiri = {
    tedaviTurId,
    ad: tur?.ad ?? '',
    grupAd: bul(depo.tedaviKategoriler, tur?.categoryId)?.ad ?? '',
    adetler: aylik.map((liste) => liste.length),
    toplamlar: aylik.map(toplami),
    ortalamalar,
    genelOrtalama: ortalamasi(kalemler),
    toplamAdet: kalemler.length,
    degisim: dolu.length > 1 ? (dolu.at(-1)! / dolu[0] - 1) * 100 : null,
    subeler: depo.subeler.flatMap(({ id, ad }) => {
      // Branches without a line for this treatment are left out.
      const subenin = kalemler.filter((k) => k.subeId === id)
      return subenin.length ? [{ sube: ad, ortalama: ortalamasi(subenin), adet: subenin.length }] : []
    }),
  }
  return satir
}

/** How the agreed prices moved in the months up to that of the given day. */
function tedaviFiyatlari(
  depo: Depo,
  subeIdler: readonly number[],
  sonGun: Gun,
  { durum, ayAdet, sadeceAna }: TedaviFiyatAyari,
): TedaviFiyatAnalizi {
  // The last month is one of those counted: 6 months up to June go back 5, to January.
  const bas = ayEkle(ayBasi(sonGun), 1 - ayAdet)
  // Runs to the month's end whichever day was given, so the last month is read like the others.
  const bit = aySonu(sonGun)
  const aylar = Array.from({ length: ayAdet }, (_, i) => ayEkle(bas, i).slice(0, 7))
  // Implants, prostheses, orthodontics and fillings make a debt of their own kind; whatever comes along with them doesn't.
  const anaTurler = new Set(depo.tedaviTurler.filter((t) => t.groupTip !== null).map((t) => t.id))
  // 'O' asks for the approved lines, 'K' for the undecided ones.
  const kalemler = donemKalemleri(depo, subeIdler, { bas, bit }).filter(
    // What a package includes for nothing would only lower the average.
    (k) => k.onayli === (durum === 'O') && k.ucret > 0 && (!sadeceAna || anaTurler.has(k.tedaviTurId)),
  )
  return {
    basTar: tarihGoster(bas),
    bitTar: tarihGoster(bit),
    subeSayisi: subeIdler.length,
    aylar,
    satirlar: [...grupla(kalemler, (k) => k.tedaviTurId)].map(([id, turunki]) => satirYap(depo, id, turunki, aylar)),
  }
}

export function analizTedaviRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/ceo/tedavi-fiyat/list', async (c) => {
    const govde = await govdeOku(c)
    const subeler = istenenSubeler(c, depo, govde)
    const { durum, ayAdet, sadeceAna } = govde
    if (durum !== 'O' && durum !== 'K') return reddet(400, 'Plan durumu geçersiz')
    if (ayAdet !== 6 && ayAdet !== 12) return reddet(400, 'Ay sayısı geçersiz')
    // Only a real `true` turns the filter on; a missing field or the text 'true' leaves it off.
    const ayar = { durum, ayAdet, sadeceAna: sadeceAna === true } as const
    // Only the end of the requested period is used; the number of months decides the start.
    return c.json(tedaviFiyatlari(depo, subeler, aralikOku(govde.basTar, govde.bitTar).bit, ayar))
  })
  return app
}
