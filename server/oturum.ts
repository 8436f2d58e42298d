/*
 * Handles sign-in and what signed-in users do with their own account. The routes come back as two
 * apps: acik works without a session, while the handlers of oturumlu read the user from the
 * context, so it must be set there before they run. Changes of role, doctor, profile and password
 * are written straight into that user object, after the checks have passed.
 */
import { Hono } from 'hono'
import { panelYolu } from '../src/shared/oturum/roller'
import { ayniHesapAdi, type KullaniciKaydi } from './cekirdek'
import { govdeOku, metin, rakam, yolId } from './girdi'
import { reddet } from './hata'
import { kullaniciYaniti, type Baglam, type Kimlik, type Ortam } from './kimlik'
import { parolaDogru, parolaOzetle } from './parola'
import type { Depo } from './store'
import { bul } from './tablo'

/** Sign-in, the signed-in user's record, role switch and profile. */
export function oturumRoutes(depo: Depo, kimlik: Kimlik) {
  const acik = new Hono<Ortam>()
  acik.post('/api/auth/signin', async (c) => {
    const govde = await govdeOku(c)
    const ad = metin(govde.username, 100)
    // A deleted account is passed over here and so ends like an unknown name.
    const kullanici = depo.kullanicilar.find((k) => ayniHesapAdi(k.kullaniciAdi, ad) && !k.silindi)
    const parola = typeof govde.password === 'string' ? govde.password : ''
    // An unknown name takes as long as a wrong password.
    const dogru = parolaDogru(parola, kullanici?.parolaOzeti ?? BOS_OZET)
    // Both tests are needed: for an unknown name an empty password matches BOS_OZET, so dogru
    // alone would let it through.
    if (!kullanici || !dogru) return reddet(401, 'Kullanıcı adı veya parola hatalı')
    // Stands after the password check, so the block message is told only to someone who knows the
    // password.
    if (kullanici.blocked) return c.json({ blockMessage: kullanici.blockMessage }, 403)
    return c.json({ ...(await kimlik.oturumAc(c, kullanici)), user: kullaniciYaniti(depo, kullanici) })
  })

  const oturumlu = new Hono<Ortam>()
  const ben = (c: Baglam) => c.json(kullaniciYaniti(depo, c.get('kullanici')))
  for (const alan of ['v2/klinik', 'v2/lab', 'v2/htb', 'crm']) oturumlu.post(`/api/${alan}/me`, ben)

  oturumlu.post('/api/v2/klinik/me/aktif-hekim/:id', (c) => {
    const k = c.get('kullanici')
    const id = yolId(c)
    // The doctor must be among the user's own hekimIdler before becoming the active one.
    if (!k.hekimIdler.includes(id)) reddet(403, 'Bu hekim için yetkiniz yok')
    k.aktifHekimId = id
    return c.json({})
  })

  oturumlu.post('/api/v2/session/roller', (c) => {
    const k = c.get('kullanici')
    const roller = depo.roller
      .filter((r) => k.rolIdler.includes(r.id))
      .map(({ id, ad, etiket }) => ({ id, ad, etiket, aktif: id === k.aktifRolId }))
    // If the active role is not among the user's roles, the label is empty and JSON leaves out
    // aktifRol and aktifRolId.
    const aktif = roller.find((r) => r.aktif)
    return c.json({
      roller,
      etiket: aktif?.etiket ?? '',
      aktifRol: aktif?.ad,
      aktifRolId: aktif?.id,
      panelYolu: panelYolu(aktif?.ad ?? ''),
    })
  })
  oturumlu.post('/api/v2/session/rol-degistir', async (c) => {
    const k = c.get('kullanici')
    const id = rakam((await govdeOku(c)).roleId)
    // A role that doesn't exist and one the user doesn't hold get the same 403.
    const rol = depo.roller.find((r) => r.id === id && k.rolIdler.includes(r.id)) ?? reddet(403, 'Bu rol sizde yok')
    k.aktifRolId = rol.id
    return c.json({ aktifRolId: rol.id, aktifRol: rol.ad, panelYolu: panelYolu(rol.ad) })
  })

  // Names its fields one by one, which keeps parolaOzeti out of the answer.
  const profil = (k: KullaniciKaydi) => ({
    id: k.id,
    email: k.kullaniciAdi,
    name: k.name,
    lastName: k.lastName,
    phone: k.phone,
    address: k.address,
    roleAd: bul(depo.roller, k.aktifRolId)?.ad ?? '',
  })
  oturumlu.get('/api/v2/profile/me', (c) => c.json(profil(c.get('kullanici'))))
  oturumlu.post('/api/v2/profile/guncelle', async (c) => {
    const govde = await govdeOku(c)
    const k = c.get('kullanici')
    const name = metin(govde.name, 64)
    const lastName = metin(govde.lastName, 64)
    // Checked before Object.assign, so a refused request changes nothing.
    if (!name || !lastName) reddet(400, 'Ad ve soyad zorunlu')
    Object.assign(k, { name, lastName, phone: metin(govde.phone, 20), address: metin(govde.address, 255) })
    return c.json(profil(k))
  })
  oturumlu.post('/api/v2/profile/sifre', async (c) => {
    const govde = await govdeOku(c)
    const k = c.get('kullanici')
    // Passwords are compared as sent, without metin; anything but a string counts as empty.
    const eski = typeof govde.varolanParola === 'string' ? govde.varolanParola : ''
    const yeni = typeof govde.yeniParola === 'string' ? govde.yeniParola : ''
    if (!parolaDogru(eski, k.parolaOzeti)) reddet(400, 'Varolan parola hatalı')
    // Three characters are refused, four pass.
    if (yeni.length < 4) reddet(400, 'Yeni parola en az 4 karakter olmalı')
    k.parolaOzeti = parolaOzetle(yeni)
    return c.json({})
  })
  return { acik, oturumlu }
}
/**
 * Computed once when the module loads. It may stand below its use because the sign-in handler
 * reads it only when a request arrives.
 */
const BOS_OZET = parolaOzetle('')
