/*
 * Reports what the call centre's agents did in a day, week or month. The summary route gathers the
 * same lists of records twice, once for each agent and once for the whole selection, and counts
 * them by agent, by branch and in total. The detail routes list the records behind single figures
 * and take their period and agent through the same readers, so that a list matches its number.
 * Nothing here writes to the store; lookups are built anew for a request.
 */
import { Hono } from 'hono'
import type {
  AramaSatiri,
  BekleyenAday,
  GorusmeSatiri,
  PerformansOzet,
  PlanHastasi,
  RandevuSatiri,
  SorumluPerformansi,
  SubePerformansi,
} from '../../src/crm/performans/types'
import { grupla, topla } from '../../src/shared/liste/liste'
import { ayBasi, aySonu, gunEkle, haftaBasi } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { govdeOku, gun, rakam, type Aralik, type Govde } from '../girdi'
import { reddet } from '../hata'
import { planSahibi } from '../kayitSahibi'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import type { PlanKaydi } from '../treatment/tablolar'
import { planTutarlari, sorumluKapsami } from './aday'
import {
  aramalar,
  calisanlar,
  donusenler,
  gelisler,
  gonderilenMesajlar,
  gorusmeler,
  havuz,
  konusmaDk,
  planGunu,
  planlar,
  verilenRandevular,
  yeniLeadMi,
  type Kapsam,
} from './sayim'

/** The day, week or month that holds the day. */
function donemOku({ mod, donem }: Govde): Aralik {
  // The code counts on reddet not returning: it stands where a value is expected, so whatever
  // follows has a valid day.
  const tarih = gun(donem) ?? reddet(400, 'Tarih seçiniz.')
  if (mod === 'gunluk') return { bas: tarih, bit: tarih }
  // Both ends belong to the period, hence 6 and not 7: a week that begins on 2024-03-04 ends on
  // 2024-03-10.
  if (mod === 'haftalik') return { bas: haftaBasi(tarih), bit: gunEkle(haftaBasi(tarih), 6) }
  return mod === 'aylik' ? { bas: ayBasi(tarih), bit: aySonu(tarih) } : reddet(400, 'Dönem okunamadı')
}

/** All the records that a period's figures of some agents are made of. */
function donemIsleri(depo: Depo, kapsam: Kapsam) {
  // Every list is cut to the same agent and period, so figures made from one result can be
  // compared. New and assigned leads are both arrivals and differ only in the kinds asked for.
  return {
    yeni: gelisler(depo, kapsam, ['GELEN_DATA']),
    atanan: gelisler(depo, kapsam, ['MANUEL_ATAMA', 'DEVIR_GELEN']),
    notlar: gorusmeler(depo, kapsam),
    randevular: verilenRandevular(depo, kapsam),
    donusenler: donusenler(depo, kapsam),
    mesajlar: gonderilenMesajlar(depo, kapsam),
    onaylilar: planlar(depo, kapsam, 'O'),
    kesinlesmemisler: planlar(depo, kapsam, 'K'),
  }
}

