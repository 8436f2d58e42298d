import type { RouteRecordRaw } from 'vue-router'

export const mobileRoutes: RouteRecordRaw[] = [
  { path: '/', redirect: '/m' },
  {
    path: '/m',
    component: () => import('./MobilLayout.vue'),
    meta: { requiresAuth: true },
    redirect: '/m/bildirimler',
    children: [
      { path: 'bildirimler', component: () => import('./MobilBildirimler.vue') },
      { path: 'hastalar', component: () => import('./MobilHastalar.vue') },
      { path: 'hasta/:id', component: () => import('./MobilHasta.vue') },
      { path: 'ozet', component: () => import('./MobilOzet.vue') },
      { path: 'profil', component: () => import('./MobilProfil.vue') },
    ],
  },
]
