/*
 * Saves, deletes and tests the ad accounts kept in depo.metaHesaplar. Each route asks
 * reklamYetkisi before it reads the body. Saving covers both creation and change, depending on
 * whether an id comes along. An account that ad sets still refer to can be switched off but not
 * deleted.
 */
import { Hono } from 'hono'
import { simdiMetni } from '../../src/shared/tarih'
import { govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import type { Ortam } from '../kimlik'
import type { Depo } from '../store'
import { gerekli } from '../tablo'
import { hesapHatasi, reklamYetkisi } from './reklam'
import { hesapYaniti } from './reklamListe'

/** Keeping the ad accounts; their tokens come in and never go out. */
export function metaHesapRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const hesapGerekli = (id: number | null) => gerekli(depo.metaHesaplar, id, 'Hesap bulunamadı')

  app.post('/api/crm/meta-account/save', async (c) => {
    reklamYetkisi(c)
    const govde = await govdeOku(c)
    const id = rakam(govde.id)
    const label = metin(govde.label, 100) || reddet(400, 'Etiket boş olamaz')
    const accessToken = metin(govde.accessToken)
    // Shared by change and creation. adAccountId is not in here, so a change cannot move a saved
    // account to another one. A durum other than 1 is stored as 0.
    const ortak = { label, durum: rakam(govde.durum) === 1 ? 1 : 0, updateDate: simdiMetni() } as const
    if (id) {
      // With an empty token the last argument is an empty text, from which Object.assign copies
      // nothing, so the stored token survives a form that leaves the field blank.
      const hesap = Object.assign(hesapGerekli(id), ortak, accessToken && { accessToken })
      return c.json(hesapYaniti(hesap))
    }
    const adAccountId = metin(govde.adAccountId, 30) || reddet(400, 'Ad Account ID boş olamaz')
    if (!accessToken) reddet(400, 'Yeni hesap için token zorunlu')
    if (depo.metaHesaplar.some((h) => h.adAccountId === adAccountId)) reddet(409, 'Bu reklam hesabı zaten tanımlı')
    const hesap = { id: depo.yeniId(), adAccountId, accessToken, ...ortak }
    depo.metaHesaplar.push(hesap)
    return c.json(hesapYaniti(hesap))
  })
  app.post('/api/crm/meta-account/delete', async (c) => {
    reklamYetkisi(c)
    const hesap = hesapGerekli(rakam((await govdeOku(c)).id))
    // Ad sets point at the account by its id and would be left without one.
    const setler = depo.reklamSetleri.filter((s) => s.metaAccountId === hesap.id).length
    if (setler) reddet(409, `Bu hesaba bağlı ${setler} reklam seti var, hesap silinemez. Pasif yapabilirsiniz.`)
    depo.metaHesaplar = depo.metaHesaplar.filter((h) => h !== hesap)
    return c.body(null, 204)
  })
  app.post('/api/crm/meta-account/test', async (c) => {
    reklamYetkisi(c)
    const govde = await govdeOku(c)
    const id = rakam(govde.id)
    // For a saved account its own adAccountId is tested, whatever the body says. A token typed in
    // the form goes before the stored one, so it can be tried without saving it.
    const kayitli = id ? hesapGerekli(id) : null
    const hata = hesapHatasi(depo, {
      adAccountId: kayitli?.adAccountId ?? metin(govde.adAccountId),
      accessToken: metin(govde.accessToken) || (kayitli?.accessToken ?? ''),
    })
    // A failed test is still an ordinary answer, with ok false and the reason in mesaj.
    return c.json({ ok: !hata, mesaj: hata ?? 'Bağlantı başarılı' })
  })
  return app
}
