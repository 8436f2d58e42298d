/*
 * Computes the morning report for a set of branches. `donemler` fixes five periods around today,
 * each goes through `subeOzeti`, and the metrics, the comparison with last month and the branch
 * table are read from these five summaries. Appointments and patient lists are gathered apart.
 * Remarks and verdict are worded from figures already worked out, so they have to come after them.
 */
import type {
  Brifing,
  BrifingBugun,
  BrifingListeAnahtari,
  BrifingListeleri,
  BrifingMadde,
  BrifingMetrik,
  BrifingSube,
} from '../../src/management/brifing/types'
import type { SubeOzetSatir } from '../../src/management/types'
import { paraTopla } from '../../src/shared/liste/liste'
import { para, kurusa } from '../../src/shared/bicim'
import {
  ayAdi,
  ayBasi,
  ayEkle,
  aySonu,
  bugun,
  gunAdi,
  gunEkle,
  saatGoster,
  simdiMetni,
  tarihGoster,
  type Gun,
} from '../../src/shared/tarih'
import type { SubeKaydi } from '../cekirdek'
import type { Aralik } from '../girdi'
import { taksitSubesi } from '../kayitSahibi'
import { hastaDepolari } from '../patient/dizin'
import { hastaTaksitleri } from '../payments/taksitKaydi'
import type { Depo } from '../store'
import { donemKalemleri } from './anlasma'
import { sabahListeleri, type HastaListeleri } from './brifingListe'
import { subeOzeti } from './subeOzet'

/** The long lists have a page of their own; the others stand in the report itself. */
const SATIR_SAYISI = { gecikenler: 10, bugunVadesi: 10, kesinlesmemisler: 50, randevusuzlar: 50 }
/**
 * These sentences go out with the report and describe how its figures are counted. A change to the
 * rules, such as another day off in `kapaliMi`, has to be made here too.
 */
const DIPNOTLAR = [
  'Ciro, paranın hesaba geçtiği güne yazılır; kart sağlayıcısında bloke duran tahsilat sayılmaz.',
  'Anlaşma, onaylanan planların ortodonti dışındaki tutarıdır.',
  'RÖM, daha önceki aylarda anlaşmış hastalardan alınan taksitlerdir.',
  'Ay rakamları dünün sonuna kadardır; pazar günleri ve yılbaşı iş günü sayılmaz.',
]

/**
 * Any other public holiday counts as a working day and so weighs on the daily pace and the days
 * left.
 */
const kapaliMi = (gun: Gun) => gunAdi(gun) === 'Pazar' || gun.endsWith('-01-01')
/** The last working day before a day. */
function oncekiIsGunu(gun: Gun): Gun {
  // Goes back until a day is open: from a Monday to Saturday, and from a Tuesday after a New
  // Year's Monday to Saturday as well.
  const dun = gunEkle(gun, -1)
  return kapaliMi(dun) ? oncekiIsGunu(dun) : dun
}
function isGunleri({ bas, bit }: Aralik): number {
  let adet = 0
  // Both ends count. An end that lies before the start gives 0, which `donemler` relies on for the
  // first day of a month.
  for (let gun = bas; gun <= bit; gun = gunEkle(gun, 1)) if (!kapaliMi(gun)) adet++
  return adet
}

/**
 * `dun` is the last working day and can lie several days back, while `ay` and `hafta` end on the
 * calendar day before today.
 */
function donemler() {
  const buGun = bugun()
  const dun = oncekiIsGunu(buGun)
  const [bas, sonGun] = [ayBasi(buGun), gunEkle(buGun, -1)]
  // On the month's first day these are no days at all.
  const ay = { bas, bit: sonGun }
  const gecenIsGunu = isGunleri(ay)
  const gecenBas = ayEkle(bas, -1)
  const gecen = { bas: gecenBas, bit: aySonu(gecenBas) }
  // On the 15th of May the month is the 1st to the 14th, and `ayniDilim` is the 1st to the 14th of
  // April. While no working day has passed, the end of `ayniDilim` is set a day before its start,
  // which makes it empty. `hafta` is the seven days up to yesterday.
  return {
    dun: { bas: dun, bit: dun },
    hafta: { bas: gunEkle(buGun, -7), bit: sonGun },
    ay,
    // The whole of a shorter month stands against the end of a longer one, and nothing against days without work.
    ayniDilim: { bas: gecenBas, bit: gecenIsGunu ? ayEkle(sonGun, -1) : gunEkle(gecenBas, -1) },
    gecen,
    gecenIsGunu,
  }
}

