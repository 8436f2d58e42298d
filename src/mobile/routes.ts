/*
 * Ties the addresses under /m to the pocket app's screens, each imported when its route is first
 * visited; / leads to /m, and /m on to the inbox.
 */
import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/oturum/alan'

const alan: Alan = {
  ad: 'Cepte Velmer',
  // Answers true whatever the role is; no role name is compared.
  rolu: () => true,
  me: '/api/v2/klinik/me',
  herAcilista: true,
}

export const mobileRoutes: RouteRecordRaw[] = [
  { path: '/', redirect: '/m' },
  {
    path: '/m',
    component: () => import('./MobilLayout.vue'),
    meta: { requiresAuth: true, alan },
    redirect: '/m/bildirimler',
    children: [
      { path: 'bildirimler', component: () => import('./bildirim/MobilBildirimler.vue') },
      { path: 'hastalar', component: () => import('./hasta/MobilHastalar.vue') },
      { path: 'hasta/:id', component: () => import('./hasta/MobilHasta.vue') },
      { path: 'ozet', component: () => import('./MobilOzet.vue') },
      { path: 'profil', component: () => import('./MobilProfil.vue') },
    ],
  },
]
