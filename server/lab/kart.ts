/*
 * Serves the order card: its detail, starting and finishing stages, corrections by managers, and
 * the lists that its fields choose from. Most handlers run in the same order: role and access
 * first, then the body, then a rule from durumMakinesi or duzeltme that changes the record in the
 * store. Decisions on a stage also compare the order with what the user saw, so a card left open
 * can't overwrite somebody else's step. The last routes keep the list of implant brands.
 */
import { Hono, type Context } from 'hono'
import { acikAsama } from '../../src/lab/asama'
import { tasarimYonHatasi } from '../../src/lab/kart/bitirme'
import { oncelikYazar, olcuDuzenler, uyeYazar, vidaYazar } from '../../src/lab/kart/yetki'
import {
  ABUTMENT_TIPLERI,
  ALINMA_TIPLERI,
  BEKLENENLER,
  isYapar,
  sonMu,
  type AbutmentTip,
  type AlinmaTipi,
} from '../../src/lab/olcu'
import type { ImplantMarka, LabIslemTip, LabKisi } from '../../src/lab/types'
import { buyukHarf, trSirala } from '../../src/shared/metin'
import { gunMetni } from '../../src/shared/tarih'
import type { KullaniciKaydi } from '../cekirdek'
import { alanOku, gecmisGun, govdeOku, metin, rakam, yolId } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, tamAd, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { asamaBaslat, asamaBitir, tarife } from './durumMakinesi'
import {
  asamaDuzelt,
  durumDegistir,
  gunuyle,
  kodOku,
  olcuSil,
  oncelikOku,
  tasarimciOku,
  uyeDuzelt,
  uyeEkle,
} from './duzeltme'
import { gorulduguGibiOlmali } from './gorulen'
import {
  anOku,
  islemTipleri,
  labCalisanlari,
  labGerekli,
  labMi,
  tasarimcilar,
  labYoneticisiGerekli,
  olcuGerekli,
  olcuYaniti,
} from './olcu'
import { labSubeleri } from './rakamlar'
import type { OlcuKaydi } from './tablolar'

