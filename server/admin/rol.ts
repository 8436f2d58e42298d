/*
 * Keeps the list of roles that accounts refer to by id. Creation and update read their fields
 * through the same check, and the number of accounts holding a role decides whether it may be
 * renamed or deleted.
 */
import { Hono } from 'hono'
import type { RolTanimi } from '../../src/admin/rol/types'
import type { RolAdi } from '../../src/shared/oturum/roller'
import { govdeOku, metin, yolId, type Govde } from '../girdi'
import { reddet } from '../hata'
import type { Baglam, Ortam } from '../kimlik'
import type { Depo } from '../store'
import { gerekli } from '../tablo'

/** The catalogue of roles. Rights go by a role's name, so one that people hold keeps it. */
export function rolRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // Counts whoever holds the role, active or not. Deleted accounts are in the table too, but their
  // rolIdler is empty.
  const sayisi = (id: number) => depo.kullanicilar.filter((k) => k.rolIdler.includes(id)).length
  function rolGerekli(c: Baglam) {
    return gerekli(depo.roller, yolId(c), 'Rol bulunamadı')
  }
  function alanlar(govde: Govde, id?: number) {
    const ad = metin(govde.ad, 64) || reddet(400, 'Rol adı zorunlu.')
    if (!ad.startsWith('ROLE_')) reddet(400, 'Rol adı ROLE_ ile başlamalı.')
    // On update the role's own id is left out, so that it can be saved under its present name.
    if (depo.roller.some((r) => r.ad === ad && r.id !== id)) reddet(409, `${ad} adında bir rol zaten var.`)
    return { ad: ad as RolAdi, etiket: metin(govde.rolStr, 255) }
  }

  app.get('/api/v2/admin/rol/list', (c) =>
    c.json(
      depo.roller.map(({ id, ad, etiket }): RolTanimi => ({ id, ad, rolStr: etiket, kullaniciSayisi: sayisi(id) })),
    ),
  )
  app.post('/api/v2/admin/rol/ekle', async (c) => {
    depo.roller.push({ ...alanlar(await govdeOku(c)), id: depo.yeniId() })
    return c.json({})
  })
  app.post('/api/v2/admin/rol/:id/guncelle', async (c) => {
    const rol = rolGerekli(c)
    const yeni = alanlar(await govdeOku(c), rol.id)
    // With holders, the label may still change as long as the name is sent unchanged.
    if (yeni.ad !== rol.ad && sayisi(rol.id)) reddet(400, 'Bu role atanmış kullanıcılar var; adı değiştirilemez.')
    Object.assign(rol, yeni)
    return c.json({})
  })
  app.post('/api/v2/admin/rol/:id/sil', (c) => {
    const rol = rolGerekli(c)
    if (sayisi(rol.id)) reddet(409, 'Önce bu role atanmış kullanıcıları başka role taşıyın.')
    depo.roller = depo.roller.filter((r) => r !== rol)
    return c.json({})
  })
  return app
}
