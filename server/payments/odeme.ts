/*
 * Lists, books, edits and deletes the payments of a patient, and exports the checks on payer,
 * purpose and amount that go with them. A request passes the role check first, then the lookup of
 * the patient or payment, then the checks of its body, and the store is touched last. The code
 * counts on reddet to end the request, as several calls have no return after them. What is owed is
 * asked of hastaBorcu anew each time, so a booked, edited or deleted payment counts at the next
 * request without further bookkeeping.
 */
import { Hono } from 'hono'
import { kesintiOrani, kesintiTutari, odemeYolu, taksitOrani } from '../../src/payments/odeme/komisyon'
import { tedaviTipiMi, tipAsimi } from '../../src/payments/odeme/tedaviTipi'
import { acikMi } from '../../src/payments/taksit/taksit'
import type { Odeme, OdemeListesi } from '../../src/payments/types'
import { para, kurusa } from '../../src/shared/bicim'
import { onBuroMu, yoneticiMi } from '../../src/shared/oturum/roller'
import { doktorAdi } from '../cekirdek'
import { type Govde, govdeOku, gunOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaGerekli, kayitliHasta } from '../patient/hasta'
import type { HastaKaydi } from '../patient/tablolar'
import { sonOnce } from '../sira'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { blokedeMi, hastaBorcu, odemeTurAdi, odenenTutar } from './borc'
import type { AlanSube, OdemeKaydi } from './tablolar'
import { hastaTaksitleri } from './taksitKaydi'

export const islemYapar = (rol: string) => yoneticiMi(rol) || onBuroMu(rol)

function odemeYaniti(depo: Depo, kayit: OdemeKaydi): Odeme {
  // Takes out the fields that the client's Odeme type doesn't have. blokajda is set after the
  // spread on purpose, so that the value worked out by blokedeMi replaces the stored flag.
  const { hastaId, alanSubeId, islemNo, hesabaGecis, ...odeme } = kayit
  return {
    ...odeme,
    blokajda: blokedeMi(kayit),
    doktorAdSoyad: doktorAdi(depo, odeme.doktorId),
    odemeTurAd: odemeTurAdi(depo, odeme.odemeTurId),
  }
}
/** Who paid: a patient whom the user sees, or anybody whose money is in the books of a branch that the user manages. */
export function odeyenGerekli(c: Baglam, depo: Depo, { hastaId, alanSubeId }: AlanSube & { hastaId: number }) {
  // A payment without alanSubeId matches no branch and falls back to the check on the patient.
  // kayitliHasta gets no user to check, so it may be reached just after this test has succeeded.
  const kendiKasasi = yoneticiMi(c.get('rol')) && c.get('subeIdler').some((id) => id === alanSubeId)
  return kendiKasasi ? kayitliHasta(depo, hastaId) : hastaGerekli(c, depo, hastaId)
}
function odemeGerekli(c: Baglam, depo: Depo) {
  const odeme = gerekli(depo.odemeler, yolId(c), 'Ödeme bulunamadı')
  return { odeme, hasta: odeyenGerekli(c, depo, odeme) }
}

/** Whom a payment can be credited to. A doctor who has left the branch may still be owed for. */
function odemeDoktorlari(depo: Depo, hasta: HastaKaydi, subeId = hasta.subeId) {
  const { hekimKirilim } = hastaBorcu(depo, hasta.id)
  // Presence in the debt's breakdown by doctor is enough, whatever the sum there, so old payments
  // of an inactive doctor can still be edited.
  return depo.doktorlar.filter(
    (d) => (d.aktif && d.subeIdler.includes(subeId)) || hekimKirilim.some((k) => k.doktorId === d.id),
  )
}

