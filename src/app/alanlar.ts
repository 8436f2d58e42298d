import type { RouteRecordRaw } from 'vue-router'
import { adminRoutes } from '../admin/routes'
import { clinicRoutes } from '../clinic/routes'
import { crmRoutes } from '../crm/routes'
import { followupRoutes } from '../followup/routes'
import { labRoutes } from '../lab/routes'
import { managementRoutes } from '../management/routes'
import { mobileRoutes } from '../mobile/routes'
import { turkceYazimiTani } from '../shared/form/turkceYazim'

// Here, and not at the start, for the sign-in page is to stay light.
turkceYazimiTani()

/** Everything that is open only to who has signed in. */
export const alanRotalari: RouteRecordRaw[] = [
  ...crmRoutes,
  ...clinicRoutes,
  ...labRoutes,
  ...adminRoutes,
  ...followupRoutes,
  ...managementRoutes,
  ...mobileRoutes,
  { path: '/profile', component: () => import('./Profile.vue'), meta: { requiresAuth: true } },
  { path: '/:yol(.*)*', redirect: '/m' },
]
