import { acikMi, islenenTutar, satirKalani, sonrakiAyMi } from '../../../src/payments/taksit/taksit'
import { kurusa } from '../../../src/shared/bicim'
import { topla } from '../../../src/shared/liste/liste'
import type { Gun } from '../../../src/shared/tarih'
import { odenenTutar } from '../borc'
import type { OdemeKaydi } from '../tablolar'
import type { GorunenTaksit } from '../taksitKaydi'

/** The day that a line was planned for first, or that the month's correction gave it. */
const ilkGun = (s: GorunenTaksit): Gun => s.ayBasiBaseTarih ?? s.orijinalTarih ?? s.tarih

/** The line goes on with money that its forerunner still shows on the first day. */
const devamMi = (s: GorunenTaksit) => s.oncekiDetayId !== null && !s.ayBasiBaseTarih

/** The part of a line from one amount to another; what was paid covers its beginning, then what was postponed. */
function kesit(s: GorunenTaksit, bas: number, son: number): GorunenTaksit {
  let yer = 0
  const pay = (tutar: number) => {
    const payi = Math.max(0, Math.min(son, yer + tutar) - Math.max(bas, yer))
    yer += tutar
    return kurusa(payi)
  }
  return {
    ...s,
    miktar: kurusa(son - bas),
    odenenMiktar: pay(s.odenenMiktar),
    ertelenenAyni: pay(s.ertelenenAyni),
    ertelenenSonraki: pay(s.ertelenenSonraki),
    kalan: pay(s.kalan ?? 0),
  }
}

/** The part of a line that went along when it was given another day: what had been received by then stayed behind. */
function tasinan(s: GorunenTaksit, son = s.miktar, bas = 0): GorunenTaksit | undefined {
  const kalan = Math.max(bas, Math.min(s.tasinmayan, islenenTutar(s)))
  return kalan < son ? kesit(s, kalan, son) : undefined
}

/** Money from other lines that came to one day and was then moved to another together with its line. */
export function aktarilanlar(s: GorunenTaksit): { gun: Gun; gelen: GorunenTaksit; giden?: GorunenTaksit }[] {
  if (s.ayBasiBaseTarih) return []
  const eklenmis = topla(s.birlesenler, (b) => b.netMiktar)
  // A line that was lowered below what had joined it is one piece again.
  const birlesenler = s.miktar > eklenmis ? s.birlesenler : []
  let yer = birlesenler.length ? kurusa(s.miktar - eklenmis) : s.miktar
  const paylar = [{ gun: devamMi(s) ? s.gelisGunu : undefined, bas: 0, son: yer }]
  for (const { gelisGunu, netMiktar } of birlesenler)
    paylar.push({ gun: gelisGunu, bas: yer, son: (yer = kurusa(yer + netMiktar)) })
  return paylar.flatMap(({ gun, bas, son }) =>
    gun && gun !== s.tarih ? [{ gun, gelen: kesit(s, bas, son), giden: tasinan(s, son, bas) }] : [],
  )
}

/**
 * Where the calendar lists a line: on the day it was planned for, and where it was postponed to. Money that was added
 * to another instalment on its way came to that day later than the instalment itself.
 */
export function takvimdekiYeri(s: GorunenTaksit): { plan?: [Gun, GorunenTaksit]; eklenen?: [Gun, GorunenTaksit] } {
  const ilk = ilkGun(s)
  const tasinmis = tasinan(s)
  const eklenen: [Gun, GorunenTaksit] | undefined = tasinmis && [s.tarih, tasinmis]
  if (devamMi(s)) return { eklenen }
  const eklenmis = s.ayBasiBaseTarih ? 0 : topla(s.birlesenler, (b) => b.netMiktar)
  const kendi = s.miktar > eklenmis ? kurusa(s.miktar - eklenmis) : s.miktar
  const plan: [Gun, GorunenTaksit] = [ilk, kendi < s.miktar ? kesit(s, 0, kendi) : s]
  if (ilk !== s.tarih) return { plan, eklenen }
  if (kendi === s.miktar) return { plan }
  const gelen = {
    ...kesit(s, kendi, s.miktar),
    orijinalTarih: s.birlesenler.map((b) => b.orijinalTarih).sort()[0],
    rolloverSayisi: Math.max(...s.birlesenler.map((b) => b.rolloverSayisi)),
  }
  return { plan, eklenen: [s.tarih, gelen] }
}

interface Giden {
  gun: Gun
  /** The line, or the part of it that was planned for the day. */
  satir: GorunenTaksit
  /** Moved to another day, or into a later month. */
  ayni: number
  sonraki: number
}
/** The money that left a line's day uncollected, by postponement, by a new date or as a failure. */
export function gidenler(s: GorunenTaksit): Giden[] {
  const giden: Giden[] = []
  const fail = s.gercekDurum === 2 ? Math.max(0, satirKalani(s)) : 0
  // A line that was settled before it was given another day was postponed from the former one.
  const gunu = tasinan(s) ? s.tarih : devamMi(s) ? (s.gelisGunu ?? s.tarih) : ilkGun(s)
  if (s.ertelenenAyni > 0 || s.ertelenenSonraki + fail > 0)
    giden.push({ gun: gunu, satir: s, ayni: s.ertelenenAyni, sonraki: kurusa(s.ertelenenSonraki + fail) })
  const [ilk, kendi] = takvimdekiYeri(s).plan ?? [s.tarih, s]
  for (const { gun, giden: satir } of [{ gun: ilk, giden: tasinan(s, kendi.miktar) }, ...aktarilanlar(s)]) {
    if (!satir || gun === s.tarih || s.gercekDurum === 6) continue
    const sonraki = sonrakiAyMi(gun, s.tarih) ? satir.miktar : 0
    giden.push({ gun, satir, ayni: satir.miktar - sonraki, sonraki })
  }
  return giden
}

export const bekleyenMi = (s: GorunenTaksit) => acikMi(s) && (s.kalan ?? 0) > 0

export interface OdemePayi {
  odeme: OdemeKaydi
  miktar: number
}
/** Which payments cover which line: each its own first, and with what that doesn't need the others. */
export function odemePaylari(taksitler: readonly GorunenTaksit[], odemeler: readonly OdemeKaydi[]) {
  const acikta = new Map(taksitler.map((s) => [s.id, s.odenenMiktar]))
  const paylar = new Map<number, OdemePayi[]>(taksitler.map((s) => [s.id, []]))
  const bagli = odemeler
    .filter((o) => o.odemePlaniDetayId !== null)
    .sort((a, b) => a.odemeTarihi.localeCompare(b.odemeTarihi))
    .map((odeme) => ({ odeme, artan: odenenTutar(odeme) }))
  const kapat = (kaynak: (typeof bagli)[number], id: number) => {
    const miktar = Math.min(kaynak.artan, acikta.get(id) ?? 0)
    if (miktar <= 0) return
    kaynak.artan = kurusa(kaynak.artan - miktar)
    acikta.set(id, kurusa(acikta.get(id)! - miktar))
    paylar.get(id)!.push({ odeme: kaynak.odeme, miktar })
  }
  for (const kaynak of bagli) kapat(kaynak, kaynak.odeme.odemePlaniDetayId!)
  for (const kaynak of bagli) for (const { id } of taksitler) kapat(kaynak, id)
  return paylar
}
