import { grupla } from '../../src/shared/liste/liste'
import type { Depo } from '../store'

const TABLOLAR = [
  'planlar',
  'tedaviler',
  'islemler',
  'odemeler',
  'planlananOdemeler',
  'silinenTaksitler',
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
  const dizin = TABLOLAR.map(
    (ad) => [ad, grupla<{ hastaId: number }, number>(depo[ad], (kayit) => kayit.hastaId)] as const,
  )
  return (hastaId) => {
    // All other tables are inherited: copying them for each of thousands of patients costs more than all the rest.
    const kendisi = Object.create(depo) as Record<string, unknown>
    for (const [ad, kayitlar] of dizin) kendisi[ad] = kayitlar.get(hastaId) ?? []
    return kendisi as unknown as Depo
  }
}
