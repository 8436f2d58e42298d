import type { RouteRecordRaw } from 'vue-router'

/** The landing page of advertising traffic. */
export const channelsRoutes: RouteRecordRaw[] = [{ path: '/velmer', component: () => import('./landing/Landing.vue') }]
