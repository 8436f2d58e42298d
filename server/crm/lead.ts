/*
 * Lists leads, takes in candidates by hand and changes, plans or deletes many leads at once. The
 * three bulk routes share degisebilenler, which picks the leads the caller may touch and words a
 * warning about the rest; they answer with that text, which is empty when nothing was skipped.
 * Input is checked before the first write, so a rejected request leaves the store as it was.
 * Assignments to an agent go through leadGeldi as well as the candidate's own record.
 */
import { Hono } from 'hono'
import { LEAD_DURUM_ADLARI, OLUMSUZ_KATEGORILER, type AdayHastaDurumu } from '../../src/crm/aday'
import { cepOku } from '../../src/shared/metin'
import type { RolAdi } from '../../src/shared/oturum/roller'
import { simdiMetni } from '../../src/shared/tarih'
import { temsilciler } from '../cekirdek'
import { aralikOku, aralikta, govdeOku, gorulduguGibi, gun, idListesi, metin, rakam, type Govde } from '../girdi'
import { reddet } from '../hata'
import { temsilcininLeadi } from '../kayitSahibi'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import {
  adayDizini,
  adayGerekli,
  adaylariSil,
  adayYaniti,
  aksamAcik,
  anOku,
  aramaPlanla,
  crmMi,
  crmYoneticisiMi,
  enYeni,
  kayitAni,
  leadSatiri,
  sorumluKapsami,
} from './aday'
import { adayEkle, devret, leadGeldi } from './adayKaydi'
import type { AdayKaydi } from './tablolar'

/** They enter and merge candidates by hand. */
export const adayAcarMi = (rol: RolAdi) => rol === 'ROLE_DIJITAL_MANAGER' || rol === 'ROLE_ADMIN'

/** The id in a field like `sorumluJson: { id }`. */
const icId = (deger: unknown) => rakam((deger as { id?: unknown } | null | undefined)?.id)

/**
 * Null means that no status was sent, while 0 is a real status. Callers must therefore compare
 * with null and not test for truth.
 */
function durumOku(deger: unknown): AdayHastaDurumu | null {
  const kod = rakam(deger)
  if (kod == null) return null
  return Object.hasOwn(LEAD_DURUM_ADLARI, kod) ? (kod as AdayHastaDurumu) : reddet(400, 'Durum geçersiz')
}

