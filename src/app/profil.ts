import { rolAdlari, type RolAdi } from '../shared/oturum/roller'

export interface Profil {
  id: number
  /** The sign-in name. */
  email: string
  name: string | null
  lastName: string | null
  phone: string | null
  address: string | null
  roleAd: string | null
}
/** A release of the app that records calls on the agents' phones. */
export interface CagriKayitSurumu {
  url: string
  versionCode: number
  versionName: string
}

/** The roles that the page calls by name; any other stands as its code. */
const adliRoller: readonly RolAdi[] = [
  'ROLE_ADMIN',
  'ROLE_DIJITAL_MANAGER',
  'ROLE_DIJITAL_CONTROL',
  'ROLE_DIJITAL_USER',
  'ROLE_MUDUR',
  'ROLE_SEKRETER',
  'ROLE_ASISTAN',
  'ROLE_YARDIMCI',
  'ROLE_DOKTOR',
  'ROLE_DOKTOR_STAF',
  'ROLE_HTB_USER',
  'ROLE_HTB_ONAYLI',
  'ROLE_HTB_KESIN',
  'ROLE_HTB_DEGERLENDIRME',
  'ROLE_HTB_MANAGER',
]
const rolEtiketleri: Record<string, string> = {
  ...Object.fromEntries(adliRoller.map((rol) => [rol, rolAdlari[rol]])),
  ROLE_LAB_USER: 'Lab',
  ROLE_LAB_MANAGER: 'Lab Yönetici',
}
export const rolEtiketi = (rol: string) => rolEtiketleri[rol] ?? rol

/** The first reason why the password can't be changed, by its field. */
export function parolaKusuru({ varolan, yeni, onay }: { varolan: string; yeni: string; onay: string }) {
  if (!varolan) return { varolan: 'Varolan parola zorunlu' }
  if (yeni.length < 4) return { yeni: 'Yeni parola en az 4 karakter olmalı' }
  if (yeni !== onay) return { onay: 'Yeni parolalar uyuşmuyor' }
  return yeni === varolan ? { yeni: 'Yeni parola eskisiyle aynı olamaz' } : {}
}
