/*
 * Takes a laboratory's requests for supplies and follows them until they are received. A request
 * starts in state A, may be received only from B, and is then in C, where a manager can still
 * correct the date of receipt; these routes set no state but A and C. Product types and brands are
 * separate tables that a request is checked against, but it stores their names. The demo fills all
 * three tables and needs the laboratories first.
 */
import { Hono } from 'hono'
import { DEPO_DURUMLARI } from '../../src/lab/isletme/depo'
import type { DepoMarka, DepoTalep } from '../../src/lab/isletme/types'
import type { Secenek } from '../../src/shared/form/SecimAlani.vue'
import { bugun, gunEkle } from '../../src/shared/tarih'
import { aralikOku, aralikta, gecmisGun, govdeOku, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Ortam } from '../kimlik'
import { rastgele } from '../rastgele'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { labCalisaniGerekli, labKaydi } from './labKaydi'
import { labYoneticisiGerekli } from './olcu'
import { labSubeleri } from './rakamlar'

/**
 * The state's name is worked out anew for each list, and labSubeId serves for filtering and is
 * taken out of the reply.
 */
type TalepKaydi = Omit<DepoTalep, 'durumAd'> & { labSubeId: number }

export function labDepoTablolari() {
  return { depoCinsler: [] as Secenek[], depoMarkalar: [] as DepoMarka[], depoTalepler: [] as TalepKaydi[] }
}

/**
 * Typed by string because a stored state may be without a name here; the list then shows the bare
 * letter.
 */
const DURUM_ADLARI: Record<string, string> = {
  A: DEPO_DURUMLARI.A.ad,
  B: DEPO_DURUMLARI.B.ad,
  C: DEPO_DURUMLARI.C.ad,
  F: 'Firma Fiyatı Alımında',
}
/** Beyond any need: a slip of the keyboard. */
const EN_COK_ADET = 9999

/** What the laboratory asks of the group's central depot. */
export function labDepoRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  // Turns one line of the basket into a new request, or refuses. The brand must belong to the
  // product type, so a valid markaId sent with another cinsId is turned down.
  function satirOku(satir: Govde): Omit<TalepKaydi, 'id' | 'labSubeId'> {
    const cins = bul(depo.depoCinsler, rakam(satir.cinsId)) ?? reddet(400, 'Ürün tipi bulunamadı')
    const marka =
      depo.depoMarkalar.find((m) => m.id === rakam(satir.markaId) && m.cinsId === cins.id) ??
      reddet(400, `${cins.ad} için marka bulunamadı`)
    // A missing amount becomes 0 and is refused below like 0 itself; so is 2.5.
    const adet = rakam(satir.adet) ?? 0
    if (!Number.isInteger(adet) || adet < 1 || adet > EN_COK_ADET)
      reddet(400, `Adet 1 ile ${EN_COK_ADET} arasında bir tam sayı olmalı`)
    return {
      durum: 'A',
      talepTarihi: gecmisGun(satir.talepTarihi) ?? bugun(),
      cinsAd: cins.ad,
      markaAd: marka.ad,
      adet,
      talepAciklama: metin(satir.aciklama, 1000),
      tedarikTarihi: null,
      kargoNo: '',
      onayTarihi: null,
    }
  }

  // The comma drops what the check returns, so only an exception from it keeps the list back.
  app.get('/api/v2/lab/depo/cinsler', (c) => (labCalisaniGerekli(c), c.json(depo.depoCinsler)))
  app.get('/api/v2/lab/depo/markalar', (c) => (labCalisaniGerekli(c), c.json(depo.depoMarkalar)))
  app.post('/api/v2/lab/depo/talep-ekle', async (c) => {
    labCalisaniGerekli(c)
    const govde = await govdeOku(c)
    const { talepler } = govde
    // Unlike the list, a new request must name its laboratory, as it is stored under exactly one.
    const [labSubeId] = govde.labSubeId ? labSubeleri(c, govde) : reddet(400, 'Lab şubesi seçili değil')
    if (!Array.isArray(talepler) || !talepler.length) return reddet(400, 'Sepet boş')
    // One bad line refuses them all, before any is stored.
    const satirlar = talepler.map((satir) => satirOku((satir ?? {}) as Govde))
    for (const satir of satirlar) depo.depoTalepler.push({ id: depo.yeniId(), labSubeId, ...satir })
    return c.json({})
  })
  app.post('/api/v2/lab/depo/list', async (c) => {
    labCalisaniGerekli(c)
    const govde = await govdeOku(c)
    const aralik = aralikOku(govde.basTarih, govde.bitTarih)
    const subeler = labSubeleri(c, govde)
    return c.json(
      depo.depoTalepler
        .filter((t) => subeler.includes(t.labSubeId) && aralikta(t.talepTarihi, aralik))
        .map(({ labSubeId: _, ...talep }): DepoTalep => ({
          ...talep,
          durumAd: DURUM_ADLARI[talep.durum] ?? talep.durum,
        })),
    )
  })
  app.post('/api/v2/lab/depo/:id{[0-9]+}/teslim-al', (c) => {
    labCalisaniGerekli(c)
    const talep = labKaydi(c, depo.depoTalepler)
    // Receiving a second time is refused as well, since the state is C by then; the first date is
    // kept.
    if (talep.durum !== 'B') reddet(409, 'Yalnızca depodan gönderilen talep teslim alınabilir')
    Object.assign(talep, { durum: 'C', onayTarihi: bugun() })
    return c.json({})
  })
  app.post('/api/v2/lab/depo/:id{[0-9]+}/onay-tarih-guncelle', async (c) => {
    labYoneticisiGerekli(c)
    // The date is read before the request is looked up, so a missing date is reported first,
    // whatever state the request is in.
    const onayTarihi = gecmisGun((await govdeOku(c)).onayTarihi) ?? reddet(400, 'Onay tarihi seçiniz')
    const talep = labKaydi(c, depo.depoTalepler)
    if (talep.durum !== 'C') reddet(409, 'Talep henüz teslim alınmamış')
    talep.onayTarihi = onayTarihi
    return c.json({})
  })
  app.post('/api/v2/lab/depo/:id{[0-9]+}/sil', (c) => {
    labYoneticisiGerekli(c)
    // labKaydi runs before splice, so a refusal there removes nothing. It has to return the stored
    // object itself: for a copy indexOf gives -1, and splice would take out the last request.
    depo.depoTalepler.splice(depo.depoTalepler.indexOf(labKaydi(c, depo.depoTalepler)), 1)
    return c.json({})
  })
  return app
}

