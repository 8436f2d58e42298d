/*
 * Looks up patients for a search term, with the request kept apart from the composable that drives
 * it.
 */
import { listeGetir } from '../../shared/api'
import { useArama } from '../../shared/form/useArama'
import type { HastaAramaSonucu } from '../types'

/** A branch's patients by name, phone or protocol number. */
export const hastaAra = (term: string, subeId: number | null) =>
  listeGetir<HastaAramaSonucu>('/api/v2/klinik/hasta/ara', { params: { term, subeId } })

/**
 * `subeId` is a getter, so each search reads the branch of that moment.
 */
export const useHastaArama = (subeId: () => number | null, gecikme: number) =>
  useArama((term) => hastaAra(term, subeId()), { kaynak: subeId, gecikme })
