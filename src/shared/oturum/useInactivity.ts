import { useEventListener } from '@vueuse/core'
import { onScopeDispose, watch } from 'vue'
import { yerelDepo } from '../depo'
import { bitisiSakla } from './oturum'
import { ANAHTAR, useUser } from './user'
import { sayfayiAc } from '../sayfa'
import { useAlert } from '../pencere/useAlert'

const OLAYLAR = ['mousedown', 'mousemove', 'keydown', 'scroll', 'touchstart'] as const

/** Minutes without activity after which a role is signed out; a name without an entry takes the first that begins it. */
const DAKIKALAR: Record<string, number> = {
  ROLE_ADMIN: 15,
  ROLE_MUDUR: 420,
  ROLE_SEKRETER: 6000,
  ROLE_DOKTOR: 9000,
  ROLE_ASISTAN: 9000,
  ROLE_YARDIMCI: 3000,
  ROLE_BASIC: 30,
  ROLE_HTB: 30,
  ROLE_LAB: 6000,
  ROLE_DIJITAL_MANAGER: 900,
  ROLE_DIJITAL_USER: 600,
  ROLE_DIJITAL_CONTROL: 900,
}
export function bostaDakika(rol?: string | null): number {
  if (!rol) return 30
  const anahtar = rol in DAKIKALAR ? rol : Object.keys(DAKIKALAR).find((ad) => rol.startsWith(ad))
  return anahtar ? DAKIKALAR[anahtar] : 30
}

// A browser timer can't wait longer than 2^31 ms (24 days); longer rests are waited for in pieces.
const EN_UZUN = 2 ** 31 - 1

/**
 * Tells the browser's other windows that somebody is at work, at most once a second. `etkin` hears how long nobody was,
 * in any window.
 */
export function useEtkinlik(etkin: (bosta: number) => void = () => {}) {
  let son = -Infinity
  function kaydet() {
    const simdi = Date.now()
    if (simdi - son < 1000) return
    // Where a frame opens, the work begins.
    let onceki = son === -Infinity ? simdi : son
    son = simdi
    onceki = Math.max(onceki, Number(yerelDepo.getItem(ANAHTAR.etkinlik)) || 0)
    yerelDepo.setItem(ANAHTAR.etkinlik, String(simdi))
    etkin(simdi - onceki)
  }
  kaydet()
  return useEventListener(window, [...OLAYLAR], kaydet, { passive: true })
}

/** Signs the user out after a rest in every window. Called once in a frame's set-up. */
export function useInactivity() {
  const user = useUser()
  const { showInfo } = useAlert()
  const sinir = () => bostaDakika(user.rolAd) * 60_000
  let zamanlayici: ReturnType<typeof setTimeout> | undefined
  let bitti = false
  let bitis = Infinity

  function kur(kalan: number) {
    clearTimeout(zamanlayici)
    bitis = Date.now() + kalan
    if (bitti) return
    zamanlayici = setTimeout(() => (kalan > EN_UZUN ? kur(kalan - EN_UZUN) : bitir()), Math.min(kalan, EN_UZUN))
  }
  function bitir() {
    if (bitti) return
    durdur()
    bitti = true
    user.logout()
    let gidildi = false
    const git = () => {
      if (gidildi) return
      gidildi = true
      sayfayiAc('/login')
    }
    void showInfo({
      title: 'Oturum Sonlandı',
      message: bitisiSakla('bosta'),
      type: 'warning',
    }).then(git)
    setTimeout(git, 4000)
  }
  function baskaSekme(olay: StorageEvent) {
    // Another window's timer was a little earlier; a hidden one's may be late by a minute.
    if (olay.key === ANAHTAR.token && !olay.newValue && Date.now() > bitis - 60_000) bitisiSakla('bosta')
    if (olay.key !== ANAHTAR.etkinlik || !olay.newValue) return
    const an = Number(olay.newValue)
    if (!Number.isFinite(an)) return
    const gecen = Date.now() - an
    if (gecen >= sinir()) bitir()
    else kur(sinir() - gecen)
  }
  const birakilacak = [
    useEtkinlik((bosta) => (bosta < sinir() ? kur(sinir()) : bitir())),
    useEventListener(window, 'storage', baskaSekme),
    // After a link the role is known only when the user record has come.
    watch(
      () => user.rolAd,
      () => kur(sinir()),
    ),
  ]
  function durdur() {
    clearTimeout(zamanlayici)
    for (const birak of birakilacak) birak()
  }
  onScopeDispose(durdur)
}
