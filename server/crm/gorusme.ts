/*
 * Answers the report on conversation notes with one page of rows, the total and a summary for each
 * agent. The route filters the notes by agent, period, result and branch and puts the newest
 * first. The page is cut from that list, but ozet gets all of it, so the summary is the same on
 * each page. There the calls, appointments and waiting candidates are added, and one measuring
 * function runs over the agent's whole work and again over each branch.
 */
import { Hono } from 'hono'
import { LEAD_DURUM_ADLARI } from '../../src/crm/aday'
import {
  RAPOR_SONUCLARI,
  type GorusmeListesi,
  type GorusmeOlculeri,
  type GorusmeRaporSatir,
  type RandevuUyariSatir,
} from '../../src/crm/gorusme/types'
import { grupla, topla } from '../../src/shared/liste/liste'
import { aralikOku, govdeOku, metin, rakam, type Aralik } from '../girdi'
import { reddet } from '../hata'
import { kullaniciAdi, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { enYeni, sorumluKapsami } from './aday'
import { aramalar, calisanlar, dusenRandevular, farkliKisi, gorusmeler, havuz, konusulduMu } from './sayim'
import type { AdayKaydi, GorusmeNotKaydi } from './tablolar'

export function gorusmeRoutes(depo: Depo) {
  const app = new Hono<Ortam>()

  app.post('/api/crm/gorusme/list', async (c) => {
    const govde = await govdeOku(c)
    const sorumluId = sorumluKapsami(c, rakam(govde.sorumluId))
    const aralik = aralikOku(govde.bas, govde.bit)
    const [page, size, durum] = [rakam(govde.page) ?? 0, rakam(govde.size) ?? 200, rakam(govde.durum)]
    // Pages count from 0. A number that is no whole one would cut the list at odd places, and a
    // size above 1000 is refused, not lowered.
    if (!Number.isInteger(page) || page < 0 || !Number.isInteger(size) || size < 1 || size > 1000)
      return reddet(400, 'Sayfa okunamadı')
    const subeAd = metin(govde.subeAd)

    const adaylar = new Map(depo.adaylar.map((a) => [a.id, a]))
    const subeAdi = (aday: AdayKaydi | undefined) => bul(depo.subeler, aday?.subeId)?.ad ?? ''
    // Notes without a known candidate go first, which is why satir and the warning list may read
    // the candidate without a check. The result is compared with null because 0 would be a value
    // to filter by.
    const uyanlar = gorusmeler(depo, { sorumluId, aralik })
      .filter((n) => adaylar.has(n.adayId))
      .filter((n) => durum == null || n.durumu === durum)
      .filter((n) => !subeAd || subeAdi(adaylar.get(n.adayId)) === subeAd)
    // The order matters beyond the page: olc takes the first note of each candidate as the latest.
    const notlar = enYeni(uyanlar, (n) => n.createDate)

    // Keyed by candidate and day, as in "12 2026-06-15", so a note shows the calls of its own day,
    // whichever agent made them.
    const gunun = grupla(depo.aramaKayitlari, (a) => `${a.adayId} ${a.callDate.slice(0, 10)}`)
    // Only follow-ups with status 0 count, and of several for one candidate the last in the table
    // is shown.
    const planlar = new Map(depo.followuplar.filter((f) => f.status === 0).map((f) => [f.adayId, f]))
    function satir(not: GorusmeNotKaydi): GorusmeRaporSatir {
      const aday = adaylar.get(not.adayId)!
      const plan = planlar.get(aday.id)
      return {
        id: not.id,
        hastaId: aday.id,
        createDate: not.createDate,
        sorumlu: kullaniciAdi(depo, not.userId),
        subeAd: subeAdi(aday),
        hastaAdSoyad: `${aday.ad} ${aday.soyad}`,
        hastaCreateDate: aday.createDate,
        hastaDurumStr: LEAD_DURUM_ADLARI[aday.durumu],
        hastaTelefon: aday.telefon,
        durumu: not.durumu,
        durumuStr: RAPOR_SONUCLARI[not.durumu] ?? String(not.durumu),
        icerik: not.icerik,
        sonFollowUpPlanAt: plan?.planAt ?? null,
        sonFollowUpNote: plan?.note ?? '',
        callRecords: (gunun.get(`${aday.id} ${not.createDate.slice(0, 10)}`) ?? []).map(
          ({ callType, callDate, duration }) => ({ callType, callDate, duration }),
        ),
      }
    }
    // Page 2 of size 50 holds the notes at 100 to 149. A page past the end is empty, but total and
    // summary still come.
    const yanit: GorusmeListesi = {
      items: notlar.slice(page * size, (page + 1) * size).map(satir),
      total: notlar.length,
      ozet: ozet(depo, notlar, aralik, adaylar, subeAdi, subeAd, sorumluId),
    }
    return c.json(yanit)
  })
  return app
}

/** The agents with their listed notes and all their work of the period, as a whole and branch by branch. */
function ozet(
  depo: Depo,
  notlar: readonly GorusmeNotKaydi[],
  aralik: Aralik,
  adaylar: ReadonlyMap<number, AdayKaydi>,
  subeAdi: (aday: AdayKaydi | undefined) => string,
  yalnizSube: string,
  sorumluId: number | null,
): GorusmeListesi['ozet'] {
  // Appointments of all agents and days, since a note may be borne out by one that a colleague
  // entered.
  const randevular = grupla(depo.crmRandevular, (r) => r.adayId)
  const adaySubesi = (k: { adayId: number | null }) => subeAdi(adaylar.get(k.adayId ?? 0))
  // An appointment counts for the branch it is held in, which may differ from the candidate's.
  const randevuSubesi = ({ subeId }: { subeId: number }) => bul(depo.subeler, subeId)?.ad ?? ''
  // Whoever wrote no notes may still have called, and has work waiting.
  const kimler =
    sorumluId == null
      ? calisanlar(depo, aralik, { bekleyenler: true })
      : [{ id: sorumluId, adSoyad: kullaniciAdi(depo, sorumluId) }]

  return kimler.map(({ id, adSoyad }) => {
    const kapsam = { sorumluId: id, aralik }
    // Only the notes have passed the filter on the result. Calls, appointments and waiting
    // candidates are taken in full, so choosing a result doesn't lower them.
    const kendi = {
      notlar: notlar.filter((n) => n.userId === id),
      aramalar: aramalar(depo, kapsam),
      randevular: dusenRandevular(depo, kapsam),
      donulecek: havuz(depo, id, 9),
      aranmayan: havuz(depo, id, 0),
    }
    type Isler = typeof kendi
    const subede = (ad: string): Isler => ({
      notlar: kendi.notlar.filter((n) => adaySubesi(n) === ad),
      aramalar: kendi.aramalar.filter((a) => adaySubesi(a) === ad),
      randevular: kendi.randevular.filter((r) => randevuSubesi(r) === ad),
      donulecek: kendi.donulecek.filter((a) => subeAdi(a) === ad),
      aranmayan: kendi.aranmayan.filter((a) => subeAdi(a) === ad),
    })
    function olc(isler: Isler): GorusmeOlculeri & { randevuUyariList: RandevuUyariSatir[] } {
      // Counts notes, not people: a candidate noted twice with 10 counts twice here and once in
      // sonNotlar.
      const sonuclu = (...sonuclar: number[]) => isler.notlar.filter((n) => sonuclar.includes(n.durumu)).length
      // The notes come newest first.
      const sonNotlar = [...grupla(isler.notlar, (n) => n.adayId).values()].map((n) => n[0])
      const verildi = sonNotlar.filter((n) => n.durumu === 10)
      // An appointment on the day of the note or later bears it out, whatever its state. For a
      // note of 15 June one of the 15th is enough; one of the 14th, or none at all, puts the
      // candidate on the warning list.
      const randevusuz = verildi.filter(
        (n) => !randevular.get(n.adayId)?.some((r) => r.baslamaTarih.slice(0, 10) >= n.createDate.slice(0, 10)),
      )
      // A part of the calls, not an addition: these are in callAdet and callSureSn as well.
      const whatsapp = isler.aramalar.filter((a) => a.callType.startsWith('WA_'))
      const gelis = (durum: string) => isler.randevular.filter((r) => r.durum === durum).length
      return {
        toplam: isler.notlar.length,
        notHasta: sonNotlar.length,
        randevuVerildi: sonuclu(10),
        olumluTakibe: sonuclu(3),
        kararsiz: sonuclu(13),
        ulasilmiyor: sonuclu(1),
        olumsuz: sonuclu(2),
        diger: isler.notlar.length - sonuclu(10, 3, 13, 1, 2),
        callAdet: isler.aramalar.length,
        callHasta: farkliKisi(isler.aramalar.filter(konusulduMu)),
        callAranan: farkliKisi(isler.aramalar),
        callSureSn: topla(isler.aramalar, (a) => a.duration),
        waAdet: whatsapp.length,
        waSureSn: topla(whatsapp, (a) => a.duration),
        donulecek: isler.donulecek.length,
        aranmayan: isler.aranmayan.length,
        gunRandevuGelen: gelis('R'),
        gunRandevuGelmedi: gelis('A'),
        gunRandevuBekleyen: gelis('B'),
        randevuHasta: verildi.length - randevusuz.length,
        randevuUyari: randevusuz.length,
        randevuUyariList: randevusuz.map((n) => {
          const aday = adaylar.get(n.adayId)!
          return {
            hastaId: aday.id,
            adSoyad: `${aday.ad} ${aday.soyad}`,
            telefon: aday.telefon,
            subeAd: subeAdi(aday),
            notTarih: n.createDate,
          }
        }),
        olumluHasta: sonNotlar.filter((n) => n.durumu === 3).length,
        olumsuzHasta: sonNotlar.filter((n) => n.durumu === 2).length,
      }
    }
    // Gathers each branch that any of the agent's work belongs to. Work without a branch has an
    // empty name and is dropped below, so the branches can add up to less than the agent's whole.
    const calisilan = [
      ...[...kendi.notlar, ...kendi.aramalar].map(adaySubesi),
      ...kendi.randevular.map(randevuSubesi),
      ...[...kendi.donulecek, ...kendi.aranmayan].map(subeAdi),
    ]
    // A chosen branch is listed even where the agent did nothing in it, with zeros.
    const subeler = yalnizSube ? [yalnizSube] : [...new Set(calisilan)].filter(Boolean)
    // With a branch chosen, the agent's own figures are narrowed to it too and equal those of the
    // single entry below them.
    return {
      sorumluAd: adSoyad,
      ...olc(yalnizSube ? subede(yalnizSube) : kendi),
      subeler: subeler.map((ad) => ({ subeAd: ad, ...olc(subede(ad)) })),
    }
  })
}