/** The lead list, entry by hand, and what is done with many leads at once. */
export function leadRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  // A missing id and 0 both mean nobody and give null; an id that isn't among the agents is
  // rejected.
  const temsilciOku = (deger: unknown) => {
    const id = rakam(deger)
    return !id || temsilciler(depo).some((k) => k.id === id) ? id || null : reddet(400, 'Sorumlu bulunamadı')
  }
  /** By somebody's choice. */
  const atandi = (adayId: number, sorumluId: number, bumpKaynak: 'TOPLU' | 'MANUEL') =>
    leadGeldi(depo, adayId, sorumluId, 'MANUEL_ATAMA', { bumpKaynak })

  app.post('/api/crm/leads', async (c) => {
    const { baslamaTarih, bitisTarih, subeJson, sorumluJson } = await govdeOku(c)
    // The agent asked for passes through sorumluKapsami together with the session, and its result,
    // not the raw request, builds the filter.
    const kendi = temsilcininLeadi(depo, sorumluKapsami(c, icId(sorumluJson)))
    const subeId = icId(subeJson)
    const aralik = aralikOku(baslamaTarih, bitisTarih)
    // Built once per request and shared by the rows, so that leadSatiri needn't get a new index
    // for each lead.
    const dizin = adayDizini(depo)
    const adaylar = depo.adaylar
      .filter(kendi)
      .filter((a) => !subeId || a.subeId === subeId)
      .filter((a) => aralikta(a.createDate, aralik))
    return c.json(enYeni(adaylar, (a) => a.createDate).map((a) => leadSatiri(depo, a, dizin)))
  })

  app.post('/api/crm/hasta/ekle', async (c) => {
    rolGerekli(c, adayAcarMi)
    const govde = await govdeOku(c)
    const [ad, soyad] = [metin(govde.ad, 60), metin(govde.soyad, 60)]
    const telefon = metin(govde.telefon, 20)
    if (!ad || !soyad) reddet(400, 'Lütfen Ad ve Soyad giriniz.')
    if (!/^05\d{9}$/.test(telefon)) reddet(400, 'Lütfen geçerli bir telefon numarası giriniz. (05xxxxxxxxx)')
    const sorumluId = temsilciOku(govde.sorumluId)
    const subeId = rakam(govde.subeId) || null
    if (subeId && !depo.subeler.some((s) => s.id === subeId)) reddet(400, 'Şube bulunamadı')
    // Stored numbers go through cepOku because they may be written differently from the checked
    // input. A match is no error: the answer names the existing candidate and nothing is added.
    const ekli = depo.adaylar.find((a) => cepOku(a.telefon) === telefon)
    if (ekli) return c.json({ ekli: true, ad: ekli.ad, soyad: ekli.soyad })
    const aday = adayEkle(depo, {
      ad,
      soyad,
      telefon,
      sorumluId,
      subeId,
      aciklama: metin(govde.aciklama),
      createDate: simdiMetni(),
    })
    // Entry and assignment are separate steps; a candidate without an agent gets no assignment
    // record.
    if (sorumluId) atandi(aday.id, sorumluId, 'MANUEL')
    return c.json(adayYaniti(depo, aday))
  })

  app.post('/api/crm/hasta/olumsuz-kategori-guncelle', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const { adayHastaId, olumsuzKategori } = await govdeOku(c)
    const aday = adayGerekli(c, depo, rakam(adayHastaId))
    const kod = metin(olumsuzKategori, 40)
    if (!Object.hasOwn(OLUMSUZ_KATEGORILER, kod)) reddet(400, 'Olumsuz kategorisi geçersiz')
    const kategori = kod as keyof typeof OLUMSUZ_KATEGORILER
    // Some categories are known but can't be picked by hand, so being listed isn't enough.
    if (!OLUMSUZ_KATEGORILER[kategori].secilebilir) reddet(400, 'Bu kategori seçilemez')
    Object.assign(aday, { olumsuzKategori: kategori, updateDate: simdiMetni() })
    return c.json({})
  })

  /** The leads of a bulk action that the user may change; what was deleted meanwhile must not hold up the others. */
  function degisebilenler(c: Baglam, govde: Govde) {
    rolGerekli(c, crmMi)
    // The set drops repeated ids, which would otherwise count as skipped leads below.
    const idler = new Set(idListesi(govde.ids))
    if (!idler.size) reddet(400, 'Hasta seçilmedi')
    // Compares what the client sent with the lead's present status, so that a lead changed in the
    // meantime is skipped and not overwritten.
    const ayni = gorulduguGibi(govde)
    const hepsi = crmYoneticisiMi(c.get('rol'))
    const kim = c.get('kullanici').id
    // "All" ticks an agent's clinic patients as well, who must not fall back among the leads.
    const agentin = (a: AdayKaydi) => a.sorumluId === kim && a.durumu !== 0 && !a.hastaId
    const adaylar = depo.adaylar.filter(
      (a) => idler.has(a.id) && (hepsi || agentin(a)) && ayni({ id: a.id, durumu: a.durumu }),
    )
    const neden = `silinmiş, ${hepsi ? '' : 'size ait değil, henüz aranmamış, kliniğe girmiş '}ya da bu arada değişmiş`
    if (!adaylar.length) reddet(409, `Seçilen hastalar değiştirilemez: ${neden}.`)
    // With 5 different ids and 3 leads that pass the filter, 2 are reported as skipped. Deleted
    // ids count too, as they match no candidate.
    const atlanan = idler.size - adaylar.length
    /** Told when not every lead could be changed. */
    const uyari = atlanan ? `${adaylar.length} hasta işlendi, ${atlanan} hasta atlandı: ${neden}.` : ''
    return { adaylar, uyari }
  }

  app.post('/api/crm/hasta/toplu-guncelle', async (c) => {
    const govde = await govdeOku(c)
    const { adaylar, uyari } = degisebilenler(c, govde)
    const yonetici = crmYoneticisiMi(c.get('rol'))
    const durumu = durumOku(govde.durumu)
    // Date and agent are for managers. From others they are read as null, so a request with only
    // these fields ends in the 400 below.
    const kayitGunu = yonetici ? gun(govde.createDate) : null
    const sorumluId = yonetici ? temsilciOku(govde.sorumluId) : null
    if (durumu == null && !kayitGunu && !sorumluId) reddet(400, yonetici ? 'En az bir alan seçin.' : 'Durum seçin.')
    if (!yonetici && durumu === 0) reddet(400, 'Hastalar aranmamış durumuna alınamaz.')
    // These calls come before the first write: should one of them reject, no lead of the selection
    // has been changed yet.
    if (durumu != null) for (const aday of adaylar) aksamAcik(c, aday)
    if (kayitGunu) kayitAni(kayitGunu)
    // "All" ticks clinic patients as well: they may get another agent, but don't fall back among the leads.
    const hastalar = durumu == null ? 0 : adaylar.filter((a) => a.hastaId).length
    // Reached only when a status is all that was asked for. With a new date or agent as well,
    // clinic patients still get those.
    if (hastalar === adaylar.length && !kayitGunu && !sorumluId)
      reddet(409, 'Seçilen hastalar kliniğe girmiş, durumları değiştirilemez.')
    const an = simdiMetni()
    for (const aday of adaylar) {
      if (durumu != null && !aday.hastaId) aday.durumu = durumu
      if (kayitGunu) {
        // Only the day is replaced: 2024-03-01 16:20:00 moved to 2024-03-05 becomes 2024-03-05
        // 16:20:00. If that lies ahead of now, the next line uses now, so no lead is created in
        // the future.
        const yeni = `${kayitGunu} ${aday.createDate.slice(11)}`
        aday.createDate = yeni > an ? an : yeni
      }
      // Choosing the agent who already has the lead causes neither a handover nor a second
      // assignment record.
      if (sorumluId && sorumluId !== aday.sorumluId) {
        devret(depo, aday, sorumluId)
        atandi(aday.id, sorumluId, 'TOPLU')
      }
      aday.updateDate = an
    }
    // With no clinic patients this is the number 0, which filter(Boolean) removes so that it
    // doesn't end up in the text.
    const durumUyarisi = hastalar && `${hastalar} hastanın durumu değişmedi: kliniğe girmiş.`
    return c.text([uyari, durumUyarisi].filter(Boolean).join(' '))
  })

  app.post('/api/crm/hasta/toplu-followup', async (c) => {
    const govde = await govdeOku(c)
    const { adaylar, uyari } = degisebilenler(c, govde)
    const planAt = anOku(govde.planAt) ?? reddet(400, 'Sonraki arama tarihi seçin.')
    const note = metin(govde.note)
    const createdById = c.get('kullanici').id
    for (const { id: adayId } of adaylar) aramaPlanla(depo, { adayId, planAt, note, hatirlatmaAktif: 0, createdById })
    return c.text(uyari)
  })

  app.post('/api/crm/hasta/toplu-sil', async (c) => {
    // Deleting asks for one of these two roles on top of the checks in degisebilenler, which still
    // skips leads that changed meanwhile.
    rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER' || rol === 'ROLE_DIJITAL_CONTROL')
    const { adaylar, uyari } = degisebilenler(c, await govdeOku(c))
    adaylariSil(depo, new Set(adaylar.map((a) => a.id)))
    return c.text(uyari)
  })
  return app
}
