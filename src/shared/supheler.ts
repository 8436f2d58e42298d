import { shallowReactive } from 'vue'
import { jsonCoz, sekmeDepo } from './depo'
import { ANAHTAR, useUser } from './oturum/user'

// The memory of `tekKayit.ts`: which writes nobody knows the outcome of. It is kept for the session, beyond the page.

/**
 * Names what a write is about. An object belongs to the component that sends it; a text outlives the component, and the
 * page, until the session ends.
 */
export type Anahtar = string | object
/** The fields by which a record is found again. */
type Icerik = object

/** Attempts of which nobody knows whether they were stored. */
export interface Suphe {
  /** What the lists held before each of them. */
  bilinen: readonly number[]
  denenenler: readonly Icerik[]
  /** By then each of them is stored, or never will be. */
  son: number
}
/** An attempt that may still be stored although another one has taken its place. */
interface Geciken {
  icerik: Icerik
  bilinen: readonly number[]
  /** What was stored besides, and is rightly there. */
  yazilanlar?: readonly Icerik[]
  son: number
}
const SURE = 10 * 60_000

const supheler = shallowReactive(new Map<Anahtar, Suphe>())
const gecikenler = shallowReactive(new Map<Anahtar, readonly Geciken[]>())
const degisiklikler = new Map<Anahtar, true>()

/** Only what the signed-in user has sent is kept: a late answer must not bring back what a sign-out has cleared. */
function sakla() {
  const { token, user } = useUser()
  if (!token) return
  const benim = (harita: Map<Anahtar, unknown>) =>
    [...harita].filter(([anahtar]) => typeof anahtar === 'string' && anahtar.startsWith(`${user?.id}/`))
  sekmeDepo.setItem(ANAHTAR.yazimlar, JSON.stringify([supheler, gecikenler, degisiklikler].map(benim)))
}
/** What the page begins with: all that was open when it was loaded anew. */
export function supheleriOku() {
  const haritalar: Map<Anahtar, unknown>[] = [supheler, gecikenler, degisiklikler]
  const sakli = jsonCoz(sekmeDepo.getItem(ANAHTAR.yazimlar)) as [string, unknown][][] | null
  haritalar.forEach((harita, i) => {
    harita.clear()
    for (const [anahtar, deger] of sakli?.[i] ?? []) harita.set(anahtar, deger)
  })
}
supheleriOku()

export const supheBul = (anahtar: Anahtar) => supheler.get(anahtar)
export function supheYaz(anahtar: Anahtar, suphe: Omit<Suphe, 'son'> | undefined) {
  if (suphe) supheler.set(anahtar, { ...suphe, son: Date.now() + SURE })
  else supheler.delete(anahtar)
  sakla()
}
export const degisiklikSupheliMi = (anahtar: Anahtar) => degisiklikler.has(anahtar)
export function degisiklikSuphesi(anahtar: Anahtar, supheli: boolean) {
  if (supheli) degisiklikler.set(anahtar, true)
  else degisiklikler.delete(anahtar)
  sakla()
}

export const gecikenleriBul = (anahtar: Anahtar) =>
  (gecikenler.get(anahtar) ?? []).filter(({ son }) => son > Date.now())
/** `yazilan` is stored, and the doubt over. Each of the other attempts may still arrive. */
export function yazildi(anahtar: Anahtar, yazilan: Icerik, { bilinen, denenenler }: Omit<Suphe, 'son'>) {
  const kendisi = denenenler.findIndex((icerik) => JSON.stringify(icerik) === JSON.stringify(yazilan))
  const bekleyenler = [
    ...gecikenleriBul(anahtar).map((g) => ({ ...g, yazilanlar: [...(g.yazilanlar ?? []), yazilan] })),
    ...denenenler
      .filter((_, i) => i !== kendisi)
      .map((icerik) => ({ icerik, bilinen, yazilanlar: [yazilan], son: Date.now() + SURE })),
  ]
  if (bekleyenler.length) gecikenler.set(anahtar, bekleyenler)
  else gecikenler.delete(anahtar)
  supheYaz(anahtar, undefined)
}