type Kaynak = { ad: string; tutar: keyof SubeOzetSatir; hedef: keyof SubeOzetSatir; oran: keyof SubeOzetSatir }
/**
 * Tells for each metric which columns of the branch summary hold its amount, its target so far and
 * its rate. The keys are used on the branch targets as well, where `aylikHedef` reads the month's
 * goal by them. `satisfies` checks the column names and still keeps the exact keys for
 * `MetrikAdi`.
 */
const METRIKLER = {
  anlasma: {
    ad: 'Anlaşma',
    tutar: 'anlasmaMiktar',
    hedef: 'beklenenAnlasmaHedef',
    oran: 'beklenenAnlasmaOran',
  },
  ciro: { ad: 'Ciro', tutar: 'ciroMiktar', hedef: 'beklenenCiroHedef', oran: 'ciroOran' },
  rom: { ad: 'RÖM Tahsilatı', tutar: 'eskiAnlasmaCiro', hedef: 'beklenenRomTahsilat', oran: 'romCiroOran' },
} satisfies Record<string, Kaynak>
type MetrikAdi = keyof typeof METRIKLER

/**
 * The summary's rates are fractions, so 0.85 becomes 85. Anything that isn't a number becomes
 * null.
 */
const yuzde = (oran: unknown) => (typeof oran === 'number' ? oran * 100 : null)

/** What the group of branches has to reach in the whole month. */
function aylikHedef(depo: Depo, subeIdler: readonly number[], metrik: MetrikAdi) {
  return paraTopla(
    depo.subeHedefleri.filter((h) => subeIdler.includes(h.subeId)),
    (h) => h[metrik],
  )
}

/**
 * Appointments are counted here, while the money and patient figures come from the ready lists.
 * `dun` serves only to find branches whose day closing is missing.
 */
function bugunku(depo: Depo, subeler: readonly SubeKaydi[], listeler: HastaListeleri, dun: Gun): BrifingBugun {
  const silinmeyen = new Map(depo.hastalar.filter((h) => !h.silindi).map((h) => [h.id, h]))
  // Left out are appointments of type `ARAMA`, those of other branches and those of deleted
  // patients.
  const randevular = depo.randevular.filter(
    (r) =>
      r.randevuTipi !== 'ARAMA' &&
      r.baslamaTarih.startsWith(bugun()) &&
      subeler.some((s) => s.id === r.subeId) &&
      silinmeyen.has(r.hastaId),
  )
  const { gecikenler, bugunVadesi, kesinlesmemisler, randevusuzlar } = listeler
  const tutar = (liste: HastaListeleri['gecikenler']) => paraTopla(liste, (h) => h.tutar)
  // A branch is named when it has no closing for that day at all; one that has been sent but not
  // yet approved is enough to keep it out.
  const gonderilmeyen = subeler.filter((s) => !depo.gunSonlari.some((g) => g.subeId === s.id && g.tarih === dun))
  // Goes by the keys of `SATIR_SAYISI`, so both the cut list and its count of hidden rows follow
  // from an entry there. With a limit of 10, a list of 14 gives its first 10 rows and a `Gizli`
  // count of 4. `Object.fromEntries` forgets the key names, hence the cast.
  const gonderilen = Object.fromEntries(
    (Object.keys(SATIR_SAYISI) as BrifingListeAnahtari[]).flatMap((anahtar) => {
      const [liste, enCok] = [listeler[anahtar], SATIR_SAYISI[anahtar]]
      // Branch and day count are needed for the sums below but don't go out with the rows.
      return [
        [anahtar, liste.slice(0, enCok).map(({ subeId, gun, ...satir }) => satir)],
        [`${anahtar}Gizli`, Math.max(0, liste.length - enCok)],
      ]
    }),
  ) as unknown as BrifingListeleri
  // Sums and counts use the full lists, so they can be higher than the rows sent along add up to.
  // The leading 0 matters for `romGecikenEnEskiGun`: on an empty list `Math.max` alone would give
  // -Infinity.
  return {
    randevuSayi: randevular.length,
    randevuIlkMuayene: randevular.filter((r) => r.randevuTipi === 'MUAYENE').length,
    romBugunTutar: tutar(bugunVadesi),
    romBugunHasta: bugunVadesi.length,
    romGecikenTutar: tutar(gecikenler),
    romGecikenHasta: gecikenler.length,
    romGecikenEnEskiGun: Math.max(0, ...gecikenler.map((h) => h.gun)),
    kesinlesmemisStokTutar: tutar(kesinlesmemisler),
    kesinlesmemisStokHasta: kesinlesmemisler.length,
    randevusuzOnayliHasta: randevusuzlar.length,
    subeler: subeler.map(({ id, ad }) => {
      const kendi = (liste: HastaListeleri['gecikenler']) => liste.filter((h) => h.subeId === id)
      return {
        subeId: id,
        subeAd: ad,
        randevuSayi: randevular.filter((r) => r.subeId === id).length,
        romBugunTutar: tutar(kendi(bugunVadesi)),
        romGecikenTutar: tutar(kendi(gecikenler)),
        romGecikenHasta: kendi(gecikenler).length,
        kesinlesmemisTutar: tutar(kendi(kesinlesmemisler)),
        randevusuzHasta: kendi(randevusuzlar).length,
      }
    }),
    gunSonuUyari: gonderilmeyen.length
      ? `Dünün gün sonu gönderilmedi: ${gonderilmeyen.map((s) => s.ad).join(', ')}`
      : '',
    ...gonderilen,
  }
}

