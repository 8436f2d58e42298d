/*
 * Loads the laboratories, kinds of work and prices as one catalogue, starting from three empty
 * lists, and names the kinds' types.
 */
import { listeGetir } from '../../shared/api'
import { useYukleyici } from '../../shared/yukle'
import type { AdminLabIslemTip, AdminLabSube, LabFiyat, LabKatalogu } from './types'

export const LAB_YOLU = '/api/v2/admin/laboratuvar'
/**
 * oku('sube') reads /api/v2/admin/laboratuvar/sube/list.
 */
const oku = <T extends object>(yol: string) => listeGetir<T>(`${LAB_YOLU}/${yol}/list`)

/** The three lists are taken together or not at all: each names records of the others. */
export const useLabKatalogu = () =>
  useYukleyici(
    async (_: null): Promise<LabKatalogu> => {
      const [subeler, tipler, fiyatlar] = await Promise.all([
        oku<AdminLabSube>('sube'),
        oku<AdminLabIslemTip>('islem-tip'),
        oku<LabFiyat>('sube-islem'),
      ])
      return { subeler, tipler, fiyatlar }
    },
    (): LabKatalogu => ({ subeler: [], tipler: [], fiyatlar: [] }),
  )
export type LabKatalogYukleyici = ReturnType<typeof useLabKatalogu>

export const LAB_TIPLERI = { 1: 'Prova', 2: 'Bitim' } as const
/**
 * 2 gives Bitim; null, undefined or any other number finds no entry and gives the dash.
 */
export const tipAdi = (tip: number | null | undefined): string => LAB_TIPLERI[tip as 1 | 2] ?? '—'
