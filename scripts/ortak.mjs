/*
 * Holds what the scripts share: running tools, installing packages, finding Chromium, checking a
 * port and starting a server. Importing it moves the process to the project's root, which the
 * relative paths here and in the callers count on. A helper that can't go on ends the whole
 * process, so callers don't check for failure.
 */
import { spawn, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { once } from 'node:events'
import { accessSync, constants, existsSync, readFileSync, writeFileSync } from 'node:fs'
import { createServer } from 'node:net'
import { delimiter, join } from 'node:path'
import { fileURLToPath } from 'node:url'

export const kok = fileURLToPath(new URL('..', import.meta.url))
process.chdir(kok)

/** Runs a command and ends this one when it fails. */
export function calistir(komut, args, ek = {}) {
  // env comes after ...ek, so ek.env adds to this process's environment instead of replacing it:
  // with { CHROMIUM } the command still sees PATH.
  const { status, signal } = spawnSync(komut, args, { stdio: 'inherit', ...ek, env: { ...process.env, ...ek.env } })
  if (status !== 0) process.exit(status ?? (signal ? 1 : 0))
}
export const arac = (ad) => join(kok, 'node_modules/.bin', ad)

function dur(neden) {
  console.error(neden)
  process.exit(1)
}
function yazilirMi(yol) {
  try {
    accessSync(yol, constants.W_OK)
    return true
  } catch {
    return false
  }
}

/** Installs the packages when they are missing or the lock file has changed since. */
export function paketleriKur() {
  // A missing node_modules or dist is no obstacle, as it can be made in the root, which is tested
  // first.
  const kapali = [kok, join(kok, 'node_modules'), join(kok, 'dist')].find((yol) => existsSync(yol) && !yazilirMi(yol))
  if (kapali) dur(`${kapali} klasörüne yazılamıyor: paketler ve derlenen ekranlar oraya konur.`)
  const damga = 'node_modules/.kilit'
  const ozet = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex')
  if (existsSync(damga) && readFileSync(damga, 'utf8') === ozet) return
  console.log('Paketler kuruluyor…')
  calistir('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'])
  // Written only after npm succeeded, so a broken install is tried again. The stamp lies inside
  // node_modules and goes when that folder is deleted.
  writeFileSync(damga, ozet)
}

/** A Chromium from the CHROMIUM setting or PATH. */
export function chromiumBul() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const klasor of (process.env.PATH ?? '').split(delimiter))
    for (const ad of ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']) {
      const yol = join(klasor, ad)
      try {
        accessSync(yol, constants.X_OK)
        return yol
      } catch {
        // Look on.
      }
    }
  return null
}

/** Finds Chromium, installing it by the system's package manager where that is possible. */
export function chromiumKur() {
  let yol = chromiumBul()
  if (yol) return yol
  const apt = spawnSync('apt-get', ['--version']).status === 0
  if (apt && process.getuid?.() === 0) {
    console.log('Chromium kuruluyor…')
    calistir('apt-get', ['update', '-q'])
    calistir('apt-get', ['install', '-yq', 'chromium', 'chromium-l10n', 'fonts-noto-color-emoji'], {
      env: { DEBIAN_FRONTEND: 'noninteractive' },
    })
    yol = chromiumBul()
  }
  if (yol) return yol
  dur('Chromium bulunamadı. Kurun, ya da yolunu CHROMIUM ayarıyla verin.')
}

/** Whoever answers there already would be taken for the server that is about to start. */
export async function kapiBosOlmali(port) {
  const deneme = createServer().listen(port, '127.0.0.1')
  await once(deneme, 'listening').catch(() => dur(`${port} kapısı dolu: orada başka bir sunucu çalışıyor.`))
  deneme.close()
  // The port must be free again before the caller starts its own server on it.
  await once(deneme, 'close')
}

/**
 * A child ended by a signal keeps exitCode null, so both fields are needed.
 */
export const calisiyor = (surec) => surec.exitCode === null && surec.signalCode === null

/** Starts the server and waits until it answers. */
export async function sunucuBaslat(port, ek = {}) {
  await kapiBosOlmali(port)
  const surec = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], {
    stdio: ['ignore', 'ignore', 'inherit'],
    env: { ...process.env, PORT: String(port), HOST: '127.0.0.1', BACKEND_URL: '', DEMO_PAROLA: '', ...ek },
  })
  // This also covers the ways out through process.exit, such as dur.
  process.on('exit', () => surec.kill())
  const adres = `http://127.0.0.1:${port}`
  for (let i = 0; i < 150 && calisiyor(surec); i++) {
    try {
      // An error status counts as an answer too, as fetch rejects only when no response comes.
      await fetch(adres)
      return { adres, durdur: () => surec.kill() }
    } catch {
      await new Promise((coz) => setTimeout(coz, 100))
    }
  }
  dur('Sunucu açılmadı.')
}