/** Instalments that fell due on a day, and what was collected of them. */
function vadesiGelen(depo: Depo, subeIdler: readonly number[], gun: Gun) {
  const kendiDeposu = hastaDepolari(depo)
  // Narrows the patients down by the raw records first, so that the instalments with their paid
  // amounts are worked out only for those who have one on that day.
  const borclular = new Set(depo.planlananOdemeler.filter((t) => t.tarih === gun).map((t) => t.hastaId))
  const satirlar = depo.hastalar
    .filter((h) => !h.silindi && borclular.has(h.id))
    .flatMap((h) =>
      hastaTaksitleri(kendiDeposu(h.id), h.id).filter((t) => t.tarih === gun && subeIdler.includes(taksitSubesi(t, h))),
    )
  const planlanan = paraTopla(satirlar, (t) => t.miktar)
  // Payment is capped at each instalment, so too much on one can't cover for another. Two of 1,000
  // with 1,500 and 0 paid give 1,000 of 2,000, or 50 percent. With nothing due the rate is null.
  const tahsil = paraTopla(satirlar, (t) => Math.min(t.miktar, t.odenenMiktar))
  return { planlanan, tahsil, gerceklesme: planlanan > 0 ? (tahsil / planlanan) * 100 : null }
}

function maddeler(bugunku: BrifingBugun, ciro: BrifingMetrik): BrifingMadde[] {
  const b = bugunku
  // Each entry is a remark or false, and the false ones are dropped at the end. The order here is
  // the order shown: critical first, good news last. `listeKey` ties a remark to the list of
  // patients behind it.
  const liste: (BrifingMadde | false)[] = [
    b.romGecikenHasta > 0 && {
      seviye: 'KRITIK',
      baslik: `Geciken tahsilat ${para(b.romGecikenTutar)}`,
      metin: `${b.romGecikenHasta} hastanın taksidi gecikti, en eskisi ${b.romGecikenEnEskiGun} gün. En büyüklerinden başlayın.`,
      listeKey: 'gecikenler',
    },
    !!b.gunSonuUyari && { seviye: 'KRITIK', baslik: 'Gün sonu eksik', metin: b.gunSonuUyari },
    b.kesinlesmemisStokHasta > 0 && {
      seviye: 'UYARI',
      baslik: `Karar bekleyen planlar ${para(b.kesinlesmemisStokTutar)}`,
      metin: `${b.kesinlesmemisStokHasta} hasta fiyatı duydu, henüz karar vermedi.`,
      listeKey: 'kesinlesmemisler',
    },
    b.randevusuzOnayliHasta > 0 && {
      seviye: 'UYARI',
      baslik: 'Onaylı ama randevusuz hastalar',
      metin: `${b.randevusuzOnayliHasta} hastanın onaylı planı var, ileri tarihli randevusu yok.`,
      listeKey: 'randevusuzlar',
    },
    (ciro.dunOran ?? 0) >= 100 && {
      seviye: 'IYI',
      baslik: 'Ciro gün hedefini geçti',
      metin: `Dün ${para(ciro.dun)} ciro yapıldı, hedef ${para(ciro.dunHedef)} idi.`,
    },
  ]
  return liste.filter((m) => !!m)
}

