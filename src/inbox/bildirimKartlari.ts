import { istekle } from '../shared/parca'

/** The cards that the notification bell opens, each fetched when it is first needed. */
export const HastaModal = istekle(() => import('../patient/kart/HastaModal.vue'))
export const HastaKart = istekle(() => import('../crm/hastaKart/HastaKart.vue'))
export const AdayHastaKart = istekle(() => import('../crm/kart/AdayHastaKart.vue'))
export const HtbNotModal = istekle(() => import('../followup/not/HtbNotModal.vue'))
