import type { Environment } from 'vitest/runtime'
import { builtinEnvironments } from 'vitest/runtime'

/** happy-dom for the screens, with Node's own fetch classes: the server under test runs in the same process. */
const NODE_SINIFLARI = [
  'Request',
  'Response',
  'Headers',
  'fetch',
  'AbortController',
  'AbortSignal',
  // An upload is made by the screen and read by the server.
  'FormData',
  'File',
  'Blob',
] as const

export default {
  name: 'ekran',
  viteEnvironment: 'client',
  async setup(global, secenek) {
    const kendi = Object.fromEntries(NODE_SINIFLARI.map((ad) => [ad, global[ad]]))
    const ortam = await builtinEnvironments['happy-dom'].setup(global, {
      ...secenek,
      happyDOM: { url: 'http://localhost/', width: 1366, height: 768 },
    })
    Object.assign(global, kendi)
    return ortam
  },
} satisfies Environment
