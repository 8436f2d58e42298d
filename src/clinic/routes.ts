/*
 * Declares the clinic's pages for vue-router: one parent route with the layout, and the pages
 * nested in it. Components are imported dynamically, so a page's code loads when it is first
 * visited. The meta on the parent also reaches the children, because vue-router merges it along
 * the matched routes, so a new child needs no entry of its own.
 */
import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/oturum/alan'
import { panelYolu } from '../shared/oturum/roller'

const alan: Alan = {
  ad: 'Velmer Klinik',
  // A role belongs here when its panel is this area, so the string must stay equal to the parent's
  // path below.
  rolu: (rol) => panelYolu(rol) === '/klinik',
  me: '/api/v2/klinik/me',
}

export const clinicRoutes: RouteRecordRaw[] = [
  {
    path: '/klinik',
    // The child paths have no leading slash and are appended to the parent's: "rapor" becomes
    // /klinik/rapor, and the empty one is /klinik itself. A leading slash would make a path
    // absolute.
    component: () => import('./KlinikLayout.vue'),
    meta: { requiresAuth: true, alan },
    children: [
      { path: '', component: () => import('./KlinikHome.vue') },
      { path: 'hasta-ekle', component: () => import('../patient/kart/HastaEkle.vue') },
      { path: 'hasta/:id', component: () => import('../patient/kart/Hasta.vue') },
      { path: 'randevular', component: () => import('./randevu/Randevular.vue') },
      { path: 'hedef', component: () => import('./hedef/Hedef.vue') },
      { path: 'finans', component: () => import('./finans/Finans.vue') },
      { path: 'tahsilat-takip', component: () => import('../payments/tahsilat/TahsilatTakip.vue') },
      { path: 'lab-olcu', component: () => import('../lab/klinik/KlinikLabOlcu.vue') },
      { path: 'implant', component: () => import('../treatment/implant/Implant.vue') },
      { path: 'malzeme', component: () => import('./malzeme/Malzeme.vue') },
      { path: 'sms', component: () => import('./Sms.vue') },
      { path: 'duzeltme', component: () => import('./talep/Duzeltme.vue') },
      { path: 'ucret', component: () => import('./ucret/Ucret.vue') },
      { path: 'orto-tasima', component: () => import('../treatment/orto/OrtoTasima.vue') },
      { path: 'denetim', component: () => import('./denetim/Denetim.vue') },
      { path: 'rapor', component: () => import('./rapor/Rapor.vue') },
      { path: 'gun-sonu', component: () => import('./gunSonu/GunSonu.vue') },
      { path: 'hekim-giderler', component: () => import('./finans/HekimGiderler.vue') },
      { path: 'hekim-hakedis', component: () => import('./finans/HekimHakedis.vue') },
      { path: 'sikayet', component: () => import('./talep/Sikayet.vue') },
      { path: 'bitim-plani', component: () => import('../followup/onayli/HtbOnayliHastalar.vue') },
    ],
  },
]
