import type { RouteRecordRaw } from 'vue-router'

/** The briefing as its link opens it, without signing in. */
export const brifingRoutes: RouteRecordRaw[] = [
  { path: '/b/:token', component: () => import('./BrifingSayfa.vue') },
  { path: '/b/:token/liste/:key', component: () => import('./BrifingListe.vue') },
]
