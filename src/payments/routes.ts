import type { RouteRecordRaw } from 'vue-router'

/** The page that a patient opens from a payment link. */
export const paymentsRoutes: RouteRecordRaw[] = [
  { path: '/o/:token', component: () => import('../shared/HenuzYok.vue') },
]
