/*
 * Manages user accounts for administrators, from creation and password to roles, branches,
 * blocking, deletion and the doctors an account works for. Each handler finds its records, checks
 * the request body and only then changes the shared store in place. Accounts are looked up through
 * hesapBul, which passes over deleted ones, while changes to roles, block or deletion go through
 * yetkiYaz so that a change in the call centre's team is noticed. A doctor's account points to its
 * doctor record by doktorId, and other accounts name that doctor in hekimIdler by the same doctor
 * id, not by the account's id.
 */
import { Hono } from 'hono'
import { doktorRoluMu } from '../../src/admin/kullanici/hesap'
import type { Hesap, SorumluHekim } from '../../src/admin/kullanici/types'
import { sirala } from '../../src/shared/liste/liste'
import { ayniHesapAdi, temsilciler, type KullaniciKaydi } from '../cekirdek'
import { odenecekKisi, yeniAnlasma } from '../clinic/gider'
import { ekipDegisti } from '../crm/adayKaydi'
import { govdeOku, idListesi, metin, rakam, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import { tamAd, type Baglam, type Ortam } from '../kimlik'
import { parolaOzetle } from '../parola'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { ucretAlanlari } from './doktor'
import { hakedisYontemiOku } from './giderTur'

/** It comes as typed, whatever the field is called, and is kept as a hash only. */
function parolaOku({ passHash }: Govde): string {
  // Only strings are taken: 'abcd' passes, while 'abc' and the number 12345 are both refused.
  return typeof passHash === 'string' && passHash.length >= 4 ? passHash : reddet(400, 'Şifre en az 4 karakter olmalı.')
}
const VARSAYILAN_BLOK = 'Yönetici tarafından bloklandı.'

/** User accounts: who may sign in, in which roles, at which branches and for which doctors. */
export function kullaniciRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // Deletion merely sets silindi and leaves the row in depo.kullanicilar, so lookups of live
  // accounts start from here. It is a function because the list has to be filtered afresh after
  // each change.
  const hesaplar = () => depo.kullanicilar.filter((k) => !k.silindi)
  const rolAdi = (k: KullaniciKaydi) => bul(depo.roller, k.aktifRolId)?.ad ?? ''
  function hesapBul(id: number | null): KullaniciKaydi {
    // A null id equals no account's id and ends in the same 404 as an unknown one.
    return hesaplar().find((k) => k.id === id) ?? reddet(404, 'Kullanıcı bulunamadı')
  }
  const hesapGerekli = (c: Baglam) => hesapBul(yolId(c))
  /** Whoever locks the own account out may be the last who could let anybody in. */
  function baskasi(c: Baglam, islem: string): KullaniciKaydi {
    const k = hesapGerekli(c)
    // Compared by reference, so the context has to hold the store's own record and not a copy of
    // it.
    return k === c.get('kullanici') ? reddet(409, `Kendi hesabınızı ${islem}.`) : k
  }
  /** What decides whether somebody is one of the call centre's agents. */
  function yetkiYaz(k: KullaniciKaydi, alanlar: Partial<KullaniciKaydi>) {
    // Membership is read before the write and once more after it; read only afterwards, both
    // answers would agree and ekipDegisti would not be called. Its last argument is the old state,
    // so true means that the account has just left the team.
    const temsilciydi = temsilciler(depo).includes(k)
    Object.assign(k, alanlar)
    if (temsilciydi !== temsilciler(depo).includes(k)) ekipDegisti(depo, k.id, temsilciydi)
  }
  const rolBul = (uygun: (rol: Depo['roller'][number]) => boolean) =>
    depo.roller.find(uygun) ?? reddet(400, 'Rol bulunamadı')

  const hekimYaniti = (k: KullaniciKaydi): SorumluHekim => ({
    id: k.id,
    name: k.name,
    lastName: k.lastName,
    roleAd: rolAdi(k),
  })
  // Translates doctor ids into the accounts that carry them. A doctor without a live account
  // simply drops out of the result.
  const hekimleri = (k: KullaniciKaydi) =>
    k.hekimIdler.length ? hesaplar().filter((h) => h.doktorId !== null && k.hekimIdler.includes(h.doktorId)) : []
  // Fields are picked one by one, which keeps parolaOzeti out of the answer; a spread of the
  // record would send it along.
  function yanit(k: KullaniciKaydi): Hesap {
    return {
      id: k.id,
      name: k.name,
      lastName: k.lastName,
      email: k.kullaniciAdi,
      phone: k.phone,
      bolge: k.bolge,
      roleAd: rolAdi(k),
      roller: depo.roller
        .filter((r) => k.rolIdler.includes(r.id))
        .map(({ id, ad, etiket }) => ({ id, ad: ad as string, etiket })),
      subeler: depo.subeler.filter((s) => k.subeIdler.includes(s.id)).map(({ id, ad }) => ({ id, ad })),
      aktifSubeId: k.aktifSubeId,
      blocked: k.blocked ? 1 : 0,
      blockMessage: k.blockMessage,
      isDijitalUser: k.isDijital ? 1 : 0,
      hekimler: hekimleri(k).map(({ id, name, lastName }) => ({ id, name, lastName })),
    }
  }

  function kisiAlanlari(govde: Govde, id?: number) {
    const name = metin(govde.name, 64)
    const lastName = metin(govde.lastName, 64)
    const kullaniciAdi = metin(govde.email, 100)
    if (!name || !lastName || !kullaniciAdi) reddet(400, 'Ad, soyad ve email zorunlu.')
    // An update passes its own id, so an account doesn't clash with itself; on creation id is
    // undefined and a match with whichever live account refuses. The name of a deleted account can
    // be used again.
    if (hesaplar().some((k) => ayniHesapAdi(k.kullaniciAdi, kullaniciAdi) && k.id !== id))
      reddet(409, 'Bu email ile kayıtlı bir kullanıcı var.')
    const isDijital = rakam(govde.isDijitalUser) === 1
    return { name, lastName, kullaniciAdi, phone: metin(govde.phone, 30), bolge: metin(govde.bolge, 64), isDijital }
  }
  /** What a doctor's account brings with it. Everything is checked before the first record is written. */
  function doktorKayitlari(govde: Govde, { name, lastName }: { name: string; lastName: string }, subeId: number) {
    // The id is drawn here because the agreement, the doctor record, the payee and finally the
    // account must all carry the same one.
    const doktorId = depo.yeniId()
    const adSoyad = `${name} ${lastName}`
    const anlasma = yeniAnlasma(doktorId, {
      ...ucretAlanlari({
        ciroYuzde: govde.doktorCiroYuzde,
        implantBirimFiyat: govde.doktorImplantBirimFiyat,
        ortodontiYuzde: govde.doktorOrtodontiYuzde,
      }),
    })
    const uzmanlik = metin(govde.doktorUzmanlik, 100)
    const hakedisYontemi = hakedisYontemiOku(govde.doktorHakedisYontemi)
    // The writes wait in a function that the caller runs last, so a refused fee or payment method
    // leaves no half-made doctor behind.
    return () => {
      depo.doktorlar.push({
        id: doktorId,
        ad: name,
        soyad: lastName,
        adSoyad,
        uzmanlik,
        subeIdler: [subeId],
        ortoHekim: false,
        aktif: true,
      })
      depo.hekimAnlasmalari.push(anlasma)
      odenecekKisi(depo, adSoyad, [subeId], { doktorId, hakedisYontemi })
      return doktorId
    }
  }

  app.get('/api/v2/admin/user/list', (c) => c.json(hesaplar().map(yanit)))
  app.post('/api/v2/admin/user/ekle', async (c) => {
    const govde = await govdeOku(c)
    const kisi = kisiAlanlari(govde)
    const rol = rolBul((r) => r.ad === govde.roleAd)
    const parola = parolaOku(govde)
    const [subeId, labSubeId] = [rakam(govde.subeId), rakam(govde.labSubeId)]
    if (subeId !== null && !depo.subeler.some((s) => s.id === subeId && !s.deleted)) reddet(400, 'Şube bulunamadı')
    if (labSubeId !== null && !depo.labSubeler.some((l) => l.id === labSubeId)) reddet(400, 'Laboratuvar bulunamadı')
    const doktorYaz = doktorRoluMu(rol.ad)
      ? doktorKayitlari(govde, kisi, subeId ?? reddet(400, 'Doktor için klinik şubesi zorunlu.'))
      : () => null
    // Hashed before doktorYaz runs, so that an error here can't leave a doctor without an account.
    const parolaOzeti = parolaOzetle(parola)
    const doktorId = doktorYaz()
    // A doctor starts out as their own active doctor: with doktorId 7, aktifHekimId is 7 as well,
    // although hekimIdler stays empty.
    depo.kullanicilar.push({
      ...kisi,
      id: depo.yeniId(),
      parolaOzeti,
      address: '',
      rolIdler: [rol.id],
      aktifRolId: rol.id,
      subeIdler: subeId === null ? [] : [subeId],
      aktifSubeId: subeId,
      labSubeIdler: labSubeId === null ? [] : [labSubeId],
      doktorId,
      aktifHekimId: doktorId,
      hekimIdler: [],
      blocked: false,
      blockMessage: '',
      silindi: false,
    })
    return c.json({})
  })
  app.post('/api/v2/admin/user/:id/guncelle', async (c) => {
    const k = hesapGerekli(c)
    // The body is read and checked in full before Object.assign gets to write, so a refusal leaves
    // the account as it was.
    Object.assign(k, kisiAlanlari(await govdeOku(c), k.id))
    return c.json({})
  })
  app.post('/api/v2/admin/user/:id/sifre', async (c) => {
    const k = hesapGerekli(c)
    k.parolaOzeti = parolaOzetle(parolaOku(await govdeOku(c)))
    return c.json({})
  })
  app.post('/api/v2/admin/user/:id/sil', (c) => {
    const k = baskasi(c, 'silemezsiniz')
    // Taken out first, because yetkiYaz below sets the field to null.
    const { doktorId } = k
    // Nobody can work for a doctor who no longer has an account.
    if (doktorId !== null) depo.kullanicilar.forEach((baska) => hekimBirak(baska, doktorId))
    // The row remains, so its references are emptied. The checks before a role, a laboratory or a
    // branch is deleted also look through deleted accounts, and would otherwise still find this
    // one.
    yetkiYaz(k, {
      silindi: true,
      rolIdler: [],
      subeIdler: [],
      aktifSubeId: null,
      labSubeIdler: [],
      doktorId: null,
      hekimIdler: [],
      aktifHekimId: null,
    })
    return c.json({})
  })

  app.post('/api/v2/admin/user/:id/rol', async (c) => {
    const k = hesapGerekli(c)
    const { roleAd } = await govdeOku(c)
    const { id } = rolBul((r) => r.ad === roleAd)
    // Switches the active role and keeps the earlier ones. With roles [3], choosing 5 gives [3,
    // 5]; the Set stops a second 5 when it is chosen again.
    yetkiYaz(k, { aktifRolId: id, rolIdler: [...new Set([...k.rolIdler, id])] })
    return c.json(yanit(k))
  })
  app.post('/api/v2/admin/user/:id/rol-ekle', async (c) => {
    const k = hesapGerekli(c)
    const roleId = rakam((await govdeOku(c)).roleId)
    const { id } = rolBul((r) => r.id === roleId)
    // Adds a role without making it the active one.
    yetkiYaz(k, { rolIdler: [...new Set([...k.rolIdler, id])] })
    return c.json(yanit(k))
  })
  app.post('/api/v2/admin/user/:id/rol-sil', async (c) => {
    const k = hesapGerekli(c)
    const roleId = rakam((await govdeOku(c)).roleId)
    // The active role has to stay among rolIdler, which is why it can't be taken away here. A role
    // that the account doesn't hold leaves the list unchanged.
    if (roleId === k.aktifRolId) reddet(409, 'Kullanıcının aktif rolü geri alınamaz; önce başka bir role geçirin.')
    yetkiYaz(k, { rolIdler: k.rolIdler.filter((id) => id !== roleId) })
    return c.json(yanit(k))
  })

  app.post('/api/v2/admin/user/:id/block', async (c) => {
    const k = baskasi(c, 'bloklayamazsınız')
    const blockMessage = metin((await govdeOku(c)).mesaj, 500) || VARSAYILAN_BLOK
    yetkiYaz(k, { blocked: true, blockMessage })
    return c.json({})
  })
  app.post('/api/v2/admin/user/:id/unblock', (c) => {
    // Only the flag is lifted; blockMessage keeps the text of the last block.
    yetkiYaz(hesapGerekli(c), { blocked: false })
    return c.json({})
  })

  app.post('/api/v2/admin/user/:id/subeler', async (c) => {
    const k = hesapGerekli(c)
    const govde = await govdeOku(c)
    const subeIdler = idListesi(govde.subeIds)
    const aktifSubeId = rakam(govde.aktifSubeId)
    if (!subeIdler.every((id) => depo.subeler.some((s) => s.id === id))) reddet(400, 'Şube bulunamadı')
    // An empty list passes the check above, but then the active branch has to be null.
    if (aktifSubeId !== null && !subeIdler.includes(aktifSubeId)) reddet(400, 'Aktif şube seçilen şubelerden olmalı.')
    Object.assign(k, { subeIdler, aktifSubeId })
    // A doctor is offered where the account works.
    const doktor = bul(depo.doktorlar, k.doktorId)
    if (!doktor) return c.json({})
    // Branches the doctor has left are remembered in eskiSubeIdler. With old [3], current [1, 2]
    // and a new choice of [2, 3], the union is 3, 1, 2; old becomes [1] and current [2, 3], so a
    // branch is never in both lists.
    const hepsi = new Set([...(doktor.eskiSubeIdler ?? []), ...doktor.subeIdler])
    doktor.eskiSubeIdler = [...hepsi].filter((id) => !subeIdler.includes(id))
    // A copy, so that the account and the doctor don't share one array.
    doktor.subeIdler = [...subeIdler]
    return c.json({})
  })

  function hekimBirak(k: KullaniciKaydi, doktorId: number) {
    k.hekimIdler = k.hekimIdler.filter((id) => id !== doktorId)
    // Doctors who have themselves as active doctor keep it, since that choice comes from their own
    // doktorId and not from hekimIdler.
    if (k.aktifHekimId === doktorId && k.doktorId !== doktorId) k.aktifHekimId = null
  }
  // The request names the doctor by account id, as hekimYaniti hands it out, and the result is the
  // doctor id that hekimIdler stores.
  const hekimOku = async (c: Baglam) =>
    hesapBul(rakam((await govdeOku(c)).hekimId)).doktorId ?? reddet(400, 'Bu kullanıcının doktor kaydı yok.')
  app.get('/api/v2/admin/user/:id/hekimler', (c) => {
    const k = hesapGerekli(c)
    const atanmis = hekimleri(k)
    const pasifler = new Set(depo.doktorlar.filter((d) => !d.aktif).map((d) => d.id))
    // Blocked accounts and inactive doctors are not offered anew, yet those already assigned stay
    // in atanmis, where they can still be removed.
    const atanabilir = hesaplar().filter(
      (h) => h.doktorId !== null && h !== k && !h.blocked && !atanmis.includes(h) && !pasifler.has(h.doktorId),
    )
    return c.json({ atanmis: atanmis.map(hekimYaniti), atanabilir: sirala(atanabilir, tamAd).map(hekimYaniti) })
  })
  app.post('/api/v2/admin/user/:id/hekim-ekle', async (c) => {
    const k = hesapGerekli(c)
    k.hekimIdler = [...new Set([...k.hekimIdler, await hekimOku(c)])]
    return c.json({})
  })
  app.post('/api/v2/admin/user/:id/hekim-sil', async (c) => {
    const k = hesapGerekli(c)
    hekimBirak(k, await hekimOku(c))
    return c.json({})
  })
  return app
}
