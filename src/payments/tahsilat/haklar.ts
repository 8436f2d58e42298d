import { bolumdeMi } from '../../followup/bolumler'
import { doktorMu, htbMi, onBuroMu, yoneticiMi } from '../../shared/oturum/roller'

/** Who may do what on the collections board; the screens and the server judge by the same functions. */

export const tahsilatOkurMu = (rol: string) =>
  htbMi(rol) ? bolumdeMi(rol, ['ONAYLI']) : !/^ROLE_(LAB|DIJITAL)/.test(rol)
/** Works on plan lines; a branch's lock holds back its secretaries alone. */
export const planDuzenlerMi = (rol: string) => rol === 'ROLE_MUDUR' || onBuroMu(rol) || doktorMu(rol)
export const listeOlustururMu = (rol: string) => planDuzenlerMi(rol) && rol !== 'ROLE_DOKTOR'
export const muzakereYazarMi = (rol: string) => planDuzenlerMi(rol) || rol.startsWith('ROLE_DENETIM')
/** Opens and closes the secretaries' plans and the doctors' promises. */
export const kilitYonetirMi = (rol: string) => yoneticiMi(rol) || /^ROLE_(DENETIM|YONETIM)/.test(rol)
