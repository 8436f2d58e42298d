/*
 * Copies ad sets from the platform's records into the store and lets a user assign a branch and an
 * owner to a set. An import runs account by account through hesabiAl, and hesaplariAl adds up the
 * results. It is exported apart from the route, so an import can also be started without a
 * request.
 */
import { Hono } from 'hono'
import type { MetaImportHesap } from '../../src/channels/reklam/types'
import { sutunToplamlari } from '../../src/shared/liste/liste'
import { temsilciler } from '../cekirdek'
import { govdeOku, rakam } from '../girdi'
import { reddet } from '../hata'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { hesapHatasi, istenenHesaplar, reklamYetkisi, setGerekli, setiYenile, setYaniti } from './reklam'
import type { MetaHesapKaydi, ReklamSetiKaydi } from './tablolar'

/** Brings the copies of an account's sets and ads in line with the platform, which deletes none. */
function hesabiAl(depo: Depo, hesap: MetaHesapKaydi): MetaImportHesap {
  const { id, label } = hesap
  // A refused account becomes a result with ok false instead of an exception, so the remaining
  // accounts are still imported.
  const hata = hesapHatasi(depo, hesap)
  if (hata) return { id, label, ok: false, mesaj: hata }
  const sayi = { yeniSet: 0, guncellenenSet: 0, silinenSet: 0, yeniAd: 0, guncellenenAd: 0 }
  for (const meta of depo.meta.setler.filter((m) => m.adAccountId === hesap.adAccountId)) {
    let set = depo.reklamSetleri.find((s) => s.metaAdSetId === meta.metaAdSetId)
    // This must be noted before set is filled below; afterwards a created set would look like an
    // existing one.
    const yeni = !set
    if (!set) {
      // The cast hides that name, status and other fields are still absent. setiYenile gets this
      // same object right after, together with the platform's record.
      set = {
        id: depo.yeniId(),
        metaAdSetId: meta.metaAdSetId,
        metaAccountId: id,
        subeId: null,
        sorumluId: null,
      } as ReklamSetiKaydi
      depo.reklamSetleri.push(set)
    }
    const { degisti, yeniAd, guncellenenAd } = setiYenile(depo, set, meta)
    // A new set counts only as new, even if setiYenile reports a change.
    if (yeni) sayi.yeniSet++
    else if (degisti) sayi.guncellenenSet++
    sayi.yeniAd += yeniAd
    sayi.guncellenenAd += guncellenenAd
  }
  return { id, label, ok: true, ...sayi, mesaj: 'Tamamlandı' }
}
export function hesaplariAl(depo: Depo, accountId: number | null) {
  const hesaplar = istenenHesaplar(depo, accountId).map((h) => hesabiAl(depo, h))
  const basariliHesap = hesaplar.filter((h) => h.ok).length
  return {
    basariliHesap,
    hataliHesap: hesaplar.length - basariliHesap,
    ...sutunToplamlari(hesaplar, ['yeniSet', 'guncellenenSet', 'silinenSet', 'yeniAd', 'guncellenenAd']),
    hesaplar,
  }
}

/** Fetching the ad sets, and giving them a branch and an owner. */
export function reklamSetiRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/crm/reklam-seti/meta-import', async (c) => {
    reklamYetkisi(c)
    return c.json(hesaplariAl(depo, rakam((await govdeOku(c)).accountId)))
  })
  app.post('/api/crm/reklam-seti/ata', async (c) => {
    reklamYetkisi(c)
    const govde = await govdeOku(c)
    // Both keys must be present, though their values may be null, because both fields are
    // overwritten below.
    if (!('subeId' in govde && 'sorumluId' in govde)) reddet(400, 'İstek okunamadı')
    const [subeId, sorumluId] = [rakam(govde.subeId), rakam(govde.sorumluId)]
    const set = setGerekli(depo, rakam(govde.reklamSetiId))
    if (subeId && !depo.subeler.some((s) => s.id === subeId)) reddet(400, 'Şube bulunamadı')
    // The present owner may stay even when no longer among the temsilciler; only a change of owner
    // is checked against that list.
    if (sorumluId && sorumluId !== set.sorumluId && !temsilciler(depo).some((k) => k.id === sorumluId))
      reddet(400, 'Sorumlu bulunamadı')
    // Object.assign changes the stored set itself, so it has to come after all the checks.
    const { sube, sorumlu } = setYaniti(depo, Object.assign(set, { subeId, sorumluId }))
    return c.json({ sube, sorumlu })
  })
  return app
}
