import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import { createMemoryHistory } from 'vue-router'
import { bul, dinlen, girisYap, sayfaAc, sunucuKur } from '../../test/ekran'
import { sayfaAcici } from '../shared/sayfa'
import BaseModal from '../shared/pencere/BaseModal.vue'
import { useAlert } from '../shared/pencere/useAlert'
import { belirtecAl } from './belirtecAl'
import { yonlendiriciKur } from './router'
import { useUser } from '../shared/oturum/user'

function girisli(rol?: string, jeton = 'jeton') {
  const user = useUser()
  user.setToken(jeton)
  if (rol) user.setUser({ id: 1, name: 'A', lastName: 'B', role: { id: 1, ad: rol } })
}

describe('navigation guard', () => {
  beforeEach(() => void sunucuKur())

  it.each([
    [null, '/klinik/rapor', '/login'],
    [null, '/boyle-bir-yol-yok', '/login'],
    [null, '/profile', '/login'],
    [null, '/o/abc', '/o/abc'],
    [null, '/b/abc/liste/x', '/b/abc/liste/x'],
    ['', '/admin/user', '/admin/user'],
    ['', '/crm/prim', '/crm/leads'],
    ['ROLE_MUDUR', '/', '/m/bildirimler'],
    ['ROLE_MUDUR', '/crm', '/crm/dashboard'],
    ['ROLE_MUDUR', '/admin/user', '/klinik/'],
    ['ROLE_ADMIN', '/admin/user', '/admin/user'],
    ['ROLE_ADMIN', '/crm/prim', '/crm/leads'],
    ['ROLE_ADMIN', '/crm/hat-karsilama', '/crm/hat-karsilama'],
    ['ROLE_ADMIN', '/crm/cift-kayit', '/crm/cift-kayit'],
    ['ROLE_DIJITAL_CONTROL', '/crm/prim', '/crm/prim'],
    ['ROLE_DIJITAL_CONTROL', '/crm/cift-kayit', '/crm/leads'],
  ])('sends %s from %s to %s', async (rol, yol, varis) => {
    if (rol !== null) girisli(rol)
    const router = yonlendiriciKur(createMemoryHistory())
    await router.push(yol)
    expect(router.currentRoute.value.path).toBe(varis)
  })
})

it('closes an open dialog on "back" before it leaves the page; a busy one stays', async () => {
  sunucuKur()
  girisli('ROLE_MUDUR')
  const router = yonlendiriciKur(createMemoryHistory())
  await router.push('/klinik/sms')
  await router.push('/klinik/ucret')
  const pencere = reactive({ modelValue: true, saving: true })
  mount(() => h(BaseModal, { ...pencere, 'onUpdate:modelValue': (acik) => (pencere.modelValue = acik) }))
  async function geri() {
    router.back()
    await dinlen()
    return [router.currentRoute.value.path, pencere.modelValue]
  }
  expect(await geri()).toEqual(['/klinik/ucret', true])
  pencere.saving = false
  await nextTick()
  expect(await geri()).toEqual(['/klinik/ucret', false])
  expect(await geri()).toEqual(['/klinik/sms', false])
})

describe('a link with a token', () => {
  beforeEach(() => void sunucuKur())

  it.each([
    ['/crm/leads?token=yeni&x=1#y', '/crm/leads'],
    ['/crm/?token=yeni', '/crm/dashboard'],
    ['/klinik/?token=yeni', '/klinik'],
    ['/admin?token=yeni', '/admin'],
    ['//klinik//sms?token=yeni', '/klinik/sms'],
  ])('%s signs in and ends on %s', async (adres, varis) => {
    girisli('ROLE_ADMIN')
    history.replaceState(null, '', location.origin + adres)
    const router = yonlendiriciKur(createMemoryHistory())
    belirtecAl(router)
    await router.isReady()
    const user = useUser()
    // The record of the user who was signed in before must not serve the new session.
    expect([user.token, user.user]).toEqual(['yeni', null])
    expect(location.search + location.hash).toBe('')
    expect(router.currentRoute.value.path).toBe(varis)
  })

  it('goes on with the session of the same person, whose former link changes nothing, nor does an empty one', () => {
    girisli('ROLE_ADMIN')
    const router = yonlendiriciKur(createMemoryHistory())
    const ac = (token: string) => {
      history.replaceState(null, '', `/admin?token=${token}`)
      belirtecAl(router)
      return [useUser().token, useUser().isAdmin]
    }
    expect([ac(''), location.search]).toEqual([['jeton', true], '?token='])
    expect(ac('jeton')).toEqual(['jeton', true])
    const [eski, ilk, yeni] = [1, 2, 3].map((iat) => `x.${btoa(JSON.stringify({ sub: '1', iat }))}.y`)
    girisli('ROLE_ADMIN', ilk)
    expect([ac(yeni), ac(eski)]).toEqual([
      [yeni, true],
      [yeni, true],
    ])
  })
})

it('reloads the page once, at the wanted address, when a file of the old release is gone, but not without a connection', async () => {
  sunucuKur()
  const baglanti = vi.spyOn(globalThis, 'fetch').mockRejectedValueOnce(new TypeError('Failed to fetch'))
  baglanti.mockResolvedValue(new Response())
  const acilan: string[] = []
  sayfaAcici((adres) => acilan.push(adres))
  const router = yonlendiriciKur(createMemoryHistory())
  router.addRoute({
    path: '/eski',
    component: () => Promise.reject(new TypeError('Failed to fetch dynamically imported module: /assets/x.js')),
  })
  await router.push('/login')
  const dene = async () => {
    await router.push('/eski?a=1').catch(() => {})
    await flushPromises()
  }
  await dene()
  expect(acilan).toEqual([])
  await dene()
  await dene()
  sayfaAcici()
  baglanti.mockRestore()
  expect(acilan).toEqual(['/eski?a=1'])
})

it('answers an open question "no" when its page is left', async () => {
  sunucuKur()
  const router = yonlendiriciKur(createMemoryHistory())
  await router.push('/login')
  const cevap = useAlert().showConfirm({ message: 'Silinsin mi?' })
  await router.push('/login?a=1')
  expect(useAlert().confirmState.visible).toBe(true)
  await router.push('/o/abc')
  expect(await cevap).toBe(false)
})

it('leads from each module of the old panel to that module’s own page', async () => {
  sunucuKur()
  await girisYap('admin')
  const { router } = await sayfaAc('/admin/abutment')
  await router.push('/admin/depo')
  await dinlen()
  expect(bul('Eski sayfayı aç').getAttribute('href')).toBe('/admin-depo')
})