/** Whom and what a payment is for, as the desk and an online request name it. */
export function odemeHedefi(depo: Depo, hasta: HastaKaydi, govde: Govde, subeId = hasta.subeId) {
  const doktorId = rakam(govde.doktorId)
  const tedaviTip = rakam(govde.tedaviTip)
  if (doktorId == null || !odemeDoktorlari(depo, hasta, subeId).some((d) => d.id === doktorId))
    return reddet(400, 'Hekim seçiniz')
  if (!tedaviTipiMi(tedaviTip)) return reddet(400, 'Tedavi tipi seçiniz')
  return { doktorId, tedaviTip, aciklama: metin(govde.aciklama, 500) }
}
function odemeTuru(depo: Depo, govde: Govde) {
  const id = rakam(govde.odemeTurId)
  return bul(depo.odemeTurler, id) ?? reddet(400, 'Ödeme türü seçiniz')
}
/** More than any patient owes: a slip of the keyboard. */
const EN_COK_TUTAR = 10_000_000

/** An amount of money as it was typed. The dust that a client's own sums leave behind falls off. */
export function tutar(deger: unknown): number {
  // A missing amount counts as 0 and gets the same refusal as a typed zero.
  const gelen = rakam(deger) ?? 0
  const n = kurusa(gelen)
  if (n <= 0) return reddet(400, 'Miktar giriniz')
  if (n > EN_COK_TUTAR) return reddet(400, `Miktar en çok ${para(EN_COK_TUTAR)} olabilir`)
  // 0.30000000000000004 is within the tolerance of 0.3 and is stored as 0.3, while 100.005 is
  // about 0.005 off and is refused instead of being rounded silently.
  return Math.abs(n - gelen) < 1e-6 ? n : reddet(400, 'Miktar kuruştan küçük parça içeremez')
}

/** Books a payment against the earliest line that still waits for money. */
export function odemeKaydet(depo: Depo, alanlar: Omit<OdemeKaydi, 'id' | 'odemePlaniDetayId'>): OdemeKaydi {
  // Takes the first open line, so it relies on hastaTaksitleri giving the lines in order of their
  // day. The payment is booked whole against that one line, or against none if nothing is open.
  // Amount and debt aren't checked here; the caller must have done that.
  const satir = hastaTaksitleri(depo, alanlar.hastaId).find(acikMi)
  const odeme = { id: depo.yeniId(), odemePlaniDetayId: satir?.id ?? null, ...alanlar }
  depo.odemeler.push(odeme)
  return odeme
}

