import { createHmac, randomBytes } from 'node:crypto'
import type { Context, MiddlewareHandler } from 'hono'
import { deleteCookie, getCookie, setCookie } from 'hono/cookie'
import { sign, verify } from 'hono/jwt'
import type { RolAdi } from '../src/shared/oturum/roller'
import type { Doktor, Kullanici, Sube } from '../src/shared/types'
import { calistigiSubeler, girebilir, type DoktorKaydi, type KullaniciKaydi, type SubeKaydi } from './cekirdek'
import { idListesi, rakam, type Govde } from './girdi'
import { reddet } from './hata'
import type { Depo } from './store'
import { bul } from './tablo'

export type Ortam = {
  Variables: {
    kullanici: KullaniciKaydi
    rol: RolAdi
    /** The branches where the user works; the user's record holds only those that were assigned. */
    subeIdler: number[]
    dosya?: true
  }
}
export type Baglam = Context<Ortam>

const OMUR_SANIYE = 30 * 24 * 3600
const DOSYA_CEREZI = 'velmer_dosya'
/** Where files are fetched from; the public pages' addresses lie beside them. */
const DOSYA_YOLLARI = ['/api/v2', '/api/crm', '/api/wp']
export const cerezSil = (c: Context) => DOSYA_YOLLARI.forEach((path) => deleteCookie(c, DOSYA_CEREZI, { path }))

/** Marks the address of a file that the browser fetches by itself (a link, an image) and so without the header. */
export const dosyaAdresi: MiddlewareHandler<Ortam> = async (c, next) => {
  c.set('dosya', true)
  await next()
}

export function kimlikKur(depo: Depo, anahtar = randomBytes(32).toString('hex')) {
  /** It changes with the password, which thereby ends the sessions that the former one opened. */
  const parolaDamgasi = ({ parolaOzeti }: KullaniciKaydi) =>
    createHmac('sha256', anahtar).update(parolaOzeti).digest('base64url').slice(0, 16)
  function belirtecVer(kullanici: KullaniciKaydi, ek?: { dosya: true }) {
    const iat = Math.floor(Date.now() / 1000)
    const talepler = { sub: String(kullanici.id), parola: parolaDamgasi(kullanici), iat, exp: iat + OMUR_SANIYE }
    return sign({ ...talepler, ...ek }, anahtar, 'HS256')
  }
  /** Whose token it is. The one for files opens nothing else. */
  async function kullaniciBul(token: string | undefined, dosyaIcin = false) {
    if (!token) return undefined
    try {
      const { sub, parola, dosya } = await verify(token, anahtar, 'HS256')
      if (dosya && !dosyaIcin) return undefined
      return depo.kullanicilar.find((k) => String(k.id) === sub && parolaDamgasi(k) === parola && girebilir(k))
    } catch {
      return undefined
    }
  }
  async function cerezVer(c: Context, kullanici: KullaniciKaydi) {
    const dosyaToken = await belirtecVer(kullanici, { dosya: true })
    for (const path of DOSYA_YOLLARI)
      setCookie(c, DOSYA_CEREZI, dosyaToken, { httpOnly: true, sameSite: 'Strict', path, maxAge: OMUR_SANIYE })
    return dosyaToken
  }
  /** The tokens of a session. The phone shell puts the one for files into their addresses: no cookie goes there. */
  const oturumAc = async (c: Context, kullanici: KullaniciKaydi) => ({
    token: await belirtecVer(kullanici),
    dosyaToken: await cerezVer(c, kullanici),
  })

  /** Lets only signed-in users through, and tells the routes who is asking in which role. */
  const girisGerekli: MiddlewareHandler<Ortam> = async (c, next) => {
    const baslik = /^Bearer (.+)$/.exec(c.req.header('Authorization') ?? '')?.[1]
    const cerez = getCookie(c, DOSYA_CEREZI)
    const dosyaIcin = !!c.get('dosya')
    const token = baslik ?? (dosyaIcin ? (c.req.query('token') ?? cerez) : undefined)
    const kullanici = (await kullaniciBul(token, dosyaIcin)) ?? reddet(401, 'Oturum açmanız gerekiyor')
    // A session that began with a link has no cookie yet, or the last user's.
    if (!dosyaIcin && (await kullaniciBul(cerez, true)) !== kullanici) await cerezVer(c, kullanici)
    c.set('kullanici', kullanici)
    c.set('rol', bul(depo.roller, kullanici.aktifRolId)!.ad)
    c.set('subeIdler', calistigiSubeler(depo, kullanici))
    await next()
  }
  return { belirtecVer, girisGerekli, oturumAc, kullaniciBul }
}
export type Kimlik = ReturnType<typeof kimlikKur>