/** The laboratory's order card: reading an order, moving it on, and correcting it. */
export function kartRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const kok = '/api/v2/lab/olcu'
  const yapan = (c: Baglam) => ({ userId: c.get('kullanici').id })

  app.get(`${kok}/:id/detay`, (c) => c.json(olcuYaniti(depo, olcuGerekli(c, depo))))

  // The order is fetched before the role is checked, because whether a role may do the work
  // depends on the order's state.
  function isGerekli(c: Baglam) {
    const olcu = olcuGerekli(c, depo)
    rolGerekli(c, (rol) => isYapar(rol, olcu))
    return olcu
  }
  app.post(`${kok}/:id/basla`, async (c) => {
    const olcu = isGerekli(c)
    // Must run before the stage starts, as starting changes the very state that is compared.
    gorulduguGibiOlmali(depo, olcu, await govdeOku(c))
    asamaBaslat(depo, olcu, yapan(c))
    return c.json({})
  })
  app.post(`${kok}/:id/bitir`, async (c) => {
    const olcu = isGerekli(c)
    const govde = await govdeOku(c)
    gorulduguGibiOlmali(depo, olcu, govde)
    // The open stage decides which extra fields are read. With none open, or a stage not named
    // below, `ek` stays empty and only the note goes along.
    const is = acikAsama(olcu.asamalar)?.durum
    // Three answers are possible: 0, 1 and not told. Not told keeps the order's present value
    // through `??`, which lets a 0 through.
    const modelExist = govde.modelExist ?? null
    if (modelExist !== null && modelExist !== 0 && modelExist !== 1) return reddet(400, 'İstek okunamadı')
    const model = { modelExist: modelExist ?? olcu.modelExist, modelNot: metin(govde.modelNot) }
    let ek: Parameters<typeof asamaBitir>[3] = {}
    if (is === 'C')
      ek = {
        atananTasarimciId: tasarimciOku(depo, govde.atananTasarimciId, olcu),
        takipTipi: oncelikOku(govde.takipTipi, olcu),
        ...model,
      }
    if (is === 'E') {
      // Checked before anything is written: the next stage that the designer chose has to suit the
      // members of the order.
      const yanlisYon = tasarimYonHatasi(metin(govde.nextDurum), olcuYaniti(depo, olcu).uyeList)
      if (yanlisYon) reddet(400, yanlisYon)
      ek = { implantMarkaId: markaBul(rakam(govde.implantMarkaId)), ...model }
    }
    if (is === 'E1' || is === 'PR')
      ek = { kazimaBaslamaTarih: anOku(govde.kazimaBaslamaTarih), kazimaBitisTarih: anOku(govde.kazimaBitisTarih) }
    const aciklama = metin(govde.aciklama) || null
    // nextDurum goes in as it was sent, so asamaBitir has to judge it. Without a time, `an` is
    // undefined, which leaves the time to asamaBitir.
    asamaBitir(depo, olcu, govde.nextDurum, { ...ek, aciklama }, { ...yapan(c), an: anOku(govde.tarih) ?? undefined })
    return c.json({})
  })

  app.post(`${kok}/durum-degistir`, async (c) => {
    labYoneticisiGerekli(c)
    const govde = await govdeOku(c)
    const olcu = olcuGerekli(c, depo, rakam(govde.id))
    gorulduguGibiOlmali(depo, olcu, govde)
    // Searching the list instead of casting lets only a known stage through, and gives it the
    // right type. This route takes the order's id from the body, not from the path.
    const durum = BEKLENENLER.find((kod) => kod === govde.durum) ?? reddet(400, 'Aşama seçiniz')
    durumDegistir(depo, olcu, durum, metin(govde.aciklama, 1000), yapan(c).userId)
    return c.json({})
  })
  const duzenlenen = (c: Baglam) => {
    rolGerekli(c, olcuDuzenler)
    return olcuGerekli(c, depo)
  }
  app.post(`${kok}/:id/sil`, (c) => {
    olcuSil(depo, duzenlenen(c))
    return c.json({})
  })
  app.post(`${kok}/:id/oncelik-guncelle`, async (c) => {
    rolGerekli(c, oncelikYazar)
    const olcu = olcuGerekli(c, depo)
    // The order goes along with the value, so oncelikOku can judge the new priority against it.
    olcu.takipTipi = oncelikOku(await alanOku(c, 'takipTipi'), olcu)
    return c.json({})
  })
  app.post(`${kok}/:id/vida-guncelle`, async (c) => {
    rolGerekli(c, vidaYazar)
    const olcu = olcuGerekli(c, depo)
    const adet = rakam(await alanOku(c, 'multiUnitVidaAdet'))
    // Null passes and clears the count, and 0 is a count like any other; 2.5 and −1 are refused.
    if (adet !== null && (!Number.isInteger(adet) || adet < 0)) reddet(400, 'Vida sayısı tam sayı olmalı')
    olcu.multiUnitVidaAdet = adet
    return c.json({})
  })
  app.post(`${kok}/:id/meta-guncelle`, async (c) => {
    const olcu = duzenlenen(c)
    const govde = await govdeOku(c)
    const yeniGun = gecmisGun(govde.tarih, gunMetni(olcu.tarih)) ?? reddet(400, 'Ölçü tarihini seçiniz')
    // All fields are worked out before Object.assign touches the order, so a refused one leaves
    // the order as it was. An empty shade is stored as null.
    Object.assign(olcu, {
      tarih: gunuyle(olcu, yeniGun),
      alinmaTipi: kodOku<AlinmaTipi>(govde.alinmaTipi, ALINMA_TIPLERI, olcu.alinmaTipi),
      renk: metin(govde.renk, 50) || null,
      abutmentTip: kodOku<AbutmentTip>(govde.abutmentTip, ABUTMENT_TIPLERI, olcu.abutmentTip),
      takipTipi: oncelikOku(govde.takipTipi, olcu),
    })
    return c.json({})
  })

  /** An order's member or stage row, by its own id. */
  function parcaGerekli<T extends { id: number }>(c: Baglam, parcalar: (olcu: OlcuKaydi) => T[]) {
    const id = yolId(c)
    // The path names the part and not its order, so all orders are searched for it. The right to
    // the order is checked on the next line, before the caller gets either of them.
    const olcu = depo.olculer.find((o) => parcalar(o).some((p) => p.id === id)) ?? reddet(404, 'Kayıt bulunamadı')
    return { olcu: olcuGerekli(c, depo, olcu.id), parca: parcalar(olcu).find((p) => p.id === id)! }
  }
  const uyeGerekli = (c: Baglam) => {
    rolGerekli(c, uyeYazar)
    return parcaGerekli(c, (o) => o.uyeler)
  }
  app.post(`${kok}/:id/uye/ekle`, async (c) => {
    rolGerekli(c, uyeYazar)
    uyeEkle(depo, olcuGerekli(c, depo), await govdeOku(c))
    return c.json({})
  })
  app.post(`${kok}/uye/:id/guncelle`, async (c) => {
    uyeDuzelt(depo, uyeGerekli(c).parca, await govdeOku(c))
    return c.json({})
  })
  app.post(`${kok}/uye/:id/sil`, (c) => {
    const { olcu, parca } = uyeGerekli(c)
    // Puts a new array in place of the old one; whoever still holds the old array keeps the
    // removed member in it.
    olcu.uyeler = olcu.uyeler.filter((u) => u !== parca)
    return c.json({})
  })
  const asamaGerekli = (c: Baglam) => {
    rolGerekli(c, olcuDuzenler)
    const bulunan = parcaGerekli(c, (o) => o.asamalar)
    // Both stage routes come through here, so the stages of a closed order can be neither
    // corrected nor deleted.
    return sonMu(bulunan.olcu.durum) ? reddet(409, 'Sonuçlanan ölçünün aşamaları değiştirilemez') : bulunan
  }
  app.post(`${kok}/asama/:id/guncelle`, async (c) => {
    asamaDuzelt(depo, asamaGerekli(c).parca, await govdeOku(c))
    return c.json({})
  })
  app.post(`${kok}/asama/:id/sil`, (c) => {
    const { olcu, parca } = asamaGerekli(c)
    olcu.asamalar = olcu.asamalar.filter((a) => a !== parca)
    return c.json({})
  })

  const kisiler = (calisanlar: KullaniciKaydi[]) =>
    calisanlar.map((k): LabKisi => ({ id: k.id, adSoyad: tamAd(k) })).sort((a, b) => trSirala(a.adSoyad, b.adSoyad))
  // Registers a list route with the laboratory check built in, so a list added this way can't go
  // without it. The list is put together only after the check, at each request.
  const labListesi = (yol: string, liste: (c: Baglam) => unknown[]) =>
    app.get(yol, (c) => {
      labGerekli(c)
      return c.json(liste(c))
    })
  labListesi(`${kok}/tasarimci-list`, (c) => kisiler(tasarimcilar(depo, labSubeleri(c, c.req.query()))))
  labListesi(`${kok}/lab-user-list`, (c) => kisiler(labCalisanlari(depo, labSubeleri(c, c.req.query()), labMi)))
  labListesi(`${kok}/lab-islem-tipler`, (c) => {
    const olcuId = rakam(c.req.query('olcuId'))
    // Prices depend on the laboratory branch. For a given order it is that order's branch, which
    // also requires access to the order; otherwise it is the first of the user's branches.
    const labSubeId = olcuId === null ? labSubeleri(c)[0] : olcuGerekli(c, depo, olcuId).labSubeId
    return islemTipleri(depo).map((t): LabIslemTip => ({ ...t, ucret: tarife(depo, labSubeId, t.id) }))
  })

  const markaKok = '/api/v2/lab/implant-marka'
  labListesi(`${markaKok}/list`, () => depo.implantMarkalar.filter((m) => !m.silindi))
  // Null means that no brand was chosen and passes. A deleted brand passes too, though the list
  // above hides it. The finishing route uses this constant from further up, which works because
  // handlers run only after kartRoutes has returned.
  const markaBul = (id: number | null) =>
    id === null || depo.implantMarkalar.some((m) => m.id === id) ? id : reddet(400, 'İmplant markası bulunamadı')
  async function markaAdi(c: Context, kendi?: ImplantMarka) {
    const ad = metin(await alanOku(c, 'ad'), 60) || reddet(400, 'Marka adı boş olamaz')
    // A brand isn't compared with itself, so changing just the case of its name is allowed.
    // Deleted brands don't count, so their names can be used again.
    const ayni = depo.implantMarkalar.some((m) => m !== kendi && !m.silindi && buyukHarf(m.ad) === buyukHarf(ad))
    return ayni ? reddet(409, `"${ad}" markası listede var`) : ad
  }
  const markaGerekli = (c: Baglam) => {
    labYoneticisiGerekli(c)
    const id = yolId(c)
    // A deleted brand counts as not found, so deleting it a second time gives 404.
    return depo.implantMarkalar.find((m) => m.id === id && !m.silindi) ?? reddet(404, 'Marka bulunamadı')
  }
  app.post(`${markaKok}/ekle`, async (c) => {
    labYoneticisiGerekli(c)
    const marka: ImplantMarka = { id: depo.yeniId(), ad: await markaAdi(c) }
    depo.implantMarkalar.push(marka)
    return c.json(marka)
  })
  app.post(`${markaKok}/:id/guncelle`, async (c) => {
    const marka = markaGerekli(c)
    marka.ad = await markaAdi(c, marka)
    return c.json({})
  })
  app.post(`${markaKok}/:id/sil`, (c) => {
    // The row stays and is only marked, so orders that hold its id still find the brand's name.
    markaGerekli(c).silindi = true
    return c.json({})
  })
  return app
}
