/*
 * Serves the admin's expense types for the branch, lab, depot and implant ledgers. Branch types
 * have routes of their own because they are assigned to branches, with a payment method on each
 * assignment; the other ledgers share handlers made in a loop and carry an income flag. For all of
 * them alanlar checks the form and yanit shapes the answer. Bookings on a branch or lab type keep
 * it from being deleted.
 */
import { Hono } from 'hono'
import { GIDER_KAPSAMLARI, KAPSAM_KODLARI } from '../../src/admin/gider/kapsam'
import type { GiderKapsami, GiderTur, GiderTurSube, HakedisYontemi } from '../../src/admin/gider/types'
import { iadeMi } from '../../src/clinic/finans/gider'
import { atamaEkle, atamaKaldir, yeniGiderTuru, yontemDegistir, type GiderTurKaydi } from '../clinic/gider'
import { govdeOku, metin, rakam, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Baglam, Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'

/** A type of a ledger that has income as well. */
export interface GelirGiderTurKaydi extends GiderTurKaydi {
  /**
   * True for money coming in, false for money going out. Two types may share name and kind when
   * they differ in this.
   */
  gelir: boolean
}
/**
 * Ids follow the order of the list: from 8701 the three rows get 8701, 8702 and 8703, so a row put
 * in between would shift the ids after it. A row without the third value is an expense.
 */
const turler = (ilkId: number, adlar: [ad: string, tip: number, gelir?: true][]) =>
  adlar.map(([ad, tip, gelir], i): GelirGiderTurKaydi => ({ ...yeniGiderTuru(ilkId + i, ad, tip), gelir: !!gelir }))
/** Depot and implants keep their books elsewhere; here are only the types. */
export const giderTurTablolari = () => ({
  depoGiderTurler: turler(8701, [
    ['Medikal Tedarikçi', 3],
    ['Depo Personeli', 2],
    ['Şubeye Satış', 1, true],
  ]),
  implantGiderTurler: turler(8721, [
    ['İmplant Tedarikçisi', 3],
    ['Saha Personeli', 2],
    ['İade Geliri', 1, true],
  ]),
})

/** -1 stands for no choice. */
export function hakedisYontemiOku(deger: unknown): HakedisYontemi {
  // What rakam reads as null counts as -1 and passes, while 0 or 3 is refused with 400.
  const n = rakam(deger) ?? -1
  return n === -1 || n === 1 || n === 2 ? n : reddet(400, 'Hakediş yöntemi geçersiz.')
}

/** What each ledger can book money to, and which branches pay whom. */
export function giderTurRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/admin/gider')
  const acikSubeler = () => depo.subeler.filter((s) => !s.deleted).map(({ id, ad }) => ({ id, ad }))

  // Names the table in depo for each ledger; `as const` keeps the names literal, so that depo[ad]
  // has a type.
  const digerTablosu = { lab: 'labGiderTurler', depo: 'depoGiderTurler', implant: 'implantGiderTurler' } as const
  const tablo = (kapsam: GiderKapsami) => (kapsam === 'sube' ? 'giderTurler' : digerTablosu[kapsam])
  const turGerekli = <T extends GiderTurKaydi>(liste: readonly T[], id: number | null): T =>
    gerekli(liste, id, 'Gider türü bulunamadı')

  function yanit(kapsam: GiderKapsami, { id, ad, tip, sabitMiktar, resmi, hesapNo, hesapAd }: GiderTurKaydi): GiderTur {
    // The account fields are named differently by ledger. alanlar reads the form by the same
    // names, so a client can send back what it got.
    const alan = GIDER_KAPSAMLARI[kapsam]
    return {
      id,
      ad,
      tip,
      sabitMiktar,
      resmi,
      tipAd: alan.tipler[tip - 1] ?? '',
      [alan.hesapNo]: hesapNo,
      [alan.hesapAd]: hesapAd,
    }
  }
  function subeYaniti(tur: Depo['giderTurler'][number]): GiderTur {
    const atananSubeIds = depo.giderTurSubeler.filter((a) => a.giderTurId === tur.id).map((a) => a.subeId)
    const genelmi = tur.genel ? 'E' : 'H'
    return { ...yanit('sube', tur), genelmi, atananSubeIds, atananSubeSayisi: atananSubeIds.length }
  }
  // Checks a form of any ledger and writes nothing. id is the type being updated, which must not
  // count as its own duplicate; for a new type it is left out.
  function alanlar(kapsam: GiderKapsami, govde: Govde, id?: number): Omit<GiderTurKaydi, 'id'> {
    const { tipler, hesapAd, hesapNo } = GIDER_KAPSAMLARI[kapsam]
    const ad = metin(govde.ad, 200) || reddet(400, 'Gider türünün adı zorunlu.')
    const [tip, sabitMiktar] = [rakam(govde.tip), rakam(govde.sabitMiktar)]
    // Kinds count from 1 while the array counts from 0: with three kinds, 1 to 3 pass, and 0 and 4
    // find nothing and are refused.
    if (tip === null || !tipler[tip - 1]) return reddet(400, 'Gider türünün tipini seçiniz.')
    if (sabitMiktar !== null && sabitMiktar < 0) reddet(400, 'Sabit miktar eksi olamaz.')
    const resmi = metin(govde.resmi)
    if (resmi !== '' && resmi !== '1' && resmi !== '2') return reddet(400, 'Resmi durum geçersiz.')
    // Where the ledger knows income, the same name and kind may stand once as income and once as
    // expense; branch types have no such field and are compared by name and kind alone.
    const ayni = (t: GiderTurKaydi) =>
      t.id !== id && t.ad === ad && t.tip === tip && (!('gelir' in t) || t.gelir === (govde.isGelir === true))
    if ((depo[tablo(kapsam)] as GiderTurKaydi[]).some(ayni)) reddet(409, 'Bu ad ve tipte bir gider türü var.')
    return {
      ad,
      tip,
      sabitMiktar,
      resmi,
      hesapNo: metin(govde[hesapNo], 50),
      hesapAd: metin(govde[hesapAd], 200),
    }
  }
  // Anything but 'H' means yes, a missing field included; subeYaniti sends true back as 'E'.
  const genelMi = (govde: Govde) => metin(govde.genelmi) !== 'H'

  app.get('/subeler', (c) => c.json(acikSubeler()))

  app.get('/sube/list', (c) => c.json(depo.giderTurler.map(subeYaniti)))
  // A booking can name a type in either of two fields, and both keep it in use.
  const giderVar = (id: number) => depo.giderler.some((g) => g.giderTurId === id || g.iadeTurId === id)
  app.post('/sube/ekle', async (c) => {
    const govde = await govdeOku(c)
    const yeni = alanlar('sube', govde)
    depo.giderTurler.push({ ...yeni, id: depo.yeniId(), genel: genelMi(govde), doktorId: null, iade: iadeMi(yeni) })
    return c.json({})
  })
  app.post('/sube/:id{[0-9]+}/guncelle', async (c) => {
    const govde = await govdeOku(c)
    const tur = turGerekli(depo.giderTurler, yolId(c))
    Object.assign(tur, alanlar('sube', govde, tur.id), { genel: genelMi(govde) })
    // What was booked on it stays what it was, whatever the type is called now.
    if (!giderVar(tur.id)) tur.iade = iadeMi({ ad: tur.ad })
    return c.json({})
  })
  app.post('/sube/:id{[0-9]+}/sil', (c) => {
    const { id } = turGerekli(depo.giderTurler, yolId(c))
    if (giderVar(id)) reddet(409, 'Bu türle kaydedilmiş giderler var; silinemez.')
    depo.giderTurler = depo.giderTurler.filter((t) => t.id !== id)
    // The loop runs over the array that filter made, so atamaKaldir can take entries out of the
    // table meanwhile.
    for (const atama of depo.giderTurSubeler.filter((a) => a.giderTurId === id)) atamaKaldir(depo, atama)
    return c.json({})
  })

  const atamaGerekli = (c: Baglam) => {
    return gerekli(depo.giderTurSubeler, yolId(c), 'Atama bulunamadı')
  }
  app.get('/sube/:id{[0-9]+}/atama-list', (c) => {
    const { id } = turGerekli(depo.giderTurler, yolId(c))
    // Assignments to closed branches are listed too, but only open branches without one are
    // offered: with 1, 2 and 3 open and 2 assigned, subeler holds 1 and 3.
    const atamalar = depo.giderTurSubeler.filter((a) => a.giderTurId === id)
    return c.json({
      atamalar: atamalar.map((a): GiderTurSube => ({
        id: a.id,
        subeAd: bul(depo.subeler, a.subeId)?.ad ?? '',
        doktorHakedisYontemi: a.hakedisYontemi,
      })),
      subeler: acikSubeler().filter((s) => !atamalar.some((a) => a.subeId === s.id)),
    })
  })
  app.post('/sube/atama-ekle', async (c) => {
    const govde = await govdeOku(c)
    const tur = turGerekli(depo.giderTurler, rakam(govde.giderTurId))
    const subeId = rakam(govde.subeId)
    // Searching the open branches refuses a deleted branch just like an unknown id.
    const sube = acikSubeler().find((s) => s.id === subeId) ?? reddet(400, 'Şube seçiniz.')
    if (depo.giderTurSubeler.some((a) => a.giderTurId === tur.id && a.subeId === sube.id))
      reddet(409, `${sube.ad} bu türe zaten atanmış.`)
    atamaEkle(depo, tur, sube.id, hakedisYontemiOku(govde.doktorHakedisYontemi))
    return c.json({})
  })
  app.post('/sube/atama/:id{[0-9]+}/guncelle', async (c) => {
    const atama = atamaGerekli(c)
    yontemDegistir(depo, atama, hakedisYontemiOku((await govdeOku(c)).doktorHakedisYontemi))
    return c.json({})
  })
  app.post('/sube/atama/:id{[0-9]+}/sil', (c) => {
    atamaKaldir(depo, atamaGerekli(c))
    return c.json({})
  })

  for (const kapsam of KAPSAM_KODLARI) {
    // digerTablosu has no entry for 'sube', whose routes stand above.
    if (kapsam === 'sube') continue
    const ad = digerTablosu[kapsam]
    // False for any depot or implant type, so those can be deleted or switched between income and
    // expense at any time.
    const kullanilir = (id: number) => kapsam === 'lab' && depo.muhasebeKayitlari.some((k) => k.turId === id)

    app.get(`/${kapsam}/list`, (c) => c.json(depo[ad].map((t) => ({ ...yanit(kapsam, t), isGelir: t.gelir }))))
    app.post(`/${kapsam}/ekle`, async (c) => {
      const govde = await govdeOku(c)
      depo[ad].push({ ...alanlar(kapsam, govde), gelir: govde.isGelir === true, id: depo.yeniId() })
      return c.json({})
    })
    app.post(`/${kapsam}/:id{[0-9]+}/guncelle`, async (c) => {
      const govde = await govdeOku(c)
      const tur = turGerekli(depo[ad], yolId(c))
      // A missing isGelir means expense: leaving it out for a lab income type with bookings asks
      // for a switch and gets 409.
      const gelir = govde.isGelir === true
      if (gelir !== tur.gelir && kullanilir(tur.id))
        reddet(409, 'Bu türle kaydedilmiş işlemler var; gelir / gider ayrımı değiştirilemez.')
      Object.assign(tur, alanlar(kapsam, govde, tur.id), { gelir })
      return c.json({})
    })
    app.post(`/${kapsam}/:id{[0-9]+}/sil`, (c) => {
      const { id } = turGerekli(depo[ad], yolId(c))
      if (kullanilir(id)) reddet(409, 'Bu türle kaydedilmiş işlemler var; silinemez.')
      depo[ad] = depo[ad].filter((t) => t.id !== id)
      return c.json({})
    })
  }
  return app
}
