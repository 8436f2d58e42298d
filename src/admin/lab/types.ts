import type { LabIslemTip } from '../../lab/types'
import type { LabSube } from '../../shared/types'

export interface AdminLabSube extends LabSube {
  adres: string | null
  telefon: string | null
}
export interface AdminLabIslemTip extends Omit<LabIslemTip, 'ucret'> {
  sira: number | null
}
/** What one laboratory charges for one kind of work. */
export interface LabFiyat {
  id: number
  labSubeId: number
  labSubeAd: string
  labIslemTipId: number
  labIslemTipAd: string
  tip: LabIslemTip['tip']
  ucret: number
}
/** The three lists, which name each other. */
export interface LabKatalogu {
  subeler: AdminLabSube[]
  tipler: AdminLabIslemTip[]
  fiyatlar: LabFiyat[]
}
