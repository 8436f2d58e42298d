/*
 * Lists the clinic patients that the call centre brought in, sums them up by branch, and lets its
 * staff note and survey those whose plan is undecided. Both reports start from klinikHastalari,
 * which gives each patient the one-letter tip that the list filters on and the summary counts. The
 * changing routes first fetch the plan or patient through a check of the caller's access, then
 * validate, then write straight into the stored record. A survey that was sent is read back
 * through anketleri, both for the list and to block a second one on the same day.
 */
import { Hono } from 'hono'
import { satiraYaz } from '../../src/crm/klinik/anket'
import type { AktifHasta, AnketDetayi, AnketGonderimi, SubeOzetSatir } from '../../src/crm/klinik/types'
import type { LinkTipi } from '../../src/followup/anket'
import { grupla, topla } from '../../src/shared/liste/liste'
import { bugun, gunMetni } from '../../src/shared/tarih'
import { linkGonder, telUygun } from '../followup/anketGonderim'
import { crmGonderimi, gonderildiMi } from '../followup/anketKaydi'
import { kok, planAnketMetni } from '../followup/anketMetni'
import { alanOku, aralikOku, govdeOku, metin, rakam } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, rolGerekli, type Baglam, type Ortam } from '../kimlik'
import { hastaBorcu } from '../payments/borc'
import { yenidenEskiye } from '../sira'
import type { Depo } from '../store'
import { bul, gerekli } from '../tablo'
import { onayliPlan } from '../treatment/planKaydi'
import { adayiGorur, crmYoneticisiMi, planTutarlari, sorumluKapsami } from './aday'
import { klinikHastaGerekli } from './klinikHasta'
import { crmTakipNotlari, klinikHastalari, konusmaDk } from './sayim'

/**
 * Only messages of the KESIN segment that really went out count here. The newest comes first, and
 * the list relies on that when it takes element 0 as the latest survey.
 */
const anketleri = (depo: Depo, hastaId: number): AnketGonderimi[] =>
  yenidenEskiye(
    depo.anketMesajlari
      .filter((m) => m.hastaId === hastaId && m.segment === 'KESIN' && gonderildiMi(m))
      .map(crmGonderimi),
    (a) => a.gonderimTarih,
  )

