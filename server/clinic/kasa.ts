import { paraTopla } from '../../src/shared/liste/liste'
import { aramaMetni } from '../../src/shared/metin'
import type { Gun } from '../../src/shared/tarih'
import { subeninki } from '../kayitSahibi'
import { blokedeMi, hesapGunu, odenenTutar } from '../payments/borc'
import type { OdemeHariciKaydi, OdemeKaydi } from '../payments/tablolar'
import type { Depo } from '../store'
import { bul } from '../tablo'
import type { GiderKaydi } from './gider'

interface Kasa {
  /** Payments whose money reached the account in the period. */
  odemeler: OdemeKaydi[]
  /** Online payments charged in the period that the card provider still holds: they are part of no total. */
  blokedeler: OdemeKaydi[]
  hariciler: OdemeHariciKaydi[]
  giderler: GiderKaydi[]
  /** Net of the bank's commission. */
  ciro: number
  kesinti: number
  /** What the patients were charged, commission included. */
  blokede: number
  harici: number
  gider: number
}

/** For counting many days of one branch: a store that holds no other branch's money. It is for reading only. */
export function subeKasasi(depo: Depo, subeId: number): Depo {
  const kendi = subeninki(depo, subeId)
  return Object.assign(Object.create(depo) as Depo, {
    odemeler: depo.odemeler.filter(kendi),
    odemeHariciler: depo.odemeHariciler.filter(kendi),
    giderler: depo.giderler.filter((g) => g.subeId === subeId),
  })
}

/** A branch's money in a period. Every screen that shows turnover or expenses counts by this. */
export function kasa(depo: Depo, subeId: number, bas: Gun, bit: Gun): Kasa {
  const kendi = subeninki(depo, subeId)
  const donemde = (gun: Gun | null) => gun !== null && gun >= bas && gun <= bit
  const alinanlar = depo.odemeler.filter(kendi)

  const odemeler = alinanlar.filter((o) => donemde(hesapGunu(o)))
  const blokedeler = alinanlar.filter((o) => blokedeMi(o) && donemde(o.odemeTarihi))
  const hariciler = depo.odemeHariciler.filter((o) => kendi(o) && donemde(o.odemeTarihi))
  const giderler = depo.giderler.filter((g) => g.subeId === subeId && donemde(g.tarih))
  return {
    odemeler,
    blokedeler,
    hariciler,
    giderler,
    ciro: paraTopla(odemeler, (o) => o.miktar),
    kesinti: paraTopla(odemeler, (o) => o.kesintiMiktar),
    blokede: paraTopla(blokedeler, odenenTutar),
    harici: paraTopla(hariciler, (o) => o.miktar),
    gider: paraTopla(giderler, (g) => g.miktar),
  }
}

/** All that the card provider holds of a branch's money, whenever it was charged. */
export function blokajdakiler(depo: Depo, subeId: number) {
  const { blokedeler, blokede } = kasa(depo, subeId, '', '9999')
  return { odemeler: blokedeler, toplam: blokede }
}

export type OdemeYontemi = 'nakit' | 'krediKarti' | 'eft' | 'sanal' | 'online' | 'diger'
const YONTEMLER: [RegExp, OdemeYontemi][] = [
  [/online/, 'online'],
  [/sanal/, 'sanal'],
  [/kredi/, 'krediKarti'],
  [/nakit/, 'nakit'],
  [/eft|havale/, 'eft'],
]
/** The group under which a day's closing counts a payment method. */
export function odemeYontemi(depo: Depo, odemeTurId: number | null): OdemeYontemi {
  const ad = aramaMetni(bul(depo.odemeTurler, odemeTurId)?.ad)
  return YONTEMLER.find(([kalip]) => kalip.test(ad))?.[1] ?? 'diger'
}
