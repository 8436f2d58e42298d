/*
 * Answers a management request with the patients' feedback of a period, along with figures per
 * branch, per doctor and overall. The route first turns the stored records into rows, then groups
 * those same rows, and sayilar counts each group by the same rules. A record names no doctor, so
 * hekimi works one out from the patient's agreed plans. gorusDemo fills the list that the route
 * reads.
 */
import { Hono } from 'hono'
import { tedaviToplami } from '../../src/management/gorus/gorus'
import type { GorusSayilari, GorusYaniti, HastaGorus } from '../../src/management/gorus/types'
import { grupla, sirala, topla } from '../../src/shared/liste/liste'
import { tamAd } from '../../src/shared/metin'
import { bugun, gunEkle, tarihGoster } from '../../src/shared/tarih'
import { doktorAdi } from '../cekirdek'
import { aralikOku, aralikta, govdeOku, kayitGunu } from '../girdi'
import { kayitSubesi } from '../kayitSahibi'
import type { Ortam } from '../kimlik'
import { hastaBorcu } from '../payments/borc'
import type { AlanSube } from '../payments/tablolar'
import { hastaDepolari } from '../patient/dizin'
import { rastgele } from '../rastgele'
import { yeniOnce } from '../sira'
import type { Depo } from '../store'
import { yonetimSubeleri } from './yetki'

export interface GorusKaydi extends AlanSube {
  id: number
  hastaId: number
  tarih: string
  /**
   * Null when the patient gave no score; such feedback still counts in the totals.
   */
  nps: number | null
  memnunSecenekler: string
  gelismeSecenekler: string
  icerik: string
  ticariOnay: boolean
}

/**
 * A percentage with one decimal: 1 of 3 gives 33.3. An empty whole gives 0 instead of NaN.
 */
const yuzde = (pay: number, payda: number) => (payda ? Math.round((pay / payda) * 1000) / 10 : 0)
function sayilar(gorusler: readonly HastaGorus[]): GorusSayilari {
  // The empty array makes flatMap drop missing scores, while a score of 0 is kept.
  const puanlar = gorusler.flatMap((g) => g.nps ?? [])
  const cokMemnun = puanlar.filter((p) => p >= 9).length
  const memnunDegil = puanlar.filter((p) => p < 7).length
  const onayliIleti = gorusler.filter((g) => g.ticariOnay).length
  // Scores 10, 9, 8 and 3 give two very satisfied, one undecided and one dissatisfied, an average
  // of 7.5 and a recommendation score of 25. The consent rate is taken over all feedback, also
  // that without a score.
  return {
    ortalamaPuan: puanlar.length ? Math.round((topla(puanlar, Number) / puanlar.length) * 10) / 10 : null,
    tavsiyeSkoru: Math.round(yuzde(cokMemnun - memnunDegil, puanlar.length)),
    cokMemnun,
    kararsiz: puanlar.length - cokMemnun - memnunDegil,
    memnunDegil,
    onayliIleti,
    onayliIletiOran: yuzde(onayliIleti, gorusler.length),
  }
}

/** The doctor with whom the patient had agreed by then: a later agreement is perhaps another one's. */
function hekimi({ planlar }: Depo, { hastaId, tarih }: GorusKaydi) {
  const anlasmalar = sirala(
    planlar.filter((p) => p.hastaId === hastaId && p.onay),
    (p) => kayitGunu(p.onaylamaTarih),
  )
  // With agreements on 1 March and 1 May, feedback of 10 April belongs to the March doctor.
  // Feedback of February precedes both and falls back to the first agreement. Without any
  // agreement the result is undefined.
  return (anlasmalar.findLast((p) => kayitGunu(p.onaylamaTarih) <= tarih) ?? anlasmalar.at(0))?.onay?.doktorId
}

/** What the patients said about the clinics. */
export function gorusRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  app.post('/api/v2/ceo/gorus/list', async (c) => {
    // Serves both as the source of branch names and as the limit on what the user sees: feedback
    // of a branch not in this map is left out.
    const subeler = new Map(yonetimSubeleri(c, depo).map((s) => [s.id, s.ad]))
    const { basTar, bitTar } = await govdeOku(c)
    const donem = aralikOku(basTar, bitTar)
    const kendiDeposu = hastaDepolari(depo)
    const hastalar = new Map(depo.hastalar.map((h) => [h.id, h]))
    const subesi = kayitSubesi(depo)
    // filter makes a new array, so the sort does not reorder the store.
    const satirlar = depo.hastaGorusleri
      .filter((g) => aralikta(g.tarih, donem) && subeler.has(subesi(g)))
      .sort((a, b) => yeniOnce(a, b))
      .map((g): HastaGorus => {
        // Taken out here so that the spread below does not send it along.
        const { alanSubeId, ...gorus } = g
        const hasta = hastalar.get(g.hastaId)!
        const kendi = kendiDeposu(hasta.id)
        return {
          ...gorus,
          tarih: tarihGoster(g.tarih),
          tarihIso: g.tarih,
          subeAd: subeler.get(subesi(g))!,
          hastaAd: tamAd(hasta),
          telefon: hasta.telefon,
          hekim: doktorAdi(depo, hekimi(kendi, g)),
          tedaviUcret: hastaBorcu(kendi, hasta.id).toplamBorc,
          ticariOnay: g.ticariOnay ? 1 : 0,
        }
      })
    // Rows with an empty name form no group, so the doctors' counts can add up to less than
    // toplamGorus.
    const gruplar = (ad: 'subeAd' | 'hekim') => [...grupla(satirlar, (s) => s[ad])].filter(([deger]) => deger)
    const yanit: GorusYaniti = {
      satirlar,
      subeOzet: gruplar('subeAd').map(([ad, grup]) => ({
        ad,
        toplam: grup.length,
        ortalamaPuan: sayilar(grup).ortalamaPuan,
      })),
      hekimOzet: gruplar('hekim').map(([ad, grup]) => ({
        ad,
        toplam: grup.length,
        ...sayilar(grup),
        tedaviUcret: tedaviToplami(grup),
      })),
      ozet: { toplamGorus: satirlar.length, ...sayilar(satirlar), tedaviUcretToplam: tedaviToplami(satirlar) },
    }
    return c.json(yanit)
  })
  return app
}

const YORUMLAR = ['Herkese tavsiye ederim.', 'Çok beklettiler.', '', 'Hekimim çok ilgiliydi, teşekkürler.', '=1+1', '']
/** Every fourth patient under treatment has said something; some of them twice, some without a score. */
export function gorusDemo(depo: Depo) {
  const r = rastgele(601)
  const hastalar = [...new Set(depo.tedaviler.map((t) => t.hastaId))].filter((_, i) => i % 4 === 0)
  // The position decides most of the variety: i = 0, 7, 14 speak twice, i = 5, 11, 17 give no
  // score, and multiples of 3 have not consented to messages.
  for (const [i, hastaId] of hastalar.entries())
    for (let n = 0; n <= (i % 7 ? 0 : 1); n++)
      depo.hastaGorusleri.push({
        id: depo.yeniId(),
        hastaId,
        tarih: gunEkle(bugun(), -r.arasi(0, 80)),
        nps: i % 6 === 5 ? null : r.sec([10, 10, 9, 9, 8, 7, 6, 3]),
        memnunSecenekler: r.sec(['hekim,tedavi', 'temizlik, asistan', 'ortam', '', 'guleryuz']),
        gelismeSecenekler: r.sec(['bekleme', 'randevu,fiyat', '', 'otopark', '']),
        icerik: YORUMLAR[i % YORUMLAR.length],
        ticariOnay: i % 3 !== 0,
      })
}