/** A doctor as the client's choices list them. */
export const doktorYaniti = ({ id, ad, soyad, adSoyad, uzmanlik }: DoktorKaydi): Doktor => ({
  id,
  ad,
  soyad,
  adSoyad,
  uzmanlik,
})

/** A branch as its users' records carry it: without what only the administration keeps. */
const subeYaniti = ({ id, ad, rumuz, tip, ayarlar, ortoSube, ucretBelirler, deleted }: SubeKaydi): Sube => ({
  id,
  ad,
  rumuz,
  tip,
  ayarlar,
  ortoSube,
  ucretBelirler,
  deleted,
})

/** The user record as the client holds it. */
export function kullaniciYaniti(depo: Depo, k: KullaniciKaydi): Kullanici {
  const rol = bul(depo.roller, k.aktifRolId)
  const hekim = bul(depo.doktorlar, k.aktifHekimId)
  const kendi = bul(depo.doktorlar, k.doktorId)
  const lab = depo.labSubeler.filter((l) => k.labSubeIdler.includes(l.id)).map(({ id, ad }) => ({ id, ad }))
  const subeIdler = calistigiSubeler(depo, k)
  const subeList = depo.subeler.filter((s) => subeIdler.includes(s.id)).map(subeYaniti)
  return {
    id: k.id,
    name: k.name,
    lastName: k.lastName,
    phone: k.phone,
    role: rol && { id: rol.id, ad: rol.ad },
    subeList,
    aktifSube: subeList.find((s) => s.id === k.aktifSubeId) ?? null,
    aktifHekim: hekim
      ? { id: hekim.id, name: hekim.ad, lastName: hekim.soyad, adSoyad: hekim.adSoyad, uzmanlik: hekim.uzmanlik }
      : null,
    hekimDoktorList: depo.doktorlar.filter((d) => k.hekimIdler.includes(d.id)).map(doktorYaniti),
    eskiSubeList: depo.subeler.filter((s) => kendi?.eskiSubeIdler?.includes(s.id)).map(({ id, ad }) => ({ id, ad })),
    doktor: kendi ? { id: kendi.id, ad: kendi.ad, soyad: kendi.soyad } : null,
    labSube: lab.length === 1 ? lab[0] : null,
    labSubeList: lab,
  }
}

/** Refuses users who don't work in the branch. */
export function subeGerekli(c: Baglam, subeId: number | null): number {
  if (subeId == null) return reddet(400, 'Şube seçilmedi')
  return c.get('subeIdler').includes(subeId) ? subeId : reddet(403, 'Bu şube için yetkiniz yok')
}
/** The branches that a request names, one as `subeId` or several as `subeIds`; the user must work in each of them. */
export function subelerGerekli(c: Baglam, { subeId, subeIds }: Govde): number[] {
  const idler = subeIds == null ? [rakam(subeId)] : idListesi(subeIds)
  return idler.length ? idler.map((id) => subeGerekli(c, id)) : reddet(400, 'Şube seçilmedi')
}
/** Refuses roles that fail the test. */
export function rolGerekli(c: Baglam, uygun: (rol: RolAdi) => boolean): void {
  if (!uygun(c.get('rol'))) reddet(403, 'Bu işlem için yetkiniz yok')
}
export const tamAd = (k: KullaniciKaydi) => `${k.name} ${k.lastName}`

/** The name of the user whom a record names by id. */
export function kullaniciAdi(depo: Depo, id: number | null): string {
  const kullanici = bul(depo.kullanicilar, id)
  return kullanici ? tamAd(kullanici) : ''
}
