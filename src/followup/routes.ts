import type { RouteRecordRaw } from 'vue-router'

const henuzYok = () => import('../shared/HenuzYok.vue')

export const followupRoutes: RouteRecordRaw[] = [
  {
    path: '/htb',
    component: () => import('../shared/DuzCerceve.vue'),
    meta: { requiresAuth: true, alan: 'HTB' },
    children: [
      '',
      'onayli',
      'kesinlesmemis',
      'degerlendirme',
      'gunsonu',
      'gorevlerim',
      'anket',
      'anket-komuta',
      'anket-rapor',
      'anket-nps',
      'surec-analiz',
      'bildirimler',
      'duzeltme',
      'kesinlesmemise-cekilenler',
      'tahsilat-takip',
      'sorun-bildirim',
      'akis-suresi',
      'gelen-olculer',
    ].map((path) => ({ path, component: henuzYok })),
  },
]
