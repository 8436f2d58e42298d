/*
 * Turns a stored shipping cost into an editable form and tells which of branch and amount is still
 * wrong.
 */
import { sayi } from '../../shared/bicim'
import { bugun, gunMetni } from '../../shared/tarih'
import type { SubeKargoGider } from './types'

export interface KargoFormu {
  tarih: string
  subeId: number | null
  /** An emptied number field gives an empty text. */
  miktar: number | ''
  aciklama: string
}
export const forma = ({ tarih, subeId, miktar, aciklama }: SubeKargoGider): KargoFormu => ({
  tarih: gunMetni(tarih) || bugun(),
  subeId,
  miktar,
  aciklama: aciklama ?? '',
})
/**
 * False means no error. Asking for "not above zero" also catches NaN.
 */
export const kargoHatalari = ({ subeId, miktar }: KargoFormu) => ({
  subeId: !subeId && 'Şube seçiniz',
  miktar: !(sayi(miktar) > 0) && 'Miktar > 0 olmalı',
})
