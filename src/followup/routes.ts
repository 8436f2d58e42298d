/*
 * Maps the addresses under /htb to views that load on demand. One parent record holds the layout,
 * the login flag and the description of the area; vue-router merges a parent's meta into the
 * matched route, so the children see both without repeating them. Some children show views of the
 * clinic, laboratory and payments folders, so a change to one of those reaches this area too.
 */
import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/oturum/alan'
import { htbMi } from '../shared/oturum/roller'

/**
 * The role test is handed over as a function and is not run here.
 */
const alan: Alan = { ad: 'HTB', rolu: htbMi, me: '/api/v2/htb/me', herAcilista: true }

/**
 * Child paths carry no leading slash, which makes vue-router append them to /htb; with one they
 * would match from the root.
 */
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
      { path: 'anket', component: () => import('./anket/HtbAnketGonder.vue') },
      { path: 'anket-komuta', component: () => import('./anket/HtbAnketKomuta.vue') },
      { path: 'anket-rapor', component: () => import('./anket/HtbAnketRapor.vue') },
      { path: 'anket-nps', component: () => import('./anket/HtbAnketNps.vue') },
      { path: 'surec-analiz', component: () => import('./anket/HtbSurecAnaliz.vue') },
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