function hukum({ dunOran, ayOran }: BrifingMetrik, gecenIsGunu: number): string {
  // Has to be asked before the target. Without a working day the month's rate is null too, and the
  // text would wrongly say that no target is set.
  if (!gecenIsGunu) return 'Bu ay henüz iş günü geçmedi; değerlendirme için erken.'
  if (ayOran == null) return 'Ciro hedefi tanımlı değil; rakamlar geçen ayla karşılaştırıldı.'
  // From 100 on the month is ahead, from 85 on close, below that behind; 92 is close.
  const ay =
    ayOran >= 100 ? 'Ay hedefin üzerinde gidiyor' : ayOran >= 85 ? 'Ay hedefe yakın gidiyor' : 'Ay hedefin gerisinde'
  const dun = (dunOran ?? 0) >= 100 ? 'dünkü ciro gün hedefini geçti' : 'dünkü ciro gün hedefinin altında kaldı'
  return `${ay}, ${dun}.`
}

/** The report for one person on some branches, as things stand now. */
export function brifingHesapla(depo: Depo, subeler: readonly SubeKaydi[], muhatapAd: string): Brifing {
  const idler = subeler.map((s) => s.id)
  const donem = donemler()
  // Only the order ties the names on the left to the periods on the right, so both have to change
  // together.
  const [dun, hafta, ay, ayniDilim, gecen] = [donem.dun, donem.hafta, donem.ay, donem.ayniDilim, donem.gecen].map(
    (aralik) => subeOzeti(depo, idler, aralik),
  )
  const buGun = bugun()
  const { gecenIsGunu } = donem
  /** Reaching a target is no question before the first working day. */
  const ayYuzdesi = (oran: unknown) => (gecenIsGunu ? yuzde(oran) : null)
  // Today counts among the days left, because the month's figures end with yesterday.
  const kalanIsGunu = isGunleri({ bas: buGun, bit: aySonu(buGun) })

  // Reads one metric out of the five summaries. It is used for the three metrics alike; only the
  // column names differ.
  function metrik(adi: MetrikAdi): BrifingMetrik {
    const { ad, tutar, hedef, oran } = METRIKLER[adi]
    const [dunku, aydaki] = [dun.toplam![tutar], ay.toplam![tutar]]
    // The pace is per working day. Seven days in a row hold at least five of them, so there is no
    // division by zero.
    const tempo = kurusa(hafta.toplam![tutar] / isGunleri(donem.hafta))
    const [ayni, tam] = [ayniDilim.toplam![tutar], aylikHedef(depo, idler, adi)]
    // The projection adds the pace for each day left: 400,000 + 20,000 * 15 = 700,000. A goal of
    // 1,000,000 then needs 600,000 / 15 = 40,000 a day. A goal already reached needs 0, and -1
    // says that none is set. When no working day is left, the divisor is held at 1. The change
    // against last month is null where its same stretch brought nothing.
    return {
      ad,
      dun: dunku,
      dunHedef: dun.toplam![hedef],
      dunOran: yuzde(dun.toplam![oran]),
      sonYediGunOrtalama: tempo,
      ay: aydaki,
      ayHedef: ay.toplam![hedef],
      ayOran: ayYuzdesi(ay.toplam![oran]),
      ayProjeksiyon: kurusa(aydaki + tempo * kalanIsGunu),
      aylikHedefTam: tam,
      gerekenGunluk: tam ? kurusa(Math.max(0, tam - aydaki) / Math.max(1, kalanIsGunu)) : -1,
      gunlukTempo: tempo,
      gecenAyDegisim: ayni > 0 ? ((aydaki - ayni) / ayni) * 100 : null,
      gecenAyAyniDilim: ayni,
      gecenAyTam: gecen.toplam![tutar],
    }
  }
  const [anlasma, ciro, rom] = [metrik('anlasma'), metrik('ciro'), metrik('rom')]
  const bugunGorunumu = bugunku(depo, subeler, sabahListeleri(depo, idler), donem.dun.bas)
  const vade = vadesiGelen(depo, idler, donem.dun.bas)
  // A branch without a closing stands as `GONDERILMEDI`. The answer takes the least advanced state
  // of all, so one branch that sent nothing outweighs others that are approved.
  const kapanislar = idler.map(
    (id) => depo.gunSonlari.find((g) => g.subeId === id && g.tarih === donem.dun.bas)?.durum ?? 'GONDERILMEDI',
  )
  const dunku = dun.toplam!
  return {
    kapsamAd: subeler.length === 1 ? subeler[0].ad : `${subeler.length} şube`,
    muhatapAd,
    gunAd: gunAdi(buGun),
    bugunTarihStr: tarihGoster(buGun),
    dunTarihStr: tarihGoster(donem.dun.bas),
    uretimSaati: saatGoster(simdiMetni()),
    hukum: hukum(ciro, gecenIsGunu),
    subeSayisi: subeler.length,
    anlasma,
    ciro,
    rom,
    maddeler: maddeler(bugunGorunumu, ciro),
    dunNot: {
      iceriGirenHasta: dunku.iceriGirenHasta,
      // Those who were given a plan, whoever examined them.
      muayeneEdilenHasta: new Set(donemKalemleri(depo, idler, donem.dun).map((k) => k.hasta.id)).size,
      kabulOran: dunku.anlasmaOran,
      kesinlesmemisMiktar: dunku.kesinlesmemisMiktar,
      romPlanlanan: vade.planlanan,
      romTahsil: vade.tahsil,
      romGerceklesme: vade.gerceklesme,
      gider: dunku.giderMiktar,
      net: dunku.kar,
      gunSonuDurum:
        (['GONDERILMEDI', 'SUBMITTED', 'APPROVED'] as const).find((d) => kapanislar.includes(d)) ?? 'GONDERILMEDI',
    },
    subeler: subeler.map(({ id, ad }): BrifingSube => {
      // Each summary must have a line for each branch, also for one without activity, since the
      // figures are read without a check.
      const [d, a, g] = [dun, ay, ayniDilim].map((ozet) => ozet.satirlar.find((s) => s.subeId === id)!)
      // The three `gecen` figures are of last month's same stretch, not of the whole month, so
      // they can be set directly against the month so far.
      return {
        subeId: id,
        subeAd: ad,
        anlasmaDun: d.anlasmaMiktar,
        ciroDun: d.ciroMiktar,
        romDun: d.eskiAnlasmaCiro,
        anlasmaAy: a.anlasmaMiktar,
        anlasmaAyOran: ayYuzdesi(a.beklenenAnlasmaOran),
        ciroAy: a.ciroMiktar,
        ciroAyOran: ayYuzdesi(a.ciroOran),
        kar: a.kar,
        kabulOran: a.anlasmaOran,
        aktifBorc: a.subeHastaToplamBorc,
        romAy: a.eskiAnlasmaCiro,
        gecenAnlasma: g.anlasmaMiktar,
        gecenCiro: g.ciroMiktar,
        gecenRom: g.eskiAnlasmaCiro,
      }
    }),
    ayAd: ayAdi(Number(buGun.slice(5, 7))),
    gecenIsGunu,
    kalanIsGunu,
    bugun: bugunGorunumu,
    dipnotlar: DIPNOTLAR,
  }
}
