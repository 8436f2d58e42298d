import { kisaRolAdi } from '../../shared/oturum/roller'
import type { KullaniciRolu } from './types'

export const adSoyad = ({ name, lastName }: { name: string; lastName?: string | null }) =>
  `${name} ${lastName ?? ''}`.trim()
export const rolEtiketi = ({ ad, etiket }: KullaniciRolu) => etiket || kisaRolAdi(ad)

/** An account with such a role comes with a doctor's record, also where the role was added later. */
export const doktorRoluMu = (rol: string) => rol.startsWith('ROLE_DOKTOR')

/** An empty number field holds an empty text. */
type Sayi = number | '' | null
export const yeniHesap = () => ({
  roleAd: '',
  passHash: '',
  subeId: null as number | null,
  labSubeId: null as number | null,
  doktorUzmanlik: '',
  doktorCiroYuzde: null as Sayi,
  doktorImplantBirimFiyat: null as Sayi,
  doktorOrtodontiYuzde: null as Sayi,
  doktorHakedisYontemi: 1 as 1 | 2,
})
export type YeniHesap = ReturnType<typeof yeniHesap>

export const yeniHesapHazirMi = ({ roleAd, passHash, subeId }: YeniHesap) =>
  !!roleAd && passHash.length >= 4 && (!doktorRoluMu(roleAd) || subeId !== null)

/** A doctor's fields go along only with a doctor's role: they may have been filled before the role was changed. */
export function yeniHesapGovdesi({ roleAd, passHash, subeId, labSubeId, ...doktor }: YeniHesap) {
  const ortak = { roleAd, passHash, subeId, labSubeId }
  if (!doktorRoluMu(roleAd)) return ortak
  const doktorAlanlari = Object.entries(doktor).map(([ad, deger]) => [ad, deger === '' ? null : deger])
  return { ...ortak, ...Object.fromEntries(doktorAlanlari) }
}
