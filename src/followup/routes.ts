import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/alan'
import { htbMi } from '../shared/roller'

const henuzYok = () => import('../shared/HenuzYok.vue')

const alan: Alan = { ad: 'HTB', rolu: htbMi, me: '/api/v2/htb/me', herAcilista: true }

export const followupRoutes: RouteRecordRaw[] = [
  {
    path: '/htb',
    component: () => import('./HtbLayout.vue'),
    meta: { requiresAuth: true, alan },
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
    ]
      .map((path): RouteRecordRaw => ({ path, component: henuzYok }))
      .concat(
        { path: 'gelen-olculer', component: () => import('../lab/gelen/GelenOlculer.vue') },
        { path: 'akis-suresi', component: () => import('../lab/rapor/LabAkisSuresi.vue') },
        { path: 'tahsilat-takip', component: () => import('../payments/tahsilat/TahsilatTakip.vue') },
        { path: 'sorun-bildirim', component: () => import('../clinic/talep/Sikayet.vue') },
      ),
  },
]
