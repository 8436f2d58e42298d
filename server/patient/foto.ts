/*
 * Lists, stores, deletes and delivers the photos of patients. The list hands out each photo's
 * `path`, and the file route finds the photo again by that key. Each route goes through
 * `hastaGerekli`, so a photo can be reached only by users of its patient's branch. Adding and
 * deleting are also closed to `htbMi` roles.
 */
import { Hono } from 'hono'
import type { KlinikHastaFoto } from '../../src/patient/types'
import { htbMi } from '../../src/shared/oturum/roller'
import { simdiMetni } from '../../src/shared/tarih'
import { dosyaOku, resimOku } from '../dosya'
import { yolId } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Ortam } from '../kimlik'
import { sonOnce } from '../sira'
import type { Depo } from '../store'
import { gerekli } from '../tablo'
import { hastaGerekli } from './hasta'

export interface FotoKaydi {
  id: number
  hastaId: number
  /** Key of the file. It names a record, never a place on a disk. */
  path: string
  ad: string
  createDate: string
  createdById: number
  /**
   * Sent as the `Content-Type` when the file is delivered.
   */
  tur: string
  /**
   * A function, so that the bytes can be made when somebody opens the photo, as the demo films
   * are.
   */
  icerik: () => Uint8Array<ArrayBuffer>
}

export const FOTO_DOSYASI = '/api/v2/klinik/hasta/foto/dosya'
/**
 * 15,728,640 bytes; a file of exactly this size is still accepted.
 */
const EN_BUYUK = 15 * 1024 * 1024

export function fotoRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.get('/api/v2/klinik/hasta/:id/fotolar', (c) => {
    const hasta = hastaGerekli(c, depo)
    return c.json(
      depo.fotolar
        .filter((f) => f.hastaId === hasta.id)
        .sort(sonOnce('createDate'))
        .map(({ id, path, ad, createDate, createdById }): KlinikHastaFoto => ({
          id,
          path,
          ad,
          createDate,
          createdByAd: kullaniciAdi(depo, createdById),
        })),
    )
  })

  app.post('/api/v2/klinik/hasta/:id/foto/ekle', async (c) => {
    rolGerekli(c, (rol) => !htbMi(rol))
    const hasta = hastaGerekli(c, depo)
    const { ad, veri } = await dosyaOku(c, 'Lütfen foto seçiniz.')
    if (veri.length > EN_BUYUK) reddet(413, "Foto boyutu 15 MB'ı geçemez.")
    // Supplies `tur` and `icerik` of the record.
    const resim = resimOku(veri)
    // The id is part of the path, so two uploads of the same name stay apart: 1003/57/a.png and
    // 1003/58/a.png.
    const id = depo.yeniId()
    depo.fotolar.push({
      id,
      hastaId: hasta.id,
      path: `${hasta.id}/${id}/${ad}`,
      ad,
      createDate: simdiMetni(),
      createdById: c.get('kullanici').id,
      ...resim,
    })
    return c.json({ id })
  })

  app.post('/api/v2/klinik/hasta/foto/:id/sil', (c) => {
    rolGerekli(c, (rol) => !htbMi(rol))
    const foto = gerekli(depo.fotolar, yolId(c), 'Foto bulunamadı')
    // The id in this path is the photo's, so the patient must be passed explicitly; the default
    // would take the photo's id for a patient's.
    hastaGerekli(c, depo, foto.hastaId)
    depo.fotolar.splice(depo.fotolar.indexOf(foto), 1)
    return c.json({})
  })

  app.get(FOTO_DOSYASI, (c) => {
    // Paths are compared whole, and a request without `p` matches no photo.
    const foto = depo.fotolar.find((f) => f.path === c.req.query('p')) ?? reddet(404, 'Foto bulunamadı')
    hastaGerekli(c, depo, foto.hastaId)
    return c.body(foto.icerik(), 200, { 'Content-Type': foto.tur })
  })
  return app
}
