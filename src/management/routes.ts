import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/alan'

const henuzYok = () => import('../shared/HenuzYok.vue')
const duzCerceve = () => import('../shared/DuzCerceve.vue')

const yonetim: Alan = {
  ad: 'Yönetim',
  rolu: (rol) => rol === 'ROLE_CEO' || rol === 'ROLE_ADMIN',
  me: '/api/v2/klinik/me',
  yabanciYolu: '/',
}
const sorumlu: Alan = {
  ad: 'Klinik Sorumlusu',
  rolu: (rol) => rol === 'ROLE_KLINIK_SORUMLU' || rol === 'ROLE_ADMIN',
  me: '/api/v2/klinik/me',
  yabanciYolu: '/klinik',
}

export const managementRoutes: RouteRecordRaw[] = [
  {
    path: '/ceo',
    component: duzCerceve,
    meta: { requiresAuth: true, alan: yonetim },
    children: ['', 'gunsonu-onay', 'hasta-gorusleri', 'sube-durum', 'analiz', 'online-mutabakat'].map((path) => ({
      path,
      component: henuzYok,
    })),
  },
  {
    path: '/klinik-sorumlu',
    component: duzCerceve,
    meta: { requiresAuth: true, alan: sorumlu },
    children: ['', 'nabiz', 'brifing'].map((path) => ({ path, component: henuzYok })),
  },
  { path: '/b/:token', component: henuzYok },
  { path: '/b/:token/liste/:key', component: henuzYok },
]
