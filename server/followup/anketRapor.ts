/*
 * Turns the stored survey messages into the figures and rows of the follow-up reports, and lets
 * the unit start the engine by hand. `mesajlar` joins messages with patient and branch; from there
 * sendings are chosen by their own day and answers by the day they came in. The two sets can
 * therefore differ within one report. The report handlers only read `depo`; the manual start is
 * what changes it.
 */
import { Hono } from 'hono'
import {
  BILGI_CEVABI,
  CEVAP_DURUMLARI,
  mesajKatmani,
  npsGrubu,
  type AnketKatmani,
  type AnketSegmenti,
} from '../../src/followup/anket'
import { bolumdeMi } from '../../src/followup/bolumler'
import type {
  AnketSinyali,
  KomutaRaporu,
  KomutaSubesi,
  NpsCevabi,
  NpsGonderimi,
  NpsOzeti,
  NpsRaporu,
  OtomasyonRaporu,
  OtomasyonSatiri,
  SurecGeriBildirimi,
  SurecRaporu,
} from '../../src/followup/anket/types'
import { grupla, topla } from '../../src/shared/liste/liste'
import { tamAd } from '../../src/shared/metin'
import { htbMi } from '../../src/shared/oturum/roller'
import { bugun } from '../../src/shared/tarih'
import { aralikOku, aralikta, govdeOku, kayitGunu, rakam, type Aralik } from '../girdi'
import { anketSubesi } from '../kayitSahibi'
import { rolGerekli, subeGerekli, type Ortam } from '../kimlik'
import type { HastaKaydi } from '../patient/tablolar'
import { yenidenEskiye } from '../sira'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { gonderildiMi, sorunMu, type AnketCevapKaydi, type AnketMesajKaydi } from './anketKaydi'
import { motoruCalistir } from './anketMotoru'
import { kok } from './anketMetni'

/**
 * `subeId` is the branch the message counts for, which can differ from the patient's present
 * branch. Group by this one, not by `hasta.subeId`.
 */
interface Giden {
  mesaj: AnketMesajKaydi
  hasta: HastaKaydi
  subeId: number
}
/**
 * Lifts the answer out of the message, so that code working on answers needs no check for a
 * missing one.
 */
interface Cevapli extends Giden {
  cevap: AnketCevapKaydi
}
/**
 * Whole percent, and 0 instead of a division by zero: 2 of 3 gives 67, 0 of 0 gives 0.
 */
const yuzdesi = (pay: number, payda: number) => (payda ? Math.round((pay * 100) / payda) : 0)
/**
 * The planned time stands in until a message has gone out, so waiting rows can be sorted and dated
 * too.
 */
const an = ({ mesaj }: Giden) => mesaj.gonderimTarih ?? mesaj.planlananTarih

/** The messages of some branches: what was sent stays theirs, what is still to come goes along with the patient. */
function mesajlar(depo: Depo, subeIdler: readonly number[], segment: AnketSegmenti): Giden[] {
  // Leaving deleted patients out of the map also drops their messages, so past figures shrink when
  // a patient is deleted.
  const hastalar = new Map(depo.hastalar.filter((h) => !h.silindi).map((h) => [h.id, h]))
  return depo.anketMesajlari.flatMap((mesaj) => {
    const hasta = hastalar.get(mesaj.hastaId)
    if (!hasta || mesaj.segment !== segment || mesaj.islenmedi) return []
    const subeId = anketSubesi(mesaj, hasta)
    return subeIdler.includes(subeId) ? [{ mesaj, hasta, subeId }] : []
  })
}
/** What is still to come belongs to a period that reaches up to today. */
const donemdekiler = (hepsi: readonly Giden[], donem: Aralik) =>
  hepsi.filter((g) => aralikta([kayitGunu(an(g)), bugun()].sort()[0], donem))
/**
 * Answers are counted among the sent messages, which keeps `oran` at 100 or below.
 */
