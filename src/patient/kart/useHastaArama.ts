import { api, listeOku } from '../../shared/api'
import { useArama } from '../../shared/form/useArama'
import type { HastaAramaSonucu } from '../types'

/** A branch's patients by name, phone or protocol number. */
export const hastaAra = async (term: string, subeId: number | null) =>
  listeOku<HastaAramaSonucu>((await api.get('/api/v2/klinik/hasta/ara', { params: { term, subeId } })).data)

export const useHastaArama = (subeId: () => number | null, gecikme: number) =>
  useArama((term) => hastaAra(term, subeId()), { kaynak: subeId, gecikme })
