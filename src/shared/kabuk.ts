/**
 * The phone shell. In a plain browser it answers "not native" and nothing of it is loaded; inside the shell its
 * plug-ins are fetched when they are first needed.
 */
interface KabukKoprusu {
  isNativePlatform?: () => boolean
  getPlatform?: () => string
}
const kopru = () => (window as unknown as { Capacitor?: KabukKoprusu }).Capacitor

export const nativeMi = () => kopru()?.isNativePlatform?.() === true
export const platformAdi = () => kopru()?.getPlatform?.() ?? 'web'

/** Tells the live-update service that this bundle started well; otherwise it would go back to the last one. */
export async function acilisiBildir() {
  if (!nativeMi()) return
  try {
    const { CapacitorUpdater } = await import('@capgo/capacitor-updater')
    await CapacitorUpdater.notifyAppReady()
  } catch {
    // Without the service there is nothing to tell.
  }
}

/** Version of the screen bundle, else of the installed app; empty outside the shell. */
export async function surumOku(): Promise<string> {
  if (!nativeMi()) return ''
  try {
    const { CapacitorUpdater } = await import('@capgo/capacitor-updater')
    const { bundle, native } = await CapacitorUpdater.current()
    return bundle?.version || native || ''
  } catch {
    return ''
  }
}
