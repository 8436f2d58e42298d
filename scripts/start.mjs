/*
 * Installs and builds first, then runs the server as a child, passing signals down and its exit
 * code up.
 */
import { spawn } from 'node:child_process'
import { arac, calistir, paketleriKur } from './ortak.mjs'

paketleriKur()
calistir(arac('vite'), ['build', '--logLevel', 'warn'])
const sunucu = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { stdio: 'inherit' })
for (const isaret of ['SIGINT', 'SIGTERM']) process.on(isaret, () => sunucu.kill(isaret))
sunucu.on('exit', (kod) => process.exit(kod ?? 0))
