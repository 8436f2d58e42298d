/*
 * Administers branches, their categories and the on or off settings that branches carry. A branch
 * refers to its category by code and keeps its setting values in an object keyed by the setting's
 * name, so renaming either one has to be carried through all branches. Deletion of a branch first
 * looks for records that still name it, while its prices and snapshots go with it. Input is
 * checked in helpers before records are changed, with the record being edited passed along so that
 * it doesn't clash with itself.
 */
import { Hono } from 'hono'
import { sistemAyariMi } from '../../src/admin/sube/ayar'
import type { AdminSubeKaydi, SubeAyar } from '../../src/admin/sube/types'
import { sirala } from '../../src/shared/liste/liste'
import { buyukHarf } from '../../src/shared/metin'
import type { SubeKaydi } from '../cekirdek'
import { alanOku, govdeOku, metin, rakam, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Baglam, Ortam } from '../kimlik'
import { GRUP_KODLARI } from '../management/yetki'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { olcu } from './doktor'

/** Go with the branch: its prices, and the monthly figures that are taken of every branch. */
const ONUNLA_GIDENLER = ['subeUcretler', 'aylikSnapshotlar']
/** Anything else that names the branch would be left without one. */
const izlenir = (depo: Depo, subeId: number) =>
  Object.entries(depo).some(
    ([tablo, kayitlar]) =>
      !ONUNLA_GIDENLER.includes(tablo) &&
      Array.isArray(kayitlar) &&
      (kayitlar as object[]).some((kayit) =>
        Object.entries(kayit).some(
          ([alan, deger]) =>
            /^(?!lab).*sube(Id|Idler)$/i.test(alan) &&
            (Array.isArray(deger) ? deger.includes(subeId) : deger === subeId),
        ),
      ),
  )

