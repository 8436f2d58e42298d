/*
 * Selects the orders that a user may see and shows them either as rows of a list or as counts by
 * stage. Both routes start from bekleyenler, so the same visibility rules hold for rows and
 * counts; the list then narrows them to one tab. listeSatirlari gathers patients, balances and
 * files before it builds the first row, so that these aren't looked up again for each order.
 * Nothing is written to the store.
 */
import { Hono } from 'hono'
import { alarmda } from '../../src/lab/alarm'
import { acikAsama } from '../../src/lab/asama'
import { bolumdeMi } from '../../src/followup/bolumler'
import { rolSekmeleri, sekmede, type SekmeKodu } from '../../src/lab/gelen/sekmeler'
import { ASAMALAR, bekleyenAd, type OlcuDurum } from '../../src/lab/olcu'
import type { OlcuListeSatiri, OlcuOzetSatiri } from '../../src/lab/types'
import { grupla, topla } from '../../src/shared/liste/liste'
import { doktorAdi } from '../cekirdek'
import { govdeOku, rakam, type Govde } from '../girdi'
import { olcuSubesi } from '../kayitSahibi'
import { kullaniciAdi, rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaDepolari } from '../patient/dizin'
import { hastaBorcu, kalanBorc } from '../payments/borc'
import { eskiOnce } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { gecenGun, gorebilir, islemTipAd, labMi, listeUyesi, riskliMi } from './olcu'
import { labSubeleri } from './rakamlar'
import type { OlcuKaydi } from './tablolar'

/**
 * A set, since members may differ in type: an order with types 1 and 2 counts in both figures of
 * gecmis. A type that isn't found leaves undefined in the set, which matches neither.
 */
const isTipleri = (depo: Depo, { uyeler }: OlcuKaydi) =>
  new Set(uyeler.map(({ labIslemTipId }) => bul(depo.labIslemTipler, labIslemTipId)?.tip))
/** When the laboratory took the order in. */
const kabulAni = ({ asamalar }: OlcuKaydi) => asamalar.find((a) => a.durum === 'C' && a.tarih)?.tarih
/**
 * The last dated E stage wins: if user 4 did it and user 9 did it again later in the list, 9 is
 * the designer.
 */
const tasarlayan = ({ asamalar }: OlcuKaydi) => asamalar.findLast((a) => a.durum === 'E' && a.tarih)?.userId

/** What the lists tell about an order besides its own record, from the patient's other orders. */
function gecmis(depo: Depo, olculer: readonly OlcuKaydi[], { id, tarih }: OlcuKaydi) {
  // The id breaks ties between orders of the same date, so of orders 12 and 15 only 12 is earlier
  // than the other. The order itself is never among them.
  const oncekiler = olculer.filter((o) => o.tarih < tarih || (o.tarih === tarih && o.id < id))
  const onaylilar = oncekiler.filter((o) => o.durum === 'O').map((o) => isTipleri(depo, o))
  // The counts are of orders, not of members. The designer is that of the latest earlier order
  // that has one, whatever its stage; this needs olculer sorted oldest first, as listeSatirlari
  // hands them over.
  return {
    onaylananEskiPlastikOlcuSayisi: onaylilar.filter((tipler) => tipler.has(1)).length,
    onaylananEskiBitimOlcuSayisi: onaylilar.filter((tipler) => tipler.has(2)).length,
    tasarimAdSoyad: kullaniciAdi(depo, oncekiler.map(tasarlayan).findLast(Boolean) ?? null),
  }
}

