import { listeGetir } from '../shared/api'
import { useYukleyici, type Yukleyici, type YukleyiciSecenek } from '../shared/yukle'

/** A whole catalogue of the administration. */
export const useKatalog = <T extends object>(adres: string, secenek?: YukleyiciSecenek) =>
  useYukleyici(
    (_: null) => listeGetir<T>(adres),
    (): T[] => [],
    secenek,
  )
export type Katalog<T> = Yukleyici<null, T[]>

/** How a row of a catalogue is deleted; `{id}/sil` follows the path. */
export const satirSilme = (yol: string, id: number, satirlar: () => readonly { id: number }[]) => ({
  confirmText: 'Sil',
  cancelText: 'Vazgeç',
  yol: `${yol}/${id}/sil`,
  duruyor: () => satirlar().some((satir) => satir.id === id),
})
