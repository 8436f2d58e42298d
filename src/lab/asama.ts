import type { OlcuAsama } from './types'

/** The stage that was started and not finished. Only the latest row counts, whatever older rows lack. */
export function acikAsama<T extends Pick<OlcuAsama, 'id' | 'baslamaTarih' | 'tarih'>>(
  asamalar: readonly T[],
): T | undefined {
  const son = asamalar.reduce<T | undefined>((a, b) => (a && a.id > b.id ? a : b), undefined)
  return son?.baslamaTarih && !son.tarih ? son : undefined
}