/** What became of the call centre's clinic patients, and its work on those who have not decided. */
export function aktifHastaRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.post('/api/crm/aktif-hasta/list', async (c) => {
    const { bas, bit, tip, subeId, sorumluId } = await govdeOku(c)
    // sorumluKapsami decides whose patients are read from the caller and the wanted agent, so the
    // agent id in the body must not be used directly.
    const kapsam = { sorumluId: sorumluKapsami(c, rakam(sorumluId)), aralik: aralikOku(bas, bit) }
    if (!['O', 'G', 'K', 'M'].includes(metin(tip))) return reddet(400, 'Liste seçiniz.')
    const hastalar = klinikHastalari(depo, kapsam, rakam(subeId)).filter((h) => h.tip === tip)

    // This and the lookups below are built once per request; building them inside the map would
    // walk whole tables again for every patient.
    const tutar = planTutarlari(depo)
    const parayiGorur = c.get('rol') === 'ROLE_DIJITAL_MANAGER'
    // When several candidates point to one patient, the last one in the table wins.
    const adaylari = new Map(depo.adaylar.map((a) => [a.hastaId, a]))
    const aramalari = grupla(depo.aramaKayitlari, (a) => a.adayId)
    const notlari = grupla(depo.denetimNotlari, (n) => n.hastaId)

    return c.json(
      hastalar.map(({ hasta, sorumluId, subeId, onayli, kararsiz }): AktifHasta => {
        const aday = adaylari.get(hasta.id)
        // A patient without a candidate has no calls to show: the list is empty, and the last
        // call's date and type become null.
        const aramalar = aday ? yenidenEskiye(aramalari.get(aday.id) ?? [], (a) => a.callDate) : []
        const notlar = yenidenEskiye(notlari.get(hasta.id) ?? [], (n) => n.createDate)
        // These fields are in every row; the blocks below add theirs only where they apply. The
        // candidate's id is given only if the caller may see that candidate, otherwise it is null
        // and the rest of the row stays.
        const satir: AktifHasta = {
          id: hasta.id,
          ad: hasta.ad,
          soyad: hasta.soyad,
          tel: hasta.telefon,
          protokolNo: hasta.protokolNo,
          sorumlu: kullaniciAdi(depo, sorumluId),
          sube: bul(depo.subeler, subeId)!.rumuz,
          reklam: bul(depo.reklamlar, aday?.reklamId)?.ad ?? '',
          kayitTarihi: hasta.tarih,
          createDate: hasta.tarih,
          adayHastaId: aday && adayiGorur(c, aday) ? aday.id : null,
          sonAramaTarihi: aramalar[0]?.callDate ?? null,
          sonAramaTip: aramalar[0]?.callType ?? null,
          toplamAramaDk: konusmaDk(aramalar),
          sonrakiArama: depo.followuplar.find((f) => f.adayId === aday?.id && f.status === 0)?.planAt ?? null,
        }
        // Rows of the M list go out without the note fields. Elsewhere notlar is already sorted,
        // so element 0 is the latest note.
        if (tip !== 'M')
          Object.assign(satir, {
            denetimNotSayisi: notlar.length,
            sonDenetimNotTarihi: notlar[0]?.createDate ?? null,
            sonDenetimNotIcerik: notlar[0]?.icerik ?? null,
            denetimNotlarJson: notlar.map(({ createDate: tarih, noteType, icerik }) => ({ tarih, noteType, icerik })),
          } satisfies Partial<AktifHasta>)
        // The plan that onayliPlan finds is taken for granted with "!", so this must stay inside
        // the check that there are approved plans.
        if (onayli.length) {
          // The total, paid and remaining sums are for one role only. For others the keys are
          // absent, not null.
          const borc = hastaBorcu(depo, hasta.id)
          Object.assign(satir, {
            sonPlanOnaylamaTarihi: onayliPlan(depo, hasta.id)!.onaylamaTarih,
            // By the same days as the agent's bonus, so that the two add up to the same.
            buAykiTedaviUcret: topla(onayli, tutar),
            ...(parayiGorur && { toplamTedaviUcret: borc.toplamBorc, odenen: borc.toplamOdeme, borc: borc.kalan }),
          } satisfies Partial<AktifHasta>)
        }
        if (kararsiz) {
          // The newest note that names a follow-up type supplies both type and next date, so the
          // two belong together even if a later note has neither.
          const beyan = crmTakipNotlari(notlar).find((n) => n.takipTipi)
          Object.assign(satir, {
            kPlanId: kararsiz.id,
            kesinlesmisUcret: tutar(kararsiz),
            takipDurumu: kararsiz.crmTakipDurumu ?? null,
            takipNot: kararsiz.crmTakipNot ?? null,
            klinikTakipDurumu: kararsiz.klinikTakipDurumu,
            ...(crmYoneticisiMi(c.get('rol')) && { managerNot: kararsiz.crmManagerNot ?? null }),
            ...satiraYaz(anketleri(depo, hasta.id)[0]),
            takipTipi: beyan?.takipTipi ?? null,
            takipSonrakiTarih: beyan?.sonrakiTarih ?? null,
          } satisfies Partial<AktifHasta>)
        }
        return satir
      }),
    )
  })

  app.post('/api/crm/aktif-hasta/sube-ozet', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const { bas, bit, sorumluId } = await govdeOku(c)
    // The agent filter is taken from the body as it is, which the role check above makes possible:
    // only managers get this far.
    const hepsi = klinikHastalari(depo, { sorumluId: rakam(sorumluId), aralik: aralikOku(bas, bit) })
    const satir = (sube: string, hastalar: typeof hepsi): SubeOzetSatir => {
      // A type that no patient has counts as 0, so every row carries all four columns.
      const adet = (tip: string) => hastalar.filter((h) => h.tip === tip).length
      return {
        sube,
        onaylanan: adet('O'),
        gri: adet('G'),
        kesinlesmemis: adet('K'),
        plansiz: adet('M'),
        toplam: hastalar.length,
      }
    }
    const gruplar = grupla(hepsi, (h) => h.subeId)
    // Rows follow the order of the branch table, and a branch without patients gets none. The
    // total is counted from all patients, not added up from the rows, and with no rows at all the
    // answer is an empty list.
    const satirlar = depo.subeler.flatMap((s) => (gruplar.has(s.id) ? [satir(s.rumuz, gruplar.get(s.id)!)] : []))
    return c.json(satirlar.length ? [...satirlar, satir('TOPLAM', hepsi)] : [])
  })

  /** The undecided plan of a request: what is written on it is about a decision that is still open. */
  function planGerekli(c: Baglam, planId: number | null) {
    // Existence comes first, then access to the patient, then the state, so the 409 is only told
    // to somebody who may see the patient.
    const plan = gerekli(depo.planlar, planId, 'Plan bulunamadı.')
    klinikHastaGerekli(c, depo, plan.hastaId)
    return plan.durum === 'K' ? plan : reddet(409, 'Bu plan artık kesinleşmemiş değil.')
  }
  app.post('/api/crm/aktif-hasta/takip-guncelle', async (c) => {
    const govde = await govdeOku(c)
    const plan = planGerekli(c, rakam(govde.planId))
    const crmTakipDurumu = rakam(govde.takipDurumu)
    // Zero is a valid state, hence the comparison with null and not a test for falsy.
    if (crmTakipDurumu == null || ![0, 1, 2, 3, 4].includes(crmTakipDurumu)) return reddet(400, 'Takip durumu geçersiz')
    // Both fields are replaced together: a request that leaves out the note clears the old one to
    // null.
    Object.assign(plan, { crmTakipDurumu, crmTakipNot: metin(govde.takipNot, 1000) || null })
    return c.json({})
  })
  app.post('/api/crm/aktif-hasta/manager-not-guncelle', async (c) => {
    rolGerekli(c, crmYoneticisiMi)
    const govde = await govdeOku(c)
    // The plan is the stored object itself, so this assignment is the save. A blank note is kept
    // as null.
    planGerekli(c, rakam(govde.planId)).crmManagerNot = metin(govde.managerNot, 1000) || null
    return c.json({})
  })

  app.post('/api/crm/aktif-hasta/anket-detay', async (c) => {
    const hasta = klinikHastaGerekli(c, depo, rakam(await alanOku(c, 'hastaId')))
    // Both texts are prepared, so that either kind can be previewed before sending; nothing is
    // recorded here.
    const yanit: AnketDetayi = {
      telUygun: telUygun(hasta),
      telefon: hasta.telefon,
      anketMetin: planAnketMetni('anket', hasta, kok(c)),
      bilgiMetin: planAnketMetni('bilgi', hasta, kok(c)),
      gecmis: anketleri(depo, hasta.id),
    }
    return c.json(yanit)
  })
  app.post('/api/crm/aktif-hasta/anket-gonder', async (c) => {
    const govde = await govdeOku(c)
    const hasta = klinikHastaGerekli(c, depo, rakam(govde.hastaId))
    const linkTipi = metin(govde.linkTipi) as LinkTipi
    // All refusals come before linkGonder, and the calls of reddet below stand without a return
    // because reddet does not come back.
    if (linkTipi !== 'anket' && linkTipi !== 'bilgi') return reddet(400, 'Anket tipi geçersiz')
    if (!telUygun(hasta)) reddet(400, "Telefon numarası SMS'e uygun değil.")
    if (!depo.planlar.some((p) => p.hastaId === hasta.id && p.durum === 'K'))
      reddet(409, 'Hastanın kesinleşmemiş planı kalmamış.')
    // Calendar days are compared, not hours: after a message at 23:50 the next may go at 00:10.
    // Either link type blocks the other.
    if (anketleri(depo, hasta.id).some((a) => gunMetni(a.gonderimTarih) === bugun()))
      reddet(409, 'Bu hastaya bugün anket gönderildi — aynı gün ikinci gönderim yapılamaz.')
    const metni = planAnketMetni(linkTipi, hasta, kok(c))
    // The date and type of the answer come from the record that was made, not from the request.
    const { gonderimTarih, mesajTip } = linkGonder(depo, hasta.id, linkTipi, metni)
    return c.json({ gonderimTarih, mesajTip })
  })
  return app
}
