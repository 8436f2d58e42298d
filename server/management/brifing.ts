/*
 * Hands out the morning report to people in charge of branches: as a preview to those signed in,
 * and through a token link to those who aren't. A record per person and day is written first,
 * still without contents. The first reading works out the figures and keeps them in the record, so
 * preview and link then show the same report. Today's record comes into being on demand, once the
 * sending hour has passed, together with a message in the person's inbox.
 */
import { Hono } from 'hono'
import type { Brifing } from '../../src/management/brifing/types'
import { sorumluMu } from '../../src/shared/oturum/roller'
import { bugun, gunEkle, saatGoster, simdiMetni, type Gun } from '../../src/shared/tarih'
import { calistigiSubeler, girebilir, type KullaniciKaydi } from '../cekirdek'
import { govdeOku } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, type Ortam } from '../kimlik'
import { kutuyaKoy } from '../mobile/bildirim'
import { yeniBelirtec } from '../payments/talep'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { brifingHesapla } from './brifingHesap'
import { sorumluSubeleri } from './nabiz'

/**
 * Joined to a day and compared as text, so it has to keep two digits in each part.
 */
const GONDERIM = '09:00:00'
/**
 * Counted in days from the report's own: one of the 10th can be read until nine on the 12th.
 */
const GECERLI_GUN = 2

/** One morning's copy for one person. Whoever holds its token may read it until it expires. */
export interface BrifingKaydi {
  token: string
  kullaniciId: number
  tarih: Gun
  /**
   * Day and time as text; the link still opens at this very second.
   */
  sonGecerlilik: string
  /** Frozen when it is first read. */
  icerik: Brifing | null
}

/**
 * Worked out anew at each call. A report read for the first time therefore covers the branches as
 * they are then, not as they were when its record was written.
 */
function brifingSubeleri(depo: Depo, kullanici: KullaniciKaydi) {
  const idler = calistigiSubeler(depo, kullanici)
  return depo.subeler.filter((s) => !s.deleted && idler.includes(s.id) && s.ayarlar.brifing_gitsin === 'on')
}

function brifingYaz(depo: Depo, { id: kullaniciId }: KullaniciKaydi, tarih: Gun): BrifingKaydi {
  const sonGecerlilik = `${gunEkle(tarih, GECERLI_GUN)} ${GONDERIM}`
  const kayit: BrifingKaydi = { token: yeniBelirtec(), kullaniciId, tarih, sonGecerlilik, icerik: null }
  depo.brifingler.push(kayit)
  // The message carries the token, so the record has to be made first. For a past day it starts
  // out as read.
  kutuyaKoy(depo, kullaniciId, {
    kaynak: 'BRIFING',
    baslik: 'Günün brifingi hazır',
    ozet: 'Dünkü rakamlar, bugünün randevuları ve geciken ödemeler.',
    link: `/b/${kayit.token}`,
    okunduMu: tarih < bugun(),
    createDate: `${tarih} ${GONDERIM}`,
  })
  return kayit
}
/** Today's copy, which goes out at nine. */
function sabahBrifingi(depo: Depo, kullanici: KullaniciKaydi): BrifingKaydi | undefined {
  // An existing record is found at any hour. Looking first also keeps a person from getting a
  // second record, and a second message, for the same day.
  const kayit = depo.brifingler.find((b) => b.kullaniciId === kullanici.id && b.tarih === bugun())
  return kayit ?? (simdiMetni() >= `${bugun()} ${GONDERIM}` ? brifingYaz(depo, kullanici, bugun()) : undefined)
}
function icerigi(depo: Depo, kayit: BrifingKaydi): Brifing {
  const kisi = bul(depo.kullanicilar, kayit.kullaniciId)!
  // Computes and stores the report only while there is none; later readings get the stored one.
  // The callers have made sure that the person exists.
  return (kayit.icerik ??= brifingHesapla(depo, brifingSubeleri(depo, kisi), kullaniciAdi(depo, kisi.id)))
}

export function brifingRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/klinikSorumlu/brifing/onizleme', async (c) => {
    if (!sorumluSubeleri(c, depo).length) reddet(403, 'Sorumlu olduğunuz şube tanımlı değil.')
    const kullanici = c.get('kullanici')
    const subeler = brifingSubeleri(depo, kullanici)
    if (!subeler.length) reddet(409, "Şubelerinizde 'brifing_gitsin' ayarı açık değil.")
    // With `yeniden` the stored copy is passed over, not replaced: fresh figures are computed for
    // this answer alone, and the link goes on showing the frozen ones.
    const kayit = (await govdeOku(c)).yeniden === true ? undefined : sabahBrifingi(depo, kullanici)
    return c.json({
      ...(kayit ? icerigi(depo, kayit) : brifingHesapla(depo, subeler, kullaniciAdi(depo, kullanici.id))),
      kayitli: !!kayit,
      kayitSaati: kayit ? saatGoster(`${kayit.tarih} ${GONDERIM}`) : '',
    })
  })
  return app
}

/** What a morning's link opens, without signing in. */
export function acikBrifingRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.get('/api/brifing/:token', (c) => {
    const kayit = depo.brifingler.find((b) => b.token === c.req.param('token')) ?? reddet(404, 'Brifing bulunamadı')
    const kisi = bul(depo.kullanicilar, kayit.kullaniciId)
    // Whoever has left keeps the link, and it names patients.
    if (!kisi || !girebilir(kisi) || simdiMetni() > kayit.sonGecerlilik) reddet(410, 'Bu brifing linkinin süresi doldu')
    // This may be the first reading, in which case it is the one that freezes the report.
    return c.json(icerigi(depo, kayit))
  })
  return app
}

export function brifingDemo(depo: Depo) {
  for (const kullanici of depo.kullanicilar) {
    const sorumlu = depo.roller.some((r) => kullanici.rolIdler.includes(r.id) && sorumluMu(r.ad))
    if (!sorumlu || !brifingSubeleri(depo, kullanici).length) continue
    // With 2 days of validity this record is 3 days old and ran out yesterday at nine, so its link
    // is expired at any hour.
    brifingYaz(depo, kullanici, gunEkle(bugun(), -GECERLI_GUN - 1))
    // Before nine this makes no record.
    sabahBrifingi(depo, kullanici)
  }
}
