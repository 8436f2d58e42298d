/** Branches whose money screens are closed to the front office. */
export const FINANSI_GIZLI_SUBELER: readonly number[] = [380185]

/** Any period, and expenses of any day with their correction; everyone else works on today. */
export const serbestDonemMi = (rol: string) => rol === 'ROLE_MUDUR' || /^ROLE_(YONETIM|DENETIM)/.test(rol)

export const finansaGirer = (rol: string, subeId: number | null | undefined) =>
  serbestDonemMi(rol) || (rol === 'ROLE_SEKRETER' && !FINANSI_GIZLI_SUBELER.includes(Number(subeId)))
