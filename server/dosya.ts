import type { Context } from 'hono'
import { reddet } from './hata'

/**
 * The one file of an upload. The usual reading of a form stands still for seconds over a large scan; here it only reads
 * what stands around the file.
 */
export async function dosyaOku(c: Context, yoksa = 'Lütfen dosya seçiniz.') {
  const tur = c.req.header('Content-Type') ?? ''
  const govde = Buffer.from(await c.req.arrayBuffer())
  const bas = govde.indexOf('\r\n\r\n') + 4
  const son = govde.lastIndexOf('\r\n--')
  const cerceve = son < bas ? govde : Buffer.concat([govde.subarray(0, bas), govde.subarray(son)])
  const form = await new Response(cerceve, { headers: { 'Content-Type': tur } })
    .formData()
    .catch(() => reddet(400, 'Dosya okunamadı'))
  const file = form.get('file')
  return file instanceof File ? { ad: file.name, veri: govde.subarray(bas, son) } : reddet(400, yoksa)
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
export function resimOku(veri: Uint8Array<ArrayBuffer>) {
  const tur = resimTuru(veri) ?? reddet(415, 'Yalnızca JPEG, PNG, GIF veya WebP resimleri yüklenebilir.')
  return { tur, icerik: () => veri }
}