function sayilar(gidenler: readonly Giden[]) {
  const gonderildi = gidenler.filter((g) => gonderildiMi(g.mesaj))
  const cevap = gonderildi.filter((g) => g.mesaj.cevap).length
  return {
    gonderildi: gonderildi.length,
    cevap,
    oran: yuzdesi(cevap, gonderildi.length),
    bekleyen: gidenler.filter((g) => g.mesaj.durum === 'BEKLIYOR').length,
  }
}
/**
 * Meant for messages to approved patients. The undecided have a numbering of their own from 1 to
 * 3, which would be mistaken for layers.
 */
const katmanSayilari = (gidenler: readonly Giden[], katman: AnketKatmani) =>
  sayilar(gidenler.filter((g) => mesajKatmani(g.mesaj.mesajNo) === katman))

/** The answers of a period, the latest first. `guncel` tells those that the patient has not answered anew since. */
function cevaplar(hepsi: readonly Giden[], donem: Aralik, hangileri: (cevap: AnketCevapKaydi) => boolean = () => true) {
  const cevapli = hepsi.flatMap((g): Cevapli[] =>
    g.mesaj.cevap && hangileri(g.mesaj.cevap) ? [{ ...g, cevap: g.mesaj.cevap }] : [],
  )
  // The order matters twice: the rows go out newest first, and the loop below takes the first hit
  // per patient as the latest.
  const sirali = yenidenEskiye(cevapli, (c) => c.cevap.tarih)
  const sonuncular = new Map<number, Cevapli>()
  // Built before the period is applied. A March answer followed by one in April is therefore not
  // current, even in a report on March alone.
  for (const c of sirali) if (!sonuncular.has(c.hasta.id)) sonuncular.set(c.hasta.id, c)
  // The comparison is by identity, so it has to happen on the objects of `sirali` while the copy
  // is being made.
  return sirali
    .filter((c) => aralikta(c.cevap.tarih, donem))
    .map((c) => ({ ...c, guncel: sonuncular.get(c.hasta.id) === c }))
}
type Cevaplar = ReturnType<typeof cevaplar>
/**
 * The condition goes in as `hangileri`, so a score is outdated only by a newer score, not by a
 * later answer without one. Comparing with null keeps a score of 0.
 */
const npsCevaplari = (hepsi: readonly Giden[], donem: Aralik) => cevaplar(hepsi, donem, (cevap) => cevap.nps != null)

function npsOzeti(hepsi: Cevaplar): NpsOzeti {
  // One score per patient at most, since older ones are not current. Filtering by branch
  // beforehand doesn't change which answer is current.
  const puanlar = hepsi.filter((c) => c.guncel).map((c) => c.cevap.nps!)
  const grup = (ad: string) => puanlar.filter((nps) => npsGrubu(nps) === ad).length
  const [promoter, pasif, detraktor] = [grup('PROMOTER'), grup('PASIF'), grup('DETRAKTOR')]
  const adet = puanlar.length
  // No answers give null, because 0 is a possible result. Five promoters, two passives and three
  // detractors make (5 - 3) * 100 / 10 = 20; scores adding up to 26 over three patients average
  // 8.67.
  return {
    npsSkoru: adet ? Math.round(((promoter - detraktor) * 100) / adet) : null,
    ortalama: adet ? Math.round((topla(puanlar, (nps) => nps) * 100) / adet) / 100 : null,
    promoter,
    pasif,
    detraktor,
    toplamCevap: adet,
  }
}

