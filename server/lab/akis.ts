/*
 * Answers how long laboratory orders take: a summary of average days for a period, a list of the
 * orders waiting now, and the branches to choose from. Durations are worked out on each request
 * from the dated stage rows: `gecisler` measures from one row to the next, `blokGecisi` a whole
 * stretch, and `gunler` averages either by category. The handlers check the role first; the two
 * that read orders then narrow them through `olculer`.
 */
import { Hono } from 'hono'
import { bekleyenAd, isAdi, ISLER, type OlcuDurum } from '../../src/lab/olcu'
import { akisGorurMu } from '../../src/lab/rapor/akis'
import type {
  AkisAsamaSatiri,
  AkisBekleyenSatiri,
  AkisBlokSatiri,
  AkisGunleri,
  AkisKategori,
  AkisOlcuSatiri,
  AkisOzet,
  AkisUzunSatiri,
} from '../../src/lab/rapor/types'
import { topla } from '../../src/shared/liste/liste'
import { htbMi } from '../../src/shared/oturum/roller'
import { simdiMetni, tarihOku } from '../../src/shared/tarih'
import { aralikOku, aralikta, govdeOku, rakam, type Aralik, type Govde } from '../girdi'
import { olcuSubesi } from '../kayitSahibi'
import { rolGerekli, type Baglam, type Ortam } from '../kimlik'
import type { Depo } from '../store'
import { isteyenKunyesi, labMi, olcuKunyesi, uyeYaniti } from './olcu'
import { labSubeleri } from './rakamlar'
import type { OlcuKaydi } from './tablolar'

/** Orders that wait for these lie in the laboratory, or are on their way there. */
const LABDAKILER: readonly OlcuDurum[] = ['B', 'C', 'C1', 'FR', 'D', 'E', 'PR', 'E1', 'M', 'N1', 'KK', 'N']
/** The works from the clinic's shipment to the arrival back there. */
const YOLDAKI_ISLER = ISLER.slice(ISLER.indexOf('B'), ISLER.indexOf('G') + 1)
/**
 * A stage that isn't named here is reported as 'ORTAK'.
 */
const YOLLAR: Partial<Record<OlcuDurum, AkisAsamaSatiri['yol']>> = {
  E1: 'BITIM',
  M: 'BITIM',
  N: 'BITIM',
  N1: 'BITIM',
  PR: 'PLASTIK',
}
/**
 * Neighbouring blocks share their border stage: C ends the first and starts the second, F
 * likewise.
 */
const BLOKLAR: (Pick<AkisBlokSatiri, 'kod' | 'ad'> & { bas: OlcuDurum; bit: OlcuDurum })[] = [
  { kod: 'KARGO_GIDIS', ad: 'Kargo gidişi', bas: 'B', bit: 'C' },
  { kod: 'LAB_URETIM', ad: 'Lab üretimi', bas: 'C', bit: 'F' },
  { kod: 'KARGO_DONUS', ad: 'Kargo dönüşü', bas: 'F', bit: 'G' },
]
/** Booked as final work, but tried in like a plastic one. */
const PMMA = 'PMMA Plastik Prova'

/**
 * `durum` is the stage that ended the passage, `bitis` its moment, which decides the period it
 * counts in, and `gun` the unrounded days, fractions included.
 */
interface Gecis {
  durum: OlcuDurum
  bitis: string
  gun: number
}

/**
 * Applied to results only; averages are made from unrounded days.
 */
const ikiHane = (n: number) => Math.round(n * 100) / 100
/** The clinic enters some days without an hour; such a moment may seem to lie before the one that it follows. */
const gecenSure = (bas: string, bit: string) =>
  Math.max(0, (tarihOku(bit)!.getTime() - tarihOku(bas)!.getTime()) / 86_400_000)

/**
 * Rows without a date drop out, so the next dated one is measured from the last dated one: the
 * 1st, none, the 4th gives 3 days. The rows are taken in their stored order.
 */
const bitenAsamalar = ({ asamalar }: OlcuKaydi) =>
  asamalar.flatMap(({ durum, tarih }) => (tarih ? [{ durum, tarih }] : []))

/** How long each work took since the one before it was finished: waiting and doing. */
const gecisler = (olcu: OlcuKaydi): Gecis[] =>
  bitenAsamalar(olcu).flatMap(({ durum, tarih }, i, hepsi) =>
    i ? [{ durum, bitis: tarih, gun: gecenSure(hepsi[i - 1].tarih, tarih) }] : [],
  )
/**
 * From the first `bas` to the last `bit`, so repeated work is included: C on the 1st and 9th, F on
 * the 5th and 12th give one passage of 11 days that ends on the 12th. Without either end there is
 * none.
 */
