/*
 * Records what came of contacts with a candidate, plans the next call and tells how busy a day is.
 * The routes first find the candidate or note and check the request, then change the store, so a
 * refusal leaves no half-written note or plan. Notes and plans meet in the candidate: a note
 * settles a missed plan and sets the status.
 */
import { Hono } from 'hono'
import { GORUSME_SONUCLARI, notHatasi, notYeterli, OLUMSUZ_KATEGORILER, type OlumsuzKategori } from '../../src/crm/aday'
import type { GunYuk } from '../../src/crm/types'
import { gunMetni, simdiMetni, tarihOku } from '../../src/shared/tarih'
import { govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { gerekli } from '../tablo'
import { adayGerekli, aksamAcik, anOku, aramaPlanla, planYaniti, SONUC_DURUMU } from './aday'
import { planlananAramalar } from './sayim'
import type { GorusmeNotKaydi } from './tablolar'

const SAAT_MS = 3600_000

/**
 * No code gives null; an unknown one and one that can't be selected are both refused.
 */
function kategoriOku(deger: unknown): OlumsuzKategori | null {
  const kod = metin(deger, 40) as OlumsuzKategori
  if (!kod) return null
  return OLUMSUZ_KATEGORILER[kod]?.secilebilir ? kod : reddet(400, 'Olumsuz kategorisi geçersiz')
}

/** What came of each contact with a candidate, and when to call next. */
export function adayNotRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.post('/api/crm/hasta/gorusme-not', async (c) => {
    const govde = await govdeOku(c)
    const aday = adayGerekli(c, depo, rakam((govde.adayHastaJson as { id?: unknown } | null | undefined)?.id))
    // The lock looks at the status from before this note, which may itself close an open lead.
    aksamAcik(c, aday)
    const durumu = rakam(govde.durumu)
    if (!durumu || !GORUSME_SONUCLARI.some((s) => s.kod === durumu)) return reddet(400, 'Görüşme sonucu seçiniz.')
    // Results other than 2 carry no category, so the note also clears one that the candidate had
    // from earlier.
    const not = {
      durumu,
      icerik: metin(govde.icerik),
      olumsuzKategori: durumu === 2 ? kategoriOku(govde.olumsuzKategori) : null,
    }
    // A plan counts here while it is active; missed and replaced ones don't.
    const planli = depo.followuplar.some((f) => f.adayId === aday.id && f.status === 0)
    const hata = notHatasi(not, planli)
    if (hata) reddet(400, hata)
    if (!notYeterli(not)) reddet(400, 'Görüşme notu en az 5 karakter olmalıdır.')

    const an = simdiMetni()
    const kayit: GorusmeNotKaydi = {
      id: depo.yeniId(),
      adayId: aday.id,
      userId: c.get('kullanici').id,
      createDate: an,
      ...not,
    }
    depo.gorusmeNotlari.push(kayit)
    // The passed call was made after all. One still to come stays: it is the candidate's next step.
    for (const plan of depo.followuplar) if (plan.adayId === aday.id && plan.status === 1) plan.status = 2
    aday.olumsuzKategori = not.olumsuzKategori
    // For example, result 10 makes the status 2, and 13 makes it 8.
    aday.updateDate = an
    // Whoever has become a patient of the clinic stays one.
    if (!aday.donusumTarihi) aday.durumu = SONUC_DURUMU[durumu]
    return c.json({ id: kayit.id })
  })
  app.post('/api/crm/hasta/gorusme-not/sil', async (c) => {
    rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER')
    const not = gerekli(depo.gorusmeNotlari, rakam((await govdeOku(c)).id), 'Görüşme notu bulunamadı')
    // Status and category that the note gave the candidate stay as they are.
    depo.gorusmeNotlari.splice(depo.gorusmeNotlari.indexOf(not), 1)
    return c.json({})
  })

  app.post('/api/crm/hasta/followup', async (c) => {
    const govde = await govdeOku(c)
    const { id: adayId } = adayGerekli(c, depo, rakam(govde.adayHastaId))
    const planAt = anOku(govde.planAt) ?? reddet(400, 'Sonraki arama tarihi seçin.')
    // Refuses a moment that isn't in the future and sets the candidate's active plan to replaced,
    // which deleting relies on below.
    const plan = aramaPlanla(depo, {
      adayId,
      planAt,
      note: metin(govde.note),
      hatirlatmaAktif: govde.hatirlatmaAktif === 1 ? 1 : 0,
      createdById: c.get('kullanici').id,
    })
    return c.json(planYaniti(depo, plan))
  })
  app.post('/api/crm/hasta/followup/sil', async (c) => {
    rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER' || rol === 'ROLE_ADMIN')
    const { id, adayHastaId } = await govdeOku(c)
    const aday = adayGerekli(c, depo, rakam(adayHastaId))
    const plan =
      depo.followuplar.find((f) => f.id === rakam(id) && f.adayId === aday.id) ??
      reddet(404, 'Sonraki arama bulunamadı')
    // The plan has to be gone before the search, or the last one found could be the deleted plan
    // itself.
    depo.followuplar.splice(depo.followuplar.indexOf(plan), 1)
    // The one that it had replaced is the candidate's next step again, unless its time has passed.
    const onceki = depo.followuplar.findLast((f) => f.adayId === aday.id)
    // Deleting a plan that wasn't active revives nothing, so there is never a second active one.
    if (plan.status === 0 && onceki?.status === 3 && onceki.planAt > simdiMetni()) onceki.status = 0
    return c.json({})
  })

  /** How full the owner's day already is around a moment. */
  app.post('/api/crm/hasta/followup/gun-yuk', async (c) => {
    const govde = await govdeOku(c)
    const aday = adayGerekli(c, depo, rakam(govde.adayHastaId))
    const planAt = anOku(govde.planAt) ?? reddet(400, 'Sonraki arama tarihi seçin.')
    const gun = gunMetni(planAt)
    // A candidate without an agent is counted against the day of whoever asks.
    const sorumluId = aday.sorumluId ?? c.get('kullanici').id
    const ms = (an: string) => tarihOku(an)!.getTime()
    // Around 14:00, calls at 13:00 and 15:00 are still within the hour, one at 15:01 isn't. Calls
    // of the day before or after don't count, even if they are near.
    const gununki = planlananAramalar(depo, { sorumluId, aralik: { bas: gun, bit: gun } }).filter((f) => f.status === 0)
    return c.json({
      gunToplam: gununki.length,
      saatAralik: gununki.filter((f) => Math.abs(ms(f.planAt) - ms(planAt)) <= SAAT_MS).length,
      sorumluAd: kullaniciAdi(depo, sorumluId),
    } satisfies GunYuk)
  })
  return app
}
