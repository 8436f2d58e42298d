/*
 * Serves the admin endpoints for treatment types, for the prices that single branches have in
 * place of the standard one, and for the links between treatment types and operations. The
 * handlers share one depo and change its lists directly, so nothing here keeps a copy of its own.
 * The fields of a type go through alanlar, which checks the whole body before anything is stored.
 * Price rows are put together by ozelFiyat and turFiyati, so the lists and the reply to a price
 * change have the same shape.
 */
import { Hono } from 'hono'
import type { AdminTedaviTur, OzelFiyat, SubeFiyati, TedaviTurBagi, TurFiyati } from '../../src/admin/tedavi/types'
import { buyukHarf } from '../../src/shared/metin'
import type { TedaviGrupTipi, TedaviTur } from '../../src/treatment/types'
import { ucretId, ucretYaz } from '../clinic/ucret'
import { govdeOku, idListesi, metin, rakam, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Baglam, Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { turGerekli, ucretGerekli } from '../treatment/katalog'
import type { TedaviTurKaydi } from '../treatment/tablolar'

/**
 * Narrows the number for the type checker as well. Null has to be dealt with before the call, as
 * alanlar does.
 */
const grupMu = (n: number): n is TedaviGrupTipi => [0, 1, 2, 3].includes(n)

/** The treatment types, what each branch asks for them, and the operations that may be recorded on them. */
export function tedaviTurRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/admin')
  const turBul = (c: Baglam) => gerekli(depo.tedaviTurler, yolId(c), 'Tedavi türü bulunamadı')
  // Filtered again on every call, so a branch marked deleted drops out of the price lists at once.
  const acikSubeler = () => depo.subeler.filter((s) => !s.deleted)
  // A null id equals no branch's id, so a body without a usable subeId ends in the same 404 as an
  // unknown branch.
  const subeBul = (id: number | null) => acikSubeler().find((s) => s.id === id) ?? reddet(404, 'Şube bulunamadı')

  // The record holds a boolean where the client gets 1 or 0. A type whose category is null or no
  // longer found gets an empty category name.
  const yanit = (tur: TedaviTurKaydi): AdminTedaviTur => ({
    ...tur,
    labaGonderilebilir: tur.labaGonderilebilir ? 1 : 0,
    categoryAd: bul(depo.tedaviKategoriler, tur.categoryId)?.ad ?? '',
  })
  // Shared by adding and updating. It only reads the depo and returns a complete set of fields, so
  // a refused body leaves the stored record as it was.
  function alanlar(govde: Govde, id?: number): Omit<TedaviTurKaydi, 'id'> {
    const ad = metin(govde.ad, 200) || reddet(400, 'Tedavi adı zorunlu.')
    // When updating, the type's own id is skipped, so saving it under its present name is no
    // conflict. When adding, id is undefined and every type is compared. Both names are
    // upper-cased first, so a difference in case alone still counts as a duplicate.
    if (depo.tedaviTurler.some((t) => t.id !== id && buyukHarf(t.ad) === buyukHarf(ad)))
      reddet(409, 'Bu adda bir tedavi türü var.')
    const [groupTip, categoryId] = [rakam(govde.groupTip), rakam(govde.categoryId)]
    if (categoryId !== null && !depo.tedaviKategoriler.some((k) => k.id === categoryId))
      reddet(400, 'Kategori bulunamadı')
    // A null groupTip is kept as null, 0 to 3 pass and 4 is refused. Only the number 1 turns
    // labaGonderilebilir on, and a missing standartUcret counts as 0.
    return {
      ad,
      categoryId,
      tarife: metin(govde.tarife, 200),
      sira: rakam(govde.sira),
      groupTip: groupTip === null || grupMu(groupTip) ? groupTip : reddet(400, 'Tedavi grubu bulunamadı'),
      labaGonderilebilir: rakam(govde.labaGonderilebilir) === 1,
      standartUcret: ucretGerekli(govde.standartUcret ?? 0),
    }
  }

  app.get('/tedavi-tur/list', (c) => c.json(depo.tedaviTurler.map(yanit)))
  app.get('/tedavi-tur/kategoriler', (c) => c.json(depo.tedaviKategoriler))
  app.post('/tedavi-tur/ekle', async (c) => {
    // The spread is evaluated before yeniId, so a refused body uses up no id.
    depo.tedaviTurler.push({ ...alanlar(await govdeOku(c)), id: depo.yeniId() })
    return c.json({})
  })
  app.post('/tedavi-tur/:id{[0-9]+}/guncelle', async (c) => {
    const tur = turBul(c)
    // Changes the record in place. The fields from alanlar contain no id, so prices and links that
    // refer to this type still match.
    Object.assign(tur, alanlar(await govdeOku(c), tur.id))
    return c.json({})
  })
  app.post('/tedavi-tur/:id{[0-9]+}/sil', (c) => {
    const tur = turBul(c)
    const onunki = (k: { tedaviTurId: number }) => k.tedaviTurId === tur.id
    // Checked before anything is removed: treatments and plan lines refer to the type by id and
    // would be left pointing at nothing.
    if (depo.tedaviler.some(onunki) || depo.planlar.some((p) => p.detayList.some(onunki)))
      reddet(409, 'Bu tedavi türü tedavi planlarında kullanılıyor; silinemez.')
    // Branch prices and operation links go along with the type, as they mean nothing without it.
    depo.tedaviTurler = depo.tedaviTurler.filter((t) => t !== tur)
    depo.subeUcretler = depo.subeUcretler.filter((u) => !onunki(u))
    depo.tedaviTurIslemler = depo.tedaviTurIslemler.filter((b) => !onunki(b))
    return c.json({})
  })

  // Both fields are null when the branch has no price of its own. A price of 0 is still a price:
  // the id is then set and ucret stays 0.
  function ozelFiyat(subeId: number, tedaviTurId: number): OzelFiyat {
    const kayit = depo.subeUcretler.find((u) => u.subeId === subeId && u.tedaviTurId === tedaviTurId)
    return { tedaviTurSubeId: kayit ? ucretId(subeId, tedaviTurId) : null, ucret: kayit?.ucret ?? null }
  }
  const turFiyati = (subeId: number, { id, ad, groupTip, standartUcret }: TedaviTur): TurFiyati => ({
    tedaviTurId: id,
    tedaviTurAd: ad,
    groupTip,
    standartUcret,
    ...ozelFiyat(subeId, id),
  })
  app.get('/tedavi-tur/sube/:id/fiyatlar', (c) => {
    const { id } = subeBul(yolId(c))
    return c.json(depo.tedaviTurler.map((tur) => turFiyati(id, tur)))
  })
  // Lists every open branch, also those without a price of their own, which show null.
  app.get('/tedavi-tur/:id{[0-9]+}/sube-fiyatlar', (c) => {
    const tur = turBul(c)
    return c.json(
      acikSubeler().map(({ id, ad, rumuz }): SubeFiyati => ({
        subeId: id,
        subeAd: ad,
        subeRumuz: rumuz,
        ...ozelFiyat(id, tur.id),
      })),
    )
  })
  app.post('/tedavi-tur/sube-fiyat', async (c) => {
    const govde = await govdeOku(c)
    // Branch and type are both looked up before ucretYaz runs, so a price is not written for an
    // unknown pair.
    const [sube, tur] = [subeBul(rakam(govde.subeId)), turGerekli(depo, govde.tedaviTurId)]
    ucretYaz(depo, sube.id, tur.id, ucretGerekli(govde.ucret))
    return c.json({ ...turFiyati(sube.id, tur), subeId: sube.id, subeAd: sube.ad, subeRumuz: sube.rumuz })
  })
  app.post('/tedavi-tur/sube-fiyat/:id/sil', (c) => {
    const id = yolId(c)
    // A price row is addressed by the id that ucretId derives from its branch and type, so that id
    // is worked out for each row and compared.
    const kalan = depo.subeUcretler.filter((u) => ucretId(u.subeId, u.tedaviTurId) !== id)
    // An unchanged length means that no row matched: 5 rows before and 5 after is a 404, 4 after
    // is a deletion.
    if (kalan.length === depo.subeUcretler.length) reddet(404, 'Şube fiyatı bulunamadı')
    depo.subeUcretler = kalan
    return c.json({})
  })
  // Overwrites the existing price rows and keeps them, so later changes of the standard price
  // don't reach these branches by themselves. The count covers only branches that had a row: with
  // 3 rows the text begins with 3, however many branches there are.
  app.post('/tedavi-tur/:id{[0-9]+}/sube-fiyat-yenile', (c) => {
    const tur = turBul(c)
    const kayitlar = depo.subeUcretler.filter((u) => u.tedaviTurId === tur.id)
    for (const kayit of kayitlar) kayit.ucret = tur.standartUcret
    return c.text(`${kayitlar.length} şubenin fiyatı standart ücrete çekildi.`)
  })

  // Names are looked up on reading, so a renamed type shows its new name here; one that isn't
  // found shows as empty.
  app.get('/tedavi-tur-islem/list', (c) =>
    c.json(
      depo.tedaviTurIslemler.map((b): TedaviTurBagi => ({
        id: b.id,
        tedaviTurAd: bul(depo.tedaviTurler, b.tedaviTurId)?.ad ?? '',
        doktorIslemTurAd: bul(depo.doktorIslemTurler, b.doktorIslemTurId)?.ad ?? '',
      })),
    ),
  )
  app.get('/tedavi-tur-islem/lookup', (c) =>
    c.json({
      tedaviTurler: depo.tedaviTurler.map(({ id, ad }) => ({ id, ad })),
      doktorIslemTurler: depo.doktorIslemTurler,
    }),
  )
  app.post('/tedavi-tur-islem/ekle', async (c) => {
    const govde = await govdeOku(c)
    const turler = idListesi(govde.tedaviTurIds)
    const islemler = idListesi(govde.doktorIslemTurIds)
    const varMi = (liste: readonly { id: number }[], idler: number[]) =>
      idler.every((id) => liste.some((k) => k.id === id))
    // Both lists are checked before any link is made, so one unknown id refuses the whole request.
    if (!varMi(depo.tedaviTurler, turler)) reddet(400, 'Tedavi türü bulunamadı')
    if (!varMi(depo.doktorIslemTurler, islemler)) reddet(400, 'İşlem türü bulunamadı')
    // Pairs each type with each operation and drops the pairs that are already linked. Types 1 and
    // 2 with operations 5 and 6 make four pairs; if 1 with 5 exists, three are added and eklenen
    // is 3.
    const yeniler = turler
      .flatMap((tedaviTurId) => islemler.map((doktorIslemTurId) => ({ tedaviTurId, doktorIslemTurId })))
      .filter(
        (y) =>
          !depo.tedaviTurIslemler.some(
            (b) => b.tedaviTurId === y.tedaviTurId && b.doktorIslemTurId === y.doktorIslemTurId,
          ),
      )
    depo.tedaviTurIslemler.push(...yeniler.map((y) => ({ ...y, id: depo.yeniId() })))
    return c.json({ eklenen: yeniler.length })
  })
  app.post('/tedavi-tur-islem/:id/sil', (c) => {
    const id = yolId(c)
    // Without this check, deleting an unknown id would be answered like a success.
    if (!depo.tedaviTurIslemler.some((b) => b.id === id)) reddet(404, 'Bağlantı bulunamadı')
    depo.tedaviTurIslemler = depo.tedaviTurIslemler.filter((b) => b.id !== id)
    return c.json({})
  })
  return app
}
