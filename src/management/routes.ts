/*
 * Declares the two management areas, one under /ceo and one under /klinik-sorumlu, each with a
 * layout around its child pages. The `Alan` object in a parent's meta says which roles belong
 * there; vue-router merges that meta into the children, so they need no entry of their own.
 */
import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/oturum/alan'
import { sorumluMu } from '../shared/oturum/roller'
import { yabanciPaneli } from '../shared/oturum/rolSecimi'

const yonetim: Alan = {
  ad: 'Yönetim',
  // Both roles share this area, so a page added under /ceo is open to the two alike.
  rolu: (rol) => rol === 'ROLE_CEO' || rol === 'ROLE_ADMIN',
  me: '/api/v2/klinik/me',
  yabanciYolu: '/',
}
const sorumlu: Alan = {
  ad: 'Klinik Sorumlusu',
  rolu: sorumluMu,
  me: '/api/v2/klinik/me',
  yabanciYolu: yabanciPaneli,
}

export const managementRoutes: RouteRecordRaw[] = [
  {
    path: '/ceo',
    // Loaded on first visit, like the pages below. Child paths are relative: `analiz` opens at
    // /ceo/analiz, and the empty one fills the layout at /ceo itself.
    component: () => import('./CeoLayout.vue'),
    meta: { requiresAuth: true, alan: yonetim },
    children: [
      { path: '', component: () => import('./CeoDashboard.vue') },
      { path: 'gunsonu-onay', component: () => import('./gunSonu/GunSonuOnay.vue') },
      { path: 'hasta-gorusleri', component: () => import('./gorus/HastaGorusleri.vue') },
      { path: 'sube-durum', component: () => import('./subeOzet/SubeAnlikDurum.vue') },
      { path: 'analiz', component: () => import('./analiz/AySonuAnaliz.vue') },
      { path: 'online-mutabakat', component: () => import('./mutabakat/OnlineMutabakat.vue') },
    ],
  },
  {
    path: '/klinik-sorumlu',
    // The child `nabiz` redirects to the parent's path, where the empty child shows the same page.
    component: () => import('./KlinikSorumluLayout.vue'),
    meta: { requiresAuth: true, alan: sorumlu },
    children: [
      { path: '', component: () => import('./nabiz/KlinikSorumluNabiz.vue') },
      { path: 'nabiz', redirect: '/klinik-sorumlu' },
      { path: 'brifing', component: () => import('./brifing/KlinikSorumluBrifing.vue') },
    ],
  },
]
