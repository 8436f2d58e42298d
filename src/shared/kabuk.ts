/**
 * The phone shell. In a plain browser it answers "not native" and nothing of it is loaded; inside the shell its
 * plug-ins are fetched when they are first needed. Tests put a shell of their own in its place.
 */
export interface PushMesaji {
  title?: string
  body?: string
  data?: Record<string, unknown>
}
type Birak = () => void

export interface Kabuk {
  platform: string
  /** Tells the live-update service that this bundle started well; otherwise it would go back to the last one. */
  acilisiBildir(): Promise<unknown>
  /** The back key goes back on the page, and leaves the app where there is nothing to go back to. */
  geriTusunuDinle(): Promise<unknown>
  /** Version of the screen bundle, else of the installed app. */
  surum(): Promise<string>
  guncellemeHazirsa(islem: () => void): Promise<Birak>
  guncellemeyeGec(): Promise<unknown>
  onPlanaGelince(islem: () => void): Promise<Birak>
  pushIzniAl(): Promise<boolean>
  pushDinle(olaylar: {
    belirtec: (token: string) => void
    mesaj: (mesaj: PushMesaji) => void
    dokunus: (mesaj: PushMesaji) => void
  }): Promise<unknown>
  /** Asks for the device's push token, which arrives as the event `belirtec`. */
  pushBelirteciIste(): Promise<unknown>
  pil: {
    isIgnoring(): Promise<{ ignoring?: boolean } | undefined>
    requestIgnore(): Promise<unknown>
    openSettings(): Promise<unknown>
  }
}

interface KabukKoprusu {
  isNativePlatform?: () => boolean
  getPlatform?: () => string
}
const kopru = () => (window as unknown as { Capacitor?: KabukKoprusu }).Capacitor

// A plug-in answers to every method name, `then` too: it must never be the value of a promise, its module may.
const guncelleyici = () => import('@capgo/capacitor-updater')
const push = () => import('@capacitor/push-notifications')
let pil: { p: Kabuk['pil'] } | undefined
async function pilEklentisi() {
  const { registerPlugin } = await import('@capacitor/core')
  return (pil ??= { p: registerPlugin<Kabuk['pil']>('Battery') })
}

let hazirPaket = ''
const telefon: Kabuk = {
  get platform() {
    return kopru()?.getPlatform?.() ?? 'web'
  },
  acilisiBildir: async () => (await guncelleyici()).CapacitorUpdater.notifyAppReady(),
  async geriTusunuDinle() {
    const { App } = await import('@capacitor/app')
    return App.addListener('backButton', ({ canGoBack }) => (canGoBack ? history.back() : void App.minimizeApp()))
  },
  async surum() {
    const { bundle, native } = await (await guncelleyici()).CapacitorUpdater.current()
    return bundle?.version || native || ''
  },
  async guncellemeHazirsa(islem) {
    const { CapacitorUpdater } = await guncelleyici()
    const dinleyici = await CapacitorUpdater.addListener('updateAvailable', ({ bundle }) => {
      hazirPaket = bundle.id
      islem()
    })
    return () => void dinleyici.remove()
  },
  guncellemeyeGec: async () => (await guncelleyici()).CapacitorUpdater.set({ id: hazirPaket }),
  async onPlanaGelince(islem) {
    const { App } = await import('@capacitor/app')
    const dinleyici = await App.addListener('appStateChange', ({ isActive }) => isActive && islem())
    return () => void dinleyici.remove()
  },
  async pushIzniAl() {
    const { PushNotifications } = await push()
    const { receive } = await PushNotifications.checkPermissions()
    return receive === 'granted' || (await PushNotifications.requestPermissions()).receive === 'granted'
  },
  async pushDinle({ belirtec, mesaj, dokunus }) {
    const { PushNotifications } = await push()
    await PushNotifications.addListener('registration', ({ value }) => belirtec(value))
    await PushNotifications.addListener('pushNotificationReceived', mesaj)
    await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) => dokunus(notification))
  },
  pushBelirteciIste: async () => (await push()).PushNotifications.register(),
  pil: {
    isIgnoring: async () => (await pilEklentisi()).p.isIgnoring(),
    requestIgnore: async () => (await pilEklentisi()).p.requestIgnore(),
    openSettings: async () => (await pilEklentisi()).p.openSettings(),
  },
}

let yerine: Kabuk | null = null
/** The shell the app runs in; nothing in a plain browser. */
export const kabukBul = (): Kabuk | null => yerine ?? (kopru()?.isNativePlatform?.() ? telefon : null)
export const kabukKoy = (kabuk: Kabuk | null) => (yerine = kabuk)

/** Once, when the application has started. */
export async function acilisiBildir() {
  const kabuk = kabukBul()
  await Promise.allSettled([kabuk?.acilisiBildir(), kabuk?.geriTusunuDinle()])
}
/** Version of the screens; empty outside the shell. */
export const surumOku = async () =>
  (await kabukBul()
    ?.surum()
    .catch(() => '')) ?? ''
