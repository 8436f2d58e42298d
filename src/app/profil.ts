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

const rolEtiketleri: Record<string, string> = {
  ROLE_ADMIN: 'Admin',
  ROLE_DIJITAL_MANAGER: 'Dijital Müdür',
  ROLE_DIJITAL_CONTROL: 'Dijital Kontrol',
  ROLE_DIJITAL_USER: 'Dijital Sorumlu',
  ROLE_MUDUR: 'Müdür',
  ROLE_SEKRETER: 'Sekreter',
  ROLE_ASISTAN: 'Asistan',
  ROLE_YARDIMCI: 'Yardımcı',
  ROLE_DOKTOR: 'Hekim',
  ROLE_DOKTOR_STAF: 'Hekim (Staf)',
  ROLE_LAB_USER: 'Lab',
  ROLE_LAB_MANAGER: 'Lab Yönetici',
  ROLE_HTB_USER: 'HTB',
  ROLE_HTB_ONAYLI: 'HTB · Onaylı',
  ROLE_HTB_KESIN: 'HTB · Kesinleşmemiş',
  ROLE_HTB_DEGERLENDIRME: 'HTB · Değerlendirilmemiş',
  ROLE_HTB_MANAGER: 'HTB Yönetici',
}
export const rolEtiketi = (rol: string) => rolEtiketleri[rol] ?? rol

/** The first reason why the password can't be changed; empty when there is none. */
export function parolaKusuru({ varolan, yeni, onay }: { varolan: string; yeni: string; onay: string }): string {
  if (!varolan) return 'Varolan parola zorunlu'
  if (yeni.length < 4) return 'Yeni parola en az 4 karakter olmalı'
  if (yeni !== onay) return 'Yeni parolalar uyuşmuyor'
  return yeni === varolan ? 'Yeni parola eskisiyle aynı olamaz' : ''
}
