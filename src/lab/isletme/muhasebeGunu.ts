import { bugun, gecmisGunHatasi, gelecekGunHatasi, type Gun } from '../../shared/tarih'
import type { MuhasebeKayit } from './types'

/** Why no ledger line can stand on this day. A bill is entered before its day too, as long as it isn't paid. */
export const muhasebeGunuHatasi = (gun: Gun, durum: MuhasebeKayit['durum']): string =>
  durum !== 1 && gun > bugun() ? gelecekGunHatasi(gun) : gecmisGunHatasi(gun)
