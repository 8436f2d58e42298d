import { Hono } from 'hono'
import type { HakedisYontemi } from '../../src/admin/gider/types'
import { iadeMi } from '../../src/clinic/finans/gider'
import type { Gider } from '../../src/clinic/finans/types'
import { finansaGirer, serbestDonemMi } from '../../src/clinic/finans/yetki'
import { ayEkle, bugun, type Gun } from '../../src/shared/tarih'
import { govdeOku, gunOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, subeGerekli, type Baglam, type Ortam } from '../kimlik'
import { odemeTurAdi } from '../payments/borc'
import { tutar } from '../payments/odeme'
import { yeniOnce } from '../sira'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { finansDonemi, finansGerekli } from './finans'
import { kasa } from './kasa'

/** What money is spent on, in whichever ledger. */
export interface GiderTurKaydi {
  id: number
  ad: string
  /** A code of the ledger's own list. */
  tip: number
  sabitMiktar: number | null
  hesapNo: string
  hesapAd: string
  /** Official, unofficial, or not said. */
  resmi: '1' | '2' | ''
}
export const yeniGiderTuru = (id: number, ad: string, tip = 1): GiderTurKaydi => ({
  id,
  ad,
  tip,
  sabitMiktar: null,
  hesapNo: '',
  hesapAd: '',
  resmi: '',
})
/** A branch's: a general type, which all branches have, or a doctor or staff member whom some branches pay. */
interface SubeGiderTurKaydi extends GiderTurKaydi {
  genel: boolean
  /** The payee's doctor record. */
  doktorId: number | null
  /** Money given back to patients. Its name tells it until something is booked on it. */
  iade: boolean
}
/** A branch offers the type as a payee. */
interface GiderTurSubeKaydi {
  id: number
  giderTurId: number
  doktorId: number | null
  subeId: number
  /** How a doctor's share is counted there; -1 while nobody has said. */
  hakedisYontemi: HakedisYontemi
}
export interface GiderKaydi {
  id: number
  subeId: number
  tarih: Gun
  miktar: number
  aciklama: string
  giderTurId: number | null
  odemeTurId: number | null
  /** Who bears a part of a refund, and what share of it. */
  iadeTurId: number | null
  iadeYuzde: number | null
}
/** How a doctor is paid. Before it is changed, `eskisiniSakla` keeps it for the months that are over. */
interface HekimAnlasmasi {
  doktorId: number
  ciroYuzde: number | null
  /** The share of orthodontic payments, where it differs. */
  ortodontiYuzde: number | null
  /** What the doctor gets as surgeon for an implant of another doctor's patient. */
  implantBirimFiyat: number | null
  hedefAnlasma: number
  hedefAltYuzde: number | null
  hedefUstYuzde: number | null
  indirimOrani: number | null
  hesapNo: string
  hesapAd: string
}
/** What a doctor was paid by until the end of a month; the oldest first. */
interface EskiKosul {
  kayit: HekimAnlasmasi | GiderTurSubeKaydi
  sonAy: string
  eski: object
}
export const yeniAnlasma = (doktorId: number, ek: Partial<HekimAnlasmasi> = {}): HekimAnlasmasi => ({
  doktorId,
  ciroYuzde: null,
  ortodontiYuzde: null,
  implantBirimFiyat: null,
  hedefAnlasma: 0,
  hedefAltYuzde: null,
  hedefUstYuzde: null,
  indirimOrani: null,
  hesapNo: '',
  hesapAd: '',
  ...ek,
})

const GENEL_TURLER = [
  'Kira',
  'Elektrik / Su / Doğalgaz',
  'Temizlik',
  'Mutfak',
  'Kırtasiye',
  'Kargo',
  'Sarf Malzeme',
  'Bakım Onarım',
  'HASTA İADE',
]
/** What isn't filed under the general ones: rent, the depot's goods, the laboratory's parcels. */
const GENEL_TIPLER: Record<string, number | undefined> = { Kira: 3, 'Sarf Malzeme': 5, Kargo: 13 }
export function giderTablolari() {
  return {
    giderTurler: GENEL_TURLER.map((ad, i): SubeGiderTurKaydi => ({
      ...yeniGiderTuru(i + 1, ad, GENEL_TIPLER[ad]),
      genel: true,
      doktorId: null,
      iade: iadeMi({ ad }),
      sabitMiktar: ad === 'Kira' ? 45_000 : null,
    })),
    giderTurSubeler: [] as GiderTurSubeKaydi[],
    /** Whom a branch pays no more: what was earned there is still counted by it. */
    eskiGiderTurSubeler: [] as GiderTurSubeKaydi[],
    giderler: [] as GiderKaydi[],
    hekimAnlasmalari: [] as HekimAnlasmasi[],
    eskiKosullar: [] as EskiKosul[],
  }
}
export const giderTuru = (depo: Depo, id: number | null) => bul(depo.giderTurler, id)
/** The type is offered at a branch as somebody to pay. */
export const odenirMi = (depo: Depo, giderTurId: number, subeId: number) =>
  depo.giderTurSubeler.some((a) => a.giderTurId === giderTurId && a.subeId === subeId)
