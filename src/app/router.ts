import { createRouter, createWebHistory, type Router, type RouteRecordRaw, type RouterHistory } from 'vue-router'
import { adminRoutes } from '../admin/routes'
import { clinicRoutes } from '../clinic/routes'
import { crmRoutes } from '../crm/routes'
import { followupRoutes } from '../followup/routes'
import { labRoutes } from '../lab/routes'
import { managementRoutes } from '../management/routes'
import { mobileRoutes } from '../mobile/routes'
import { paymentsRoutes } from '../payments/routes'
import { channelsRoutes } from '../channels/routes'
import { eskiParcayiYenile, parcaGeldi } from '../shared/parca'
import { sayfayiAc } from '../shared/sayfa'
import { useAlert } from '../shared/useAlert'
import { useUser } from '../shared/user'

declare module 'vue-router' {
  interface RouteMeta {
    requiresAuth?: boolean
    requiresManager?: boolean
    requiresDijitalManager?: boolean
    requiresCrmAdmin?: boolean
    requiresAdmin?: boolean
    title?: string
    icon?: string
    legacyUrl?: string
  }
}

const routes: RouteRecordRaw[] = [
  ...crmRoutes,
  ...clinicRoutes,
  ...labRoutes,
  ...adminRoutes,
  ...followupRoutes,
  ...managementRoutes,
  ...mobileRoutes,
  ...paymentsRoutes,
  ...channelsRoutes,
  { path: '/login', component: () => import('./MobilLogin.vue') },
  { path: '/profile', component: () => import('./Profile.vue'), meta: { requiresAuth: true } },
  { path: '/:yol(.*)*', redirect: '/m' },
]

export function yonlendiriciKur(gecmis: RouterHistory = createWebHistory('/')): Router {
  const router = createRouter({ history: gecmis, routes })

  router.beforeEach((hedef, kaynak) => {
    const user = useUser()
    const { meta } = hedef
    // A token is taken, and leaves the address, when the page is loaded.
    if (hedef.query.token && kaynak.matched.length) {
      sayfayiAc(hedef.fullPath)
      return false
    }
    if (meta.requiresAuth && !user.isLoggedIn) return '/login'
    if (meta.requiresManager && !user.isManagerOrControl) return '/crm/leads'
    if (meta.requiresDijitalManager && !user.isManager && !user.isAdmin) return '/crm/leads'
    if (meta.requiresCrmAdmin && !user.isAdmin && !user.isManager) return '/crm/leads'
    if (meta.requiresAdmin && user.user && !user.isAdmin) return '/klinik/'
    return true
  })
  router.onError((hata, hedef) => void eskiParcayiYenile(hata, hedef.fullPath))
  router.afterEach((hedef, kaynak, engel) => {
    if (engel) return
    parcaGeldi(hedef.fullPath)
    // What a screen asked about can't be seen any more once the browser's "back" has left it.
    if (hedef.path !== kaynak.path) useAlert().resolveConfirm(false)
  })
  return router
}
