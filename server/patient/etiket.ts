/*
 * Keeps the tags that `htbMi` roles put on patients. Tags and their links to patients are two
 * tables, and a link holds only ids, so a new name or colour shows on every patient at once.
 * `hastaEtiketleri` relies on each link finding its tag, which is why deleting a tag also removes
 * its links. Tag names are unique without regard to case.
 */
import { Hono } from 'hono'
import { ETIKET_AD_SINIRI, etiketRenkleri, type HastaEtiketi, type HtbEtiket } from '../../src/patient/etiket/htbEtiket'
import { kucukHarf } from '../../src/shared/metin'
import { htbMi } from '../../src/shared/oturum/roller'
import { govdeOku, idListesi, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { hastaGerekli, izinliHastalar } from './hasta'

/**
 * One tag on one patient. The position in the table is what keeps the order of tagging.
 */
export interface HastaEtiketKaydi {
  hastaId: number
  etiketId: number
}

/** The tags of each of the patients, in the order in which they were put on. */
export function hastaEtiketleri(depo: Depo, hastaIdler: readonly number[]): Record<string, HastaEtiketi[]> {
  // Patients without tags get no key in the result, so callers must expect undefined for them.
  const istenen = new Set(hastaIdler)
  const harita: Record<string, HastaEtiketi[]> = {}
  for (const { hastaId, etiketId } of depo.hastaEtiketleri)
    if (istenen.has(hastaId)) (harita[hastaId] ??= []).push(bul(depo.htbEtiketler, etiketId)!)
  return harita
}

export function etiketRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.use('/api/v2/htb/etiket/*', async (c, next) => {
    rolGerekli(c, htbMi)
    await next()
  })

  // Links of deleted patients stay in the table but are left out of `hastaSayisi`.
  const silindi = (hastaId: number) => bul(depo.hastalar, hastaId)?.silindi
  const yanit = (etiket: HastaEtiketi): HtbEtiket => ({
    ...etiket,
    hastaSayisi: depo.hastaEtiketleri.filter((k) => k.etiketId === etiket.id && !silindi(k.hastaId)).length,
  })
  const etiketGerekli = (id: unknown) => gerekli(depo.htbEtiketler, rakam(id), 'Etiket bulunamadı')
  const adOku = (govde: Govde) => metin(govde.ad, ETIKET_AD_SINIRI) || reddet(400, 'Etiket adı zorunlu')
  // 'Borçlu' and 'BORÇLU' are the same name here.
  const ayniAdli = (ad: string) => depo.htbEtiketler.find((e) => kucukHarf(e.ad) === kucukHarf(ad))

  app.post('/api/v2/htb/etiket/list', (c) => c.json(depo.htbEtiketler.map(yanit)))
  app.post('/api/v2/htb/etiket/hasta-map', async (c) =>
    c.json(hastaEtiketleri(depo, izinliHastalar(c, depo, idListesi((await govdeOku(c)).hastaIds)))),
  )
  for (const islem of ['ekle', 'sil'] as const)
    app.post(`/api/v2/htb/etiket/hasta-${islem}`, async (c) => {
      const govde = await govdeOku(c)
      const hastaId = hastaGerekli(c, depo, rakam(govde.hastaId) ?? 0).id
      const etiketId = etiketGerekli(govde.etiketId).id
      // Asked twice, a tag is still on the patient once.
      depo.hastaEtiketleri = depo.hastaEtiketleri.filter((k) => k.hastaId !== hastaId || k.etiketId !== etiketId)
      // The pair was taken out above, so a tag put on again moves to the end of the patient's
      // tags.
      if (islem === 'ekle') depo.hastaEtiketleri.push({ hastaId, etiketId })
      return c.json({})
    })
  app.post('/api/v2/htb/etiket/ekle', async (c) => {
    const ad = adOku(await govdeOku(c))
    const varolan = ayniAdli(ad)
    // A known name isn't an error: the caller gets the existing tag and can use its id just like a
    // new one.
    if (varolan) return c.json(yanit(varolan))
    // Colours are dealt out in turn by the number of tags, starting again after the last one.
    // After a deletion a colour can therefore come up twice in a row.
    const yeni = { id: depo.yeniId(), ad, renk: etiketRenkleri[depo.htbEtiketler.length % etiketRenkleri.length][0] }
    depo.htbEtiketler.push(yeni)
    return c.json(yanit(yeni))
  })
  app.post('/api/v2/htb/etiket/guncelle', async (c) => {
    const govde = await govdeOku(c)
    const etiket = etiketGerekli(govde.id)
    const ad = adOku(govde)
    // If nobody has the name, `etiket` stands in and the test passes. It passes too when the tag
    // finds itself, so changing only the case of a name is allowed.
    if ((ayniAdli(ad) ?? etiket) !== etiket) reddet(409, 'Bu adda bir etiket zaten var')
    const renk = metin(govde.renk, 7)
    // An empty colour means keep the old one. Both checks come before the first assignment, so a
    // refused form changes neither name nor colour.
    if (renk && !/^#[0-9a-f]{6}$/i.test(renk)) reddet(400, 'Renk geçersiz')
    etiket.ad = ad
    if (renk) etiket.renk = renk
    return c.json(yanit(etiket))
  })
  app.post('/api/v2/htb/etiket/sil', async (c) => {
    const etiket = etiketGerekli((await govdeOku(c)).id)
    depo.htbEtiketler = depo.htbEtiketler.filter((e) => e !== etiket)
    depo.hastaEtiketleri = depo.hastaEtiketleri.filter((k) => k.etiketId !== etiket.id)
    return c.json({})
  })
  return app
}