/** Somebody whom these branches pay: a doctor, or staff. */
export function odenecekKisi(
  depo: Depo,
  ad: string,
  subeIdler: readonly number[],
  { doktorId = null, hakedisYontemi = -1 }: { doktorId?: number | null; hakedisYontemi?: HakedisYontemi } = {},
) {
  const tur = { ...yeniGiderTuru(depo.yeniId(), ad, doktorId === null ? 9 : 2), genel: false, doktorId, iade: false }
  depo.giderTurler.push(tur)
  for (const subeId of subeIdler)
    depo.giderTurSubeler.push({ id: depo.yeniId(), giderTurId: tur.id, doktorId, subeId, hakedisYontemi })
  return tur
}
/** A branch pays somebody again, or for the first time. */
export function atamaEkle(
  depo: Depo,
  { id: giderTurId, doktorId }: SubeGiderTurKaydi,
  subeId: number,
  yontem: HakedisYontemi,
) {
  const eski = depo.eskiGiderTurSubeler.find((a) => a.giderTurId === giderTurId && a.subeId === subeId)
  const atama = eski ?? { id: depo.yeniId(), giderTurId, doktorId, subeId, hakedisYontemi: yontem }
  if (eski) {
    depo.eskiGiderTurSubeler.splice(depo.eskiGiderTurSubeler.indexOf(eski), 1)
    yontemDegistir(depo, eski, yontem)
  }
  depo.giderTurSubeler.push(atama)
}
export function atamaKaldir(depo: Depo, atama: GiderTurSubeKaydi) {
  depo.giderTurSubeler.splice(depo.giderTurSubeler.indexOf(atama), 1)
  depo.eskiGiderTurSubeler.push(atama)
}
/** A change of what a doctor is paid by holds from the month it is made in. */
export function eskisiniSakla(depo: Depo, kayit: EskiKosul['kayit']) {
  const sonAy = ayEkle(bugun(), -1).slice(0, 7)
  if (!depo.eskiKosullar.some((k) => k.kayit === kayit && k.sonAy === sonAy))
    depo.eskiKosullar.push({ kayit, sonAy, eski: { ...kayit } })
}
export function yontemDegistir(depo: Depo, atama: GiderTurSubeKaydi, hakedisYontemi: HakedisYontemi) {
  // What is only now put down was agreed before.
  if (atama.hakedisYontemi !== -1) eskisiniSakla(depo, atama)
  atama.hakedisYontemi = hakedisYontemi
}
const oGunku = <T extends EskiKosul['kayit'] | undefined>(depo: Depo, kayit: T, gun: Gun): T =>
  (depo.eskiKosullar.find((k) => k.kayit === kayit && gun.slice(0, 7) <= k.sonAy)?.eski as T) ?? kayit

/** The method by which a doctor's share was counted at a branch: the older one unless the newer is chosen. */
export function hakedisYontemi(depo: Depo, doktorId: number, subeId: number, gun: Gun): 1 | 2 {
  const atama = [...depo.giderTurSubeler, ...depo.eskiGiderTurSubeler].find(
    (a) => a.subeId === subeId && a.doktorId === doktorId,
  )
  return oGunku(depo, atama, gun)?.hakedisYontemi === 2 ? 2 : 1
}
export const hekimAnlasmasi = (depo: Depo, doktorId: number | null | undefined) =>
  depo.hekimAnlasmalari.find((a) => a.doktorId === doktorId)
export const oGunkuAnlasma = (depo: Depo, doktorId: number | null | undefined, gun: Gun) =>
  oGunku(depo, hekimAnlasmasi(depo, doktorId), gun)

/** The share of a refund that a doctor without an agreement bears. */
const IADE_YUZDESI = 20
export const iadeYuzdesi = (depo: Depo, iadeTurId: number, gun: Gun) =>
  oGunkuAnlasma(depo, giderTuru(depo, iadeTurId)?.doktorId, gun)?.ciroYuzde ?? IADE_YUZDESI

export const giderYaniti = (depo: Depo, g: GiderKaydi): Gider => ({
  id: g.id,
  tarih: g.tarih,
  miktar: g.miktar,
  aciklama: g.aciklama,
  giderTurId: g.giderTurId,
  giderTurAd: giderTuru(depo, g.giderTurId)?.ad ?? '',
  giderTurHekimId: g.iadeTurId,
  odemeTurId: g.odemeTurId,
  odemeTurAd: odemeTurAdi(depo, g.odemeTurId),
})