export function performansRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  // For the detail lists, which need one agent: where sorumluKapsami leaves the agent open, the
  // request is refused. The summary reads its scope itself, because there an open agent means all
  // of them.
  const kapsamOku = (c: Baglam, govde: Govde): Kapsam => ({
    sorumluId: sorumluKapsami(c, rakam(govde.sorumluId)) ?? reddet(400, 'Sorumlu seçilmedi'),
    aralik: donemOku(govde),
  })
  const subeAd = (id: number | null | undefined) => bul(depo.subeler, id)?.ad ?? ''
  // Called inside a handler and not once for all routes, so that the map holds the candidates of
  // that moment. It spares a search through all candidates for every row.
  const adayBul = () => {
    const adaylar = new Map(depo.adaylar.map((a) => [a.id, a]))
    return (id: number | null) => (id == null ? undefined : adaylar.get(id))
  }

  app.post('/api/crm/performans/ozet', async (c) => {
    const govde = await govdeOku(c)
    // Null is a valid answer here and leaves the selection open to all agents.
    const secilen = sorumluKapsami(c, rakam(govde.sorumluId))
    const aralik = donemOku(govde)
    const aday = adayBul()
    const tutari = planTutarlari(depo)
    // A plan counts for the branch that planSahibi names, while notes and leads count for the
    // branch of their candidate. The two can differ for the same person.
    const planSubesi = (p: PlanKaydi) => planSahibi(depo, p).subeId
    const adaySubesi = (k: { adayId: number | null }) => aday(k.adayId)?.subeId ?? null

    const sorumlular = calisanlar(depo, aralik, { bekleyenler: true })
      .filter((k) => secilen == null || k.id === secilen)
      .map((kim): SorumluPerformansi => {
        // The period is shared, the agent is this row's own, also when the request named nobody.
        const kapsam = { sorumluId: kim.id, aralik }
        const is = donemIsleri(depo, kapsam)
        const cagrilar = aramalar(depo, kapsam)
        // Judged at the moment the appointment was given, not when it takes place. The others are
        // the remainder: of 10 appointments with 4 for new leads, 6 are for old ones.
        const yeniye = is.randevular.filter((r) => yeniLeadMi(aday(r.adayId), r.verilmeTarih)).length
        // The waiting pools take no period: they show the present state even when the report is
        // about a past month.
        const [aranmayan, donulecek] = [havuz(depo, kim.id, 0).length, havuz(depo, kim.id, 9).length]
        const tutarlar = (planlari: typeof is.onaylilar) =>
          [...grupla(planlari, planSubesi)].map(([subeId, grup]) => ({
            subeId,
            subeAd: subeAd(subeId),
            toplam: topla(grup, tutari),
          }))
        // gelenMeta counts arrivals of every kind, so it need not equal yeniLead plus atananLead.
        return {
          sorumluId: kim.id,
          sorumluAd: kim.name,
          sorumluSoyad: kim.lastName,
          gelenMeta: gelisler(depo, kapsam).length,
          yeniLead: is.yeni.length,
          atananLead: is.atanan.length,
          wpMesaj: is.mesajlar.length,
          aramaSuresiDk: konusmaDk(cagrilar),
          gorusmeNotu: is.notlar.length,
          aramaSayisi: cagrilar.length,
          randevu: is.randevular.length,
          randevuYeniLead: yeniye,
          randevuEskiLead: is.randevular.length - yeniye,
          donusum: is.donusenler.length,
          anlasmaTl: topla(is.onaylilar, tutari),
          kesinlesmemisTl: topla(is.kesinlesmemisler, tutari),
          toplamBekleyen: aranmayan + donulecek,
          aranmayan,
          donulecek,
          gorusmeDagilimi: [...grupla(is.notlar, adaySubesi)].map(([subeId, notlar]) => {
            // Counts the notes of this branch whose result is among the given codes. A note with
            // another code is in no column but still in toplam, so the columns may add up to less.
            const sonuclu = (...sonuclar: number[]) => notlar.filter((n) => sonuclar.includes(n.durumu)).length
            return {
              subeId: subeId ?? 0,
              subeAd: subeAd(subeId) || 'Şubesiz',
              randevuVerildi: sonuclu(10),
              olumluTakibe: sonuclu(3),
              kararsiz: sonuclu(13),
              ulasilmiyor: sonuclu(1),
              olumsuz: sonuclu(2, 4),
              toplam: notlar.length,
            }
          }),
          anlasmaSubeList: tutarlar(is.onaylilar),
          kesinlesmemisSubeList: tutarlar(is.kesinlesmemisler),
        }
      })

    // Computed over the whole selection instead of adding up the agents' rows, so the totals do
    // not depend on who is listed above.
    const hepsi = donemIsleri(depo, { sorumluId: secilen, aralik })
    // Without a second argument it counts over all branches. Appointments still at 'B' are in
    // neither count, so arrived and missed together can be fewer than the appointments.
    const gelis = (durum: string, randevular = hepsi.randevular) => randevular.filter((r) => r.durum === durum).length
    // The extra row with a null id catches what has no branch: adaySubesi gives null both for a
    // candidate without one and for a record whose candidate is not found.
    const subeOzet = [...depo.subeler, { id: null, ad: 'Şubesiz' }]
      .map((sube): SubePerformansi => {
        const buSubede = <T extends { adayId: number | null }>(k: readonly T[]) =>
          k.filter((x) => adaySubesi(x) === sube.id)
        // An appointment counts where it takes place, not at the candidate's branch, which may
        // have changed since.
        const randevular = hepsi.randevular.filter((r) => r.subeId === sube.id)
        const tutar = (planlari: typeof hepsi.onaylilar) =>
          topla(
            planlari.filter((p) => planSubesi(p) === sube.id),
            tutari,
          )
        // A row stays only if one of its numbers is above zero; the name is text and does not
        // count. The row without a branch vanishes in the same way when nothing falls into it.
        return {
          subeAd: sube.ad,
          lead: buSubede(hepsi.yeni).length,
          gorusme: buSubede(hepsi.notlar).length,
          randevu: randevular.length,
          randevuGeldi: gelis('R', randevular),
          randevuGelmedi: gelis('A', randevular),
          donusum: hepsi.donusenler.filter((a) => a.donusumSubeId === sube.id).length,
          anlasma: tutar(hepsi.onaylilar),
          kesinlesmemis: tutar(hepsi.kesinlesmemisler),
        }
      })
      .filter((s) => Object.values(s).some((deger) => typeof deger === 'number' && deger > 0))
    return c.json<PerformansOzet>({
      sorumlular,
      ozet: {
        toplamLead: hepsi.yeni.length,
        toplamAtananLead: hepsi.atanan.length,
        toplamGorusme: hepsi.notlar.length,
        toplamRandevu: hepsi.randevular.length,
        toplamRandevuGeldi: gelis('R'),
        toplamRandevuGelmedi: gelis('A'),
        toplamDonusum: hepsi.donusenler.length,
        toplamAnlasma: topla(hepsi.onaylilar, tutari),
        toplamKesinlesmemis: topla(hepsi.kesinlesmemisler, tutari),
      },
      subeOzet,
    })
  })

  app.post('/api/crm/performans/bekleyen-lista', async (c) => {
    const sorumluId = sorumluKapsami(c, rakam((await govdeOku(c)).sorumluId)) ?? reddet(400, 'Sorumlu seçilmedi')
    // The same two pools that make up toplamBekleyen, one after the other, so the length of this
    // list equals that figure.
    return c.json(
      [...havuz(depo, sorumluId, 0), ...havuz(depo, sorumluId, 9)].map(
        ({ id, ad, soyad, telefon, durumu, subeId, createDate }): BekleyenAday => ({
          id,
          ad,
          soyad,
          telefon,
          durumu,
          subeAd: subeAd(subeId),
          createDate,
        }),
      ),
    )
  })
  app.post('/api/crm/performans/gorusme-detail', async (c) => {
    const kapsam = kapsamOku(c, await govdeOku(c))
    const aday = adayBul()
    return c.json(
      gorusmeler(depo, kapsam).map((n): GorusmeSatiri => {
        const kim = aday(n.adayId)
        return {
          id: n.id,
          tarih: n.createDate,
          hastaAd: kim?.ad ?? '',
          hastaSoyad: kim?.soyad ?? '',
          hastaTel: kim?.telefon ?? '',
          durumu: n.durumu,
          icerik: n.icerik,
        }
      }),
    )
  })
  app.post('/api/crm/performans/arama-detail', async (c) => {
    const kapsam = kapsamOku(c, await govdeOku(c))
    const aday = adayBul()
    return c.json(
      aramalar(depo, kapsam).map(({ id, adayId, callDate, phoneNumber, callType, duration }): AramaSatiri => {
        const kim = aday(adayId)
        return { id, callDate, phoneNumber, callType, duration, hastaAd: kim?.ad ?? '', hastaSoyad: kim?.soyad ?? '' }
      }),
    )
  })
  app.post('/api/crm/performans/randevu-detail', async (c) => {
    const kapsam = kapsamOku(c, await govdeOku(c))
    const aday = adayBul()
    return c.json(
      verilenRandevular(depo, kapsam).map((r): RandevuSatiri => {
        // The candidate may be missing; the appointment is listed all the same, with empty names,
        // so that the number of rows still fits the summary.
        const kim = aday(r.adayId)
        return {
          id: r.id,
          hastaId: r.adayId,
          hastaAd: kim?.ad ?? '',
          hastaSoyad: kim?.soyad ?? '',
          hastaTel: kim?.telefon ?? '',
          createDate: r.verilmeTarih,
          baslamaTarih: r.baslamaTarih.replace(' ', 'T'),
          doktorAd: doktorAdi(depo, r.doktorId),
          subeAd: subeAd(r.subeId),
          durum: r.durum,
        }
      }),
    )
  })
  app.post('/api/crm/performans/hasta-lista', async (c) => {
    // Checked before the body is read. The other routes here limit what is seen through
    // sorumluKapsami instead.
    rolGerekli(c, (rol) => rol === 'ROLE_DIJITAL_MANAGER')
    const govde = await govdeOku(c)
    const kapsam = kapsamOku(c, govde)
    const { tip } = govde
    if (tip !== 'anlasma' && tip !== 'kesinlesmemis') return reddet(400, 'Liste okunamadı')
    const tutari = planTutarlari(depo)
    // One row for each patient, however many plans fell into the period.
    const hastalar = grupla(planlar(depo, kapsam, tip === 'anlasma' ? 'O' : 'K'), (p) => p.hastaId)
    return c.json(
      [...hastalar].map(([id, planlari]): PlanHastasi => {
        // Name and branch come from different places: the branch is that of the last plan in the
        // group's order, while planTarih is the latest day of all its plans, found by sorting the
        // dates as text.
        const hasta = bul(depo.hastalar, id)!
        return {
          id,
          hastaId: id,
          ad: hasta.ad,
          soyad: hasta.soyad,
          subeAd: subeAd(planSahibi(depo, planlari.at(-1)!).subeId),
          planTutar: topla(planlari, tutari),
          planTarih: planlari.map(planGunu).sort().at(-1)!,
        }
      }),
    )
  })
  return app
}
