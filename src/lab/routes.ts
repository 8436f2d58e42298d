/*
 * Puts the laboratory's pages under /lab, inside the common frame `LabLayout.vue`. The parent's
 * meta sets `requiresAuth` and carries `alan`, whose test accepts roles starting with ROLE_LAB.
 * Child paths have no leading slash, so they are relative: `depo` is /lab/depo.
 */
import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/oturum/alan'

/**
 * Kept in one constant because /lab and /lab/gelen-olculer open the same page; as a function, it
 * loads that page's code only when a route needs it.
 */
const gelenOlculer = () => import('./gelen/GelenOlculer.vue')

const alan: Alan = { ad: 'Laboratuvar', rolu: (rol) => rol.startsWith('ROLE_LAB'), me: '/api/v2/lab/me' }

export const labRoutes: RouteRecordRaw[] = [
  {
    path: '/lab',
    component: () => import('./cerceve/LabLayout.vue'),
    meta: { requiresAuth: true, alan },
    // `menu.ts` says which roles each is open to.
    children: [
      { path: '', component: gelenOlculer },
      { path: 'gelen-olculer', component: gelenOlculer },
      { path: 'anlik-durum', component: () => import('./rapor/LabAnlikDurum.vue') },
      { path: 'performans', component: () => import('./rapor/LabPerformans.vue') },
      { path: 'panom', component: () => import('./rapor/LabPanom.vue') },
      { path: 'akis-suresi', component: () => import('./rapor/LabAkisSuresi.vue') },
      { path: 'blok', component: () => import('./isletme/Blok.vue') },
      { path: 'model', component: () => import('./isletme/Model.vue') },
      { path: 'depo', component: () => import('./isletme/Depo.vue') },
      { path: 'muhasebe', component: () => import('./isletme/Muhasebe.vue') },
      { path: 'sube-kargo', component: () => import('./isletme/SubeKargo.vue') },
    ],
  },
]
