import { listeIste } from '../shared/api'
import { useYukleyici, type YukleyiciSecenek } from '../shared/yukle'
import type { CrmKullanici, CrmSube } from './types'

/** A list to choose from: without it the screen can still be used, so that a failure is not told unless asked for. */
export const useSecenekler = <K, T extends object>(
  adres: string,
  govde: (anahtar: K) => object,
  secenek: YukleyiciSecenek = { sessiz: true },
) =>
  useYukleyici(
    (anahtar: K) => listeIste<T>(adres, govde(anahtar)),
    (): T[] => [],
    secenek,
  )

/** The agents, whom only managers may choose from: lists are narrowed to any of them. */
export const useTemsilciler = (secenek?: YukleyiciSecenek) =>
  useSecenekler<null, CrmKullanici>('/api/crm/user/list', () => ({}), secenek)
/** Those to whom something can be given: nobody works for a blocked one. */
export const atanabilirler = (temsilciler: readonly CrmKullanici[]) => temsilciler.filter((k) => !k.blocked)
/** The branches of whoever is logged in. */
export const useCrmSubeleri = () => useSecenekler<null, CrmSube>('/api/crm/sube/list', () => ({}))
