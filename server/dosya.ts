import type { Context } from 'hono'
import { reddet } from './hata'

/** The one file of an upload. */
export async function dosyaOku(c: Context, yoksa = 'Lütfen dosya seçiniz.'): Promise<File> {
  const { file } = await c.req.parseBody().catch(() => reddet(400, 'Dosya okunamadı'))
  return file instanceof File ? file : reddet(400, yoksa)
}

/** The type of an image by its own first bytes; what the sender says about it counts for nothing. */
function resimTuru(veri: Uint8Array): string | null {
  const bas = Buffer.from(veri.subarray(0, 16)).toString('latin1')
  if (/^\x89PNG\r\n\x1a\n....IHDR/s.test(bas)) return 'image/png'
  if (bas.startsWith('\xff\xd8\xff')) return 'image/jpeg'
  if (/^GIF8[79]a/.test(bas)) return 'image/gif'
  if (/^RIFF....WEBP/s.test(bas)) return 'image/webp'
  return null
}
/** An image that may be shown on our own pages: others could carry scripts. */
export async function resimOku(dosya: File) {
  const veri = new Uint8Array(await dosya.arrayBuffer())
  const tur = resimTuru(veri) ?? reddet(415, 'Yalnızca JPEG, PNG, GIF veya WebP resimleri yüklenebilir.')
  return { tur, icerik: () => veri }
}
