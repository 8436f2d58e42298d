/*
 * Registers the routes that list, add, serve and delete the photos and STL scans of an order, most
 * of them under a laboratory and a clinic address that share one handler. The records lie in
 * arrays on `depo`, and each hands out its bytes through its `icerik` function. An upload passes
 * the role and order check, then the body is read and tested, and only then is a record pushed.
 * Scans leave through `indir`, singly or as one archive.
 */
import { Hono } from 'hono'
import { ekYazar, fotoSiler, stlSiler } from '../../src/lab/kart/yetki'
import type { OlcuFoto, OlcuStl } from '../../src/lab/types'
import { simdiMetni } from '../../src/shared/tarih'
import { dosyaOku, resimOku } from '../dosya'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { arsivAkisi } from './arsiv'
import { ekGerekli, ekSil } from './ek'
import { labMi, olcuGerekli } from './olcu'
import type { OlcuFotoKaydi, OlcuStlKaydi } from './tablolar'

const LAB = '/api/v2/lab/olcu'
const KLINIK = '/api/v2/klinik/lab-olcu'

/**
 * Serves both as the route pattern and as the template from which `fotoYaniti` builds each photo's
 * `path`, so the two can't drift apart.
 */
const FOTO_DOSYASI = `${LAB}/foto/:id/dosya`
/**
 * Here `:id` is the scan's own; in the archive address below it is the order's.
 */
const STL_DOSYALARI = [`${LAB}/stl/:id/download`, `${KLINIK}/stl/:id/download`]
const STL_ARSIVI = `${LAB}/:id/stl/download`
/** What the browser fetches by itself. */
export const OLCU_DOSYALARI = [FOTO_DOSYASI, ...STL_DOSYALARI, STL_ARSIVI]

const STL_EN_BUYUK_MB = 250
/** Scans are far larger than anything else that is sent. */
export const STL_YUKLEME = {
  adres: /^\/api\/v2\/(lab\/olcu\/\d+\/stl\/upload|klinik\/lab-olcu\/\d+\/stl)$/,
  // With room for the form around the file.
  enCokMb: STL_EN_BUYUK_MB + 1,
}

