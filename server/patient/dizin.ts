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
] as const

function hastayaGore<T extends { hastaId: number }>(kayitlar: readonly T[]) {
  const gruplar = new Map<number, T[]>()
  for (const kayit of kayitlar) {
    const grup = gruplar.get(kayit.hastaId)
    if (grup) grup.push(kayit)
    else gruplar.set(kayit.hastaId, [kayit])
  }
  return gruplar
}

/**
 * For lists of many patients. Each patient gets a store that holds nobody else's records, so that the rules for one
 * patient don't search through everybody's. It is for reading only.
 */
export function hastaDepolari(depo: Depo): (hastaId: number) => Depo {
  const dizin = TABLOLAR.map((ad) => [ad, hastayaGore<{ hastaId: number }>(depo[ad])] as const)
  return (hastaId) => ({
    ...depo,
    ...Object.fromEntries(dizin.map(([ad, gruplar]) => [ad, gruplar.get(hastaId) ?? []])),
  })
}