/** What a branch spends. */
export function giderRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  const genelTur = (id: number | null) => depo.giderTurler.find((t) => t.id === id && t.genel)
  const hekimTuru = (id: number | null, subeId: number) =>
    depo.giderTurler.find((t) => t.id === id && odenirMi(depo, t.id, subeId))
  const odemeTuru = (id: number | null) => bul(depo.odemeTurler, id)
  function giderGerekli(c: Baglam): GiderKaydi {
    rolGerekli(c, serbestDonemMi)
    const gider = gerekli(depo.giderler, yolId(c), 'Gider bulunamadı')
    subeGerekli(c, gider.subeId)
    return gider
  }

  app.get('/api/v2/klinik/finans/gider-tur-genel', (c) => {
    rolGerekli(c, (rol) => finansaGirer(rol, null))
    return c.json(depo.giderTurler.filter((t) => t.genel).map(({ id, ad, iade }) => ({ id, ad, iade })))
  })
  app.get('/api/v2/klinik/finans/gider-tur-sube', (c) => {
    const subeId = finansGerekli(c, rakam(c.req.query('subeId')) ?? reddet(400, 'Şube seçilmedi'))
    const kisiler = depo.giderTurler.filter((t) => odenirMi(depo, t.id, subeId))
    return c.json(kisiler.map(({ id, ad, doktorId }) => ({ id, ad, hekim: doktorId !== null })))
  })
  app.get('/api/v2/klinik/finans/odeme-tur-list', (c) => {
    rolGerekli(c, (rol) => finansaGirer(rol, null))
    return c.json(depo.odemeTurler)
  })

  app.post('/api/v2/klinik/finans/gider-list', async (c) => {
    const { subeId, bas, bit } = finansDonemi(c, await govdeOku(c))
    return c.json(
      kasa(depo, subeId, bas, bit)
        .giderler.map((g) => giderYaniti(depo, g))
        .sort(yeniOnce),
    )
  })

  app.post('/api/v2/klinik/finans/gider-ekle', async (c) => {
    const govde = await govdeOku(c)
    const subeId = finansGerekli(c, rakam(govde.subeId) ?? reddet(400, 'Şube seçilmedi'))
    const tarih = gunOku(govde.tarih)
    if (tarih !== bugun() && !serbestDonemMi(c.get('rol'))) reddet(403, 'Sadece bugün için gider ekleyebilirsiniz')
    const miktar = tutar(govde.miktar)
    const [turId, hekimId] = [rakam(govde.giderTurId), rakam(govde.giderTurHekimId)]
    const [tur, hekim] = [genelTur(turId), hekimTuru(hekimId, subeId)]
    if ((turId !== null && !tur) || (hekimId !== null && !hekim)) reddet(400, 'Gider türü bulunamadı')
    if (!tur && !hekim) reddet(400, 'Gider türü veya hekim ödemesi seçiniz.')
    const odemeTurId = odemeTuru(rakam(govde.odemeTurId))?.id ?? reddet(400, 'Ödeme şekli seçiniz.')
    const aciklama = metin(govde.aciklama, 500) || reddet(400, 'Açıklama zorunludur.')
    const iade = !!tur?.iade
    if (iade && !hekim?.doktorId) reddet(400, 'İADE için hekim seçimi zorunludur.')
    if (tur && hekim && !iade) reddet(400, 'Gider türü ile hekim ödemesi birlikte seçilemez.')
    depo.giderler.push({
      id: depo.yeniId(),
      subeId,
      tarih,
      miktar,
      aciklama,
      giderTurId: (tur ?? hekim)!.id,
      odemeTurId,
      iadeTurId: iade ? hekim!.id : null,
      iadeYuzde: iade ? iadeYuzdesi(depo, hekim!.id, tarih) : null,
    })
    return c.json({})
  })

  app.post('/api/v2/klinik/finans/gider/:id/guncelle', async (c) => {
    const gider = giderGerekli(c)
    const govde = await govdeOku(c)
    const turId = rakam(govde.giderTurId)
    const odemeTurId = rakam(govde.odemeTurId)
    // What the expense was booked to stays, also when it is no longer offered.
    if (turId !== null && turId !== gider.giderTurId && !genelTur(turId) && !hekimTuru(turId, gider.subeId))
      reddet(400, 'Gider türü bulunamadı')
    if (odemeTurId !== null && !odemeTuru(odemeTurId)) reddet(400, 'Ödeme şekli bulunamadı')
    Object.assign(gider, {
      tarih: gunOku(govde.tarih, gider.tarih),
      miktar: tutar(govde.miktar),
      aciklama: metin(govde.aciklama, 500),
      giderTurId: turId,
      odemeTurId,
    })
    return c.json({})
  })
  app.post('/api/v2/klinik/finans/gider/:id/sil', (c) => {
    depo.giderler.splice(depo.giderler.indexOf(giderGerekli(c)), 1)
    return c.json({})
  })
  return app
}
