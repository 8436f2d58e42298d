import { gecmisGunHatasi, type Gun } from '../../src/shared/tarih'
import { gun } from '../girdi'
import { reddet } from '../hata'

/** The day on which something was done; nothing for a missing one. What was stored before may stay. */
export function yapilanGun(deger: unknown, kayitli?: Gun): Gun | null {
  const sonuc = gun(deger)
  const hata = sonuc && sonuc !== kayitli && gecmisGunHatasi(sonuc)
  return hata ? reddet(400, hata) : sonuc
}
