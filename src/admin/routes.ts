/*
 * Declares the administration's routes under /admin, with one layout around the child pages and
 * one access rule on the parent. Pages that exist are listed by hand; the entries of the module
 * list that buradaMi turns down are added after them with a shared placeholder. Components are
 * imported only when their route is visited.
 */
import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/oturum/alan'
import { buradaMi, MODULLER } from './menu'

declare module 'vue-router' {
  interface RouteMeta {
    title?: string
    icon?: string
    legacyUrl?: string
  }
}

const alan: Alan = {
  ad: 'Yönetim',
  rolu: (rol) => rol === 'ROLE_ADMIN',
  me: '/api/v2/klinik/me',
  yabanciYolu: '/klinik/',
}

/**
 * The izin rule gives true while there is no user record yet and for administrators, and the path
 * /klinik/ for anyone else.
 */
export const adminRoutes: RouteRecordRaw[] = [
  {
    path: '/admin',
    component: () => import('./AdminLayout.vue'),
    meta: { requiresAuth: true, izin: (user) => !user.user || user.isAdmin || '/klinik/', alan },
    children: [
      { path: '', component: () => import('./AdminHome.vue') },
      { path: 'sube', component: () => import('./sube/AdminSube.vue') },
      { path: 'user', component: () => import('./kullanici/AdminUser.vue') },
      { path: 'rol', component: () => import('./rol/AdminRol.vue') },
      { path: 'doktor', component: () => import('./doktor/AdminDoktor.vue') },
      { path: 'tedavi-tur', component: () => import('./tedavi/AdminTedaviTur.vue') },
      { path: 'tedavi-tur-islem', component: () => import('./tedavi/AdminTedaviTurIslem.vue') },
      { path: 'laboratuvar', component: () => import('./lab/AdminLaboratuvar.vue') },
      { path: 'gider-tur', component: () => import('./gider/AdminGiderTur.vue') },
      { path: 'snapshot', component: () => import('./snapshot/AdminSnapshot.vue') },
      {
        path: 'online-mutabakat',
        component: () => import('../management/mutabakat/OnlineMutabakat.vue'),
        props: { admin: true },
      },
      ...MODULLER.filter((m) => !buradaMi(m)).map((m) => ({
        path: m.key,
        // The label stands in for an absent title, and an empty old address becomes undefined.
        component: () => import('./AdminPlaceholder.vue'),
        meta: { title: m.title ?? m.label, icon: m.icon, legacyUrl: m.eskiSayfa || undefined },
      })),
    ],
  },
]
