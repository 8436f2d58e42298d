/*
 * Turns the codes stored with a message and its answer into Turkish labels. `cevapTuru` reduces an
 * answer to one of three kinds and `cevapOzeti` looks up its wording.
 */
import { BILGI_CEVABI } from '../anket'
import type { OtomasyonSatiri } from './types'

const TIP_ADLARI: Record<string, string> = { ANKET: 'Anket', GERI_KAZANIM: 'Geri Kazanım' }
/**
 * Null and codes missing from the table read 'Bilgi'.
 */
export const mesajTipiAdi = (tip: string | null) => TIP_ADLARI[tip ?? ''] ?? 'Bilgi'

export type CevapTuru = 'RANDEVU' | 'BILGI' | 'ANKET'
/** An appointment taken says more than any page. */
export const cevapTuru = ({ cevapTip, cevapAnketTip }: Pick<OtomasyonSatiri, 'cevapTip' | 'cevapAnketTip'>) =>
  cevapTip === 'RANDEVU' ? 'RANDEVU' : cevapAnketTip === BILGI_CEVABI ? 'BILGI' : 'ANKET'
const CEVAP_OZETLERI: Record<CevapTuru, string> = {
  RANDEVU: 'Randevu aldı',
  BILGI: 'Bilgi verdi',
  ANKET: 'Anketi yanıtladı',
}
export const cevapOzeti = (satir: Pick<OtomasyonSatiri, 'cevapTip' | 'cevapAnketTip'>) =>
  CEVAP_OZETLERI[cevapTuru(satir)]
