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
      { path: '', component: () => import('./onayli/HtbOnayliHastalar.vue') },
      { path: 'onayli', component: () => import('./onayli/HtbOnayliHastalar.vue') },
      { path: 'kesinlesmemis', component: () => import('./kesin/HtbKesinlesmemisHastalar.vue') },
      { path: 'degerlendirme', component: () => import('./degerlendirme/HtbDegerlendirmeHastalar.vue') },
      { path: 'gunsonu', component: () => import('./gorev/HtbGunSonu.vue') },
      { path: 'gorevlerim', component: () => import('./gorev/HtbGorevlerim.vue') },
      { path: 'anket', component: henuzYok },
      { path: 'anket-komuta', component: henuzYok },
      { path: 'anket-rapor', component: henuzYok },
      { path: 'anket-nps', component: henuzYok },
      { path: 'surec-analiz', component: henuzYok },
      { path: 'bildirimler', component: () => import('./not/HtbBildirimYonetim.vue') },
      { path: 'duzeltme', component: () => import('../clinic/talep/Duzeltme.vue'), props: { subeSecilir: true } },
      {
        path: 'kesinlesmemise-cekilenler',
        component: () => import('./cekilen/KesinlesmemiseCekilenler.vue'),
      },
      { path: 'gelen-olculer', component: () => import('../lab/gelen/GelenOlculer.vue') },
      { path: 'akis-suresi', component: () => import('../lab/rapor/LabAkisSuresi.vue') },
      { path: 'tahsilat-takip', component: () => import('../payments/tahsilat/TahsilatTakip.vue') },
      { path: 'sorun-bildirim', component: () => import('../clinic/talep/Sikayet.vue') },
    ],
  },
]
