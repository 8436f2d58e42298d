/*
 * Guards a branch's money screens and lists its payments, other income and instalments for a
 * period. The checks build on each other: donemOku settles branch and days, finansGerekli the
 * role, and finansDonemi the limit to today. The handlers then take their records from kasa and
 * turn them into rows, with the patient's card linked only where the user may open it. The guards
 * and row builders are exported for use elsewhere.
 */
import { Hono } from 'hono'
import { finansaGirer, serbestDonemMi } from '../../src/clinic/finans/yetki'
import type { BlokedeOdeme, FinansHarici, FinansOdeme, FinansTaksit } from '../../src/clinic/finans/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { tedaviTipiAd } from '../../src/payments/odeme/tedaviTipi'
import { yoneticiMi } from '../../src/shared/oturum/roller'
import { bugun } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { aralikOku, govdeOku, rakam, type Aralik, type Govde } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaDepolari } from '../patient/dizin'
import { hesapGunu, odemeTurAdi } from '../payments/borc'
import type { OdemeKaydi } from '../payments/tablolar'
import { hastaTaksitleri } from '../payments/taksitKaydi'
import { sonOnce } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { kasa } from './kasa'

export interface Donem extends Aralik {
  subeId: number
}
/** The branch and period of a request; the user must work in the branch. */
export const donemOku = (c: Baglam, { subeId, basTar, bitTar }: Govde): Donem => ({
  subeId: subeGerekli(c, rakam(subeId)),
  ...aralikOku(basTar, bitTar),
})
/** Refuses whom the branch's money screens are closed to. */
export function finansGerekli(c: Baglam, subeId: number): number {
  rolGerekli(c, (rol) => finansaGirer(rol, subeId))
  return subeGerekli(c, subeId)
}
/** The same for a period; the front office sees today only. */
export function finansDonemi(c: Baglam, govde: Govde): Donem {
  const donem = donemOku(c, govde)
  finansGerekli(c, donem.subeId)
  // Both ends must be today, so a period from yesterday to today is refused too.
  if (!serbestDonemMi(c.get('rol')) && (donem.bas !== bugun() || donem.bit !== bugun()))
    reddet(403, 'Sadece bugünü sorgulayabilirsiniz')
  return donem
}

/**
 * The patient's name on a row. The money of one who was deleted, or has moved to a branch where the user doesn't work,
 * stays, but leads to no card.
 */
function hastaAlanlari(depo: Depo, id: number, subeIdler?: readonly number[]) {
  // The patient's record must exist; deletion is read from its silindi flag.
  const { silindi, subeId, ad, soyad } = bul(depo.hastalar, id)!
  // Without subeIdler only deletion closes the card. With [1, 2] and a patient now in branch 3,
  // hastaId becomes null while the name stays.
  const acilir = !silindi && (subeIdler?.includes(subeId) ?? true)
  return { hastaId: acilir ? id : null, hastaAd: ad, hastaSoyad: soyad }
}
/**
 * The row's odemeTarihi is the day from hesapGunu, if there is one, and not necessarily the day of
 * payment. That day moves to tahsilTarihi when the payment has a hesabaGecis or
 * blokeCozulmeTarihi; otherwise tahsilTarihi is null.
 */
export const finansOdemesi = (depo: Depo, o: OdemeKaydi): FinansOdeme => ({
  id: o.id,
  ...hastaAlanlari(depo, o.hastaId),
  odemeTarihi: hesapGunu(o) ?? o.odemeTarihi,
  tahsilTarihi: (o.hesabaGecis ?? o.blokeCozulmeTarihi) ? o.odemeTarihi : null,
  doktorAdSoyad: doktorAdi(depo, o.doktorId),
  miktar: o.miktar,
  kesintiMiktar: o.kesintiMiktar,
  odemeTurAd: odemeTurAdi(depo, o.odemeTurId),
  tedaviTip: o.tedaviTip,
  tedaviTipAd: tedaviTipiAd[o.tedaviTip],
  aciklama: o.aciklama,
})
/**
 * Carries no hastaId, so these rows lead to no card.
 */
