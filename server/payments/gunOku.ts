import { gecmisGunHatasi, gunMetni, type Gun } from '../../src/shared/tarih'
import { gun } from '../girdi'
import { reddet } from '../hata'

/**
 * A day of a request, which a slip of the keyboard must not move by years. The one that the record has already is not
 * judged again.
 */
export function gunOku(deger: unknown, kayitli?: string | null, hatasi: (gun: Gun) => string = gecmisGunHatasi): Gun {
  const okunan = gun(deger) ?? ''
  const hata = kayitli != null && okunan === gunMetni(kayitli) ? '' : hatasi(okunan)
  return hata ? reddet(400, hata) : okunan
}
