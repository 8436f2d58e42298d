import type { RouteRecordRaw } from 'vue-router'

/** The page that a patient opens from a payment link; a link cut short still ends on it. */
export const paymentsRoutes: RouteRecordRaw[] = [
  { path: '/o/:token?', component: () => import('./online/OdemeSayfa.vue') },
]
