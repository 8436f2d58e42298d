import { createEventHook } from '@vueuse/core'
import { api } from '../../shared/api'

const degisim = createEventHook()
/** For whoever shows how many tasks there are, wherever one was changed. */
export const gorevDegisince = degisim.on

/** Every change of the unit's tasks. Also after a failure: the change may have been stored. */
export const gorevYaz = <T>(yol: string, govde?: object) =>
  api.post<T>(`/api/v2/htb/gorev/${yol}`, govde).finally(() => void degisim.trigger())
