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
export function satirDurumu(satir: PlanlananOdemeKaydi, odenen: number): PlanlananOdemeDurum {
  if (!acikMi(satir)) return satir.gercekDurum
  if (odenecek(satir) - odenen > 0.5 || odenen + satir.ertelenenAyni + satir.ertelenenSonraki <= 0)
    return odenen > 0 ? 8 : satir.gercekDurum
  if (satir.ertelenenSonraki > 0) return 2
  return odenen > 0 ? 0 : 7
}

/** An agreed line as it stands now: of its amount, what is paid and what is still asked for. */
type IstenenTaksit = Pick<PlanlananOdemeKaydi, 'miktar' | 'gercekDurum'> & {
  satir: PlanlananOdemeKaydi
  odenenMiktar: number
  kalan: number
}
interface Para {
  /** Booked against each line, deleted ones too, by the line's id. */
  alinanlar: ReadonlyMap<number, number>
  /** The part of it that paid for no line when the plan was last changed: the rest of the debt was planned without it. */
  planDisi: number
  borc: number
}

/**
 * What is asked for now of each of a patient's agreed lines, by due day. Money that its own line doesn't need covers the
 * others, the earliest first. If they still ask for more than is owed, so does the money that was left out of the plan;
 * and at last the last lines ask for less, or for nothing: such a line isn't listed until it is owed again.
 * `artan` is the money that pays for no line.
 */
export function istenenTaksitler(satirlar: readonly PlanlananOdemeKaydi[], { alinanlar, planDisi, borc }: Para) {
  const sirali = satirlar.toSorted(eskiOnce)
  const odenen = new Map(sirali.map((s) => [s, Math.min(alinanlar.get(s.id) ?? 0, odenecek(s))]))
  const aciklar = sirali.filter((s) => acikMi({ gercekDurum: satirDurumu(s, odenen.get(s)!) }))
  const acikta = (s: PlanlananOdemeKaydi) => kurusa(odenecek(s) - odenen.get(s)!)
  const fazla = () => kurusa(Math.max(0, topla(aciklar, acikta) - borc))
  let artan = kurusa(topla([...alinanlar.values()], Number) - topla([...odenen.values()], Number))

  function dagit(tutar: number) {
    for (const s of aciklar) {
      const pay = Math.min(tutar, acikta(s))
      odenen.set(s, kurusa(odenen.get(s)! + pay))
      tutar = kurusa(tutar - pay)
      artan = kurusa(artan - pay)
    }
  }
  dagit(Math.max(0, artan - planDisi))
  dagit(Math.min(artan, fazla()))

  let istenmeyen = fazla()
  const taksitler: IstenenTaksit[] = []
  for (const satir of sirali.toReversed()) {
    const dusen = aciklar.includes(satir) ? Math.min(istenmeyen, acikta(satir)) : 0
    istenmeyen = kurusa(istenmeyen - dusen)
    const miktar = kurusa(satir.miktar - dusen)
    if (miktar <= 0) continue
    const simdi = { ...satir, miktar }
    // A paid line stays paid, also when its payment went with the patient's other record.
    const odenenMiktar = satir.gercekDurum === 0 ? odenecek(satir) : odenen.get(satir)!
    const gercekDurum = satirDurumu(simdi, odenenMiktar)
    // Also where a line was closed by hand, short of its amount.
    const kalan = kapaliMi({ gercekDurum }) ? 0 : satirKalani({ ...simdi, odenenMiktar })
    taksitler.unshift({ satir, miktar, odenenMiktar, kalan, gercekDurum })
  }
  return { taksitler, artan }
}
