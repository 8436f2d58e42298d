import { arac, calistir, chromiumKur, paketleriKur } from './ortak.mjs'

// Everything that has to hold before a change lands, the quickest first.
paketleriKur()
const CHROMIUM = chromiumKur()
calistir(arac('prettier'), ['--check', '--log-level', 'warn', '.'])
calistir(arac('eslint'), ['.', '--max-warnings', '0'])
calistir(arac('vue-tsc'), ['--noEmit'])
calistir(arac('vitest'), ['run'])
calistir(arac('vite'), ['build', '--logLevel', 'warn'])
calistir(arac('vitest'), ['run', '--config', 'e2e/vitest.config.ts'], { env: { CHROMIUM } })