/** The branches, their categories and their settings. */
export function subeRoutes(depo: Depo) {
  const app = new Hono<Ortam>().basePath('/api/v2/admin')
  const subeGerekli = (id: number) => gerekli(depo.subeler, id, 'Şube bulunamadı')

  function yanit(s: SubeKaydi): AdminSubeKaydi {
    // Blocked accounts are listed and counted, deleted ones are not. The same count later decides
    // whether the branch may be deleted.
    const kullanicilar = depo.kullanicilar
      .filter((k) => !k.silindi && k.subeIdler.includes(s.id))
      .map((k) => ({
        id: k.id,
        ad: k.name,
        soyad: k.lastName,
        blocked: k.blocked ? (1 as const) : (0 as const),
        rol: bul(depo.roller, k.aktifRolId)?.ad ?? '',
      }))
    const { id, ad, rumuz, adres, il, subeKategori, telefon, mudurTelefon, tip, indirimOrani, primAltLimit } = s
    return {
      id,
      ad,
      rumuz,
      adres,
      il,
      subeKategori,
      telefon,
      mudurTelefon,
      tip,
      indirimOrani,
      primAltLimit,
      ortoSube: s.ortoSube ? 1 : 0,
      ayarlar: s.ayarlar as Record<string, string>,
      kullaniciSayisi: kullanicilar.length,
      kullanicilar,
    }
  }
  // Without eski, as on creation, the new names are compared with all branches not marked as
  // deleted.
  function subeAlanlari(govde: Govde, eski?: SubeKaydi) {
    const [ad, rumuz] = [metin(govde.ad, 100), metin(govde.rumuz, 20)]
    if (!ad || !rumuz) reddet(400, 'Şube adı ve rumuz zorunlu.')
    // Lists show the one or the other.
    const digerleri = depo.subeler.filter((s) => s !== eski && !s.deleted)
    // Both sides are put in capitals, so names that differ only in case clash.
    if (digerleri.some((s) => buyukHarf(s.ad) === buyukHarf(ad))) reddet(409, 'Bu adda bir şube var.')
    if (digerleri.some((s) => buyukHarf(s.rumuz) === buyukHarf(rumuz))) reddet(409, 'Bu rumuz başka bir şubenin.')
    // An empty category is accepted; only a code that is given and differs from the present one
    // has to exist.
    const subeKategori = metin(govde.subeKategori, 50)
    // A code whose category was deleted stays until somebody chooses another.
    if (
      subeKategori &&
      subeKategori !== eski?.subeKategori &&
      !depo.subeKategoriler.some((k) => k.kod === subeKategori)
    )
      reddet(400, 'Şube kategorisi bulunamadı')
    const tip = metin(govde.tip)
    return {
      ad,
      rumuz,
      subeKategori,
      il: metin(govde.il, 50),
      adres: metin(govde.adres, 500),
      telefon: metin(govde.telefon, 30),
      mudurTelefon: metin(govde.mudurTelefon, 30),
      tip: tip === '1' || tip === '2' ? tip : reddet(400, 'Şube tipi seçiniz.'),
      indirimOrani: olcu(govde.indirimOrani, 'İndirim oranı', 100),
      primAltLimit: olcu(govde.primAltLimit, 'Prim alt limiti', 1e9),
      ortoSube: rakam(govde.ortoSube) === 1,
    } satisfies Partial<SubeKaydi>
  }

  app.get('/sube/list', (c) => c.json(depo.subeler.filter((s) => !s.deleted).map(yanit)))
  app.post('/sube/ekle', async (c) => {
    const alanlar = subeAlanlari(await govdeOku(c))
    // A new branch has no setting values until they are filled in through the settings routes
    // below.
    depo.subeler.push({ ...alanlar, id: depo.yeniId(), ayarlar: {} })
    return c.json({})
  })
  app.post('/sube/:id{[0-9]+}/guncelle', async (c) => {
    const sube = subeGerekli(yolId(c))
    // The fields are complete before the first one is assigned, so a refusal can't leave a branch
    // half changed.
    Object.assign(sube, subeAlanlari(await govdeOku(c), sube))
    return c.json({})
  })
  app.post('/sube/:id{[0-9]+}/sil', (c) => {
    const sube = subeGerekli(yolId(c))
    // Asked first for the sake of the message: izlenir would find these accounts too, through
    // their subeIdler, but answer less precisely.
    if (yanit(sube).kullaniciSayisi) reddet(409, 'Bu şubede yetkili kullanıcılar var; önce onları başka şubeye alın.')
    // izlenir goes by field names: in each row of each table it looks at fields ending in subeId
    // or subeIdler, in whatever case, unless they begin with lab. So aktifSubeId and eskiSubeIdler
    // hold a branch back and labSubeId doesn't. A new table is covered without a change here if
    // its field follows that naming at the top level of the row.
    if (izlenir(depo, sube.id)) reddet(409, 'Bu şubenin hasta, hekim veya para kayıtları var; silinemez.')
    depo.subeler = depo.subeler.filter((s) => s !== sube)
    // The tables cleaned here have to match ONUNLA_GIDENLER. One named there but not cleaned would
    // keep rows of a branch that is gone.
    depo.subeUcretler = depo.subeUcretler.filter((u) => u.subeId !== sube.id)
    depo.aylikSnapshotlar = depo.aylikSnapshotlar.filter((a) => a.subeId !== sube.id)
    return c.json({})
  })

  const kategoriGerekli = (c: Baglam) => gerekli(depo.subeKategoriler, yolId(c), 'Kategori bulunamadı')
  function kategoriAlanlari(govde: Govde, id?: number) {
    const [kod, ad] = [metin(govde.kod, 50), metin(govde.ad, 100)]
    if (!kod || !ad) reddet(400, 'Kod ve Ad zorunlu.')
    // Codes must be unique because branches store the code and not the category's id. They are
    // compared exactly, so case matters.
    if (depo.subeKategoriler.some((k) => k.id !== id && k.kod === kod)) reddet(409, 'Bu kodda bir kategori var.')
    return { kod, ad, sira: rakam(govde.sira) }
  }
  app.get('/sube/kategori/list', (c) => c.json(sirala(depo.subeKategoriler, (k) => k.sira)))
  app.post('/sube/kategori/ekle', async (c) => {
    depo.subeKategoriler.push({ ...kategoriAlanlari(await govdeOku(c)), id: depo.yeniId() })
    return c.json({})
  })
  app.post('/sube/kategori/:id/guncelle', async (c) => {
    const kategori = kategoriGerekli(c)
    // Remembered before Object.assign replaces it, since the loop below needs the old code to find
    // the branches.
    const eskiKod = kategori.kod
    const yeni = kategoriAlanlari(await govdeOku(c), kategori.id)
    // Such a code can't change, but name and position can, as long as the form sends the code as
    // it was.
    if (yeni.kod !== eskiKod && GRUP_KODLARI.includes(eskiKod))
      reddet(400, 'Yönetim ekranlarının şube grupları bu koda bağlı; yalnızca adı ve sırası değişebilir.')
    Object.assign(kategori, yeni)
    // The branches stay in their category.
    for (const s of depo.subeler) if (s.subeKategori === eskiKod) s.subeKategori = yeni.kod
    return c.json({})
  })
  app.post('/sube/kategori/:id/sil', (c) => {
    const kategori = kategoriGerekli(c)
    if (depo.subeler.some((s) => s.subeKategori === kategori.kod)) reddet(409, 'Kullanılan kategori silinemez.')
    depo.subeKategoriler = depo.subeKategoriler.filter((k) => k !== kategori)
    return c.json({})
  })

  const tanimGerekli = (c: Baglam) => gerekli(depo.ayarTanimlari, yolId(c), 'Ayar tanımı bulunamadı')
  async function tanimAdi(c: Baglam, id?: number) {
    const ad = metin((await govdeOku(c)).ad, 50)
    // Begins with a letter: 'sms_2' passes, while '2_sms', 'Sms' and an empty name are refused.
    if (!/^[a-z][a-z0-9_]*$/.test(ad)) reddet(400, 'Ayar adı küçük harf, rakam ve alt çizgiden oluşmalı.')
    if (depo.ayarTanimlari.some((t) => t.id !== id && t.ad === ad)) reddet(409, 'Bu adda bir ayar var.')
    return ad
  }
  app.get('/ayar/list', (c) => c.json(depo.ayarTanimlari))
  app.post('/ayar/ekle', async (c) => {
    depo.ayarTanimlari.push({ ad: await tanimAdi(c), id: depo.yeniId() })
    return c.json({})
  })
  app.post('/ayar/:id{[0-9]+}/guncelle', async (c) => {
    const tanim = tanimGerekli(c)
    const ad = await tanimAdi(c, tanim.id)
    // Has to come before the loop. With an unchanged name, the loop would copy each value onto
    // itself and then delete it.
    if (ad === tanim.ad) return c.json({})
    if (sistemAyariMi(tanim.ad)) reddet(400, 'Sistem ayarının adı değiştirilemez.')
    for (const { ayarlar } of depo.subeler) {
      // Moves the value only where there is one, so a branch that never had the setting doesn't
      // gain an undefined entry under the new name.
      if (tanim.ad in ayarlar) ayarlar[ad] = ayarlar[tanim.ad]
      delete ayarlar[tanim.ad]
    }
    tanim.ad = ad
    return c.json({})
  })
  app.post('/ayar/:id{[0-9]+}/sil', (c) => {
    const tanim = tanimGerekli(c)
    if (sistemAyariMi(tanim.ad)) reddet(400, 'Sistem ayarı silinemez.')
    // The values go along with the definition; left behind, they would come back to life if a
    // setting of the same name were added later.
    for (const { ayarlar } of depo.subeler) delete ayarlar[tanim.ad]
    depo.ayarTanimlari = depo.ayarTanimlari.filter((t) => t !== tanim)
    return c.json({})
  })

  /** A branch's value of a setting is stored with the branch; its id names both. */
  const CARPAN = 1e6
  // Here the id is the branch's own, not the combined one that the update route takes.
  app.post('/ayar/sube-ayar/fill/:id', (c) => {
    const { ayarlar } = subeGerekli(yolId(c))
    // Adds 'off' only where a value is missing, so settings already 'on' stay on and a repeated
    // call changes nothing.
    for (const { ad } of depo.ayarTanimlari) if (!Object.hasOwn(ayarlar, ad)) ayarlar[ad] = 'off'
    return c.json({})
  })
  app.get('/ayar/sube-ayar/:id', (c) => {
    const { id, ayarlar } = subeGerekli(yolId(c))
    return c.json(
      depo.ayarTanimlari.flatMap((t): SubeAyar[] => {
        // A setting without a value at this branch is left out of the list until it has been
        // filled.
        const deger = ayarlar[t.ad]
        return deger === undefined ? [] : [{ id: id * CARPAN + t.id, ayarAd: t.ad, deger }]
      }),
    )
  })
  app.post('/ayar/sube-ayar/:id/guncelle', async (c) => {
    const id = yolId(c)
    // Undoes the combination made for the list: branch 12 and setting 34 give 12000034, which
    // divides back into 12 with a remainder of 34. This holds only while setting ids stay below
    // CARPAN.
    const { ayarlar } = subeGerekli(Math.floor(id / CARPAN))
    const tanim = gerekli(depo.ayarTanimlari, id % CARPAN, 'Ayar tanımı bulunamadı')
    const deger = await alanOku(c, 'deger')
    // The refusal comes before the assignment, so an invalid value leaves the old one in place.
    ayarlar[tanim.ad] =
      deger === 'on' || deger === 'off' ? deger : reddet(400, 'Ayar yalnızca açık veya kapalı olabilir.')
    return c.json({})
  })
  return app
}
