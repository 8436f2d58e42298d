/*
 * Lists the card payments that a provider holds back, and lets the management mark by hand the day
 * their money reached the bank. A payment counts as waiting as long as blokedeMi says so;
 * /hesaba-gecti sets hesabaGecis on it and /geri-al removes it again. Both get their payments from
 * istenenler, which accepts the requested ids all together or not at all.
 */
import { Hono } from 'hono'
import type { MutabakatListesi, OdemeMutabakat } from '../../src/management/mutabakat/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { tamAd } from '../../src/shared/metin'
import { ayBasi, bugun, gunEkle } from '../../src/shared/tarih'
import { yonetimMi } from '../cekirdek'
import { aralikOku, aralikta, govdeOku, gun, idListesi } from '../girdi'
import { reddet } from '../hata'
import { kayitSubesi } from '../kayitSahibi'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { blokedeMi, hesapGunu, odenenTutar } from '../payments/borc'
import type { OdemeKaydi } from '../payments/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { yonetimSubeleri } from './yetki'

/** The payment went through the card provider, which holds it for a while. */
const onlineMi = (o: OdemeKaydi) => o.blokajda || !!o.blokeCozulmeTarihi

function satirYap(depo: Depo, o: OdemeKaydi, subeId: number): OdemeMutabakat {
  const hasta = bul(depo.hastalar, o.hastaId)!
  const gecti = !blokedeMi(o)
  // borctanDusen is what the payment took off the patient's debt, bankayaGececek the amount for
  // the bank. The source is MANUEL whenever a mark was set by hand, OTOMATIK if the payment is
  // through without one, and null while it waits.
  return {
    islemId: o.id,
    paymentTransactionId: o.islemNo ?? '',
    hastaAd: tamAd(hasta),
    subeId,
    subeAd: bul(depo.subeler, subeId)!.ad,
    tahsilTarihi: o.odemeTarihi,
    borctanDusen: odenenTutar(o),
    bankayaGececek: o.miktar,
    blokeCozulmeTarihi: o.blokeCozulmeTarihi,
    hesabaGecti: gecti ? 1 : 0,
    hesabaGecisTarih: hesapGunu(o),
    hesabaGecisKaynak: o.hesabaGecis ? 'MANUEL' : gecti ? 'OTOMATIK' : null,
  }
}

/** Records on which day the money of online payments was seen on the bank account. */
export function mutabakatRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/admin/odeme-mutabakat')
  /** The online payments of the manager's branches. */
  function odemeler(c: Baglam) {
    const subeler = new Set(yonetimSubeleri(c, depo).map((s) => s.id))
    const subesi = kayitSubesi(depo)
    return depo.odemeler.filter((o) => onlineMi(o) && subeler.has(subesi(o)))
  }
  async function istenenler(c: Baglam) {
    const govde = await govdeOku(c)
    // The set removes repeated ids, so that the sizes can be compared: 5, 5, 7 asks for two
    // payments.
    const idler = new Set(idListesi(govde.islemIds))
    const secilen = odemeler(c).filter((o) => idler.has(o.id))
    // An id that is unknown, not an online payment or from another manager's branch makes the
    // count differ and refuses the whole request, as does an empty list.
    return secilen.length && secilen.length === idler.size
      ? { govde, secilen }
      : reddet(404, 'Ödeme bulunamadı, listeyi yenileyin.')
  }

  app.post('/list', async (c) => {
    const govde = await govdeOku(c)
    const hepsi = odemeler(c)
    const bekleyenler = hepsi.filter(blokedeMi)
    // The period applies to credited payments alone, so the dates are not read when just the
    // waiting ones are wanted.
    const donem = govde.durum === 'BEKLEYEN' ? null : aralikOku(govde.basTar, govde.bitTar)
    const gecenler = donem ? hepsi.filter((o) => !blokedeMi(o) && aralikta(hesapGunu(o), donem)) : []
    const subesi = kayitSubesi(depo)
    // Waiting payments are listed whatever their date, and their total is given even when GECEN
    // hides their rows. That total adds up what came off the debts, the other one what went to the
    // bank.
    const yanit: MutabakatListesi = {
      liste: [...(govde.durum === 'GECEN' ? [] : bekleyenler), ...gecenler].map((o) => satirYap(depo, o, subesi(o))),
      bekleyenToplam: paraTopla(bekleyenler, odenenTutar),
      gecenToplam: paraTopla(gecenler, (o) => o.miktar),
    }
    return c.json(yanit)
  })
  app.post('/hesaba-gecti', async (c) => {
    rolGerekli(c, yonetimMi)
    const { govde, secilen } = await istenenler(c)
    const tarih = gun(govde.tarih) ?? reddet(400, 'Paranın yattığı günü seçiniz.')
    if (tarih > bugun()) reddet(400, 'Paranın yattığı gün bugünden sonra olamaz.')
    // Somebody else may have marked some of them meanwhile.
    const isaretlenen = secilen.filter(blokedeMi)
    // One payment made after the given day refuses them all. This comes before the loop that sets
    // the marks, so a refused request changes nothing.
    if (isaretlenen.some((o) => o.odemeTarihi > tarih))
      reddet(400, 'Para, hastanın ödediği günden önce hesaba geçmiş olamaz.')
    for (const odeme of isaretlenen) odeme.hesabaGecis = tarih
    // The count can be lower than the number of ids sent, even 0, since payments already credited
    // are skipped.
    return c.json({ sayac: isaretlenen.length, toplam: paraTopla(isaretlenen, (o) => o.miktar) })
  })
  app.post('/geri-al', async (c) => {
    rolGerekli(c, yonetimMi)
    const { secilen } = await istenenler(c)
    // A payment released without a mark has nothing to take back, and a single one among those
    // chosen stops the whole request.
    if (secilen.some((o) => !o.hesabaGecis)) reddet(409, 'Yalnız elle konan işaret geri alınabilir.')
    for (const odeme of secilen) delete odeme.hesabaGecis
    return c.json({})
  })
  return app
}

/**
 * Online payments carry the provider's number; one has none, and two share one. One that was charged last month was
 * credited by hand on this month's first day.
 */
export function mutabakatDemo(depo: Depo) {
  const online = depo.odemeler.filter(onlineMi)
  // Multiplying by 7 keeps the numbers distinct: id 10 becomes 4100000070.
  for (const o of online) o.islemNo = String(4_100_000_000 + o.id * 7)
  const bekleyenler = online.filter(blokedeMi)
  // Four are needed so that the last one is not also one of the first three changed below.
  if (bekleyenler.length < 4) return
  const [ilk, ikinci, numarasiz] = bekleyenler
  ikinci.islemNo = ilk.islemNo
  numarasiz.islemNo = ''
  const eski = bekleyenler.at(-1)!
  // The payment day moves back before the first of the month, because money cannot be credited
  // before the patient has paid.
  eski.odemeTarihi = gunEkle(ayBasi(), -4)
  eski.hesabaGecis = ayBasi()
}
