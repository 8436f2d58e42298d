/*
 * Lets the management see the day closings sent by the branches, approve them and look into their
 * expenses. The routes reach the closings through kapanislar, which checks the role first; those
 * that need a single one go through kapanisGerekli. A closing moves from SUBMITTED to APPROVED
 * here, and the branch is told by text message.
 */
import { Hono } from 'hono'
import type { GiderKalemi, GunSonuSatiri, GunSonuListesi } from '../../src/management/gunSonu/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { kurusa } from '../../src/shared/bicim'
import { bugun, simdiMetni, tarihGoster } from '../../src/shared/tarih'
import { yonetimMi } from '../cekirdek'
import { kapanisRakamlari, type GunSonuKaydi } from '../clinic/gunSonu'
import { govdeOku, gun, rakam } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { smsGonder } from '../patient/sms'
import type { Depo } from '../store'
import { bul } from '../tablo'

function satirYap(depo: Depo, kayit: GunSonuKaydi): GunSonuSatiri {
  const r = kapanisRakamlari(depo, kayit)
  // Sums and differences pass through kurusa because binary fractions leave tails: 0.1 + 0.2 is
  // 0.30000000000000004. The net figures are the gross takings less the deduction of the same
  // method, and toplamCiro also includes the external payments.
  return {
    id: kayit.id,
    subeAd: bul(depo.subeler, kayit.subeId)!.ad,
    tarih: tarihGoster(kayit.tarih),
    tarihIso: kayit.tarih,
    toplamCiro: kurusa(r.ciroToplam + r.hariciOdemeToplam),
    toplamGider: r.giderToplam,
    durum: kayit.durum === 'APPROVED' ? 1 : 0,
    onaylayanAd: kullaniciAdi(depo, kayit.onaylayanId),
    ciroKrediKarti: r.ciroKrediKarti,
    krediKartiKesinti: r.krediKartiKesinti,
    krediKartiNet: kurusa(r.ciroKrediKarti - r.krediKartiKesinti),
    ciroSanal: r.ciroSanal,
    bankaKesintiMiktar: r.bankaKesinti,
    sanalNet: kurusa(r.ciroSanal - r.bankaKesinti),
    ciroOnline: r.ciroOnline,
    onlineKesinti: r.onlineKesinti,
    onlineNet: kurusa(r.ciroOnline - r.onlineKesinti),
    ciroEft: r.ciroEft,
    ciroNakit: r.ciroNakit,
    ciroHariciOdemeMiktar: r.hariciOdemeToplam,
    giderKrediKarti: r.giderKrediKarti,
    giderEft: r.giderEft,
    giderNakit: r.giderNakit,
    onlineBlokedeBugun: r.onlineBlokedeBugun,
    onlineBlokajBekleyen: r.onlineBlokajBekleyen,
  }
}

/** The management's approval of the days that the branches have closed, whichever of them a manager looks after. */
export function gunSonuOnayRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/ceo/gunsonu')
  // Returns the store's own array, so a record found in it is the stored one and a change to it
  // lasts. A new route should fetch its closings here too, or it would go without the role check.
  function kapanislar(c: Baglam) {
    rolGerekli(c, yonetimMi)
    return depo.gunSonlari
  }
  const kapanisGerekli = (c: Baglam, id: unknown) => {
    const aranan = rakam(id)
    return kapanislar(c).find((g) => g.id === aranan) ?? reddet(404, 'Gün sonu bulunamadı.')
  }

  app.post('/list', async (c) => {
    // A missing or unreadable day means today.
    const tarih = gun((await govdeOku(c)).tarih) ?? bugun()
    // The branch id is kept beside the row because the row has only the branch's name, and the
    // search for missing branches below needs the id.
    const gonderilen = kapanislar(c)
      .filter((g) => g.tarih === tarih)
      .map((g) => ({ subeId: g.subeId, satir: satirYap(depo, g) }))
    const satirlar = gonderilen.map((g) => g.satir)
    // A branch counts as having sent its day whether or not it is approved. onayBekleyenSayisi
    // covers the chosen day alone.
    const yanit: GunSonuListesi = {
      gonderilen: satirlar,
      // Outside partners keep their own books.
      gondermeyen: depo.subeler
        .filter((s) => !s.deleted && s.tip === '1' && !gonderilen.some((g) => g.subeId === s.id))
        .map(({ id, rumuz }) => ({ id, rumuz })),
      toplamCiro: paraTopla(satirlar, (s) => s.toplamCiro),
      toplamGider: paraTopla(satirlar, (s) => s.toplamGider),
      onayBekleyenSayisi: satirlar.filter((s) => s.durum === 0).length,
    }
    return c.json(yanit)
  })

  // No day is asked for, so closings left waiting from earlier days appear as well.
  app.post('/onaylanmayan', (c) =>
    c.json(
      kapanislar(c)
        .filter((g) => g.durum === 'SUBMITTED')
        .map((g) => satirYap(depo, g)),
    ),
  )

  app.post('/onayla', async (c) => {
    const kayit = kapanisGerekli(c, (await govdeOku(c)).id)
    // Stops a second approval from replacing the first approver and time and from sending the
    // message again.
    if (kayit.durum !== 'SUBMITTED') reddet(409, 'Bu gün sonu zaten onaylanmış.')
    const onaylayanId = c.get('kullanici').id
    Object.assign(kayit, { durum: 'APPROVED', onayTarihi: simdiMetni(), onaylayanId })
    const sube = bul(depo.subeler, kayit.subeId)!
    // Goes to the manager's phone, or to the branch's own if there is none.
    smsGonder(depo, {
      telefon: sube.mudurTelefon || sube.telefon,
      mesaj: `${sube.ad} şubesinin ${tarihGoster(kayit.tarih)} tarihli gün sonu onaylandı.`,
      tip: 1,
      gonderenId: onaylayanId,
    })
    return c.json({})
  })

  app.post('/gider', async (c) => {
    // The expenses are those held in the closing itself, not looked up in the store's expense
    // list.
    const { giderler } = kapanisGerekli(c, (await govdeOku(c)).gunSonuId)
    const kalemler = giderler.map(({ id, odemeTurAd, giderTurAd, miktar, aciklama }): GiderKalemi => ({
      id,
      odemeTurAd,
      giderTurAd,
      miktar,
      aciklama,
    }))
    return c.json(kalemler)
  })
  return app
}