/** What the survey screens of the follow-up unit show. */
export function anketRaporRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const subeAd = (id: number) => bul(depo.subeler, id)!.ad

  const npsSatiri = ({ hasta, subeId, cevap, guncel }: Cevaplar[number]): NpsCevabi => ({
    tarih: cevap.tarih,
    subeAd: subeAd(subeId),
    hastaId: hasta.id,
    hastaAd: tamAd(hasta),
    nps: cevap.nps,
    grup: cevap.nps == null ? null : npsGrubu(cevap.nps),
    yorum: cevap.yorum,
    memnun: cevap.memnun,
    gelisme: cevap.gelisme,
    guncelMi: Number(guncel),
  })
  // Serves both the overview and the process report. The greeting takes number 1, so the pulse
  // message with number 3 is shown as round 2.
  function sinyal({ hasta, subeId, cevap, guncel, mesaj }: Cevaplar[number]): AnketSinyali {
    const katman = mesajKatmani(mesaj.mesajNo)
    return {
      tarih: cevap.tarih,
      subeAd: subeAd(subeId),
      hastaId: hasta.id,
      hastaAd: tamAd(hasta),
      kaynak: katman === 'C' ? 'NPS' : katman === 'B' ? 'NABIZ' : 'KARSILAMA',
      turNo: katman === 'B' ? mesaj.mesajNo - 1 : null,
      nps: cevap.nps,
      yorum: cevap.yorum,
      bildirimYapildi: Number(cevap.bildirimYapildi),
      guncelMi: Number(guncel),
    }
  }
  const gonderim = ({ mesaj, hasta }: Giden): NpsGonderimi => ({
    id: mesaj.id,
    hastaId: hasta.id,
    hastaAd: tamAd(hasta),
    mesajNo: mesaj.mesajNo,
    kanal: mesaj.kanal,
    durum: mesaj.durum,
    planlananTarih: mesaj.planlananTarih,
    gonderimTarih: mesaj.gonderimTarih,
    cevaplandiMi: Number(!!mesaj.cevap),
    mesajMetni: mesaj.mesajMetni,
  })

  app.post('/api/v2/htb/anket-oto/komuta', async (c) => {
    // Access to either of the two sections is enough here, while the other handlers ask for
    // `htbMi`.
    rolGerekli(c, (rol) => bolumdeMi(rol, ['ONAYLI', 'KESIN']))
    const { basTar, bitTar } = await govdeOku(c)
    const donem = aralikOku(basTar, bitTar)
    const subeIdler = c.get('subeIdler')
    // Kept without the period, because `cevaplar` needs the later answers as well to tell which
    // are current.
    const onaylilar = mesajlar(depo, subeIdler, 'ONAYLI')
    // `s1` stands for the undecided and `s2` for the approved. A waiting message planned for next
    // month counts as today's, so a period that ended yesterday leaves it out.
    const s1 = donemdekiler(mesajlar(depo, subeIdler, 'KESIN'), donem)
    const s2 = donemdekiler(onaylilar, donem)
    // Filtered after `cevaplar`, unlike the scores: a later contented answer thus closes an
    // earlier problem, which stays in the list but is no longer current.
    const sorunlar = cevaplar(onaylilar, donem).filter((s) => sorunMu(s.cevap))
    const npsler = npsCevaplari(onaylilar, donem)
    const { npsSkoru, ortalama, promoter, pasif, detraktor, toplamCevap } = npsOzeti(npsler)
    const [kesin, onayli] = [sayilar(s1), sayilar(s2)]
    const [a, b, kapanis] = (['A', 'B', 'C'] as const).map((katman) => katmanSayilari(s2, katman))

    const subeler = depo.subeler
      .filter((s) => subeIdler.includes(s.id))
      .map(({ id, ad }): KomutaSubesi => {
        const subede = (g: Giden) => g.subeId === id
        const [ilk, ikinci] = [sayilar(s1.filter(subede)), sayilar(s2.filter(subede))]
        // Whether an answer is current was settled across all the user's branches. A patient who
        // scored in two of them counts in the branch of the later score.
        const nps = npsOzeti(npsler.filter(subede))
        return {
          subeId: id,
          subeAd: ad,
          s1Cevap: ilk.cevap,
          s1Gond: ilk.gonderildi,
          s1Oran: ilk.oran,
          s2Cevap: ikinci.cevap,
          s2Gond: ikinci.gonderildi,
          s2Oran: ikinci.oran,
          npsSkoru: nps.npsSkoru,
          npsToplam: nps.toplamCevap,
          sorunAcik: sorunlar.filter((s) => s.guncel && subede(s)).length,
        }
      })
    // `sorunToplam` counts every problem of the period, `sorunAcik` those not answered anew since.
    // `cevapToplam` covers the approved patients alone.
    return c.json({
      ozet: {
        npsSkoru,
        npsOrtalama: ortalama,
        npsToplam: toplamCevap,
        promoter,
        pasif,
        detraktor,
        sorunAcik: sorunlar.filter((s) => s.guncel).length,
        sorunToplam: sorunlar.length,
        s1Gonderildi: kesin.gonderildi,
        s1Cevap: kesin.cevap,
        s1Bekleyen: kesin.bekleyen,
        s1Oran: kesin.oran,
        s2Gonderildi: onayli.gonderildi,
        s2Bekleyen: onayli.bekleyen,
        s2Oran: onayli.oran,
        cevapToplam: onayli.cevap,
        aGond: a.gonderildi,
        cevapA: a.cevap,
        aOran: a.oran,
        bGond: b.gonderildi,
        cevapB: b.cevap,
        bOran: b.oran,
        cGond: kapanis.gonderildi,
        cevapC: kapanis.cevap,
        cOran: kapanis.oran,
      },
      subeler,
      sorunlar: sorunlar.map(sinyal),
      npsSatirlar: npsler.map(npsSatiri),
    } satisfies KomutaRaporu)
  })

  app.post('/api/v2/htb/anket-oto/rapor', async (c) => {
    rolGerekli(c, htbMi)
    const { subeId, basTar, bitTar } = await govdeOku(c)
    const gidenler = donemdekiler(mesajlar(depo, [subeGerekli(c, rakam(subeId))], 'KESIN'), aralikOku(basTar, bitTar))
    const { gonderildi, cevap, oran, bekleyen } = sayilar(gidenler)
    const gonderilen = gidenler.filter((g) => gonderildiMi(g.mesaj))
    // Runs over all messages of the period, not just the sent ones, since stopped and cancelled
    // rows are wanted.
    const adet = (uyar: (m: AnketMesajKaydi) => boolean) => gidenler.filter((g) => uyar(g.mesaj)).length
    // Only answers about reasons count. '1,6' and '2' give the codes 1, 6 and 2, so the reasons
    // can outnumber the answers. An empty choice becomes 0 and is dropped by `filter(Boolean)`.
    const nedenler = gonderilen
      .flatMap((g) => (g.mesaj.cevap?.tip === 1 ? (g.mesaj.cevap.secenekler ?? '').split(',') : []))
      .map((kod) => Number(kod.trim()))
      .filter(Boolean)
    return c.json({
      ozet: {
        gonderildi,
        wp: gonderilen.filter((g) => g.mesaj.kanal === 'WP').length,
        sms: gonderilen.filter((g) => g.mesaj.kanal === 'SMS').length,
        cevapli: cevap,
        cevapOrani: oran,
        bekleyen,
        durdu: adet((m) => m.durum === 'DURDU'),
        iptal: adet((m) => m.durum === 'IPTAL'),
        kategoriler: [...grupla(gonderilen, (g) => g.mesaj.kategori)].map(([kategori, grup]) => {
          // These names hide the totals of the same name above, within this group only.
          const { gonderildi, cevap, oran } = sayilar(grup)
          return { kategori, gonderim: gonderildi, cevap, oran }
        }),
        redNedenleri: [...grupla(nedenler, (kod) => kod)]
          .map(([secenek, { length }]) => ({ secenek, adet: length }))
          .sort((a, b) => b.adet - a.adet),
      },
      satirlar: yenidenEskiye(gidenler, an).map((g): OtomasyonSatiri => {
        // A missing answer passes through the `cevap &&` fields unchanged. A `tip` of -1 is
        // reported as RANDEVU and gets 1 in `cevapAnketTip`.
        const { kategori, mesajTip, iptalNedeni, anchorTarih, cevap } = g.mesaj
        return {
          ...gonderim(g),
          kategori,
          mesajTip,
          iptalNedeni,
          anchorTarih,
          cevapTip: cevap && (cevap.tip === -1 ? 'RANDEVU' : 'SAYFA'),
          cevapAnketTip: cevap && (cevap.tip === BILGI_CEVABI ? BILGI_CEVABI : 1),
          cevapTarih: cevap?.tarih ?? null,
          cevapDetay: cevap?.secenekler ?? null,
          cevapDiger: cevap?.diger ?? null,
          cevapGenel: cevap?.genel ?? null,
        }
      }),
    } satisfies OtomasyonRaporu)
  })

  app.post('/api/v2/htb/anket-oto/nps-rapor', async (c) => {
    rolGerekli(c, htbMi)
    const { subeId, basTar, bitTar } = await govdeOku(c)
    const donem = aralikOku(basTar, bitTar)
    const hepsi = mesajlar(depo, [subeGerekli(c, rakam(subeId))], 'ONAYLI')
    const gidenler = donemdekiler(hepsi, donem)
    const { gonderildi, cevap, oran, bekleyen } = sayilar(gidenler)
    const [a, b, kapanis] = (['A', 'B', 'C'] as const).map((katman) => katmanSayilari(gidenler, katman))
    // Starts from `hepsi`, not from `gidenler`: a message sent on 30 April and answered on 2 May
    // adds its score to May, but its sending and `cevapli` to April.
    const npsler = npsCevaplari(hepsi, donem)
    return c.json({
      ozet: npsOzeti(npsler),
      gonderimOzet: {
        gonderildi,
        bekleyen,
        cevapli: cevap,
        cevapOrani: oran,
        a: a.gonderildi,
        b: b.gonderildi,
        c: kapanis.gonderildi,
        cevapA: a.cevap,
        cevapB: b.cevap,
        cevapC: kapanis.cevap,
      },
      satirlar: npsler.map(npsSatiri),
      gonderimSatirlar: yenidenEskiye(gidenler, an).map(gonderim),
    } satisfies NpsRaporu)
  })

  app.post('/api/v2/htb/anket-oto/surec-rapor', async (c) => {
    rolGerekli(c, htbMi)
    const { basTar, bitTar } = await govdeOku(c)
    const donem = aralikOku(basTar, bitTar)
    const subeIdler = c.get('subeIdler')
    // Keeps answers that carry a `durum`, which is what makes the `!` in the rows below hold.
    const surec = cevaplar(mesajlar(depo, subeIdler, 'ONAYLI'), donem).filter((s) => s.cevap.durum)
    // Used for the total and for each branch; a branch without answers gets zeros rather than
    // being left out.
    const say = (liste: Cevaplar) => {
      const adet = (durum: number) => liste.filter((s) => s.cevap.durum === durum).length
      return {
        toplam: liste.length,
        olumlu: adet(1),
        notr: adet(2),
        olumsuz: adet(3),
        olumluOran: yuzdesi(adet(1), liste.length),
      }
    }
    // `nabiz` is whatever remains after the greetings, so it relies on closing answers having no
    // `durum` of their own.
    const karsilama = surec.filter((s) => mesajKatmani(s.mesaj.mesajNo) === 'A').length
    return c.json({
      ozet: {
        ...say(surec),
        karsilama,
        nabiz: surec.length - karsilama,
        sorunAcik: surec.filter((s) => s.guncel && sorunMu(s.cevap)).length,
      },
      subeler: depo.subeler
        .filter((s) => subeIdler.includes(s.id))
        .map(({ id, ad }) => ({ subeId: id, subeAd: ad, ...say(surec.filter((s) => s.subeId === id)) })),
      satirlar: surec.map((s): SurecGeriBildirimi => {
        // `kaynak` and `turNo` are taken out because this report names the source `tip`; the other
        // fields are picked from `ortak` one by one.
        const { kaynak, turNo, ...ortak } = sinyal(s)
        return {
          id: s.mesaj.id,
          createDate: ortak.tarih,
          subeAd: ortak.subeAd,
          yorum: ortak.yorum,
          hastaId: ortak.hastaId,
          hastaAd: ortak.hastaAd,
          tip: kaynak,
          turNo,
          tipAd: kaynak === 'NABIZ' ? 'Süreç Nabzı' : 'Karşılama',
          durum: s.cevap.durum!,
          durumAd: CEVAP_DURUMLARI[s.cevap.durum!].ad,
          sorunVar: Number(sorunMu(s.cevap)),
        }
      }),
    } satisfies SurecRaporu)
  })

  app.post('/api/v2/htb/anket-oto/tetikle', (c) => {
    rolGerekli(c, htbMi)
    // The links in the messages sent by this run begin with the origin of this very request.
    return c.json(motoruCalistir(depo, kok(c)))
  })
  return app
}
