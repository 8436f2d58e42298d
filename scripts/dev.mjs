import { spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { arac, paketleriKur } from './ortak.mjs'

// Hot reload: the client by Vite, which passes API calls on; the server starts anew on each change.
paketleriKur()
const API_PORT = process.env.API_PORT || '8081'
// One key for all restarts: a change of the server signs nobody out.
const env = { ...process.env, API_PORT, JWT_ANAHTARI: process.env.JWT_ANAHTARI || randomUUID() }
const surecler = [
  spawn(arac('tsx'), ['watch', '--clear-screen=false', 'server/main.ts'], {
    stdio: 'inherit',
    env: { ...env, PORT: API_PORT, YALNIZ_API: '1' },
  }),
  spawn(arac('vite'), ['--port', process.env.PORT || '8080'], { stdio: 'inherit', env }),
]
const bitir = () => surecler.forEach((s) => s.kill())
for (const isaret of ['SIGINT', 'SIGTERM']) process.on(isaret, bitir)
for (const s of surecler) s.on('exit', bitir)