export function blokedeOdeme(depo: Depo, o: OdemeKaydi): BlokedeOdeme {
  const { hastaAd, hastaSoyad } = hastaAlanlari(depo, o.hastaId)
  const { id, odemeTarihi, blokeCozulmeTarihi, miktar, kesintiMiktar } = o
  return { id, hastaAd, hastaSoyad, odemeTarihi, blokeCozulmeTarihi, miktar, kesintiMiktar }
}
export const sonOdenenBasta = sonOnce('odemeTarihi')

/** What the patients paid at a branch in a period. */
export function finansRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  /** A manager corrects it on the finance screen, as no card leads to it. */
  const buradaDuzelir = (c: Baglam, { hastaId }: { hastaId: number }, hasta: { hastaId: number | null }) =>
    !hasta.hastaId && !bul(depo.hastalar, hastaId)!.silindi && yoneticiMi(c.get('rol'))

  app.post('/api/v2/klinik/finans/odeme-list', async (c) => {
    const { subeId, bas, bit } = finansDonemi(c, await govdeOku(c))
    const { odemeler, blokedeler, blokede } = kasa(depo, subeId, bas, bit)
    // finansOdemesi fills the patient without regard to the user's branches, so the stricter hasta
    // has to be spread after it. An undefined duzeltilen vanishes from the JSON.
    const satirYap = (o: OdemeKaydi): FinansOdeme => {
      const { doktorId, odemeTurId } = o
      const hasta = hastaAlanlari(depo, o.hastaId, c.get('subeIdler'))
      return {
        ...finansOdemesi(depo, o),
        ...hasta,
        duzeltilen: buradaDuzelir(c, o, hasta) ? { doktorId, odemeTurId } : undefined,
      }
    }
    // Rows are sorted after mapping, so by the date they show. gecGelenToplam must use the records
    // instead, whose odemeTarihi is still the day of payment: in a period from 10 June, a listed
    // payment made on 3 June counts as late.
    return c.json({
      liste: odemeler.map(satirYap).sort(sonOdenenBasta),
      blokedeListe: blokedeler.map((o) => blokedeOdeme(depo, o)),
      blokedeToplam: blokede,
      gecGelenToplam: paraTopla(
        odemeler.filter((o) => o.odemeTarihi < bas),
        (o) => o.miktar,
      ),
    })
  })

  app.post('/api/v2/klinik/finans/odeme-harici-list', async (c) => {
    const { subeId, bas, bit } = finansDonemi(c, await govdeOku(c))
    // The same patient rule as for payments, but what can be corrected here is the hariciTipId in
    // place of the doctor.
    const satirlar = kasa(depo, subeId, bas, bit).hariciler.map((o): FinansHarici => {
      const { id, hastaId, odemeTarihi, hariciTipId, odemeTurId, miktar, aciklama } = o
      const hasta = hastaAlanlari(depo, hastaId, c.get('subeIdler'))
      return {
        id,
        ...hasta,
        duzeltilen: buradaDuzelir(c, o, hasta) ? { hariciTipId, odemeTurId } : undefined,
        protokolNo: bul(depo.hastalar, hastaId)!.protokolNo,
        odemeTarihi,
        hariciTipAd: bul(depo.odemeHariciTipler, hariciTipId)?.ad ?? '',
        odemeTurAd: odemeTurAdi(depo, odemeTurId),
        miktar,
        aciklama,
      }
    })
    return c.json(satirlar.sort(sonOdenenBasta))
  })

  /** The instalments of the patients who paid in the period. */
  app.post('/api/v2/klinik/finans/plan-list', async (c) => {
    // Narrower than finansDonemi, which still runs afterwards for branch and period.
    rolGerekli(c, (rol) => rol === 'ROLE_MUDUR')
    const { subeId, bas, bit } = finansDonemi(c, await govdeOku(c))
    // The Set keeps a patient with several payments from having the instalments listed twice. The
    // period doesn't limit the instalments themselves, and a missing or negative remainder is sent
    // as 0.
    const hastalar = new Set(kasa(depo, subeId, bas, bit).odemeler.map((o) => o.hastaId))
    const kendi = hastaDepolari(depo)
    return c.json(
      [...hastalar].flatMap((hastaId) =>
        hastaTaksitleri(kendi(hastaId), hastaId).map(({ id, tarih, kalan, gercekDurum }): FinansTaksit => ({
          id,
          hastaId,
          tarih,
          kalanMiktar: Math.max(0, kalan ?? 0),
          durum: gercekDurum,
        })),
      ),
    )
  })
  return app
}