function blokGecisi(olcu: OlcuKaydi, bas: OlcuDurum, bit: OlcuDurum): Gecis[] {
  const asamalar = bitenAsamalar(olcu)
  const ilk = asamalar.find((a) => a.durum === bas)
  const son = asamalar.findLast((a) => a.durum === bit)
  return ilk && son ? [{ durum: bit, bitis: son.tarih, gun: gecenSure(ilk.tarih, son.tarih) }] : []
}

/**
 * Members of different kinds make an order 'KARISIK', and so does having no members, as the set's
 * size is then 0.
 */
function kategori(depo: Depo, { uyeler }: OlcuKaydi): AkisKategori {
  const turler = new Set(
    uyeler.map((uye): AkisKategori => {
      const { islemTipAd, islemTipTip } = uyeYaniti(depo, uye)
      // The name is tested before the type, so it wins whatever the type says.
      if (islemTipAd === PMMA) return 'PMMA'
      return islemTipTip === 1 ? 'PLASTIK' : 'BITIM'
    }),
  )
  return turler.size === 1 ? [...turler][0] : 'KARISIK'
}

/**
 * Category and passages are worked out once per order, as `gunler` goes through the same orders
 * for every block and stage.
 */
interface AkisOlcusu {
  olcu: OlcuKaydi
  kategori: AkisKategori
  gecisler: readonly Gecis[]
}
/** Averages over the orders that made the passage within the period; one that came by twice counts once, with both times. */
function gunler(
  olculer: readonly AkisOlcusu[],
  aralik: Aralik,
  sureler: (olcu: AkisOlcusu) => readonly Gecis[],
): AkisGunleri {
  const ortalama = (istenen: AkisKategori) => {
    // Orders without a passage in the period are dropped, not counted as 0 days. One with passages
    // of 1 and 2 days and another with 4 give the totals 3 and 4: `gun` 3.5, `adet` 2.
    const toplamlar = olculer
      .filter((o) => o.kategori === istenen)
      .map((o) => sureler(o).filter((g) => aralikta(g.bitis, aralik)))
      .flatMap((gecisler) => (gecisler.length ? topla(gecisler, (g) => g.gun) : []))
    return {
      gun: toplamlar.length ? ikiHane(topla(toplamlar, (n) => n) / toplamlar.length) : null,
      adet: toplamlar.length,
    }
  }
  // Mixed orders enter no average; they show only in the summary's counts.
  const [plastik, bitim, pmma] = [ortalama('PLASTIK'), ortalama('BITIM'), ortalama('PMMA')]
  return {
    plastikGun: plastik.gun,
    plastikAdet: plastik.adet,
    bitimGun: bitim.gun,
    bitimAdet: bitim.adet,
    pmmaGun: pmma.gun,
    pmmaAdet: pmma.adet,
  }
}
const gecisVar = ({ plastikAdet, bitimAdet, pmmaAdet }: AkisGunleri) => plastikAdet + bitimAdet + pmmaAdet > 0

