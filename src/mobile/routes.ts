import type { RouteRecordRaw } from 'vue-router'

const henuzYok = () => import('../shared/HenuzYok.vue')

export const mobileRoutes: RouteRecordRaw[] = [
  { path: '/', redirect: '/m' },
  {
    path: '/m',
    component: () => import('./MobilLayout.vue'),
    meta: { requiresAuth: true },
    redirect: '/m/bildirimler',
    children: [
      { path: 'bildirimler', component: henuzYok },
      { path: 'hastalar', component: henuzYok },
      { path: 'hasta/:id', component: henuzYok },
      { path: 'ozet', component: henuzYok },
      { path: 'profil', component: henuzYok },
    ],
  },
]
