import { SONRAKI_ASAMALAR, type OlcuDurum, type OlcuTip } from '../../src/lab/olcu'
import { bugun, gunEkle } from '../../src/shared/tarih'
import type { Rastgele } from '../rastgele'
import type { Depo } from '../store'
import { bul } from '../tablo'
import { implantliDisler } from '../treatment/implant'
import type { TedaviKaydi } from '../treatment/tablolar'
import {
  tarife,
  asamaBaslat,
  asamaBitir,
  kararVer,
  klinikGecisi,
  modelBildir,
  olcuAc,
  onayla,
  takildiYaz,
} from './durumMakinesi'
import type { OlcuKaydi } from './tablolar'

type Yol = readonly OlcuDurum[]
/** The stages that an order waits for on its way; a try-in is printed, final work is milled and fired. */
const BITIM_YOLU: Yol = ['A', 'B', 'C', 'FR', 'D', 'E', 'E1', 'M', 'N1', 'KK', 'N', 'F', 'G']
const PLASTIK_YOLU: Yol = ['A', 'B', 'FR', 'D', 'PR', 'KK', 'N', 'F', 'G']

/** Who does the work of each stage in the laboratory, by user name; designers take turns. */
const YAPANLAR: Partial<Record<OlcuDurum, string>> = {
  B: 'labiskabul',
  C: 'labfreze',
  FR: 'labtarama',
  E: 'labkazima',
  PR: 'labpkazima',
  E1: 'labestetik',
  M: 'labestetik',
  N1: 'labglaze',
  KK: 'labkalite',
  N: 'labkargo',
}

interface Istek {
  tedaviler: readonly TedaviKaydi[]
  /** The name of the work type; the implant's own form is taken where a tooth has one. */
  is: string
  /** How many days ago the impression was taken. */
  gun: number
  hedef: OlcuDurum
  /** The work of the awaited stage has been started. */
  acik?: boolean
  labSubeId?: number
  ek?: Partial<OlcuKaydi>
}

/** A moment at the laboratory's working hours. */
function mesai(gun: number, oran: number): string {
  const toplam = gun * oran
  const gecen = Math.floor(toplam)
  const dakika = Math.floor(9 * 60 + (toplam - gecen) * 8 * 60)
  const iki = (n: number) => String(n).padStart(2, '0')
  return `${gunEkle(bugun(), gecen - gun)} ${iki(Math.floor(dakika / 60))}:${iki(dakika % 60)}:00`
}

