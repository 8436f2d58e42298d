import { gecmisGunHatasi, type Gun } from '../../src/shared/tarih'
import { kuralliGun } from '../girdi'
import { reddet } from '../hata'

/** A day that a record can't be without. */
export const gunOku = (deger: unknown, kayitli?: string | null, hatasi: (gun: Gun) => string = gecmisGunHatasi): Gun =>
  kuralliGun(deger, hatasi, kayitli) ?? reddet(400, 'Tarih giriniz')
