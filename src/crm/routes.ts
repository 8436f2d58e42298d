import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/oturum/alan'

const alan: Alan = {
  ad: 'CRM',
  rolu: (rol) => rol.startsWith('ROLE_DIJITAL') || rol === 'ROLE_ADMIN',
  me: '/api/crm/me',
}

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
        meta: { requiresManager: true },
      },
      { path: 'sonraki-arama', component: () => import('./randevu/SonrakiArama.vue') },
      { path: 'prim', component: () => import('./prim/Prim.vue'), meta: { requiresManager: true } },
      {
        path: 'reklam',
        component: () => import('../channels/reklam/set/ReklamSetiYonetim.vue'),
        meta: { requiresManager: true },
      },
      {
        path: 'reklam-metrik',
        component: () => import('../channels/reklam/metrik/ReklamMetrik.vue'),
        meta: { requiresManager: true },
      },
      { path: 'hat', component: () => import('../channels/hat/Hat.vue'), meta: { requiresManager: true } },
      {
        path: 'hat-karsilama',
        component: () => import('../channels/hat/HatKarsilama.vue'),
        meta: { requiresCrmAdmin: true },
      },
      { path: 'performans', component: () => import('./performans/Performans.vue') },
      { path: 'performans-dashboard', component: () => import('./karne/PerformansDashboard.vue') },
      { path: 'gorusme-notlar', component: () => import('./gorusme/GorusmeNotlar.vue') },
      { path: 'gun-sonu', component: () => import('./gunSonu/GunSonu.vue') },
      {
        path: 'aday-hasta-ekle',
        component: () => import('./lead/AdayHastaEkle.vue'),
        meta: { requiresDijitalManager: true },
      },
      {
        path: 'cift-kayit',
        component: () => import('./lead/CiftKayitBirlestir.vue'),
        meta: { requiresDijitalManager: true },
      },
      {
        path: 'ayarlar',
        component: () => import('../channels/reklam/hesap/Ayarlar.vue'),
        meta: { requiresManager: true },
      },
      { path: 'ai-analiz', component: () => import('../channels/ai/AiAnaliz.vue'), meta: { requiresManager: true } },
    ],
  },
]
