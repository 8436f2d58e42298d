import { enableAutoUnmount } from '@vue/test-utils'
import { afterEach, beforeEach, vi } from 'vitest'
import { bakislar } from '../src/shared/islem'
import { Isci } from './isci'

Object.assign(globalThis, { Worker: Isci })

// Dialogs and toasts are drawn into the body; each test starts with an empty one and no session.
enableAutoUnmount(afterEach)
beforeEach(() => {
  bakislar.aralar = [0]
  localStorage.clear()
  sessionStorage.clear()
})
afterEach(() => {
  vi.useRealTimers()
  document.body.innerHTML = ''
})
