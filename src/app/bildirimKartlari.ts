import { istekle } from '../shared/parca'

/**
 * The cards that the notification bell opens, each fetched when it is first needed. Those of areas that are not built
 * yet show that honestly; the import of the real card takes their place here, and the bell stays as it is.
 */
export const HastaModal = istekle(() => import('../patient/HastaModal.vue'))
const henuzYok = istekle(() => import('./HenuzYokKart.vue'))
export const HastaKart = istekle(() => import('../crm/hastaKart/HastaKart.vue'))
export const AdayHastaKart = istekle(() => import('../crm/kart/AdayHastaKart.vue'))
export const HtbNotModal = henuzYok
