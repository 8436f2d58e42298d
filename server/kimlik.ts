import { randomBytes } from 'node:crypto'
import type { Context, MiddlewareHandler } from 'hono'
import { getCookie, setCookie } from 'hono/cookie'
import { sign, verify } from 'hono/jwt'
import type { RolAdi } from '../src/shared/roller'
import type { Doktor, Kullanici, Sube } from '../src/shared/types'
import { calistigiSubeler, girebilir, type DoktorKaydi, type KullaniciKaydi, type SubeKaydi } from './cekirdek'
import { idListesi, rakam, type Govde } from './girdi'
import { reddet } from './hata'
import type { Depo } from './store'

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
export const DOSYA_CEREZI = 'velmer_dosya'

/** Marks the address of a file that the browser fetches by itself (a link, an image) and so without the header. */
export const dosyaAdresi: MiddlewareHandler<Ortam> = async (c, next) => {
  c.set('dosya', true)
  await next()
}

export function kimlikKur(depo: Depo, anahtar = randomBytes(32).toString('hex')) {
  const belirtecVer = (kullanici: KullaniciKaydi) => {
    const iat = Math.floor(Date.now() / 1000)
    return sign({ sub: String(kullanici.id), iat, exp: iat + OMUR_SANIYE }, anahtar, 'HS256')
  }
  async function kullaniciBul(token: string | undefined) {
    if (!token) return undefined
    try {
      const { sub } = await verify(token, anahtar, 'HS256')
      return depo.kullanicilar.find((k) => String(k.id) === sub && girebilir(k))
    } catch {
      return undefined
    }
  }
  const cerezVer = (c: Context, token: string) =>
    setCookie(c, DOSYA_CEREZI, token, { httpOnly: true, sameSite: 'Strict', path: '/api', maxAge: OMUR_SANIYE })

  /** Lets only signed-in users through, and tells the routes who is asking in which role. */
  const girisGerekli: MiddlewareHandler<Ortam> = async (c, next) => {
    const baslik = /^Bearer (.+)$/.exec(c.req.header('Authorization') ?? '')?.[1]
    const cerez = getCookie(c, DOSYA_CEREZI)
    const token = baslik ?? (c.get('dosya') ? cerez : undefined)
    const kullanici = (await kullaniciBul(token)) ?? reddet(401, 'Oturum açmanız gerekiyor')
    // A session that began with a link has no cookie yet.
    if (baslik && baslik !== cerez) cerezVer(c, baslik)
    c.set('kullanici', kullanici)
    c.set('rol', depo.roller.find((r) => r.id === kullanici.aktifRolId)!.ad)
    await next()
  }
  return { belirtecVer, girisGerekli, cerezVer, kullaniciBul }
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
  ...{ id, ad, rumuz, tip, ayarlar, ortoSube, ucretBelirler, deleted },
    c.set('subeIdler', calistigiSubeler(depo, kullanici))
})

/** The user record as the client holds it. */
export function kullaniciYaniti(depo: Depo, k: KullaniciKaydi): Kullanici {
  const rol = depo.roller.find((r) => r.id === k.aktifRolId)
  const hekim = depo.doktorlar.find((d) => d.id === k.aktifHekimId)
  const kendi = depo.doktorlar.find((d) => d.id === k.doktorId)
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
  const kullanici = depo.kullanicilar.find((k) => k.id === id)
  return kullanici ? tamAd(kullanici) : ''
}