/** An order's photos and scans, by the laboratory's addresses and by the clinic's. */
export function olcuDosyaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  const yeniKayit = (c: Baglam, olcuId: number) => ({
    id: depo.yeniId(),
    olcuId,
    createDate: simdiMetni(),
    createdById: c.get('kullanici').id,
  })
  // Both uploads call this before `dosyaOku`, so a refused role or order stops the request before
  // the file is read.
  const eklenecek = (c: Baglam) => {
    rolGerekli(c, ekYazar)
    return olcuGerekli(c, depo).id
  }

  // The leading slash is cut off: photo 12 gets `api/v2/lab/olcu/foto/12/dosya`.
  const fotoYaniti = ({ id, ad, createDate, createdById }: OlcuFotoKaydi): OlcuFoto => ({
    id,
    path: FOTO_DOSYASI.slice(1).replace(':id', String(id)),
    ad,
    createDate,
    createdByAd: kullaniciAdi(depo, createdById),
  })
  app.on('GET', [`${LAB}/:id/fotolar`, `${KLINIK}/:id/foto-list`], (c) => {
    const { id } = olcuGerekli(c, depo)
    return c.json(depo.olcuFotolari.filter((f) => f.olcuId === id).map(fotoYaniti))
  })
  app.on('POST', [`${LAB}/:id/foto/ekle`, `${KLINIK}/:id/foto`], async (c) => {
    const olcuId = eklenecek(c)
    const { ad, veri } = await dosyaOku(c, 'Lütfen foto seçiniz.')
    // The later spreads win, so the new id and the sent name stand whatever `resimOku` returns.
    const foto: OlcuFotoKaydi = { ...resimOku(veri), ...yeniKayit(c, olcuId), ad }
    depo.olcuFotolari.push(foto)
    return c.json(fotoYaniti(foto))
  })
  // A function, not the array: deleting an order puts a new array on `depo`, and one captured at
  // start-up would be stale.
  const fotoSil = ekSil(depo, () => depo.olcuFotolari, fotoSiler)
  app.post(`${LAB}/foto/:id/sil`, fotoSil)
  app.delete(`${KLINIK}/foto/:id`, fotoSil)
  app.get(FOTO_DOSYASI, (c) => {
    const foto = ekGerekli(c, depo, depo.olcuFotolari)
    return c.body(foto.icerik(), 200, { 'Content-Type': foto.tur })
  })

  // `path` is no route of this app; a scan is fetched by its id.
  const stlYaniti = ({ id, olcuId, originalName, createDate, indirildi }: OlcuStlKaydi): OlcuStl => ({
    id,
    path: `olcu/${olcuId}/${originalName}`,
    originalName,
    indirildi: indirildi ? 1 : 0,
    createDate,
  })
  // The list is new but the records are the stored ones, so a mark set by `indir` on them stays.
  const stller = (olcuId: number) => depo.olcuStlleri.filter((s) => s.olcuId === olcuId)
  app.on('GET', [`${LAB}/:id/stl-list`, `${KLINIK}/:id/stl-list`], (c) =>
    c.json(stller(olcuGerekli(c, depo).id).map(stlYaniti)),
  )
  app.on('POST', [`${LAB}/:id/stl/upload`, `${KLINIK}/:id/stl`], async (c) => {
    const olcuId = eklenecek(c)
    const { ad, veri } = await dosyaOku(c)
    if (!veri.length) reddet(400, `${ad} boş (0 bayt), gönderilemez.`)
    // Exactly 250 MB, 262,144,000 bytes, still passes.
    if (veri.length > STL_EN_BUYUK_MB * 1024 * 1024) reddet(413, `STL dosyası ${STL_EN_BUYUK_MB}MB üstü olamaz`)
    // Looks at the end of the name in either case: `Alt.STL` passes, `alt.stl.txt` gets 415.
    if (!/\.(stl|ply|obj|zip|rar|7z)$/i.test(ad)) reddet(415, 'Yalnızca tarama dosyaları yüklenebilir.')
    // In an archive a name with a path could be written anywhere.
    const originalName = ad.replace(/[/\\]/g, '_')
    const stl: OlcuStlKaydi = { ...yeniKayit(c, olcuId), originalName, indirildi: false, icerik: () => veri }
    depo.olcuStlleri.push(stl)
    return c.json(stlYaniti(stl))
  })
  const stlSil = ekSil(depo, () => depo.olcuStlleri, stlSiler)
  app.post(`${LAB}/stl/:id/sil`, stlSil)
  app.delete(`${KLINIK}/stl/:id`, stlSil)

  /** Never opened as a page. Only what the laboratory itself fetches counts as downloaded. */
  function indir(
    c: Baglam,
    ad: string,
    icerik: ReadableStream | Uint8Array<ArrayBuffer>,
    indirilenler: OlcuStlKaydi[],
  ) {
    // The role decides, not the address. An archive marks every scan in it.
    if (labMi(c.get('rol'))) for (const stl of indirilenler) stl.indirildi = true
    // `encodeURIComponent` leaves `'()*` as they are, but the `filename*` form doesn't allow them:
    // `alt (1).stl` becomes `alt%20%281%29.stl`.
    const kodlu = encodeURIComponent(ad).replace(/['()*]/g, (k) => `%${k.charCodeAt(0).toString(16)}`)
    return c.body(icerik, 200, {
      'Content-Type': 'application/octet-stream',
      'Content-Disposition': `attachment; filename*=UTF-8''${kodlu}`,
    })
  }
  app.on('GET', STL_DOSYALARI, (c) => {
    const stl = ekGerekli(c, depo, depo.olcuStlleri)
    return indir(c, stl.originalName, stl.icerik(), [stl])
  })
  app.get(STL_ARSIVI, (c) => {
    const { id } = olcuGerekli(c, depo)
    const dosyalar = stller(id)
    // Must come before the stream is made, while a 404 can still be answered.
    if (!dosyalar.length) return reddet(404, 'Bu ölçünün STL dosyası yok')
    const akis = arsivAkisi(dosyalar.map((stl) => [stl.originalName, stl.icerik] as const))
    return indir(c, `olcu_${id}.zip`, akis, dosyalar)
  })
  return app
}
