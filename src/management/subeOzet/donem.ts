import { ref } from 'vue'
import { api, listeOku, UZUN_SURER } from '../../shared/api'
import { ARALIKLAR, useDonemTakibi } from '../../shared/donem'
import { aySonu, bugun, donemMetni } from '../../shared/tarih'
import { useYukleyici } from '../../shared/yukle'
import type { SubeOzet } from '../types'

/** The groups in which the management looks at its branches. The server knows which branch is in which. */
export const GRUPLAR = [
  { deger: 1, ad: 'İstanbul Şubeler' },
  { deger: 2, ad: 'Bölge Şubeler' },
  { deger: 3, ad: 'Dijital Şubeler' },
  { deger: 4, ad: 'Franchise Şubeler' },
]

export interface Donem {
  ay: number
  bas: string
  bit: string
}
/** A month is chosen without its year: one that is still to come means last year's. */
export function ayDonemi(ay: number): Donem {
  const [yil, buAy] = bugun().split('-').map(Number)
  const bas = `${donemMetni(ay > buAy ? yil - 1 : yil, ay)}-01`
  return { ay, bas, bit: aySonu(bas) }
}
export function bugunDonemi(): Donem {
  const gun = bugun()
  return { ay: Number(gun.slice(5, 7)), bas: gun, bit: gun }
}

/** The period of a screen, at first this month; `gecti` is told when it has gone on with a new day. */
export function useAnaDonem(gecti: () => void) {
  const donem = ref(ayDonemi(Number(bugun().slice(5, 7))))
  useDonemTakibi(
    () => donem.value,
    () => [ARALIKLAR.tumAy, ARALIKLAR.bugun],
    (yeni) => {
      donem.value = { ay: Number(yeni.bas.slice(5, 7)), bas: yeni.bas, bit: yeni.bit }
      gecti()
    },
  )
  return donem
}

export const bosOzet = (): SubeOzet => ({ satirlar: [], toplam: null, basTar: '', bitTar: '', farkGun: 0, pazarGun: 0 })
/** The server may leave out what would be empty. */
export const ozetOku = (yanit: Partial<SubeOzet> | '' | null): SubeOzet => ({
  ...bosOzet(),
  ...(yanit || {}),
  satirlar: listeOku(yanit, 'satirlar'),
})
interface OzetIstegi {
  kategori: number
  basTar: string
  bitTar: string
}
export const useOzet = (hataMetni: string) =>
  useYukleyici(
    async (istek: OzetIstegi) =>
      ozetOku((await api.post<SubeOzet | ''>('/api/v2/ceo/sube-ozet/list', istek, UZUN_SURER)).data),
    bosOzet,
    { hataMetni },
  )
