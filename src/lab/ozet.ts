import { inject, provide, type InjectionKey } from 'vue'
import { api, listeOku } from '../shared/api'
import { useUser } from '../shared/user'
import { useYoklama } from '../shared/yukle'
import type { OlcuOzetSatiri } from './types'

function ozetKur() {
  const user = useUser()
  return useYoklama(
    () => user.rolAd || null,
    async () => listeOku<OlcuOzetSatiri>((await api.post('/api/v2/lab/olcu/ozet', {})).data),
    (): OlcuOzetSatiri[] => [],
    600_000,
  )
}
export type LabOzeti = ReturnType<typeof ozetKur>
const OZET: InjectionKey<LabOzeti> = Symbol('lab-ozeti')
/** The frame asks for the whole area: its panel and the work list's tabs must not tell different figures. */
export function labOzetiSagla() {
  const ozet = ozetKur()
  provide(OZET, ozet)
  return ozet
}
/** What waits at each stage. Whoever has moved an order lets it be asked anew (`sor`). */
export const useLabOzeti = () => inject(OZET, null) ?? ozetKur()