/** The orders of the demo go the same way as everybody's, on earlier days. */
export function olcuDemo(depo: Depo, r: Rastgele) {
  const kisi = (ad: string) => depo.kullanicilar.find((k) => k.kullaniciAdi === ad)!.id
  const tasarimcilar = depo.kullanicilar.filter((k) => k.kullaniciAdi.startsWith('labtasarim'))
  const klinik = kisi('sekreter')
  let tasarimSirasi = 0

  function olustur({ tedaviler, is, gun, hedef, acik, labSubeId = 1, ek }: Istek): OlcuKaydi {
    const [{ hastaId, doktorId }] = tedaviler
    const hasta = bul(depo.hastalar, hastaId)!
    const implantliler = implantliDisler(depo, hastaId)
    const implantli = tedaviler.some((t) => implantliler.has(t.disNo))
    const tip =
      depo.labIslemTipler.find((t) => t.ad.startsWith(is) && Boolean(t.implantUstu) === implantli) ??
      depo.labIslemTipler.find((t) => t.ad === is)!
    const yol = tip.tip === 1 ? PLASTIK_YOLU : BITIM_YOLU
    const dijital = r.olasi(0.7)
    const adimlar = yol.indexOf(hedef) + (acik ? 1 : 0)
    const labdakiler = tasarimcilar.filter((k) => k.labSubeIdler.includes(labSubeId))
    const tasarimci = labdakiler[tasarimSirasi++ % labdakiler.length].id
    const yapan = (durum: OlcuDurum) => (durum === 'D' ? tasarimci : kisi(YAPANLAR[durum]!))
    const an = (adim: number) => mesai(gun, adim / (adimlar + 1))

    const olcu = olcuAc(
      depo,
      {
        hastaId,
        doktorId: doktorId ?? depo.doktorlar.find((d) => d.subeIdler.includes(hasta.subeId))!.id,
        subeId: hasta.subeId,
        labSubeId,
        tip: 0,
        takipTipi: null,
        alinmaTipi: dijital ? 'D' : 'A',
        olcuMalzemesi: dijital ? null : r.sec(['A', 'B', 'C'] as const),
        okluzyon: dijital ? null : r.sec(['A', 'B', 'C'] as const),
        renk: r.sec(['2M2', '1M1', '2L1.5', '3M1', 'OM1']),
        abutmentTip: implantli ? r.sec(['TB', 'MU', 'CS'] as const) : r.sec(['NO', 'SI'] as const),
        videoVar: r.olasi(0.2) ? 1 : 0,
        eskiOlcuTasarimId: null,
        oncekiOlcuId: null,
        rptTipIdler: [],
      },
      tedaviler.map(({ id: tedaviId, disNo }) => ({ disNo, tedaviId, labIslemTipId: tip.id })),
      r.sec(['Renk geçişi doğal olsun', 'Kontaklar sıkı olmasın', 'Hasta acele ediyor', 'Oklüzyon hafif alçak']),
      { userId: klinik, an: an(0) },
    )
    if (implantli) olcu.multiUnitVidaAdet = tedaviler.length
    yol.slice(0, yol.indexOf(hedef)).forEach((durum, i) => {
      const sonraki = yol[i + 1]
      if (sonraki === 'B' || sonraki === 'G')
        klinikGecisi(
          depo,
          olcu,
          sonraki,
          { aciklama: sonraki === 'B' ? `Yurt İçi Kargo ${r.arasi(100000, 999999)}` : '' },
          { userId: klinik, an: an(i + 1) },
        )
      else {
        const userId = yapan(durum)
        asamaBaslat(depo, olcu, { userId, an: an(i + 0.6) })
        asamaBitir(
          depo,
          olcu,
          sonraki,
          {
            ...(durum === 'B' && { atananTasarimciId: tasarimci, modelExist: r.olasi(0.15) ? 1 : 0 }),
            ...(sonraki === 'F' && { aciklama: `Kargo No: ${r.arasi(100000, 999999)}` }),
          },
          { userId, an: an(i + 1) },
        )
      }
    })
    if (acik && SONRAKI_ASAMALAR[hedef]) asamaBaslat(depo, olcu, { userId: yapan(hedef), an: an(adimlar) })
    return Object.assign(olcu, ek)
  }

  const turler = new Set(depo.tedaviTurler.filter((t) => t.labaGonderilebilir).map((t) => t.id))
  const hastalar = new Map<number, TedaviKaydi[]>()
  for (const tedavi of depo.tedaviler)
    if (turler.has(tedavi.tedaviTurId)) hastalar.set(tedavi.hastaId, [...(hastalar.get(tedavi.hastaId) ?? []), tedavi])
  const gruplar = [...hastalar.values()]
  let sira = 0
  const siradaki = () => gruplar[sira++ % gruplar.length]
  const BITIMLER = ['Monolitik Zirkonyum', 'Porselen Zirkonyum', 'Monolitik Zirkonyum Cut-Backli', 'PMMA Plastik Prova']

  // What is under way: at each stage one order is exactly as old as may be, one is older, and one is new.
  const SINIRLAR: Partial<Record<OlcuDurum, number>> = {
    A: 1, B: 1, C: 2, FR: 2, D: 3, E: 4, PR: 4, E1: 5, M: 6, N1: 6, KK: 6, N: 7, F: 8, G: 9,
  } // prettier-ignore
  const ONCELIK_SIRASI = [null, 'AC', null, 'CAC', 'R', null, 'BE', 'DB']
  const TIP_SIRASI: OlcuTip[] = [0, 0, 0, 1, 0, 2, 0, 3, 0, 4, 0, 5]
  let n = 0
  for (const [durum, sinir] of Object.entries(SINIRLAR) as [OlcuDurum, number][])
    for (const [i, gun] of [sinir, sinir + 2, Math.max(1, sinir - 1)].entries()) {
      const plastik = durum === 'PR' || (i === 2 && PLASTIK_YOLU.includes(durum))
      const olcu = olustur({
        tedaviler: siradaki(),
        is: plastik ? 'Plastik Prova' : BITIMLER[n % BITIMLER.length],
        gun,
        hedef: durum,
        acik: i === 1,
        labSubeId: n % 9 === 8 ? 2 : 1,
        ek: { takipTipi: ONCELIK_SIRASI[n % ONCELIK_SIRASI.length], tip: TIP_SIRASI[n % TIP_SIRASI.length] },
      })
      if (durum === 'G' && i) takildiYaz(depo, olcu, true)
      n++
    }
  // Held as risky, and an order of which nobody knows yet whether a model is wanted.
  olustur({ tedaviler: siradaki(), is: 'Porselen Zirkonyum', gun: 4, hedef: 'C', ek: { durum: 'C1', takipTipi: 'R' } })
  modelBildir(depo, olustur({ tedaviler: siradaki(), is: 'Monolitik Zirkonyum', gun: 3, hedef: 'D' }), 1, 'Alt çene')

  // A patient with three orders to judge, two of them sent twice by mistake.
  const tekrar = siradaki()
  for (const is of ['Porselen Zirkonyum', 'Porselen Zirkonyum', 'Gece Plağı'])
    olustur({ tedaviler: tekrar, is, gun: 10, hedef: 'G' })

  // Both kinds of work in one order, two members on one tooth, a milk tooth and a jaw.
  const karisik = olustur({ tedaviler: siradaki(), is: 'Monolitik Zirkonyum', gun: 3, hedef: 'D' })
  const ekUye = (disNo: string, ad: string) => {
    const { id: labIslemTipId } = depo.labIslemTipler.find((t) => t.ad === ad)!
    const ucret = tarife(depo, karisik.labSubeId, labIslemTipId)
    karisik.uyeler.push({ id: depo.yeniId(), disNo, labIslemTipId, tedaviId: null, durum: 'A', ucret })
  }
  ekUye(karisik.uyeler[0].disNo, 'Plastik Prova')
  ekUye('55', 'Plastik Prova')
  ekUye('UST', 'Gece Plağı')

  // Five weeks of finished work: most is approved, some is repeated or corrected.
  for (let gun = 45; gun > 8; gun--) {
    const plastik = gun % 3 === 0
    const olcu = olustur({
      tedaviler: siradaki(),
      is: plastik ? 'Plastik Prova' : BITIMLER[gun % BITIMLER.length],
      gun,
      hedef: 'G',
      labSubeId: gun % 11 === 0 ? 2 : 1,
    })
    const yapan = { userId: kisi('mudur'), an: mesai(gun, gun > 9 ? 0.97 : 0.99) }
    if (plastik || gun % 5) {
      onayla(depo, olcu, yapan)
      if (gun % 4) takildiYaz(depo, olcu, true, yapan.an)
    } else
      kararVer(
        depo,
        olcu,
        gun % 2 ? 'RPT' : 'DUZELTME',
        olcu.uyeler.slice(0, 2).map((u) => u.id),
        {
          labIslemTipId: olcu.uyeler[0].labIslemTipId!,
          renk: '2M1',
          abutmentTip: 'NO',
          rptTipIdler: [depo.rptTipler[gun % depo.rptTipler.length].id],
          aciklama: 'Kenar uyumu düzeltilsin',
        },
        yapan,
      )
  }
  // More on the same teeth than may be charged: try-ins above the quota, and final work made twice.
  const fazla = siradaki().slice(0, 2)
  for (const [is, gun] of [
    ['Plastik Prova', 40],
    ['Plastik Prova', 34],
    ['Plastik Prova', 28],
    ['Monolitik Zirkonyum', 21],
    ['Monolitik Zirkonyum', 12],
  ] as const)
    onayla(depo, olustur({ tedaviler: fazla, is, gun, hedef: 'G' }), { userId: kisi('mudur'), an: mesai(gun, 0.98) })

  // On its way back to the branch that most of the demo's clinic users work in, and what has arrived there.
  const kadikoy = gruplar.filter(([{ hastaId }]) => depo.hastalar.some((h) => h.id === hastaId && h.subeId === 1))
  for (const [i, tedaviler] of kadikoy.slice(0, 6).entries())
    olustur({ tedaviler, is: BITIMLER[i % 3], gun: 7 + i, hedef: i < 3 ? 'F' : 'G' })
}
