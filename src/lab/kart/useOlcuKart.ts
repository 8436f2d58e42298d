import { inject, type InjectionKey, type Ref } from 'vue'
import type { Yukleyici } from '../../shared/yukle'
import type { Olcu, OlcuFoto } from '../types'

/**
 * What the parts of the order card share. It belongs to one order: when the card goes over to another one, its parts are
 * made anew, so that a late answer of the first order can't touch the second.
 */
export interface OlcuKart {
  olcuId: number
  /** The order; the parts are shown only once it has arrived. */
  olcu: Readonly<Ref<Olcu>>
  /** Name of the user's active role. */
  rol: Readonly<Ref<string>>
  /** To be called after every change that was stored; `degisim` takes it into the order shown. */
  degisti: (degisim?: (olcu: Olcu) => Olcu) => void
  /** Reads the order anew; the shown one stays until the answer is there. */
  yenile: () => Promise<boolean>
  fotolar: Yukleyici<number | string, OlcuFoto[]>
  /** Goes over to another order. */
  ac: (olcuId: number) => void
}
export const OLCU_KART: InjectionKey<OlcuKart> = Symbol('olcuKart')

export const useOlcuKart = () => inject(OLCU_KART)!
