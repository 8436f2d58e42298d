import { watch } from 'vue'
import { useBugun } from './bugun'
import { ayBasi, ayEkle, aySonu, gunEkle, haftaBasi, type Gun } from './tarih'

export interface Donem {
  bas: Gun
  bit: Gun
}
/** A period that is counted from today. */
export interface HazirAralik {
  ad: string
  bas: (bugun: Gun) => Gun
  bit: (bugun: Gun) => Gun
}

const ayni = (gun: Gun) => gun
const gecenAy = (gun: Gun) => ayEkle(ayBasi(gun), -1)
/** "Bu Hafta" and "Bu Ay" end today, or with the week and the month. */
export const ARALIKLAR = {
  bugun: { ad: 'Bugün', bas: ayni, bit: ayni },
  hafta: { ad: 'Bu Hafta', bas: haftaBasi, bit: ayni },
  tumHafta: { ad: 'Bu Hafta', bas: haftaBasi, bit: (gun) => gunEkle(haftaBasi(gun), 6) },
  ay: { ad: 'Bu Ay', bas: ayBasi, bit: ayni },
  tumAy: { ad: 'Bu Ay', bas: ayBasi, bit: aySonu },
  gecenAy: { ad: 'Geçen Ay', bas: gecenAy, bit: (gun) => aySonu(gecenAy(gun)) },
  sonUcAy: { ad: 'Son 3 Ay', bas: (gun) => ayEkle(gun, -3), bit: ayni },
} satisfies Record<string, HazirAralik>

export const gunleri = ({ bas, bit }: HazirAralik, gun: Gun): Donem => ({ bas: bas(gun), bit: bit(gun) })
export const esitMi = (a: Donem, b: Donem) => a.bas === b.bas && a.bit === b.bit

/**
 * On a screen that stays open overnight, a period that was one of these is still that one in the morning: `gecti` takes
 * its new days. Days of somebody's own choosing stay. Where a period could be several of them, the first one counts.
 */
export function useDonemTakibi(
  donem: () => Donem,
  araliklar: () => readonly HazirAralik[],
  gecti: (yeni: Donem) => void,
) {
  const bugunku = useBugun()
  watch(
    bugunku.ekranGunu,
    (simdi, onceki) => {
      const aralik = araliklar().find((a) => esitMi(gunleri(a, onceki), donem()))
      const yeni = aralik && gunleri(aralik, simdi)
      if (yeni && !esitMi(yeni, donem())) gecti(yeni)
    },
    { flush: 'sync' },
  )
  return bugunku
}
