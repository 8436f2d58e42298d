/*
 * Serves the pick lists of users, branches, doctors and ads to the call centre. Each route checks
 * the caller's role before it reads the store, and maps the records through a response function.
 */
import { Hono } from 'hono'
import type { CrmKullanici, CrmSube } from '../../src/crm/types'
import { subeDoktorlari, tumTemsilciler } from '../cekirdek'
import { adayReklamiYaniti } from '../channels/reklam'
import { doktorYaniti, rolGerekli, type Ortam } from '../kimlik'
import { govdeOku, rakam } from '../girdi'
import type { Depo } from '../store'
import { crmMi, crmYoneticisiMi } from './aday'

/**
 * Names its fields one by one, so that a field added to the user record doesn't reach the client
 * by itself.
 */
export const temsilciYaniti = ({ id, name, lastName }: CrmKullanici): CrmKullanici => ({ id, name, lastName })

export const subeYaniti = ({ id, ad, rumuz }: CrmSube): CrmSube => ({ id, ad, rumuz })

/** The lists that the call centre's screens choose from. */
export function katalogRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.post('/api/crm/user/list', (c) => {
    rolGerekli(c, crmYoneticisiMi)
    // Filters need the blocked ones as well; nobody gives them anything new.
    return c.json(tumTemsilciler(depo).map((k) => ({ ...temsilciYaniti(k), blocked: k.blocked })))
  })
  app.post('/api/crm/sube/list', async (c) => {
    rolGerekli(c, crmMi)
    const subeIdler = c.get('subeIdler')
    const { all } = await govdeOku(c)
    // The wish for all branches counts only as a literal true from a manager; anyone else gets the
    // branches of the session, without an error.
    const hepsi = all === true && crmYoneticisiMi(c.get('rol'))
    return c.json(depo.subeler.filter((s) => hepsi || subeIdler.includes(s.id)).map(subeYaniti))
  })
  app.post('/api/crm/doktor/list', async (c) => {
    rolGerekli(c, crmMi)
    const subeId = rakam((await govdeOku(c)).id)
    return c.json(subeDoktorlari(depo, subeId).map(doktorYaniti))
  })
  app.post('/api/crm/reklam/list', (c) => {
    rolGerekli(c, crmMi)
    return c.json(depo.reklamlar.map(adayReklamiYaniti))
  })
  return app
}
