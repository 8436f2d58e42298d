/*
 * Builds the same four addresses twice, first without a shell and then with one, so that the two
 * lists differ only by what the shell changes. Shell and stubbed setting would outlast the test,
 * so both are undone after it.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, expect, it, vi } from 'vitest'
import { kabukKoy, type Kabuk } from './kabuk'
import { useUser } from './oturum/user'
import { dosyaAdresi, soketAdresi, sunucuAdresi } from './sunucuAdresi'

afterEach(() => {
  kabukKoy(null)
  vi.unstubAllEnvs()
})

it('the phone app reaches files and the socket at the server of the build, a browser at its own page’s', () => {
  setActivePinia(createPinia())
  vi.stubEnv('VITE_SUNUCU_ADRESI', 'https://sunucu.test/')
  // A bare plus sign in a query is commonly read as a blank, so it has to arrive as %2B.
  useUser().setToken('oturum', 'dos+ya')
  const adresler = () => [
    sunucuAdresi(),
    dosyaAdresi('/api/foto?p=a'),
    dosyaAdresi('https://baska.test/a.png'),
    soketAdresi('/ws/x', 'a+b'),
  ]
  const { origin, host } = location
  expect(adresler()).toEqual([origin, '/api/foto?p=a', 'https://baska.test/a.png', `ws://${host}/ws/x?token=a%2Bb`])
  kabukKoy({} as Kabuk)
  expect(adresler()).toEqual([
    'https://sunucu.test',
    'https://sunucu.test/api/foto?p=a&token=dos%2Bya',
    'https://baska.test/a.png',
    'wss://sunucu.test/ws/x?token=a%2Bb',
  ])
})