/** The patient's payments towards the treatment debt. */
export function odemeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/klinik/hasta/:id/odeme-list', (c) => {
    const hasta = hastaGerekli(c, depo)
    // filter makes a new array, so the sort doesn't reorder the payments in the store.
    const yanit: OdemeListesi = {
      ...hastaBorcu(depo, hasta.id),
      odemeler: depo.odemeler
        .filter((o) => o.hastaId === hasta.id)
        .sort(sonOnce('odemeTarihi'))
        .map((o) => odemeYaniti(depo, o)),
      doktorListesi: odemeDoktorlari(depo, hasta).map(({ id, adSoyad }) => ({ id, adSoyad })),
    }
    return c.json(yanit)
  })
  app.get('/api/v2/klinik/odeme-turler', (c) => c.json(depo.odemeTurler))

  app.post('/api/v2/klinik/hasta/:id/odeme-ekle', async (c) => {
    rolGerekli(c, islemYapar)
    const hasta = hastaGerekli(c, depo)
    const govde = await govdeOku(c)
    const hedef = odemeHedefi(depo, hasta, govde)
    const tur = odemeTuru(depo, govde)
    const miktar = tutar(govde.miktar)
    const kesintiMiktar = rakam(govde.kesintiMiktar) ?? 0
    const odemeTarihi = gunOku(govde.odemeTarihi)

    const yol = odemeYolu(tur.ad, {
      subeId: hasta.subeId,
      subeTip: bul(depo.subeler, hasta.subeId)!.tip,
    })
    if (yol === 'online') return reddet(409, 'Online ödeme için hastaya link oluşturun')
    // A count sent with any other way of paying is dropped, so a stored taksitSayisi belongs to an
    // instalment payment.
    const taksitSayisi = yol === 'taksitli' ? rakam(govde.taksitSayisi) : null
    if (yol === 'taksitli' && !taksitOrani(taksitSayisi)) return reddet(400, 'Taksit sayısı seçiniz')
    const odenen = odenenTutar({ miktar, kesintiMiktar })
    // The commission is worked out again from the method's rate and must match exactly. A client
    // with an outdated rate is told to reload, and nothing is booked with a wrong deduction.
    if (kesintiMiktar !== kesintiTutari(odenen, kesintiOrani(yol, taksitSayisi)))
      return reddet(409, 'Banka kesintisi bu ödeme türünün oranına uymuyor, sayfayı yenileyip tekrar deneyin')
    const asim = tipAsimi(hastaBorcu(depo, hasta.id), hedef.tedaviTip, odenen)
    if (asim) return reddet(409, asim)

    // Nothing is awaited between reading the body and this call, so no second request can slip in
    // after the debt check and book against the same remainder.
    odemeKaydet(depo, {
      hastaId: hasta.id,
      ...hedef,
      odemeTarihi,
      odemeTurId: tur.id,
      miktar,
      kesintiMiktar,
      taksitSayisi,
      blokajda: false,
      blokeCozulmeTarihi: null,
    })
    return c.json({})
  })

  app.post('/api/v2/klinik/odeme/:id/guncelle', async (c) => {
    rolGerekli(c, islemYapar)
    const { odeme, hasta } = odemeGerekli(c, depo)
    const govde = await govdeOku(c)
    // Holds just what this edit sets. The stored day is handed to gunOku so that an unchanged old
    // day passes. A payment without alanSubeId is checked against the patient's present branch,
    // because undefined selects the default.
    const yeni = {
      ...odemeHedefi(depo, hasta, govde, odeme.alanSubeId),
      odemeTurId: odemeTuru(depo, govde).id,
      odemeTarihi: gunOku(govde.odemeTarihi, odeme.odemeTarihi),
      // An edited amount is what reaches the clinic. Without one the commission stays as it was.
      ...('miktar' in govde && { miktar: tutar(govde.miktar), kesintiMiktar: 0 }),
      ...('odemePlaniDetayId' in govde && { odemePlaniDetayId: rakam(govde.odemePlaniDetayId) }),
    }
    // The number of card instalments is a fact of the terminal's slip; an edit never carries it.
    const sonuc: OdemeKaydi = { ...odeme, ...yeni }

    // Compares values, not the keys that were sent, so the desk may send back the whole form. A
    // miktar key also resets the commission: a payment of 970 with 30 deducted, sent again as 970,
    // turns 30 into 0 and is refused as a change.
    if (!yoneticiMi(c.get('rol'))) {
      const degisen = Object.keys(yeni).filter((ad) => sonuc[ad as keyof OdemeKaydi] !== odeme[ad as keyof OdemeKaydi])
      if (degisen.some((ad) => ad !== 'tedaviTip')) reddet(403, 'Yalnız tedavi tipini değiştirebilirsiniz')
    }
    // Checked when the line changes, and it must belong to the same patient. null is allowed and
    // detaches the payment from the plan.
    const satirId = sonuc.odemePlaniDetayId
    if (satirId !== odeme.odemePlaniDetayId && satirId != null)
      if (!depo.planlananOdemeler.some((s) => s.id === satirId && s.hastaId === odeme.hastaId))
        reddet(409, 'Plan satırı bulunamadı')
    // The store still has the payment under its old kind at this point, which is why the old sum
    // is passed along with the new one.
    if (sonuc.tedaviTip !== odeme.tedaviTip) {
      const asim = tipAsimi(hastaBorcu(depo, hasta.id), sonuc.tedaviTip, odenenTutar(sonuc), odenenTutar(odeme))
      if (asim) reddet(409, asim)
    }
    // Written in one go after the last refusal, so a refused edit leaves the payment as it was.
    Object.assign(odeme, sonuc)
    return c.json({})
  })

  app.post('/api/v2/klinik/odeme/:id/sil', (c) => {
    rolGerekli(c, yoneticiMi)
    // indexOf compares by identity, so gerekli has to hand out the stored object itself. With a
    // copy it would yield -1, and splice would then remove the last payment in the list.
    depo.odemeler.splice(depo.odemeler.indexOf(odemeGerekli(c, depo).odeme), 1)
    return c.json({})
  })
  return app
}
