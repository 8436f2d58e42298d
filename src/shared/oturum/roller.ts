/** Every role and its name. A screen that words some of them its own way keeps a table of its own, typed by `RolAdi`. */
export const rolAdlari = {
  ROLE_ADMIN: 'Admin',
  ROLE_CEO: 'CEO',
  ROLE_YONETIM: 'Yönetim',
  ROLE_YONETIM_SUBE: 'Yönetim (Şube)',
  ROLE_DENETIM: 'Denetim',
  ROLE_DENETIM_SUBE: 'Denetim (Şube)',
  ROLE_MUDUR: 'Müdür',
  ROLE_SEKRETER: 'Sekreter',
  ROLE_BASIC: 'Ön Büro',
  ROLE_DOKTOR: 'Hekim',
  ROLE_DOKTOR_STAF: 'Hekim (Staf)',
  ROLE_ASISTAN: 'Asistan',
  ROLE_YARDIMCI: 'Yardımcı',
  ROLE_HTB_USER: 'HTB',
  ROLE_HTB_MANAGER: 'HTB Yönetici',
  ROLE_HTB_ONAYLI: 'HTB · Onaylı',
  ROLE_HTB_KESIN: 'HTB · Kesinleşmemiş',
  ROLE_HTB_DEGERLENDIRME: 'HTB · Değerlendirilmemiş',
  ROLE_KLINIK_SORUMLU: 'Klinik Sorumlu',
  ROLE_DIJITAL_MANAGER: 'Dijital Müdür',
  ROLE_DIJITAL_CONTROL: 'Dijital Kontrol',
  ROLE_DIJITAL_USER: 'Dijital Sorumlu',
  ROLE_LABMANAGER: 'Lab Yönetici',
  ROLE_LABADMIN: 'Lab Admin',
  ROLE_LABKALITE: 'Lab Kalite',
  ROLE_LABISKABUL: 'Lab İş Kabul',
  ROLE_LABTARAMA: 'Lab Tarama',
  ROLE_LABTASARIM: 'Lab Tasarım',
  ROLE_LABFREZE: 'Lab Freze',
  ROLE_LABKAZIMA: 'Lab Kazıma',
  ROLE_LABPKAZIMA: 'Lab Plastik Kazıma',
  ROLE_LABESTETIK: 'Lab Estetik',
  ROLE_LABGLAZE: 'Lab Glaze',
  ROLE_LABKARGO: 'Lab Kargo',
} as const
export type RolAdi = keyof typeof rolAdlari

/** A role as lists name it: HTB MANAGER. */
export const kisaRolAdi = (ad: string) => ad.replace(/^ROLE_/, '').replaceAll('_', ' ')

/** The families that the active role's name belongs to; client and server judge rights by the same functions. */

export const htbMi = (rol: string) => rol.startsWith('ROLE_HTB')
export const onBuroMu = (rol: string) => rol === 'ROLE_SEKRETER' || rol === 'ROLE_BASIC'
/** Who keeps a branch's day going: its front office and its manager. */
export const subeYuruturMu = (rol: string) => onBuroMu(rol) || rol === 'ROLE_MUDUR'
/** Branch managers and the whole follow-up unit. */
export const yoneticiMi = (rol: string) => rol === 'ROLE_MUDUR' || htbMi(rol)
export const doktorMu = (rol: string) => rol === 'ROLE_DOKTOR' || rol === 'ROLE_DOKTOR_STAF'
export const asistanMi = (rol: string) => rol === 'ROLE_ASISTAN' || rol === 'ROLE_YARDIMCI'
/** Doctors and those who work beside them. */
export const hekimTarafiMi = (rol: string) => doktorMu(rol) || asistanMi(rol)
/** Roles that the patient card's audit notes are open to. */
export const ailedenMi = (rol: string) => onBuroMu(rol) || yoneticiMi(rol) || hekimTarafiMi(rol)
/** Roles that read a branch's patient report: the clinic's own and those that watch over it. */
export const raporOkurMu = (rol: string) =>
  ailedenMi(rol) ||
  ['ROLE_ADMIN', 'ROLE_CEO', 'ROLE_KLINIK_SORUMLU'].includes(rol) ||
  /^ROLE_(YONETIM|DENETIM)/.test(rol)
/** Roles that a branch's targets are shown to: whoever answers for its turnover. */
export const hedefGorurMu = (rol: string) => subeYuruturMu(rol) || /^ROLE_(YONETIM|DENETIM)/.test(rol)

/** Roles that the supervisors' area is open to. */
export const sorumluMu = (rol: string) => rol === 'ROLE_KLINIK_SORUMLU' || rol === 'ROLE_ADMIN'

/** The area that a role works in. */
export function panelYolu(rol: string): string {
  if (htbMi(rol)) return '/htb'
  if (rol.startsWith('ROLE_LAB')) return '/lab'
  if (rol.startsWith('ROLE_DIJITAL')) return '/crm/dashboard'
  return { ROLE_ADMIN: '/admin', ROLE_CEO: '/ceo', ROLE_KLINIK_SORUMLU: '/klinik-sorumlu' }[rol] ?? '/klinik'
}
