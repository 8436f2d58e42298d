import type { RouteRecordRaw } from 'vue-router'
import type { Alan } from '../shared/alan'

const henuzYok = () => import('../shared/HenuzYok.vue')

/** Catalogues that an older page still serves: heading, icon and that page's address. */
const eskiSayfalar: [path: string, title: string, icon: string, legacyUrl: string][] = [
  ['sube-tedavi', 'Şube Tedavi Türleri', '💉', '/admin-sube-tedavi'],
  ['sube-ortaklar', 'Şube Ortakları', '👥', '/admin-subeortaklar'],
  ['doktor-hedef', 'Doktor Hedefleri', '🎯', '/admin-doktor-hedef'],
  ['abutment', 'Abutment', '🔩', '/admin-abutment'],
  ['yan-parca', 'Yan Parça', '⚙', '/admin-yanparca'],
  ['implant-ihtiyac', 'İmplant İhtiyaç', '📦', '/admin-implant-ihtiyac'],
  ['depo', 'Depolar', '🏬', '/admin-depo'],
  ['menu', 'Menü', '📑', '/admin-menu'],
  ['anket-soru', 'Anket Soruları', '❓', '/admin-anketsoru'],
  ['rpt-tip', 'RPT Tipleri', '📋', '/admin-rpttip'],
  ['duzeltme-tip', 'Düzeltme Talep Tipleri', '✎', '/admin-duzeltmetaleptip'],
  ['lab-not-tip', 'Lab Ölçü Not Tipleri', '📝', '/admin-labOlcuNotTip'],
  ['odeme-harici-tip', 'Ödeme Harici Tipleri', '💳', '/admin-odemeharicitip'],
]

const alan: Alan = {
  ad: 'Yönetim',
  rolu: (rol) => rol === 'ROLE_ADMIN',
  me: '/api/v2/klinik/me',
  yabanciYolu: '/klinik/',
}

export const adminRoutes: RouteRecordRaw[] = [
  {
    path: '/admin',
    component: () => import('../shared/DuzCerceve.vue'),
    meta: { requiresAuth: true, requiresAdmin: true, alan },
    children: [
      ...[
        '',
        'sube',
        'user',
        'rol',
        'doktor',
        'tedavi-tur',
        'tedavi-tur-islem',
        'laboratuvar',
        'gider-tur',
        'snapshot',
        'online-mutabakat',
      ].map((path) => ({ path, component: henuzYok })),
      ...eskiSayfalar.map(([path, title, icon, legacyUrl]) => ({
        path,
        component: henuzYok,
        meta: { title, icon, legacyUrl },
      })),
    ],
  },
]
