import { htbMi } from '../../shared/oturum/roller'

/** Who may change what on an order; the server judges by the same functions. */

const biri =
  (...roller: string[]) =>
  (rol: string) =>
    roller.includes(rol)

/** Edits the order whole, deletes it, and sees its prices on the card. */
export const olcuDuzenler = biri('ROLE_LABMANAGER')
export const oncelikYazar = (rol: string) => rol.startsWith('ROLE_LAB') && rol !== 'ROLE_LABKALITE'
/** On the card; the work list offers it to more roles. */
export const karttaVidaYazar = biri('ROLE_LABMANAGER', 'ROLE_LABPKAZIMA', 'ROLE_LABKARGO')
const listedeVidaYazar = biri('ROLE_LABADMIN', 'ROLE_LABISKABUL')
export const vidaYazar = (rol: string) => karttaVidaYazar(rol) || listedeVidaYazar(rol) || htbMi(rol)
export const uyeYazar = biri('ROLE_LABMANAGER', 'ROLE_LABADMIN', 'ROLE_LABISKABUL', 'ROLE_LABTASARIM')

/** Adds notes, photos, scans and block pairings; the laboratory's quality control only looks. */
export const ekYazar = (rol: string) => rol !== 'ROLE_LABKALITE'
/** The clinic's manager deletes on the clinic's own page. */
export const notSiler = biri('ROLE_LABMANAGER', 'ROLE_LABADMIN', 'ROLE_MUDUR')
export const fotoSiler = (rol: string) => notSiler(rol) || rol === 'ROLE_LABISKABUL'
export const stlSiler = (rol: string) => ekYazar(rol) && (rol.startsWith('ROLE_LAB') || htbMi(rol) || notSiler(rol))
export const eslesmeSiler = biri('ROLE_LABMANAGER', 'ROLE_LABADMIN')
