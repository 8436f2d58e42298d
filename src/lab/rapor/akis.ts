import { bolumdeMi } from '../../followup/bolumler'
import { topla } from '../../shared/liste/liste'
import { labYoneticisiMi } from '../olcu'
import type { AkisBlokSatiri, AkisGunleri, AkisKategori, AkisOzet } from './types'

/** Roles that read how long orders take. */
export const akisGorurMu = (rol: string) =>
  labYoneticisiMi(rol) || rol === 'ROLE_LABKALITE' || bolumdeMi(rol, ['ONAYLI'])

export const KATEGORILER: Record<AkisKategori, { ad: string; sinif: string }> = {
  PLASTIK: { ad: 'Plastik', sinif: 'badge-info' },
  BITIM: { ad: 'Bitim', sinif: 'badge-warning' },
  PMMA: { ad: 'PMMA prova', sinif: 'badge-error' },
  KARISIK: { ad: 'Karışık', sinif: '' },
}

export const PMMA_IPUCU =
  '"PMMA Plastik Prova" fiilen provadır ama işlem tipinde tip=2 (bitim) girilmiştir. Tip alanına dokunulmadı (mükerrer üye kotasını etkiliyor) — bu yüzden ayrı sütunda gösteriliyor.'

type GunAlani = 'plastikGun' | 'bitimGun' | 'pmmaGun'
export interface GunSutunu {
  alan: GunAlani
  adet: keyof AkisGunleri
  ad: string
}
/** The kinds of work that are compared; PMMA try-ins only where there are any. */
export const gunSutunlari = ({ pmmaOlcu }: AkisOzet): GunSutunu[] => [
  { alan: 'plastikGun', adet: 'plastikAdet', ad: 'Plastik' },
  { alan: 'bitimGun', adet: 'bitimAdet', ad: 'Bitim' },
  ...(pmmaOlcu > 0 ? [{ alan: 'pmmaGun' as const, adet: 'pmmaAdet' as const, ad: 'PMMA prova ⚠' }] : []),
]

const yuzdelik = (n: number) => Math.round(n * 100) / 100

/** By how many days final work takes longer. */
export const fark = ({ plastikGun, bitimGun }: Pick<AkisGunleri, 'plastikGun' | 'bitimGun'>): number | null =>
  plastikGun == null || bitimGun == null ? null : yuzdelik(bitimGun - plastikGun)

const YOL: readonly string[] = ['KARGO_GIDIS', 'LAB_URETIM', 'KARGO_DONUS'] satisfies AkisBlokSatiri['kod'][]
/** From the clinic's door and back to it. */
export function kapidanKapiya(bloklar: readonly AkisBlokSatiri[]): Record<GunAlani, number> | null {
  const yol = bloklar.filter(({ kod }) => YOL.includes(kod))
  const toplam = (alan: GunAlani) => yuzdelik(topla(yol, (blok) => blok[alan]))
  return yol.length
    ? { plastikGun: toplam('plastikGun'), bitimGun: toplam('bitimGun'), pmmaGun: toplam('pmmaGun') }
    : null
}

/** An order that has been at one place for so many days needs somebody. */
export const gecikti = (gun: number) => gun >= 5
