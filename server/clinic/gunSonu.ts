import { Hono } from 'hono'
import type { Gider } from '../../src/clinic/finans/types'
import type { BlokajKalem, GunSonuDurum, GunSonuRakamlari, SubeGunSonu } from '../../src/clinic/gunSonu/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { kurusa } from '../../src/shared/bicim'
import { sorumluMu, subeYuruturMu } from '../../src/shared/oturum/roller'
import { bugun, simdiMetni, tarihGoster, type Gun } from '../../src/shared/tarih'
import { govdeOku, gun, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { subeninki } from '../kayitSahibi'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { blokedeMi, hesapGunu, odenenTutar } from '../payments/borc'
import type { OdemeHariciKaydi, OdemeKaydi } from '../payments/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { giderYaniti, type GiderKaydi } from './gider'
import { gunSonuKontrolleri } from './gunSonuKontrol'
import { blokajdakiler, kasa, odemeYontemi, type OdemeYontemi } from './kasa'

/**
 * A day that was sent, with copies of the records that it was sent with: whatever becomes of those, the day stays as it
 * was. Read its figures with `kapanisRakamlari`.
 */
export interface GunSonuKaydi {
  id: number
  subeId: number
  tarih: Gun
  durum: Exclude<GunSonuDurum, 'NOT_SENT'>
  gonderimTarihi: string
  gonderenId: number
  onayTarihi: string | null
  onaylayanId: number | null
  aciklama: string
  /** The day's money, and what the card provider held then. */
  odemeler: OdemeKaydi[]
  odemeHariciler: OdemeHariciKaydi[]
  giderler: (GiderKaydi & Pick<Gider, 'giderTurAd' | 'odemeTurAd'>)[]
}
export const gunSonuTablolari = () => ({ gunSonlari: [] as GunSonuKaydi[] })

const gunSonuKaydi = (depo: Depo, subeId: number, tarih: Gun) =>
  depo.gunSonlari.find((g) => g.subeId === subeId && g.tarih === tarih)

/** All that the card provider holds of a branch's money, whatever the day. */
function blokajOzeti(depo: Depo, subeId: number) {
  const kalemler = blokajdakiler(depo, subeId)
    .odemeler.sort((a, b) => a.odemeTarihi.localeCompare(b.odemeTarihi))
    .map((o): BlokajKalem => {
      const hasta = bul(depo.hastalar, o.hastaId)!
      return {
        odemeId: o.id,
        hastaAd: `${hasta.ad} ${hasta.soyad}`,
        tahsilTarihi: o.odemeTarihi,
        cozulmeTarihi: o.blokeCozulmeTarihi,
        tutar: odenenTutar(o),
      }
    })
  return {
    onlineBlokajBekleyen: paraTopla(kalemler, (k) => k.tutar),
    onlineBlokajEnYakinCozulme: kalemler.flatMap((k) => k.cozulmeTarihi ?? []).sort()[0] ?? null,
    onlineBlokajKalemler: kalemler,
  }
}

/** A branch's money of one day, by these records; what the card provider holds is told as it stands now. */
function gunSonuHesapla(depo: Depo, subeId: number, tarih: Gun, kayitlar: Depo): GunSonuRakamlari {
  const gunluk = kasa(kayitlar, subeId, tarih, tarih)
  const yontemle = <T extends { odemeTurId: number | null }>(
    satirlar: readonly T[],
    yontem: OdemeYontemi,
    tutar: (satir: T) => number,
  ) =>
    paraTopla(
      satirlar.filter((s) => odemeYontemi(depo, s.odemeTurId) === yontem),
      tutar,
    )
  const ciro = (yontem: OdemeYontemi) => yontemle(gunluk.odemeler, yontem, odenenTutar)
  const kesinti = (yontem: OdemeYontemi) => yontemle(gunluk.odemeler, yontem, (o: OdemeKaydi) => o.kesintiMiktar)
  const gider = (yontem: OdemeYontemi) => yontemle(gunluk.giderler, yontem, (g) => g.miktar)
  const [giderNakit, giderKrediKarti, giderEft] = [gider('nakit'), gider('krediKarti'), gider('eft')]
  const [krediKartiKesinti, onlineKesinti] = [kesinti('krediKarti'), kesinti('online')]
  return {
    ciroToplam: gunluk.ciro,
    ciroNakit: ciro('nakit'),
    ciroKrediKarti: ciro('krediKarti'),
    ciroEft: ciro('eft'),
    ciroSanal: ciro('sanal'),
    ciroOnline: ciro('online'),
    ciroDiger: ciro('diger'),
    // Also what remained on a payment whose method was corrected.
    bankaKesinti: kurusa(gunluk.kesinti - krediKartiKesinti - onlineKesinti),
    krediKartiKesinti,
    onlineKesinti,
    onlineBlokedeBugun: gunluk.blokede,
    ...blokajOzeti(depo, subeId),
    hariciOdemeToplam: gunluk.harici,
    giderToplam: gunluk.gider,
    giderNakit,
    giderKrediKarti,
    giderEft,
    giderDiger: kurusa(gunluk.gider - giderNakit - giderKrediKarti - giderEft),
    net: kurusa(gunluk.ciro + gunluk.harici - gunluk.gider),
  }
}

/**
 * The records that an open day of the branch is counted by. What an earlier closing has counted belongs to that one, also
 * when its day was corrected since.
 */
function acikKayitlar(depo: Depo, subeId: number): Depo {
  const sayilanlar = new Set(
    depo.gunSonlari
      .filter((g) => g.subeId === subeId)
      .flatMap((g) => [...g.odemeler.filter((o) => !o.blokajda), ...g.odemeHariciler, ...g.giderler])
      .map((kayit) => kayit.id),
  )
  const acikMi = ({ id }: { id: number }) => !sayilanlar.has(id)
  return Object.assign(Object.create(depo) as Depo, {
    odemeler: depo.odemeler.filter(acikMi),
    odemeHariciler: depo.odemeHariciler.filter(acikMi),
    giderler: depo.giderler.filter(acikMi),
  })
}

/** Closes a branch's day on the records as they are now. */
export function gunuKapat(
  depo: Depo,
  kapanis: Omit<GunSonuKaydi, 'id' | 'odemeler' | 'odemeHariciler' | 'giderler'>,
): GunSonuKaydi {
  const { subeId, tarih } = kapanis
  const acik = acikKayitlar(depo, subeId)
  const { hariciler, giderler } = kasa(acik, subeId, tarih, tarih)
  const kendi = subeninki(depo, subeId)
  return {
    id: depo.yeniId(),
    ...kapanis,
    odemeler: acik.odemeler
      .filter((o) => (o.blokajda || hesapGunu(o) === tarih) && kendi(o))
      .map((o) => ({ ...o, alanSubeId: subeId })),
    odemeHariciler: hariciler.map((o) => ({ ...o, alanSubeId: subeId })),
    giderler: giderler.map((g) => {
      const { giderTurAd, odemeTurAd } = giderYaniti(depo, g)
      return { ...g, giderTurAd, odemeTurAd }
    }),
  }
}

/** A closed day's money. Only whether what the card provider held has arrived may still change it. */
export function kapanisRakamlari(
  depo: Depo,
  { subeId, tarih, odemeler, odemeHariciler, giderler }: GunSonuKaydi,
): GunSonuRakamlari {
  const guncel = odemeler.flatMap((o) => {
    if (!o.blokajda) return o
    const simdi = bul(depo.odemeler, o.id)
    if (!simdi?.blokajda) return blokedeMi(o) ? [] : o
    const { hesabaGecis, blokeCozulmeTarihi } = simdi
    return { ...o, hesabaGecis, blokeCozulmeTarihi }
  })
  const oGun = Object.assign(Object.create(depo) as Depo, { odemeler: guncel, odemeHariciler, giderler })
  return gunSonuHesapla(depo, subeId, tarih, oGun)
}

function gunSonuYaniti(depo: Depo, subeId: number, tarih: Gun): SubeGunSonu {
  const kayit = gunSonuKaydi(depo, subeId, tarih)
  const kontroller = gunSonuKontrolleri(depo, subeId, tarih)
  if (kayit)
    return {
      ...kapanisRakamlari(depo, kayit),
      durumStatus: kayit.durum,
      // A day is sent only without open cases; what became of them since doesn't hold it up any more.
      kontroller: kontroller.map((k) => (k.severity === 'BLOCKER' ? { ...k, count: 0, toplamTutar: 0, items: [] } : k)),
      onaylamaTarih: kayit.onayTarihi ?? kayit.gonderimTarihi,
      onayAciklama: kayit.aciklama,
    }
  return {
    ...gunSonuHesapla(depo, subeId, tarih, acikKayitlar(depo, subeId)),
    durumStatus: 'NOT_SENT',
    gondermeyeUygun: !kontroller.some((k) => k.severity === 'BLOCKER' && k.count > 0),
    kontroller,
    onaylamaTarih: null,
    onayAciklama: '',
  }
}

/** The branch's closing of the day, up to the management's approval. */
export function gunSonuRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  function subeOku(c: Baglam, ham: unknown): number {
    rolGerekli(c, subeYuruturMu)
    return subeGerekli(c, rakam(ham))
  }
  app.get('/api/v2/klinik/gunsonu/durum', (c) => {
    const subeId = subeOku(c, c.req.query('subeId'))
    return c.json({ status: gunSonuKaydi(depo, subeId, bugun())?.durum ?? 'NOT_SENT' })
  })
  app.post('/api/v2/klinik/gunsonu/ozet', async (c) => {
    const govde = await govdeOku(c)
    rolGerekli(c, (rol) => subeYuruturMu(rol) || sorumluMu(rol))
    return c.json(gunSonuYaniti(depo, subeGerekli(c, rakam(govde.subeId)), gun(govde.tarih) ?? bugun()))
  })
  app.post('/api/v2/klinik/gunsonu/onaya-gonder', async (c) => {
    const govde = await govdeOku(c)
    const subeId = subeOku(c, govde.subeId)
    const tarih = bugun()
    const gorulen = gun(govde.tarih) ?? tarih
    // A computer whose clock is off near midnight would close a day whose figures nobody has seen.
    if (gorulen !== tarih)
      reddet(
        409,
        `Bilgisayarınızın tarihi ${tarihGoster(gorulen)}, bugün ise ${tarihGoster(tarih)}. Saatini düzeltip yeniden gönderin.`,
      )
    const { durumStatus, gondermeyeUygun } = gunSonuYaniti(depo, subeId, tarih)
    if (durumStatus !== 'NOT_SENT') reddet(409, 'Bugünün gün sonu zaten gönderilmiş.')
    if (!gondermeyeUygun) reddet(409, 'Çözülmemiş kontrol noktaları var — önce onları tamamlayın.')
    depo.gunSonlari.push(
      gunuKapat(depo, {
        subeId,
        tarih,
        durum: 'SUBMITTED',
        gonderimTarihi: simdiMetni(),
        gonderenId: c.get('kullanici').id,
        onayTarihi: null,
        onaylayanId: null,
        aciklama: metin(govde.aciklama, 1000),
      }),
    )
    return c.json({})
  })
  return app
}
