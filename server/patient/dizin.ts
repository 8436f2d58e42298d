import { grupla } from '../../src/shared/liste/liste'
import type { Depo } from '../store'

const TABLOLAR = [
  'planlar',
  'tedaviler',
  'islemler',
  'odemeler',
  'planlananOdemeler',
  'randevular',
  'denetimNotlari',
  'surecGunlukleri',
  'implantEslesmeler',
  'olculer',
  'anketMesajlari',
  'htbGorevler',
  'bitimler',
] as const

/**
 * For lists of many patients. Each patient gets a store that holds nobody else's records, so that the rules for one
 * patient don't search through everybody's. It is for reading only.
 */
export function hastaDepolari(depo: Depo): (hastaId: number) => Depo {
  // All patients share one set of getters: copying the tables for each of thousands of them costs more than all the rest.
  const ortak = Object.create(depo) as { hastaId: number }
  for (const ad of TABLOLAR) {
    let dizin: Map<number, unknown[]> | undefined
    Object.defineProperty(ortak, ad, {
      get(this: { hastaId: number }) {
        dizin ??= grupla<{ hastaId: number }, number>(depo[ad], (kayit) => kayit.hastaId)
        return dizin.get(this.hastaId) ?? []
      },
    })
  }
  return (hastaId) => {
    const kendisi = Object.create(ortak) as { hastaId: number }
    kendisi.hastaId = hastaId
    return kendisi as unknown as Depo
  }
}
