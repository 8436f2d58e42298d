/*
 * Declares the CRM area: one layout route with its screens as children, each loaded on demand
 * through import(). The parent's meta demands a login and names the area, and vue-router merges it
 * into the children's meta. Screens for fewer users add an izin check to that.
 */
import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/oturum/alan'
import type { KullaniciDeposu } from '../shared/oturum/user'

const alan: Alan = {
  ad: 'CRM',
  // Any role that begins with ROLE_DIJITAL belongs here, but ROLE_ADMIN has to match exactly.
  rolu: (rol) => rol.startsWith('ROLE_DIJITAL') || rol === 'ROLE_ADMIN',
  me: '/api/crm/me',
}

/**
 * Builds route meta whose izin answers true, or the path to go to instead. That path is truthy
 * too, so a caller has to compare with true. The leads route carries no izin of its own; giving it
 * one could send a refused user round in circles.
 */
const yalniz = (uygun: (user: KullaniciDeposu) => boolean) => ({
  izin: (user: KullaniciDeposu) => uygun(user) || '/crm/leads',
})
const yoneticiye = yalniz((user) => user.isManagerOrControl)
/**
 * Narrower than yoneticiye in that isManagerOrControl alone does not suffice; isManager or isAdmin
 * has to be set.
 */
const mudure = yalniz((user) => user.isManager || user.isAdmin)

export const crmRoutes: RouteRecordRaw[] = [
  {
    path: '/crm',
    component: () => import('./cerceve/CrmLayout.vue'),
    meta: { requiresAuth: true, alan },
    redirect: { path: '/crm/dashboard' },
    children: [
      { path: 'dashboard', component: () => import('./panel/Dashboard.vue') },
      { path: 'leads', component: () => import('./lead/Leads.vue') },
      { path: 'chat', component: () => import('../channels/chat/Chat.vue') },
      { path: 'klinik', component: () => import('./klinik/CrmKlinik.vue') },
      { path: 'randevu', component: () => import('./randevu/Randevu.vue') },
      {
        path: 'randevu-monitor',
        component: () => import('./randevu/RandevuMonitor.vue'),
        meta: yoneticiye,
      },
      { path: 'sonraki-arama', component: () => import('./randevu/SonrakiArama.vue') },
      { path: 'prim', component: () => import('./prim/Prim.vue'), meta: yoneticiye },
      {
        path: 'reklam',
        component: () => import('../channels/reklam/set/ReklamSetiYonetim.vue'),
        meta: yoneticiye,
      },
      {
        path: 'reklam-metrik',
        component: () => import('../channels/reklam/metrik/ReklamMetrik.vue'),
        meta: yoneticiye,
      },
      { path: 'hat', component: () => import('../channels/hat/Hat.vue'), meta: yoneticiye },
      {
        path: 'hat-karsilama',
        component: () => import('../channels/hat/HatKarsilama.vue'),
        meta: mudure,
      },
      { path: 'performans', component: () => import('./performans/Performans.vue') },
      { path: 'performans-dashboard', component: () => import('./karne/PerformansDashboard.vue') },
      { path: 'gorusme-notlar', component: () => import('./gorusme/GorusmeNotlar.vue') },
      { path: 'gun-sonu', component: () => import('./gunSonu/GunSonu.vue') },
      {
        path: 'aday-hasta-ekle',
        component: () => import('./lead/AdayHastaEkle.vue'),
        meta: mudure,
      },
      {
        path: 'cift-kayit',
        component: () => import('./lead/CiftKayitBirlestir.vue'),
        meta: mudure,
      },
      {
        path: 'ayarlar',
        component: () => import('../channels/reklam/hesap/Ayarlar.vue'),
        meta: yoneticiye,
      },
      { path: 'ai-analiz', component: () => import('../channels/ai/AiAnaliz.vue'), meta: yoneticiye },
    ],
  },
]
