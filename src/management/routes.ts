import type { RouteRecordRaw } from 'vue-router'

const henuzYok = () => import('../shared/HenuzYok.vue')
const duzCerceve = () => import('../shared/DuzCerceve.vue')

export const managementRoutes: RouteRecordRaw[] = [
  {
    path: '/ceo',
    component: duzCerceve,
    meta: { requiresAuth: true, alan: 'Yönetim' },
    children: ['', 'gunsonu-onay', 'hasta-gorusleri', 'sube-durum', 'analiz', 'online-mutabakat'].map((path) => ({
      path,
      component: henuzYok,
    })),
  },
  {
    path: '/klinik-sorumlu',
    component: duzCerceve,
    meta: { requiresAuth: true, alan: 'Klinik Sorumlu' },
    children: ['', 'nabiz', 'brifing'].map((path) => ({ path, component: henuzYok })),
  },
  { path: '/b/:token', component: henuzYok },
  { path: '/b/:token/liste/:key', component: henuzYok },
]
