/*
 * Runs `npm start` as a child process on a port of its own and signs in twice with a password made
 * for this run: by a POST to the API, then by typing into the login page. A failed check ends
 * through bitir with code 1, which also takes the server down.
 */
import { spawn } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import { calisiyor, chromiumKur, kapiBosOlmali } from './ortak.mjs'

// Starts the application the way a user does, and signs in over HTTP and in the browser.
const PORT = '8098'
const adres = `http://127.0.0.1:${PORT}`
await kapiBosOlmali(PORT)
// Another server that took the port while this one was being built doesn't know it.
const DEMO_PAROLA = randomUUID()
const surec = spawn('npm', ['start'], {
  stdio: 'inherit',
  env: { ...process.env, PORT, HOST: '', BACKEND_URL: '', DEMO_PAROLA },
  detached: true,
})
const bitir = (kod, mesaj) => {
  if (mesaj) console.error(mesaj)
  try {
    // The minus sign sends the signal to the whole process group that `detached` gave npm; killing
    // npm alone could leave the server below it running.
    process.kill(-surec.pid)
  } catch {
    // Already gone.
  }
  process.exit(kod)
}

let yanit
// 600 tries with pauses of 100 ms leave at least a minute for installing and building; the loop
// ends early when npm has exited.
for (let i = 0; i < 600 && !yanit?.ok && calisiyor(surec); i++) {
  await new Promise((coz) => setTimeout(coz, 100))
  yanit = await fetch(`${adres}/login`).catch(() => undefined)
}
if (!yanit?.ok) bitir(1, 'npm start açılmadı')

const giris = await fetch(`${adres}/api/auth/signin`, {
  method: 'POST',
  headers: { 'Content-Type': 'application/json' },
  body: JSON.stringify({ username: 'sekreter', password: DEMO_PAROLA, mobil: true }),
})
if (!giris.ok || !(await giris.json()).token) bitir(1, `HTTP ile giriş yapılamadı: ${giris.status}`)

const { chromium } = await import('playwright-core')
const tarayici = await chromium.launch({ executablePath: chromiumKur() })
try {
  const sayfa = await tarayici.newPage()
  await sayfa.goto(adres)
  await sayfa.getByLabel('Kullanıcı Adı').fill('sekreter')
  await sayfa.getByLabel('Parola', { exact: true }).fill(DEMO_PAROLA)
  await sayfa.keyboard.press('Enter')
  await sayfa.waitForURL('**/m/bildirimler', { timeout: 15000 })
} catch (hata) {
  bitir(1, `Tarayıcıda giriş yapılamadı: ${hata}`)
}
await tarayici.close()
console.log('npm start, HTTP girişi ve tarayıcı girişi çalışıyor.')
bitir(0)
