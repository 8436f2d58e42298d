/*
 * Serves one patient's instalments with their history, and lets staff change a line's status or
 * carry it to another day. Two views of a line meet here: the stored record, which gets changed,
 * and the one hastaTaksitleri derives from payments and postponements, which decides what is
 * allowed. Status changes pass through durumaGetir before they reach the history; carrying over is
 * left to ertele.
 */
import { Hono } from 'hono'
import { acikMi, alinacak, taksitGunuHatasi, tasinacakTutar } from '../../../src/payments/taksit/taksit'
import { tahsilatDurumAd, type TahsilatHastaDetay } from '../../../src/payments/tahsilat/types'
import type { PlanlananOdemeDurum } from '../../../src/payments/types'
import { yoneticiMi } from '../../../src/shared/oturum/roller'
import { govdeOku, gunOku, metin, rakam } from '../../girdi'
import { reddet } from '../../hata'
import { kullaniciAdi, rolGerekli, type Ortam } from '../../kimlik'
import { hastaGerekli } from '../../patient/hasta'
import { yeniOnce } from '../../sira'
import type { Depo } from '../../store'
import { hastaBorcu, kalanBorc } from '../borc'
import type { PlanlananOdemeKaydi } from '../tablolar'
import { KILITLI, satirGerekli } from '../taksit'
import { ertele, gecmisYaz, gorunenPlandaAnlas, hastaTaksitleri, planlanacakBorc } from '../taksitKaydi'
import { tahsilatSatiri } from './ayHesabi'

/**
 * Code 6 is left out: a line may show it, but a request to change to it is refused.
 */
const SECILEBILIR: readonly PlanlananOdemeDurum[] = [0, 1, 2, 3, 4, 5]

/** Only money that is still open can be decided on: what was paid or postponed speaks for itself. */
function durumaGetir(depo: Depo, satir: PlanlananOdemeKaydi, yeni: PlanlananOdemeDurum) {
  // Both are read before the trial below touches the record, so bos is the debt free to plan while
  // the line still has its old status.
  const eski = satir.gercekDurum
  const bos = planlanacakBorc(depo, satir.hastaId)
  // Writes a code into the stored line and derives the plan anew, to see how the line would then
  // look; undefined if it would not appear at all.
  const hali = (kod: PlanlananOdemeDurum) => {
    satir.gercekDurum = kod
    return hastaTaksitleri(depo, satir.hastaId).find((s) => s.id === satir.id)
  }
  const [acik, sonuc] = [hali(1), hali(yeni)]
  // Put back before any refusal, so a rejected request leaves the line as it was.
  satir.gercekDurum = eski
  const acilir = !acikMi({ gercekDurum: eski }) && acikMi({ gercekDurum: yeni })
  // Reopening needs enough unplanned debt, with a margin of 1: if 500 is free, a line with 500.80
  // to collect may reopen, one with 1200 may not.
  if (acilir && (!acik || alinacak(acik) > bos + 1))
    reddet(
      409,
      'Bu tutar ödenmiş veya başka taksitlere bağlanmış. Satırı yeniden açmak için önce o taksitleri azaltın.',
    )
  // If the line isn't open even under code 1, or the new code doesn't survive the derivation,
  // payments and postponements have already settled its status.
  if ((acik && !acikMi(acik)) || sonuc?.gercekDurum !== yeni)
    reddet(409, 'Bu satırın durumu ödemelerinden ve ertelemelerinden belli olur')
  if (!acikMi({ gercekDurum: yeni })) gorunenPlandaAnlas(depo, satir.hastaId)
  satir.gercekDurum = yeni
}

/** One patient's plan on the board, and what becomes of its lines. */
export function detayRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/klinik/tahsilat/hasta/:id/detay', (c) => {
    const hasta = hastaGerekli(c, depo)
    // If the id matches no line, aktifDetay is null and the whole plan goes into gecmisDetayList.
    const detayId = rakam(c.req.query('detayId'))
    const borc = hastaBorcu(depo, hasta.id)
    const satirlar = hastaTaksitleri(depo, hasta.id).map((s) => tahsilatSatiri(hasta.id, s))
    const yanit: TahsilatHastaDetay = {
      hastaId: hasta.id,
      hastaAdSoyad: `${hasta.ad} ${hasta.soyad}`,
      protokolNo: hasta.protokolNo,
      telefon: hasta.telefon,
      toplamAnlasma: borc.toplamBorc,
      odenenToplam: borc.toplamOdeme,
      kalanBorc: kalanBorc(borc),
      aktifDetay: satirlar.find((s) => s.id === detayId) ?? null,
      gecmisDetayList: satirlar.filter((s) => s.id !== detayId),
      historyList: depo.taksitGecmisi
        .filter((g) => g.hastaId === hasta.id)
        .sort(yeniOnce)
        .map(({ id, alan, eskiDeger, yeniDeger, aciklama, kullaniciId, tarih }) => ({
          id,
          alan,
          eskiDeger,
          yeniDeger,
          aciklama,
          createdByAd: kullaniciAdi(depo, kullaniciId),
          createDate: tarih,
        })),
    }
    return c.json(yanit)
  })

  app.post('/api/v2/klinik/tahsilat/detay/durum', async (c) => {
    const govde = await govdeOku(c)
    const { satir, gorunen, serbest } = satirGerekli(c, depo, rakam(govde.detayId) ?? 0)
    if (!serbest) reddet(403, KILITLI)
    const durum = rakam(govde.durum) as PlanlananOdemeDurum
    const aciklama = metin(govde.aciklama)
    // Leaving the field out keeps the stored flag; when sent, any number but 0 becomes 1.
    const cevapBekliyor = 'cevapBekliyor' in govde ? Number(!!rakam(govde.cevapBekliyor)) : satir.cevapBekliyor
    const kullaniciId = c.get('kullanici').id
    // Compared with the status shown, not the stored one. When they are equal, only the flag below
    // is updated and no history is written.
    if (durum !== gorunen.gercekDurum) {
      if (!SECILEBILIR.includes(durum)) reddet(400, 'Durum geçersiz')
      if (durum === 5) rolGerekli(c, yoneticiMi)
      durumaGetir(depo, satir, durum)
      gecmisYaz(
        depo,
        satir,
        kullaniciId,
        'durum',
        tahsilatDurumAd[gorunen.gercekDurum],
        tahsilatDurumAd[durum],
        aciklama,
      )
    }
    satir.cevapBekliyor = cevapBekliyor
    return c.json({})
  })

  app.post('/api/v2/klinik/tahsilat/detay/rollover', async (c) => {
    rolGerekli(c, yoneticiMi)
    const govde = await govdeOku(c)
    // Takes no notice of serbest, unlike the status route; the manager's role decides here.
    const { satir, gorunen } = satirGerekli(c, depo, rakam(govde.detayId) ?? 0)
    const neden = metin(govde.aciklama)
    if (neden.length < 3) reddet(400, 'Sebep/açıklama girmelisiniz')
    const yeniTarih = gunOku(govde.yeniTarih, null, taksitGunuHatasi)
    if (yeniTarih === satir.tarih) reddet(409, 'Yeni tarih satırın kendi gününden farklı olmalı')
    // Needs both an open line and something left to move, so a line whose money is all accounted
    // for is refused.
    if (!acikMi(gorunen) || tasinacakTutar(gorunen) <= 0) reddet(409, 'Bu satırda devredilecek tutar kalmamış')
    return c.json(ertele(depo, satir, yeniTarih, neden, c.get('kullanici').id, true))
  })
  return app
}
