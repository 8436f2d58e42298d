import type { GunSonuSatiri } from './types'

type Alan = keyof GunSonuSatiri
/** How the turnover came in; what the bank keeps is known of some ways only. */
export const CIRO_KALEMLERI: readonly [ad: string, tutar: Alan, kesinti?: Alan, net?: Alan][] = [
  ['Kredi', 'ciroKrediKarti', 'krediKartiKesinti', 'krediKartiNet'],
  ['Sanal', 'ciroSanal', 'bankaKesintiMiktar', 'sanalNet'],
  ['Online', 'ciroOnline', 'onlineKesinti', 'onlineNet'],
  ['EFT', 'ciroEft'],
  ['Nakit', 'ciroNakit'],
  ['Harici', 'ciroHariciOdemeMiktar'],
]
export const GIDER_KALEMLERI: readonly [ad: string, tutar: Alan][] = [
  ['Kredi', 'giderKrediKarti'],
  ['EFT', 'giderEft'],
  ['Nakit', 'giderNakit'],
]
