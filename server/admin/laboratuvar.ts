/*
 * Maintains three linked tables: laboratories, types of work, and prices that join one of each by
 * id. Bodies are turned into checked fields by helpers that creation and update share, and the
 * records in the store are then changed in place. Prices are answered with the names looked up
 * from the other two tables, so a laboratory or type may only be deleted once no price points to
 * it. Measurements and other records that refer to them hold a deletion back as well.
 */
import { Hono } from 'hono'
import type { LabFiyat } from '../../src/admin/lab/types'
import { govdeOku, metin, rakam, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { gerekli } from '../tablo'
import { ucretGerekli } from '../treatment/katalog'

/** The laboratories, the kinds of work that clinics order, and what each laboratory charges for them. */
export function laboratuvarRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/admin/laboratuvar')
  // Serves laboratories and types of work alike; yok is the message for an empty name. Names must
  // match exactly to clash, and on update the record's own id is left out of the comparison, so it
  // may keep its name.
  function adOku(liste: readonly { id: number; ad: string }[], govde: Govde, yok: string, id?: number) {
    const ad = metin(govde.ad, 200) || reddet(400, yok)
    return liste.some((k) => k.ad === ad && k.id !== id) ? reddet(409, `"${ad}" zaten kayıtlı.`) : ad
  }

  const subeAlanlari = (govde: Govde, id?: number) => ({
    ad: adOku(depo.labSubeler, govde, 'Laboratuvar adı zorunlu.', id),
    adres: metin(govde.adres, 500),
    telefon: metin(govde.telefon, 30),
  })
  app.get('/sube/list', (c) => c.json(depo.labSubeler))
  app.post('/sube/ekle', async (c) => {
    // The fields are evaluated before yeniId, so a refused body draws no id and adds no row.
    depo.labSubeler.push({ ...subeAlanlari(await govdeOku(c)), id: depo.yeniId() })
    return c.json({})
  })
  app.post('/sube/:id/guncelle', async (c) => {
    const sube = gerekli(depo.labSubeler, yolId(c), 'Laboratuvar bulunamadı')
    Object.assign(sube, subeAlanlari(await govdeOku(c), sube.id))
    return c.json({})
  })
  app.post('/sube/:id/sil', (c) => {
    const { id } = gerekli(depo.labSubeler, yolId(c), 'Laboratuvar bulunamadı')
    // Deleted accounts don't hold a laboratory back, since deletion empties their labSubeIdler.
    if (depo.kullanicilar.some((k) => k.labSubeIdler.includes(id)))
      reddet(409, 'Bu laboratuvarda çalışan kullanıcılar var; önce onları başka laboratuvara alın.')
    // These tables share the field labSubeId. A new table that points to laboratories has to be
    // added here by hand, or its rows would not stop the deletion.
    const defterler = [depo.olculer, depo.labBloklar, depo.depoTalepler, depo.muhasebeKayitlari, depo.labFiyatlar]
    if (defterler.some((defter) => (defter as { labSubeId: number }[]).some((k) => k.labSubeId === id)))
      reddet(409, 'Bu laboratuvarın ölçüleri, kayıtları veya fiyatları var; silinemez.')
    // Deletion puts a new array in place of the old one, so code must read depo.labSubeler afresh
    // and not hold on to an earlier reference.
    depo.labSubeler = depo.labSubeler.filter((l) => l.id !== id)
    return c.json({})
  })

  function tipAlanlari(govde: Govde, id?: number) {
    const [tip, implantUstu, sira] = [rakam(govde.tip), rakam(govde.implantUstu) ?? 0, rakam(govde.sira)]
    // Returning the refusal lets TypeScript narrow tip to 1 or 2 for the result below.
    if (tip !== 1 && tip !== 2) return reddet(400, 'Prova veya bitim seçiniz.')
    if (implantUstu !== 0 && implantUstu !== 1) return reddet(400, 'İmplant üstü bilgisi geçersiz.')
    // No position at all is allowed and stays null; zero is the lowest number accepted.
    if (sira !== null && sira < 0) reddet(400, 'Sıra eksi olamaz.')
    return { ad: adOku(depo.labIslemTipler, govde, 'İşlem adı zorunlu.', id), tip, implantUstu, sira } as const
  }
  app.get('/islem-tip/list', (c) => c.json(depo.labIslemTipler))
  app.post('/islem-tip/ekle', async (c) => {
    depo.labIslemTipler.push({ ...tipAlanlari(await govdeOku(c)), id: depo.yeniId() })
    return c.json({})
  })
  app.post('/islem-tip/:id/guncelle', async (c) => {
    const tip = gerekli(depo.labIslemTipler, yolId(c), 'İşlem tipi bulunamadı')
    Object.assign(tip, tipAlanlari(await govdeOku(c), tip.id))
    return c.json({})
  })
  app.post('/islem-tip/:id/sil', (c) => {
    const { id } = gerekli(depo.labIslemTipler, yolId(c), 'İşlem tipi bulunamadı')
    if (depo.labFiyatlar.some((f) => f.labIslemTipId === id))
      reddet(409, 'Bu işlem tipinin laboratuvar fiyatları var; önce onları silin.')
    // A measurement holds its types of work one level down, in uyeler, so each of its members has
    // to be looked at.
    if (depo.olculer.some((o) => o.uyeler.some((u) => u.labIslemTipId === id)))
      reddet(409, 'Bu işlem tipiyle gönderilmiş ölçüler var; silinemez.')
    depo.labIslemTipler = depo.labIslemTipler.filter((t) => t.id !== id)
    return c.json({})
  })

  // One price whose type or laboratory was gone would make gerekli refuse the whole list, which is
  // why both deletions above look at labFiyatlar first.
  function fiyatYaniti(fiyat: Depo['labFiyatlar'][number]): LabFiyat {
    const tip = gerekli(depo.labIslemTipler, fiyat.labIslemTipId, 'İşlem tipi bulunamadı')
    const { ad: labSubeAd } = gerekli(depo.labSubeler, fiyat.labSubeId, 'Laboratuvar bulunamadı')
    return { ...fiyat, labSubeAd, labIslemTipAd: tip.ad, tip: tip.tip }
  }
  app.get('/sube-islem/list', (c) => c.json(depo.labFiyatlar.map(fiyatYaniti)))
  app.post('/sube-islem/ekle', async (c) => {
    const govde = await govdeOku(c)
    const { id: labSubeId } = gerekli(depo.labSubeler, rakam(govde.labSubeId), 'Laboratuvar bulunamadı')
    const { id: labIslemTipId } = gerekli(depo.labIslemTipler, rakam(govde.labIslemTipId), 'İşlem tipi bulunamadı')
    // There is one price for each pair. Laboratory 1 and laboratory 2 may both price type 5, but a
    // second price for laboratory 1 and type 5 is refused.
    if (depo.labFiyatlar.some((f) => f.labSubeId === labSubeId && f.labIslemTipId === labIslemTipId))
      reddet(409, 'Bu laboratuvarda bu işlemin fiyatı var; listeden değiştirin.')
    const ucret = ucretGerekli(govde.ucret)
    depo.labFiyatlar.push({ id: depo.yeniId(), labSubeId, labIslemTipId, ucret })
    return c.json({})
  })
  app.post('/sube-islem/:id/guncelle', async (c) => {
    const fiyat = gerekli(depo.labFiyatlar, yolId(c), 'Fiyat bulunamadı')
    // Only the amount changes. The pair stays fixed, so it needs no second check for duplicates.
    fiyat.ucret = ucretGerekli((await govdeOku(c)).ucret)
    return c.json(fiyatYaniti(fiyat))
  })
  app.post('/sube-islem/:id/sil', (c) => {
    const { id } = gerekli(depo.labFiyatlar, yolId(c), 'Fiyat bulunamadı')
    depo.labFiyatlar = depo.labFiyatlar.filter((f) => f.id !== id)
    return c.json({})
  })
  return app
}
