import { acikMi, satirKalani } from '../../src/payments/taksit/taksit'
import type { PlanlananOdemeDurum } from '../../src/payments/types'
import { kurusa } from '../../src/shared/bicim'
import { topla } from '../../src/shared/liste/liste'
import { eskiOnce } from '../sira'
import type { PlanlananOdemeKaydi } from './tablolar'

/** The part of a line that payments have to cover. */
export const odenecek = ({
  miktar,
  ertelenenAyni,
  ertelenenSonraki,
}: Pick<PlanlananOdemeKaydi, 'miktar' | 'ertelenenAyni' | 'ertelenenSonraki'>) =>
  Math.max(0, satirKalani({ miktar, ertelenenAyni, ertelenenSonraki, odenenMiktar: 0 }))

/** Nothing is collected on the line any more: paid, failed, handed over or postponed. */
export const kapaliMi = ({ gercekDurum }: Pick<PlanlananOdemeKaydi, 'gercekDurum'>) =>
  [0, 2, 5, 7].includes(gercekDurum)

/**
 * A line's state follows from what was paid on it and postponed from it: one that was closed is open again when a
 * payment is taken off it, and one whose rest went into a later month has failed. Any other state is a decision that
 * was stored.
 */
function satirDurumu(satir: PlanlananOdemeKaydi, odenen: number, kalan: number): PlanlananOdemeDurum {
  if (!acikMi(satir)) return satir.gercekDurum
  if (kalan > 0.5 || odenen + satir.ertelenenAyni + satir.ertelenenSonraki <= 0)
    return odenen > 0 ? 8 : satir.gercekDurum
  if (satir.ertelenenSonraki > 0) return 2
  return odenen > 0 ? 0 : 7
}

interface Para {
  /** Booked against each line, deleted ones too, by the line's id. */
  alinanlar: ReadonlyMap<number, number>
  /** The part of it that paid for no line when the plan was last changed: the rest of the debt was planned without it. */
  planDisi: number
  borc: number
}

/** What was agreed last comes first. A line that took over postponed money was agreed with the one that it came from. */
function sonAnlasilanlar<T extends { satir: PlanlananOdemeKaydi }>(taksitler: readonly T[]): T[] {
  const satirlar = new Map(taksitler.map(({ satir }) => [satir.id, satir]))
  const ilkId = ({ id, oncekiDetayId }: PlanlananOdemeKaydi): number => {
    const onceki = satirlar.get(oncekiDetayId ?? 0)
    return onceki ? ilkId(onceki) : id
  }
  return taksitler.toReversed().sort((a, b) => ilkId(b.satir) - ilkId(a.satir))
}

/**
 * What is asked for now of each of a patient's agreed lines, by due day. If they ask for more than is owed, those that
 * were agreed last ask for less, or for nothing: such a line isn't listed until it is owed again. Money that its own line
 * doesn't need covers the others, the earliest first; what was left out of the plan does so only before any asks for less.
 * `artan` is the money that pays for no line.
 */
export function istenenTaksitler(satirlar: readonly PlanlananOdemeKaydi[], { alinanlar, planDisi, borc }: Para) {
  const taksitler = satirlar.toSorted(eskiOnce).map((satir) => {
    const odenenMiktar = Math.min(alinanlar.get(satir.id) ?? 0, odenecek(satir))
    const kalan = kurusa(odenecek(satir) - odenenMiktar)
    return { satir, miktar: satir.miktar, odenenMiktar, kalan, gercekDurum: satirDurumu(satir, odenenMiktar, kalan) }
  })
  const aciklar = taksitler.filter(acikMi)
  const acik = topla(aciklar, (t) => t.kalan)
  const bosta = topla([...alinanlar.values()], Number) - topla(taksitler, (t) => t.odenenMiktar)
  const fazla = acik - Math.max(0, borc)
  let dagitilan = kurusa(Math.min(bosta, acik, Math.max(0, bosta - planDisi, fazla)))
  const artan = kurusa(bosta - dagitilan)

  let istenmeyen = kurusa(Math.max(0, fazla - dagitilan))
  for (const t of istenmeyen ? sonAnlasilanlar(taksitler).filter(acikMi) : []) {
    const dusen = Math.min(istenmeyen, t.kalan)
    t.miktar = kurusa(t.miktar - dusen)
    t.kalan = kurusa(t.kalan - dusen)
    istenmeyen = kurusa(istenmeyen - dusen)
  }
  for (const t of aciklar) {
    const pay = Math.min(dagitilan, t.kalan)
    t.odenenMiktar = kurusa(t.odenenMiktar + pay)
    t.kalan = kurusa(t.kalan - pay)
    dagitilan = kurusa(dagitilan - pay)
  }
  for (const t of taksitler) {
    // A paid line stays paid, also when its payment went with the patient's other record.
    if (t.satir.gercekDurum === 0) t.odenenMiktar = odenecek(t.satir)
    t.gercekDurum = satirDurumu(t.satir, t.odenenMiktar, t.kalan)
    // Also where a line was closed by hand, short of its amount.
    if (kapaliMi(t)) t.kalan = 0
  }
  return { taksitler: taksitler.filter((t) => t.miktar > 0), artan }
}
