import { yerelDepo } from '../shared/depo'
import { kabukBul } from '../shared/kabuk'

/**
 * Android may hold back messages while the app is closed, unless it is exempt from battery optimisation. Everywhere
 * else these operations do nothing, and none of them ever raises a failure.
 */
const SORULDU = 'velmer_battery_soruldu'
const pilBul = () => {
  const kabuk = kabukBul()
  return kabuk?.platform === 'android' ? kabuk.pil : null
}

export async function batteryAskOnce(): Promise<void> {
  const pil = pilBul()
  if (!pil || yerelDepo.getItem(SORULDU) === '1') return
  try {
    const yanit = await pil.isIgnoring()
    if (yanit?.ignoring !== true) await pil.requestIgnore()
    yerelDepo.setItem(SORULDU, '1')
  } catch {
    // The next start asks again.
  }
}

export type PilDurumu = 'muaf' | 'kisitli' | null

export async function batteryStatus(): Promise<PilDurumu> {
  try {
    const yanit = await pilBul()?.isIgnoring()
    return typeof yanit?.ignoring === 'boolean' ? (yanit.ignoring ? 'muaf' : 'kisitli') : null
  } catch {
    return null
  }
}
export async function batteryRequestIgnore(): Promise<void> {
  await pilBul()
    ?.requestIgnore()
    .catch(() => {})
}
export async function batteryOpenSettings(): Promise<void> {
  await pilBul()
    ?.openSettings()
    .catch(() => {})
}
