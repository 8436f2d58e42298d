import type { RolAdi } from '../../src/shared/oturum/roller'
import { yolId } from '../girdi'
import { rolGerekli, type Baglam } from '../kimlik'
import type { Depo } from '../store'
import { gerekli } from '../tablo'
import { olcuGerekli } from './olcu'

/** What hangs on an order: notes, files, pairings. Whoever may see the order may read them. */
interface Ek {
  id: number
  olcuId: number
}
export function ekGerekli<T extends Ek>(c: Baglam, depo: Depo, ekler: readonly T[]): T {
  const ek = gerekli(ekler, yolId(c), 'Kayıt bulunamadı')
  olcuGerekli(c, depo, ek.olcuId)
  return ek
}
/** Deletes the one that the path names, for the roles that may. */
export const ekSil = (depo: Depo, ekler: () => Ek[], uygun: (rol: RolAdi) => boolean) => (c: Baglam) => {
  rolGerekli(c, uygun)
  ekler().splice(ekler().indexOf(ekGerekli(c, depo, ekler())), 1)
  return c.json({})
}
