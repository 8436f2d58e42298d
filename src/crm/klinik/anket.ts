/*
 * Turns survey answers into labels, carries them between a list row's fields and an answer's own,
 * and sums them up for the rows shown. For the summary each answered row goes through
 * `satirCevabi` and `cevapEtiketleri`, so it counts the same labels that a single answer gets.
 */
import { secenekAdlari } from '../../followup/anket'
import type { AktifHasta, AnketCevabi, AnketGonderimi } from './types'

const RANDEVU_ALDI = -1

export function cevapEtiketleri({ cevapTip, cevapSecenekler }: Pick<AnketCevabi, 'cevapTip' | 'cevapSecenekler'>) {
  // This kind has one fixed label, whatever options come with it.
  if (cevapTip === RANDEVU_ALDI) return ['🦷 Randevu aldı']
  return secenekAdlari(cevapSecenekler, cevapTip)
}

/** The last answer as a row of the list carries it. */
export const satirCevabi = (satir: AktifHasta): AnketCevabi => ({
  cevapTarih: satir.anketCevapTarih ?? null,
  cevapTip: satir.anketCevapTip ?? null,
  cevapSecenekler: satir.anketCevapSecenekler ?? null,
  cevapDiger: satir.anketCevapDiger ?? null,
  cevapGenel: satir.anketCevapGenel ?? null,
})
/** The last message with its answer, as the list's row takes it in. */
export const satiraYaz = (gonderim: AnketGonderimi | undefined) => ({
  anketGonderimTarih: gonderim?.gonderimTarih ?? null,
  anketMesajTip: gonderim?.mesajTip ?? null,
  anketKaynak: gonderim?.kaynak ?? null,
  anketCevapTarih: gonderim?.cevapTarih ?? null,
  anketCevapTip: gonderim?.cevapTip ?? null,
  anketCevapSecenekler: gonderim?.cevapSecenekler ?? null,
  anketCevapDiger: gonderim?.cevapDiger ?? null,
  anketCevapGenel: gonderim?.cevapGenel ?? null,
})

/** How the shown patients have reacted to the messages. */
export function anketOzeti(satirlar: readonly AktifHasta[]) {
  const gonderilen = satirlar.filter((s) => s.anketGonderimTarih)
  // Taken from the rows with a message, so the number still waiting can't fall below zero.
  const cevaplar = gonderilen.filter((s) => s.anketCevapTarih)
  const sayilar = new Map<string, number>()
  // An answer with two options counts under both labels, so the label counts may add up to more
  // than the answers.
  for (const satir of cevaplar)
    for (const ad of cevapEtiketleri(satirCevabi(satir))) sayilar.set(ad, (sayilar.get(ad) ?? 0) + 1)
  // With 8 sent and 3 answered, 5 are waiting and 37.5 percent is rounded to 38; with none sent
  // the rate is 0 instead of a division by zero. The labels run from the most frequent down, equal
  // ones in the order they were first met.
  return {
    gonderilen: gonderilen.length,
    cevaplayan: cevaplar.length,
    bekleyen: gonderilen.length - cevaplar.length,
    oran: gonderilen.length ? Math.round((cevaplar.length * 100) / gonderilen.length) : 0,
    etiketler: [...sayilar].sort((a, b) => b[1] - a[1]),
  }
}