/** How long orders are on the road and in each stage, all from their stage rows. */
export function labAkisRoutes(depo: Depo) {
  const app = new Hono<Ortam>()
  const akisGerekli = (c: Baglam) => rolGerekli(c, akisGorurMu)

  // Laboratory roles are held to their laboratories, all others to the branches they work in;
  // `subeId` narrows either further, and a missing one doesn't. The caller's `subesi` decides
  // which branch an order counts for.
  const olculer = (c: Baglam, govde: Govde, subesi: (olcu: OlcuKaydi) => number) => {
    const sube = rakam(govde.subeId)
    const lablar = labMi(c.get('rol')) && labSubeleri(c, govde)
    return depo.olculer
      .filter((o) => (lablar ? lablar.includes(o.labSubeId) : c.get('subeIdler').includes(subesi(o))))
      .filter((o) => sube === null || subesi(o) === sube)
  }
  const kimlik = (olcu: OlcuKaydi, kunye: typeof olcuKunyesi): AkisOlcuSatiri => {
    const { hastaAdSoyad, doktorAdSoyad, subeAd } = kunye(depo, olcu)
    const { id, uyeler } = olcu
    return { id, hastaAdSoyad, doktorAdSoyad, subeAd, kategori: kategori(depo, olcu), uyeAdet: uyeler.length }
  }
  // Longest first, 20 unless `limit` says otherwise. It sorts in place, so it must be given an
  // array of the caller's own.
  const ilkler = <T>(satirlar: T[], gun: (satir: T) => number, { limit }: Govde) =>
    satirlar.sort((a, b) => gun(b) - gun(a)).slice(0, rakam(limit) ?? 20)

  app.get('/api/v2/lab/akis/subeler', (c) => {
    akisGerekli(c)
    const subeIdler = c.get('subeIdler')
    // The other admitted roles get every branch to choose from; what they see of its orders is
    // still decided in `olculer`.
    const subeler = htbMi(c.get('rol')) ? depo.subeler.filter((s) => subeIdler.includes(s.id)) : depo.subeler
    return c.json(subeler.map(({ id, ad, rumuz }) => ({ id, ad, rumuz })))
  })

  app.post('/api/v2/lab/akis/ozet', async (c) => {
    akisGerekli(c)
    const govde = await govdeOku(c)
    const aralik = aralikOku(govde.basTar, govde.bitTar)
    // One stage dated within the period brings in the whole order, with its earlier and later
    // passages too; `gunler` therefore tests each passage again. The branch is the one written on
    // the order, wherever the patient is now.
    const kohort = olculer(c, govde, (o) => o.subeId)
      .filter((olcu) => olcu.asamalar.some((a) => aralikta(a.tarih, aralik)))
      .map((olcu): AkisOlcusu => ({ olcu, kategori: kategori(depo, olcu), gecisler: gecisler(olcu) }))
    const adet = (istenen: AkisKategori) => kohort.filter((o) => o.kategori === istenen).length

    // Only orders whose last F lies within the period are listed, with the time since their first
    // C.
    const uzunlar = kohort.flatMap(({ olcu, gecisler }): AkisUzunSatiri[] => {
      const [tur] = blokGecisi(olcu, 'C', 'F')
      if (!tur || !aralikta(tur.bitis, aralik)) return []
      // A passage bears the code of the stage that ended it: the one marked C is the way to the
      // laboratory, the one marked G the way back, so neither may count as its longest stage.
      const labda = gecisler.filter((g) => !['B', 'C', 'G', 'O', 'R1', 'R2'].includes(g.durum))
      // Of equal passages the earlier stays: 1, 3 and 3 days give the second. The initial
      // `undefined` keeps an empty list from throwing.
      const enUzun = labda.reduce<Gecis | undefined>((a, b) => (a && a.gun >= b.gun ? a : b), undefined)
      return [
        {
          ...kimlik(olcu, isteyenKunyesi),
          enUzunAsamaAd: isAdi(enUzun?.durum),
          enUzunAsamaGun: enUzun ? ikiHane(enUzun.gun) : null,
          labGun: ikiHane(tur.gun),
        },
      ]
    })
    // The four category counts add up to `kohortOlcu`. Blocks and stages without a counted passage
    // are left out, so an empty cohort gives zeros and empty lists.
    return c.json({
      kohortOlcu: kohort.length,
      plastikOlcu: adet('PLASTIK'),
      bitimOlcu: adet('BITIM'),
      pmmaOlcu: adet('PMMA'),
      karisikOlcu: adet('KARISIK'),
      dijitalOlcu: kohort.filter(({ olcu }) => olcu.alinmaTipi === 'D').length,
      analogOlcu: kohort.filter(({ olcu }) => olcu.alinmaTipi === 'A').length,
      bloklar: BLOKLAR.map(({ kod, ad, bas, bit }) => ({
        kod,
        ad,
        ...gunler(kohort, aralik, ({ olcu }) => blokGecisi(olcu, bas, bit)),
      })).filter(gecisVar),
      asamalar: YOLDAKI_ISLER.map((kod) => ({
        kod,
        ad: isAdi(kod),
        yol: YOLLAR[kod] ?? 'ORTAK',
        ...gunler(kohort, aralik, ({ gecisler }) => gecisler.filter((g) => g.durum === kod)),
      })).filter(gecisVar),
      enUzunOlculer: ilkler(uzunlar, (o) => o.labGun, govde),
    } satisfies AkisOzet)
  })

  app.post('/api/v2/lab/akis/bekleyen', async (c) => {
    akisGerekli(c)
    const govde = await govdeOku(c)
    // Unlike in the summary, an undecided order counts for the branch where its patient is now.
    // Its wait runs from the last dated stage, or from the order's own date if there is none, up
    // to this moment.
    const bekleyenler = olculer(c, govde, (o) => olcuSubesi(depo, o))
      .filter((olcu) => LABDAKILER.includes(olcu.durum))
      .map((olcu): AkisBekleyenSatiri => ({
        ...kimlik(olcu, olcuKunyesi),
        asamaAd: bekleyenAd(olcu.durum),
        beklemeGun: ikiHane(gecenSure(bitenAsamalar(olcu).at(-1)?.tarih ?? olcu.tarih, simdiMetni())),
      }))
    return c.json(ilkler(bekleyenler, (o) => o.beklemeGun, govde))
  })
  return app
}