/** Orders as the work list and the archive show them. What concerns a patient is looked up once for all of them. */
export function listeSatirlari(depo: Depo, olculer: readonly OlcuKaydi[]): OlcuListeSatiri[] {
  const hastaDepo = hastaDepolari(depo)
  // Files are grouped by order once, so that a row doesn't have to search the whole table.
  const stller = grupla(depo.olcuStlleri, (stl) => stl.olcuId)
  const hastalar = new Map(depo.hastalar.map((h) => [h.id, h]))
  const bilgiler = new Map(
    [...new Set(olculer.map((o) => o.hastaId))].map((hastaId) => {
      // The patient's own records serve both the balance and the history. The history therefore
      // also covers orders that aren't among the rows asked for.
      const kendi = hastaDepo(hastaId)
      const hasta = hastalar.get(hastaId)
      return [
        hastaId,
        {
          adSoyad: hasta ? `${hasta.ad} ${hasta.soyad}` : '',
          kalanBorc: kalanBorc(hastaBorcu(kendi, hastaId)),
          olculer: kendi.olculer.toSorted(eskiOnce),
        },
      ]
    }),
  )
  // Rows keep the order in which the orders came in; sorting is the caller's task.
  return olculer.map((olcu): OlcuListeSatiri => {
    const subeId = olcuSubesi(depo, olcu)
    const { id, hastaId, tip, takipTipi, takildiTarih } = olcu
    const sube = bul(depo.subeler, subeId)
    // Each patient of these orders got an entry above, so the lookup can't miss. A patient without
    // a record still has one, with an empty name.
    const hasta = bilgiler.get(hastaId)!
    // The days in the laboratory are counted by giving gecenGun a copy of the order whose date is
    // that of the intake. Before the intake the figure is null, which differs from 0 days.
    const kabul = kabulAni(olcu)
    const dosyalar = stller.get(id) ?? []
    return {
      id,
      tarih: olcu.tarih,
      subeId,
      subeAd: sube?.ad ?? '',
      subeRumuz: sube?.rumuz ?? '',
      doktorAdSoyad: doktorAdi(depo, olcu.doktorId),
      hastaId,
      hastaAdSoyad: hasta.adSoyad,
      islemTipAd: islemTipAd(depo, olcu),
      tip,
      durum: olcu.durum,
      takipTipi,
      riskli: riskliMi(olcu),
      alinmaTipi: olcu.alinmaTipi,
      renk: olcu.renk,
      multiUnitVidaAdet: olcu.multiUnitVidaAdet,
      modelExist: olcu.modelExist,
      aktifAsamaDurum: acikAsama(olcu.asamalar)?.durum ?? null,
      uyeAdet: olcu.uyeler.length,
      uyeList: olcu.uyeler.map((uye) => listeUyesi(depo, uye)),
      kalanBorc: hasta.kalanBorc,
      ...gecmis(depo, hasta.olculer, olcu),
      gecenGunSayisi: gecenGun(olcu),
      gecenGunSayisiLab: kabul ? gecenGun({ ...olcu, tarih: kabul }) : null,
      atananTasarimciId: olcu.atananTasarimciId,
      atananTasarimciAdSoyad: kullaniciAdi(depo, olcu.atananTasarimciId),
      stlCount: dosyalar.length,
      stlPath: null,
      stlIndirildi: 0,
      stlIndirilmemisCount: dosyalar.filter((stl) => !stl.indirildi).length,
      takildi: takildiTarih !== null,
      takildiTarih,
    }
  })
}

/**
 * What waits for the user's role, in the laboratory that was asked for, else in all laboratories or branches of the user.
 * Designers have what was given to them.
 */
function bekleyenler(c: Baglam, depo: Depo, { labSubeId }: Govde): OlcuKaydi[] {
  const lab = rakam(labSubeId)
  // The returned list isn't used: the filter below narrows by the number itself. Roles outside the
  // laboratory skip the call.
  if (labMi(c.get('rol'))) labSubeleri(c, { labSubeId })
  const { id } = c.get('kullanici')
  // Assignment matters to designers only in stage D: there they see just their own orders, and one
  // that is assigned to nobody is hidden from all of them. In other stages they see what gorebilir
  // allows.
  const tasarimci = c.get('rol') === 'ROLE_LABTASARIM'
  return depo.olculer
    .filter((o) => gorebilir(c, depo, o) && (lab === null || o.labSubeId === lab))
    .filter((o) => !tasarimci || o.durum !== 'D' || o.atananTasarimciId === id)
}
/**
 * Enough for the summary. The list also requires that the role has the requested tab.
 */
export const listeGorur = (rol: string) => labMi(rol) || bolumdeMi(rol, ['ONAYLI'])

export function listeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const kok = '/api/v2/lab/olcu'

  app.post(`${kok}/list`, async (c) => {
    const govde = await govdeOku(c)
    // The cast checks nothing; the next line does, because an unknown tab is in no role's tabs. A
    // set tumlab wins over durum.
    const sekme = (govde.tumlab ? 'TUMLAB' : govde.durum) as SekmeKodu
    rolGerekli(c, (rol) => listeGorur(rol) && rolSekmeleri(rol).sekmeler.includes(sekme))
    // The filters have made a new array, so the sort below doesn't reorder the store.
    const olculer = bekleyenler(c, depo, govde).filter((o) => sekmede(sekme, o.durum))
    // Whoever waits longest comes first.
    return c.json(listeSatirlari(depo, olculer.sort(eskiOnce)))
  })
  app.post(`${kok}/ozet`, async (c) => {
    rolGerekli(c, listeGorur)
    const asamalar = grupla(bekleyenler(c, depo, await govdeOku(c)), (o) => o.durum)
    const uyeSayisi = (olculer: readonly OlcuKaydi[]) => topla(olculer, (o) => o.uyeler.length)
    // Walking the stage table fixes the order of the rows, and stages without orders are left out.
    // Three orders with 4, 2 and 1 members, the first in alarm, give 3 orders and 7 members, of
    // which 1 order and 4 members are in alarm.
    return c.json(
      (Object.keys(ASAMALAR) as OlcuDurum[]).flatMap((durum): OlcuOzetSatiri[] => {
        const olculer = asamalar.get(durum)
        if (!olculer) return []
        const alarm = olculer.filter((o) => alarmda({ durum, gecenGunSayisi: gecenGun(o) }))
        return [
          {
            durum,
            durumAd: bekleyenAd(durum),
            olcuSayisi: olculer.length,
            uyeSayisi: uyeSayisi(olculer),
            alarmOlcuSayisi: alarm.length,
            alarmUyeSayisi: uyeSayisi(alarm),
          },
        ]
      }),
    )
  })
  return app
}
