import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/alan'

const henuzYok = () => import('../shared/HenuzYok.vue')

const alan: Alan = { ad: 'Laboratuvar', rolu: (rol) => rol.startsWith('ROLE_LAB'), me: '/api/v2/lab/me' }

export const labRoutes: RouteRecordRaw[] = [
  {
    path: '/lab',
    component: () => import('../shared/DuzCerceve.vue'),
    meta: { requiresAuth: true, alan },
    children: [
      '',
      'anlik-durum',
      'gelen-olculer',
      'performans',
      'akis-suresi',
      'panom',
      'blok',
      'muhasebe',
      'model',
      'depo',
      'sube-kargo',
    ].map((path) => ({ path, component: henuzYok })),
  },
]
