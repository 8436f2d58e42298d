import { inject, provide, type InjectionKey } from 'vue'
import { listeIste } from '../shared/api'
import { sayi } from '../shared/bicim'
import { useUser } from '../shared/oturum/user'
import { useYoklama } from '../shared/yukle'
import { secilenLab } from './labSecimi'
import { bekleyenAd, type OlcuDurum } from './olcu'
import type { OlcuOzetSatiri } from './types'

/** Some servers send each stage as a triple instead: code, orders, members. */
const satirOku = (satir: OlcuOzetSatiri | readonly [OlcuDurum, number, number]): OlcuOzetSatiri =>
  'durum' in satir
    ? {
        ...satir,
        olcuSayisi: sayi(satir.olcuSayisi),
        uyeSayisi: sayi(satir.uyeSayisi),
        alarmOlcuSayisi: sayi(satir.alarmOlcuSayisi),
        alarmUyeSayisi: sayi(satir.alarmUyeSayisi),
      }
    : {
        durum: satir[0],
        durumAd: bekleyenAd(satir[0]),
        olcuSayisi: sayi(satir[1]),
        uyeSayisi: sayi(satir[2]),
        alarmOlcuSayisi: 0,
        alarmUyeSayisi: 0,
      }

function ozetKur() {
  const user = useUser()
  return useYoklama(
    () => (user.rolAd ? { rol: user.rolAd, labSubeId: secilenLab() } : null),
    async ({ labSubeId }) =>
      (await listeIste<Parameters<typeof satirOku>[0]>('/api/v2/lab/olcu/ozet', { labSubeId })).map(satirOku),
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
