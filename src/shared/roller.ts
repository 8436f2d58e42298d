/** The families that the active role's name belongs to; client and server judge rights by the same functions. */

export const htbMi = (rol: string) => rol.startsWith('ROLE_HTB')
export const onBuroMu = (rol: string) => rol === 'ROLE_SEKRETER' || rol === 'ROLE_BASIC'
/** Branch managers and the whole follow-up unit. */
export const yoneticiMi = (rol: string) => rol === 'ROLE_MUDUR' || htbMi(rol)
export const doktorMu = (rol: string) => rol === 'ROLE_DOKTOR' || rol === 'ROLE_DOKTOR_STAF'
export const asistanMi = (rol: string) => rol === 'ROLE_ASISTAN' || rol === 'ROLE_YARDIMCI'
/** Roles that the patient card's audit notes are open to. */
export const ailedenMi = (rol: string) => onBuroMu(rol) || yoneticiMi(rol) || doktorMu(rol) || asistanMi(rol)

/** The area that a role works in. */
export function panelYolu(rol: string): string {
  if (htbMi(rol)) return '/htb'
  if (rol.startsWith('ROLE_LAB')) return '/lab'
  if (rol.startsWith('ROLE_DIJITAL')) return '/crm/dashboard'
  return { ROLE_ADMIN: '/admin', ROLE_CEO: '/ceo', ROLE_KLINIK_SORUMLU: '/klinik-sorumlu' }[rol] ?? '/klinik'
}