const URUNLER: [cins: string, markalar: string[]][] = [
  ['Alçı Tip 4', ['Kayra', 'Beyaztaş']],
  ['Alçı Tip 3', ['Kayra']],
  ['Zirkonyum Frez 2.0 mm', ['Keskin', 'Döner']],
  ['Zirkonyum Frez 1.0 mm', ['Keskin', 'Döner']],
  ['Zirkonyum Frez 0.6 mm', ['Keskin']],
  ['Reçine Model', ['Işıl', 'Katman']],
  ['Reçine Geçici', ['Işıl']],
  ['Porselen Tozu A2', ['Sedef', 'İnci']],
  ['Porselen Tozu A3', ['Sedef', 'İnci']],
  ['Glaze Pasta', ['İnci']],
  ['Fırın Tepsisi', ['Ocak']],
  ['Artikülatör Plağı', ['Menteşe']],
  ['İzolasyon Sıvısı', ['Kayra']],
  ['Kargo Kutusu', ['Karton']],
]

/** Requests of the last weeks in every state. */
export function labDepoDemo(depo: Depo) {
  const r = rastgele(711)
  for (const [ad, markalar] of URUNLER) {
    // A brand is stored once for each product type it serves: Kayra gets three entries with
    // different ids, which is why brands are looked up together with their type.
    const cinsId = depo.yeniId()
    depo.depoCinsler.push({ id: cinsId, ad })
    for (const marka of markalar) depo.depoMarkalar.push({ id: depo.yeniId(), ad: marka, cinsId })
  }
  // Each letter is the state of one request, and each request is two days older than the one
  // before, from today back to 28 days ago.
  for (const { id: labSubeId } of depo.labSubeler)
    [...'ABAFBCBCFCCCCCC'].forEach((durum, i) => {
      // Type and brand are drawn from the same entry, so the pair is one that could also be
      // ordered.
      const [cinsAd, markalar] = r.sec(URUNLER)
      const gonderildi = durum === 'B' || durum === 'C'
      // Supply comes 2 days after the request and receipt 4 days after: at i = 5 that is 10, 8 and
      // 6 days ago. A B in first place, or a C in the first two, would get a date in the future.
      // Requests 5 and 10 are sent but have no cargo number.
      depo.depoTalepler.push({
        id: depo.yeniId(),
        labSubeId,
        durum,
        talepTarihi: gunEkle(bugun(), -2 * i),
        cinsAd,
        markaAd: r.sec(markalar),
        adet: r.arasi(1, 20),
        talepAciklama: i % 4 === 2 ? 'Stokta kalmadı, mümkünse bu hafta gelsin' : '',
        tedarikTarihi: gonderildi ? gunEkle(bugun(), 2 - 2 * i) : null,
        kargoNo: gonderildi && i % 5 ? `KRG${r.arasi(100000, 999999)}` : '',
        onayTarihi: durum === 'C' ? gunEkle(bugun(), 4 - 2 * i) : null,
      })
    })
}
