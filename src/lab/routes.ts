import type { RouteRecordRaw } from 'vue-router'

const henuzYok = () => import('../shared/HenuzYok.vue')

export const labRoutes: RouteRecordRaw[] = [
  {
    path: '/lab',
    component: () => import('../shared/DuzCerceve.vue'),
    meta: { requiresAuth: true, alan: 'Laboratuvar' },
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
