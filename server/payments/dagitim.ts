import { acikMi, satirKalani } from '../../src/payments/taksit/taksit'
import type { PlanlananOdemeDurum } from '../../src/payments/types'
import { kurusa } from '../../src/shared/bicim'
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

/**
 * Spreads the money that was booked against a patient's lines, given by line id. What a line doesn't need covers the
 * ones after it by date, then earlier ones; money of a deleted line can do so too. `artan` is what no line needed.
 */
export function odemeleriDagit(
  satirlar: readonly PlanlananOdemeKaydi[],
  silinenler: readonly PlanlananOdemeKaydi[],
  alinanlar: ReadonlyMap<number | null, number>,
) {
  const alinan = (satir: PlanlananOdemeKaydi) => alinanlar.get(satir.id) ?? 0
  const odenen = new Map(satirlar.map((s) => [s, Math.min(alinan(s), odenecek(s))]))
  // Measured before any of it moves: what a line gets from others is not its own to pass on.
  const fazla = new Map([...satirlar, ...silinenler].map((s) => [s, kurusa(alinan(s) - (odenen.get(s) ?? 0))]))
  const artan = new Map<PlanlananOdemeKaydi, number>()
  const sirali = [...fazla.keys()].sort(eskiOnce)

  sirali.forEach((kaynak, i) => {
    const fazlasi = fazla.get(kaynak)!
    const ayrilan = Math.min(fazlasi, kaynak.planDisi)
    let dagitilacak = kurusa(fazlasi - ayrilan)
    for (const hedef of dagitilacak ? [...sirali.slice(i + 1), ...sirali.slice(0, i)] : []) {
      const simdiki = odenen.get(hedef)
      if (simdiki === undefined || !acikMi({ gercekDurum: satirDurumu(hedef, simdiki) })) continue
      const pay = Math.min(dagitilacak, odenecek(hedef) - simdiki)
      odenen.set(hedef, kurusa(simdiki + pay))
      dagitilacak = kurusa(dagitilacak - pay)
    }
    artan.set(kaynak, kurusa(ayrilan + dagitilacak))
  })
  // A paid line stays paid, also when its payment went with the patient's other record.
  for (const satir of satirlar) if (satir.gercekDurum === 0) odenen.set(satir, odenecek(satir))
  return { odenen, artan }
}
