/*
 * Answers one request: the clinic's record of a patient, as a laboratory manager gets to see it.
 * The right to see it comes from the orders: at least one of the patient's must be visible to the
 * user. The answer then joins the personal data with the debt, the approved plans and those same
 * visible orders, copying field by field so that nothing else of the stored records goes out.
 */
import { Hono } from 'hono'
import type { LabHasta } from '../../src/lab/gelen/labHasta'
import { bekleyenAd, labYoneticisiMi } from '../../src/lab/olcu'
import type { GelisTipi } from '../../src/patient/types'
import { yas } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { yolId } from '../girdi'
import { reddet } from '../hata'
import { kayitliHasta } from '../patient/hasta'
import { kullaniciAdi, rolGerekli, type Ortam } from '../kimlik'
import { hastaBorcu, kalanBorc } from '../payments/borc'
import { yeniOnce } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { hastaninPlanlari, planinDurumu, planYaniti } from '../treatment/planKaydi'
import { gorebilir, uyeYaniti } from './olcu'

/**
 * The Record type makes the compiler ask for a label as soon as GelisTipi gains a code.
 */
const GELIS_TIPLERI: Record<GelisTipi, string> = {
  '1': 'Referans',
  '2': 'Sosyal Medya - Instagram',
  '3': 'Sosyal Medya - Facebook',
  '4': 'İnternet Araştırması',
  '5': 'İkametgah Bölgesi',
  '6': 'Medya/Reklam/Broşür',
}

/** The clinic's patient, for the managers of the laboratory that works for it. */
export function labHastaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/v2/lab/hasta/:id{[0-9]+}', (c) => {
    rolGerekli(c, labYoneticisiMi)
    const id = yolId(c)
    // This list does two jobs: when empty it refuses the request, and otherwise it becomes the
    // order history. Being a filtered copy, it can be sorted below without changing the order of
    // the store.
    const olculer = depo.olculer.filter((o) => o.hastaId === id && gorebilir(c, depo, o))
    const hasta = kayitliHasta(depo, id)
    if (!olculer.length) reddet(403, 'Bu hastanın laboratuvarınızda ölçüsü yok')
    const sube = bul(depo.subeler, hasta.subeId)!
    const borc = hastaBorcu(depo, id)
    // Only plans in state 'O' are shown, though the debt is worked out for the patient as a whole.
    const planlar = hastaninPlanlari(depo, id).filter((p) => planinDurumu(p) === 'O')
    // In the history, an order's kind is read from its first member and is null without one. The
    // designer is whoever had the last 'E' stage; if there is no such stage, or it names nobody,
    // the assigned designer stands in.
    const yanit: LabHasta = {
      ad: hasta.ad,
      soyad: hasta.soyad,
      protokolNo: hasta.protokolNo,
      subeAd: sube.ad,
      subeRumuz: sube.rumuz ?? '',
      cinsiyet: hasta.cinsiyet.charAt(0),
      yas: yas(hasta.dogumTarihi),
      telefon: hasta.telefon,
      dogumTarihi: hasta.dogumTarihi,
      gelisTipi: hasta.gelisTipi ? GELIS_TIPLERI[hasta.gelisTipi] : '',
      kayitTarihi: hasta.tarih,
      borcOzeti: { toplamPlan: borc.toplamBorc, toplamOdenen: borc.toplamOdeme, kalanBorc: kalanBorc(borc) },
      onayliPlanlar: planlar
        .map((p) => planYaniti(depo, p))
        .map(({ id, onaylamaTarih, doktorAdSoyad, toplamMiktar, aciklama, detayList }) => ({
          id,
          onaylamaTarih,
          doktorAdSoyad,
          toplamMiktar,
          aciklama,
          kalemler: detayList.map(({ disNo, tedaviTurAd, ucret }) => ({ disNo, tedaviTurAd, ucret })),
        })),
      labOlcuGecmisi: olculer.sort(yeniOnce).map((o) => ({
        id: o.id,
        tarih: o.tarih,
        tip: o.uyeler.length ? uyeYaniti(depo, o.uyeler[0]).islemTipTip : null,
        uyeAdet: o.uyeler.length,
        durum: o.durum,
        durumAd: bekleyenAd(o.durum),
        tasarimciAdSoyad: kullaniciAdi(
          depo,
          o.asamalar.findLast((a) => a.durum === 'E')?.userId ?? o.atananTasarimciId,
        ),
        doktorAdSoyad: doktorAdi(depo, o.doktorId),
      })),
    }
    return c.json(yanit)
  })
  return app
}
